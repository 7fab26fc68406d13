// A name that slides by when it's longer than its place.
#pragma once
#include "app/ui/texts/Marquee.h"
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

class SlidingName {
 public:
  SlidingName(Component* owner, std::string_view text, std::string_view mask)
      : m_text(owner, text), m_mask(owner, mask) {}
  void Set(const std::string& name) {
    SetText(name);
    Slide();
  }
  void SetText(const std::string& name) {
    m_text->SetText(name);
    Stop();
  }
  /// In the font size that the template gave it, times that scale.
  void SetText(const std::string& name, float scale) {
    m_text.Set(name, scale);
    Stop();
  }
  void Slide() {
    Stop();
    if (m_text->GetPreferredWidth() > m_mask->GetWidth()) m_sliding = Marquee(*m_text, m_mask->GetWidth());
  }
  /// Wherever it is by now.
  void Halt() { m_sliding.Stop(); }
  void Stop() {
    Halt();
    m_text->GetRectangle().SetX(0);
  }
  Text* operator->() const { return m_text.operator->(); }

 private:
  ScaledText m_text;
  Child<Rectangle> m_mask;
  Step m_sliding;
};

}  // namespace vorlix
