#include "app/lobby/carousel/UI_Slider_CompetitionInfo.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/devices/BleManager.h"
#include "app/devices/Readings.h"
#include "app/lobby/carousel/RaceStandings.h"
#include "app/profile/Units.h"
#include "app/profile/ranking/RankingPage.h"
#include "app/records/C_PlayerRecord.h"
#include "app/ride/RideStart.h"
#include "app/service/Ask.h"
#include "app/service/VorlixDomain.h"
#include "app/service/VorlixGaming.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "app/world/routes/RouteStretch.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "sport/ride/RideSnapshot.h"

namespace vorlix {

// ---- The pages

void UI_Slider_CompetitionInfoObj::SetCompetitionInfo(int laps, float km, float scale) {
  m_info->SetActive(km > 0);
  m_line->SetActive(km > 0);
  const std::string distance = TextOf("DATA_HEAD_TDISTANCE") + ": " + Format(km, "0.#") + " km";
  text_CompetitionInfo.Set(laps < 1 ? distance : fmt::format("{}: {}, {}", TextOf("DATA_HEAD_LAP"), laps, distance),
                           scale);
}

void UI_Slider_CompetitionInfo::Show(const std::string& id, const std::vector<CompetitionWithAccess>& races,
                                     Action<> onBack) {
  auto& page = *VorlixSystem::System->DynamicPage("UI_Slider_CompetitionInfo").Get<UI_Slider_CompetitionInfo>();
  page.CreateSlider(int(std::ranges::find(races, id, &CompetitionWithAccess::ID) - races.begin()), races, {});
  page.SetBackEvent({&page, [&page, onBack] {
                       page.Close();
                       onBack();
                     }});
}

void UI_Slider_CompetitionInfo::Init(float width, float height) {
  RouteCarousel::Init(width, height);
  btn_Start->Clicked.Add({this, &UI_Slider_CompetitionInfo::OnStartClick});
}

void UI_Slider_CompetitionInfo::CreateSlider(int startIndex, const std::vector<CompetitionWithAccess>& races,
                                             Action<> onComplete) {
  std::vector<routeInfo> infos;
  for (int i = 0; i < int(races.size()); ++i)
    if (auto data = VorlixSystem::Route->GetRoute(races[size_t(i)].Route))
      infos.push_back(GetCompetitionSliderInfo(i, data, races[size_t(i)]));
  ShowFrom(startIndex, std::move(infos), std::move(onComplete));
}

routeInfo UI_Slider_CompetitionInfo::GetCompetitionSliderInfo(int ID, RouteDataPtr routeData,
                                                              const CompetitionWithAccess& race) {
  auto& texts = LanguageManager::Instance();
  const RouteV2& route = routeData->Info.Route;
  const bool hasStart = race.IsStartTimeValid();
  routeInfo info;
  info.ID = ID, info.RouteInfo = routeData, info.Competition = race;
  info.Title = texts.GetCompetitionTitle(race.ID);
  info.SubTitle = texts.GetCompetitionSubtitle(race.ID);
  info.Description = texts.GetCompetitionDescription(race.ID, route.AvgSlope, route.AvgPositiveSlope,
                                                     route.ElevationGain, route.Distance, float(race.TotalLap));
  info.RouteID = race.Route, info.Sponsor = race.Sponsor;
  info.RankRideID = race.ID, info.RankWord = "ExFull", info.Section = race.Section;
  info.StartTime = hasStart ? race.GetStartTime() : race.GetJoinTime();
  info.Status = hasStart ? Utility::VorlixFormat(info.StartTime) : "等待競賽開始";
  if (hasStart && race.IsCloseTimeValid()) {
    info.EndTime = race.GetCloseTime();
    info.Status += " - " + Utility::VorlixFormat(info.EndTime);
  }
  return info;
}

// ---- What is ridden: from start to finish over all laps

static float DistanceOf(const RouteStretch& stretch) {
  return stretch.IsMeasured ? float(RoundHalfEven(stretch.Figures.Kilometres, 1)) : 0;
}

float UI_Slider_CompetitionInfo::GetFullDistance(const std::string& routeID, int start, int end, int laps) {
  const auto route = VorlixSystem::Route->GetRoute(routeID);
  return route ? DistanceOf(RouteStretch::Of(*route, start, end, laps)) : 0;
}

void UI_Slider_CompetitionInfo::FillMore(const routeInfo& info, Page& ui) {
  const Competition& race = info.Competition;
  const auto route = VorlixSystem::Route->GetRoute(info.RouteID);
  if (!route) return;
  const auto stretch = RouteStretch::Of(*route, race.StartSegment, race.EndSegment, race.TotalLap);
  ShowWay(ui, stretch.Figures);
  if (!stretch.Profile.Datas.empty()) ui.DrawMountainLine(stretch.Profile);
  static_cast<UI_Slider_CompetitionInfoObj&>(ui).SetCompetitionInfo(race.TotalLap, DistanceOf(stretch), TextScale());
}

// ---- When it can be ridden

static bool IsTooLate(const Competition& race) {
  return race.IsJoinLastTimeValid() && VorlixGaming::ServerUTCNow() >= race.GetJoinLastTime();
}

static bool CanGoOnLater(const Competition& race) { return race.Type == "RR" || race.Type == "ITT"; }

std::shared_ptr<const RideSnapshot> FindLeft(const Competition& race) {
  return CanGoOnLater(race) ? VorlixSystem::System->GetUnfinishedRide(race.ID) : nullptr;
}

/// The one that he has left, else the next.
static CompetitionWithAccess GetShown(const CompetitionWithAccess& next) {
  const auto left = FindLeft(next);
  return left ? FromJson<CompetitionWithAccess>(left->InitialData) : next;
}

/// "20:00", and with its day when that isn't today.
static std::string SayWhen(DateTime time, DateTime now) {
  const std::string day = Utility::VorlixFormat(time), hour = Format(ToLocal(time), "HH:mm");
  return day == Utility::VorlixFormat(now) ? hour : day + " " + hour;
}

void UI_Slider_CompetitionInfo::ShowStart(bool, bool isHere) {
  FillMore(m_routeInfo, MiddlePage());  // more is known once the road is here
  auto& race = m_routeInfo.Competition;
  const DateTime opens = race.GetJoinTime(), now = VorlixGaming::ServerUTCNow();
  const bool hasStart = race.IsStartTimeValid();
  std::string caption = TextOf("BTN_LABEL_GORIDE"), start = hasStart ? GetStartText(race.GetStartTime()) : "";
  bool mayStart = false;
  DateTime change;  // of all this
  if (const auto left = FindLeft(race)) {
    caption = TextOf("BTN_LABEL_CONT_LASTRIDE"), start = "";
    mayStart = true;
    change = left->EndTime.value_or(DateTime());
  } else if (now < opens) {
    caption = Replace(TextOf("RACE_OPENS_AT"), "[TIME]", SayWhen(opens, now));
    change = opens;
  } else if (!IsTooLate(race)) {
    mayStart = true;
    if (hasStart) change = race.GetStartTime();
  }
  m_startCaption.Set(caption);
  m_startTime.Set(start);
  PaintStart(*btn_Start, isHere && mayStart);
  if (std::exchange(m_awaited, change) != change && change != DateTime()) AwaitDoors(change);
  auto& standings = GetObject().GetOrAdd<RaceStandings>();
  standings.OnCloseTime = {this, [this, id = std::string(race.ID)](DateTime close) {
                             if (VorlixSystem::System->ShortenUnfinishedRide(id, close)) ShowState();
                           }};
  standings.Follow(GetShown(race), MiddlePage(), {this, [this] { SetRankingUI(m_routeInfo, {}); }});
}

void UI_Slider_CompetitionInfo::SetRankingUI(const routeInfo& info, const SectionData&) {
  RankingPage::Open({this, &UI_Slider_CompetitionInfo::AskForRanking}).SetComRankingUI(GetShown(info.Competition));
}

/// Whoever waits here sees them open, and close at the start.
Step UI_Slider_CompetitionInfo::AwaitDoors(DateTime change) {
  while (m_awaited == change && VorlixGaming::ServerUTCNow() < change) co_await Seconds(0.5f);
  if (m_awaited == change) ShowState();
}

// ---- Who may start

void UI_Slider_CompetitionInfo::OnStartClick() {
  auto& race = m_routeInfo.Competition;
  auto& system = *VorlixSystem::System;
  const DateTime now = VorlixGaming::ServerUTCNow();
  if (!MiddlePage().Fetcher().IsHere()) return OnNotReady(false);
  auto asksToGoOn = [&] {
    auto discard = [this] { C_PlayerRecord::BeginCheckActData(std::to_string(MemberInfo::ID())), ShowState(); };
    return system.CheckReRide({this, &UI_Slider_CompetitionInfo::Close}, {this, discard}, race.ID) &&
           system.PopupUI->IsActive();  // one that's too old is dropped without a question
  };
  if (FindLeft(race)) return void(asksToGoOn());  // the list has only the next one, whose doors may still be closed
  if (now < race.GetJoinTime()) return system.ShowToast("ALERT_MSG_COMP_NOT_START");
  if (IsTooLate(race)) return system.ShowToast("ALERT_MSG_COMP_ENTRY_EXPIRED");
  if (!CanGoOnLater(race) || !asksToGoOn()) CheckEntry(m_routeInfo);
}

Step UI_Slider_CompetitionInfo::CheckEntry(routeInfo info) {
  auto& system = *VorlixSystem::System;
  const Competition& race = info.Competition;
  system.OpenLightLoading();
  auto status = Ask(VorlixDomain::GetRankingStatus, race.ID, "ExFull", race.Section);
  co_await status.Sent;
  system.CloseLightLoading();
  if (!status) {
    system.ShowToast("ALERT_MSG_INTERNET_UNSTABLE");
  } else if (race.Type == "RR" && status->IsExist) {
    system.ShowToast("ALERT_MSG_COMP_FINISHED");
  } else if (!IsVorlixControlOk(race.Control)) {
    system.ShowToast("ALERT_MSG_COMP_TRAINER_REQUIRED");
  } else if (!IsVorlixSpeedOk(race.SpeedInput)) {
    ShowVorlixSpeedError(race.SpeedInput);
  } else {
    const auto& me = MemberInfo::Profile();
    const std::string question =
        Replace(TextOf("ALERT_MSG_COMP_WEIGHT_REMINDER"), "[WEIGHT]", SpokenWeight(int(me.DisplayUnit), me.Weight));
    system.PopupUI->ShowDialog(question, TextOf("BTN_LABEL_BACK"), TextOf("BTN_LABEL_ENTER"), TextScale(),
                               {this, [this, info](int answer) {
                                  if (answer != 1) return;
                                  SetVorlixSpeedOk(info.Competition.SpeedInput);
                                  CompetitionEvent(info);
                                }});
  }
}

static bool IsTestService() { return VorlixDomain::Instance()->AppInfo.Config.IsTest; }

bool UI_Slider_CompetitionInfo::IsVorlixControlOk(bool isNeeded) {
  return !isNeeded || IsTestService() || ReadDevices().HasTrainer;
}

bool UI_Slider_CompetitionInfo::IsVorlixSpeedOk(int speedInput) {
  if (IsTestService()) return true;
  const Readings now = ReadDevices();
  if (speedInput == 0) return now.RidesBy == SpeedMode::Power || now.HasPower;
  if (speedInput == 1) return now.RidesBy == SpeedMode::Cadence || now.HasCadence;
  if (speedInput == 2) return now.RidesBy == SpeedMode::Speed || now.HasSpeed;
  return true;
}

void UI_Slider_CompetitionInfo::SetVorlixSpeedOk(int speedInput) {
  constexpr SpeedMode Modes[] = {SpeedMode::Power, SpeedMode::Cadence, SpeedMode::Speed};
  if (size_t(speedInput) >= std::size(Modes)) return;
  auto& devices = *BleManager::Instance;
  if (speedInput != 0 || devices.GetBleUsePower()) devices.m_SpeedOutputMode = Modes[speedInput];
  devices.IsNotChangeDevice = true;  // until he's in the lobby again
}

void UI_Slider_CompetitionInfo::ShowVorlixSpeedError(int speedInput) {
  constexpr std::string_view Names[] = {"DATA_HEAD_POWER", "DATA_HEAD_CADENCE", "DATA_HEAD_SPEED"};
  const std::string name = size_t(speedInput) < std::size(Names) ? TextOf(Names[speedInput]) : "";
  VorlixSystem::System->SignalUI->ShowSignal(
      Replace(TextOf("ALERT_MSG_VORLIX_SPEED_REQUIRED"), "[VORLIX_SPEED_REQUIRED]", name), 3);
}

void UI_Slider_CompetitionInfo::CompetitionEvent(const routeInfo& info) {
  const CompetitionWithAccess& race = info.Competition;
  auto route = GetRoute(info);
  auto setting = route ? MakeRideSetting("Competition", *route, m_displayType) : nullptr;
  if (!setting) return BleManager::Instance->IsNotChangeDevice = false, OnNotReady(false);
  setting->Title = info.Title;
  setting->RideID = setting->ConnectGamingID = race.ID;
  setting->TargetLoopCount = race.TotalLap;
  setting->SegmentStartIndex = race.StartSegment;
  setting->SegmentEndIndex = race.EndSegment;
  setting->InitialData = ToValue(race);
  if (race.IsCloseTimeValid()) setting->EndTime = race.GetCloseTime();
  GetObject().GetOrAdd<RaceStandings>().Leave();
  EnterRide(setting, route->Info.Route);
  if (race.IsStartTimeValid()) SayStart(race.GetStartTime());
}

void UI_Slider_CompetitionInfoObj::Describe(Description<UI_Slider_CompetitionInfoObj>& type) {
  using T = UI_Slider_CompetitionInfoObj;
  type.Base<UI_Slider_RouteInfoObj>().Offers<&T::SetCompetitionInfo, &T::IsShowResourceBtn>();
}
void UI_Slider_CompetitionInfo::Describe(Description<UI_Slider_CompetitionInfo>& type) {
  using T = UI_Slider_CompetitionInfo;
  type.Base<RouteCarousel>()
      .Operation("CheckRouteResource", static_cast<void (T::*)(Page&, const routeInfo&)>(&T::CheckRouteResource))
      .Offers<&T::CreateSlider, &T::GetCompetitionSliderInfo, &T::GetFullDistance, &T::IsVorlixControlOk,
              &T::IsVorlixSpeedOk, &T::SetVorlixSpeedOk, &T::ShowVorlixSpeedError, &T::CompetitionEvent>();
}
static const Registered<UI_Slider_CompetitionInfoObj, UI_Slider_CompetitionInfo> registered;

}  // namespace vorlix
