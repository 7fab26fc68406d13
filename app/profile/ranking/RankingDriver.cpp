/*
 * Runs a ranking page: draws the road, asks the service for the ranks and fills the rows. Load
 * starts SetRankingList, which clears the page, waits for GetAllRanks, shows the answer and then
 * asks again until m_ranked.Until has passed. An answer arrives in AllRankDatas, and ShowRanks
 * copies it to m_ranks, from which the rows are made. Keys count from 1 along that list, and 0
 * means nobody. The order and currentSegmentText go into the request, so they have to be set
 * before Load.
 */
#include "app/profile/ranking/RankingDriver.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/profile/Pictures.h"
#include "app/records/DeviceText.h"
#include "app/service/Ask.h"
#include "app/service/VorlixDomain.h"
#include "app/service/VorlixGaming.h"
#include "app/ui/lists/UI_MenuList.h"
#include "app/ui/lists/UI_Notice.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/values/Text.h"

namespace vorlix {

void RankingDriver::OnCreated() {
  View().InitBtnLiveRankingEvent({this, &RankingDriver::CheckMyRank});
  View().InitOnScrollBottomEvent({this, &RankingDriver::ShowNext});
  View().InitOnScrollTopEvent({this, &RankingDriver::ShowPrevious});
  View().SetOrderMode(RankOrder::Duration);
}

void RankingDriver::Close(const Action<>& onBack) {
  // A list may still be awaited, so the sign of loading is taken away here; onBack runs once the
  // view is closed.
  VorlixSystem::System->CloseLightLoading();
  View().Close();
  onBack();
}

// ---- The road

void RankingDriver::ShowRoad() {
  const auto data = VorlixSystem::Route->GetRoute(m_ranked.Route);
  RankingView::Road road;
  if (const std::string text = data ? data->GetJsonText() : ""; !text.empty()) {
    m_road.LoadJson(text, 0, 0, 0, 0);
    road = m_road;
  }
  View().RemoveSlopeLine();
  if (m_ranked.IsRace) return View().SetComSlopeLine(road, m_ranked.Laps, m_ranked.Start, m_ranked.End);
  View().SetRoad(road);
  View().SetSlopeLine(m_ranked.Start, m_ranked.End, m_ranked.Laps);
  // Races have returned above, and events don't ask either, so the rough slope is just for a plain
  // route.
  if (!road && !m_ranked.IsEvent) AskSlope();
}

/// Where a road isn't here yet, the service tells roughly how it goes up and down.
void RankingDriver::AskSlope() {
  RouteTypeRequest wish;
  wish.ID = m_ranked.Route;
  auto show = [this, route = m_ranked.Route](const std::vector<RoadTypeSegment>& stretches) {
    // The answer may come after another route was opened, and is dropped then.
    if (route != m_ranked.Route || stretches.empty()) return;
    std::vector<Utility::RoadData> points;
    for (auto& stretch : stretches) points.push_back({stretch.Ele, stretch.Distance});
    const auto data = VorlixSystem::Route->GetRoute(route);
    // Points stand at the beginnings of the stretches, so the end needs one more: a last stretch
    // at 9 with a Spacing of 1 puts it at 10. A loop ends at the height of its first stretch,
    // other routes at that of the last.
    const auto& end = data && data->Info.Route.IsLoop ? stretches.front() : stretches.back();
    points.push_back({end.Ele, stretches.back().Distance + stretches.back().Spacing});
    View().ShowSlope(Utility::GenGradeLineData(std::move(points)), 0);
  };
  VorlixDomain::GetRoadPartition(wish, {this, show}, [](int) {});
}

/// Kilometres of all that is ranked; 0 when that isn't known.
float RankingDriver::GetFullDistance() const {
  const auto data = VorlixSystem::Route->GetRoute(m_ranked.Route);
  if (!data) return 0;
  const RouteV2& route = data->Info.Route;
  const bool isPart = m_ranked.IsEvent || m_ranked.IsRace;
  return isPart ? route.GetRideDistance(m_ranked.Start, m_ranked.End, m_ranked.Laps) : route.Distance;
}

/// What a race covers has a name of its own.
std::string RankingDriver::GetFullName() const {
  const auto data = VorlixSystem::Route->GetRoute(m_ranked.Route);
  const int count = data ? data->Info.Route.GetEntrySegmentCount() : 0;
  // A count of 0 also covers a route that isn't found, so data can be used below.
  if (!m_ranked.IsRace || count == 0) return TextOf("RIDE_TYPE_FULLROUTE");
  auto& texts = LanguageManager::Instance();
  // An End below 0 means none is given: a loop then ends where it started, other routes at their
  // last entry. A loop from 2 without an End has the same title twice, so with 3 laps it's named
  // by the laps.
  const int end = m_ranked.End >= 0 ? m_ranked.End : data->Info.Route.IsLoop ? m_ranked.Start : count;
  const std::string from = texts.GetSegmentTitle(m_ranked.Route, m_ranked.Start),
                    to = texts.GetSegmentTitle(m_ranked.Route, end);
  if (from != to) return from + " - " + to;
  return std::to_string(m_ranked.Laps) + Inflect(TextOf("DATA_TEXT_LAP"), m_ranked.Laps);
}

void RankingDriver::ShowRouteInfo(const std::string& name, float km) {
  const std::string length = km > 0 ? ", " + Format(km, "0.00") + "km" : "";
  View().SetRouteInfo("(" + name + length + ")", TextScale());
}

void RankingDriver::ShowFullRoute() {
  ShowRouteInfo(GetFullName(), GetFullDistance());
  currentSegmentText = m_ranked.IsEvent || m_ranked.IsRace ? "ExFull" : "Full";
  Load();
}

// ---- The list

SegmentRankListRequest RankingDriver::GetWanted() const {
  SegmentRankListRequest wanted;
  wanted.SegmentID = m_ranked.Ride + "_" + currentSegmentText;
  wanted.Section = m_ranked.Season;
  wanted.Order = SortRankByMaxPower ? RankOrder::MaxPower : RankOrder::Duration;
  return wanted;
}

Step RankingDriver::GetAllRanks() {
  // Emptied before asking, so that an old answer can't pass for a new one. The list on the page
  // stays in m_ranks meanwhile.
  AllRankDatas.reset();
  auto list = AskForList(VorlixDomain::GetRankList, GetWanted());
  co_await list.Sent;
  AllRankDatas = *list.Answer;
}

void RankingDriver::Load() {
  // An earlier run may still be asking every ten seconds, and two of them would fill the same
  // list.
  m_loading.Stop();
  m_loading = SetRankingList();
}

Step RankingDriver::SetRankingList() {
  UI_Notice::Remove(View().GetList());
  View().RemoveAllRank();
  // With MyIndex at 0, finding the member in the first answer counts as his coming, and ShowRanks
  // goes to his row.
  m_ranks.clear(), MyIndex = MyRank = m_onStage = 0;
  VorlixSystem::System->OpenLightLoading();
  co_await GetAllRanks();
  VorlixSystem::System->CloseLightLoading();
  bool isShown = AllRankDatas.has_value();
  isShown ? ShowRanks() : OfferRetry();
  // Others may still be on the road, or back on it after they gave up.
  constexpr float Pause = 10;
  const auto activityOf = [](const SegmentRankInfo& rank) { return rank.Record.ActivityID; };
  while (VorlixGaming::ServerUTCNow() < m_ranked.Until) {
    co_await Seconds(Pause);
    co_await GetAllRanks();
    if (!AllRankDatas) continue;
    // Rides and their order are compared, not their figures: 11, 12 against 12, 11 is a change.
    // The rows stay as they are when nothing moved.
    const bool isSame = std::ranges::equal(AllRankDatas->Ranks, m_ranks, {}, activityOf, activityOf);
    // After a failed first load m_ranks is empty, so an empty answer would look the same. isShown
    // sees to it that ShowRanks still runs and removes the offer to retry.
    if (!std::exchange(isShown, true) || !isSame) ShowRanks();
  }
}

void RankingDriver::OfferRetry() {
  View().SetNoRanking(false);
  View().SetLiveRanking("", TextScale());  // nobody knows
  UI_Notice::OfferRetry(View().GetList(), {this, &RankingDriver::Load});
}

int RankingDriver::GetKeyOf(int member) const {
  const auto isIt = [member](const auto& rank) { return rank.Record.MemberID == member; };
  const auto rank = std::ranges::find_if(m_ranks, isIt);
  return rank == m_ranks.end() ? 0 : int(rank - m_ranks.begin()) + 1;
}

bool RankingDriver::GetMyIndexAndMyRank() {
  // The key is a position in the list, while Ranking is the place the service gives, 0 for none.
  // True is returned just when the member appears: from 0 to 7 it's true, from 7 to 5 false.
  const int before = std::exchange(MyIndex, GetKeyOf(MemberInfo::ID()));
  MyRank = MyIndex > 0 ? RankOf(MyIndex).Ranking : 0;
  return before == 0 && MyIndex > 0;
}

void RankingDriver::ShowRanks() {
  auto& view = View();
  UI_Notice::Remove(view.GetList());
  // m_onStage is a key of the old list, so the member is looked up before m_ranks is replaced.
  const int chosen = m_onStage > 0 ? RankOf(m_onStage).Record.MemberID : 0;
  m_ranks = AllRankDatas->Ranks;
  const bool hasCome = GetMyIndexAndMyRank();
  int last = 0;  // whoever didn't finish stands at the end, without a place
  // With 12 rows, 2 of them without a place, last becomes 10.
  for (auto& rank : m_ranks) last = std::max(last, rank.Ranking);
  view.SetLiveRanking(MyRank == 0 ? TextOf("ROUTE_LEADERBOARD_NOT_FINISHED")
                                  : fmt::format("{} <size=42><color=#05ebfa>{}</color></size> / {}",
                                                TextOf("RIDE_HEAD_YOURLIVERANKING"), MyRank, last),
                      TextScale());
  view.SetNoRanking(m_ranks.empty());
  view.RemoveAllRank();
  // While others come in, the one whom the member looks at stays chosen, in whatever place he is by now.
  m_onStage = 0;
  // A member who has just come in is shown before the one who was chosen. If nobody was chosen, or
  // he's gone from the list, 0 becomes 1 and the first row is taken.
  if (!m_ranks.empty()) ShowRank(std::max(hasCome ? MyIndex : GetKeyOf(chosen), 1));
}

void RankingDriver::AddRank(int key) {
  SetRankingInfo(AddRow(key), RankOf(key));
  if (key == m_onStage) Choose(key);
}

constexpr int Page = 20;  // rows that come when the list is pulled

void RankingDriver::ShowNext() {
  const int first = View().CurrentMaxIndex() + 1, last = std::min(first + Page - 1, int(m_ranks.size()));
  for (int key = first; key <= last; ++key) AddRank(key);
}
void RankingDriver::ShowPrevious() {
  // Rows are added away from those already there: when the first one is 41, the new ones run from
  // 40 down to 22.
  const int last = View().CurrentMinIndex() - 1, first = std::max(last - Page + 2, 1);
  for (int key = last; key >= first; --key) AddRank(key);
}

void RankingDriver::ShowRank(int key) {
  if (!View().IsExistRank(key)) {
    View().RemoveAllRank();
    // The row gets neighbours on both sides, up to 40 in all: key 50 of 100 brings 30 to 69, key 5
    // brings 1 to 40.
    const int first = std::max(key - Page, 1), last = std::min(first + 2 * Page - 1, int(m_ranks.size()));
    for (int near = first; near <= last; ++near) AddRank(near);
  }
  Choose(key);
  View().MoveToRank(key, {});
}

void RankingDriver::CheckMyRank() {
  if (MyIndex > 0) ShowRank(MyIndex);
}

void RankingDriver::OnChosen(int key) {
  // Choosing the same key again changes nothing. ShowRanks sets m_onStage to 0 for this reason: in
  // a new list the same key may be another rider, and the stage has to follow.
  if (std::exchange(m_onStage, key) == key) return;
  ShowOnStage(RankOf(key));
  View().SetStageName(RankOf(key).DisplayName);
}

void RankingDriver::SetRankingInfo(RankRow& row, const SegmentRankInfo& rank) {
  const auto& ride = rank.Record;
  Sprite flag = FlagOf(rank.Country);
  row.SetFlagActive(bool(flag));
  row.SetFlag(std::move(flag));
  row.SetDisplayName(rank.DisplayName);
  row.IsFriend(MemberInfo::IsFriend(ride.MemberID));
  // By time, whoever didn't finish gets his distance instead: 15300 metres read 15.3km(DNF). By
  // power the value stays and just the mark is added.
  if (SortRankByMaxPower)
    row.SetMaxPowerResult(Format(ride.MaxPower, "0.0"), ride.IsValid);
  else if (ride.IsValid)
    row.SetResult(Utility::VorlixResultFormat(ride.Duration, 25), false);
  else
    row.SetResult(Format(ride.Distance / 1000, "0.0"), true);
  // Nobody rides without a pulse: then it wasn't measured, and has no unit either.
  auto measured = [&row](auto set, float value) { (row.*set)(value > 0 ? Format(value, "0") : "–", value > 0); };
  const float perKilogram = Ratio(ride.AvgPower, rank.Weight);
  row.SetAvgWKG(perKilogram > 0 ? Format(perKilogram, "0.00") : "–");
  measured(&RankRow::SetAvgPower, ride.AvgPower);
  row.SetAvgSpeed(Format(ride.AvgSpeed, "0.0"), true);
  row.SetWeight(int(MemberInfo::Profile().DisplayUnit), rank.Weight);
  measured(&RankRow::SetAvgCadence, ride.AvgCadence);
  measured(&RankRow::SetAvgHR, ride.AvgHeartrate);
  measured(&RankRow::SetWork, ride.Work);
  row.SetEffort(std::to_string(ride.Effort));
  row.SetDate(Utility::VorlixFormat(ride.StartTime));
  row.SetDevice(GetDeviceText(rank.DeviceModel, rank.ControlBrand, rank.ControlModel), TextScale());
}

// ---- Another order

void RankingDriver::OpenMenu(Action<> onOthers) {
  // The titles stand in the order of RankOrder, as the index is cast to it and SortRankByMaxPower
  // serves as the chosen index. The third title is there only with onOthers, so index 2 can't come
  // without it.
  std::vector titles = {TextOf(View().GetKeyOf(RankOrder::Duration)), TextOf(View().GetKeyOf(RankOrder::MaxPower))};
  if (onOthers) titles.push_back(TextOf("BTN_LABEL_VIEW_OTHER_RANK"));
  auto& menu = *VorlixSystem::System->MenuListUI;
  menu.ShowList(titles, TextScale(), SortRankByMaxPower, {this, [this, &menu, onOthers](int index) {
                                                            menu.CloseList();
                                                            index == 2 ? onOthers() : OnOrder(RankOrder(index));
                                                          }});
}

void RankingDriver::OnOrder(RankOrder order) {
  const bool isByPower = order == RankOrder::MaxPower;
  // The same order again asks for nothing. Another one needs a new list, as the service does the
  // sorting.
  if (std::exchange(SortRankByMaxPower, isByPower) == isByPower) return;
  View().SetOrderMode(order);
  Load();
}

void RankingDriver::Describe(Description<RankingDriver>& type) { type.Offers<&RankingDriver::CheckMyRank>(); }

}  // namespace vorlix
