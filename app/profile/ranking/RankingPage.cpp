#include "app/profile/ranking/RankingPage.h"

#include "app/core/VorlixSystem.h"
#include "app/service/VorlixDomain.h"
#include "app/world/routes/VorlixRoute.h"

namespace vorlix {

RankingPage& RankingPage::Open(Action<> onBack) {
  auto& page = *VorlixSystem::System->DynamicPage("UI_Rank").Get<RankingPage>();
  page.View().InitBtnBackEvent({&page, &RankingPage::Close, std::move(onBack)});
  return page;
}

void RankingPage::OnCreated() {
  RankingDriver::OnCreated();
  Page().InitBtnMoreEvent({this, &RankingPage::OnMoreClick});
  Page().sectionSelect->InitChallengeBtnEvent({this, &RankingPage::OnClickSelectRank});
  Page().sectionSelect->InitEventBtnEvent({this, &RankingPage::ListEvents});
}

// ---- What is ranked

void RankingPage::SetRankingUI(const std::string& route, int season) {
  Show({route, route, season}, TextOf(fmt::format("RANKING_SPLIT_{}", season)),
       LanguageManager::Instance().GetRouteTitle(route));
}
void RankingPage::SetRankingUI(const ScheduledEvent& event) {
  auto& texts = LanguageManager::Instance();
  Show({event.Route, event.ID, event.Section, event.StartSegment, event.EndSegment, event.TotalLap, true},
       texts.GetEventTitle(event.ID), texts.GetRouteTitle(event.Route));
}
void RankingPage::SetComRankingUI(const Competition& race) {
  auto& texts = LanguageManager::Instance();
  Show({.Route = race.Route,
        .Ride = race.ID,
        .Season = race.Section,
        .Start = race.StartSegment,
        .End = race.EndSegment,
        .Laps = race.TotalLap,
        .IsRace = true,
        .Until = race.GetCloseTime()},
       texts.GetCompetitionTitle(race.ID),
       texts.GetCompetitionSubtitle(race.ID) + ", " + texts.GetRouteTitle(race.Route));
}

void RankingPage::Show(Ranked ranked, const std::string& title, const std::string& routeTitle) {
  m_ranked = std::move(ranked);
  Page().SetMainTitle(title, TextScale());
  Page().SetRouteTitle(routeTitle, TextScale());
  const auto data = VorlixSystem::Route->GetRoute(m_ranked.Route);
  ShowRoad();
  ShowFlags(data ? data->Info.Route : RouteV2());
  Page().InitSelectFullRouteEvent({this, &RankingPage::ShowFullRoute});
  ShowFullRoute();
}

void RankingPage::ShowFlags(const RouteV2& route) {
  Page().RemoveFlag();
  const auto entries = route.GetEntrySegments();
  const int count = int(entries.size());
  if (m_ranked.IsRace) return Page().createFlag(false, false, 0, 0), Page().createFlag(true, true, 1, 1);
  if (m_ranked.IsEvent || count < 2) return Page().AddFlag(false, false, 0, 1, 0, 1, {});
  for (int i = 0; i < count; ++i) {
    const bool isLast = i + 1 == count;
    const float start = entries[size_t(i)].FromStartDistance,
                end = isLast ? route.Distance : entries[size_t(i) + 1].FromStartDistance;
    const int to = isLast && route.IsLoop ? 0 : i + 1;
    Page().AddFlag(isLast, true, i, to, Ratio(start, route.Distance), Ratio(end, route.Distance),
                   {this, &RankingPage::ShowStretch, i, to, end - start});
  }
}

void RankingPage::ShowStretch(int from, int to, float km) {
  auto& texts = LanguageManager::Instance();
  ShowRouteInfo(texts.GetSegmentTitle(m_ranked.Route, from) + " - " + texts.GetSegmentTitle(m_ranked.Route, to), km);
  currentSegmentText = fmt::format("{:02}_{:02}", from, to);
  Load();
}

// ---- Its riders

RankRow& RankingPage::AddRow(int key) {
  auto& row = Page().AddRank(key);
  row.SetRanking(RankOf(key).Ranking > 0 ? std::to_string(RankOf(key).Ranking) : "-");
  row.SetOnSelectEvent({this, &RankingPage::OnChosen, key});
  return row;
}

void RankingPage::ShowOnStage(const SegmentRankInfo& rank) {
  Page().SetAvatar(rank.AvatarRace, rank.AvatarGender, rank.AvatarMorph, rank.Appearance, rank.Index, rank.Ranking);
}

// ---- Another ranking

void RankingPage::OnMoreClick() { OpenMenu(m_ranked.IsRace ? Action<>() : Action<>(this, &RankingPage::OpenChooser)); }

void RankingPage::OpenChooser() {
  auto& chooser = *Page().sectionSelect;
  chooser.Open();
  m_ranked.IsEvent ? chooser.ActiveEvent() : chooser.ActiveChallenge();
}

void RankingPage::OnClickSelectRank() {
  Page().sectionSelect->Clear();
  Page().sectionSelect->SetMainTitle(TextOf("RIDE_HEAD_SEASON"), TextScale());
  VorlixSystem::System->OpenLightLoading();
  VorlixDomain::GetAllRouteSection(m_ranked.Route, {this, &RankingPage::ShowSeasons},
                                   {this, &RankingPage::OnListFailed});
}
void RankingPage::ListEvents() {
  Page().sectionSelect->Clear();
  Page().sectionSelect->SetMainTitle(TextOf("RIDE_HEAD_EVENT"), TextScale());
  VorlixSystem::System->OpenLightLoading();
  VorlixDomain::GetRouteEvents(m_ranked.Route, {this, &RankingPage::ShowEvents}, {this, [this] { ShowEvents({}); }},
                               {this, &RankingPage::OnListFailed});
}
void RankingPage::OnListFailed(int code) {
  VorlixSystem::System->CloseLightLoading();
  VorlixSystem::System->ShowToast(code == 500 ? "ALERT_MSG_SERVER_UNSTABLE" : "ALERT_MSG_INTERNET_UNSTABLE");
}

/// Nothing for a place that the member doesn't have.
static void ShowPlace(UI_obj_SectionSelect& entry, int rank, float seconds) {
  if (rank <= 0) return;
  entry.SetRank(std::to_string(rank));
  entry.SetResult(Utility::VorlixTotalTimeFormat(RoundToInt(seconds)));
}

void RankingPage::ShowSeasons(const std::vector<SectionRankInfo>& seasons) {
  VorlixSystem::System->CloseLightLoading();
  auto& chooser = *Page().sectionSelect;
  for (auto& season : seasons) {
    auto& entry = chooser.AddSectionObj();
    entry.GetObject().SetName(std::to_string(season.ID));
    entry.SetTitleOnly(TextOf(fmt::format("RANKING_SPLIT_{}", season.ID)), TextScale());
    entry.SetSelected(!m_ranked.IsEvent && season.ID == m_ranked.Season);
    ShowPlace(entry, season.Rank, season.Duration);
    entry.SetButtonEvent({this, [this, &chooser, id = season.ID] {
                            chooser.Clear(), chooser.Close();
                            SetRankingUI(std::string(m_ranked.Route), id);
                          }});
  }
}

void RankingPage::ShowEvents(const std::vector<ScheduledEventRank>& events) {
  VorlixSystem::System->CloseLightLoading();
  auto& chooser = *Page().sectionSelect;
  if (events.empty()) chooser.SayNone("RANKING_MSG_NO_EVENT");
  for (auto& event : events) {
    auto& entry = chooser.AddSectionObj();
    entry.SetTitleDuration(LanguageManager::Instance().GetEventTitle(event.ID),
                           Utility::VorlixFormat(event.StartTime) + " - " + Utility::VorlixFormat(event.EndTime),
                           TextScale());
    entry.SetSelected(m_ranked.IsEvent && event.ID == m_ranked.Ride);
    if (event.Rank) ShowPlace(entry, event.Rank->Ranking, event.Rank->Record.Duration);
    entry.SetButtonEvent({this, [this, &chooser, chosen = ScheduledEvent(event)] {
                            chooser.Clear(), chooser.Close();
                            SetRankingUI(chosen);
                          }});
  }
}

void RankingPage::Describe(Description<RankingPage>& type) {
  using T = RankingPage;
  type.Base<RankingDriver>()
      .Needs<UI_Rank>()
      .Operation("SetRankingUI", static_cast<void (T::*)(const std::string&, int)>(&T::SetRankingUI))
      .Operation("SetRankingUI", static_cast<void (T::*)(const ScheduledEvent&)>(&T::SetRankingUI))
      .Offers<&T::Open, &T::SetComRankingUI>();
}
static const Registered<RankingPage> registered;

}  // namespace vorlix
