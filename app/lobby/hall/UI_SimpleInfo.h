// The member in the corner of the lobby: portrait, name, level and coins.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_SimpleInfo : public Component {
 public:
  void Open() { SetActive(true); }
  void Close();
  void InitBtnHead(Action<> action) { m_btnHead->Clicked.Add(action); }
  void SetLevelText(const std::string& level) { m_TextLevel->SetText(level); }
  void SetCoinText(const std::string& coins) { m_TextCoin->SetText(coins); }
  void SetSilverText(const std::string& count) { m_TextSilver->SetText(count); }
  void SetGoldText(const std::string& count) { m_TextGold->SetText(count); }
  /// One that's too long slides by.
  void SetNameText(const std::string& name);
  void SetLevelBar(float progress) { m_BarLevel->SetValue(progress); }
  void SetHeadTexture(TexturePtr head);
  void OnCreated() override;
  void OnEnabled() override { SlideName(); }
  static void Describe(Description<UI_SimpleInfo>& type);

 private:
  void SlideName();

  Child<Button> m_btnHead{this, "BtnHead"};
  Child<Text> m_TextLevel{this, "BtnHead/LevelValue"}, m_TextName{this, "img_Mask/Name"},
      m_TextCoin{this, "Coin/Value"}, m_TextSilver{this, "Silver/Value"}, m_TextGold{this, "Gold/Value"};
  Child<RawImage> m_ImageHead{this, "BtnHead/HeadImage"};
  Child<Rectangle> img_MaskName{this, "img_Mask"};
  Child<Slider> m_BarLevel{this, "LevelBar/Value"};
  Step m_sliding;
};

}  // namespace vorlix
