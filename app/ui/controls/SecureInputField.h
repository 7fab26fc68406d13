// A field that shows all, some or none of what is written in it.
#pragma once
#include "engine/ui/InputField.h"

namespace vorlix {

class SecureInputField : public InputField {
 public:
  enum class TextDisplayMode { PlainText, PartialMask, FullMask };
  void SetDisplayMode(TextDisplayMode mode);
  /// The middle third is hidden.
  std::string GetPartialMaskText(std::string_view text) const;
  static void Describe(Description<SecureInputField>& type);

 protected:
  void ShowText() override;

 private:
  TextDisplayMode displayMode = TextDisplayMode::PlainText;
};

}  // namespace vorlix
