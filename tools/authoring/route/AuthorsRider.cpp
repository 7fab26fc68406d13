#include "tools/authoring/route/AuthorsRider.h"

#include "app/world/ground/MovePathEvents.h"
#include "engine/scene/World.h"
#include "sport/service/Appearance.h"

namespace vorlix {

RiderMove& AuthorsRider::Make(Object& object) {
  return RiderMove::Make(object, false, 1, 1, 1, MemberAppearance{.JerseyId = 1201, .BikeId = 10001});
}

BikeSmoothFollow* AuthorsRider::Follow(RiderMove& rider) {
  auto* lens = Camera::GetMain();
  if (!lens) return nullptr;
  auto& camera = lens->GetObject().GetOrAdd<BikeSmoothFollow>();
  camera.SetCameraDefault();
  camera.SetTarget(rider.GetModel());
  lens->GetObject().SetParent(nullptr);
  return &camera;
}

void AuthorsRider::Announce(int points, Delegate<int()> point) {
  auto* people = World::Find("Population_Group");
  if (auto* events = people ? people->Get<C_MovePathEvenManager>() : nullptr) events->Init(points, std::move(point));
}

}  // namespace vorlix
