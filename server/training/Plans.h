// The service's own workouts. Their numbers follow from their names, so that new ones change none of them.
#pragma once
#include "server/base/Call.h"

namespace vorlix {

/// A `TrainingWorkoutData`, the service's or a member's own one; Null when there's none.
Value WorkoutOf(Call& call, int64_t id);
/// The number of a workout file, or 0.
int64_t WorkoutNumber(const Content& content, const std::string& name);

}  // namespace vorlix
