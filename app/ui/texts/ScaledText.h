// A text of a page whose font follows the language's text scale.
//
//   ScaledText m_title{this, "Head/text_Title"};
//   m_title.Show("BTN_LABEL_OK");                      by its key
//   m_title.Set(TextOf("ROUTE_TITLE_" + id));          made of something
#pragma once
#include "app/core/language/ChangeLanguage.h"
#include "app/core/language/LanguageManager.h"
#include "engine/base/values/Numbers.h"
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

class ScaledText {
 public:
  ScaledText(Component* owner, std::string_view path, Need need = Required) : m_text(owner, path, need) {}

  void Set(std::string text) { Set(std::move(text), TextScale()); }
  void Set(std::string text, float scale) {
    m_text->SetText(std::move(text));
    const float size = GetSize(scale);
    m_text->SetFontSize(size);
    if (m_text->GetBestFit() > 0) m_text->SetBestFit(size);
  }
  /// A text of the tables. It follows when the rider picks another language.
  void Show(std::string key) { m_text->GetObject().template GetOrAdd<ChangeLanguage>().SetKey(std::move(key)); }
  /// The template's font size at that scale.
  float GetSize(float scale) {
    if (m_baseSize == 0) m_baseSize = m_text->GetFontSize();
    return float(ScaledFontSize(m_baseSize, scale));
  }
  Text* operator->() const { return m_text.operator->(); }
  Text& operator*() const { return *m_text; }

 private:
  Child<Text> m_text;
  float m_baseSize = 0;
};

/// Once, for a text that others fill.
inline void ScaleFont(const Component& owner, std::string_view path) {
  Text& text = *FindChild<Text>(owner.GetObject(), path);
  const float size = float(ScaledFontSize(text.GetFontSize(), TextScale()));
  text.SetFontSize(size);
  if (text.GetBestFit() > 0) text.SetBestFit(size);
}

}  // namespace vorlix
