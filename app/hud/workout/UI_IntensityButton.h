// Plus or minus: a press is one step, holding it are many.
#pragma once
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_IntensityButton : public Component, public PressHandler {
 public:
  Action<> OnClick, OnLongPress;

  void Init() {}
  void SetBtnActive(bool active) { Get<Button>()->SetInteractable(active); }
  void SetInteractable(bool interactable) { SetBtnActive(interactable); }

  void OnPointerDown(PointerEvent&) override;
  void OnPointerUp(PointerEvent&) override { isPress = false; }
  void OnCreated() override;
  void OnDisabled() override { isPress = false; }
  static void Describe(Description<UI_IntensityButton>& type);

 private:
  Step Repeat();
  float LongPressStartTime = 0.4f, LongPressInterval = 0.12f;  // seconds
  bool isPress = false;
  Step m_repeating;
};

}  // namespace vorlix
