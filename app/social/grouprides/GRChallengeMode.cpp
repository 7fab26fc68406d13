#include "app/social/grouprides/GRChallengeMode.h"

#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/hud/RideUI_CompetitionInfo.h"
#include "app/hud/riders/RiderLists.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "app/service/VorlixGaming.h"
#include "app/social/grouprides/GroupRideStart.h"
#include "app/social/grouprides/Removal.h"
#include "engine/reflect/Json.h"
#include "sport/ride/RideSnapshot.h"
#include "sport/roads/ErSmoothRoad.h"
#include "sport/rooms/RoomProtocol.h"

namespace vorlix {

/// What it has in common with the races of the service.
static Competition AsRace(const ChallengeGroupRideInfo& ride) {
  auto text = [](DateTime date) { return Format(date, "yyyy-MM-ddTHH:mm:ssZ"); };
  Competition race;
  race.ID = ride.Info.UID;
  race.Section = ride.Info.Section;
  race.Type = ride.Target.Type;
  race.Draft = ride.Target.Draft;
  race.Route = ride.Target.Route;
  race.StartSegment = ride.Target.Start, race.EndSegment = ride.Target.End, race.TotalLap = ride.Target.LoopCount;
  race.StartTime = text(ride.Info.StartTime);
  race.CloseTime = text(ride.Info.EndTime);
  return race;
}

static GroupRideRules& RulesOf(bool isRunning, bool isRace) {
  if (isRunning)
    return isRace ? static_cast<GroupRideRules&>(GRRunningRRModeModule::Instance()) : GRRunningTTModeModule::Instance();
  return isRace ? static_cast<GroupRideRules&>(GRChallengeRRModeModule::Instance())
                : GRChallengeTTModeModule::Instance();
}

GRChallengeMode::GRChallengeMode(const ChallengeGroupRideInfo& info)
    : CompetitionRRMode(AsRace(info), ControllerType::GroupRide),
      IsRR(std::string_view(info.Target.Type) == "RR"),
      IsRunning(info.Info.Sport == SportMode::Running),
      m_info(info),
      m_rules(RulesOf(IsRunning, IsRR)) {}

// ---- Values

bool GRChallengeMode::IsAddGatherSpeed() { return m_rules.IsAddGatherSpeed().ToBool(m_info.Target.Gather); }

bool GRChallengeMode::IsSaveRecord() { return m_rules.IsSaveRecord().ToBool(CompetitionRRMode::IsSaveRecord()); }

// ---- What the ride tells

void GRChallengeMode::OnSceneStatusChange(RideStatus status) {
  // The first that the ride tells: from now on its rules may ask for anything.
  if (status == RideStatus::Build) m_rules.InitMode(m_info, *this);
  if (m_rules.OnSceneStatusChange(status)) return;
  CompetitionRRMode::OnSceneStatusChange(status);
  if (!IsRR && status == RideStatus::Pause) PauseRecord();  // against the clock a pause is one's own
}

void GRChallengeMode::OnRiderUpdate(bool isPause) {
  if (!m_rules.OnRiderUpdate(isPause)) CompetitionRRMode::OnRiderUpdate(isPause);
}

void GRChallengeMode::OnUIReady() {
  if (MainUI && !MainUI->RiderListSlider)
    MainUI->RiderListSlider = IsRunning ? MainUI->GRRunnerList.Get() : MainUI->GRRiderList.Get();
  if (!m_rules.JoinVoiceRoom()) JoinVoice();
  if (MainUI && MainUI->LapRecord) MainUI->LapRecord->GetObject().SetActive(false);  // until the start
  if (m_rules.OnUIReady()) return;
  CompetitionRRMode::OnUIReady();
  RoadRideMode::OnUIReady();  // the list of those who are there
}

void GRChallengeMode::OnUIUpdate() {
  m_voice.Update();
  if (m_rules.OnUIUpdate()) return;
  CompetitionRRMode::OnUIUpdate();
  if (!IsRR) ShowRecords();
  if (!MainUI || !MainUI->RiderListSlider) return;
  const auto [value, unit] = GetRiderOutputInfo();
  MainUI->RiderListSlider->SetMyOutput(value, unit);
}

void GRChallengeMode::OnDrawGradeLine(const ErSmoothRoad& road, const RideSetting& setting, float gradeScale) {
  if (!m_rules.OnDrawGradeLine(road, setting, gradeScale))
    CompetitionRRMode::OnDrawGradeLine(road, setting, gradeScale);
}

/// The library may have a count-down of its own, and goes on from there with `CallStartMove` and `CallStartRecord`.
Step GRChallengeMode::StartTimer() {
  co_await NextFrame();
  if (!m_rules.StartTimer()) m_timer = CompetitionRRMode::StartTimer();
  Removal::WatchPlan(*this, m_info.Info);
}

/// Against the clock laps and parts of the route are compared as in any ride.
void GRChallengeMode::OnStart() {
  if (MainUI && MainUI->CompetitionInfo) MainUI->CompetitionInfo->LapRecord->Close();
  if (MainUI && MainUI->LapRecord) MainUI->LapRecord->Open(IsLoopRoute(), IsHadSegment(), false);
  if (IsRR || IsPassStart()) CompetitionRRMode::OnStart();
}
void GRChallengeMode::OnPassStart() {
  if (!m_rules.OnPassStart() && !IsRR) CompetitionRRMode::OnStart();
}

void GRChallengeMode::OnSegmentChange(SegmentRecordPtr ended) {
  if (m_rules.OnSegmentChange(ended)) return;
  IsRR ? CompetitionRRMode::OnSegmentChange(ended) : RoadRideMode::OnSegmentChange(ended);
}
void GRChallengeMode::OnLapEnd(SegmentRecordPtr ended) {
  if (m_rules.OnLapEnd(ended)) return;
  IsRR ? CompetitionRRMode::OnLapEnd(ended) : RoadRideMode::OnLapEnd(ended);
}

void GRChallengeMode::OnGetAllRiders(const std::vector<RideSyncData>& riders) {
  if (m_rules.OnGetAllRiders(riders)) return;
  CompetitionRRMode::OnGetAllRiders(riders);
  RoadRideMode::OnGetAllRiders(riders);
}
/// Who has arrived no longer pedals: his time is what the others want to know.
void GRChallengeMode::OnRiderRow(RideUI_RideListData& row, const RideData& rider) {
  if (rider.Finish) row.SetOutput(GetShortTimeText(rider.Duration), "");
}
void GRChallengeMode::OnGetRoomInfo(const Value& info) {
  if (!m_rules.OnGetRoomInfo(info)) CompetitionRRMode::OnGetRoomInfo(info);
}
void GRChallengeMode::OnGetAnnounce(const Announce& news) {
  if (!m_rules.OnGetAnnounce(news)) CompetitionRRMode::OnGetAnnounce(news);
}

// ---- The ways out

void GRChallengeMode::OnKnockedOut() {
  m_IsCloseTimePause = true;
  Removal::Suffer(*this);
}

/// Whoever leaves early keeps what he rode, and stands in the results with it.
void GRChallengeMode::OnClickExitBtn() {
  if (m_rules.OnClickExitBtn()) return;
  if (m_IsWarmup) return CompetitionRRMode::OnClickExitBtn();
  PauseRide();
  AskToLeave(IsSaveRecord());
}

void GRChallengeMode::OnRideEnd() {
  if (!m_rules.OnRideEnd()) CompetitionRRMode::OnRideEnd();
}

void GRChallengeMode::OnExitScene() {
  m_voice.LeaveVoiceRoom();
  if (!m_rules.OnExitScene()) CompetitionRRMode::OnExitScene();
}

ArenaMode::Arena GRChallengeMode::GetArena() const { return {m_info.Info.Title, m_info.Target.Route, ""}; }

void GRChallengeMode::OnBackInLobby() {
  m_isBackToRanking |= isOpenResult;
  CompetitionRRMode::OnBackInLobby();
}

void GRChallengeMode::ShowRanking() { OnlyOpenGroupRideRankUI(ToJson(m_info)); }

// ---- For the rules

void GRChallengeMode::JoinVoice() {
  if (MainUI)
    m_voice.JoinVoiceRoom(*MainUI, m_info.Info.UID, {this, [this] {
                                                       if (!m_rules.ClickMuteVoiceChatBtn()) SwitchVoice();
                                                     }});
}

std::string GRChallengeMode::GetCurrentTimeSpeed() const { return Utility::GetTimeSpeedWord(CurrentSpeed()); }

void GRChallengeMode::CallStartRecord() {
  CheckReady();
  StartRecord(RideID(), GetActivity(), true);
}

void GRChallengeMode::Describe(Description<GRChallengeMode>& type) {
  using T = GRChallengeMode;
  type.Base<RideModeBase>()
      .Operation("CallGetFilterLang", &T::GetFilterLang)
      .Operation("GetCurrentDistance", &T::CurrentDistance)
      .Operation("GetPlayerConnectionID", &T::GetPlayerConnectionID)
      .Operation("GetIsStartMove", &T::IsStartMove)
      .Operation("GetCurrentPower", &T::CurrentPower)
      .Operation("GetRecordTime", &T::RecordTime)
      .Operation("GetCurrentSpeed", &T::CurrentSpeed)
      .Operation("GetCurrentCadence", &T::CurrentCadence)
      .Operation("GetCurrentHeartRate", &T::CurrentHeartRate)
      .Operation("GetCurrentLevel", &T::CurrentLevel)
      .Operation("GetIsUseCadence", &T::IsUseCadence)
      .Operation("GetIsUseHeartRate", &T::IsUseHeartRate)
      .Operation("GetIsUseLevel", &T::IsUseLevel)
      .Operation("GetCumulativeElevationGain", &T::CumulativeElevationGain)
      .Operation("GetCurrentElevationGain", &T::CurrentElevationGain)
      .Operation("GetCurrentSlope", &T::CurrentSlope)
      .Operation("GetCurrentSegmentRecord", &T::CurrentSegmentRecord)
      .Operation("GetCurrentLapRecord", &T::CurrentLapRecord)
      .Operation("GetRideID", &T::RideID)
      .Operation("GetRoute", &T::Route)
      .Operation("StartTimer", &T::RunStartTimer)
      .Operation("DoRoutine", &T::StartRoutine)
      .Offers<&T::IsRR, &T::IsRunning, &T::GetMainUI, &T::GetServerUTCNow, &T::GetCurrentTimeSpeed,
              &T::CallGetFilterRiders, &T::JoinVoice, &T::SwitchVoice, &T::CallInstanceStop, &T::CallLeaveScene,
              &T::CallPauseRide, &T::CallContinueRide, &T::CallRestart, &T::CallStartInputBLE, &T::CallStartRecord,
              &T::CallPauseRecord, &T::CallContinueRecord, &T::CallStartMove, &T::IsVorlixTest,
              &T::OnlyOpenGroupRideRankUI>();
}
static const Registered<GRChallengeMode> registered;

static const RegisteredRide groupRide(ControllerType::GroupRide,
                                      {.Make = [](RideSetting& setting) -> RideModePtr {
                                         const auto ride =
                                             FromJson<ChallengeGroupRideInfo>(ToJson(setting.InitialData));
                                         TakeOverPlan(setting, ride);
                                         return std::make_shared<GRChallengeMode>(ride);
                                       },
                                       .Activity = ActivityType::GroupRide,
                                       .HasBoards = true,
                                       .StartsTogether = true,
                                       .Next = LobbyButton::GroupRide,
                                       .SettingOf =
                                           [](const RideSnapshot& ride) {
                                             return GetGroupRideKind(ride.Sport == SportMode::Running,
                                                                     ride.RaceType == "RR");
                                           }});

}  // namespace vorlix
