// How a group ride went: riders by time with the lines of their rides, runners with their pace, and who trained along
// by how hard it was.
#pragma once
#include <set>

#include "app/profile/ranking/RankingDriver.h"
#include "app/profile/ranking/UI_GroupRideHistory.h"
#include "sport/service/Activities.h"
#include "sport/service/GroupRides.h"

namespace vorlix {

class GroupRankingPage : public RankingDriver {
 public:
  /// Rides of the road have it as JSON.
  static void OpenGroupRide(const std::string& ride);
  static void OpenGroupRideOf(const ChallengeGroupRideInfo& ride);
  static void OpenGroupWorkout(const WorkoutGroupRideInfo& ride);
  void OnCreated() override;
  static void Describe(Description<GroupRankingPage>& type);

 private:
  static GroupRankingPage& Open(const GroupRideInfo& ride);
  RankRow& AddRow(int key) override;
  void Choose(int key) override;
  void ShowOnStage(const SegmentRankInfo& rank) override;
  void SetRankingInfo(RankRow& row, const SegmentRankInfo& rank) override;
  Step GetAllRanks() override;

  UI_GroupRideHistory& Page() const { return *Get<UI_GroupRideHistory>(); }
  void FetchLines(int key);
  void ShowLines(UI_GroupRideRankObj& row, const PersonalActivityWithInfo& ride);

  bool m_isRun = false, m_isWorkout = false;
  std::map<int, float> m_heights;  // of runners, in cm, by member
  std::set<int> m_withLines;       // keys of rows that have theirs
};

}  // namespace vorlix
