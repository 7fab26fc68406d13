#include "app/ride/RideModeBase.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/Catalogues.h"
#include "app/core/resources/VorlixResource.h"
#include "app/hud/warmup/UI_Loading_WarmUp.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/render/Sprite.h"

namespace vorlix {

// ---- Kinds of rides

static std::map<ControllerType, RideKind>& Kinds() {
  static std::map<ControllerType, RideKind> kinds;
  return kinds;
}
RegisteredRide::RegisteredRide(ControllerType type, RideKind kind) { Kinds()[type] = std::move(kind); }

const RideKind* RideKind::Find(ControllerType type) {
  auto found = Kinds().find(type);
  return found == Kinds().end() ? nullptr : &found->second;
}

ActivityType RideModeBase::GetActivity() const { return RideKind::Find(Setting->ControlType)->Activity; }

// ---- The riders' room

void RideModeBase::OnKnockedOut() { Log::Error("接收到伺服器剔除指令"); }

DateTime RideModeBase::ServerUTCNow() const { return Clock::UtcNow().AddSeconds(m_offsetMillisecond / 1000.0); }

Step RideModeBase::CheckPlayerOrder() {
  constexpr int Requests = 4;
  for (int i = 0; i < Requests && !m_IsGetPlayerID; ++i) {
    SendGetPlayerIDRequest();
    co_await Seconds(1);
  }
  if (auto* page = VorlixSystem::System->WarmupLoading()) page->OpenBtnStartRide();
}

// ---- Texts

std::string RideModeBase::GetLapTitle(const SegmentRecordPtr& lap) {
  return Replace(TextOf("RIDE_LAP"), "[NUMBER]", std::to_string(lap->LoopCount + 1));
}

std::string RideModeBase::GetTimeText(float seconds) {
  const int64_t whole = int64_t(RoundHalfEven(std::max(seconds, 0.f)));
  return fmt::format("{:02}:{:02}:{:02}", whole / 3600 % 24, whole / 60 % 60, whole % 60);
}

std::string RideModeBase::GetShortTimeText(float seconds) {
  const int whole = int(seconds);
  return whole < 3600 ? fmt::format("{:02}:{:02}", whole / 60, whole % 60) : GetTimeText(float(whole));
}

RideModeBase::Output RideModeBase::GetRiderOutputInfo(const RideData* other) const {
  const int power = other ? other->Power : CurrentPower();
  const bool isRun = Setting->Sport == SportMode::Running;
  switch (isRun && m_currentRideFilter == RideFilter::Friend ? RideFilter::Pace : m_currentRideFilter) {
    case RideFilter::Power:
      return {std::to_string(power), "w"};
    case RideFilter::Distance:
      return {Format((other ? other->Distance : CurrentDistance()) / 1000, "0.0"), "km"};
    case RideFilter::Duration:
      return {GetShortTimeText(other ? other->Duration : RecordTime()), ""};
    case RideFilter::Pace:
      return {Utility::GetTimeSpeedWord(other ? other->Speed : CurrentSpeed()), "/km"};
    default:
      return {Format(Ratio(float(power), other ? other->Weight : MemberInfo::Profile().Weight), "0.0"), "w/kg"};
  }
}

std::string RideModeBase::GetFilterLang(RideFilter filter) {
  constexpr std::string_view keys[] = {"DATA_HEAD_WKG",      "DATA_HEAD_POWER", "DATA_HEAD_DISTANCE",
                                       "DATA_HEAD_DURATION", "DATA_HEAD_PACE",  "HEAD_FRIENDS"};
  return size_t(filter) < std::size(keys) ? TextOf(keys[size_t(filter)]) : "";
}

Sprite RideModeBase::GetCountrySprite(const std::string& country) {
  auto* service = VorlixDomain::Instance();
  if (country.empty() || !service || !service->Config.IsShowCountry) return {};
  if (!FlagManager::Instance().GetFlagByID(country)) return {};
  const TexturePtr flag = VorlixSystem::Resource->GetTexture("tex_flag_" + ToLower(country));
  return flag ? Sprite(flag) : Sprite();
}

void RideModeBase::Describe(Description<RideModeBase>& type) {
  using T = RideModeBase;
  type.Offers<&T::Mode, &T::MainUI, &T::PlayerConnectionID, &T::m_offsetMillisecond, &T::CurrentDistance,
              &T::RemainingDistance, &T::CumulativeElevationGain, &T::CurrentElevationGain, &T::CurrentSpeed,
              &T::CurrentPower, &T::IsUseCadence, &T::CurrentCadence, &T::IsUseHeartRate, &T::CurrentHeartRate,
              &T::IsUseLevel, &T::CurrentLevel, &T::RecordTime, &T::IsStartRecord, &T::CurrentSlope,
              &T::CurrentTargetPower, &T::GetLoopCount, &T::IsPassStart, &T::IsHadSegment, &T::IsStartMove,
              &T::IsFinish, &T::CurrentStatus, &T::CurrentMode, &T::CurrentDisplayer, &T::RideID, &T::Route,
              &T::TargetLoopCount, &T::IsLoopRoute, &T::StartMove, &T::StartInputBLE, &T::CreateRider, &T::StartRecord,
              &T::PauseRecord, &T::ContinueRecord, &T::PauseRide, &T::ContinueRide, &T::SlowStop, &T::InstanceStop,
              &T::CancelStop, &T::LeaveScene, &T::Restart, &T::getCaculateSpeed, &T::GetFilterRiders, &T::GetRankRiders,
              &T::GetNowTimeText, &T::StartRoutine>()
      .Operation("GetRemainingDistance", &T::RemainingDistance);
}
static const Registered<RideModeBase> registered;

}  // namespace vorlix
