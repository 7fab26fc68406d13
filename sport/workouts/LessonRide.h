// A workout as it's ridden: what the trainer is asked for from second to second, and what's said on the way.
#pragma once
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

/// One stretch with one kind of target. Stretches follow each other without gaps.
struct WorkoutInputInfo {
  int StartTime = 0, EndTime = 0;      // s of the recording
  bool IsSlope = false;                // free riding on a grade
  float StartInput = 0, EndInput = 0;  // parts of the FTP, or percent of a grade; linear in between
  // A test within it: its best result is told later.
  std::string SpTest_ID;
  int SpTest_StartTime = -1, SpTest_EndTime = -1;
  int TargetCadence = 0, TargetHeartrate = 0;  // below 1: none

  float At(float seconds) const;
  static void Describe(Description<WorkoutInputInfo>& type);
};

struct WorkoutTextInfo {
  int TriggerTime = 0;
  std::string Message;
  static void Describe(Description<WorkoutTextInfo>& type);
};

struct LessonRideInfo {
  int ID = 0;  // the service's
  std::string LessonName;
  int Duration = 0;
  std::vector<IntervalInfo> Intervals;
  std::vector<WorkoutInputInfo> Inputs;
  std::vector<WorkoutTextInfo> Texts;
  bool CanChangeIntensity = true;
  bool CanSetCromRate = false;  // it belongs to a plan, which hears how much of it was ridden
  bool IsFtpTest = false;

  static LessonRideInfo Of(const LessonInfo& lesson);
  static void Describe(Description<LessonRideInfo>& type);
};

}  // namespace vorlix
