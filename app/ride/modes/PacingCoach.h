// Paces a rider against his best time: the service suggests a power for each stretch of the route, and again each time
// he enters the next one.
#pragma once
#include "app/ride/RideModeBase.h"
#include "sport/service/Pacing.h"

namespace vorlix {

class PacingCoach : public StepOwner {
 public:
  bool IsHolding = false;    // the record, otherwise it's to be broken
  float RecordTime = -1;     // s; without one there's no coach
  float StretchSeconds = 0;  // after which he came to this stretch
  bool IsOn() const { return RecordTime > 0; }

  /// Once, when the route's profile is there.
  void Start(RideMainUI& panels, const ErSmoothRoad& road, const std::string& route);
  void ShowPower(int watts);
  /// The rider has come to the next stretch, so many seconds after the start.
  void Enter(int stretch, float seconds);
  /// The first lap is over, after so many seconds. He says whether that's the record, and his advice goes.
  void Finish(float seconds);

 private:
  void ShowPlan(const AiTrainerSuggest& plan);
  /// Asks again, for what's left of the time and the road.
  void Adjust();
  void ShowAdjusted(int stretch, const AiTrainerAdjust& now);
  void ShowRows(int first, const std::vector<float>& powers, const std::vector<float>& speeds,
                const std::vector<float>& times);
  void Focus(int stretch, bool isOn);
  Step Leave(bool isRecord);

  Ref<RideMainUI> m_panels;
  const ErSmoothRoad* m_road = nullptr;
  AiTrainerRequest m_wish;
  AiTrainerSuggest m_plan;
  int m_stretch = 0;
};

}  // namespace vorlix
