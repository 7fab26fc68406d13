// Workouts and training plans as the service keeps them.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"

namespace vorlix {

enum class IntervalType { Warmup, SteadyState, IntervalsT, Ramp, FreeRide, Cooldown, Null };
enum class WorkoutType { Official, Custom };
enum class WorkoutFilter { None, OfficialOnly, CustomOnly, All };  // flags

/// The content of a workout.
struct LessonPayload {
  struct Tag {
    NullableText Name;
    static void Describe(vorlix::Description<Tag>& type);
  };

  struct TextEvent {
    int TimeOffset = 0;
    NullableText Message;
    static void Describe(vorlix::Description<TextEvent>& type);
  };

  /// One interval.
  struct WorkoutItem {
    IntervalType Type{};
    int Duration = 0;  // s
    float FlatRoad = 0;
    float Power = 0;      // of the FTP
    float PowerLow = 0;   // of the FTP, where a ramp begins
    float PowerHigh = 0;  // and where it ends
    int Cadence = 0;      // rpm
    int HeartRate = 0;    // bpm
    int Repeat = 0;
    int OnDuration = 0;   // s
    int OffDuration = 0;  // s
    float OnPower = 0;    // of the FTP
    float OffPower = 0;   // of the FTP
    int CadenceResting = 0;
    int HeartRateResting = 0;
    std::vector<TextEvent> TextEvents;
    static void Describe(vorlix::Description<WorkoutItem>& type);
  };

  NullableText Author;
  NullableText Name;
  NullableText Description;
  NullableText SportType;
  std::vector<Tag> Tags;
  std::vector<WorkoutItem> Workout;
  static void Describe(vorlix::Description<LessonPayload>& type);
};

/// One custom workout of the member.
struct Lesson {
  int ID = 0;  // 0 for a new one
  int Owner = 0;
  NullableText Name;
  NullableText Description;
  int Stress = 0;
  int Duration = 0;  // s
  NullableText Data;
  DateTime CreateTime;
  DateTime UpdateTime;
  NullableText Mark;  // a new one's own: by it the service knows it again when its answer got lost
  static void Describe(vorlix::Description<Lesson>& type);
};

/// A training plan.
struct TrainingPlanData {
  int ID = 0;
  NullableText PlanType;
  int State = 0;
  int Owaner = 0;
  NullableText Title;
  NullableText Subtitle;
  NullableText Desc;
  int TSS = 0;
  int Duration = 0;
  int Week = 0;
  NullableText Zone;
  DateTime CreateTime;
  DateTime UpdateTime;
  int WorkoutCount = 0;
  static void Describe(Description<TrainingPlanData>& type);
};

/// A workout of the official or custom list.
struct TrainingWorkoutData {
  int ID = 0;
  WorkoutType Type{};
  int Owner = 0;
  NullableText Title;
  NullableText Description;
  int Duration = 0;  // s
  int Stress = 0;
  DateTime CreateTime;
  DateTime UpdateTime;
  NullableText WorkoutURL;
  std::optional<LessonPayload> Lesson;
  static void Describe(vorlix::Description<TrainingWorkoutData>& type);
};

/// The workout page query.
struct TrainingWorkoutListRequest {
  WorkoutFilter Filter{};
  int Owner = 0;
  int PageNumber = 0;
  int PageSize = 0;
  static void Describe(Description<TrainingWorkoutListRequest>& type);
};

/// One page of workouts.
struct TrainingWorkoutListInfo {
  WorkoutFilter Filter{};
  int Owner = 0;
  int TotalPages = 0;
  int TotalWorkouts = 0;
  std::vector<TrainingWorkoutData> Workouts;
  static void Describe(Description<TrainingWorkoutListInfo>& type);
};

/// The result of a reserved plan workout.
struct TrainingResult {
  int ReserveID = 0;
  int Plan = 0;
  int ResultID = 0;
  int State = 0;
  float ComRate = 0;
  DateTime StartTime;
  int Workout = 0;
  int Index = 0;
  static void Describe(Description<TrainingResult>& type);
};

/// One workout of a plan day.
struct PlanWorkoutDetail {
  int ID = 0;
  int Plan = 0;
  int Workout = 0;
  int Index = 0;
  NullableText Type;
  int Owner = 0;
  NullableText Title;
  NullableText Description;
  int Duration = 0;  // s
  int Stress = 0;
  NullableText WorkoutURL;
  static void Describe(vorlix::Description<PlanWorkoutDetail>& type);
};

/// Begins a plan.
struct AddReserveInfo {
  NullableText ID;
  NullableText StartTime;  // its first day
  static void Describe(Description<AddReserveInfo>& type);
};

/// Changes the state of a reserved plan.
struct UpdatePlanReserveRequest {
  int ID = 0;
  int State = 0;
  static void Describe(Description<UpdatePlanReserveRequest>& type);
};

/// Reports how far a planned workout was ridden.
struct UpdatePlanResultRequest {
  int ID = 0;
  int State = 0;
  float ComRate = 0;
  static void Describe(Description<UpdatePlanResultRequest>& type);
};

}  // namespace vorlix
