// A text that's called after its key: it shows it, and follows when the rider picks another language.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

class ChangeLanguage : public Component {
 public:
  void SetValue();

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<ChangeLanguage>& type);

 private:
  Ref<Rectangle> Line;           // as wide as the text
  bool isNotCenterLine = false;  // its own rectangle becomes as large as the text
  float FreeWidth = 0;           // and so much wider
  bool isChangeLangSize = true;  // the font grows with the language's text scale
  Ref<Text> m_text;
  float m_fontSize = 0;
};

}  // namespace vorlix
