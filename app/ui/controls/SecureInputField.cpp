#include "app/ui/controls/SecureInputField.h"

#include "engine/base/values/Text.h"

namespace vorlix {

static std::string Repeat(std::string_view mask, int count) {
  std::string whole;
  for (int i = 0; i < count; ++i) whole += mask;
  return whole;
}

std::string HideMiddle(std::string_view text, std::string_view mask) {
  const int length = LengthUtf16(text), third = length / 3;
  if (length < 3) return std::string(text);
  return SubstringUtf16(text, 0, third) + Repeat(mask, length - 2 * third) + SubstringUtf16(text, length - third);
}

void SecureInputField::SetDisplayMode(TextDisplayMode mode) {
  displayMode = mode;
  ShowText();
}

void SecureInputField::ShowText() {
  InputField::ShowText();
  if (!GetTextPart()) return;
  const std::string& text = GetText();
  GetTextPart()->SetText(displayMode == TextDisplayMode::FullMask      ? Repeat(m_maskCharacter, LengthUtf16(text))
                         : displayMode == TextDisplayMode::PartialMask ? GetPartialMaskText(text)
                                                                       : text);
}

void SecureInputField::Describe(Description<SecureInputField>& type) {
  type.Base<InputField>().Offers<&SecureInputField::displayMode, &SecureInputField::SetDisplayMode>();
}
static const Registered<SecureInputField> registered;

}  // namespace vorlix
