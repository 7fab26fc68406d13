// The ways into a workout ride, and the workouts there are.
#pragma once
#include "sport/ride/RideEnums.h"
#include "sport/workouts/LessonRide.h"

namespace vorlix {

struct WorkoutRide {
  /// Onto that route, else the first one that's made for workouts. One that isn't on this computer is fetched before,
  /// if the rider agrees. The action runs as the ride begins.
  static void Begin(const LessonRideInfo& ride, ControllerType kind = ControllerType::Workout,
                    const std::string& routeId = "", Action<> onBegin = {});
  /// Those that come with the app, by name of their file.
  static std::vector<LessonInfo> GetBuiltIn();
  /// Those of plans that the service had and the app hadn't.
  static std::vector<LessonInfo> GetFetched();
  /// The member's own, as they were last in step with the service.
  static std::vector<LessonInfo> GetOwn();
  /// Names and words of workouts may stand in the language tables, under "ERG_…".
  static std::string TextOfLesson(const std::string& text);
  static void BeginBuiltIn(const std::string& dataName);
  static void Describe(Description<WorkoutRide>& type);
};

}  // namespace vorlix
