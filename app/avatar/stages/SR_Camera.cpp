#include "app/avatar/stages/SR_Camera.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/stage/Sight.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

// ---- What both have in common

void RoamingCamera::OnStarted() {
  AimOriginPoint = Object::Make("AimPoint");
  AimFromView();
  m_shown = m_wanted;
}

void RoamingCamera::OnDestroyed() {
  if (AimOriginPoint) AimOriginPoint->Destroy();
}

bool RoamingCamera::RayToGround(Vec3 dir, Vec3& point) const {
  const auto hit = Sight::Meet(GetObject().GetWorldPosition(), Normalized(dir), groundMask);
  if (hit) point = hit->Place;
  return hit.has_value();
}

void RoamingCamera::AimFromView() {
  Vec3 ground{0};
  float distance = minDistance;
  if (RayToGround(GetObject().GetForward(), ground))
    distance = glm::distance(GetObject().GetWorldPosition(), ground);
  else
    Log::Warning("a camera that goes round the ground sees none: {}", GetObject().GetPath());
  m_wanted = ReadView(distance);
  m_wanted.aim = KeepAim(m_wanted.aim);
  m_wanted.distance = glm::distance(GetObject().GetWorldPosition(), m_wanted.aim);
}

static Vec3 KeepWithin(Vec3 place, Vec3 middle, Vec2 reach, float low, float high) {
  return {std::clamp(place.x, middle.x - reach.x, middle.x + reach.x), std::clamp(place.y, low, std::max(low, high)),
          std::clamp(place.z, middle.z - reach.y, middle.z + reach.y)};
}
Vec3 RoamingCamera::KeepAim(Vec3 aim) const {
  return limitMap ? KeepWithin(aim, center, {aimlimitX, aimlimitZ}, aimMinHeight, aimMaxHeight) : aim;
}
Vec3 RoamingCamera::KeepPlace(Vec3 place) const {
  return limitMap ? KeepWithin(place, center, {limitX, limitZ}, minHeight, maxHeight) : place;
}

void RoamingCamera::LimitPitch() {
  if (IsFixedXAngle) m_wanted.pitch = xAngle;
  if (isClampXAngle) m_wanted.pitch = ClampAngle(m_wanted.pitch, clampMinXAngle, clampMaxXAngle);
}

// ---- What's chosen

void RoamingCamera::SetTarget(Object& target, const Object* tParameter) {
  const auto* parameter = tParameter ? tParameter->Get<ParameterConfiguration>() : nullptr;
  if (parameter) {
    const float reach = (parameter->maxDistance - parameter->minDistance) / 2;
    minDistance = parameter->minDistance, maxDistance = parameter->maxDistance, targetWeight = parameter->targetWeight;
    Take(*parameter);
    SetDistance(parameter->targetDistance == 0 ? reach : parameter->targetDistance);
    if (parameter->isSettingRotate)
      m_wanted.yaw = parameter->currentRotate.y, m_wanted.pitch = parameter->currentRotate.x;
  }
  targetSelect = target;
  isFocusing = false;
  SelectTargetAction.Raise(&target);
  m_wanted.aim = target.GetShownPosition();
}

void RoamingCamera::ResetTarget() {
  isFocusing = false;
  targetSelect = nullptr;
  ResetParameters();
  ResetTargetAction.Raise();
}

void RoamingCamera::ForcusTarget() {
  if (!targetSelect) return;
  const auto [low, high] = CalculateBounds(*targetSelect);
  const Vec3 size = high - low;
  m_wanted.aim = (low + high) / 2.f;
  m_wanted.distance = std::max({size.x, size.y, size.z, 0.1f}) * targetWeight;
  isFocusing = true;
  FocusStartAction.Raise(targetSelect.Get());
}

void RoamingCamera::OnFrame() {
  GetInput().Update();
  if (!IsChoosing() || isSetting) return;
  const auto hit = Sight::MeetAt(*Get<Camera>(), Vec2(GetInput().GetPositon()) / Canvas::GetScreenSize());
  if (!hit) return;
  for (Object* object = hit->Thing; object; object = object->GetParent())
    if (auto* parameter = object->Get<ParameterConfiguration>();
        parameter && std::find(targetsTag.begin(), targetsTag.end(), parameter->tag) != targetsTag.end())
      return SetTarget(*object);
  ResetTarget();
}

// ---- Where it is

void RoamingCamera::OnFixedStep() {
  if (useFixedUpdate) Move();
}
void RoamingCamera::OnLateFrame() {
  if (!useFixedUpdate) Move();
}

void RoamingCamera::Move() {
  if (!IsWorking) return;
  if (isSetting && isCanSetCamera) return GlideToPose();
  if (isFocusing && targetSelect) {
    Glide(focusSpeed);
    if (HasArrived()) isFocusing = false, FocusEndAction.Raise(targetSelect.Get());
    return;
  }
  if (isFoollowTarget && targetSelect) m_wanted.aim = targetSelect->GetShownPosition();
  Steer();
  LimitPitch();
  if (IsHeldFast()) m_shown.yaw = m_wanted.yaw, m_shown.pitch = m_wanted.pitch;
  Glide(GetSpeed());
  LinerDistance = glm::distance(m_shown.GetPlace(), m_wanted.GetPlace());
  const float alike = std::abs(glm::dot(m_shown.GetRotation(), m_wanted.GetRotation()));
  LinerAngle = alike > 0.999999f ? 0 : glm::degrees(2 * std::acos(alike));
  if (AimOriginPoint) AimOriginPoint->SetWorldPosition(m_wanted.aim);
  GetObject().SetWorldPosition(KeepPlace(m_shown.GetPlace() + targetOffset));
}

void RoamingCamera::Slide(Vec3 way) {
  if (way == Vec3(0)) return;
  targetSelect ? ResetTarget() : ResetTargetAction.Raise();
  m_wanted.aim = KeepAim(m_wanted.aim + AngleAxis(m_shown.yaw, Up) * way);
}
void RoamingCamera::TurnBy(float yaw, float pitch) { m_wanted.yaw += yaw, m_wanted.pitch += pitch; }
void RoamingCamera::SetDistance(float distance) {
  m_wanted.distance = std::clamp(distance, minDistance, std::max(minDistance, maxDistance));
}

// ---- A pose from elsewhere

void RoamingCamera::SetCameraPostionRotation(Vec3 positon, Vec3 rotation) {
  setPostion = KeepPlace(positon), setRotate = rotation;
  const float pitch = rotation.x > 180 ? rotation.x - 360 : rotation.x;
  if (IsFixedXAngle) {
    setRotate.x = xAngle;
  } else if (isClampXAngle && (pitch < clampMinXAngle || pitch > clampMaxXAngle)) {
    Log::Warning("Outside the X-axis Angle limit:{}", pitch);
    setRotate.x = ClampAngle(pitch, clampMinXAngle, clampMaxXAngle);
  }
  isSetting = true;
}

void RoamingCamera::GlideToPose() {
  constexpr float Near = 0.001f, SameWay = 0.999999f;
  Object& eye = GetObject();
  const float share = std::min(1.f, Clock::FrameTime() * GetSpeed());
  const Quat wanted = FromEuler(setRotate);
  eye.SetWorldPosition(glm::mix(eye.GetWorldPosition(), setPostion, share));
  eye.SetWorldRotation(glm::slerp(eye.GetWorldRotation(), wanted, share));
  if (glm::distance(eye.GetWorldPosition(), setPostion) > Near ||
      std::abs(glm::dot(eye.GetWorldRotation(), wanted)) < SameWay)
    return;
  isSetting = false;
  eye.SetWorldPosition(setPostion), eye.SetWorldRotation(wanted);
  ResetCameraTransfomCompleteAction.Raise();
  ResetTarget();
  AimFromView();
  m_shown = m_wanted;
}

// ---- Mouse and keys

void SR_Camera::OnStarted() {
  m_own = {scrollWheelZoomingSensitivity, maxDistance, minDistance, targetWeight, mouseRotationSpeed};
  RoamingCamera::OnStarted();
}

void SR_Camera::SetTarget(Object& target, const Object* tParameter) {
  if (&target != GetTarget()) RoamingCamera::SetTarget(target, tParameter);
}

void SR_Camera::Take(const ParameterConfiguration& parameter) {
  const float wheel = parameter.scrollWheelZoomingSensitivity;
  scrollWheelZoomingSensitivity = wheel == 0 ? (maxDistance - minDistance) / 2 : wheel;
  mouseRotationSpeed = parameter.mouseRotationSpeed;
}

void SR_Camera::ResetParameters() {
  scrollWheelZoomingSensitivity = m_own.wheel, maxDistance = m_own.most, minDistance = m_own.least;
  targetWeight = m_own.weight, mouseRotationSpeed = m_own.turning;
}

bool SR_Camera::IsChoosing() {
  const bool isPressed = doubleClick ? m_input.IsDoubleClick() : m_input.IsTap();
  return isPressed && !IsOnPage();
}

float SR_Camera::GetDirection(const std::string& more, const std::string& less) const {
  return float(m_input.GetKey(more)) - float(m_input.GetKey(less));
}

void SR_Camera::SlideByKeysAndMouse(float seconds) {
  if (useKeyboardInput)
    Slide(Vec3(m_input.GetAxis(InputAxis::Horizontal), 0, m_input.GetAxis(InputAxis::Vertical)) *
          keyboardMovementSpeed * seconds);
  const Vec2 mouse = m_input.GetPositon(), screen = Canvas::GetScreenSize();
  const bool isInside = mouse.x >= 0 && mouse.y >= 0 && mouse.x < screen.x && mouse.y < screen.y;
  if (useScreenEdgeInput && isInside && !m_input.IsAnyKeyDown() && !IsOnPage()) {
    const auto side = [&](float at, float size) {
      return at < screenEdgeBorder ? -1.f : at >= size - screenEdgeBorder ? 1.f : 0.f;
    };
    Slide(Vec3(side(mouse.x, screen.x), 0, side(mouse.y, screen.y)) * screenEdgeMovementSpeed * seconds);
  }
  if (!usePanning || !m_input.GetKey(panningKey) || IsOnPage()) return;
  if (adaptivepanningSpeed) panningSpeed = std::clamp(m_wanted.distance * 4, 2.f, std::max(2.f, maxDistance));
  Slide(-Vec3(m_input.GetAxis(InputAxis::X), 0, m_input.GetAxis(InputAxis::Y)) * panningSpeed * seconds);
}

void SR_Camera::TurnByMouse(float seconds) {
  constexpr float Share = 0.02f;
  const Vec2 way{m_input.GetAxis(InputAxis::X), m_input.GetAxis(InputAxis::Y)};
  const bool isTurning = useMouseRotation && m_input.GetKey(mouseRotationKey) && !IsOnPage();
  if (!IsSelfRotate) {
    if (isTurning) TurnBy(way.x * mouseRotationSpeed * Share, -way.y * mouseRotationSpeed * Share);
    return;
  }
  const float byKeys = useKeyboardRotation ? GetDirection(rotateRightKey, rotateLeftKey) * keyboardRotationSpeed : 0;
  const float turn = seconds * (byKeys - (isTurning ? way.x * mouseRotationSpeed : 0));
  if (turn == 0) return;
  if (GetTarget()) ResetTarget();
  const Vec3 eye = m_wanted.GetPlace();  // it stays there, and looks elsewhere
  m_wanted.yaw += turn;
  m_wanted.aim = eye + m_wanted.GetRotation() * Forward * m_wanted.distance;
}

void SR_Camera::Steer() {
  const float seconds = Clock::FrameTime();
  if (m_input.GetKeyDown(focusKey)) return ForcusTarget();
  SlideByKeysAndMouse(seconds);
  TurnByMouse(seconds);
  const float step = adaptiveScrollWheelSpeed ? std::clamp(m_wanted.distance, 1.f, std::max(1.f, maxDistance))
                                              : scrollWheelZoomingSensitivity;
  const bool isZooming = useScrollwheelZooming && !IsOnPage();
  SetDistance(m_wanted.distance - (isZooming ? m_input.GetAxis(InputAxis::Z) * step : 0));
  if (useKeyboardZooming) Slide({0, keyboardZoomingSensitivity * GetDirection(riseKey, dropKey) * seconds, 0});
}

// ---- Fingers

void SR_MobileCamera::OnStarted() {
  RoamingCamera::OnStarted();
  m_own = {ZoomingSensitivity, maxDistance, minDistance, targetWeight, RotationSpeed, m_wanted.distance};
}

void SR_MobileCamera::SetTarget(Object& target, const Object* tParameter) {
  if (!FollowingTarget()) m_own.distance = m_wanted.distance;  // of the view before the first choice
  RoamingCamera::SetTarget(target, tParameter);
}

void SR_MobileCamera::Take(const ParameterConfiguration& parameter) {
  ZoomingSensitivity = parameter.MobileZoomingSensitivity, RotationSpeed = parameter.MobileRotationSpeed;
}

void SR_MobileCamera::ResetParameters() {
  ZoomingSensitivity = m_own.pinch, maxDistance = m_own.most, minDistance = m_own.least;
  targetWeight = m_own.weight, RotationSpeed = m_own.turning;
  SetDistance(m_own.distance);
}

bool SR_MobileCamera::IsChoosing() {
  if (m_input.IsLongTouch()) Log::Info("long Touch");
  return m_input.IsTap();
}

Vec2 SR_MobileCamera::GetOneTouchAxis() const {
  return m_input.GetTouchCount() == 1 ? m_input.GetTouchDetal(0) : Vec2(0);
}

void SR_MobileCamera::ReadTwoFingers() {
  TwoTouchAxis = Vec2(0), ZoomSensitivity = 0;
  if (m_input.GetTouchCount() != 2) return;
  const Touch first = m_input.GetTouch(0), second = m_input.GetTouch(1);
  m_input.fingerState = FingerState::TwoFinger;
  if (first.phase == Touch::Moved || second.phase == Touch::Moved) {
    const Vec2 one = first.position - oldTouch1, other = second.position - oldTouch2;
    const float apart = SignedAngle({one, 0}, {other, 0}, Forward);
    if (one == Vec2(0) || other == Vec2(0) || std::abs(apart) >= ZoomThreshold)
      ZoomSensitivity = glm::distance(first.position, second.position) - glm::distance(oldTouch1, oldTouch2);
    else
      TwoTouchAxis = (first.movement + second.movement) / 2.f;
  }
  oldTouch1 = first.position, oldTouch2 = second.position;
}

void SR_MobileCamera::Steer() {
  constexpr float Share = 0.02f;
  const float seconds = Clock::FrameTime();
  if (m_input.GetTouchCount() == 0) m_input.fingerState = FingerState::Default;
  ReadTwoFingers();
  const bool slidesWithOne = fingerType == FingerType::SingleFingerTranslation;
  const Vec2 one = GetOneTouchAxis(), slide = slidesWithOne ? one : TwoTouchAxis,
             turn = slidesWithOne ? TwoTouchAxis : one;
  if (isCanpanning) Slide(-Vec3(slide.x, 0, slide.y) * panningSpeed * seconds);
  if (isCanRoatate) TurnBy(turn.x * RotationSpeed * Share, -turn.y * RotationSpeed * Share);
  SetDistance(m_wanted.distance - Ratio(ZoomSensitivity, ZoomingSensitivity));
  Slide({0, ZoomDirectionSensitivity * float(ZoomDirection) * seconds, 0});
}

void Rotate::OnFrame() {
  constexpr float Speed = 100;  // degrees a second
  GetObject().SetRotation(AngleAxis(Speed * Clock::FrameTime(), Up) * GetObject().GetRotation());
}

// ---- For templates

void ParameterConfiguration::Describe(Description<ParameterConfiguration>& type) {
  using T = ParameterConfiguration;
  type.Offers<&T::tag, &T::scrollWheelZoomingSensitivity, &T::mouseRotationSpeed, &T::MobileZoomingSensitivity,
              &T::MobileRotationSpeed, &T::maxDistance, &T::minDistance, &T::targetDistance, &T::targetWeight,
              &T::isSettingRotate, &T::currentRotate>();
}
void RoamingCamera::Describe(Description<RoamingCamera>& type) {
  using T = RoamingCamera;
  type.Base<OrbitCamera>()
      .Offers<&T::targetsTag, &T::targetOffset, &T::isFoollowTarget, &T::targetWeight, &T::focusSpeed, &T::limitMap,
              &T::center, &T::limitX, &T::limitZ, &T::minHeight, &T::maxHeight, &T::aimlimitX, &T::aimlimitZ,
              &T::aimMinHeight, &T::aimMaxHeight, &T::IsFixedXAngle, &T::isClampXAngle, &T::xAngle, &T::isCanSetCamera,
              &T::useFixedUpdate, &T::LinerDistance, &T::LinerAngle, &T::ResetTarget, &T::ResetParameters,
              &T::ForcusTarget, &T::FollowingTarget, &T::SetCameraPostionRotation>();
}
void SR_Camera::Describe(Description<SR_Camera>& type) {
  using T = SR_Camera;
  type.Base<RoamingCamera>()
      .Offers<&T::useKeyboardInput, &T::useScreenEdgeInput, &T::usePanning, &T::useMouseRotation,
              &T::useKeyboardRotation, &T::useScrollwheelZooming, &T::useKeyboardZooming, &T::keyboardMovementSpeed,
              &T::screenEdgeBorder, &T::screenEdgeMovementSpeed, &T::panningSpeed, &T::mouseRotationSpeed,
              &T::keyboardRotationSpeed, &T::scrollWheelZoomingSensitivity, &T::keyboardZoomingSensitivity,
              &T::panningKey, &T::mouseRotationKey, &T::IsSelfRotate, &T::adaptivepanningSpeed,
              &T::adaptiveScrollWheelSpeed, &T::doubleClick, &T::isCheckUI, &T::CameraRotateLerp, &T::SetIsWorking>();
}
void SR_MobileCamera::Describe(Description<SR_MobileCamera>& type) {
  using T = SR_MobileCamera;
  type.Base<RoamingCamera>()
      .Offers<&T::isCanRoatate, &T::isCanpanning, &T::RotationSpeed, &T::panningSpeed, &T::ZoomingSensitivity,
              &T::ZoomThreshold, &T::ZoomDirectionSensitivity, &T::LerpDamping, &T::setSpeed, &T::SetZoomDirection>();
}
static const Registered<ParameterConfiguration, SR_Camera, SR_MobileCamera, Rotate> registered;

}  // namespace vorlix
