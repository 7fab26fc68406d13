// Tells when a pointer goes down on an object and up again.
#pragma once
#include "engine/scene/Object.h"
#include "engine/ui/Events.h"

namespace vorlix {

class UI_PointerEvent : public Component, public PressHandler {
 public:
  void SetOnPointerDownEvent(Action<> action) { act_OnPointerDown = std::move(action); }
  void SetOnPointerUpEvent(Action<> action) { act_onPointerUp = std::move(action); }
  void OnPointerDown(PointerEvent&) override { act_OnPointerDown(); }
  void OnPointerUp(PointerEvent&) override { act_onPointerUp(); }
  static void Describe(Description<UI_PointerEvent>&) {}

 private:
  Action<> act_OnPointerDown, act_onPointerUp;
};

}  // namespace vorlix
