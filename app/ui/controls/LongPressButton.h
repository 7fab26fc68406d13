// A button that repeats its action while it's held: plus and minus.
#pragma once
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {

class LongPressScroll;

class LongPressButton : public Component, public PressHandler {
 public:
  Event<> onLongPress;
  bool isPressed = false;  // it's held long enough to repeat
  Ref<LongPressScroll> scroll;

  void EndPress() { isPressed = AlreadyCall = false; }
  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override;
  void OnFrame() override;
  void OnDisabled() override { EndPress(); }
  static void Describe(Description<LongPressButton>& type);

 private:
  Step DelayLongPress();

  float intervalInit = 0.5f, intervalAction = 0.1f;  // seconds
  bool callEventFirstPress = false, JustCallOneTimesEvenInLongPress = false;
  bool AlreadyCall = false;
  double nextTime = 0;
  Step m_delay;
};

/// Notes in the log that a button was held: for trying out a template.
class ButtonClass : public Component {
 public:
  void LongPrress();
  static void Describe(Description<ButtonClass>& type);
};

/// A list with such buttons: one that's held goes on while the list is dragged.
class LongPressScroll : public ScrollView {
 public:
  bool CheckPressedStill(LongPressButton& button);
  void OnStarted() override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  static void Describe(Description<LongPressScroll>& type);

 private:
  bool isDrag = false;
  Ref<LongPressButton> pressedButton;
};

}  // namespace vorlix
