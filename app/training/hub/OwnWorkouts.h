// The workouts that a member made. They're files first, so that nothing is lost without a network; `SyncLesson` takes
// them to the service.
#pragma once
#include "engine/base/Action.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix::OwnWorkouts {

/// The newest first; one that was changed here as it's now.
std::vector<LessonInfo> GetAll();
/// In place of the one with its file's name; without a name it's a new one. The action follows once the service was
/// asked, whatever it said.
void Save(LessonInfo lesson, Action<> onDone);
void Remove(const LessonInfo& lesson, Action<> onDone, Action<> onFailed);

}  // namespace vorlix::OwnWorkouts
