// What lists tell of a training plan, worked out from its file. The service does it for everybody, the app for itself
// where no service can be reached.
#pragma once
#include <functional>

#include "sport/service/Workouts.h"
#include "sport/workouts/PlanInfo.h"

namespace vorlix {

using LessonsByName = std::function<std::optional<LessonInfo>(const std::string& name)>;

/// A plan's number stands before its file's name: "2_back_in_the_saddle".
int NumberOf(const PlanInfo& plan);
TrainingPlanData SummaryOf(const PlanInfo& plan, const LessonsByName& lessons, int ftp);
/// In their order, without those that are missing. The program is the workout's name.
std::vector<PlanWorkoutDetail> WorkoutsOf(const PlanInfo& plan, const LessonsByName& lessons, int ftp);

}  // namespace vorlix
