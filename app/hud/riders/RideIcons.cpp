#include "app/hud/riders/RideIcons.h"

namespace vorlix {

const Sprite& RideIcons::Of(ControllerType type) const {
  static const Sprite none;
  return m_sprites.empty() ? none : m_sprites[std::min(size_t(type), m_sprites.size() - 1)];
}

void RideIcons::ShowRunners() {
  constexpr auto place = size_t(ControllerType::FreeRide);
  if (place < m_sprites.size()) m_sprites[place] = Sprites::Find("icon_run");
}

void RideIcons::Describe(Description<RideIcons>& type) { type.Field("sprites", &RideIcons::m_sprites); }
static const Registered<RideIcons> registered;

}  // namespace vorlix
