// What pages are operated by: buttons, switches, sliders, fields and lists.
#pragma once
#include "engine/ui/Events.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// How a control's picture is tinted, by state. One that's switched off also fades with all that's in it.
struct ColourBlock {
  StyleColour Normal, Highlighted{{1.12f, 1.12f, 1.12f, 1}}, Pressed{{0.75f, 0.75f, 0.75f, 1}}, Selected, Disabled;
  float FadeSeconds = 0.08f;
  bool operator==(const ColourBlock&) const = default;
  static void Describe(Description<ColourBlock>& type);
};

/// What all controls share: they can be switched off, and show what a pointer does with them.
class Selectable : public Widget, public PressHandler, public HoverHandler, public KeyHandler {
 public:
  bool IsInteractable() const { return m_interactable; }
  virtual void SetInteractable(bool interactable);
  const ColourBlock& GetColours() const { return m_colours; }
  /// Without tints it looks the same whatever happens to it.
  void SetTints(bool tints) { m_tints = tints; }
  void SetColours(const ColourBlock& colours) { m_colours = colours, ShowState(true); }
  /// What is tinted: the image beside it when nothing else was named.
  Graphic* GetTarget() const { return m_target ? m_target.Get() : Get<Graphic>(); }
  void SetTarget(Graphic* target) { m_target = target; }

  void OnEnabled() override { ShowState(true); }
  void OnDisabled() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent& event) override;
  void OnPointerEnter(PointerEvent& event) override;
  void OnPointerExit(PointerEvent& event) override;
  void OnSelected() override;
  void OnDeselected() override;
  void Sign(Signature& signature) const override;
  bool Surrounds() const override { return !m_interactable && m_tints; }
  void Surround(Canvas2D& canvas, const Rect&) override { canvas.Fade(0.4f); }
  void Draw(Canvas2D& canvas, const Rect& area) override;  // the ring of whoever has the keyboard
  static void Describe(Description<Selectable>& type);

 protected:
  bool IsSelected() const { return m_isSelected; }
  virtual void ShowState(bool atOnce = false);

  bool m_interactable = true;
  bool m_tints = true;
  ColourBlock m_colours;
  Ref<Graphic> m_target;

 private:
  Step FadeTo(Colour colour);
  bool m_isPressed = false, m_isHovered = false, m_isSelected = false;
  Colour m_shown;
  Step m_fading;
};

/// Raises `Clicked`. Return and the space bar press it while it's selected.
class Button : public Selectable, public ClickHandler {
 public:
  Event<> Clicked;
  /// Runs the listeners as a click would.
  void Press();
  /// What its page is there for. Enter presses it when nothing else wants the key.
  bool IsMain() const { return m_main; }
  /// It leads back from its page, or closes it. So does Escape, then.
  bool IsBack() const { return m_back; }
  void SetBack(bool back) { m_back = back; }
  /// For scripts: the only one, from now on.
  void SetListener(Action<> listener) { Clicked.Set(std::move(listener)); }

  void OnPointerClick(PointerEvent&) override {
    if (m_interactable) Press();
  }
  bool OnKey(const InputEvent& event) override;
  static void Describe(Description<Button>& type);

 private:
  bool m_main = false, m_back = false;
};

/// On or off. Its mark (a child "Mark", or the one named by `mark`) is there while it's on. With `style="switch"` it
/// draws itself.
class Toggle : public Selectable, public ClickHandler {
 public:
  Event<bool> Changed;
  bool IsOn() const { return m_on; }
  /// Tells the listeners when that's a change.
  void SetOn(bool on);
  void SetOnQuietly(bool on);

  void OnEnabled() override;
  void OnPointerClick(PointerEvent&) override;
  bool OnKey(const InputEvent& event) override;
  void Sign(Signature& signature) const override {
    signature.look.Add(m_on, m_switch);
    Selectable::Sign(signature);
  }
  void Draw(Canvas2D& canvas, const Rect& area) override;
  static void Describe(Description<Toggle>& type);

 private:
  void ShowMark();
  bool m_on = false, m_switch = false;
  Ref<Object> m_mark;
};

/// Only one of the toggles below it is on.
class ToggleGroup : public Component {
 public:
  /// Switches the others off.
  void Choose(Toggle& toggle);
  static void Describe(Description<ToggleGroup>&) {}
};

/// A value between two ends. It moves its children "Fill" and "Handle", or draws itself when it has neither.
class Slider : public Selectable, public DragHandler {
 public:
  Event<float> Changed;
  float GetValue() const { return m_value; }
  /// Keeps it within the ends first, and tells the listeners only when that's a change.
  void SetValue(float value);
  void SetValueQuietly(float value);
  void SetEnds(float min, float max) { m_min = min, m_max = max, SetValue(m_value); }

  void OnEnabled() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override { Follow(event); }
  bool OnKey(const InputEvent& event) override;
  void Sign(Signature& signature) const override {
    signature.look.Add(m_value, m_min, m_max);
    Selectable::Sign(signature);
  }
  void Draw(Canvas2D& canvas, const Rect& area) override;
  Touch TouchAt(Vec2 point, const Rect& area) const override {
    return area.Contains(point) ? Touch::Caught : Touch::Through;
  }
  static void Describe(Description<Slider>& type);

 private:
  float Limit(float value) const;
  float GetNormalized() const { return Ratio(m_value - m_min, m_max - m_min); }
  void Follow(PointerEvent& event);
  void MoveParts();

  float m_min = 0, m_max = 1, m_value = 0;
  bool m_whole = false;
  Ref<Rectangle> m_fill, m_handle;
};

}  // namespace vorlix
