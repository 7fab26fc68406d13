// The ride's frame, in the order in which one thing follows from the other.
#include "app/ride/RideSystem.h"

#include "app/core/MemberInfo.h"
#include "app/devices/BleManager.h"
#include "app/devices/Readings.h"
#include "app/hotupdate/Modules.h"
#include "app/hud/riders/RideUI_PlayerInfo.h"
#include "app/ride/RideRecorder.h"
#include "app/ride/TyreTracks.h"
#include "app/ride/WheelEffects.h"
#include "app/service/GlucoseMonitor.h"
#include "app/ui/UI_FunBtn.h"
#include "app/world/sky/VorlixWeather.h"
#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"
#include "engine/journey/NewApp.h"
#include "sport/speed/HotfixPowerSpeed.h"

namespace vorlix {

std::optional<SportMode> RideSystem::GetCurrentSport() {
  const auto setting = GetCurrentSetting();
  return setting ? std::optional(setting->Sport) : std::nullopt;
}

void RideSystem::OnCreated() {
  s_current = this;
  m_rideSetting = std::exchange(s_prepared, nullptr);
  m_recorder = RideRecorder::Begin(*this, m_now);
}

void RideSystem::OnStarted() {
  m_devices = BleManager::Instance;
  Run();
}

void RideSystem::OnDestroyed() {
  if (!m_devices || !m_ownSpeedMode) return;
  m_devices->SetSpeedMode(*m_ownSpeedMode);
  m_devices->RolesTouched.Raise();  // its device may have gone meanwhile
}

void RideSystem::OnFrame() {
  if (!m_progress || !MemberInfo::IsSetMyInfo()) return;  // no road yet, or signed out on the way back
  const float seconds = Clock::FrameTime();
  RideFrame& now = *m_now;
  now.Devices = ReadDevices();
  ReadPlace();
  if (m_IsWarmupClose) {
    m_FpsCpunter.UpdateFPS(now.PathIndex);
    if (m_riderUI) m_riderUI->UpdateTransform();
    if (auto* weather = m_main->Get<VorlixWeather>()) weather->UpdateWeather(now.ShownKmh());
  }
  now.RecordSeconds = m_recorder->GetRecordTime();

  Guard("heart", [&] { ReadHeart(); });
  if (!m_isStopping) Guard("what the rider gives", [&] { ReadOutputs(seconds); });
  Guard("what the road asks", [&] { ReadInputs(); });
  if (m_rider) Guard("rider", [&] { UpdateRider(); });
  if (m_rideSetting->IsSetBLEData && m_isStartInputBLE) SendTrainerCommand();
  if (m_MainUI && m_MainUI->IsInitialized()) Guard("panels of the ride", [&] { UpdateOverlay(); });
}

void RideSystem::SetStatus(RideStatus status) {
  m_now->Status = status;
  Guard("kind of ride", [&] { m_rideController->OnSceneStatusChange(status); });
}

// ---- What the rider gives

static float Sane(float kmh) { return kmh > 0 && kmh < 300 ? kmh : 0; }

/// It goes on beating in a pause. A strap that's back says 0 until it has felt the first beats.
void RideSystem::ReadHeart() {
  const bool isFixed = m_rideSetting->OutputSource == OutputValueSource::Fixed;
  std::tie(m_now->HasHeartRate, m_now->HeartRateBpm) =
      isFixed ? RideModeBase::Reading{true, m_rideSetting->FixedHeartRate} : m_rideController->GetCustomHeartRate();
  m_now->HasHeartRate = m_now->HasHeartRate && m_now->HeartRateBpm > 0;
}

void RideSystem::ReadOutputs(float seconds) {
  using Reading = RideModeBase::Reading;
  RideFrame& now = *m_now;
  const RideSetting& setting = *m_rideSetting;
  auto& mode = *m_rideController;
  const Readings& devices = now.Devices;
  now.StepsPerMinute = devices.StepsPerMinute;
  Reading cadence, level;

  switch (setting.OutputSource) {
    case OutputValueSource::Fixed:
      now.PowerWatts = setting.FixedPower;
      now.StepsPerMinute = setting.FixedRunCadence;
      cadence = {true, setting.FixedCadence}, level = {true, setting.FixedLevel};
      break;
    case OutputValueSource::BLE:
      now.PowerWatts = devices.PowerWatts;
      cadence = {devices.HasCadence, devices.CadenceRpm};
      level = mode.GetCustomResistanceLevel();
      break;
    case OutputValueSource::Custom:
      now.PowerWatts = mode.GetCustomPower();
      cadence = mode.GetCustomCadence(), level = mode.GetCustomResistanceLevel();
      break;
    case OutputValueSource::Auto:
      m_simulated.Update(Clock::GameTime(), m_member_weight, GetRoad().GetSlop(now.PathIndex) * 100);
      now.PowerWatts = m_simulated.GetPower();
      now.StepsPerMinute = m_simulated.GetStepsPerMinute();
      cadence = {true, m_devices->VirtualRPM};
      level = mode.GetCustomResistanceLevel();
      break;
  }
  if (setting.Sport == SportMode::Running) now.PowerWatts = 0;  // they'd be those of a bike beside the treadmill
  now.HasGlucose = GlucoseMonitor::IsExist() && GlucoseMonitor::Instance().IsUsed();
  now.GlucoseMgPerDl = now.HasGlucose ? GlucoseMonitor::Instance().GetGlucoseValue() : 0;
  // A sensor that's back says 0 until the crank has turned.
  now.HasCadence = cadence.first && (cadence.second > 0 || (now.HasCadence && !devices.IsCadenceLost));
  now.CadenceRpm = cadence.second;
  std::tie(now.HasLevel, now.Level) = level;
  now.SpeedKmh =
      Sane(setting.OutputSource == OutputValueSource::BLE ? devices.RidingKmh : mode.GetCustomSpeed(seconds));
  constexpr float HelpRate = 3;  // km/h a second: the one ahead may turn off, or another come between
  const bool isGathering = mode.IsAddGatherSpeed();
  VorlixSystem::System->FunBtnUI->OpenGather(isGathering);
  const float help = isGathering ? Sane(GetAddGatherBoostSpeed()) : 0;
  now.BonusKmh = MoveTowards(now.BonusKmh, help, HelpRate * seconds);
}

float RideSystem::GetCaculateSpeed(float seconds) {
  auto& model = PowerSpeedModule::Instance();
  const RideFrame& now = *m_now;
  const float grade = now.GradePercent;
  m_devices->VirtualRPM = int(model.CalculateCadence(now.SpeedKmh, m_member_weight, grade));
  if (m_rideSetting->Sport == SportMode::Running) {
    switch (now.Devices.RunsBy) {
      case RunningSpeedMode::RunningSpeed:
        return now.Devices.RunningKmh;
      case RunningSpeedMode::RunningCadence:
        return 3.6f * model.CalculateRunningSpeed(m_member_height * 0.01f, m_member_weight, float(now.StepsPerMinute),
                                                  grade * 0.01f);
      default:
        return 0;
    }
  }
  switch (now.Devices.RidesBy) {
    case SpeedMode::Power:
      return model.GetInertiaSpeed(now.SpeedKmh, float(now.PowerWatts), seconds);
    case SpeedMode::Cadence:
      return model.CalculateSpeed(m_member_weight, grade, float(now.CadenceRpm), seconds);
    case SpeedMode::Speed:
      return model.AdjustSpeed(now.Devices.RidingKmh, grade);
    default:
      return 0;
  }
}

float RideSystem::GetAddGatherBoostSpeed() {
  const auto ahead = m_company ? m_company->GetNearestAhead() : std::nullopt;
  float bonus = 0;
  if (ahead && !m_hasHelpFailed)
    m_hasHelpFailed = !Guard("help for a group", [&] {
      bonus = GroupRideModule::Instance().SpeedBoost(m_now->SpeedKmh, ahead->kmh, ahead->metres);
    });
  VorlixSystem::System->FunBtnUI->IsAddSpeed(bonus > 0);
  return bonus;
}

// ---- What the road or the mode asks of the trainer

void RideSystem::ReadInputs() {
  RideFrame& now = *m_now;
  const RideSetting& setting = *m_rideSetting;
  const float preset = setting.IsSetBLEData ? m_devices->SlopePreset : 0;
  ErSmoothRoad& road = setting.Sport == SportMode::Running ? m_RunningRoad : m_SmoothRoad;
  float grade = 0, gradeAhead = 0, power = 0, powerAhead = 0;
  bool isGrade = true;
  switch (setting.InputSource) {
    case InputValueSource::Fixed:
      grade = gradeAhead = setting.FixedSlope;
      power = powerAhead = float(setting.FixedTargetPower);
      isGrade = grade != 0;
      break;
    case InputValueSource::Terrain:
      grade = gradeAhead = road.GetSlop(now.PathIndex) * 100;
      if (m_rider && setting.IsSetBLEData) {
        // Where he'll be when the trainer has followed. Commands go out once a second, so they wait half of one.
        const float ahead = now.ShownKmh() / 3.6f * (preset + 0.5f);
        gradeAhead = road.GetSlop(now.PathIndex, float(now.StepThousandths), ahead) * 100;
      }
      break;
    case InputValueSource::Custom: {
      const bool isPause = now.Status == RideStatus::Pause;
      const float ahead = m_rideController->GetCustomDampingParameter(isPause, preset, isGrade);
      const float here = m_rideController->GetCustomDampingParameter(isPause, 0, isGrade);
      (isGrade ? grade : power) = here;
      (isGrade ? gradeAhead : powerAhead) = ahead;
      break;
    }
  }
  auto scaled = [this](float percent) { return std::isfinite(percent) ? percent * m_gradeScale : 0; };
  auto whole = [](float watts) { return std::isfinite(watts) ? std::max(RoundToInt(watts), 0) : 0; };
  using Kind = TrainerTarget::Kind;
  now.GradePercent = scaled(grade);
  now.TargetWatts = whole(power);
  now.Target = isGrade ? TrainerTarget{Kind::Grade, scaled(gradeAhead), int(road.GetPresetsettingCrr() / 0.0001f)}
                       : TrainerTarget{Kind::Power, float(whole(powerAhead))};
}

/// A road that's exactly flat sends nothing: the look ahead has already told the trainer.
void RideSystem::SendTrainerCommand() {
  const RideFrame& now = *m_now;
  if (now.GradePercent == 0 && m_rideSetting->InputSource == InputValueSource::Terrain) return;
  if (m_rideSetting->Sport == SportMode::Running)
    m_devices->SetTargetInclination(now.Target.kind == TrainerTarget::Kind::Grade ? now.Target.value : 0);
  else if (now.Target.kind == TrainerTarget::Kind::Grade)
    m_devices->SetIndoorBikeSimulationParameterset(now.Target.value, now.Target.rolling);
  else
    m_devices->SetTargetPower(int(now.Target.value));
}

// ---- The rider himself

void RideSystem::UpdateRider() {
  const RideSetting& setting = *m_rideSetting;
  const RideFrame& now = *m_now;
  auto& model = PowerSpeedModule::Instance();
  const float speed = now.ShownKmh() / 3.6f;
  if (now.MayMove) {
    m_rideController->UpdateRiders();
    model.SetCrr(GetRoad().GetCrr(now.PathIndex));
    WheelEffects::SetSurface(*m_rider, GetRoad(), now.PathIndex);
    TyreTracks::Follow(m_rider->GetObject().GetWorldPosition() + OriginShifterManager::WorldOffset(),
                       !m_film && GetRoad().GetSurface(now.PathIndex) == RoadSurfaceType::Gravel);
    const float share =
        setting.WindDrag == WindDragType::Fixed ? float(setting.FixedWindDiscount) * 0.01f : m_rider->GetWindBonus();
    model.SetAirDiscount(setting.Draft && setting.WindDrag != WindDragType::None ? share : 1);
    model.SetWind(setting.WindDrag == WindDragType::None ? 0 : 1);
    if (setting.IsGradeAssistSpeed) model.SetGrade(now.GradePercent);
    m_rider->SetSpeed(speed);
  } else {
    m_rider->SetAniSpeed(speed);  // on the spot
  }

  if (setting.Sport == SportMode::Running) {
    m_turns = (now.Devices.HasSteps && now.StepsPerMinute > 0
                   ? float(now.StepsPerMinute)
                   : model.CalculateRunningCadence(m_member_height, m_member_weight, now.SpeedKmh, now.GradePercent)) /
              60;
  } else {
    const bool hasCadence = now.Devices.HasCadence && now.CadenceRpm >= 1;
    const bool isRolling = now.Devices.RidesBy == SpeedMode::Power && now.PowerWatts == 0 && !hasCadence;
    m_turns = isRolling    ? 0
              : hasCadence ? float(now.CadenceRpm)
                           : HotfixPowerSpeed::PedalledCadence(HotfixPowerSpeed::CalculateCadence(
                                 now.ShownKmh(), m_member_weight, GetRoad().GetSlop(now.PathIndex) * 100));
    m_rider->SetPower(now.PowerWatts, MemberInfo::Profile().FTP);
  }
  m_rider->SetAniFreq(m_turns);
  m_company ? m_company->OnRideFrame(now, m_turns) : m_rider->CheckCollide({}, Clock::FrameTime());
  if (now.MayMove) m_rideController->OnRiderUpdate(now.Status == RideStatus::Pause);
}

void RideSystem::Describe(Description<RideSystem>& type) {
  using T = RideSystem;
  type.Offers<&T::GetFrame, &T::GetDistance, &T::GetRemainingDistance, &T::GetCurrentELE, &T::GetELGain, &T::GetSlope,
              &T::GetIsPassStart, &T::GetStartPathIndex, &T::GetLoopCount, &T::GetTargetLoopCount, &T::IsLoop,
              &T::IsHadSegment, &T::IsFinish, &T::GetRouteMode, &T::GetRideID, &T::GetRouteID,
              &T::GetCurrentSegmentRecord, &T::GetCurrentLapRecord, &T::CheckUsedProjector>();
}
static const Registered<RideSystem> registered;
static const ResetByNewApp reset([] { RideSystem::Prepare(nullptr); });

}  // namespace vorlix
