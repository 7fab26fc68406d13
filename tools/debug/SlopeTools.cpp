#include "tools/debug/SlopeTools.h"

#include "app/devices/BleManager.h"
#include "engine/base/Log.h"
#include "engine/base/values/Bytes.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

void C_SlopeTool::OnStarted() {
  Log::Info("Init");
  b_SlopeLow->Clicked.Add({this, &C_SlopeTool::SlopeLowAction});
  b_SlopeHight->Clicked.Add({this, &C_SlopeTool::SlopeHightAction});
  b_TimerLow->Clicked.Add({this, &C_SlopeTool::TimerLowAction});
  b_TimerHight->Clicked.Add({this, &C_SlopeTool::TimerHightAction});
  SetSlopeText(std::to_string(NowSlope) + " %");
  SetTimerText(Format(NowTimer, "0.0") + " s");
}

void C_SlopeTool::SetSlope(int percent) {
  NowSlope = std::clamp(percent, -15, 20);
  BleManager::Instance->SetIndoorBikeSimulationParametersetTargetPower(float(NowSlope));
  SetSlopeText(std::to_string(NowSlope) + " %");
}

void C_SlopeTool::SetTimer(float seconds) {
  NowTimer = std::clamp(std::round(seconds * 10) / 10, 0.f, 2.f);
  BleManager::Instance->ControlTimer = NowTimer;
  SetTimerText(Format(NowTimer, "0.0") + " s");
}

void SlopeTool::OnStarted() {
  m_btnSetting->Clicked.Add({this, &SlopeTool::SetSlope});
  m_textLog->SetText("");
}

void SlopeTool::SetSlope() {
  constexpr float Longest = 740;
  std::string log = m_textLog->GetText();
  if (m_textLog->GetPreferredHeight() > Longest) log.clear();
  const float grade = float(ParseNumber(m_ifSlope->GetText()).value_or(0));
  BleManager::Instance->SetIndoorBikeSimulationParametersetTargetPowerAction(grade);
  log += "\n 坡度:" + Format(grade, "0.###") + " bit: " + FTMSIndoorBikeSimulationParametersetTargetPower(grade) +
         " 設定成功";
  m_textLog->SetText(log);
}

std::string SlopeTool::FTMSIndoorBikeSimulationParametersetTargetPower(float grade) {
  ByteWriter command;
  command.Put(uint8_t(0x11));
  command.Put(int16_t(0));  // wind
  command.Put(int16_t(std::clamp(grade * 100, -32768.f, 32767.f)));
  command.Put(int16_t(0));  // rolling and air resistance
  return ToHex(command.data);
}

void C_SlopeTool::Describe(Description<C_SlopeTool>& type) {
  type.Offers<&C_SlopeTool::NowSlope, &C_SlopeTool::NowTimer>();
}
void SlopeTool::Describe(Description<SlopeTool>& type) { type.Offers<&SlopeTool::OpenTest, &SlopeTool::SetSlope>(); }
static const Registered<C_SlopeTool, SlopeTool> registered;

}  // namespace vorlix
