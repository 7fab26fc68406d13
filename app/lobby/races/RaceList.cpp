#include "app/lobby/races/RaceList.h"

#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/lobby/carousel/UI_Slider_CompetitionInfo.h"
#include "app/lobby/hall/UI_Lobby.h"
#include "app/profile/ranking/RankingPage.h"
#include "app/service/Ask.h"
#include "app/service/VorlixDomain.h"
#include "app/service/VorlixGaming.h"
#include "app/ui/Entrance.h"
#include "app/world/routes/RoutePictures.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "sport/ride/RideSnapshot.h"

namespace vorlix {

void RaceList::Open(Action<> onBack) {
  auto& list = VorlixSystem::System->DynamicPage("UI_Competition").GetOrAdd<RaceList>();
  list.m_onBack = std::move(onBack);
  list.Page().Enter();
}

void RaceList::OnCreated() {
  auto& page = Page();
  page.InitBtnBack({this, &RaceList::LeaveArena});
  page.InitBtnRefresh({this, &RaceList::GetEventList});
  page.OnEnter_Competition = {this, &RaceList::GetEventList};
  page.OnLeave_Competition = {&page, &UI_Competition::ClearCompetitions};
  page.OnEnter_Ended = {this, &RaceList::OnEnterEnded};
  page.OnLeave_Ended = {&page, &UI_Competition::ClearEndedCompetitions};
}

void RaceList::LeaveArena() {
  Page().Close();
  m_onBack();
}

// ---- Those to come

Step RaceList::GetEventList() {
  auto& system = *VorlixSystem::System;
  system.OpenLightLoading();
  Page().SetNoEventNotice(false, "", TextScale());
  co_await VorlixSystem::Route->UpdateRoutes({}).Outcome();
  auto races = AskForList(VorlixDomain::GetCompetitions);
  co_await races.Sent;
  system.CloseLightLoading();
  Page().ClearCompetitions();
  m_races = races ? *races : std::vector<CompetitionWithAccess>();
  if (m_races.empty())
    Page().SetNoEventNotice(true, TextOf(races ? "INITIAL_ARENA_NO_ROOM" : "ALERT_MSG_INTERNET_UNSTABLE"), TextScale());
  UI_ArenaRoomPage* page = nullptr;
  int place = 0;
  for (auto& race : m_races) {
    if (!page || place == page->RoomUICount()) page = &Page().AddRoomPage(), place = 0;
    Fill(*page->GetRoomUI(place++), race);
  }
}

/// "Starts in 3 h": the largest unit that there's one of.
static std::string StartsIn(double seconds) {
  for (auto [unit, key] : {std::pair{86400, "TIME_UNIT_DAYS"}, {3600, "TIME_UNIT_HR"}, {60, "TIME_UNIT_MIN"}})
    if (const int count = int(seconds) / unit; count >= 1)
      return Replace(TextOf("BTN_LABEL_STARTIN"), "[DATETIME]", std::to_string(count)) + Inflect(TextOf(key), count);
  return TextOf("RACE_STATE_ABOUT_TO_START");
}

/// How long it still takes, as long as somebody looks. Once the others have gone, the next one takes its place.
Step RaceList::FollowTime(UI_ArenaRoom& card, CompetitionWithAccess race) {
  const DateTime start = race.GetStartTime(), join = race.GetJoinTime();
  for (bool isToCome = race.IsStartTimeValid() && VorlixGaming::ServerUTCNow() < start;; co_await Seconds(1)) {
    const DateTime now = VorlixGaming::ServerUTCNow();
    if (isToCome && now >= start) co_return void(GetEventList());
    card.SetEnable(now >= join);
    card.SetStartInTag(isToCome ? StartsIn(start.SecondsSince(now)) : TextOf("RIDE_STATE_GET_READY"), TextScale());
    card.SetDuration(isToCome ? Utility::VorlixFormat(start, true, true) : Utility::VorlixFormat(join));
  }
}

/// The others are still under way, and he finds back to them until it's closed.
Step RaceList::OfferWayBack(UI_ArenaRoom& card, std::shared_ptr<const RideSnapshot> left) {
  const auto race = FromJson<Competition>(left->InitialData);
  card.SetEnable(true);
  card.SetStartInTag(TextOf("BTN_LABEL_CONT_LASTRIDE"), TextScale());
  card.SetDuration(race.IsStartTimeValid() ? Utility::VorlixFormat(race.GetStartTime(), true, true)
                                           : Utility::VorlixFormat(race.GetJoinTime()));
  while (!left->EndTime || VorlixGaming::ServerUTCNow() < *left->EndTime) co_await Seconds(1);
  GetEventList();
}

void RaceList::Fill(UI_ArenaRoom& card, const CompetitionWithAccess& race) {
  auto& texts = LanguageManager::Instance();
  card.Open();
  const auto left = FindLeft(race);
  StartOn(card, left ? OfferWayBack(card, left) : FollowTime(card, race));
  card.SetTitle(texts.GetCompetitionTitle(race.ID), TextScale());
  card.SetSubTitle(texts.GetCompetitionSubtitle(race.ID), TextScale());
  const TexturePtr logo = RoutePictures::GetSponsorLogo(race.Sponsor);
  card.SetSponsorImg(logo != nullptr, logo);
  RoutePictures::ShowEventCover(race.Route, race.CoverURL, {&card, &UI_ArenaRoom::SetCoverTex});
  card.SetEnterBtnEvent({this, &RaceList::EnterRace, std::string(race.ID)});
}

void RaceList::EnterRace(std::string id) {
  Action<> back = [onBack = m_onBack] { Open(onBack); };
  UI_Slider_CompetitionInfo::Show(id, m_races, back);
  VorlixSystem::System->UpdateCoin();  // and the weight, which is asked about at the start
  Page().Close();
}

// ---- Those that are over

/// Those of one day are told apart by their hour.
static std::string WhenItWas(const Competition& race) {
  const DateTime start = race.IsStartTimeValid() ? race.GetStartTime() : race.GetJoinTime(), end = race.GetCloseTime();
  const std::string first = Utility::VorlixFormat(start), last = Utility::VorlixFormat(end);
  return first == last ? Utility::VorlixFormat(start, true, true) : first + " - " + last;
}

Step RaceList::OnEnterEnded() {
  auto& texts = LanguageManager::Instance();
  VorlixSystem::System->OpenLightLoading();
  Page().SetNoEndedNotice(false);
  auto races = AskForList(VorlixDomain::GetEndedCompetitions);
  co_await races.Sent;
  VorlixSystem::System->CloseLightLoading();
  Page().ClearEndedCompetitions();
  Page().SetNoEndedText(TextOf(races ? "INITIAL_ARENA_NO_ENDED" : "ALERT_MSG_INTERNET_UNSTABLE"));
  Page().SetNoEndedNotice(!races || races->empty());
  if (!races) co_return;
  for (auto& race : *races) {
    auto& entry = Page().AddEndedCompetitinoData();
    entry.SetTitle(texts.GetCompetitionTitle(race.ID), TextScale());
    entry.SetSubTitle(texts.GetCompetitionSubtitle(race.ID), TextScale());
    entry.SetIsParticipated(race.IsParticipate);
    entry.SetDuration(WhenItWas(race));
    entry.InitBtnEnterCompetition({this, [race = Competition(race)] { RankingPage::Open().SetComRankingUI(race); }});
    RoutePictures::ShowEventCover(race.Route, race.CoverURL, {&entry, &UI_EndedCampaignData::SetCover});
  }
}

void RaceList::Describe(Description<RaceList>& type) { type.Needs<UI_Competition>(); }
static const Registered<RaceList> registered;

/// Races take place on some servers only.
static bool HasRaces(const std::optional<ServerInfo>& server) {
  return server && (server->ID == 1 || server->ID == 4 || server->ID == 5);
}
static const Entrance entrance(LobbyButton::Race, [] {
  if (!HasRaces(VorlixDomain::Instance()->CurrentServerInfo))
    return VorlixSystem::System->ShowToast("ALERT_MSG_ASIA_SERVER_LIMITED");
  auto& system = *VorlixSystem::System;
  const bool isFromRoutes = system.LobbyUI->Indoor->IsActiveInHierarchy();
  system.Show(Place::Page);
  RaceList::Open(isFromRoutes ? [] { VorlixSystem::System->OnLobbyIndoorClick(); }
                              : [] { VorlixSystem::System->BackToLobby(); });
});

}  // namespace vorlix
