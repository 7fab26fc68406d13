// Brings the member's own workouts in step with the service: what was made or changed offline goes there, and then the
// folder holds what the service has.
#pragma once
#include "app/core/VorlixSystem.h"
#include "sport/workouts/LessonFiles.h"

namespace vorlix {

struct LessonSystem : LessonFiles {
  /// File names tell the state: "12" is the service's workout 12, "…noupload…" was made here and is still unknown
  /// there, "12_noupdate" was changed here; others go. A file that was refused stays, unless the service will never
  /// take it (400).
  static Step SyncLesson(Action<> onSuccess, Action<> onFail);

  // For the workouts' pages, and the intensity for rides too.
  static int get_CurrentERGFilter() { return VorlixSystem::CurrentERGFilter; }
  static void set_CurrentERGFilter(int filter) { VorlixSystem::CurrentERGFilter = filter; }
  static float get_CurrentIntensity() { return VorlixSystem::CurrentIntensity; }
  static void set_CurrentIntensity(float intensity) { VorlixSystem::CurrentIntensity = intensity; }
  static void Describe(Description<LessonSystem>& type);
};

}  // namespace vorlix
