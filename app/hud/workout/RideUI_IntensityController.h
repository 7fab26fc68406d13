// Lower right in a workout: how much harder or easier than written. One press opens the buttons.
#pragma once
#include "app/hud/workout/UI_IntensityButton.h"
#include "engine/scene/Child.h"

namespace vorlix {

class RideUI_IntensityController : public Component {
 public:
  using String = const std::string&;
  Child<Button> btn_IntensityControl{this, "btn_IntensityControl"};
  Child<UI_IntensityButton> btn_IntensityPlus{this, "btn_IntensityControl/btn_AddIntensity"};
  Child<UI_IntensityButton> btn_IntensityMinus{this, "btn_IntensityControl/btn_MinusIntensity"};
  Action<bool, int, float> OnStatusChanged;  // whether targets hold, FTP, intensity
  Action<> OnIntensityEditOver;              // nobody touched it for a while

  void Init();
  void SetStatusTitle(String value, float scale);
  /// 0.05 shows "+5".
  void SetIntensityValue(int ftp, float value);
  /// The buttons are there while the bar is open.
  void SetStatus(bool isActivated, bool isBarOpen);
  void SetSwitchEvent(Action<> action) { m_switch->Clicked.Add(action); }
  /// Game time, in seconds. A later one moves it.
  void SetAutoCloseTimer(double time);
  static void Describe(Description<RideUI_IntensityController>& type);

 private:
  Step WaitForClose();

  Child<> m_bar{this, "btn_IntensityControl/img_btm"};
  Child<Button> m_switch{this, "btn_IntensityControl/img_btm/btn_targetPowerSwitch"};
  Child<Graphic> m_switchText{this, "btn_IntensityControl/img_btm/btn_targetPowerSwitch/Text"};
  Child<Text> m_title{this, "btn_IntensityControl/text_status"};
  Child<Text> m_value{this, "btn_IntensityControl/group_status/value"};
  Child<Text> m_unit{this, "btn_IntensityControl/group_status/unit"};
  float fontSize_text_statusTitle = 0;
  bool m_tempIsActivate = false;
  std::string m_tempStatusValue;
  double closeTime = 0;
  Step m_closing;
};

}  // namespace vorlix
