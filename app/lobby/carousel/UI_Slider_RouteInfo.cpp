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
#include "engine/base/values/Text.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

constexpr float LIGHT_RIDER = 45;  // kg: below that trainers and speeds are off

// ---- The cards

void UI_Slider_RouteInfo::Init(float width, float height) {
  RouteCarousel::Init(width, height);
  for (size_t mode = 0; mode < std::size(btn_StartItems); ++mode)
    btn_StartItems[mode]->Clicked.Add({this, &UI_Slider_RouteInfo::Start, routeStartMode(mode)});
  btn_EnterMode_Close->Clicked.Add({this, &UI_Slider_RouteInfo::CloseChoice});
  for (auto* button : {&btn_EnterMode_Route, &btn_EnterMode_Event})
    (*button)->Clicked.Add({this, &UI_Slider_RouteInfo::CloseChoice});
  btn_EnterMode_Route->Clicked.Add({this, &UI_Slider_RouteInfo::ChallengeEvent});
  btn_EnterMode_Event->Clicked.Add({this, [this] {
                                      AskForSport(SportMode::Cycling, {this, &UI_Slider_RouteInfo::CampaignEvent});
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

static RideCardPtr MakeCard(const RouteResponse& response) {
  auto& texts = LanguageManager::Instance();
  const RouteV2& route = response.Route;
  auto card = std::make_shared<RouteInfoCard>();
  card->RouteID = route.ID;
  card->StartMode = ReadModes(route.Mode);
  if (response.IsEventInProgress && response.Event) {
    card->SelectEvent = *response.Event;
    const std::string event = response.Event->ID;
    card->Title = texts.GetEventTitle(event);
    card->SubTitle = texts.GetEventSubtitle(event);
    card->Description =
        texts.GetEventDescription(event, route.AvgSlope, route.AvgPositiveSlope, route.ElevationGain, route.Distance);
    card->Sponsor = response.Event->Sponsor;
    card->RankRideID = event, card->RankWord = "ExFull", card->Section = response.Event->Section;
  } else {
    card->Title = texts.GetRouteTitle(route.ID);
    card->SubTitle = texts.GetRouteSubtitle(route.ID);
    card->Description = texts.GetRouteDescription(route.ID, route.AvgSlope, route.AvgPositiveSlope, route.ElevationGain,
                                                  route.Distance);
    card->Sponsor = route.Sponsor;
    card->RankRideID = route.ID, card->RankWord = "Full";
  }
  return card;
}

void UI_Slider_RouteInfo::Show(const std::string& routeKey, const std::vector<std::string>& routeKeys) {
  std::vector<RideCardPtr> cards;
  int start = 0;
  for (auto& key : routeKeys)
    if (auto route = VorlixSystem::Route->GetRoute(key)) {
      if (key == routeKey) start = int(cards.size());
      cards.push_back(MakeCard(route->Info));
    }
  VorlixSystem::System->DynamicPage("UI_Slider_RouteInfo")
      .Get<UI_Slider_RouteInfo>()
      ->SetSlider(start, std::move(cards), {});
}

// ---- Ways to ride

void UI_Slider_RouteInfo::ShowStart(const RideCard&, bool isOpen, bool isHere) {
  auto& modes = Chosen().StartMode;
  for (size_t i = 0; i < std::size(btn_StartItems); ++i) {
    btn_StartItems[i]->SetActive(std::find(modes.begin(), modes.end(), routeStartMode(i)) != modes.end());
    PaintStart(*btn_StartItems[i], isOpen && isHere);
  }
}

void UI_Slider_RouteInfo::Start(routeStartMode mode) {
  auto route = GetRoute();
  const bool isHere = MiddlePage().Fetcher().IsHere();
  if (!route || route->Info.Route.Status != "ON" || !isHere) return OnNotReady(isHere);
  if (mode == routeStartMode::ERG) return ERGEvent();
  if (mode == routeStartMode::Running)
    return AskForSport(SportMode::Running, {this, &UI_Slider_RouteInfo::StartChallenge, SportMode::Running});
  if (mode == routeStartMode::Challenge && Chosen().SelectEvent) return void(CheckRouteRankingInfoAndShowSelection());
  ChallengeEvent();
}

void UI_Slider_RouteInfo::ChallengeEvent() {
  AskForSport(SportMode::Cycling, {this, &UI_Slider_RouteInfo::CheckWeight},
              {this, &UI_Slider_RouteInfo::StartChallenge, SportMode::Running});
}

void UI_Slider_RouteInfo::CheckWeight() {
  Action<> ride{this, &UI_Slider_RouteInfo::StartChallenge, SportMode::Cycling};
  const auto& me = MemberInfo::Profile();
  if (me.Weight >= LIGHT_RIDER) return ride();
  const std::string weight = SpokenWeight(int(me.DisplayUnit), me.Weight);
  VorlixSystem::System->PopupUI->ShowDialog(Replace(TextOf("ALERT_MSG_WEIGHT45KG_REMINDER"), "[WEIGHT]", weight),
                                            TextOf("BTN_LABEL_CANCEL"), TextOf("BTN_LABEL_RIDENOW"), TextScale(),
                                            {this, [ride](int button) {
                                               if (button == 1) ride();
                                             }});
}

void UI_Slider_RouteInfo::StartChallenge(SportMode sport) {
  auto route = GetRoute();
  auto setting = route ? MakeRideSetting("FreeRide", *route, GetDisplay()) : nullptr;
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
  auto& page = *VorlixSystem::System->DynamicPage("Page_Entrance").Get<Page_Entrance>();
  page.Show(DrawEleTex(profile, 2000, 125, 0, false), profile, route.Info.Route);
  page.InitBtnBack({&page, &Page_Entrance::Close});
  page.InitBtnItems({this, [this, setting, chosen = route.Info.Route, page = Ref<Page_Entrance>(&page)](int segment) {
                       page->Close();
                       setting->SegmentStartIndex = segment;
                       EnterRide(setting, chosen);
                     }});
}

void UI_Slider_RouteInfo::ERGEvent() {
  VorlixSystem_MyPlans::EnterMyPlans(Chosen().RouteID, {this, &UI_Slider_RouteInfo::Close});
}

void UI_Slider_RouteInfo::CampaignEvent() {
  auto route = GetRoute();
  auto setting = route ? MakeRideSetting("Event", *route, GetDisplay()) : nullptr;
  if (!setting) return OnNotReady(false);
  const ScheduledEvent& event = *Chosen().SelectEvent;
  setting->Title = Chosen().Title;
  setting->RideID = event.ID;
  setting->SegmentStartIndex = event.StartSegment;
  setting->SegmentEndIndex = event.EndSegment;
  setting->TargetLoopCount = event.TotalLap;
  setting->InitialData = ToValue(event);
  EnterRide(setting, route->Info.Route);
}

void UI_Slider_RouteInfo::OpenRanking(const RideCard& card, int section, Action<> onBack) {
  auto& page = RankingPage::Open(std::move(onBack));
  auto& event = static_cast<const RouteInfoCard&>(card).SelectEvent;
  event ? page.SetRankingUI(*event) : page.SetRankingUI(card.RouteID, section);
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

Step UI_Slider_RouteInfo::CheckRouteRankingInfoAndShowSelection() {
  SetDragLock(true);
  VorlixSystem::System->OpenLightLoading();
  const RideCardPtr kept = CurrentCard();
  auto& card = static_cast<const RouteInfoCard&>(*kept);
  auto section = Ask(VorlixDomain::GetCurrentSection);
  co_await section.Sent;
  if (!section) {
    VorlixSystem::System->CloseLightLoading();
    SetDragLock(false);
    VorlixSystem::System->ShowToast("ALERT_MSG_INTERNET_UNSTABLE");
    co_return;
  }
  auto ofRoute = Ask(VorlixDomain::GetRankingStatus, card.RouteID, "Full", section->ID);
  auto ofEvent = Ask(VorlixDomain::GetRankingStatus, card.RankRideID, "ExFull", card.Section);
  auto& texts = LanguageManager::Instance();
  Object &route = btn_EnterMode_Route->GetObject(), &event = btn_EnterMode_Event->GetObject();
  FillChoice(route, texts.GetRouteTitle(card.RouteID), texts.GetRouteSubtitle(card.RouteID))
      .SetSprite(Sprite(VorlixSystem::Resource->GetTexture("img_routebg_" + card.RouteID)));
  auto& cover = FillChoice(event, card.Title, card.SubTitle);
  RoutePictures::ShowEventCover(card.RouteID, card.SelectEvent->CoverURL,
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

void UI_Slider_RouteInfo::Describe(Description<UI_Slider_RouteInfo>& type) { type.Base<RouteCarousel>(); }
static const Registered<UI_Slider_RouteInfo> registered;

}  // namespace vorlix
