// Tells the rider of a new level. It closes by itself; its button shows how soon.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_LevelUp : public Component {
 public:
  void ShowLevelUp(const std::string& level, const std::string& message, float seconds);
  void CloseUI() { SetActive(false); }
  static void Describe(Description<UI_LevelUp>& type);

 private:
  Step RunCountDown(float seconds);
  Child<Text> m_level{this, "Level/Value"}, m_message{this, "Message"};
  Child<Image> m_loading{this, "BtnOK/Loading"};
};

}  // namespace vorlix
