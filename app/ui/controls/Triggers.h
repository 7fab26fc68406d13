// Input and moments as events that templates bind to actions.
//
//   <Object name="Stage" component="DragDeltaTrigger"><on event="onDrag" object="Avatar" call="Turn"/></Object>
#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/Events.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

class BooleanEventDispatcher : public Component {
 public:
  Event<> onTrue, onFalse;
  void OnValueChanged(bool isOn) { (isOn ? onTrue : onFalse).Raise(); }
  static void Describe(Description<BooleanEventDispatcher>& type);
};

/// What fingers do on a small area counts as much as on one that fills the page.
class TouchTrigger : public Widget {
 public:
  Touch TouchAt(Vec2 point, const Rect& area) const override {
    return area.Contains(point) ? Touch::Caught : Touch::Through;
  }
  /// By the size that it has now.
  void UpdateScaleFactor();
  static void Describe(Description<TouchTrigger>& type);

 protected:
  float sensitivity = 0.2f;
  Vec2 referenceResolution{1920, 1080};
  float m_scaleFactor = 1;
};

class DragDeltaTrigger : public TouchTrigger, public DragHandler {
 public:
  Event<Vec2> onDrag;
  void OnDrag(PointerEvent& event) override;
  static void Describe(Description<DragDeltaTrigger>& type);

 private:
  bool IsReversed = true;
};

/// Two fingers: positive while they spread.
class TouchPinchTrigger : public TouchTrigger, public PressHandler {
 public:
  TouchPinchTrigger() { sensitivity = 0.01f; }
  Event<float> onPinch;
  void OnPointerDown(PointerEvent&) override { m_isPressing = true, m_distance = -1; }
  void OnPointerUp(PointerEvent&) override { m_isPressing = false; }
  void OnFrame() override;
  static void Describe(Description<TouchPinchTrigger>& type);

 private:
  bool m_isPressing = false;
  float m_distance = -1;  // in the last frame
};

class MouseScrollTrigger : public Component, public WheelHandler {
 public:
  Event<float> onScroll;
  void OnScroll(PointerEvent& event) override;
  static void Describe(Description<MouseScrollTrigger>& type);

 private:
  float sensitivity = 0.2f;
};

/// Lets values through that are within limits and neither too near nor too far from the last one.
class Vector2EventThrottler : public Component {
 public:
  Event<Vec2> onValueChanged;
  void OnValueChanged(Vec2 value);
  static void Describe(Description<Vector2EventThrottler>& type);

 private:
  Vec2 minThreshold{0, 0}, maxThreshold{1, 1}, m_lastPosition{0, 0};
  float minDistanceThreshold = 0.002f, maxDistanceThreshold = 1;
};

class FrameTrigger : public Component {
 public:
  Event<> onUpdated, onLateUpdated, onFixedUpdated;
  void OnFrame() override { onUpdated.Raise(); }
  void OnLateFrame() override { onLateUpdated.Raise(); }
  void OnFixedStep() override { onFixedUpdated.Raise(); }
  static void Describe(Description<FrameTrigger>& type);
};

class LifecycleTrigger : public Component {
 public:
  Event<> onAwakened, onStarted, onDestroyed;
  void OnCreated() override { onAwakened.Raise(); }
  void OnStarted() override { onStarted.Raise(); }
  void OnDestroyed() override { onDestroyed.Raise(); }
  static void Describe(Description<LifecycleTrigger>& type);
};

/// Tells where a text ends, seen from its own pivot: for what stands behind it.
class PositionTrigger : public Component {
 public:
  Event<Vec3> onPositionChanged;
  Event<const std::string&> OnTextChangedEvent;
  void UpdateTextPosition();
  Vec3 GetLastCharacterPosition(const Text& text) const;
  void OnEnabled() override { UpdateTextPosition(); }
  void OnFixedStep() override;
  static void Describe(Description<PositionTrigger>& type);

 private:
  Vec3 offset{0};
  std::string previousText;
};

}  // namespace vorlix
