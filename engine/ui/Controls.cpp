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

void Selectable::Sign(Signature& signature) const {
  signature.look.Add(m_interactable, m_tints, m_isSelected && EventSystem::IsByKeyboard());
}

void Selectable::Draw(Canvas2D& canvas, const Rect& area) {
  if (!m_isSelected || !EventSystem::IsByKeyboard()) return;
  auto* image = Get<Image>();
  const float radius = image && !image->IsPlain() ? image->GetRadius() : 28;
  canvas.Box(
      area.Grown(6),
      {.Fill = {0, 0, 0, 0}, .Radius = radius > 0 ? radius + 6 : 0, .Edge = 3, .EdgeColour = Style::GetColour("text")});
}

// ---- Buttons

void Button::Press() { Clicked.Raise(); }

static bool IsCovered(const Object& object) {
  const auto* on = EventSystem::At(EventSystem::CentreOf(object));
  while (on && on != &object) on = on->GetParent();
  return !on;
}

bool Button::OnKey(const InputEvent& event) {
  if (event.Key != "Return" && event.Key != "Space") return false;
  if (IsCovered(GetObject())) return false;  // the page that it opened lies over it
  if (m_interactable && !event.Repeated) Press();
  return true;
}

// ---- Toggles

void Toggle::OnEnabled() {
  Selectable::OnEnabled();
  ShowMark();
}

void Toggle::ShowMark() {
  if (!m_mark) m_mark = Find("Mark");
  if (m_mark) m_mark->SetActive(m_on);
}

void Toggle::SetOnQuietly(bool on) {
  m_on = on;
  ShowMark();
}

void Toggle::SetOn(bool on) {
  if (m_on == on) return;
  SetOnQuietly(on);
  if (auto* group = GetObject().GetAbove<ToggleGroup>(); group && on) group->Choose(*this);
  Changed.Raise(on);
}

void Toggle::OnPointerClick(PointerEvent&) {
  if (!m_interactable || (m_on && GetObject().GetAbove<ToggleGroup>())) return;  // of a group, one stays on
  SetOn(!m_on);
}

bool Toggle::OnKey(const InputEvent& event) {
  if (event.Key != "Return" && event.Key != "Space") return false;
  PointerEvent click;
  if (!event.Repeated) OnPointerClick(click);
  return true;
}

void Toggle::Draw(Canvas2D& canvas, const Rect& area) {
  Selectable::Draw(canvas, area);
  if (!m_switch) return;
  const float height = std::min(area.Height, area.Width / 1.7f), gap = height * 0.12f;
  const Rect track{area.X, area.Centre().y - height / 2, area.Width, height};
  const float knob = height - 2 * gap, left = m_on ? track.X + track.Width - gap - knob : track.X + gap;
  canvas.Box(track, {.Fill = Style::GetColour(m_on ? "accent" : "line"), .Radius = height / 2});
  canvas.Box({left, track.Y + gap, knob, knob},
             {.Fill = Style::GetColour(m_on ? "on-accent" : "text"), .Radius = knob / 2});
}

void ToggleGroup::Choose(Toggle& chosen) {
  for (auto* toggle : GetObject().GetAllBelow<Toggle>(true))
    if (toggle != &chosen) toggle->SetOn(false);
}

// ---- Sliders

float Slider::Limit(float value) const {
  value = std::clamp(value, m_min, std::max(m_min, m_max));
  return m_whole ? std::nearbyint(value) : value;
}

void Slider::SetValueQuietly(float value) {
  if (std::isnan(value)) return;
  m_value = Limit(value);
  MoveParts();
}

void Slider::SetValue(float value) {
  const float before = m_value;
  SetValueQuietly(value);
  if (m_value != before) Changed.Raise(m_value);
}

void Slider::OnEnabled() {
  if (!m_fill && Find("Fill")) m_fill = Rectangle::AddTo(*Find("Fill"));
  if (!m_handle && Find("Handle")) m_handle = Rectangle::AddTo(*Find("Handle"));
  Selectable::OnEnabled();
  MoveParts();
}

void Slider::MoveParts() {
  const float at = GetNormalized();
  if (m_fill) m_fill->SetAnchors(m_fill->GetAnchorMin(), {at, m_fill->GetAnchorMax().y});
  if (m_handle) m_handle->SetAnchors({at, m_handle->GetAnchorMin().y}, {at, m_handle->GetAnchorMax().y});
}

void Slider::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  Follow(event);
}

constexpr float Knob = 44;  // of a slider that draws itself

void Slider::Follow(PointerEvent& event) {
  if (!m_interactable) return;
  const Rect area = GetRectangle().GetArea();
  const float edge = m_fill || m_handle ? 0 : std::min(Knob, area.Height) / 2;
  const float along = GetRectangle().FromCanvas(event.Position).x - area.X - edge;
  SetValue(m_min + (m_max - m_min) * std::clamp(Ratio(along, area.Width - 2 * edge), 0.f, 1.f));
}

bool Slider::OnKey(const InputEvent& event) {
  const int way = event.Key == "Right" ? 1 : event.Key == "Left" ? -1 : 0;
  if (way == 0 || !m_interactable) return false;
  SetValue(m_value + float(way) * (m_whole ? 1 : (m_max - m_min) / 20));
  return true;
}

void Slider::Draw(Canvas2D& canvas, const Rect& area) {
  Selectable::Draw(canvas, area);
  if (m_fill || m_handle) return;
  const float knob = std::min(Knob, area.Height), height = knob / 4, middle = area.Centre().y;
  const float at = area.X + knob / 2 + (area.Width - knob) * GetNormalized();
  canvas.Box({area.X, middle - height / 2, area.Width, height},
             {.Fill = Style::GetColour("line"), .Radius = height / 2});
  canvas.Box({area.X, middle - height / 2, at - area.X, height},
             {.Fill = Style::GetColour("accent"), .Radius = height / 2});
  canvas.Box({at - knob / 2, middle - knob / 2, knob, knob}, {.Fill = Style::GetColour("text"), .Radius = knob / 2});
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
  type.Base<Selectable>()
      .Needs<Image>()
      .Field("main", &Button::m_main)
      .Field("back", &Button::m_back)
      .Offers<&Button::Clicked, &Button::Press, &Button::SetListener>();
}
void Toggle::Describe(Description<Toggle>& type) {
  type.Base<Selectable>()
      .Needs<Image>()
      .Field("on", &Toggle::m_on)
      .Field("switch", &Toggle::m_switch)
      .Field("mark", &Toggle::m_mark)
      .Field("Changed", &Toggle::Changed)
      .Operation("IsOn", &Toggle::IsOn)
      .Operation("SetOn", &Toggle::SetOn);
}
void Slider::Describe(Description<Slider>& type) {
  type.Base<Selectable>()
      .Field("min", &Slider::m_min)
      .Field("max", &Slider::m_max)
      .Field("value", &Slider::m_value)
      .Field("whole", &Slider::m_whole)
      .Field("Changed", &Slider::Changed)
      .Operation("GetValue", &Slider::GetValue)
      .Operation("SetValue", &Slider::SetValue);
}
static const Registered<ColourBlock, Selectable, Button, Toggle, ToggleGroup, Slider> registered;

}  // namespace vorlix
