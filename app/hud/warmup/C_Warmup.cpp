#include "app/hud/warmup/C_Warmup.h"

#include "app/avatar/files/EquipInfos.h"
#include "app/core/MemberInfo.h"
#include "app/devices/BleManager.h"
#include "app/devices/Readings.h"
#include "app/hotupdate/Modules.h"
#include "app/records/C_PlayerRecord.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"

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

void C_Warmup::StartWarmup(SportMode sport) {
  Init();
  m_isRun = sport == SportMode::Running;
  BleManager::Instance->StartSport();
  C_PlayerRecord::ResetResult();
  SetWarmupSlope(Slope);
  b_StartWarmup = true;
}

void C_Warmup::SetWarmupSlope(float percent) {
  BleManager::Instance->SetIndoorBikeSimulationParametersetTargetPower(percent);
}

void C_Warmup::OnFrame() {
  if (!b_StartWarmup || !MemberInfo::IsSetMyInfo()) return;
  WarmupTime += Clock::FrameTime();
  if (WarmupTime <= float(NextTime)) return;
  ++NextTime;
  RunStep();
}

/// Once a second.
void C_Warmup::RunStep() {
  auto& page = *Get<UI_Loading_WarmUp>();
  const Readings now = ReadDevices();
  page.SetDuration(WarmupTime);
  page.SetNowProgress(WarmupTime);
  SetWarmupSlope(Slope);

  m_speed = GetSpeedForType(now, 1);
  const float runSpeed = GetRunSpeedForType(now);
  page.SetSpeed(Format(m_speed, "0.0"));
  page.SetCadence(std::to_string(now.CadenceRpm));
  page.SetRunningCadence(std::to_string(now.StepsPerMinute));
  page.SetRunningSpeed(Format(runSpeed, "0"));
  page.SetWatt(std::to_string(now.PowerWatts));
  page.SetHeartRate(std::to_string(now.HeartRateBpm));
  if (m_isRun) {
    page.SetRunDisplayMode(now.HasHeartRate, now.HasSteps);
    page.SetRunningVorlixSpeedType(now.RunsBy);
    page.AskToConnect(now.RunsBy == RunningSpeedMode::NoDevice ? "RIDE_PAIR_RUNNING" : "");
  } else {
    page.AskToConnect(now.RidesBy == SpeedMode::NoDevice ? "RIDE_PAIR_CYCLING" : "");
    page.SetBikeDisplayMode(now.HasHeartRate, now.HasCadence);  // beside that
    page.SetVorlixSpeedType(now.RidesBy);
  }

  page.SetAvgSpeed(Format(m_speeds.Add(m_speed), "0.0"));
  page.SetAvgRunSpeed(Format(m_runSpeeds.Add(runSpeed), "0"));
  page.SetAvgCadence(Format(m_cadence.Add(float(now.CadenceRpm)), "0"));
  page.SetAvgRunCadence(Format(m_runCadence.Add(float(now.StepsPerMinute)), "0"));
  page.SetAvgWatt(Format(m_watt.Add(float(now.PowerWatts)), "0"));
  page.SetAvgHeartRate(Format(m_heartRate.Add(float(now.HeartRateBpm)), "0"));
}

float C_Warmup::Average::Add(float value) {
  if (value != 0) sum += value, ++count;
  return Ratio(sum, float(count));
}

float C_Warmup::GetSpeedForType(const Readings& now, float seconds) const {
  auto& model = PowerSpeedModule::Instance();
  switch (now.RidesBy) {
    case SpeedMode::Power:
      return model.GetInertiaSpeed(m_speed, float(now.PowerWatts), seconds);
    case SpeedMode::Cadence:
      return model.CalculateSpeed(MemberInfo::Profile().Weight, Slope, float(now.CadenceRpm), seconds);
    case SpeedMode::Speed:
      return model.AdjustSpeed(now.RidingKmh, Slope);
    default:
      return 0;
  }
}

float C_Warmup::GetRunSpeedForType(const Readings& now) {
  auto& rider = MemberInfo::Profile();
  switch (now.RunsBy) {
    case RunningSpeedMode::RunningSpeed:
      return now.RunningKmh;
    case RunningSpeedMode::RunningCadence:
      return 3.6f * PowerSpeedModule::Instance().CalculateRunningSpeed(rider.Height * 0.01f, rider.Weight,
                                                                       float(now.StepsPerMinute), 0.01f);
    default:
      return 0;
  }
}

void C_Warmup::Describe(Description<C_Warmup>& type) {
  type.Needs<UI_Loading_WarmUp>().Offers<&C_Warmup::StartWarmup, &C_Warmup::CloseWarmup, &C_Warmup::IsRunning>();
}
static const Registered<C_Warmup> registered;

}  // namespace vorlix
