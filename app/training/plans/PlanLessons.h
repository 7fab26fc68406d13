// The workouts that plans are made of.
#pragma once
#include "engine/base/Action.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

/// Those that are here, by the service's address of their file.
class PlanLessons {
 public:
  PlanLessons();
  /// Brings those of a plan that aren't here yet. The action hears when there's a new one.
  static Step Fetch(std::vector<PlanWorkoutDetail> workouts, Action<> onNew);
  std::optional<LessonInfo> Find(const std::string& address) const;
  /// What members made comes with what the service tells.
  std::optional<LessonInfo> Find(const TrainingWorkoutData& workout) const;

 private:
  std::vector<LessonInfo> m_lessons;
};

}  // namespace vorlix
