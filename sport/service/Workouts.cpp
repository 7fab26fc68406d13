#include "sport/service/Workouts.h"

namespace vorlix {

void LessonPayload::Tag::Describe(vorlix::Description<Tag>& type) { type.Field("name", &LessonPayload::Tag::Name); }
void LessonPayload::TextEvent::Describe(vorlix::Description<TextEvent>& type) {
  type.Field("time_offset", &LessonPayload::TextEvent::TimeOffset).Field("message", &LessonPayload::TextEvent::Message);
}
void LessonPayload::WorkoutItem::Describe(vorlix::Description<WorkoutItem>& type) {
  type.Field("type", &LessonPayload::WorkoutItem::Type)
      .Field("duration", &LessonPayload::WorkoutItem::Duration)
      .Field("flat_road", &LessonPayload::WorkoutItem::FlatRoad)
      .Field("power", &LessonPayload::WorkoutItem::Power)
      .Field("power_low", &LessonPayload::WorkoutItem::PowerLow)
      .Field("power_high", &LessonPayload::WorkoutItem::PowerHigh)
      .Field("cadence", &LessonPayload::WorkoutItem::Cadence)
      .Field("heart_rate", &LessonPayload::WorkoutItem::HeartRate)
      .Field("repeat", &LessonPayload::WorkoutItem::Repeat)
      .Field("on_duration", &LessonPayload::WorkoutItem::OnDuration)
      .Field("off_duration", &LessonPayload::WorkoutItem::OffDuration)
      .Field("on_power", &LessonPayload::WorkoutItem::OnPower)
      .Field("off_power", &LessonPayload::WorkoutItem::OffPower)
      .Field("cadence_resting", &LessonPayload::WorkoutItem::CadenceResting)
      .Field("heart_rate_resting", &LessonPayload::WorkoutItem::HeartRateResting)
      .Field("text_events", &LessonPayload::WorkoutItem::TextEvents);
}
void LessonPayload::Describe(vorlix::Description<LessonPayload>& type) {
  type.Field("author", &LessonPayload::Author)
      .Field("name", &LessonPayload::Name)
      .Field("description", &LessonPayload::Description)
      .Field("sportType", &LessonPayload::SportType)
      .Field("tags", &LessonPayload::Tags)
      .Field("workout", &LessonPayload::Workout);
}

void Lesson::Describe(vorlix::Description<Lesson>& type) {
  type.Offers<&Lesson::ID, &Lesson::Owner, &Lesson::Name, &Lesson::Description, &Lesson::Stress, &Lesson::Duration,
              &Lesson::Data, &Lesson::CreateTime, &Lesson::UpdateTime, &Lesson::Mark>();
}

void TrainingPlanData::Describe(vorlix::Description<TrainingPlanData>& type) {
  type.Field("plan_id", &TrainingPlanData::ID)
      .Field("plan_type", &TrainingPlanData::PlanType)
      .Field("plan_state", &TrainingPlanData::State)
      .Field("plan_owner", &TrainingPlanData::Owaner)
      .Field("plan_title", &TrainingPlanData::Title)
      .Field("plan_subtitle", &TrainingPlanData::Subtitle)
      .Field("plan_description", &TrainingPlanData::Desc)
      .Field("plan_tss_total", &TrainingPlanData::TSS)
      .Field("plan_duration", &TrainingPlanData::Duration)
      .Field("plan_week", &TrainingPlanData::Week)
      .Field("plan_power_zone", &TrainingPlanData::Zone)
      .Field("plan_create_time", &TrainingPlanData::CreateTime)
      .Field("plan_update_time", &TrainingPlanData::UpdateTime)
      .Field("workout_count", &TrainingPlanData::WorkoutCount);
}

void TrainingWorkoutData::Describe(vorlix::Description<TrainingWorkoutData>& type) {
  type.Field("workout_id", &TrainingWorkoutData::ID)
      .Field("workout_type", &TrainingWorkoutData::Type)
      .Field("workout_owner", &TrainingWorkoutData::Owner)
      .Field("workout_title", &TrainingWorkoutData::Title)
      .Field("workout_description", &TrainingWorkoutData::Description)
      .Field("workout_duration", &TrainingWorkoutData::Duration)
      .Field("workout_stress", &TrainingWorkoutData::Stress)
      .Field("workout_create_time", &TrainingWorkoutData::CreateTime)
      .Field("workout_update_time", &TrainingWorkoutData::UpdateTime)
      .Field("workout_program", &TrainingWorkoutData::WorkoutURL)
      .Field("workout_lesson", &TrainingWorkoutData::Lesson);
}

void TrainingWorkoutListRequest::Describe(vorlix::Description<TrainingWorkoutListRequest>& type) {
  type.Field("workout_filter", &TrainingWorkoutListRequest::Filter)
      .Field("workout_owner", &TrainingWorkoutListRequest::Owner)
      .Field("page_number", &TrainingWorkoutListRequest::PageNumber)
      .Field("page_size", &TrainingWorkoutListRequest::PageSize);
}

void TrainingWorkoutListInfo::Describe(vorlix::Description<TrainingWorkoutListInfo>& type) {
  type.Field("workout_filter", &TrainingWorkoutListInfo::Filter)
      .Field("workout_owner", &TrainingWorkoutListInfo::Owner)
      .Field("total_pages", &TrainingWorkoutListInfo::TotalPages)
      .Field("total_workouts", &TrainingWorkoutListInfo::TotalWorkouts)
      .Field("workout_data", &TrainingWorkoutListInfo::Workouts);
}

void TrainingResult::Describe(vorlix::Description<TrainingResult>& type) {
  type.Field("reserve_id", &TrainingResult::ReserveID)
      .Field("plan_id", &TrainingResult::Plan)
      .Field("plan_result_id", &TrainingResult::ResultID)
      .Field("workout_state", &TrainingResult::State)
      .Field("workout_completion_rate", &TrainingResult::ComRate)
      .Field("workout_start_time", &TrainingResult::StartTime)
      .Field("workout_id", &TrainingResult::Workout)
      .Field("plan_day_index", &TrainingResult::Index);
}

void PlanWorkoutDetail::Describe(vorlix::Description<PlanWorkoutDetail>& type) {
  type.Field("plan_workout_id", &PlanWorkoutDetail::ID)
      .Field("plan_id", &PlanWorkoutDetail::Plan)
      .Field("workout_id", &PlanWorkoutDetail::Workout)
      .Field("plan_day_index", &PlanWorkoutDetail::Index)
      .Field("workout_type", &PlanWorkoutDetail::Type)
      .Field("workout_owner", &PlanWorkoutDetail::Owner)
      .Field("workout_title", &PlanWorkoutDetail::Title)
      .Field("workout_description", &PlanWorkoutDetail::Description)
      .Field("workout_duration", &PlanWorkoutDetail::Duration)
      .Field("workout_stress", &PlanWorkoutDetail::Stress)
      .Field("workout_program", &PlanWorkoutDetail::WorkoutURL);
}

void AddReserveInfo::Describe(vorlix::Description<AddReserveInfo>& type) {
  type.Field("plan_id", &AddReserveInfo::ID).Field("start_time", &AddReserveInfo::StartTime);
}

void UpdatePlanReserveRequest::Describe(vorlix::Description<UpdatePlanReserveRequest>& type) {
  type.Field("reserve_id", &UpdatePlanReserveRequest::ID).Field("reserve_state", &UpdatePlanReserveRequest::State);
}

void UpdatePlanResultRequest::Describe(vorlix::Description<UpdatePlanResultRequest>& type) {
  type.Field("plan_result_id", &UpdatePlanResultRequest::ID)
      .Field("workout_state", &UpdatePlanResultRequest::State)
      .Field("workout_completion_rate", &UpdatePlanResultRequest::ComRate);
}

static const Registered<LessonPayload, Lesson, TrainingPlanData, TrainingWorkoutData, TrainingWorkoutListRequest,
                        TrainingWorkoutListInfo, TrainingResult, PlanWorkoutDetail, AddReserveInfo,
                        UpdatePlanReserveRequest, UpdatePlanResultRequest>
    registered;

}  // namespace vorlix
