#include "app/world/cameras/CameraSet.h"

#include "app/avatar/stages/SR_Camera.h"
#include "app/world/cameras/BikeSmoothFollow.h"
#include "app/world/cameras/ChaseCameras.h"

namespace vorlix {

/// It begins behind the rider and a little above him.
bool CameraSet::Show(const std::string& name, Object& rider) {
  constexpr float Behind = 6, Above = 3, AsFarAsHills = 9000;  // metres
  Object* eye = name.empty() ? nullptr : GetObject().Find(name);
  if (!eye && !name.empty()) return false;
  for (auto* one : GetObject().GetChildren()) one->SetActive(false);
  m_shown = name;
  if (!eye) return true;
  const Vec3 place = rider.GetWorldPosition() - rider.GetForward() * Behind + Vec3(0, Above, 0);
  eye->SetWorldPosition(place);
  eye->SetWorldRotation(LookRotation(rider.GetWorldPosition() - place));
  eye->SetActive(true);
  eye->GetBelow<Camera>()->FarPlane = AsFarAsHills;
  if (auto* chase = eye->Get<ChaseCamera>()) chase->SetTarget(rider);
  if (auto* follow = eye->Get<BikeSmoothFollow>()) follow->SetCameraDefault(), follow->SetTarget(&rider);
  if (auto* roaming = eye->Get<RoamingCamera>()) roaming->SetTarget(rider);
  return true;
}

void CameraSet::ShowNext(Object& rider) {
  auto& eyes = GetObject().GetChildren();
  const auto now = std::ranges::find(eyes, m_shown, &Object::GetName);
  const auto next = now == eyes.end() ? eyes.begin() : now + 1;
  Show(next == eyes.end() ? "" : (*next)->GetName(), rider);
}

static const Registered<CameraSet> registered;

}  // namespace vorlix
