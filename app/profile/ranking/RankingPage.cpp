#include "app/profile/ranking/RankingPage.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/resources/Catalogues.h"
#include "app/core/resources/VorlixResource.h"
#include "app/profile/Pictures.h"
#include "app/records/DeviceText.h"
#include "app/service/Ask.h"
#include "app/service/VorlixDomain.h"
#include "app/service/VorlixGaming.h"
#include "app/training/WorkoutRide.h"
#include "app/training/plans/PlanLessons.h"
#include "app/ui/lists/UI_MenuList.h"
#include "app/ui/pictures/ElevationPicture.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "sport/records/ActivityDataReader.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

RankingPage& RankingPage::Open(Action<> onBack) {
  auto& page = *VorlixSystem::System->DynamicPage("UI_Rank").Get<RankingPage>();
  page.m_onBack = std::move(onBack);
  return page;
}

void RankingPage::OpenGroupRide(const std::string& ride) { OpenGroupRideOf(FromJson<ChallengeGroupRideInfo>(ride)); }

void RankingPage::OpenGroupRideOf(const ChallengeGroupRideInfo& ride) {
  auto& page = *VorlixSystem::System->DynamicPage("UI_GroupRideHistory").Get<RankingPage>();
  const std::string title = ride.Info.Title;
  page.Show({.Route = ride.Target.Route,
             .Ride = ride.Info.UID,
             .Season = ride.Info.Section,
             .Start = ride.Target.Start,
             .End = ride.Target.End,
             .Laps = ride.Target.LoopCount,
             .IsRace = true,
             .GroupTitle = title.empty() ? TextOf("RIDE_HEAD_GROUPRIDE") : title,
             .IsRun = ride.Info.Sport == SportMode::Running,
             .Until = ride.Info.EndTime});
  page.m_following = page.Follow();
}

void RankingPage::OpenGroupWorkout(const WorkoutGroupRideInfo& ride) {
  auto& page = *VorlixSystem::System->DynamicPage("UI_GroupRideHistory").Get<RankingPage>();
  page.m_ranked = {.Ride = ride.Info.UID, .Season = ride.Info.Section, .IsRace = true, .IsWorkout = true};
  page.m_ranked.Until = ride.Info.EndTime;
  page.currentSegmentText = "ExFull";
  auto& view = page.Page();
  view.text_MainTitle.Set(ride.Info.Title);
  view.SetRoute(WorkoutRide::TextOfLesson(ride.Workout.Title), "");
  const auto lesson = PlanLessons().Find(ride.Workout);
  view.SetWorkout(lesson.value_or(LessonInfo()));
  page.Load();
  page.m_following = page.Follow();
}

/// Others may still be on the road, or back on it after they gave up.
Step RankingPage::Follow() {
  constexpr float Pause = 10;
  const auto activityOf = [](const SegmentRankInfo& rank) { return rank.Record.ActivityID; };
  while (VorlixGaming::ServerUTCNow() < m_ranked.Until) {
    co_await Seconds(Pause);
    auto list = m_ranked.IsWorkout ? Ask(VorlixDomain::GetWorkoutRankList, GetWanted())
                                   : Ask(VorlixDomain::GetRankList, GetWanted());
    co_await list.Sent;
    if (list && !std::ranges::equal(list->Ranks, m_ranks, {}, activityOf, activityOf)) OnRanks(*list);
  }
}

void RankingPage::OnCreated() {
  auto& page = Page();
  page.btn_Back->Clicked.Add({this, &RankingPage::Close});
  page.btn_More->Clicked.Add({this, &RankingPage::OnMoreClick});
  page.btn_LiveRanking->Clicked.Add({this, &RankingPage::ShowOwn});
  page.OnFill = {this, &RankingPage::FillRow};
  page.OnSelected = {this, &RankingPage::OnRow};
  page.sectionSelect->OnChallenge = {this, &RankingPage::ListSeasons};
  page.sectionSelect->OnEvent = {this, &RankingPage::ListEvents};
  page.SetOrderMode(RankOrder::Duration);
}

void RankingPage::Close() {
  VorlixSystem::System->CloseLightLoading();
  GetObject().Destroy();
  m_onBack();
}

// ---- What is ranked

void RankingPage::SetRankingUI(const std::string& route, int season) { Show({route, route, season}); }
void RankingPage::SetRankingUI(const ScheduledEvent& event) {
  Show({event.Route, event.ID, event.Section, event.StartSegment, event.EndSegment, event.TotalLap, true, false});
}
void RankingPage::SetComRankingUI(const Competition& race) {
  Show({.Route = race.Route,
        .Ride = race.ID,
        .Season = race.Section,
        .Start = race.StartSegment,
        .End = race.EndSegment,
        .Laps = race.TotalLap,
        .IsRace = true,
        .Until = race.GetCloseTime()});
  m_following = Follow();
}

void RankingPage::Show(Ranked ranked) {
  m_ranked = std::move(ranked);
  auto& texts = LanguageManager::Instance();
  auto& page = Page();
  m_routeTitle = texts.GetRouteTitle(m_ranked.Route);
  page.SetRunning(m_ranked.IsRun);
  if (IsGroupRide()) {
    page.text_MainTitle.Set(m_ranked.GroupTitle);
  } else if (m_ranked.IsRace) {
    page.text_MainTitle.Set(texts.GetCompetitionTitle(m_ranked.Ride));
    m_routeTitle = texts.GetCompetitionSubtitle(m_ranked.Ride) + ", " + m_routeTitle;
  } else {
    page.text_MainTitle.Set(m_ranked.IsEvent ? texts.GetEventTitle(m_ranked.Ride)
                                             : TextOf(fmt::format("RANKING_SPLIT_{}", m_ranked.Season)));
  }
  ShowRoad();
  ShowWhole();
}

static constexpr int SlopeWidth = 1160, SlopeHeight = 160;

/// Where a road isn't here yet, the service tells roughly how it goes up and down.
void RankingPage::AskSlope() {
  RouteTypeRequest wish;
  wish.ID = m_ranked.Route;
  auto show = [this, route = m_ranked.Route](const std::vector<RoadTypeSegment>& stretches) {
    if (route != m_ranked.Route || stretches.empty()) return;
    std::vector<Utility::RoadData> points;
    for (auto& stretch : stretches) points.push_back({stretch.Ele, stretch.Distance});
    const auto data = VorlixSystem::Route->GetRoute(route);
    const auto& end = data && data->Info.Route.IsLoop ? stretches.front() : stretches.back();
    points.push_back({end.Ele, stretches.back().Distance + stretches.back().Spacing});
    Page().SetSlopeLine(DrawEleTex(Utility::GenGradeLineData(std::move(points)), SlopeWidth, SlopeHeight, 0, false));
  };
  VorlixDomain::GetRoadPartition(wish, {this, show}, [](int) {});
}

void RankingPage::ShowRoad() {
  const bool isPart = m_ranked.IsEvent || m_ranked.IsRace;
  const auto data = VorlixSystem::Route->GetRoute(m_ranked.Route);
  m_distance = m_routeKm = data ? data->Info.Route.Distance : 0;
  if (data && isPart) m_distance = data->Info.Route.GetRideDistance(m_ranked.Start, m_ranked.End, m_ranked.Laps);
  TexturePtr picture;
  const std::string text = data ? data->GetJsonText() : "";
  if (!text.empty()) {
    constexpr int LowestOfRace = 80;
    ErSmoothRoad road;
    road.LoadJson(text, 0, 0, 0, 0);
    const int start = road.GetSegmentPoint(m_ranked.Start),
              finish = road.GetFinishPoint(m_ranked.Start, m_ranked.End, m_ranked.Laps);
    picture = DrawEleTex(Utility::GenGradeLineData(road, start, finish), SlopeWidth, SlopeHeight,
                         m_ranked.IsRace ? LowestOfRace : 0, false);
  }
  if (!picture) {
    picture = VorlixSystem::Resource->GetTexture("img-routegrade-defualt");
    if (!isPart) AskSlope();
  }
  Page().SetSlopeLine(std::move(picture));
  ShowFlags(data ? data->Info.Route : RouteV2());
}

void RankingPage::ShowFlags(const RouteV2& route) {
  auto& page = Page();
  page.RemoveFlag();
  m_stretches.clear();
  const auto entries = route.GetEntrySegments();
  const int count = int(entries.size());
  if (m_ranked.IsEvent || m_ranked.IsRace || count < 2) {
    page.AddFlag(0, "");
    page.AddFlag(1, "", m_ranked.IsRace);
    return;
  }
  auto place = [&](int entry) {
    return entry < count ? Ratio(entries[size_t(entry)].FromStartDistance, route.Distance) : 1;
  };
  for (int i = 0; i < count; ++i) {
    const bool isLast = i + 1 == count;
    m_stretches.push_back({i, isLast && route.IsLoop ? 0 : i + 1, place(i), place(i + 1)});
    page.AddStretch(fmt::format("{}_{}", i, i + 1), place(i), place(i + 1), {this, &RankingPage::OnStretch, i});
  }
  for (int i = 0; i < count; ++i) page.AddFlag(place(i), std::to_string(i + 1));
  page.AddFlag(1, "", true);
}

/// What a race covers has a name of its own.
std::string RankingPage::GetWholeName() const {
  const auto data = VorlixSystem::Route->GetRoute(m_ranked.Route);
  const int count = data ? data->Info.Route.GetEntrySegmentCount() : 0;
  if (!m_ranked.IsRace || count == 0) return TextOf("RIDE_TYPE_FULLROUTE");
  auto& texts = LanguageManager::Instance();
  const int end = m_ranked.End >= 0 ? m_ranked.End : data->Info.Route.IsLoop ? m_ranked.Start : count;
  const std::string from = texts.GetSegmentTitle(m_ranked.Route, m_ranked.Start),
                    to = texts.GetSegmentTitle(m_ranked.Route, end);
  if (from != to) return from + " - " + to;
  return std::to_string(m_ranked.Laps) + Inflect(TextOf("DATA_TEXT_LAP"), m_ranked.Laps);
}

static std::string InfoText(const std::string& name, float km) {
  return km > 0 ? fmt::format("({}, {}km)", name, Format(km, "0.00")) : "(" + name + ")";
}

void RankingPage::ShowWhole() {
  m_stretch = -1;
  Page().ShowStretch(0, 1);
  Page().SetRoute(m_routeTitle, InfoText(GetWholeName(), m_distance));
  currentSegmentText = m_ranked.IsEvent || m_ranked.IsRace ? "ExFull" : "Full";
  Load();
}

/// The chosen one again leads back to the whole route.
void RankingPage::OnStretch(int number) {
  if (number == m_stretch) return ShowWhole();
  m_stretch = number;
  const Stretch& stretch = m_stretches.at(size_t(number));
  auto& texts = LanguageManager::Instance();
  Page().ShowStretch(stretch.Start, stretch.End);
  Page().SetRoute(m_routeTitle, InfoText(texts.GetSegmentTitle(m_ranked.Route, stretch.From) + " - " +
                                             texts.GetSegmentTitle(m_ranked.Route, stretch.To),
                                         (stretch.End - stretch.Start) * m_routeKm));
  currentSegmentText = fmt::format("{:02}_{:02}", stretch.From, stretch.To);
  Load();
}

// ---- The list

SegmentRankListRequest RankingPage::GetWanted() const {
  SegmentRankListRequest wanted;
  wanted.SegmentID = m_ranked.Ride + "_" + currentSegmentText;
  wanted.Section = m_ranked.Season;
  wanted.Order = SortRankByMaxPower ? RankOrder::MaxPower : RankOrder::Duration;
  return wanted;
}

void RankingPage::Load() {
  UI_Notice::Remove(Page().GetList());
  Page().RemoveAllRank();
  m_ranks.clear(), m_own = m_onStage = 0;
  VorlixSystem::System->OpenLightLoading();
  const Action<const SegmentRankListInfo&> show{this, &RankingPage::OnRanks};
  const Action<int> onFailed{this, [this](int code) {
                               constexpr int NotFound = 404;
                               if (code == NotFound) return OnRanks({});
                               VorlixSystem::System->CloseLightLoading();
                               Page().SetNoRanking(false);
                               Page().text_LiveRanking.Set("");  // nobody knows
                               UI_Notice::OfferRetry(Page().GetList(), {this, &RankingPage::Load});
                             }};
  if (m_ranked.IsWorkout)
    VorlixDomain::GetWorkoutRankList(GetWanted(), show, onFailed);
  else
    VorlixDomain::GetRankList(GetWanted(), show, {this, [this] { OnRanks({}); }}, onFailed);
}

/// Runners' heights stand in a list of their own.
void RankingPage::OnRanks(const SegmentRankListInfo& list) {
  if (!m_ranked.IsRun || list.Ranks.empty()) return ShowRanks(list);
  VorlixDomain::GetRunningRanks(m_ranked.Ride,
                                {this,
                                 [this, list](const std::vector<RunningRanksInfo>& runs) {
                                   for (auto& run : runs) m_heights[run.MemberID] = run.Height;
                                   ShowRanks(list);
                                 }},
                                {this, [this, list](int) { ShowRanks(list); }});
}

void RankingPage::ShowRanks(const SegmentRankListInfo& list) {
  VorlixSystem::System->CloseLightLoading();
  UI_Notice::Remove(Page().GetList());  // it may have come without being asked for again
  const int chosen = m_onStage > 0 ? m_ranks.at(size_t(m_onStage) - 1).Record.MemberID : 0;
  m_ranks = list.Ranks;
  auto keyOf = [this](int member) {
    const auto isIt = [member](const auto& rank) { return rank.Record.MemberID == member; };
    const auto rank = std::ranges::find_if(m_ranks, isIt);
    return rank == m_ranks.end() ? 0 : int(rank - m_ranks.begin()) + 1;
  };
  const bool wasThere = std::exchange(m_own, keyOf(MemberInfo::ID())) > 0;
  const int ownRanking = m_own > 0 ? m_ranks[size_t(m_own) - 1].Ranking : 0;
  auto& page = Page();
  int last = 0;  // whoever didn't finish stands at the end, without a place
  for (auto& rank : m_ranks) last = std::max(last, rank.Ranking);
  page.text_LiveRanking.Set(ownRanking == 0 ? TextOf("ROUTE_LEADERBOARD_NOT_FINISHED")
                                            : fmt::format("{} <size=42><color=#05ebfa>{}</color></size> / {}",
                                                          TextOf("RIDE_HEAD_YOURLIVERANKING"), ownRanking, last));
  page.SetNoRanking(m_ranks.empty());
  page.SetRankCount(int(m_ranks.size()));
  // While others come in, the one whom the member looks at stays chosen, in whatever place he is by now.
  m_onStage = 0;
  if (!m_ranks.empty()) page.ShowRank(std::max(m_own > 0 && !wasThere ? m_own : keyOf(chosen), 1));
}

void RankingPage::ShowOwn() {
  if (m_own > 0) Page().ShowRank(m_own);
}

void RankingPage::FillRow(UI_obj_Rank& row, int key) {
  const auto& rank = m_ranks.at(size_t(key) - 1);
  row.Show(rank, SortRankByMaxPower, FlagOf(rank.Country));
  if (m_ranked.IsWorkout) row.ShowWorkout(rank, SortRankByMaxPower);
  if (m_ranked.IsRun) row.ShowRun(rank.Record, m_heights[rank.Record.MemberID]);
}

void RankingPage::FetchLines(UI_GroupRideRankObj& row, int64_t activity) {
  auto show = [&row, isRun = m_ranked.IsRun](const PersonalActivityWithInfo& ride) {
    auto data = ActivityDataReader::ConvertToZurovActivityData(ride);
    data.DataToVector();
    UI_GroupRideRankObj::Lines lines{
        .Power = data.Powers, .MinPower = float(data.MinPower), .MaxPower = float(data.MaxPower)};
    data.CadencePulseSpeedDataToVector();
    lines.Cadence = data.Cadences, lines.Speed = data.Speeds, lines.HeartRate = data.Pulses;
    lines.MinOther = std::min(data.MinSpeed, float(data.MinCadence));
    if (data.MinPulse > 0) lines.MinOther = std::min(lines.MinOther, float(data.MinPulse));
    lines.MaxOther = std::max({data.MaxSpeed, float(data.MaxCadence), float(data.MaxPulse)});
    if (data.MaxPower <= 0) lines.Power.clear();
    if (data.MaxCadence <= 0) lines.Cadence.clear();
    if (data.MaxPulse <= 0) lines.HeartRate.clear();
    lines.IsRun = isRun;
    row.ShowLines(lines);
  };
  VorlixDomain::GetActivity(activity, {&row, [this, show](const PersonalActivityWithInfo& ride) {
                                         show(ride);
                                         Page().Rebuild();
                                       }});
}

void RankingPage::OnRow(UI_obj_Rank& row, int key) {
  const auto& rank = m_ranks.at(size_t(key) - 1);
  row.SetDevice(GetDeviceText(rank.DeviceModel, rank.ControlBrand, rank.ControlModel));
  if (auto* withLines = dynamic_cast<UI_GroupRideRankObj*>(&row)) FetchLines(*withLines, rank.Record.ActivityID);
  if (std::exchange(m_onStage, key) == key) return;
  auto& stage = *Page().img_Avatar;
  if (m_ranked.IsRun)
    stage.SetRunnerAvatar(rank.AvatarRace, rank.AvatarGender, rank.AvatarMorph, rank.Appearance, rank.Index,
                          rank.Ranking);
  else
    stage.SetAvatar(rank.AvatarRace, rank.AvatarGender, rank.AvatarMorph, rank.Appearance, rank.Index, rank.Ranking);
  Page().SetStageName(rank.DisplayName);
}

// ---- Another order, another ranking

void RankingPage::OnMoreClick() {
  std::vector titles = {TextOf(Page().GetKeyOf(RankOrder::Duration)), TextOf(Page().GetKeyOf(RankOrder::MaxPower))};
  if (!m_ranked.IsRace) titles.push_back(TextOf("BTN_LABEL_VIEW_OTHER_RANK"));
  VorlixSystem::System->MenuListUI->ShowList(titles, TextScale(), SortRankByMaxPower, {this, &RankingPage::OnMenu});
}

void RankingPage::OnMenu(int index) {
  VorlixSystem::System->MenuListUI->CloseList();
  if (index == 2) return Page().sectionSelect->Open(m_ranked.IsEvent);
  const bool isByPower = index == 1;
  if (isByPower == SortRankByMaxPower) return;
  SortRankByMaxPower = isByPower;
  Page().SetOrderMode(isByPower ? RankOrder::MaxPower : RankOrder::Duration);
  Load();
}

void RankingPage::ListSeasons() {
  Page().sectionSelect->Clear();
  Page().sectionSelect->SetMainTitle(TextOf("RIDE_HEAD_SEASON"));
  VorlixSystem::System->OpenLightLoading();
  VorlixDomain::GetAllRouteSection(m_ranked.Route, {this, &RankingPage::ShowSeasons},
                                   {this, &RankingPage::OnListFailed});
}
void RankingPage::ListEvents() {
  Page().sectionSelect->Clear();
  Page().sectionSelect->SetMainTitle(TextOf("RIDE_HEAD_EVENT"));
  VorlixSystem::System->OpenLightLoading();
  VorlixDomain::GetRouteEvents(m_ranked.Route, {this, &RankingPage::ShowEvents}, {this, [this] { ShowEvents({}); }},
                               {this, &RankingPage::OnListFailed});
}
void RankingPage::OnListFailed(int code) {
  VorlixSystem::System->CloseLightLoading();
  VorlixSystem::System->ShowToast(code == 500 ? "ALERT_MSG_SERVER_UNSTABLE" : "ALERT_MSG_INTERNET_UNSTABLE");
}

void RankingPage::ShowSeasons(const std::vector<SectionRankInfo>& seasons) {
  VorlixSystem::System->CloseLightLoading();
  auto& chooser = *Page().sectionSelect;
  for (auto& season : seasons) {
    auto& entry = chooser.AddSectionObj();
    entry.GetObject().SetName(std::to_string(season.ID));
    entry.SetTitleOnly(TextOf(fmt::format("RANKING_SPLIT_{}", season.ID)));
    entry.SetResult(season.Rank, season.Duration);
    entry.SetSelected(!m_ranked.IsEvent && season.ID == m_ranked.Season);
    entry.SetButtonEvent({this, [this, id = season.ID] {
                            const int kept = id;  // the entry goes with its action
                            Page().sectionSelect->Close();
                            SetRankingUI(std::string(m_ranked.Route), kept);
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
                           Utility::VorlixFormat(event.StartTime) + " - " + Utility::VorlixFormat(event.EndTime));
    if (event.Rank) entry.SetResult(event.Rank->Ranking, event.Rank->Record.Duration);
    entry.SetSelected(m_ranked.IsEvent && event.ID == m_ranked.Ride);
    entry.SetButtonEvent({this, [this, chosen = ScheduledEvent(event)] {
                            const ScheduledEvent kept = chosen;  // the entry goes with its action
                            Page().sectionSelect->Close();
                            SetRankingUI(kept);
                          }});
  }
}

void RankingPage::Describe(Description<RankingPage>& type) {
  type.Needs<UI_Rank>()
      .Offers<&RankingPage::OpenGroupRide, &RankingPage::OpenGroupRideOf, &RankingPage::OpenGroupWorkout>();
}
static const Registered<RankingPage> registered;

}  // namespace vorlix
