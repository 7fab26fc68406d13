// A badge for one interval of a programme: its number on a ball in the colour of its effort, and what it's called.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

class NumInfoSetting : public Component {
 public:
  /// Names and efforts are those of the programmes: "Sprint" with 120 is a hard one.
  void SettingInfo(int number, const std::string& levelName, int effort);
  /// It's over.
  void EndLevel() { im_Numball->SetColour(c_Glow); }
  static void Describe(Description<NumInfoSetting>& type);

 private:
  Child<Image> im_Numball{this, ""};
  Child<Text> m_number{this, "Num"}, m_levelName{this, "LevelName"}, m_level{this, "Level"};
  StyleColour c_Glow{Colour{138 / 255.f, 141 / 255.f, 143 / 255.f, 1}};
};

}  // namespace vorlix
