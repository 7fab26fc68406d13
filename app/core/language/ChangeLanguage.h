// A text by its key in the language tables, in the size of the language that the rider picked. Templates write it as an
// attribute: <Text key="BTN_LABEL_OK"/>.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Follows when the rider picks another language. There's no other component that does.
class ChangeLanguage : public Component {
 public:
  std::string LanguageKey;       // empty: the object is called after it
  bool isChangeLangSize = true;  // the font grows with the language's text scale
  bool KeepsText = false;        // it only follows its size

  void SetKey(std::string key) { LanguageKey = std::move(key), SetValue(); }
  void SetValue();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<ChangeLanguage>& type);

 private:
  Ref<Rectangle> Line;           // as wide as the text
  bool isNotCenterLine = false;  // its own rectangle becomes as large as the text
  float FreeWidth = 0;           // and so much wider
  Ref<Text> m_text;
  float m_fontSize = 0;
};
using TmpChangeLanguage = ChangeLanguage;

}  // namespace vorlix
