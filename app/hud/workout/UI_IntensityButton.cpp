#include "app/hud/workout/UI_IntensityButton.h"

#include "engine/base/Clock.h"

namespace vorlix {

void UI_IntensityButton::OnPointerDown(PointerEvent&) {
  if (!Get<Button>()->IsInteractable()) return;
  isPress = true;
  m_repeating.Stop();
  m_repeating = Repeat();
}

Step UI_IntensityButton::Repeat() {
  const double pressed = Clock::GameTime();
  double last = pressed;
  while (isPress && Get<Button>()->IsInteractable()) {
    const double now = Clock::GameTime();
    if (now - pressed > LongPressStartTime && now - last > LongPressInterval) {
      OnLongPress();
      last = now;
    }
    co_await NextFrame();
  }
}

void UI_IntensityButton::OnCreated() {
  Get<Button>()->Clicked.Add({this, [this] { OnClick(); }});
}

void UI_IntensityButton::Describe(Description<UI_IntensityButton>& type) {
  using T = UI_IntensityButton;
  type.Needs<Button>()
      .Offers<&T::LongPressStartTime, &T::LongPressInterval, &T::OnClick, &T::OnLongPress, &T::Init, &T::SetBtnActive,
              &T::SetInteractable>();
}
static const Registered<UI_IntensityButton> registered;

}  // namespace vorlix
