#include "app/ride/modes/RoadRideMode.h"

#include "app/core/C_SoundManager.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/hud/OutputGauges.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RiderLists.h"
#include "app/hud/road/RideUI_RouteInfo.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/scene/World.h"

namespace vorlix {

void RoadRideMode::OnSceneStatusChange(RideStatus status) {
  switch (status) {
    case RideStatus::ResourceReady:
      CheckPlayerOrder();
      break;
    case RideStatus::Ready:
      CreateRider(PlayerConnectionID);
      StartMove();
      break;
    case RideStatus::Start:
      PlayMusic(m_music);
      StartInputBLE();
      break;
    case RideStatus::Riding:
      ContinueRecord();
      break;
    case RideStatus::Pause:
      PauseRecord();
      break;
    default:
      break;
  }
}

void RoadRideMode::PlayMusic(std::string_view name) {
  if (auto* sounds = World::FindFirst<C_SoundManager>()) sounds->PlayMusic(std::string(name));
}
void RoadRideMode::PlaySound(std::string_view name) {
  if (auto* sounds = World::FindFirst<C_SoundManager>()) sounds->PlaySound(std::string(name));
}

// ---- The list of riders

void RoadRideMode::OnUIReady() {
  if (!MainUI || !MainUI->RiderListSlider) return;
  auto& list = *MainUI->RiderListSlider;
  auto& profile = MemberInfo::Profile();
  const Sprite flag = GetCountrySprite(profile.Country);
  if (Setting->Sport == SportMode::Running) list.ShowRunners();
  list.SetMyTypeImg(Mode);
  list.SetMyFlagActive(bool(flag.Picture));
  list.SetMyFlag(flag);
  list.SetMyName(profile.DisplayName);
  list.SetBtnFilterEvent({this, &RoadRideMode::NextFilter});
  list.SetChangedEvent({this, &RoadRideMode::ShowRiders});
  list.UpdateSlider();
}

void RoadRideMode::NextFilter() {
  m_currentRideFilter =
      m_currentRideFilter == RideFilter::Friend ? RideFilter::WKG : RideFilter(int(m_currentRideFilter) + 1);
  MainUI->RiderListSlider->UpdateSlider();
}

void RoadRideMode::OnGetAllRiders(const std::vector<RideSyncData>&) {
  if (MainUI && MainUI->RiderListSlider) MainUI->RiderListSlider->UpdateSlider();
}

void RoadRideMode::ShowRiders(int first, int count) {
  auto& list = *MainUI->RiderListSlider;
  list.SetTextFilter(GetFilterLang(m_currentRideFilter), TextScale());
  auto riders = GetFilterRiders(m_currentRideFilter);
  std::erase_if(riders, [](auto& rider) { return rider.MemberID == MemberInfo::ID(); });
  const int all = int(riders.size());
  if (all - first < count) first = std::max(all - count, 0);
  const int rows = std::min(count, all - first);
  list.SetIndex(first, rows);
  for (int i = 0; i < rows; ++i) {
    const RideData& rider = riders[size_t(first + i)];
    auto* row = list.GetRideListData(i);
    if (!row) {
      Log::Error("Slider UI IS NULL");
      continue;
    }
    const Sprite flag = GetCountrySprite(rider.Country);
    const auto [value, unit] = GetRiderOutputInfo(&rider);
    row->IsFriend(MemberInfo::IsFriend(rider.MemberID));
    row->SetTypeImg(list.GetTypeSprite(rider.Type));
    row->SetFlagActive(bool(flag.Picture));
    row->SetFlag(flag);
    row->SetName(rider.DisplayName);
    row->SetOutput(value, unit);
    OnRiderRow(*row, rider);
    list.SetMember(i, rider.MemberID);
  }
}

// ---- Panels

void RoadRideMode::OnUIUpdate() {
  if (!MainUI) return;
  if (MainUI->TopInfo) MainUI->TopInfo->SetTime(GetNowTimeText(), 1);
  if (MainUI->RiderListSlider) {
    const auto [value, unit] = GetRiderOutputInfo();
    MainUI->RiderListSlider->SetMyOutput(value, unit);
  }
  ShowOutput();
  ShowRoute();
  ShowRecords();
}

void RoadRideMode::ShowOutput() {
  auto show = [&](ZoneGauge& gauge) {
    gauge.SetSpeedValue(Format(CurrentSpeed(), "0.#"));
    gauge.SetCadenceValue(IsUseCadence(), std::to_string(CurrentCadence()));
    gauge.SetHeartRateValue(IsUseHeartRate(), std::to_string(CurrentHeartRate()));
    gauge.SetLevelValue(IsUseLevel(), std::to_string(CurrentLevel()));
    gauge.SetBloodSugarValue(Now->HasGlucose, std::to_string(Now->GlucoseMgPerDl));
  };
  auto& profile = MemberInfo::Profile();
  if (Setting->Sport == SportMode::Running) {
    if (!MainUI->RunningOutputInfo) return;
    MainUI->RunningOutputInfo->SetTimeSpeedValue(CurrentSpeed(), profile.FTPace);
    show(*MainUI->RunningOutputInfo);
  } else if (MainUI->OutputInfo) {
    MainUI->OutputInfo->SetPowerValue(CurrentPower(), Mode == ControllerType::Dev ? 100 : profile.FTP);
    show(*MainUI->OutputInfo);
  }
}

void RoadRideMode::ShowRoute(std::string_view climb) {
  if (!MainUI->RouteInfo) return;
  auto& route = *MainUI->RouteInfo;
  const float grade = CurrentSlope();
  route.SetDistance(Format(CurrentDistance() * 0.001f, "0.#"), "km");
  route.SetRemaining(Format(RemainingDistance() * 0.001f, "0.#"), "km");
  route.SetELGain(Format(CumulativeElevationGain(), climb), "m");
  if (IsLoopRoute() && !IsFinish()) route.SetLap(std::to_string(GetLoopCount() + 1));
  route.SetCurrentELE(Format(CurrentElevationGain(), "0.#"), "m");
  route.SetGrade(Format(grade, "0.#"));
  route.SetTarget(GradeToAngle(grade), GetGradeColor(grade));
}

float RoadRideMode::GradeToAngle(float grade) { return glm::degrees(std::atan(grade / 100)); }
Colour RoadRideMode::GetGradeColor(float grade) { return Utility::GetGradeColor(grade); }

void RoadRideMode::OnGradeLineUpdateMine(float distance, float elevation) {
  if (MainUI && MainUI->RouteInfo) MainUI->RouteInfo->UpdateMine(distance, elevation);
}

void RoadRideMode::ShowRecords() {
  ShowRecord(CurrentSegmentRecord(), false);
  ShowRecord(CurrentLapRecord(), true);
}

void RoadRideMode::ShowRecord(const SegmentRecordPtr& record, bool isLap) {
  if (!record || !MainUI || !MainUI->LapRecord) return;
  const float kmh = record->AvgSpeed();
  const std::string time = GetTimeText(record->Duration);
  const std::string speed = Setting->Sport == SportMode::Running ? Utility::GetTimeSpeedWord(kmh) : Format(kmh, "0.0");
  if (isLap)
    MainUI->LapRecord->SetLapRecord(record->ID, GetLapTitle(record), time, speed);
  else
    MainUI->LapRecord->SetSegmentRecord(record->ID, record->Name, time, speed);
}

void RoadRideMode::OnSegmentChange(SegmentRecordPtr ended) {
  ShowRecord(ended, false);
  PlaySound("ride-lap");
}

void RoadRideMode::OnLapEnd(SegmentRecordPtr ended) {
  ShowRecord(ended, true);
  PlaySound("ride-lap");
  if (ended && RemainingDistance() > 0)  // at the finish the result comes, and says it
    VorlixSystem::System->SignalUI->ShowSignal(GetLapTitle(ended) + "  " + GetTimeText(ended->Duration), 4);
}

void RoadRideMode::OnPassStart() {
  StartRecord(RideID(), GetActivity(), true);
  if (MainUI && MainUI->LapRecord) MainUI->LapRecord->Open(IsLoopRoute(), IsHadSegment(), HasCoach());
}

// ---- The end

bool RoadRideMode::IsSaveRecord() {
  auto* service = VorlixDomain::Instance();
  return CurrentDistance() >= ShortestRide || (service && service->Config.IsTest);
}

void RoadRideMode::OnClickExitBtn() {
  PauseRide();
  AskToLeave(CurrentDistance() > ShortestRide);
}

void RoadRideMode::AskToLeave(bool isLong) {
  auto& popup = *VorlixSystem::System->PopupUI;
  std::string question = TextOf("ALERT_MSG_SHORTDISTANCE");
  if (isLong) {
    popup.SetButtonColor_Dangerious(1);
    question = Replace(TextOf("ALERT_MSG_EXIT_RIDING"), "[DISTANCE]", Format(CurrentDistance() / 1000, "0.0"));
  }
  popup.ShowDialog(question, TextOf("BTN_LABEL_CONT"), TextOf(isLong ? "BTN_LABEL_EXIT_REPORT" : "BTN_LABEL_EXIT"),
                   TextScale(), {this, [this, isLong](int button) {
                                   if (button == 0) return ContinueRide();
                                   isOpenResult = isLong;
                                   StopRecord(IsSaveRecord(), !isLong && GetLoopCount() > 0, {});
                                   LeaveScene(false);
                                 }});
  popup.PreferFirst();
}

void RoadRideMode::OnRideEnd() {
  VorlixSystem::System->OpenLightLoading(TextOf("TOAST_MSG_CALC_RESULT"));
  isOpenResult = true;
  m_hasStopped = false;
  StopRecord(true, true, {this, [this](bool, const PersonalActivityResponse&) { ReportWhenStopped(); }});
}

Step RoadRideMode::ReportWhenStopped() {
  while (!m_hasStopped) co_await NextFrame();
  VorlixSystem::System->CloseLightLoading();
  ShowReport(0, 0);
}

void RoadRideMode::ShowReport(int coins, int bonus) {
  const std::string result = TextOf("BTN_LABEL_OK_REPORT");
  const bool isOnce = IsOnlyOnce();
  VorlixSystem::System->PopupUI->SetFinishGameMessage(
      TextOf("ALERT_MSG_FINISHED_ROUTE"), isOnce ? result : TextOf("BTN_LABEL_RERIDE"), isOnce ? "" : result,
      GetNowTimeText(), coins, bonus, Utility::GetTimeOffsetText(), TextScale(),
      {this, [this, isOnce](int button) { isOnce || button == 1 ? LeaveScene(false) : Restart(); }});
}

void RoadRideMode::OnExitScene() {
  PlayMusic("home-bgm");
  // The mode ends with its scene; the lobby outlives both.
  auto* system = VorlixSystem::System.Get();
  const auto self = std::static_pointer_cast<RoadRideMode>(shared_from_this());
  system->ChangeScene(Location::Lobby, false, {system, [self, system] {
                                                 if (MemberInfo::IsSetMyInfo()) return self->OnBackInLobby();
                                                 system->CloseLoading();  // signed out on the way
                                               }});
}

void RoadRideMode::OnBackInLobby() {
  const auto next = RideKind::Find(Setting->ControlType)->Next;
  VorlixSystem::System->ExitMap(next ? Entrance::Of(*next) : Action<>());
}

}  // namespace vorlix
