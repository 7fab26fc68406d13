// What kind of ride somebody is on, as an icon in lists and on tags.
#pragma once
#include "engine/scene/Component.h"
#include "engine/ui/Style.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

class RideIcons : public Component {
 public:
  /// For a kind that has none it's the last.
  const Sprite& Of(ControllerType type) const;
  /// Whoever runs freely has no bicycle.
  void ShowRunners();
  static void Describe(Description<RideIcons>& type);

 private:
  std::vector<Sprite> m_sprites;
};

}  // namespace vorlix
