// What a person writes into: a line, or a few.
#pragma once
#include "engine/ui/Controls.h"

namespace vorlix {

/// Its text and placeholder are the children "Text" and "Placeholder", made by itself when the template has none:
/// `<InputField name="Input_Acc" style="field" placeholder="E-mail" size="600 96"/>`. With `lines="true"` it takes as
/// many lines as its text needs.
class InputField : public Selectable, public ClickHandler {
 public:
  InputField();
  enum class Content { Standard, Digits, Decimal };
  Event<const std::string&> Changed;    // at each change, also by code
  Event<const std::string&> EndEdit;    // when it loses the keyboard, and with Return
  Event<const std::string&> Submitted;  // with Return only

  const std::string& GetText() const { return m_text; }
  void SetText(std::string_view text);
  void SetCharacterLimit(int count) { m_characterLimit = count; }  // in 16-bit units; 0 is none
  Text* GetTextPart() const { return m_textPart.Get(); }
  /// Gives it the keyboard. What is typed takes the place of what was there.
  void Focus();
  bool IsFocused() const { return IsSelected(); }

  void OnEnabled() override;
  void OnDisabled() override;
  void OnSelected() override;
  void OnDeselected() override;
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerClick(PointerEvent&) override {}
  bool OnKey(const InputEvent& event) override;
  void OnTyped(const std::string& text) override;
  bool WantsText() const override { return m_interactable; }
  void OnLateFrame() override;
  void Sign(Signature& signature) const override;
  void Draw(Canvas2D& canvas, const Rect& area) override;
  static void Describe(Description<InputField>& type);

 protected:
  /// Brings the shown text in line with the real one; kinds of fields that hide theirs override it.
  virtual void ShowText();
  std::string m_maskCharacter = "•";

 private:
  bool Accepts(char32_t character, std::u16string_view before) const;
  std::string Filtered(std::string_view text) const;
  void Insert(std::string_view text);
  /// So much of the text stands behind the cursor afterwards.
  void Change(std::u16string text, int behind);
  bool CopySelected() const;
  void MoveCursor(int to, bool extends);
  void SelectAll();
  void SelectWord();
  int CursorAt(const PointerEvent& event) const;
  void KeepCursorInView();
  float GetCursorX(int index) const;
  /// From the lower left corner of its text, as high as the line.
  Rect GetCursorPlace(int index) const;
  void MoveToLine(int by, bool extends);
  void DrawSelection(Canvas2D& canvas, Vec2 corner, Colour colour) const;
  bool IsCursorShown() const;

  std::string m_text, m_placeholder;
  Content m_content = Content::Standard;
  int m_characterLimit = 0;
  bool m_hasLines = false;
  Ref<Text> m_textPart, m_placeholderPart;
  int m_cursor = 0, m_anchor = 0;  // what lies between them is selected
  double m_lastTouched = 0;
};

}  // namespace vorlix
