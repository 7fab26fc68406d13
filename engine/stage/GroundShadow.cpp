#include "engine/stage/GroundShadow.h"

#include "engine/base/Clock.h"

namespace vorlix {

Mat4 GroundShadow::GetGround() const {
  return PlaceAt(GetObject().GetShownPosition(), LookRotation(GetObject().GetShownRotation() * Forward));
}

void GroundShadow::AddTo(World3D& world) const {
  if (Size == Vec2(0) || NowMode != Mode::All) return;
  static const MeshPtr card =
      MeshBuilder().Quad({-0.5f, 0, -0.5f}, {-0.5f, 0, 0.5f}, {0.5f, 0, 0.5f}, {0.5f, 0, -0.5f}).Finish();
  static const MaterialPtr blot = [] {
    auto material = std::make_shared<Material>("Shadow");
    material->SetKeyword("TRANSPARENT_ON");
    return material;
  }();
  constexpr Vec3 Above{0, 0.012f, 0.08f};  // the road
  const Mat4 place = GetGround() * PlaceAt(Above, {1, 0, 0, 0}, {Size.x, 1, Size.y});
  world.Add(card, blot, place, {.Layer = GetObject().layer});
}

void GroundShadow::OnFrame() {
  constexpr float Time = 0.12f;  // the edge of a shadow takes a moment to pass over somebody
  const float sun = SunAt ? SunAt(GetObject().GetShownPosition()) : 1;
  m_lamplight = LampsAt ? LampsAt(GetObject().GetShownPosition()) : Colour();
  m_sun = m_sun < 0 ? sun : m_sun + (sun - m_sun) * std::min(Clock::FrameTime() / Time, 1.f);
}

void GroundShadow::OnEnabled() {
  Visible::OnEnabled();
  m_sun = -1;
  for (auto* one : GetObject().GetAllBelow<Visible>(true)) one->FindGround();
}
void GroundShadow::OnDisabled() {
  Visible::OnDisabled();
  for (auto* one : GetObject().GetAllBelow<Visible>(true)) one->FindGround();
}

void GroundShadow::Describe(Description<GroundShadow>& type) { type.Field("size", &GroundShadow::Size); }
static const Registered<GroundShadow> registered;

}  // namespace vorlix
