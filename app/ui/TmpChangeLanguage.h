// A text by its key in the language tables. Templates write it as an attribute: <Text key="BTN_LABEL_OK"/>.
#pragma once
#include "engine/ui/Graphics.h"

namespace vorlix {

/// Follows when the rider picks another language. Its font grows with the language's text scale.
class TmpChangeLanguage : public Component {
 public:
  std::string LanguageKey;       // empty: the object is called after it
  Ref<Rectangle> Line;           // as wide as the text
  bool isNotCenterLine = false;  // its own rectangle becomes as large as the text
  float FreeWidth = 0;           // and so much wider

  void SetLanquageFinished();
  void SetValue() { SetLanquageFinished(); }

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<TmpChangeLanguage>& type);

 private:
  Ref<Text> m_text;
  int fontsize = 0;
  bool isGetSize = false;
};

}  // namespace vorlix
