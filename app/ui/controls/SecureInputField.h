// A field that shows all, some or none of what is written in it.
#pragma once
#include "engine/ui/InputField.h"

namespace vorlix {

/// Its middle third is hidden; up to two characters stay as they are.
std::string HideMiddle(std::string_view text, std::string_view mask);

class SecureInputField : public InputField {
 public:
  enum class TextDisplayMode { PlainText, PartialMask, FullMask };
  void SetDisplayMode(TextDisplayMode mode);
  std::string GetPartialMaskText(std::string_view text) const { return HideMiddle(text, m_maskCharacter); }
  static void Describe(Description<SecureInputField>& type);

 protected:
  void ShowText() override;

 private:
  TextDisplayMode displayMode = TextDisplayMode::PlainText;
};

}  // namespace vorlix
