#include "engine/ui/Controls.h"

#include "engine/base/Clock.h"
#include "engine/platform/Window.h"

namespace vorlix {

// ---- What all controls share

void Selectable::SetInteractable(bool interactable) {
  m_interactable = interactable;
  ShowState();
}

void Selectable::OnDisabled() { m_isPressed = m_isHovered = false; }
void Selectable::OnPointerDown(PointerEvent&) { m_isPressed = true, ShowState(); }
void Selectable::OnPointerUp(PointerEvent&) { m_isPressed = false, ShowState(); }
void Selectable::OnPointerEnter(PointerEvent&) { m_isHovered = true, ShowState(); }
void Selectable::OnPointerExit(PointerEvent&) { m_isHovered = false, ShowState(); }
void Selectable::OnSelected() { m_isSelected = true, ShowState(); }
void Selectable::OnDeselected() { m_isSelected = false, ShowState(); }

void Selectable::ShowState(bool atOnce) {
  if (!m_tints) return;
  const Colour colour = !m_interactable ? m_colours.Disabled
                        : m_isPressed   ? m_colours.Pressed
                        : m_isHovered   ? m_colours.Highlighted
                        : m_isSelected  ? m_colours.Selected
                                        : m_colours.Normal;
  m_fading.Stop();
  if (!atOnce && m_colours.FadeSeconds > 0 && IsActiveInHierarchy()) {
    if (colour != m_shown) m_fading = FadeTo(colour);
    return;
  }
  m_shown = colour;
  if (auto* target = GetTarget()) target->SetTint(colour);
}

Step Selectable::FadeTo(Colour colour) {
  const Colour from = m_shown;
  for (float time = 0; time < m_colours.FadeSeconds;) {
    co_await NextFrame();
    time += Clock::FrameTime();
    const float t = Ratio(time, m_colours.FadeSeconds);
    m_shown = {Lerp(from.r, colour.r, t), Lerp(from.g, colour.g, t), Lerp(from.b, colour.b, t),
               Lerp(from.a, colour.a, t)};
    if (auto* target = GetTarget()) target->SetTint(m_shown);
  }
}

// ---- Buttons

void Button::Press() { Clicked.Raise(); }

bool Button::OnKey(const InputEvent& event) {
  if (event.Key != "Return" && event.Key != "Space") return false;
  if (m_interactable && !event.Repeated) Press();
  return true;
}

// ---- Descriptions

void ColourBlock::Describe(Description<ColourBlock>& type) {
  type.Field("normal", &ColourBlock::Normal)
      .Field("highlighted", &ColourBlock::Highlighted)
      .Field("pressed", &ColourBlock::Pressed)
      .Field("selected", &ColourBlock::Selected)
      .Field("disabled", &ColourBlock::Disabled)
      .Field("fadeSeconds", &ColourBlock::FadeSeconds);
}
void Selectable::Describe(Description<Selectable>& type) {
  type.Base<Widget>()
      .Field("interactable", &Selectable::m_interactable)
      .Field("tints", &Selectable::m_tints)
      .Field("colours", &Selectable::m_colours)
      .Field("target", &Selectable::m_target)
      .Operation("SetInteractable", &Selectable::SetInteractable);
}
void Button::Describe(Description<Button>& type) {
  type.Base<Selectable>().Needs<Image>().Field("Clicked", &Button::Clicked).Operation("Press", &Button::Press);
}
static const Registered<Selectable, Button> registered;

}  // namespace vorlix
