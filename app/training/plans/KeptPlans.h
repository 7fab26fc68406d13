// What's needed to follow a plan without a network: all that the service told last, and what it hasn't heard yet.
#pragma once
#include "sport/service/Workouts.h"

namespace vorlix {

struct KeptPlans {
  std::vector<TrainingPlanData> Plans;
  std::vector<PlanWorkoutDetail> Workouts;  // of the plans that were opened
  std::vector<TrainingResult> Results;      // the calendar of the plan that's being followed
  std::vector<UpdatePlanResultRequest> Unsent;

  /// The signed-in member's.
  static KeptPlans Load();
  static void Save(const KeptPlans& plans);
  static void Describe(Description<KeptPlans>& type);
};

}  // namespace vorlix
