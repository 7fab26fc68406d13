/*
 * Copies workouts field by field into the service's form and back. That form has several fields
 * for the same power, so PayloadOf fills them all and LessonOf picks those that belong to the
 * interval's type. An interval's Test and the lesson's Data, DataName and ChartName aren't carried
 * over, so a round trip loses them.
 */
#include "sport/workouts/LessonPayloads.h"

namespace vorlix {

LessonPayload PayloadOf(const LessonInfo& lesson) {
  // The sport is fixed, whatever the lesson's own Sport says.
  LessonPayload payload{
      .Author = lesson.Author, .Name = lesson.Name, .Description = lesson.Description, .SportType = "BIKE"};
  for (const std::string& tag : lesson.Tags) payload.Tags.push_back({tag});
  for (const IntervalInfo& from : lesson.Intervals) {
    // Duration is the whole stretch, repeats included: 3 times 60 + 120 s are sent as 540. For
    // repeated intervals PowerHigh takes OnPower, since their OffPower is the target of the pauses
    // and no end of a ramp.
    LessonPayload::WorkoutItem item{.Type = from.Type,
                                    .Duration = from.TotalDuration(),
                                    .FlatRoad = from.FlatRoad,
                                    .Power = from.OnPower,
                                    .PowerLow = from.OnPower,
                                    .PowerHigh = from.IsContinuous ? from.OffPower : from.OnPower,
                                    .Cadence = from.OnRPM,
                                    .HeartRate = from.OnBPM,
                                    .Repeat = from.Repeat,
                                    .OnDuration = from.OnDuration,
                                    .OffDuration = from.OffDuration,
                                    .OnPower = from.OnPower,
                                    .OffPower = from.OffPower,
                                    .CadenceResting = from.OffRPM,
                                    .HeartRateResting = from.OffBPM};
    for (const TextEvent& text : from.TextEvents) item.TextEvents.push_back({text.TimeOffset, text.Message});
    payload.Workout.push_back(item);
  }
  return payload;
}

LessonInfo LessonOf(const LessonPayload& payload) {
  LessonInfo lesson;
  lesson.Author = payload.Author, lesson.Name = payload.Name, lesson.Description = payload.Description;
  lesson.Sport = SportType::BIKE;
  for (auto& tag : payload.Tags) lesson.Tags.push_back(tag.Name);
  for (auto& from : payload.Workout) {
    // Steady intervals read Power for both ends, repeated ones OnPower and OffPower, and all
    // others the ramp's PowerLow and PowerHigh.
    const bool isRepeated = from.Type == IntervalType::IntervalsT, isSteady = from.Type == IntervalType::SteadyState;
    // Repeated intervals get no Length, as their time comes from Repeat and the two durations. The
    // others but Null are continuous and use Length alone, so their Repeat of 1 doesn't change the
    // time.
    IntervalInfo interval{.Type = from.Type,
                          .Length = isRepeated ? 0 : from.Duration,
                          .OnDuration = from.OnDuration,
                          .OffDuration = from.OffDuration,
                          .Repeat = isRepeated ? from.Repeat : 1,
                          .OnPower = isRepeated ? from.OnPower
                                     : isSteady ? from.Power
                                                : from.PowerLow,
                          .OffPower = isRepeated ? from.OffPower
                                      : isSteady ? from.Power
                                                 : from.PowerHigh,
                          .OnRPM = from.Cadence,
                          .OffRPM = from.CadenceResting,
                          .OnBPM = from.HeartRate,
                          .OffBPM = from.HeartRateResting,
                          .FlatRoad = from.FlatRoad,
                          .IsContinuous = !isRepeated && from.Type != IntervalType::Null};
    for (auto& text : from.TextEvents) interval.TextEvents.push_back({text.TimeOffset, text.Message});
    lesson.Intervals.push_back(std::move(interval));
  }
  // The total is summed from the intervals, so this has to come after the loop.
  lesson.ResetDuration();
  return lesson;
}

}  // namespace vorlix
