#include "app/lobby/carousel/UI_Slider_RouteInfo.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/lobby/carousel/Page_Entrance.h"
#include "app/profile/Units.h"
#include "app/profile/ranking/RankingPage.h"
#include "app/ride/RideStart.h"
#include "app/service/Ask.h"
#include "app/service/VorlixDomain.h"
#include "app/training/hub/UI_MyPlans.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/pictures/ElevationPicture.h"
#include "app/world/routes/RoutePictures.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

constexpr float LIGHT_RIDER = 45;  // kg: below that trainers and speeds are off

// ---- The pages

void UI_Slider_RouteInfo::Show(const std::string& routeKey, const std::vector<std::string>& routeKeys) {
  Log::Info("Route Click {}", routeKey);
  auto& page = *VorlixSystem::System->DynamicPage("UI_Slider_RouteInfo").Get<UI_Slider_RouteInfo>();
  page.CreateSlider(int(std::ranges::find(routeKeys, routeKey) - routeKeys.begin()), routeKeys, {});
  page.SetBackEvent({&page, &UI_Slider_RouteInfo::Close});
}

void UI_Slider_RouteInfo::Init(float width, float height) {
  RouteCarousel::Init(width, height);
  for (size_t mode = 0; mode < std::size(btn_StartItems); ++mode)
    btn_StartItems[mode]->Clicked.Add({this, &UI_Slider_RouteInfo::Start, routeStartMode(mode)});
  for (auto* button : {&btn_EnterMode_Close, &btn_EnterMode_Route, &btn_EnterMode_Event})
    (*button)->Clicked.Add({this, &UI_Slider_RouteInfo::CloseChoice});
  btn_EnterMode_Route->Clicked.Add({this, [this] { ChallengeEvent(m_routeInfo); }});
  btn_EnterMode_Event->Clicked.Add(
      {this, [this] {
         AskForSport(SportMode::Cycling, {this, &UI_Slider_RouteInfo::CampaignEvent, m_routeInfo});
       }});
}

static std::vector<routeStartMode> ReadModes(const std::vector<std::string>& words) {
  std::vector<routeStartMode> modes;
  for (auto& word : words) {
    if (word == "FREERIDE") modes.insert(modes.end(), {routeStartMode::Challenge, routeStartMode::Running});
    for (auto& known : EnumNames<routeStartMode>())
      if (known.name == word) modes.push_back(routeStartMode(known.value));
  }
  return modes;
}

void UI_Slider_RouteInfo::CreateSlider(int startIndex, const std::vector<std::string>& routeKeys, Action<> onComplete) {
  std::vector<routeInfo> infos;
  for (int i = 0; i < int(routeKeys.size()); ++i) {
    const auto data = VorlixSystem::Route->GetRoute(routeKeys[size_t(i)]);
    if (!data) continue;
    const auto& [route, hasEvent, event] = data->Info;
    infos.push_back(hasEvent && event ? GetEventSliderInfo(i, data, *event) : GetRouteSliderInfo(i, data));
    infos.back().StartMode = ReadModes(route.Mode);
  }
  ShowFrom(startIndex, std::move(infos), std::move(onComplete));
}

routeInfo UI_Slider_RouteInfo::GetRouteSliderInfo(int ID, RouteDataPtr routeData) {
  auto& texts = LanguageManager::Instance();
  const RouteV2& route = routeData->Info.Route;
  routeInfo info;
  info.ID = ID, info.RouteInfo = routeData;
  info.Title = texts.GetRouteTitle(route.ID);
  info.SubTitle = texts.GetRouteSubtitle(route.ID);
  info.Description =
      texts.GetRouteDescription(route.ID, route.AvgSlope, route.AvgPositiveSlope, route.ElevationGain, route.Distance);
  info.RouteID = info.RankRideID = route.ID, info.RankWord = "Full";
  info.Sponsor = route.Sponsor;
  return info;
}

routeInfo UI_Slider_RouteInfo::GetEventSliderInfo(int ID, RouteDataPtr routeData, const ScheduledEvent& event) {
  auto& texts = LanguageManager::Instance();
  const RouteV2& route = routeData->Info.Route;
  routeInfo info = GetRouteSliderInfo(ID, routeData);
  info.IsEvent = true, info.SelectEvent = event;
  info.Title = texts.GetEventTitle(event.ID);
  info.SubTitle = texts.GetEventSubtitle(event.ID);
  info.Description =
      texts.GetEventDescription(event.ID, route.AvgSlope, route.AvgPositiveSlope, route.ElevationGain, route.Distance);
  info.RankRideID = event.ID, info.RankWord = "ExFull", info.Section = event.Section;
  info.Sponsor = event.Sponsor;
  info.StartTime = event.StartTime, info.EndTime = event.EndTime;
  info.Status = Utility::VorlixFormat(event.StartTime) + " - " + Utility::VorlixFormat(event.EndTime);
  return info;
}

void UI_Slider_RouteInfo::SetTextScale(Text& title, Text& subtitle, Text& description) {
  for (auto* text : {&title, &subtitle, &description})
    text->SetFontSize(float(ScaledFontSize(text->GetFontSize(), TextScale())));
}

// ---- Ways to ride

void UI_Slider_RouteInfo::SetBtnMode(Page& ui, routeInfo info, std::vector<routeStartMode> modeList) {
  info.StartMode = std::move(modeList);
  SetBtnMode(ui, info);
}

void UI_Slider_RouteInfo::SetBtnDisplayDownload(Page& ui, std::vector<routeStartMode> modeList) {
  m_routeInfo.StartMode = std::move(modeList);
  SetBtnDisplayDownload(ui);
}

void UI_Slider_RouteInfo::ShowStart(bool isOpen, bool isHere) {
  for (size_t i = 0; i < std::size(btn_StartItems); ++i) {
    btn_StartItems[i]->SetActive(std::ranges::count(m_routeInfo.StartMode, routeStartMode(i)) > 0);
    PaintStart(*btn_StartItems[i], isOpen && isHere);
  }
}

void UI_Slider_RouteInfo::Start(routeStartMode mode) {
  const routeInfo& info = m_routeInfo;
  auto route = GetRoute(info);
  const bool isHere = MiddlePage().Fetcher().IsHere();
  if (!route || route->Info.Route.Status != "ON" || !isHere) return OnNotReady(isHere);
  if (mode == routeStartMode::ERG) return ERGEvent(info);
  if (mode == routeStartMode::Running)
    return AskForSport(SportMode::Running, {this, &UI_Slider_RouteInfo::StartRunning, info});
  if (mode == routeStartMode::Challenge && info.IsEvent) return void(CheckRouteRankingInfoAndShowSelection(info));
  ChallengeEvent(info);
}

void UI_Slider_RouteInfo::ChallengeEvent(const routeInfo& info) {
  AskForSport(SportMode::Cycling, {this, &UI_Slider_RouteInfo::CheckWeight, info},
              {this, &UI_Slider_RouteInfo::StartRunning, info});
}

void UI_Slider_RouteInfo::CheckWeight(const routeInfo& info) {
  const auto& me = MemberInfo::Profile();
  if (me.Weight >= LIGHT_RIDER) return StartChallenge(info);
  const std::string weight = SpokenWeight(int(me.DisplayUnit), me.Weight);
  VorlixSystem::System->PopupUI->ShowDialog(Replace(TextOf("ALERT_MSG_WEIGHT45KG_REMINDER"), "[WEIGHT]", weight),
                                            TextOf("BTN_LABEL_CANCEL"), TextOf("BTN_LABEL_RIDENOW"), TextScale(),
                                            {this, [this, info](int button) {
                                               if (button == 1) StartChallenge(info);
                                             }});
}

void UI_Slider_RouteInfo::StartFreeRide(const routeInfo& info, SportMode sport) {
  auto route = GetRoute(info);
  auto setting = route ? MakeRideSetting("FreeRide", *route, m_displayType) : nullptr;
  if (!setting) return OnNotReady(false);
  setting->Sport = sport;
  setting->SegmentStartIndex = 0;
  if (route->Info.Route.GetEntrySegmentCount() > 1) return ChooseEntrance(std::move(setting), *route);
  EnterRide(setting, route->Info.Route);
}

/// The ride is that of the route on which the rider pressed, even if the pages behind have moved on.
void UI_Slider_RouteInfo::ChooseEntrance(std::shared_ptr<RideSetting> setting, const RouteData& route) {
  const std::string text = route.GetJsonText();
  if (text.empty()) return OnNotReady(false);
  ErSmoothRoad road;
  road.LoadJson(text, 0, 0, 0, 0);
  const auto profile = Utility::GenGradeLineData(road, road.GetSegmentPoint(0), road.GetFinishPoint(0, -1, 1));
  auto& system = *VorlixSystem::System;
  auto& page = *system.DynamicPage("Page_Entrance").Get<Page_Entrance>();
  page.SetHillImage(DrawEleTex(profile, 2000, 125, 0, false));
  page.InitBtnBack({&page, &Page_Entrance::Close});
  page.InitBtnItems({this, [this, setting, chosen = route.Info.Route, page = Ref<Page_Entrance>(&page)](int segment) {
                       page->Close();
                       setting->SegmentStartIndex = segment;
                       EnterRide(setting, chosen);
                     }});
  const int count = route.Info.Route.GetEntrySegmentCount();
  for (int i = 0; i < count; ++i) system.SetSectionDataToUI(page, i, route.ID, route.Info.Route, profile);
  for (int i = count; i < Page_Entrance::ITEM_COUNT; ++i) page.SetItemActive(i, false);
  system.SetFinalSectionDataToUI(page, route.Info.Route, profile);
}

void UI_Slider_RouteInfo::ERGEvent(const routeInfo& info) {
  VorlixSystem_MyPlans::EnterMyPlans(info.RouteID, {this, &UI_Slider_RouteInfo::Close});
}

void UI_Slider_RouteInfo::CampaignEvent(const routeInfo& info) {
  auto route = GetRoute(info);
  auto setting = route ? MakeRideSetting("Event", *route, m_displayType) : nullptr;
  if (!setting) return OnNotReady(false);
  const ScheduledEvent& event = info.SelectEvent;
  setting->Title = info.Title;
  setting->RideID = event.ID;
  setting->SegmentStartIndex = event.StartSegment;
  setting->SegmentEndIndex = event.EndSegment;
  setting->TargetLoopCount = event.TotalLap;
  setting->InitialData = ToValue(event);
  EnterRide(setting, route->Info.Route);
}

void UI_Slider_RouteInfo::SetRankingUI(const routeInfo& info, const SectionData& section) {
  auto& page = RankingPage::Open({this, &UI_Slider_RouteInfo::AskForRanking});
  info.IsEvent ? page.SetRankingUI(info.SelectEvent) : page.SetRankingUI(info.RouteID, section.ID);
}

// ---- The route itself or the event on it

/// Its picture is still to be set.
static Image& FillChoice(Object& choice, const std::string& title, const std::string& subtitle) {
  FindChild<Text>(choice, "obj_Info/text_Title")->SetText(title);
  FindChild<Text>(choice, "obj_Info/text_Subtitle")->SetText(subtitle);
  return *FindChild<Image>(choice, "img_bg_mask/img_BG");
}

static std::string PlaceText(const Asked<SegmentRankCheckInfo>& status) {
  if (!status || !status->IsExist || !status->Rank) return TextOf("ROUTE_LEADERBOARD_NOT_FINISHED");
  return fmt::format("{} {}/{}", TextOf("RIDE_HEAD_YOURLIVERANKING"), status->Rank->Ranking, status->Count);
}

Step UI_Slider_RouteInfo::CheckRouteRankingInfoAndShowSelection(routeInfo info) {
  SetDragLock(true);
  VorlixSystem::System->OpenLightLoading();
  auto section = Ask(VorlixDomain::GetCurrentSection);
  co_await section.Sent;
  if (!section) {
    VorlixSystem::System->CloseLightLoading();
    SetDragLock(false);
    VorlixSystem::System->ShowToast("ALERT_MSG_INTERNET_UNSTABLE");
    co_return;
  }
  auto ofRoute = Ask(VorlixDomain::GetRankingStatus, info.RouteID, "Full", section->ID);
  auto ofEvent = Ask(VorlixDomain::GetRankingStatus, info.RankRideID, "ExFull", info.Section);
  auto& texts = LanguageManager::Instance();
  Object &route = btn_EnterMode_Route->GetObject(), &event = btn_EnterMode_Event->GetObject();
  FillChoice(route, texts.GetRouteTitle(info.RouteID), texts.GetRouteSubtitle(info.RouteID))
      .SetSprite(Sprite(VorlixSystem::Resource->GetTexture("img_routebg_" + info.RouteID)));
  auto& cover = FillChoice(event, info.Title, info.SubTitle);
  RoutePictures::ShowEventCover(info.RouteID, info.SelectEvent.CoverURL,
                                {&cover, [&cover](TexturePtr picture) { cover.SetSprite(Sprite(picture)); }});
  co_await ofRoute.Sent;
  co_await ofEvent.Sent;
  FindChild<Text>(route, "text_RankingInfo")->SetText(PlaceText(ofRoute));
  FindChild<Text>(event, "text_RankingInfo")->SetText(PlaceText(ofEvent));
  VorlixSystem::System->CloseLightLoading();
  obj_EnterMode->SetActive(true);
}

void UI_Slider_RouteInfo::CloseChoice() {
  SetDragLock(false);
  obj_EnterMode->SetActive(false);
}

void UI_Slider_RouteInfo::Describe(Description<UI_Slider_RouteInfo>& type) {
  using T = UI_Slider_RouteInfo;
  type.Base<RouteCarousel>()
      .Operation("SetBtnMode", static_cast<void (T::*)(Page&, routeInfo, std::vector<routeStartMode>)>(&T::SetBtnMode))
      .Operation("SetBtnDisplayDownload",
                 static_cast<void (T::*)(Page&, std::vector<routeStartMode>)>(&T::SetBtnDisplayDownload))
      .Offers<&T::CreateSlider, &T::GetRouteSliderInfo, &T::GetEventSliderInfo, &T::SetTextScale, &T::ChallengeEvent,
              &T::StartChallenge, &T::StartRunning, &T::CampaignEvent, &T::ERGEvent,
              &T::CheckRouteRankingInfoAndShowSelection>();
}
static const Registered<UI_Slider_RouteInfo> registered;

}  // namespace vorlix
