// Typefaces. A font answers for every character: what it lacks comes from the Chinese font, then from the system's.
#pragma once
#include <string>
#include <string_view>

namespace vorlix {

/// Fonts are found once and stay, so a plain pointer to one is always good.
class Font {
 public:
  /// By family and weight: "Inter", "Inter SemiBold", "System" for the desktop's own. "" is the app's font. An unknown
  /// one gives the closest that the machine has.
  static const Font* Get(std::string_view name = "");
  /// Decides between the Chinese, Taiwanese, Japanese … forms of the same character: "zh-TW".
  static void SetLanguage(std::string_view language);

  const std::string& Name() const { return m_name; }
  float Ascent() const { return m_ascent; }    // above the baseline, in parts of the font size
  float Descent() const { return m_descent; }  // below it, positive

 private:
  friend class Faces;
  Font() = default;
  std::string m_name;
  float m_ascent = 0.97f, m_descent = 0.24f;
  int m_face = 0;
};

}  // namespace vorlix
