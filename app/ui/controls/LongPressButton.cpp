#include "app/ui/controls/LongPressButton.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace vorlix {

void LongPressButton::OnPointerDown(PointerEvent&) {
  if (callEventFirstPress) onLongPress.Raise();
  m_delay.Stop();
  m_delay = DelayLongPress();
}

Step LongPressButton::DelayLongPress() {
  co_await Seconds(intervalInit);
  isPressed = true;
  nextTime = Clock::RealTime() + intervalAction;
}

void LongPressButton::OnFrame() {
  if (!isPressed || AlreadyCall || nextTime >= Clock::RealTime()) return;
  AlreadyCall = JustCallOneTimesEvenInLongPress;
  nextTime = Clock::RealTime() + intervalAction;
  onLongPress.Raise();
}

void LongPressButton::OnPointerUp(PointerEvent&) {
  m_delay.Stop();
  if (isPressed && !scroll) scroll = World::FindFirst<LongPressScroll>();
  if (!isPressed || !scroll || !scroll->CheckPressedStill(*this)) EndPress();
}

void ButtonClass::LongPrress() {
  auto* caption = Find("Text");
  auto* text = caption ? caption->Get<Text>() : nullptr;
  Log::Info("you LongPrress{}", text ? text->GetText() : "");
}

bool LongPressScroll::CheckPressedStill(LongPressButton& button) {
  pressedButton = button;
  return isDrag;
}

void LongPressScroll::OnStarted() {
  ScrollView::OnStarted();
  for (auto* button : GetObject().GetAllBelow<LongPressButton>()) button->scroll = this;
}

void LongPressScroll::OnBeginDrag(PointerEvent& event) {
  ScrollView::OnBeginDrag(event);
  isDrag = true;
}

void LongPressScroll::OnEndDrag(PointerEvent& event) {
  ScrollView::OnEndDrag(event);
  isDrag = false;
  if (pressedButton) pressedButton->EndPress();
  pressedButton = nullptr;
}

void LongPressButton::Describe(Description<LongPressButton>& type) {
  type.Offers<&LongPressButton::onLongPress, &LongPressButton::intervalInit, &LongPressButton::intervalAction,
              &LongPressButton::callEventFirstPress, &LongPressButton::JustCallOneTimesEvenInLongPress,
              &LongPressButton::EndPress>();
}
void LongPressScroll::Describe(Description<LongPressScroll>& type) { type.Base<ScrollView>(); }
void ButtonClass::Describe(Description<ButtonClass>& type) { type.Operation("LongPrress", &ButtonClass::LongPrress); }
static const Registered<LongPressButton, ButtonClass, LongPressScroll> registered;

}  // namespace vorlix
