#include "engine/stage/Sight.h"

#include "engine/base/Guard.h"
#include "engine/stage/Model.h"

namespace vorlix {

/// A thing by itself, posed as it's drawn.
static const World3D& Pose(const Visible& visible) {
  static auto* world = new World3D;
  world->Begin();
  Guard("looking at a model", [&] { visible.AddTo(*world); });
  return *world;
}

std::optional<Sight::Hit> Sight::Meet(Vec3 from, Vec3 way, uint32_t layers, float farthest) {
  std::optional<Hit> first;
  way = Normalized(way);
  for (auto* visible : Visible::GetShown()) {
    if (!(layers >> (visible->GetObject().layer & 31) & 1)) continue;
    if (const auto met = Pose(*visible).Meet(from, way, first ? first->Distance : farthest))
      first = {&visible->GetObject(), from + way * met->Distance, met->Normal, met->Distance};
  }
  return first;
}

std::optional<Sight::Hit> Sight::MeetAt(const Camera& camera, Vec2 view, uint32_t layers) {
  const Vec3 near = camera.ToWorld({view, camera.NearPlane}), far = camera.ToWorld({view, camera.FarPlane});
  return Meet(near, far - near, layers & camera.Layers, glm::distance(near, far));
}

std::pair<Vec3, Vec3> Sight::BoundsOf(const Object& object) {
  Vec3 low = object.GetShownPosition(), high = low;
  for (auto* visible : object.GetAllBelow<Visible>()) Pose(*visible).Enclose(low, high);
  return {low, high};
}

bool Sight::IsSeenBy(const Camera& camera, Vec3 centre, float radius) {
  return Frustum(camera.GetLens().ToClip(camera.GetAspect())).Sees(centre, radius);
}

bool Sight::IsSeen(Vec3 centre, float radius, int layer) {
  return std::ranges::any_of(Camera::GetShown(), [&](auto* camera) {
    return (camera->Layers >> (layer & 31) & 1) && IsSeenBy(*camera, centre, radius);
  });
}

}  // namespace vorlix
