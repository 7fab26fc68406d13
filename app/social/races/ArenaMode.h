// Riding for a place in a ranking, at an event or in a race: at the finish the ride is sent, and the answer says how it
// went.
#pragma once
#include "app/ride/modes/RoadRideMode.h"

namespace vorlix {

class ArenaMode : public RoadRideMode {
 public:
  using RoadRideMode::RoadRideMode;

  void OnDrawGradeLine(const ErSmoothRoad& road, const RideSetting& setting, float gradeScale) override;
  void OnRideEnd() override;
  void OnBackInLobby() override;

 protected:
  struct Arena {
    std::string Title, Route, CoverURL;
  };
  virtual Arena GetArena() const = 0;
  virtual void ShowRanking() = 0;
  /// Among those who ride together, as the room knows it.
  virtual int GetPlace() { return 0; }

  bool m_isBackToRanking = false;  // where the way out of the ride leads

 private:
  bool m_hasSeenResult = false;
  Step AwaitOthers(bool isSuccess, PersonalActivityResponse answer);
  void OnSaved(bool isSuccess, const PersonalActivityResponse& answer);
  void ShowResult(const SegmentRankStatusInfo& record, const PersonalActivityResponse& answer);
};

}  // namespace vorlix
