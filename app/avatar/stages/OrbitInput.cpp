#include "app/avatar/stages/OrbitInput.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace vorlix {

// ---- What's down

void BaseInput::Update() {
  m_before = std::exchange(m_held, EventSystem::GetHeld());
  const Vec2 place = EventSystem::GetMouse();
  const double wheel = EventSystem::GetWheel();
  m_way = m_isFirst ? Vec2(0) : place - m_place;
  m_notches = m_isFirst ? 0 : float(wheel - m_wheel);
  m_place = place, m_wheel = wheel, m_isFirst = false;
  UpdateTouches();
}

/// A finger that's gone can still be seen for a frame.
void BaseInput::UpdateTouches() {
  const auto now = EventSystem::GetTouches();
  std::vector<Touch> touches;
  for (auto& last : m_touches) {
    if (last.phase == Touch::Ended) continue;
    const auto same = std::find_if(now.begin(), now.end(), [&](auto& one) { return one.first == last.finger; });
    Touch touch{last.finger, Touch::Ended, last.position, {0, 0}};
    if (same != now.end()) {
      touch.movement = same->second - last.position, touch.position = same->second;
      touch.phase = touch.movement == Vec2(0) ? Touch::Stationary : Touch::Moved;
    }
    touches.push_back(touch);
  }
  for (auto& [finger, place] : now)
    if (std::none_of(touches.begin(), touches.end(), [&](auto& one) { return one.finger == finger; }))
      touches.push_back({finger, Touch::Began, place, {0, 0}});
  m_touches = std::move(touches);
}

bool BaseInput::IsAnyKeyDown() const {
  return std::any_of(m_held.begin(), m_held.end(), [&](auto& key) { return !m_before.contains(key); });
}

float BaseInput::GetAxis(InputAxis axis) const {
  constexpr float APixel = 0.05f, ANotch = 0.1f;
  const auto pair = [&](const char* more, const char* moreToo, const char* less, const char* lessToo) {
    return float(GetKey(more) || GetKey(moreToo)) - float(GetKey(less) || GetKey(lessToo));
  };
  switch (axis) {
    case InputAxis::X:
      return m_way.x * APixel;
    case InputAxis::Y:
      return m_way.y * APixel;
    case InputAxis::Z:
      return m_notches * ANotch;
    case InputAxis::Horizontal:
      return pair("D", "Right", "A", "Left");
    case InputAxis::Vertical:
      return pair("W", "Up", "S", "Down");
  }
  return 0;
}

// ---- The mouse

bool PCInput::IsTap() {
  const double now = Clock::RealTime();
  if (GetPointerDown(0)) LastTime = now, originPos = GetPositon();
  if (!GetPointerUp(0) || !IsStill() || now - LastTime > tapTime) return false;
  LastTime = now;
  return true;
}

bool PCInput::IsDoubleClick() {
  if (!GetPointerDown(0)) return false;
  T2 = Clock::RealTime();
  if (T1 >= 0 && T2 - T1 < doubleClickTime) return true;
  T1 = T2;
  return false;
}

ClickType PCInput::IsClicksSationary() {
  constexpr double Shortest = 0.08;
  const double now = Clock::RealTime();
  if (GetPointerDown(0)) LastTime = T2 = now, originPos = GetPositon();
  if (!GetPointerUp(0) || IsPointerOverUIObject() || !IsStill()) return ClickType::NULL_;
  ClickType type = ClickType::NULL_;
  if (T1 >= 0 && T2 - T1 < doubleClickTime)
    type = ClickType::TwoTap;
  else if (now - LastTime <= longTime / 2 && now - LastTime > Shortest)
    type = ClickType::OneTap, LastTime = now;
  T1 = T2;
  return type;
}

bool PCInput::IsLongTouch() {
  if (!GetPointer(0)) return false;
  const double now = Clock::RealTime();
  if (GetPointerDown(0)) LastTime = now, originPos = GetPositon(), isLongTap = false;
  if (isLongTap || IsPointerOverUIObject() || !IsStill() || now - LastTime < longTime) return false;
  isLongTap = true, LastTime = now;
  return true;
}

// ---- Fingers

Touch MobileInput::GetTouch(int touchID) const {
  if (touchID >= 0 && touchID < GetTouchCount()) return m_touches[size_t(touchID)];
  Log::Info("There is no current Touch subscript out of bounds:{}", touchID);
  return {};
}

bool MobileInput::IsTap() {
  constexpr float Still = 0.1f;
  if (GetTouchCount() != 1) return false;
  const double now = Clock::RealTime();
  const Touch touch = GetTouch(0);
  if (touch.phase == Touch::Began) {
    fingerState = FingerState::SingleFinger;
    LastTime = now, originPos = touch.position, isOverUI = EventSystem::At(touch.position) != nullptr;
    return false;
  }
  if (isOverUI || touch.phase != Touch::Ended || glm::distance(touch.position, originPos) > Still ||
      now - LastTime > tapTime)
    return false;
  LastTime = now;
  return true;
}

bool MobileInput::IsLongTouch() {
  if (GetTouchCount() != 1) return false;
  const double now = Clock::RealTime();
  const Touch touch = GetTouch(0);
  if (touch.phase == Touch::Began) {
    fingerState = FingerState::SingleFinger;
    LastTime = now, isLongTap = false, isOverUI = EventSystem::At(touch.position) != nullptr;
    return false;
  }
  if (isOverUI) return false;
  if (touch.phase == Touch::Moved) isLongTap = true;
  if (isLongTap || touch.phase != Touch::Stationary || now - LastTime < longTime) return false;
  isLongTap = true, LastTime = now;
  return true;
}

bool MobileInput::IsDoubleClick() {
  if (GetTouchCount() < 1 || GetTouch(0).phase != Touch::Began) return false;
  T2 = Clock::RealTime();
  if (EventSystem::At(GetTouch(0).position)) return T1 = T2, false;
  const bool isSecond = T1 >= 0 && T2 - T1 < doubleClickTime;
  T1 = T2;
  return isSecond;
}

}  // namespace vorlix
