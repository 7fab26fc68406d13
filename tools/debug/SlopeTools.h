// Tries a trainer's grade by hand: step by step, or typed in and shown as the command's bytes.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"
#include "engine/ui/InputField.h"

namespace vorlix {

class C_SlopeTool : public Component {
 public:
  int NowSlope = 0;       // percent
  float NowTimer = 0.3f;  // seconds from one command to the next

  void SlopeLowAction() { SetSlope(NowSlope - 1); }
  void SlopeHightAction() { SetSlope(NowSlope + 1); }
  void TimerLowAction() { SetTimer(NowTimer - 0.1f); }
  void TimerHightAction() { SetTimer(NowTimer + 0.1f); }
  void SetSlopeText(const std::string& text) { t_SlopeText->SetText(text); }
  void SetTimerText(const std::string& text) { t_TimerText->SetText(text); }

  void OnStarted() override;
  static void Describe(Description<C_SlopeTool>& type);

 private:
  void SetSlope(int percent);
  void SetTimer(float seconds);

  Child<Button> b_SlopeLow{this, "Slope_control/Slope_low"}, b_SlopeHight{this, "Slope_control/Slope_hight"};
  Child<Button> b_TimerLow{this, "Slope_control/Timer_low"}, b_TimerHight{this, "Slope_control/Timer_hight"};
  Child<Text> t_SlopeText{this, "Slope_control/Slope_text"}, t_TimerText{this, "Slope_control/Timer_text"};
};

class SlopeTool : public Component {
 public:
  void OpenTest() { m_canvas->SetActive(true); }
  void SetSlope();
  /// The command that simulates a grade without wind, as hexadecimal digits.
  static std::string FTMSIndoorBikeSimulationParametersetTargetPower(float grade);

  void OnStarted() override;
  static void Describe(Description<SlopeTool>& type);

 private:
  Child<InputField> m_ifSlope{this, "m_canvas/m_ifSlope"};
  Child<Button> m_btnSetting{this, "m_canvas/m_btnSetting"};
  Child<Text> m_textLog{this, "m_canvas/Log/Viewport/m_textLog"};
  Child<Object> m_canvas{this, "m_canvas"};
};

}  // namespace vorlix
