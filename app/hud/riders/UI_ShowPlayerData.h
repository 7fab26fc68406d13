// Beside the list of riders: what one of them rides with.
#pragma once
#include "app/ui/Panel.h"
#include "engine/scene/Child.h"
#include "engine/ui/Graphics.h"

namespace vorlix {

class UI_ShowPlayerData : public Panel {
 public:
  using String = const std::string&;
  void Init() { SetDisplayMode(false, false); }
  /// Only the name and the power.
  void UiInit();
  /// What's measured has a place; without either the speed has more room.
  void SetDisplayMode(bool useHeartRate, bool useCadence);
  void SetDisplayerNameText(String value) { m_textName->SetText(value); }
  void SetSpeedText(String value);
  void SetHeartRateText(String value) { m_textHeartRate->SetText(value + "<size=22>bpm</size>"); }
  void SetCadenceText(String value) { m_textCadence->SetText(value + "<size=22>rpm</size>"); }
  void SetPowerText(String value) { m_textPower->SetText(value + "<size=42>w</size>"); }

  void OnCreated() override { Init(); }
  static void Describe(Description<UI_ShowPlayerData>& type);

 private:
  static Object& FrameOf(const Child<Text>& text) { return *text->GetObject().GetParent(); }
  void SetPowerHeight(float height);

  Child<Rectangle> m_panel{this, "UI_PlayerData"}, m_bgPower{this, "UI_PlayerData/bg_Power"};
  Child<Text> m_textName{this, "UI_PlayerData/bg_Name/text_name"},
      m_textSpeed1{this, "UI_PlayerData/bg_Speed/text_Speed"}, m_textPower{this, "UI_PlayerData/bg_Power/text_Power"},
      m_textHeartRate{this, "UI_PlayerData/value_SportData/bg_HeartRate/text_HeartRate"},
      m_textCadence{this, "UI_PlayerData/value_SportData/bg_Cadence/text_Cadence"},
      m_textSpeed2{this, "UI_PlayerData/value_SportData/bg_Speed/text_Speed"};
  Child<> m_obNoneHeartRate{this, "UI_PlayerData/icon_Disconnect/icon_HeartRate_none"},
      m_obNoneCadence{this, "UI_PlayerData/icon_Disconnect/icon_Cadence_none"};
};

}  // namespace vorlix
