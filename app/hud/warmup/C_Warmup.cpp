#include "app/hud/warmup/C_Warmup.h"

#include "app/avatar/EquipInfos.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/devices/BleManager.h"
#include "app/hotupdate/Modules.h"
#include "app/records/C_PlayerRecord.h"
#include "engine/base/Clock.h"
#include "engine/base/Numbers.h"
#include "sport/ride/RideSetting.h"

namespace vorlix {

constexpr float Slope = 1;  // percent

void C_Warmup::Init() {
  auto& model = PowerSpeedModule::Instance();
  model.Instantiate();
  model.SetRiderWeight(MemberInfo::Profile().Weight);
  model.SetBikeWeight(BikeGroupInfo::Data().GetBikeWeight(MemberInfo::Appearance().BikeId));
  model.SetWind(0);
  b_StartWarmup = false;
  WarmupTime = 0, NextTime = 0, m_speed = 0;
  m_watt = m_speeds = m_heartRate = m_cadence = m_runCadence = m_runSpeeds = {};
}

void C_Warmup::StartWarmup() {
  Init();
  if (auto* devices = BleManager::Instance.Get()) devices->StartSport();
  C_PlayerRecord::ResetResult();
  SetWarmupSlope(Slope);
  b_StartWarmup = true;
}

void C_Warmup::SetWarmupSlope(float percent) {
  if (auto* devices = BleManager::Instance.Get()) devices->SetIndoorBikeSimulationParametersetTargetPower(percent);
}

void C_Warmup::OnFrame() {
  if (!b_StartWarmup) return;
  WarmupTime += Clock::FrameTime();
  if (WarmupTime <= float(NextTime)) return;
  ++NextTime;
  RunStep();
}

/// Once a second.
void C_Warmup::RunStep() {
  auto* devices = BleManager::Instance.Get();
  if (!devices) return;
  auto& page = *Get<UI_Loading_WarmUp>();
  const auto data = devices->GetBleData(), running = devices->GetRunningBleData();
  const auto setting = VorlixSystem::CurrentRideSetting;
  const bool isRun = setting && setting->Sport == SportMode::Running;
  page.SetDuration(WarmupTime);
  page.SetNowProgress(WarmupTime);
  SetWarmupSlope(Slope);

  m_speed = GetSpeedForType(data, 1);
  const float runSpeed = GetRunSpeedForType(running);
  page.SetSpeed(Format(m_speed, "0.0"));
  page.SetCadence(std::to_string(data.RPM));
  page.SetRunningCadence(std::to_string(running.SPM));
  page.SetRunningSpeed(Format(runSpeed, "0"));
  page.SetWatt(std::to_string(data.Watt));
  page.SetHeartRate(std::to_string(data.BPM));
  if (isRun) {
    page.SetRunDisplayMode(devices->GetBleUseHeartRate(), devices->GetBleUseRunningCadence());
    page.SetRunningVorlixSpeedType(devices->GetRunningSpeedMode());
  } else {
    page.SetBikeDisplayMode(devices->GetBleUseHeartRate(), devices->GetBleUseCadence());
    page.SetVorlixSpeedType(devices->GetSpeedMode());
  }

  page.SetAvgSpeed(Format(m_speeds.Add(m_speed), "0.0"));
  page.SetAvgRunSpeed(Format(m_runSpeeds.Add(runSpeed), "0"));
  page.SetAvgCadence(Format(m_cadence.Add(float(data.RPM)), "0"));
  page.SetAvgRunCadence(Format(m_runCadence.Add(float(running.SPM)), "0"));
  page.SetAvgWatt(Format(m_watt.Add(float(data.Watt)), "0"));
  page.SetAvgHeartRate(Format(m_heartRate.Add(float(data.BPM)), "0"));
}

float C_Warmup::Average::Add(float value) {
  if (value != 0) sum += value, ++count;
  return Ratio(sum, float(count));
}

float C_Warmup::GetSpeedForType(const ChannelDataBase& data, float seconds) const {
  auto& model = PowerSpeedModule::Instance();
  switch (BleManager::Instance->GetSpeedMode()) {
    case SpeedMode::Power:
      return model.GetInertiaSpeed(m_speed, float(data.Watt), seconds);
    case SpeedMode::Cadence:
      return model.CalculateSpeed(MemberInfo::Profile().Weight, Slope, float(data.RPM), seconds);
    case SpeedMode::Speed:
      return model.AdjustSpeed(data.Speed, Slope);
    default:
      return 0;
  }
}

float C_Warmup::GetRunSpeedForType(const ChannelDataBase& data) const {
  auto& rider = MemberInfo::Profile();
  switch (BleManager::Instance->GetRunningSpeedMode()) {
    case RunningSpeedMode::RunningSpeed:
      return data.RunningSpeed;
    case RunningSpeedMode::RunningCadence:
      return 3.6f * PowerSpeedModule::Instance().CalculateRunningSpeed(rider.Height * 0.01f, rider.Weight,
                                                                       float(data.SPM), 0.01f);
    default:
      return 0;
  }
}

void C_Warmup::Describe(Description<C_Warmup>& type) {
  type.Needs<UI_Loading_WarmUp>().Offers<&C_Warmup::StartWarmup, &C_Warmup::CloseWarmup, &C_Warmup::IsRunning>();
}
static const Registered<C_Warmup> registered;

}  // namespace vorlix
