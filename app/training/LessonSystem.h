// Brings the member's own workouts in step with the service: what was made or changed offline goes there, and then the
// folder holds what the service has.
#pragma once
#include "sport/workouts/LessonFiles.h"

namespace vorlix {

struct LessonSystem : LessonFiles {
  /// File names tell the state: "12" is the service's workout 12, "…noupload…" was made here and is still unknown
  /// there, "12_noupdate" was changed here; others go. A file that was refused stays, unless the service will never
  /// take it (400).
  static Step SyncLesson(Action<> onSuccess, Action<> onFail);
  static void Describe(Description<LessonSystem>& type);
};

}  // namespace vorlix
