#include "engine/ui/InputField.h"

#include "engine/base/Clock.h"
#include "engine/base/values/Text.h"
#include "engine/platform/Window.h"

namespace vorlix {

constexpr float Margin = 28;

InputField::InputField() {
  m_colours.Highlighted = m_colours.Pressed = Colour{};  // a field that one writes into needn't look pressed
}

// ---- Parts

static Text& MakePart(Object& area, const char* name, Colour colour, TextPlace place) {
  auto& text = Object::Make(name, &area).Add<Text>();
  text.SetColour(colour);
  text.SetAlign({TextAlign::Left, place});
  text.SetWrap(false);
  return text;
}

void InputField::OnEnabled() {
  for (auto* text : GetObject().GetAllBelow<Text>(true)) {
    if (!m_textPart && text->GetName() == "Text") m_textPart = text;
    if (!m_placeholderPart && text->GetName() == "Placeholder") m_placeholderPart = text;
  }
  if (!m_placeholderPart || !m_textPart) {
    auto& area = Object::Make("Text Area", &GetObject());
    const float above = m_hasLines ? Margin : 0;
    const TextPlace place = m_hasLines ? TextPlace::Top : TextPlace::Middle;
    area.Add<Mask2D>().GetRectangle().SetOffsets({Margin, above}, {-Margin, -above});
    if (!m_placeholderPart) m_placeholderPart = MakePart(area, "Placeholder", Style::GetColour("muted"), place);
    if (!m_textPart) m_textPart = MakePart(area, "Text", Style::GetColour("text"), place);
  }
  if (!m_placeholder.empty()) m_placeholderPart->SetText(m_placeholder);
  m_textPart->SetWrap(m_hasLines);
  Selectable::OnEnabled();
  ShowText();
}

void InputField::ShowText() {
  if (m_textPart) m_textPart->SetText(m_text);
  if (m_placeholderPart) m_placeholderPart->SetActive(m_text.empty());
}

// ---- Text

bool InputField::Accepts(char32_t character, std::u16string_view before) const {
  const bool isDigit = character >= '0' && character <= '9';
  switch (m_content) {
    case Content::Digits:
      return isDigit;
    case Content::Decimal:
      return isDigit || (character == '-' && before.empty()) || (character == '.' && before.find('.') == before.npos);
    default:
      if (character == '\n') return m_hasLines;  // a pasted one has no place in a single line
      return character >= 32 && character != 127;
  }
}

std::string InputField::Filtered(std::string_view text) const {
  std::u32string kept;
  std::u16string before;
  for (char32_t character : ToUtf32(text))
    if (Accepts(character, before)) kept += character, before = ToUtf16(FromUtf32(kept));
  std::string result = FromUtf32(kept);
  return m_characterLimit > 0 ? SubstringUtf16(result, 0, m_characterLimit) : result;
}

void InputField::Change(std::u16string text, int behind) {
  std::string wanted = Filtered(FromUtf16(text));
  const bool isChange = wanted != m_text;
  m_text = std::move(wanted);
  m_cursor = m_anchor = std::max(LengthUtf16(m_text) - behind, 0);
  m_lastTouched = Clock::RealTime();
  ShowText();
  if (isChange) Changed.Raise(m_text);
}

void InputField::SetText(std::string_view text) { Change(ToUtf16(text), 0); }

void InputField::Insert(std::string_view typed) {
  std::u16string text = ToUtf16(m_text);
  const int from = std::min(m_cursor, m_anchor), to = std::max(m_cursor, m_anchor);
  std::string added(typed);
  // Half of the world writes "74,5".
  if (m_content == Content::Decimal && typed.find('.') == typed.npos) added = Replace(added, ",", ".");
  added = Filtered(added);  // first: what isn't taken needs no room
  if (m_characterLimit > 0)
    added = SubstringUtf16(added, 0, std::max(0, m_characterLimit - (int(text.size()) - (to - from))));
  const int behind = int(text.size()) - to;
  text.replace(size_t(from), size_t(to - from), ToUtf16(added));
  Change(std::move(text), behind);
}

/// What's hidden stays so.
bool InputField::CopySelected() const {
  const int from = std::min(m_cursor, m_anchor), to = std::max(m_cursor, m_anchor);
  if (from == to || !m_textPart || m_textPart->GetText() != m_text) return false;
  EventSystem::Copy(SubstringUtf16(m_text, from, to - from));
  return true;
}

// ---- Keyboard

void InputField::Focus() {
  EventSystem::Select(&GetObject());
  SelectAll();
}

void InputField::SelectAll() {
  m_anchor = 0;
  MoveCursor(LengthUtf16(m_text), true);
}

void InputField::OnSelected() {
  Selectable::OnSelected();
  m_lastTouched = Clock::RealTime();
  if (EventSystem::IsByKeyboard() && !m_hasLines) SelectAll();
}

void InputField::OnDeselected() {
  Selectable::OnDeselected();
  m_anchor = m_cursor;
  EndEdit.Raise(m_text);
}

void InputField::OnDisabled() {
  if (EventSystem::GetSelected() == &GetObject() || IsSelected()) EventSystem::Select(nullptr);
  Selectable::OnDisabled();
}

void InputField::OnTyped(const std::string& text) {
  if (m_interactable) Insert(text);
}

void InputField::MoveCursor(int to, bool extends) {
  m_cursor = std::clamp(to, 0, LengthUtf16(m_text));
  if (!extends) m_anchor = m_cursor;
  m_lastTouched = Clock::RealTime();
}

/// The next place between two whole characters.
static int Step(std::u16string_view text, int from, int by) {
  int to = std::clamp(from + by, 0, int(text.size()));
  if (to > 0 && to < int(text.size()) && (text[size_t(to)] & 0xfc00) == 0xdc00) to += by;
  return to;
}

bool InputField::OnKey(const InputEvent& event) {
  if (!m_interactable) return false;
  const std::u16string text = ToUtf16(m_text);
  const bool hasSelection = m_cursor != m_anchor;
  if (event.Key == "Left" || event.Key == "Right") {
    const int by = event.Key == "Left" ? -1 : 1;
    if (hasSelection && !event.Shift)
      MoveCursor(by < 0 ? std::min(m_cursor, m_anchor) : std::max(m_cursor, m_anchor), false);
    else
      MoveCursor(Step(text, m_cursor, by), event.Shift);
  } else if (event.Key == "Home" || event.Key == "End") {
    MoveCursor(event.Key == "Home" ? 0 : int(text.size()), event.Shift);
  } else if (event.Key == "Backspace" || event.Key == "Delete") {
    if (!hasSelection) m_anchor = Step(text, m_cursor, event.Key == "Backspace" ? -1 : 1);
    Insert("");
  } else if (event.Key == "A" && event.Control) {
    SelectAll();
  } else if (event.Key == "V" && event.Control) {
    Insert(EventSystem::GetCopied());
  } else if ((event.Key == "C" || event.Key == "X") && event.Control) {
    if (CopySelected() && event.Key == "X") Insert("");
  } else if (m_hasLines && (event.Key == "Up" || event.Key == "Down")) {
    MoveToLine(event.Key == "Up" ? -1 : 1, event.Shift);
  } else if (m_hasLines && event.Key == "Return") {
    Insert("\n");
  } else if (event.Key == "Return") {
    EventSystem::Select(nullptr);  // whoever hears of it may choose the next field, or this one again
    Submitted.Raise(m_text);
    return !Submitted.IsEmpty();  // else it's for the page
  } else {
    return event.Key != "Escape" && event.Key != "Tab" && !event.Control && !event.Alt;
  }
  return true;
}

// ---- Cursor

int InputField::CursorAt(const PointerEvent& event) const {
  if (!m_textPart) return 0;
  auto& rectangle = m_textPart->GetRectangle();
  const Rect area = rectangle.GetArea();
  const Vec2 place = rectangle.FromCanvas(event.Position) - area.Min();
  return m_textPart->LayOut(m_textPart->GetText()).CharacterAt({place.x, m_hasLines ? place.y : area.Height / 2});
}

void InputField::OnPointerDown(PointerEvent& event) {
  Selectable::OnPointerDown(event);
  if (!m_interactable) return;
  const bool isDouble = event.Clicks > 1;
  // Whoever presses a number wants another in its place; a second press, later, goes between the figures.
  const bool isNumber = m_content == Content::Digits || m_content == Content::Decimal;
  if (isNumber && (isDouble || m_cursor == m_anchor)) return SelectAll();
  MoveCursor(CursorAt(event), false);
  if (isDouble) SelectWord();
}

void InputField::SelectWord() {
  const std::u16string text = ToUtf16(m_text);
  const auto isGap = [&](int place) { return text[size_t(place)] == ' ' || text[size_t(place)] == '\n'; };
  int end = m_cursor;
  while (m_anchor > 0 && !isGap(m_anchor - 1)) --m_anchor;
  while (end < int(text.size()) && !isGap(end)) ++end;
  MoveCursor(end, true);
}

float InputField::GetCursorX(int index) const {
  const auto layout = m_textPart->LayOut(m_textPart->GetText());
  if (layout.Characters().empty()) return 0;
  return layout.Characters()[std::min(size_t(index), layout.Characters().size() - 1)].X;
}

Rect InputField::GetCursorPlace(int index) const {
  const float x = GetCursorX(index);
  const auto layout = m_textPart->LayOut(m_textPart->GetText());
  if (m_hasLines && !layout.Lines().empty()) {
    const auto& line = layout.Lines()[size_t(layout.LineOf(index))];
    return {x, line.Top - line.Height, 0, line.Height};
  }
  const float room = m_textPart->GetRectangle().GetHeight();
  const float height = std::min(m_textPart->GetFontSize() * 1.3f, GetRectangle().GetHeight());
  return {x, (room - height) / 2, 0, height};
}

void InputField::MoveToLine(int by, bool extends) {
  const Rect now = GetCursorPlace(m_cursor);
  const float y = now.Centre().y - float(by) * now.Height;
  const auto layout = m_textPart->LayOut(m_textPart->GetText());
  const bool isAbove = !layout.Lines().empty() && y > layout.Lines().front().Top;
  const bool isBelow = layout.LineOf(m_cursor) + 1 >= int(layout.Lines().size()) && by > 0;
  MoveCursor(isAbove ? 0 : isBelow ? LengthUtf16(m_text) : layout.CharacterAt({now.X, y}), extends);
}

/// A text that's longer than the field slides, so that the cursor is always seen.
void InputField::KeepCursorInView() {
  if (!m_textPart || m_textPart->GetAlign().Across != TextAlign::Left) return;
  auto& rectangle = m_textPart->GetRectangle();
  if (m_hasLines) {
    const Rect place = GetCursorPlace(IsSelected() ? m_cursor : 0);
    const float room = rectangle.GetHeight(), shift = rectangle.GetObject().GetPosition().y;
    const float top = place.Y + place.Height + shift, bottom = place.Y + shift;
    float wanted = bottom < 0 ? -place.Y : top > room ? room - place.Y - place.Height : shift;
    wanted = std::clamp(wanted, 0.f, std::max(m_textPart->GetPreferredHeight() - room, 0.f));
    if (wanted != shift) rectangle.GetObject().SetPosition({0, wanted, 0});
    return;
  }
  const float room = rectangle.GetWidth(), at = GetCursorX(m_cursor);
  const float length = GetCursorX(1 << 30), shift = rectangle.GetObject().GetPosition().x;
  float wanted = at + shift < 0 ? -at : at + shift > room ? room - at : shift;
  wanted = std::clamp(wanted, std::min(room - length, 0.f), 0.f);
  if (wanted != shift) rectangle.GetObject().SetPosition({wanted, 0, 0});
}

void InputField::OnLateFrame() {
  if (IsSelected() || m_hasLines) KeepCursorInView();
}

bool InputField::IsCursorShown() const {
  return IsSelected() && std::fmod(Clock::RealTime() - m_lastTouched, 1.0) < 0.55;
}

void InputField::Sign(Signature& signature) const {
  signature.look.Add(IsSelected(), IsCursorShown(), m_cursor, m_anchor);
}

void InputField::Draw(Canvas2D& canvas, const Rect& area) {
  if (!IsSelected() || !m_textPart) return;
  auto* look = Get<Image>();
  const Colour accent = Style::GetColour("accent");
  canvas.Box(area, {.Fill = {0, 0, 0, 0}, .Radius = look ? look->GetRadius() : 0, .Edge = 3, .EdgeColour = accent});
  const Rect text = m_textPart->GetRectangle().GetArea();
  const Vec2 corner = GetRectangle().FromCanvas(m_textPart->GetRectangle().ToCanvas(text.Min()));
  Colour marked = accent;
  marked.a = 0.3f;
  if (m_cursor != m_anchor) DrawSelection(canvas, corner, marked);
  const Rect cursor = GetCursorPlace(m_cursor);
  if (IsCursorShown()) canvas.Fill({corner.x + cursor.X - 1.5f, corner.y + cursor.Y, 3, cursor.Height}, accent);
}

void InputField::DrawSelection(Canvas2D& canvas, Vec2 corner, Colour colour) const {
  const int from = std::min(m_cursor, m_anchor), to = std::max(m_cursor, m_anchor);
  const auto layout = m_textPart->LayOut(m_textPart->GetText());
  for (int line = layout.LineOf(from); line <= layout.LineOf(to); ++line) {
    const Rect start = GetCursorPlace(std::max(from, layout.Lines()[size_t(line)].Start));
    const bool isLast = line == layout.LineOf(to);
    const auto& row = layout.Lines()[size_t(line)];
    const float end = isLast ? GetCursorX(to) : row.X + row.Width;
    canvas.Fill({corner.x + start.X, corner.y + start.Y, end - start.X, start.Height}, colour);
  }
}

void InputField::Describe(Description<InputField>& type) {
  type.Base<Selectable>()
      .Needs<Image>()
      .Field("text", &InputField::m_text)
      .Field("placeholder", &InputField::m_placeholder)
      .Field("content", &InputField::m_content)
      .Field("characterLimit", &InputField::m_characterLimit)
      .Field("lines", &InputField::m_hasLines)
      .Field("maskCharacter", &InputField::m_maskCharacter)
      .Field("textPart", &InputField::m_textPart)
      .Field("placeholderPart", &InputField::m_placeholderPart)
      .Field("Changed", &InputField::Changed)
      .Field("EndEdit", &InputField::EndEdit)
      .Field("Submitted", &InputField::Submitted)
      .Operation("GetText", &InputField::GetText)
      .Operation("SetText", &InputField::SetText);
}
static const Registered<InputField> registered;

}  // namespace vorlix
