#include "app/world/cameras/BikeSmoothFollow.h"

#include "app/avatar/figure/DressedFigure.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace vorlix {

/// From one angle to another the short way, -180 to 180.
static float Delta(float from, float to) { return std::remainder(to - from, 360.f); }

static float HeadingOf(Vec3 forward) { return glm::degrees(std::atan2(forward.x, forward.z)); }

// ---- Which setting

BikeSmoothFollow::Property& BikeSmoothFollow::Now() {
  if (isVideoEditor && m_settingProperty) return *m_settingProperty;
  if (!m_videoRouteID.empty()) return GetCameraSetting(m_videoRouteID);
  return m_camSettng->m_bikeSmoothFollowProperties.at(size_t(m_camSettng->m_CameraIndex));
}

void BikeSmoothFollow::SetCamera(int index) {
  if (!m_camSettng)
    m_camSettng =
        VorlixSystem::Resource->GetScriptObject<BikeSmoothFollow_CameraSettings>("BikeSmoothFollow_CameraSettings");
  if (!m_camSettng || index < 0 || size_t(index) >= m_camSettng->m_bikeSmoothFollowProperties.size())
    throw std::runtime_error(fmt::format("there's no camera {}", index));
  m_camSettng->m_CameraIndex = index;
  m_videoRouteID.clear();
  Apply();
  if (m_target) SetCameraNoLerp();
}

void BikeSmoothFollow::SetVideoCamera(const std::string& routeId) {
  m_videoRouteID = routeId;
  Apply();
}

void BikeSmoothFollow::Apply() {
  const Property& now = Now();
  SetTargetActive(now.targetActive);
  if (auto* camera = Get<Camera>()) {
    camera->NearPlane = std::max(now.CameraNearPlane, 0.05f);
    camera->FieldOfView = float(std::clamp(now.fieldOfView, 1, 179));
  }
}

void BikeSmoothFollow::InitVideoCameraSettings() {
  if (!m_videoCamSettng)
    m_videoCamSettng =
        VorlixSystem::Resource->GetScriptObject<BikeSmoothFollow_CameraSettings>("BikeSmoothFollow_VideoSettings");
  if (!m_videoCamSettng) return;
  for (auto& setting : m_videoCamSettng->m_bikeSmoothFollowProperties)
    VideoCameraSetting.emplace(setting.Name, setting);
}

BikeSmoothFollow::Property& BikeSmoothFollow::GetCameraSetting(const std::string& routeId) {
  if (VideoCameraSetting.empty()) InitVideoCameraSettings();
  auto found = VideoCameraSetting.find(routeId);
  if (found == VideoCameraSetting.end()) found = VideoCameraSetting.find("default");
  if (found == VideoCameraSetting.end()) throw std::runtime_error("there's no camera for the film of " + routeId);
  return found->second;
}

void BikeSmoothFollow::AddNewSetting(const std::string& routeId) {
  Property made = GetCameraSetting("default");
  made.Name = routeId;
  made.yRotationAdjustment = 0;
  made.rotateCameraZAxis = false;
  VideoCameraSetting[routeId] = made;
}

void BikeSmoothFollow::AddBikeSmoothFollowProperty(const Property& setting) {
  if (m_videoCamSettng) m_videoCamSettng->m_bikeSmoothFollowProperties.push_back(setting);
}

void BikeSmoothFollow::StartVideoEditor() {
  isVideoEditor = true;
  fastestDuration = slowestDuration = 0.1f;
}

void BikeSmoothFollow::SetVideoSetting(std::shared_ptr<Property> setting) {
  m_settingProperty = std::move(setting);
  if (isVideoEditor) Apply();
}

// ---- Whom it follows

void BikeSmoothFollow::SetTarget(Object* target) {
  Log::Info("SetTarget={}", target ? target->GetName() : "");
  const bool isShown = m_IsShowTarget;
  SetTargetActive(true);
  m_target = target;
  SetTargetActive(isShown);
  if (m_target) SetCameraNoLerp();
}

void BikeSmoothFollow::SetTargetActive(bool isShown) {
  m_IsShowTarget = isShown;
  for (auto& page : m_hidden)
    if (page) page->SetEnabled(true);
  m_hidden.clear();
  if (!m_target) return;
  for (auto* figure : m_target->GetAllBelow<DressedFigure>(true)) figure->SetOwnEyes(!isShown);
  if (isShown) return;
  for (auto* page : m_target->GetAllBelow<Canvas>(true))
    if (page->IsEnabled()) page->SetEnabled(false), m_hidden.emplace_back(page);
}

// ---- Where it is

/// How far the rider's eyes are from his place, for a camera that looks through them: it bends with him, but doesn't
/// bob.
Vec3 BikeSmoothFollow::FindEyes() const {
  const auto* figure = m_IsShowTarget ? nullptr : m_target->GetBelow<DressedFigure>(true);
  return figure ? (figure->GetEyes() - m_target->GetShownPosition()) * Vec3(1, 0, 1) : Vec3(0);
}

BikeSmoothFollow::Aim BikeSmoothFollow::GetAim() {
  const Vec3 shown = m_target->GetShownPosition() + m_eyes, offset = Now().targetOffset;
  const Vec3 forward = Normalized(m_target->GetShownRotation() * Forward * Vec3(1, 0, 1));
  const Vec3 right{forward.z, 0, -forward.x};
  return {shown + offset.z * forward + offset.x * right + Vec3(0, offset.y, 0), forward, HeadingOf(forward)};
}

void BikeSmoothFollow::Place(Vec3 point, float yaw, float height, float roll) {
  m_yaw = yaw, m_roll = roll;
  const Vec3 place = Vec3(point.x, height, point.z) + AngleAxis(yaw, Up) * Vec3(0, 0, -usedDistance);
  GetObject().SetWorldPosition(place);
  // His own eyes look up the road as it climbs.
  const float rise = m_IsShowTarget || !m_target ? 0 : (m_target->GetShownRotation() * Forward).y * usedDistance;
  const Quat look = LookRotation(point + Vec3(0, Now().lookAtHeight + rise, 0) - place);
  GetObject().SetWorldRotation(roll == 0 ? look : look * AngleAxis(roll, Forward));
}

void BikeSmoothFollow::SetCameraNoLerp() {
  if (!m_target) return;
  m_eyes = FindEyes(), m_eyesVelocity = Vec3(0);
  const Aim aim = GetAim();
  const Property& now = Now();
  usedDistance = now.NowDistance;
  yVelocity = zVelocity = zRotationVelocity = 0;
  Place(aim.point, aim.yaw + now.offsetAngle, aim.point.y + now.height, 0);
}

void BikeSmoothFollow::SetCameraNoLerp(Vec3 position, Vec3 forward) {
  usedDistance = Now().NowDistance;
  Place(position, HeadingOf(forward) + Now().offsetAngle, position.y + Now().height, 0);
}

/// The body's own lean: it's on the figure, not on the rider's object.
float BikeSmoothFollow::GetRoll() const {
  const Object* body = m_target->Find("Male");
  if (!body) body = m_target->Find("Female");
  return Delta(0, (body ? *body : *m_target).GetAngles().z);
}

void BikeSmoothFollow::SetCamera() {
  if (!m_target) return;
  Property& now = Now();
  const float seconds = Clock::FrameTime();
  m_eyes = SmoothDamp(m_eyes, FindEyes(), m_eyesVelocity, 0.15f, seconds);
  const Aim aim = GetAim();
  const bool isFilm = !m_videoRouteID.empty();
  if (isFilm && std::exchange(isFirstEntry, false)) now.rotationSnapTime = 2.5f;

  const float wanted = aim.yaw + now.offsetAngle;
  const float behind = Delta(m_yaw, wanted + (isFilm ? now.yRotationAdjustment : 0));
  const float yaw = SmoothDamp(m_yaw, m_yaw + behind, zVelocity, now.rotationSnapTime, seconds);
  if (isFilm) now.rotationSnapTime = std::abs(Delta(m_yaw, wanted)) > 12 ? fastestDuration : slowestDuration;
  const float lean = now.rotateCameraZAxis ? GetRoll() : 0;
  const float roll = SmoothDamp(m_roll, m_roll + Delta(m_roll, lean), zRotationVelocity, now.rotationSnapTime, seconds);
  const float height =
      SmoothDamp(GetObject().GetWorldPosition().y, aim.point.y + now.height, yVelocity, now.heightDamping, seconds);
  usedDistance = Lerp(usedDistance, now.NowDistance, now.distanceSnapTime * seconds);
  Place(aim.point, yaw, height, roll);
}

void BikeSmoothFollow::AdjustCameraForHorizontalOffset() {
  constexpr float Turn = 12, Most = 1.6f;
  if (!m_target) return;
  Property& now = Now();
  const float off = Delta(m_yaw, GetAim().yaw + now.offsetAngle);
  const bool isTurning = std::abs(off) > Turn;
  now.targetOffset.x = SmoothDamp(now.targetOffset.x, isTurning ? (off > 0 ? -Most : Most) : 0, targetOffsetXVelocity,
                                  isTurning ? 2 : 1.5f, Clock::FrameTime());
}

void BikeSmoothFollow::OnStarted() {
  OriginShifterBase::OnStarted();
  m_worldOffset = OriginShifterManager::WorldOffset();
}

/// The origin moves under it; what it sees stays the same.
void BikeSmoothFollow::AfterShiftOrigin_OnlyMainRider(Vec3 worldOffset) {
  GetObject().SetWorldPosition(GetObject().GetWorldPosition() + std::exchange(m_worldOffset, worldOffset) -
                               worldOffset);
}

void BikeSmoothFollowProperty::Describe(Description<BikeSmoothFollowProperty>& type) {
  using T = BikeSmoothFollowProperty;
  type.Field("_Name", &T::Name)
      .Offers<&T::CameraNearPlane, &T::NowDistance, &T::height, &T::lookAtHeight, &T::offsetAngle, &T::rotationSnapTime,
              &T::heightDamping, &T::fieldOfView, &T::distanceSnapTime, &T::yRotationAdjustment, &T::targetActive,
              &T::targetOffset, &T::movingForward, &T::applyPlayerSpeed, &T::rotateCameraZAxis>();
}
void BikeSmoothFollow_CameraSettings::Describe(Description<BikeSmoothFollow_CameraSettings>& type) {
  using T = BikeSmoothFollow_CameraSettings;
  type.Offers<&T::m_CameraIndex, &T::m_bikeSmoothFollowProperties>();
}
void BikeSmoothFollow::Describe(Description<BikeSmoothFollow>& type) {
  type.Needs<Camera>().Operation("SetCamera",
                                 static_cast<void (BikeSmoothFollow::*)(int)>(&BikeSmoothFollow::SetCamera));
}
static const Registered<BikeSmoothFollowProperty, BikeSmoothFollow_CameraSettings, BikeSmoothFollow> registered;

}  // namespace vorlix
