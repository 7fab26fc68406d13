// What pages are operated by: buttons, switches, sliders, fields and lists.
#pragma once
#include "engine/ui/Events.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// How a control's picture is tinted, by state.
struct ColourBlock {
  StyleColour Normal, Highlighted{{0.9f, 0.9f, 0.9f, 1}}, Pressed{{0.72f, 0.72f, 0.72f, 1}}, Selected,
      Disabled{{1, 1, 1, 0.35f}};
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
  static void Describe(Description<Selectable>& type);

 protected:
  bool IsPressed() const { return m_isPressed; }
  bool IsHovered() const { return m_isHovered; }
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

class Button : public Selectable, public ClickHandler {
 public:
  Event<> Clicked;
  /// Runs the listeners as a click would.
  void Press();

  void OnPointerClick(PointerEvent&) override {
    if (m_interactable) Press();
  }
  bool OnKey(const InputEvent& event) override;
  static void Describe(Description<Button>& type);
};

}  // namespace vorlix
