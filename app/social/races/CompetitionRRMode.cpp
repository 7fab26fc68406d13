#include "app/core/LanguageManager.h"
#include "app/core/MemberInfo.h"
#include "app/service/GlucoseMonitor.h"
#include "app/service/VorlixDomain.h"
#include "app/social/races/CompetitionMode.h"
#include "engine/base/Log.h"
#include "engine/base/Numbers.h"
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
    default:  // a race waits for nobody
      break;
  }
}

// ---- Before the start

void CompetitionRRMode::OnUIReady() {
  GlucoseMonitor::Instance().SetUserData();
  GlucoseMonitor::Instance().StartMonitoring();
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

void CompetitionRRMode::ShowStartIn(const std::string& text, float scale) {
  if (!MainUI || !MainUI->CompetitionInfo) return;
  MainUI->CompetitionInfo->Info->SetStartIn(text, scale);
  MainUI->CompetitionInfo->Info->SetRiders(std::to_string(m_RiderCount));
}

Step CompetitionRRMode::StartTimer() {
  constexpr int LastSeconds = 10;
  constexpr float WordScale = 0.9285714f;
  m_IsWarmup = true;
  while (!m_Competition.IsStartTimeValid()) {
    ShowStartIn(TextOf("RIDE_STATE_GET_READY"), WordScale);
    co_await NextFrame();
  }
  int last = 60;
  for (double left; (left = GetStartTime().SecondsSince(ServerUTCNow())) > 0; co_await NextFrame()) {
    ShowStartIn(GetTimeText(float(std::floor(left))), 1);
    const int second = int(left);
    auto* panel = MainUI ? MainUI->CompetitionInfo.Get() : nullptr;
    if (const int before = std::exchange(last, second); panel && second <= LastSeconds && second != before) {
      Log::Info("播放提示音");
      panel->Info->PlayCountHint(second);
      if (before == second + 1) panel->Info->SetChangeBG();
    }
  }
  Log::Info("暖身時間結束");
  m_IsWarmup = false;
  if (MainUI && MainUI->CompetitionInfo) {
    MainUI->CompetitionInfo->Info->Close();
    if (Setting->UI.LapRecord) MainUI->CompetitionInfo->LapRecord->Open();
  }
  StartMove();
  OnStart();
}

void CompetitionRRMode::OnStart() { StartRecord(RideID(), m_activity, true); }

void CompetitionRRMode::OnGetRoomInfo(const Value& info) {
  CompetitionMode::OnGetRoomInfo(info);
  Guard("Room info error", [&] {
    const std::string race = info["Competition"].ToText();
    if (!race.empty()) m_Competition = FromJson<Competition>(race);
  });
  if (!m_IsCloseTimePause && m_Competition.IsCloseTimeValid() && MainUI && MainUI->CompetitionInfo)
    MainUI->CompetitionInfo->CloseCountDown->Open();
}

// ---- On the road

float CompetitionRRMode::GetDuration() {
  if (!m_Competition.IsStartTimeValid()) return -1;
  const float since = float(ServerUTCNow().SecondsSince(GetStartTime()));
  if (since <= 0) return 0;
  return IsFinish() ? m_PassTime : m_PassTime = since;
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
    MainUI->CompetitionInfo->LapRecord->SetLapRecord(lap->ID, lap->Name, GetTimeText(lap->Duration),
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
      const int64_t hundredths = std::llround(rider.Duration * 100);
      list.SetFinish(i, fmt::format("{:02}:{:02}:{:02}<size=21>.{:02}</size>", hundredths / 360000,
                                    hundredths / 6000 % 60, hundredths / 100 % 60, hundredths % 100));
      continue;
    }
    rider.MemberID == MemberInfo::ID() ? list.SetMine(i) : list.SetDefault(i);
    list.SetWKG(i, Format(Ratio(float(rider.Power), rider.Weight), "0.#"));
    const bool isFar = rider.InterDistance >= 1000;
    list.SetDistance(i, Format(isFar ? rider.InterDistance / 1000 : rider.InterDistance, "0.#"), isFar ? "km" : "m", 1);
  }
}

void CompetitionRRMode::OnExitScene() {
  m_timer.Stop();
  CompetitionMode::OnExitScene();
}

}  // namespace vorlix
