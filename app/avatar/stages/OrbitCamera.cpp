#include "app/avatar/stages/OrbitCamera.h"

#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "engine/base/Clock.h"
#include "engine/stage/Sight.h"

namespace vorlix {

// ---- Round a spot

std::pair<Vec3, Vec3> OrbitCamera::CalculateBounds(const Object& go) { return Sight::BoundsOf(go); }

float OrbitCamera::ClampAngle(float angle, float min, float max) {
  if (angle < -360) angle += 360;
  if (angle > 360) angle -= 360;
  return std::clamp(angle, min, std::max(min, max));
}

OrbitCamera::View OrbitCamera::ReadView(float distance) const {
  const Vec3 angles = GetObject().GetAngles();
  return {GetObject().GetWorldPosition() + GetObject().GetForward() * distance, angles.y,
          angles.x > 180 ? angles.x - 360 : angles.x, distance};
}

bool OrbitCamera::HasArrived() const {
  constexpr float Near = 0.002f;  // metres and degrees: from there it's one step
  return glm::distance(m_shown.aim, m_wanted.aim) + std::abs(m_shown.distance - m_wanted.distance) < Near &&
         std::abs(m_shown.pitch - m_wanted.pitch) + std::abs(m_shown.yaw - m_wanted.yaw) < Near;
}

void OrbitCamera::Glide(float rate) {
  m_shown.yaw = m_wanted.yaw - std::remainder(m_wanted.yaw - m_shown.yaw, 360.f);  // the shorter way round
  const float share = HasArrived() ? 1 : std::min(1.f, Clock::FrameTime() * rate);
  m_shown.aim = glm::mix(m_shown.aim, m_wanted.aim, share);
  m_shown.yaw = glm::mix(m_shown.yaw, m_wanted.yaw, share);
  m_shown.pitch = Lerp(m_shown.pitch, m_wanted.pitch, share);
  m_shown.distance = Lerp(m_shown.distance, m_wanted.distance, share);
  Show();
}

void OrbitCamera::Show() {
  GetObject().SetWorldRotation(m_shown.GetRotation());
  GetObject().SetWorldPosition(m_shown.GetPlace());
}

// ---- A figure

void FigureCamera::OnStarted() {
  // The figure stands upright in the middle of its stage.
  const auto* stage = GetObject().GetParent();
  const Vec3 place = GetObject().GetWorldPosition() - (stage ? stage->GetWorldPosition() : Vec3(0)),
             ahead = GetObject().GetForward();
  m_all = ReadView(Ratio(glm::length(Vec2(place.x, place.z)), glm::length(Vec2(ahead.x, ahead.z))));
  m_wanted = m_shown = m_all;
}

void FigureCamera::SetTarget(const Object& target, float yaw) {
  const auto [low, high] = CalculateBounds(target);
  const float size = std::max(glm::distance(low, high) / 2, 0.5f);
  const float half = glm::radians(Get<Camera>()->FieldOfView / 2);
  aimLimit = size;
  m_followed = nullptr;
  m_all = m_wanted = {(low + high) / 2.f, yaw, m_all.pitch, size * 1.1f / std::sin(half)};
}

void FigureCamera::Follow(Object& part, float distance) {
  m_followed = part, m_nearness = distance;
  m_wanted = m_all;
}

void FigureCamera::Turn(float degrees) {
  for (View* view : {&m_all, &m_wanted, &m_shown}) view->yaw += degrees;
}

void FigureCamera::Rise(float degrees) {
  const float before = m_wanted.pitch;
  m_wanted.pitch = std::clamp(before + degrees, std::min(clampMinXAngle, m_all.pitch), clampMaxXAngle);
  m_shown.pitch += m_wanted.pitch - before;  // it keeps to the finger
}

Vec3 FigureCamera::GetAimAt(Vec2 spot) const {
  const float reach = m_shown.distance * std::tan(glm::radians(Get<Camera>()->FieldOfView / 2));
  const Vec3 aim = m_shown.aim + GetObject().GetRotation() * Vec3(spot * reach, 0);
  const Vec3 way = aim - m_all.aim;
  return m_all.aim + way * std::min(1.f, Ratio(aimLimit, glm::length(way)));
}

void FigureCamera::Zoom(float amount, Vec2 spot) {
  m_followed = nullptr;
  const float before = m_wanted.distance;
  const float distance = m_wanted.distance = std::clamp(before * std::exp(-amount), minDistance, m_all.distance);
  if (distance < before)
    m_wanted.aim = glm::mix(m_wanted.aim, GetAimAt(spot), 1 - distance / before);
  else
    m_wanted.aim = glm::mix(m_wanted.aim, m_all.aim, Ratio(distance - before, m_all.distance - before));
}

void FigureCamera::LookClosely(Vec2 spot) {
  m_followed = nullptr;
  m_wanted.aim = GetAimAt(spot), m_wanted.distance = closeDistance;
}

void FigureCamera::OnLateFrame() {
  if (!IsWorking) return;
  if (m_followed)
    m_wanted.aim = m_followed->GetShownPosition(), m_wanted.distance = std::min(m_nearness, m_all.distance);
  Glide(moveLerpSpeed);
}

// ---- The picture

HandledCamera* CloserLook::GetCamera() const {
  if (m_camera) return m_camera->Get<HandledCamera>();
  auto& player = AvatarPlayerSystem::Instance().m_UI_AvatarPlayer;
  return player && player->AvatarCamera ? player->AvatarCamera->Get<FigureCamera>() : nullptr;
}

void CloserLook::OnCreated() {
  Get<DragDeltaTrigger>()->onDrag.Add({this, &CloserLook::Lift});
  Get<TouchPinchTrigger>()->onPinch.Add({this, &CloserLook::Pinch});
}

Vec2 CloserLook::SpotAt(Vec2 place) const {
  const auto& picture = *Rectangle::On(GetObject());
  const Rect area = picture.GetArea();
  return (picture.FromCanvas(place) - area.Centre()) / (Vec2(area.Width, area.Height) / 2.f);
}

void CloserLook::Lift(Vec2 way) {
  constexpr float Sensitivity = 1 / 3.f;
  if (auto* camera = GetCamera()) camera->Rise(way.y * Sensitivity);
}

void CloserLook::OnScroll(PointerEvent& event) {
  constexpr float ANotch = 0.15f;
  if (auto* camera = GetCamera()) camera->Zoom(event.Scroll.y * ANotch, SpotAt(event.Position));
}

void CloserLook::Pinch(float amount) {
  constexpr float Sensitivity = 0.2f;
  const auto touches = EventSystem::GetTouches();
  auto* camera = GetCamera();
  if (!camera || touches.size() < 2) return;
  const Vec2 middle = (touches[0].second + touches[1].second) / 2.f;
  camera->Zoom(amount * Sensitivity, SpotAt(middle / GetObject().GetAbove<Canvas>()->GetPixelsPerUnit()));
}

void CloserLook::OnPointerClick(PointerEvent& event) {
  constexpr double DoubleClick = 0.35;
  const double now = Clock::RealTime();
  auto* camera = GetCamera();
  if (!camera || now - std::exchange(m_clickTime, now) > DoubleClick) return;
  m_clickTime = -1;
  camera->SeesAll() ? camera->LookClosely(SpotAt(event.Position)) : camera->ShowAll();
}

void OrbitCamera::Describe(Description<OrbitCamera>& type) {
  using T = OrbitCamera;
  type.Needs<Camera>()
      .Offers<&T::IsWorking, &T::minDistance, &T::maxDistance, &T::clampMinXAngle, &T::clampMaxXAngle,
              &T::moveLerpSpeed>();
}
void FigureCamera::Describe(Description<FigureCamera>& type) {
  type.Base<OrbitCamera>().Offers<&FigureCamera::SeesAll>();
}
void CloserLook::Describe(Description<CloserLook>& type) { type.Needs<DragDeltaTrigger>().Needs<TouchPinchTrigger>(); }
static const Registered<FigureCamera, CloserLook> registered;

}  // namespace vorlix
