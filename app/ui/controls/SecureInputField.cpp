#include "app/ui/controls/SecureInputField.h"

#include "engine/base/values/Text.h"

namespace vorlix {

void SecureInputField::SetDisplayMode(TextDisplayMode mode) {
  displayMode = mode;
  ShowText();
}

std::string SecureInputField::GetPartialMaskText(std::string_view text) const {
  const int length = LengthUtf16(text), third = length / 3;
  if (length < 3) return std::string(text);
  return SubstringUtf16(text, 0, third) + GetMasked(length - 2 * third) + SubstringUtf16(text, length - third);
}

void SecureInputField::ShowText() {
  InputField::ShowText();
  if (!GetTextPart()) return;
  const std::string& text = GetText();
  GetTextPart()->SetText(displayMode == TextDisplayMode::FullMask      ? GetMasked(LengthUtf16(text))
                         : displayMode == TextDisplayMode::PartialMask ? GetPartialMaskText(text)
                                                                       : text);
}

void SecureInputField::Describe(Description<SecureInputField>& type) {
  type.Base<InputField>().Offers<&SecureInputField::displayMode, &SecureInputField::SetDisplayMode>();
}
static const Registered<SecureInputField> registered;

}  // namespace vorlix
