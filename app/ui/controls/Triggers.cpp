#include "app/ui/controls/Triggers.h"

#include "app/ui/controls/A_SetPropertyUtility.h"

namespace vorlix {

void TouchTrigger::UpdateScaleFactor() {
  const Vec2 size = GetRectangle().GetSize();
  const bool isSeen = size.x > 0 && size.y > 0;
  m_scaleFactor = isSeen ? std::max(referenceResolution.x / size.x, referenceResolution.y / size.y) : 1;
}

void DragDeltaTrigger::OnDrag(PointerEvent& event) {
  if (EventSystem::GetTouches().size() > 1) return;
  UpdateScaleFactor();
  const float factor = m_scaleFactor * sensitivity;
  onDrag.Raise(event.Movement * (IsReversed ? -factor : factor));
}

void TouchPinchTrigger::OnFrame() {
  auto touches = EventSystem::GetTouches();
  if (!m_isPressing || touches.size() < 2) return void(m_distance = -1);
  auto* canvas = GetObject().GetAbove<Canvas>();
  const float distance =
      glm::distance(touches[0].second, touches[1].second) / (canvas ? canvas->GetPixelsPerUnit() : 1);
  const float before = std::exchange(m_distance, distance);
  UpdateScaleFactor();
  if (before >= 0) onPinch.Raise((distance - before) * m_scaleFactor * sensitivity);
}

void MouseScrollTrigger::OnScroll(PointerEvent& event) {
  if (event.Scroll.y != 0) onScroll.Raise(event.Scroll.y * sensitivity);
}

void Vector2EventThrottler::OnValueChanged(Vec2 value) {
  if (value.x < minThreshold.x || value.y < minThreshold.y || value.x > maxThreshold.x || value.y > maxThreshold.y)
    return;
  const float distance = glm::distance(m_lastPosition, value);
  if (distance < minDistanceThreshold || distance > maxDistanceThreshold) return;
  m_lastPosition = value;
  onValueChanged.Raise(value);
}

void PositionTrigger::OnFixedStep() {
  if (!A_SetPropertyUtility::SetStruct(previousText, Get<Text>()->GetText())) return;
  OnTextChangedEvent.Raise(previousText);
  UpdateTextPosition();
}

void PositionTrigger::UpdateTextPosition() {
  if (IsActiveInHierarchy() && IsEnabled()) onPositionChanged.Raise(GetLastCharacterPosition(*Get<Text>()));
}

Vec3 PositionTrigger::GetLastCharacterPosition(const Text& text) const {
  const std::string shown = text.GetText();
  if (shown.empty()) return Vec3(0);
  const TextLayout layout = text.LayOut(shown);
  auto& characters = layout.Characters();  // the last one is the place behind the text
  if (characters.size() < 2) return Vec3(0);
  const Rect area = text.GetRectangle().GetArea();
  auto& last = characters[characters.size() - 2];
  return Vec3(area.X + last.X + last.Width, area.Y, 0) + offset;
}

// ---- Descriptions

void BooleanEventDispatcher::Describe(Description<BooleanEventDispatcher>& type) {
  type.Offers<&BooleanEventDispatcher::onTrue, &BooleanEventDispatcher::onFalse,
              &BooleanEventDispatcher::OnValueChanged>();
}
void TouchTrigger::Describe(Description<TouchTrigger>& type) {
  type.Base<Widget>()
      .Offers<&TouchTrigger::sensitivity, &TouchTrigger::referenceResolution, &TouchTrigger::UpdateScaleFactor>();
}
void DragDeltaTrigger::Describe(Description<DragDeltaTrigger>& type) {
  type.Base<TouchTrigger>().Offers<&DragDeltaTrigger::IsReversed, &DragDeltaTrigger::onDrag>();
}
void TouchPinchTrigger::Describe(Description<TouchPinchTrigger>& type) {
  type.Base<TouchTrigger>().Field("onPinch", &TouchPinchTrigger::onPinch);
}
void MouseScrollTrigger::Describe(Description<MouseScrollTrigger>& type) {
  type.Offers<&MouseScrollTrigger::sensitivity, &MouseScrollTrigger::onScroll>();
}
void Vector2EventThrottler::Describe(Description<Vector2EventThrottler>& type) {
  type.Offers<&Vector2EventThrottler::minThreshold, &Vector2EventThrottler::maxThreshold,
              &Vector2EventThrottler::minDistanceThreshold, &Vector2EventThrottler::maxDistanceThreshold,
              &Vector2EventThrottler::onValueChanged, &Vector2EventThrottler::OnValueChanged>();
}
void FrameTrigger::Describe(Description<FrameTrigger>& type) {
  type.Offers<&FrameTrigger::onUpdated, &FrameTrigger::onLateUpdated, &FrameTrigger::onFixedUpdated>();
}
void LifecycleTrigger::Describe(Description<LifecycleTrigger>& type) {
  type.Offers<&LifecycleTrigger::onAwakened, &LifecycleTrigger::onStarted, &LifecycleTrigger::onDestroyed>();
}
void PositionTrigger::Describe(Description<PositionTrigger>& type) {
  type.Needs<Text>()
      .Offers<&PositionTrigger::offset, &PositionTrigger::onPositionChanged, &PositionTrigger::OnTextChangedEvent,
              &PositionTrigger::UpdateTextPosition>();
}
static const Registered<BooleanEventDispatcher, DragDeltaTrigger, TouchPinchTrigger, MouseScrollTrigger,
                        Vector2EventThrottler, FrameTrigger, LifecycleTrigger, PositionTrigger>
    registered;

}  // namespace vorlix
