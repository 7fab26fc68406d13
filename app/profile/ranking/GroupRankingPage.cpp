#include "app/profile/ranking/GroupRankingPage.h"

#include "app/core/VorlixSystem.h"
#include "app/service/Ask.h"
#include "app/service/VorlixDomain.h"
#include "app/training/WorkoutRide.h"
#include "app/training/plans/PlanLessons.h"
#include "app/ui/pictures/ChartScale.h"
#include "engine/reflect/Json.h"
#include "sport/records/ActivityDataReader.h"

namespace vorlix {

GroupRankingPage& GroupRankingPage::Open(const GroupRideInfo& ride) {
  auto& page = *VorlixSystem::System->DynamicPage("UI_GroupRideHistory").Get<GroupRankingPage>();
  page.m_ranked = {.Ride = ride.UID, .Season = ride.Section, .IsRace = true, .Until = ride.EndTime};
  const std::string title = ride.Title;
  page.Page().SetMainTitle(title.empty() ? TextOf("RIDE_HEAD_GROUPRIDE") : title);
  return page;
}

void GroupRankingPage::OpenGroupRide(const std::string& ride) {
  OpenGroupRideOf(FromJson<ChallengeGroupRideInfo>(ride));
}

void GroupRankingPage::OpenGroupRideOf(const ChallengeGroupRideInfo& ride) {
  auto& page = Open(ride.Info);
  const auto& where = ride.Target;
  page.m_ranked.Route = where.Route;
  page.m_ranked.Start = where.Start, page.m_ranked.End = where.End, page.m_ranked.Laps = where.LoopCount;
  page.m_isRun = ride.Info.Sport == SportMode::Running;
  page.Page().SetRunOrCyplingUI(!page.m_isRun);
  page.Page().SetRouteTitle(LanguageManager::Instance().GetRouteTitle(where.Route));
  page.Page().RemoveFlag();
  page.Page().createFlag(false, false, 0, 0), page.Page().createFlag(true, true, 1, 1);
  page.ShowRoad();
  page.ShowFullRoute();
}

void GroupRankingPage::OpenGroupWorkout(const WorkoutGroupRideInfo& ride) {
  auto& page = Open(ride.Info);
  page.m_isWorkout = true;
  page.Page().SetRunOrCyplingUI(true);
  page.Page().SetRouteTitle(WorkoutRide::TextOfLesson(ride.Workout.Title));
  page.Page().SetWorkout(PlanLessons().Find(ride.Workout).value_or(LessonInfo()));
  page.Load();
}

void GroupRankingPage::OnCreated() {
  RankingDriver::OnCreated();
  Page().InitBtnBackEvent({this, &GroupRankingPage::Close, Action<>()});
  Page().SetOnclickMoreBtnEven({this, &GroupRankingPage::OpenMenu, Action<>()});
}

Step GroupRankingPage::GetAllRanks() {
  if (!m_isWorkout) {
    co_await RankingDriver::GetAllRanks();
  } else {
    constexpr int NotFound = 404;
    AllRankDatas.reset();
    auto list = Ask(VorlixDomain::GetWorkoutRankList, GetWanted());
    co_await list.Sent;
    AllRankDatas = *list.Answer;
    if (list.Sent->Code == NotFound) AllRankDatas.emplace();
  }
  if (!m_isRun || !AllRankDatas || AllRankDatas->Ranks.empty()) co_return;
  auto runs = Ask(VorlixDomain::GetRunningRanks, m_ranked.Ride);  // they know how tall somebody is
  co_await runs.Sent;
  if (!runs) co_return;
  for (auto& run : *runs) m_heights[run.MemberID] = run.Height;
}

// ---- Its riders

RankRow& GroupRankingPage::AddRow(int key) {
  auto& row = Page().AddRiderInfo(key);
  row.SetRank(RankOf(key).Ranking > 0 ? std::to_string(RankOf(key).Ranking) : "-");
  row.SetOnSelectEvent({this, &GroupRankingPage::Choose, key});
  m_withLines.erase(key);
  return row;
}

void GroupRankingPage::SetRankingInfo(RankRow& row, const SegmentRankInfo& rank) {
  RankingDriver::SetRankingInfo(row, rank);
  const auto& ride = rank.Record;
  if (m_isWorkout) {
    // All ride it as long as the others: how hard it was for them ranks them.
    if (!SortRankByMaxPower)
      row.SetResult(Format(Ratio(ride.AvgPower, rank.Weight), "0.00") + (ride.IsValid ? "" : "(DNF)"), false);
    row.SetAvgWKG(Utility::VorlixTotalTimeFormat(int(ride.Duration)));
  }
  if (!m_isRun) return;
  auto& run = static_cast<UI_GroupRideRankObj&>(row);
  const float height = m_heights[ride.MemberID];
  run.SetAvgPace(Utility::GetTimeSpeedWord(ride.AvgSpeed), false);
  run.SetRunAvgSpeed(Format(ride.AvgSpeed, "0.0"), true);
  run.SetHigh(height > 0 ? Format(height, "0") : "", height > 0);
  run.SetAvg_STRIDE_FREQ(ride.AvgCadence > 0 ? Format(ride.AvgCadence, "0") : "–", ride.AvgCadence > 0);
}

void GroupRankingPage::ShowOnStage(const SegmentRankInfo& rank) {
  if (m_isRun)
    Page().SetRunningAvatar(rank.AvatarRace, rank.AvatarGender, rank.AvatarMorph, rank.Appearance, rank.Index,
                            rank.Ranking);
  else
    Page().SetAvatar(rank, rank.Index, rank.Ranking);
}

/// Its lines take a moment.
void GroupRankingPage::Choose(int key) {
  if (m_withLines.contains(key)) {
    Page().SetRankSelect(key);
  } else if (key != Page().GetRankSelect()) {
    Page().SetNoLineRankSelect(key);
    FetchLines(key);
  }
  OnChosen(key);
}

void GroupRankingPage::FetchLines(int key) {
  auto& row = Page().GetRankOBJ(key);
  VorlixDomain::GetActivity(RankOf(key).Record.ActivityID,
                            {&row, [this, &row, key](const PersonalActivityWithInfo& ride) {
                               ShowLines(row, ride);
                               m_withLines.insert(key);
                               if (Page().GetRankSelect() == key) row.ClickRankSelect();
                             }});
}

/// What wasn't measured has no line.
void GroupRankingPage::ShowLines(UI_GroupRideRankObj& row, const PersonalActivityWithInfo& ride) {
  using Row = UI_GroupRideRankObj;
  auto draw = [&row](auto show, auto close, bool isMeasured, const std::vector<Vec2>& line, const ChartScale& scale) {
    isMeasured && !line.empty() ? (row.*show)(scale.Place(line)) : (row.*close)();
  };
  auto whole = [](float value) { return float(RoundToInt(value)); };
  auto data = ActivityDataReader::ConvertToZurovActivityData(ride);

  const ChartScale power(float(data.MinPower), float(data.MaxPower));
  row.SetPowerChartLineMin(whole(power.Low)), row.SetPowerChartLineMid(whole(power.Middle()));
  row.SetPowerChartLineMax(whole(power.High));
  data.DataToVector();
  draw(&Row::SetPowerChartLine, &Row::ClosePowerChartLine, data.MaxPower > 0, data.Powers, power);

  float least = std::min(data.MinSpeed, float(data.MinCadence));
  if (data.MinPulse > 0) least = std::min(least, float(data.MinPulse));
  const ChartScale other(least, std::max({data.MaxSpeed, float(data.MaxCadence), float(data.MaxPulse)}));
  row.SetOtherChartLineMin(whole(other.Low)), row.SetOtherChartLineMid(whole(other.Middle()));
  row.SetOtherChartLineMax(whole(other.High));
  data.CadencePulseSpeedDataToVector();
  draw(&Row::SetCadenceChartLine, &Row::CloseCadenceChartLine, data.MaxCadence > 0, data.Cadences, other);
  draw(&Row::SetSpeedChartLine, &Row::CloseSpeedChartLine, true, data.Speeds, other);
  draw(&Row::SetHeartChartLine, &Row::CloseHeartChartLine, data.MaxPulse > 0, data.Pulses, other);
}

void GroupRankingPage::Describe(Description<GroupRankingPage>& type) {
  using T = GroupRankingPage;
  type.Base<RankingDriver>()
      .Needs<UI_GroupRideHistory>()
      .Offers<&T::OpenGroupRide, &T::OpenGroupRideOf, &T::OpenGroupWorkout>();
}
static const Registered<GroupRankingPage> registered;

}  // namespace vorlix
