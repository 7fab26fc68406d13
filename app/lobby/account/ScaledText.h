// A text whose size follows the language's text scale.
#pragma once
#include "engine/base/Numbers.h"
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

/// A declared text that keeps the size it had in the template, so that scaling it again and again never compounds.
class ScaledText {
 public:
  ScaledText(Component* owner, std::string_view path) : m_text(owner, path) {}
  Text* operator->() const { return m_text.operator->(); }

  void Set(std::string text, float scale) {
    if (m_baseSize == 0) m_baseSize = m_text->GetFontSize();
    const float size = float(ScaledFontSize(m_baseSize, scale));
    m_text->SetFontSize(size);
    if (m_text->GetBestFit() > 0) m_text->SetBestFit(size);
    m_text->SetText(std::move(text));
  }

 private:
  Child<Text> m_text;
  float m_baseSize = 0;
};

}  // namespace vorlix
