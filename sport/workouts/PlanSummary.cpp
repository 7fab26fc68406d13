#include "sport/workouts/PlanSummary.h"

#include "engine/base/values/Numbers.h"

namespace vorlix {

int NumberOf(const PlanInfo& plan) {
  return int(ParseInteger(plan.DataName.substr(0, plan.DataName.find('_'))).value_or(0));
}

/// Shares of easy, firm and hard riding, in percent: "72,18,10".
static std::string ZonesOf(const std::map<int, float>& seconds) {
  float easy = 0, firm = 0, hard = 0;
  for (auto& [zone, time] : seconds) (zone <= 2 ? easy : zone <= 4 ? firm : hard) += time;
  const float whole = easy + firm + hard;
  if (whole <= 0) return "0,0,0";
  const int share = int(std::lround(easy / whole * 100)), second = int(std::lround(firm / whole * 100));
  return fmt::format("{},{},{}", share, second, std::max(0, 100 - share - second));
}

TrainingPlanData SummaryOf(const PlanInfo& plan, const LessonsByName& lessons, int ftp) {
  TrainingPlanData summary;
  summary.ID = NumberOf(plan);
  summary.PlanType = "OFFICIAL";
  summary.State = 1;
  summary.Title = plan.Name, summary.Subtitle = "", summary.Desc = plan.Description;
  summary.Week = plan.LengthInWeeks;
  std::map<int, float> zones;
  for (const PlanInfo::Day& day : plan.Workouts)
    if (const auto lesson = lessons(day.Workout)) {
      summary.TSS += lesson->GetStress(ftp), summary.Duration += lesson->Duration, ++summary.WorkoutCount;
      for (auto& [zone, time] : lesson->GetZoneTime()) zones[zone] += time;
    }
  summary.Zone = ZonesOf(zones);
  return summary;
}

std::vector<PlanWorkoutDetail> WorkoutsOf(const PlanInfo& plan, const LessonsByName& lessons, int ftp) {
  std::vector<PlanWorkoutDetail> workouts;
  int day = 1;
  for (const PlanInfo::Day& planned : plan.Workouts) {
    if (const auto lesson = lessons(planned.Workout)) {
      PlanWorkoutDetail workout;
      workout.Plan = NumberOf(plan);
      workout.ID = workout.Plan * 1000 + int(workouts.size()) + 1;
      workout.Index = day;
      workout.Type = "OFFICIAL";
      workout.Title = lesson->Name, workout.Description = lesson->Description;
      workout.Duration = lesson->Duration, workout.Stress = lesson->GetStress(ftp);
      workout.WorkoutURL = planned.Workout;
      workouts.push_back(std::move(workout));
    }
    day += 1 + planned.RestDays;
  }
  return workouts;
}

}  // namespace vorlix
