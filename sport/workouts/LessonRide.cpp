/*
 * Lays a workout's intervals end to end on one time line. Of walks through them, appends stretches
 * of constant or linear targets and uses the Duration reached so far as the start of the next. At
 * then gives the target for a moment within one stretch.
 */
#include "sport/workouts/LessonRide.h"

#include <algorithm>

namespace vorlix {

constexpr float FlatGrade = 1;  // percent: on a bare trainer that feels like a flat road

float WorkoutInputInfo::At(float seconds) const {
  const float length = float(EndTime - StartTime);
  // Times outside the stretch are held at its ends, and one without length gives EndInput. Halfway
  // from 0.5 to 0.6 it's 0.55.
  const float way = length > 0 ? std::clamp((seconds - float(StartTime)) / length, 0.f, 1.f) : 1;
  return StartInput + way * (EndInput - StartInput);
}

LessonRideInfo LessonRideInfo::Of(const LessonInfo& lesson) {
  LessonRideInfo ride;
  ride.LessonName = lesson.Name;
  ride.Intervals = lesson.Intervals;
  ride.IsFtpTest = std::ranges::count(lesson.Tags, "ftptest") > 0;
  auto add = [&](int seconds, float from, float to, int cadence, int heartRate, bool isSlope = false) {
    // Stretches without time are dropped, so the end of each one kept is the start of the next.
    if (seconds <= 0) return;
    ride.Inputs.push_back({.StartTime = ride.Duration,
                           .EndTime = ride.Duration + seconds,
                           .IsSlope = isSlope,
                           .StartInput = from,
                           .EndInput = to,
                           .TargetCadence = cadence,
                           .TargetHeartrate = heartRate});
    ride.Duration += seconds;
  };
  for (auto& one : lesson.Intervals) {
    const size_t first = ride.Inputs.size();
    // Must run before the stretches are added, while Duration is still the interval's start.
    for (auto& event : one.TextEvents) ride.Texts.push_back({ride.Duration + event.TimeOffset, event.Message});
    if (one.Type == IntervalType::FreeRide) {
      const float grade = one.FlatRoad > 0 ? one.FlatRoad : FlatGrade;
      add(one.TotalDuration(), grade, grade, one.OnRPM, one.OnBPM, true);
    } else if (one.IsContinuous) {
      add(one.TotalDuration(), one.OnPower, one.OffPower, one.OnRPM, one.OnBPM);
    } else {
      // Three repeats with both durations set become six stretches, and the pauses have their own
      // cadence and heart rate.
      for (int i = 0; i < one.Repeat; ++i) {
        add(one.OnDuration, one.OnPower, one.OnPower, one.OnRPM, one.OnBPM);
        add(one.OffDuration, one.OffPower, one.OffPower, one.OffRPM, one.OffBPM);
      }
    }
    // A continuous interval adds one stretch at most, so back() is the one to mark. If it added
    // none, back() would belong to an earlier interval or not exist, hence the comparison with
    // first.
    if (!one.Test.empty() && one.IsContinuous && ride.Inputs.size() > first) {
      WorkoutInputInfo& test = ride.Inputs.back();
      test.SpTest_ID = one.Test, test.SpTest_StartTime = test.StartTime, test.SpTest_EndTime = test.EndTime;
    }
  }
  // An offset may reach past its interval's end into the next one's texts. Texts of the same
  // second keep their order.
  std::ranges::stable_sort(ride.Texts, {}, &WorkoutTextInfo::TriggerTime);
  return ride;
}

void WorkoutInputInfo::Describe(Description<WorkoutInputInfo>& type) {
  using T = WorkoutInputInfo;
  type.Offers<&T::StartTime, &T::EndTime, &T::IsSlope, &T::StartInput, &T::EndInput, &T::SpTest_ID,
              &T::SpTest_StartTime, &T::SpTest_EndTime, &T::TargetCadence, &T::TargetHeartrate>();
}
void WorkoutTextInfo::Describe(Description<WorkoutTextInfo>& type) {
  type.Offers<&WorkoutTextInfo::TriggerTime, &WorkoutTextInfo::Message>();
}
void LessonRideInfo::Describe(Description<LessonRideInfo>& type) {
  using T = LessonRideInfo;
  type.Offers<&T::ID, &T::LessonName, &T::Duration, &T::Intervals, &T::Inputs, &T::Texts, &T::CanChangeIntensity,
              &T::CanSetCromRate, &T::IsFtpTest>();
}
static const Registered<WorkoutInputInfo, WorkoutTextInfo, LessonRideInfo> registered;

}  // namespace vorlix
