#include "app/world/cameras/ChaseCameras.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/stage/Sight.h"
#include "engine/ui/Events.h"

namespace vorlix {

// ---- What they share

void ChaseCamera::OnStarted() {
  OriginShifterBase::OnStarted();
  m_worldOffset = OriginShifterManager::WorldOffset();
}

void ChaseCamera::AfterShiftOrigin_OnlyMainRider(Vec3 worldOffset) {
  GetObject().SetWorldPosition(GetObject().GetWorldPosition() + std::exchange(m_worldOffset, worldOffset) -
                               worldOffset);
}

Vec3 ChaseCamera::KeepInSight(Vec3 place, Vec3 target) const {
  if (lineOfSightMask == 0) return place;
  const auto hit = Sight::Meet(target, Normalized(place - target), lineOfSightMask, glm::distance(place, target));
  return hit ? hit->Place : place;
}

static float HeadingOf(const Object& object) {
  const Vec3 ahead = object.GetShownRotation() * Forward;
  return glm::degrees(std::atan2(ahead.x, ahead.z));
}

// ---- On a spring

float SpringFollowCamera::AngleDistance(float a, float b) {
  const auto whole = [](float angle) { return angle - 360 * std::floor(angle / 360); };
  return std::abs(whole(a) - whole(b));
}

void SpringFollowCamera::SetTarget(Object& t) {
  ChaseCamera::SetTarget(t);
  const auto [low, high] = Sight::BoundsOf(t);
  if (low != high) centerOffset = (low + high) / 2.f - t.GetShownPosition();
}

void SpringFollowCamera::Follow(bool isSnappingNow) {
  const Object* target = GetTarget();
  if (!target) return;
  const Vec3 centre = target->GetShownPosition() + centerOffset;
  if (isSnappingNow && !std::exchange(isSnapping, true)) velocity = Vec3(0);
  isSnapping ? Snap(centre, *target, isSnappingNow) : Drift(centre);
  LookAt(centre);
}

void SpringFollowCamera::Snap(Vec3 centre, const Object& target, bool goesOn) {
  constexpr float Behind = 3;  // degrees
  const float seconds = Clock::FrameTime(), wanted = HeadingOf(target), now = HeadingOf(GetObject());
  const Vec3 eye = GetObject().GetWorldPosition();
  const float yaw = SmoothDamp(now, now + Delta(now, wanted), velocity.x, snapLag, seconds);
  const float away =
      SmoothDamp(glm::length(Vec2(eye.x - centre.x, eye.z - centre.z)), distance, velocity.z, snapLag, seconds);
  Vec3 place = centre - AngleAxis(yaw, Up) * Forward * away;
  place.y = SmoothDamp(eye.y, centre.y + height, velocity.y, smoothLag, seconds, maxSpeed);
  GetObject().SetWorldPosition(KeepInSight(place, centre));
  if (!goesOn && std::abs(Delta(yaw, wanted)) < Behind) isSnapping = false, velocity = Vec3(0);
}

void SpringFollowCamera::Drift(Vec3 centre) {
  const Vec3 eye = GetObject().GetWorldPosition();
  Vec3 goal = centre + Normalized((eye - centre) * Vec3(1, 0, 1)) * distance;
  goal.y = centre.y + height;
  const float seconds = Clock::FrameTime();
  const auto damp = [&](float from, float to, float& speed) {
    return SmoothDamp(from, to, speed, smoothLag, seconds, maxSpeed);
  };
  const Vec3 place{damp(eye.x, goal.x, velocity.x), damp(eye.y, goal.y, velocity.y), damp(eye.z, goal.z, velocity.z)};
  GetObject().SetWorldPosition(KeepInSight(place, centre));
}

void SpringFollowCamera::LookAt(Vec3 centre) {
  const Vec3 eye = GetObject().GetWorldPosition(), way = (centre - eye) * Vec3(1, 0, 1);
  const Quat look = LookRotation(way) * LookRotation({0, -height, distance});
  const float half = Get<Camera>()->FieldOfView / 2;
  const float reach = std::tan(glm::radians(half)) * (2 * clampHeadPositionScreenSpace - 1);
  const float toTop = glm::degrees(std::atan(reach));
  const float middle = (eye + look * Forward * distance).y, top = (eye + look * Normalized({0, reach, 1}) * distance).y;
  const float above = Ratio((centre.y - middle) * toTop, top - middle);
  GetObject().SetWorldRotation(above > toTop ? look * AngleAxis(toTop - above, Right) : look);
}

void SmoothCameraFollow::SetTarget(Object& t) {
  SpringFollowCamera::SetTarget(t);
  target = t;
}

void SmoothCameraFollow::OnLateFrame() {
  if (target && target.Get() != GetTarget()) ChaseCamera::SetTarget(*target);
  Follow(EventSystem::IsHeld("Mouse 1"));
}

// ---- Behind vehicles

void CarCam::OnFixedStep() {
  const Object* car = GetTarget();
  if (!car) return;
  const Vec3 place = car->GetWorldPosition();
  const Vec3 speed = m_last ? (place - *m_last) / Clock::FixedStep : Vec3(0);
  m_last = place;
  constexpr float Jump = 100;  // m/s: it has been put elsewhere
  const bool isMoving = glm::length(speed) > rotationThreshold && glm::length(speed) < Jump;
  Object& root = GetObject();
  root.SetWorldPosition(glm::mix(root.GetWorldPosition(), place, std::min(1.f, cameraStickiness * Clock::FixedStep)));
  root.SetWorldRotation(glm::slerp(root.GetWorldRotation(), LookRotation(isMoving ? speed : car->GetForward()),
                                   std::min(1.f, cameraRotationSpeed * Clock::FixedStep)));
}

float MotorCamera::AdjustLineOfSight(Vec3 target, Vec3 direction) const {
  return glm::distance(KeepInSight(target + Normalized(direction) * distance, target), target);
}

void MotorCamera::OnFrame() {
  constexpr float Narrow = 40, Wide = 75;
  const Object* target = GetTarget();
  if (!target) return;
  Get<Camera>()->FieldOfView = std::clamp(Narrow + Speed / 100 * 35, Narrow, Wide);
  const float now = GetObject().GetAngles().y, wanted = HeadingOf(*target) + backAngle;
  const float yaw = SmoothDamp(now, now + Delta(now, wanted), yVelocity, smooth, Clock::FrameTime());
  GetObject().SetAngles({Angle, yaw, 0});
  const Vec3 pivot = target->GetShownPosition() + Vec3(0, haight, 0), back = GetObject().GetRotation() * -Forward;
  GetObject().SetWorldPosition(pivot + back * AdjustLineOfSight(pivot, back));
}

// ---- Behind bicycles

Vec3 BikeCamera::GetPlace(float behind) const {
  return LookTarget->GetWorldPosition() - GetTarget()->GetForward() * behind + Vec3(0, CameraHeight, 0);
}

void BikeCamera::CameraInit() {
  if (LookTarget) LookTarget->Destroy();
  LookTarget = Object::Make("LookAt", GetTarget());
  LookTarget->SetPosition({0, LookHeight, 0});
  GetObject().SetWorldPosition(GetPlace(CameraDistance + 1));
  GetObject().SetWorldRotation(LookRotation(LookTarget->GetWorldPosition() - GetObject().GetWorldPosition()));
}

bool BikeCamera::CheckDistance(Vec3& p) {
  dis = glm::distance(GetObject().GetWorldPosition(), LookTarget->GetWorldPosition());
  p = GetPlace(CameraDistance);
  cSpeed = dis <= CameraDistance ? 0 : dis >= 2 * CameraDistance ? 0.5f : Ratio(dis - CameraDistance, CameraDistance);
  return dis > CameraDistance;
}

void BikeCamera::OnFixedStep() {
  if (!GetTarget()) return;
  if (!LookTarget || LookTarget->GetParent() != GetTarget()) CameraInit();
  GetObject().SetWorldPosition(GetPlace(CameraDistance + 1));
  GetObject().SetWorldRotation(LookRotation(LookTarget->GetWorldPosition() - GetObject().GetWorldPosition()));
}

void M_BikeCamera::OnFixedStep() {
  const Quat before = GetObject().GetWorldRotation();
  if (!GetTarget()) return Log::Trace("Bike NULL");
  BikeCamera::OnFixedStep();
  constexpr float Left = 2.5f, Share = 0.2f;
  Vec3 chasePosition{0};
  const float last = cSpeed;
  CheckDistance(chasePosition);
  const float wanted = dis <= CameraDistance ? 0 : dis <= CameraMaxDistance ? Ratio(dis - CameraDistance, dis) : Left;
  cSpeed = Lerp(last, wanted, Clock::FixedStep);
  GetObject().SetWorldPosition(
      glm::mix(GetObject().GetWorldPosition(), chasePosition, std::clamp(cSpeed * Share, 0.f, 1.f)));
  const Vec3 way = LookTarget->GetWorldPosition() - GetObject().GetWorldPosition();
  GetObject().SetWorldRotation(glm::slerp(before, LookRotation(way), Clock::FixedStep));
}

// ---- For templates

void ChaseCamera::Describe(Description<ChaseCamera>& type) { type.Offers<&ChaseCamera::lineOfSightMask>(); }
void SpringFollowCamera::Describe(Description<SpringFollowCamera>& type) {
  using T = SpringFollowCamera;
  type.Base<ChaseCamera>()
      .Needs<Camera>()
      .Offers<&T::distance, &T::height, &T::smoothLag, &T::maxSpeed, &T::snapLag, &T::clampHeadPositionScreenSpace,
              &T::centerOffset>();
}
void SmoothCameraFollow::Describe(Description<SmoothCameraFollow>& type) { type.Base<SpringFollowCamera>(); }
void CarCam::Describe(Description<CarCam>& type) {
  type.Base<ChaseCamera>()
      .Offers<&CarCam::cameraStickiness, &CarCam::cameraRotationSpeed, &CarCam::rotationThreshold>();
}
void MotorCamera::Describe(Description<MotorCamera>& type) {
  using T = MotorCamera;
  type.Base<ChaseCamera>()
      .Needs<Camera>()
      .Offers<&T::distance, &T::haight, &T::Angle, &T::backAngle, &T::smooth, &T::Speed>();
}
void BikeCamera::Describe(Description<BikeCamera>& type) {
  using T = BikeCamera;
  type.Base<ChaseCamera>()
      .Needs<Camera>()
      .Offers<&T::LookHeight, &T::CameraHeight, &T::CameraDistance, &T::CameraMaxDistance>();
}
void M_BikeCamera::Describe(Description<M_BikeCamera>& type) { type.Base<BikeCamera>(); }
void SetCameraHdr::Describe(Description<SetCameraHdr>& type) { type.Needs<Camera>().Offers<&SetCameraHdr::SetHDR>(); }
static const Registered<SpringFollowCamera, SmoothCameraFollow, CarCam, MotorCamera, BikeCamera, M_BikeCamera,
                        SetCameraHdr>
    registered;

}  // namespace vorlix
