// The ways into a workout ride, and the workouts there are.
#pragma once
#include "sport/ride/RideSetting.h"
#include "sport/workouts/LessonRide.h"

namespace vorlix {

struct WorkoutRide {
  /// Onto that route, else the first one that's made for workouts. False when it isn't on this computer: the rider is
  /// told.
  static bool Begin(const LessonRideInfo& ride, ControllerType kind = ControllerType::Workout,
                    const std::string& routeId = "");
  /// Those that come with the app, by name of their file.
  static std::vector<LessonInfo> GetBuiltIn();
  /// The member's own, as they were last in step with the service.
  static std::vector<LessonInfo> GetOwn();
  /// Names and words of workouts may stand in the language tables, under "ERG_…".
  static std::string TextOfLesson(const std::string& text);
  static bool BeginBuiltIn(const std::string& dataName);
  static void Describe(Description<WorkoutRide>& type);
};

}  // namespace vorlix
