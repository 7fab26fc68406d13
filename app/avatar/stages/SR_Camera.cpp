#include "app/avatar/stages/SR_Camera.h"

#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "engine/base/Clock.h"
#include "engine/stage/Sight.h"

namespace vorlix {

// ---- The camera

void SR_Camera::OnStarted() {
  // The figure stands upright in the middle of its stage.
  const Vec3 place = GetObject().GetPosition(), ahead = GetObject().GetRotation() * Forward;
  const float distance = Ratio(glm::length(Vec2(place.x, place.z)), glm::length(Vec2(ahead.x, ahead.z)));
  const Vec3 angles = GetObject().GetAngles();
  m_all = {place + ahead * distance, angles.y, angles.x > 180 ? angles.x - 360 : angles.x, distance};
  m_wanted = m_shown = m_all;
}

std::pair<Vec3, Vec3> SR_Camera::CalculateBounds(const Object& go) { return Sight::BoundsOf(go); }

void SR_Camera::SetTarget(const Object& target, float yaw) {
  const auto [low, high] = CalculateBounds(target);
  const float size = std::max(glm::distance(low, high) / 2, 0.5f);
  const float half = glm::radians(Get<Camera>()->FieldOfView / 2);
  aimLimit = size;
  m_all = m_wanted = {(low + high) / 2.f, yaw, m_all.pitch, size * 1.1f / std::sin(half)};
}

void SR_Camera::Turn(float degrees) {
  for (View* view : {&m_all, &m_wanted, &m_shown}) view->yaw += degrees;
}

void SR_Camera::Rise(float degrees) {
  const float before = m_wanted.pitch;
  m_wanted.pitch = std::clamp(before + degrees, std::min(clampMinXAngle, m_all.pitch), clampMaxXAngle);
  m_shown.pitch += m_wanted.pitch - before;  // it keeps to the finger
}

Vec3 SR_Camera::GetAimAt(Vec2 spot) const {
  const float reach = m_shown.distance * std::tan(glm::radians(Get<Camera>()->FieldOfView / 2));
  const Vec3 aim = m_shown.aim + GetObject().GetRotation() * Vec3(spot * reach, 0);
  const Vec3 way = aim - m_all.aim;
  return m_all.aim + way * std::min(1.f, Ratio(aimLimit, glm::length(way)));
}

void SR_Camera::Zoom(float amount, Vec2 spot) {
  const float before = m_wanted.distance;
  const float distance = m_wanted.distance = std::clamp(before * std::exp(-amount), minDistance, m_all.distance);
  if (distance < before)
    m_wanted.aim = glm::mix(m_wanted.aim, GetAimAt(spot), 1 - distance / before);
  else
    m_wanted.aim = glm::mix(m_wanted.aim, m_all.aim, Ratio(distance - before, m_all.distance - before));
}

void SR_Camera::LookClosely(Vec2 spot) { m_wanted.aim = GetAimAt(spot), m_wanted.distance = closeDistance; }

void SR_Camera::OnLateFrame() {
  constexpr float Near = 0.002f;  // metres and degrees: from there it's one step
  if (!IsWorking) return;
  const auto isNear = [&] {
    return glm::distance(m_shown.aim, m_wanted.aim) + std::abs(m_shown.distance - m_wanted.distance) < Near &&
           std::abs(m_shown.pitch - m_wanted.pitch) + std::abs(m_shown.yaw - m_wanted.yaw) < Near;
  };
  m_shown.yaw = m_wanted.yaw - std::remainder(m_wanted.yaw - m_shown.yaw, 360.f);  // the shorter way round
  const float share = isNear() ? 1 : std::min(1.f, Clock::FrameTime() * moveLerpSpeed);
  m_shown.aim = glm::mix(m_shown.aim, m_wanted.aim, share);
  m_shown.yaw = glm::mix(m_shown.yaw, m_wanted.yaw, share);
  m_shown.pitch = Lerp(m_shown.pitch, m_wanted.pitch, share);
  m_shown.distance = Lerp(m_shown.distance, m_wanted.distance, share);
  GetObject().SetAngles({m_shown.pitch, m_shown.yaw, 0});
  GetObject().SetPosition(m_shown.aim - GetObject().GetRotation() * Forward * m_shown.distance);
}

// ---- The picture

SR_Camera* CloserLook::GetCamera() {
  auto& player = AvatarPlayerSystem::Instance().m_UI_AvatarPlayer;
  return player && player->AvatarCamera ? player->AvatarCamera->Get<SR_Camera>() : nullptr;
}

void CloserLook::OnCreated() { Get<TouchPinchTrigger>()->onPinch.Add({this, &CloserLook::Pinch}); }

Vec2 CloserLook::SpotAt(Vec2 place) const {
  const auto& picture = *Rectangle::On(GetObject());
  const Rect area = picture.GetArea();
  return (picture.FromCanvas(place) - area.Centre()) / (Vec2(area.Width, area.Height) / 2.f);
}

void CloserLook::OnDrag(PointerEvent& event) {
  constexpr float DegreesAUnit = 0.12f;
  if (auto* camera = GetCamera(); camera && EventSystem::GetTouches().size() < 2)
    camera->Rise(-event.Movement.y * DegreesAUnit);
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
  camera->SeesAll() ? camera->LookClosely(SpotAt(event.Position)) : camera->ResetTarget();
}

void SR_Camera::Describe(Description<SR_Camera>& type) {
  type.Needs<Camera>().Offers<&SR_Camera::IsWorking, &SR_Camera::minDistance, &SR_Camera::SeesAll>();
}
void CloserLook::Describe(Description<CloserLook>& type) { type.Needs<TouchPinchTrigger>(); }
static const Registered<SR_Camera, CloserLook> registered;

}  // namespace vorlix
