#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/hud/RideUI_CompetitionInfo.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RideUI_CompetitionRiderList.h"
#include "app/hud/road/RideUI_SegmentRecord.h"
#include "app/service/VorlixDomain.h"
#include "app/social/races/CompetitionMode.h"
#include "app/social/races/StartCountDown.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Json.h"

namespace vorlix {

void CompetitionRRMode::OnSceneStatusChange(RideStatus status) {
  switch (status) {
    case RideStatus::ResourceReady:
      CheckPlayerOrder();
      break;
    case RideStatus::Ready:
      CreateRider(PlayerConnectionID);
      PlayMusic("Comp-riding-bgm");
      m_timer = StartTimer();
      break;
    case RideStatus::Start:
      StartInputBLE();
      break;
    case RideStatus::Riding:
      ContinueRecord();
      break;
    case RideStatus::Over:
      GetDuration();  // stands still from now on, and not only once the ride is saved
      break;
    default:  // a race waits for nobody
      break;
  }
}

// ---- Before the start

void CompetitionRRMode::OnUIReady() {
  if (!MainUI) return;
  if (auto* panel = MainUI->CompetitionInfo.Get()) {
    panel->Info->Open();
    panel->LapRecord->Close();
    panel->CloseCountDown->Close();
    panel->Info->LoadCountSounds();
  }
  if (MainUI->CompetitionRiderList)
    MainUI->CompetitionRiderList->SetAllFlagActive(VorlixDomain::Instance()->Config.IsShowCountry);
}

Step CompetitionRRMode::StartTimer() {
  m_IsWarmup = true;
  StartCountDown shown;
  while (true) {
    std::optional<double> left;
    if (m_Competition.IsStartTimeValid()) left = GetStartTime().SecondsSince(ServerUTCNow());
    if (left && *left <= 0) break;
    shown.Show(MainUI.Get(), left, m_RiderCount);
    co_await NextFrame();
  }
  Log::Info("暖身時間結束");
  m_IsWarmup = false;
  VorlixSystem::System->PopupUI->Withdraw(TextOf("ALERT_MSG_COMP_EXIT_DURING_WARMUP"));
  if (MainUI && MainUI->CompetitionInfo) {
    MainUI->CompetitionInfo->Info->Close();
    if (Setting->UI.LapRecord) MainUI->CompetitionInfo->LapRecord->Open();
  }
  StartMove();
  OnStart();
  ShowCloseTime();  // the room told it before
}

/// Until the start its place belongs to the other count-down.
void CompetitionRRMode::ShowCloseTime() {
  if (IsStartMove() && !m_IsCloseTimePause && m_Competition.IsCloseTimeValid() && MainUI && MainUI->CompetitionInfo)
    MainUI->CompetitionInfo->CloseCountDown->Open();
}

void CompetitionRRMode::OnStart() { StartRecord(RideID(), GetActivity(), true); }

void CompetitionRRMode::OnGetRoomInfo(const Value& info) {
  CompetitionMode::OnGetRoomInfo(info);
  Guard("Room info error", [&] {
    const std::string race = info["Competition"].ToText();
    if (!race.empty()) m_Competition = FromJson<Competition>(race);
  });
  ShowCloseTime();
}

// ---- On the road

float CompetitionRRMode::GetDuration() {
  if (!m_Competition.IsStartTimeValid()) return -1;
  // In whole milliseconds, as it's recorded: both are cut to the same hundredth.
  const float since = float(ServerUTCNow().UnixMilliseconds() - GetStartTime().UnixMilliseconds()) / 1000;
  if (since <= 0) return 0;
  if (!m_hasPassed) m_PassTime = since;
  m_hasPassed = IsFinish();
  return m_PassTime;
}

void CompetitionRRMode::OnUIUpdate() {
  if (!MainUI) return;
  if (MainUI->TopInfo)
    MainUI->TopInfo->SetTime(IsStartMove() ? GetNowTimeText() : TextOf("RIDE_HEAD_WARMUP"),
                             IsStartMove() ? 1 : TextScale());
  if (MainUI->CompetitionInfo && m_Competition.IsCloseTimeValid())
    MainUI->CompetitionInfo->CloseCountDown->SetTime(
        GetTimeText(float(std::floor(GetCloseTime().SecondsSince(ServerUTCNow())))));
  ShowLap(CurrentLapRecord());
  ShowOutput();
  ShowRoute();
}

void CompetitionRRMode::ShowLap(const SegmentRecordPtr& lap) {
  if (lap && MainUI && MainUI->CompetitionInfo)
    MainUI->CompetitionInfo->LapRecord->SetLapRecord(lap->ID, GetLapTitle(lap), GetTimeText(lap->Duration),
                                                     Format(lap->AvgSpeed(), "0.0"));
}

void CompetitionRRMode::OnLapEnd(SegmentRecordPtr ended) {
  ShowLap(ended);
  PlaySound("ride-lap");
}

void CompetitionRRMode::OnGetAllRiders(const std::vector<RideSyncData>&) {
  if (!MainUI || !MainUI->IsInitialized() || !MainUI->CompetitionRiderList) return;
  auto& list = *MainUI->CompetitionRiderList;
  const auto riders = GetRankRiders();
  for (int i = 0; i < list.GetUITotalCount(); ++i) {
    list.SetListObjActive(i, size_t(i) < riders.size());
    if (size_t(i) >= riders.size()) continue;
    const RideData& rider = riders[size_t(i)];
    list.SetRank(i, std::to_string(rider.Rank));
    list.SetDisplayName(i, rider.DisplayName, rider.MemberID);
    list.SetIsFriend(i, MemberInfo::IsFriend(rider.MemberID));
    list.SetFlag(i, GetCountrySprite(rider.Country));
    if (rider.Finish) {
      list.SetFinish(i, Utility::VorlixResultFormat(rider.Duration, 21));
      continue;
    }
    rider.MemberID == MemberInfo::ID() ? list.SetMine(i) : list.SetDefault(i);
    list.SetWKG(i, Format(Ratio(float(rider.Power), rider.Weight), "0.#"));
    const bool isFar = rider.InterDistance >= 1000;
    list.SetDistance(i, Format(isFar ? rider.InterDistance / 1000 : rider.InterDistance, "0.#"), isFar ? "km" : "m", 1);
  }
}

int CompetitionRRMode::GetPlace() {
  const auto riders = GetRankRiders();
  const auto own = std::ranges::find(riders, MemberInfo::ID(), &RideData::MemberID);
  return own == riders.end() ? 0 : own->Rank;
}

void CompetitionRRMode::OnExitScene() {
  m_timer.Stop();
  CompetitionMode::OnExitScene();
}

}  // namespace vorlix
