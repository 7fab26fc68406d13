// Fills a leaderboard from the service: a season of a route, an event, a race or a group ride, all of it or one of its
// stretches.
#pragma once
#include "app/profile/ranking/UI_Rank.h"
#include "sport/service/GroupRides.h"
#include "sport/service/Routes.h"

namespace vorlix {

class RankingPage : public Component {
 public:
  /// In front of the page that leads here, which is still there when the rider goes back.
  static RankingPage& Open(Action<> onBack = {});
  /// How a group ride went, on a page of its own. Rides of the road have it as JSON.
  static void OpenGroupRideOf(const ChallengeGroupRideInfo& ride);
  static void OpenGroupRide(const std::string& ride);
  static void OpenGroupWorkout(const WorkoutGroupRideInfo& ride);
  void SetRankingUI(const std::string& route, int season);
  void SetRankingUI(const ScheduledEvent& event);
  void SetComRankingUI(const Competition& race);
  void OnCreated() override;
  static void Describe(Description<RankingPage>& type);

 private:
  /// What is ranked.
  struct Ranked {
    std::string Route, Ride;
    int Season = 0, Start = 0, End = -1, Laps = 1;
    bool IsEvent = false, IsRace = false;
    std::string GroupTitle = {};  // of a group ride, which is a race otherwise
    bool IsRun = false, IsWorkout = false;
    DateTime Until = {};  // results may still come
  };
  struct Stretch {
    int From = 0, To = 0;      // entry segments
    float Start = 0, End = 1;  // parts of the route
  };
  UI_Rank& Page() const { return *Get<UI_Rank>(); }
  void Close();
  bool IsGroupRide() const { return !m_ranked.GroupTitle.empty(); }

  void Show(Ranked ranked);
  void ShowRoad();
  void AskSlope();
  void ShowFlags(const RouteV2& route);
  std::string GetWholeName() const;
  void ShowWhole();
  void OnStretch(int number);
  SegmentRankListRequest GetWanted() const;
  void Load();
  void OnRanks(const SegmentRankListInfo& list);
  void ShowRanks(const SegmentRankListInfo& list);
  void ShowOwn();
  void FillRow(UI_obj_Rank& row, int key);
  void OnRow(UI_obj_Rank& row, int key);
  void FetchLines(UI_GroupRideRankObj& row, int64_t activity);
  Step Follow();

  void OnMoreClick();
  void OnMenu(int index);
  void ListSeasons();
  void ListEvents();
  void ShowSeasons(const std::vector<SectionRankInfo>& seasons);
  void ShowEvents(const std::vector<ScheduledEventRank>& events);
  void OnListFailed(int code);

  Ranked m_ranked;
  std::string m_routeTitle, currentSegmentText;
  std::vector<Stretch> m_stretches;
  int m_stretch = -1;    // the chosen one
  float m_distance = 0;  // kilometres of all that is ranked; 0 when that isn't known
  float m_routeKm = 0;
  std::vector<SegmentRankInfo> m_ranks;
  std::map<int, float> m_heights;  // of runners, in cm, by member
  int m_own = 0, m_onStage = 0;    // keys of rows; 0 for none
  bool SortRankByMaxPower = false;
  Action<> m_onBack;
  Step m_following;
};

}  // namespace vorlix
