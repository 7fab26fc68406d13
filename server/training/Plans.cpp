// Training plans and the service's own workouts. A planned workout is to come (0), done (1) or left out (2); a plan
// that somebody has begun runs (1) until it's ended.
#include "server/training/Plans.h"

#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "server/members/Members.h"
#include "sport/workouts/PlanInfo.h"

namespace vorlix {
namespace {

constexpr int64_t FirstOwnNumber = 900'001;  // below it are those that members made
constexpr int UsualFTP = 200;

std::optional<LessonInfo> LessonNamed(const Content& content, const std::string& name) {
  return LessonInfo::Read(content.Description()["workouts"][name].ToText(), name);
}

LessonPayload PayloadOf(const LessonInfo& lesson) {
  LessonPayload payload{
      .Author = lesson.Author, .Name = lesson.Name, .Description = lesson.Description, .SportType = "BIKE"};
  for (const std::string& tag : lesson.Tags) payload.Tags.push_back({tag});
  for (const IntervalInfo& from : lesson.Intervals) {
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

Value WorkoutRow(const LessonInfo& lesson, int64_t id, int ftp) {
  return Value::Object({{"workout_id", id},
                        {"workout_title", lesson.Name},
                        {"workout_description", lesson.Description},
                        {"workout_duration", lesson.Duration},
                        {"workout_stress", lesson.GetStress(ftp)}});
}

int FTPOf(Call& call) {
  const auto ftp = call.data.Cell("SELECT member_FTP FROM members WHERE member_id = ?", {call.member}).ToInteger();
  return ftp > 0 ? int(ftp) : UsualFTP;
}

Value OwnWorkout(Call& call, const std::string& name) {
  const auto lesson = LessonNamed(call.content, name);
  if (!lesson) return {};
  return WorkoutRow(*lesson, WorkoutNumber(call.content, name), FTPOf(call))
      .Set("workout_type", "Official")
      .Set("workout_owner", 0)
      .Set("workout_program", call.address + "/workouts/" + EscapeUrl(name))
      .Set("workout_lesson", FromJson(ToJson(PayloadOf(*lesson))));
}

Value MembersWorkout(const Value& row) {
  const std::string xml = row["Data"].ToText();
  Value workout = Value::Object({{"workout_id", row["ID"]},
                                 {"workout_type", "Custom"},
                                 {"workout_owner", row["Owner"]},
                                 {"workout_title", row["Name"]},
                                 {"workout_description", row["Description"]},
                                 {"workout_duration", row["Duration"]},
                                 {"workout_stress", row["Stress"]},
                                 {"workout_create_time", row["CreateTime"]},
                                 {"workout_update_time", row["UpdateTime"]}});
  if (const auto lesson = LessonInfo::Read(xml, row["Name"].ToText(), true))
    workout.Set("workout_lesson", FromJson(ToJson(PayloadOf(*lesson))));
  return workout;
}

Answer Workouts(Call& call) {
  const auto wish = FromValue<TrainingWorkoutListRequest>(call.Query("X-TrainingWorkoutListRequest"));
  Value all = Value::Array();
  if (wish.Filter != WorkoutFilter::CustomOnly)
    for (auto& [name, xml] : call.content.Description()["workouts"].Members())
      if (Value workout = OwnWorkout(call, name); !workout.IsNull()) all.Add(workout);
  if (wish.Filter != WorkoutFilter::OfficialOnly)
    for (const Value& row : call.data.Rows("SELECT * FROM lessons WHERE Owner = ? ORDER BY ID", {call.member}).Items())
      all.Add(MembersWorkout(row));
  const size_t size = wish.PageSize > 0 ? size_t(wish.PageSize) : std::max<size_t>(1, all.Size());
  Value page = Value::Array();
  for (size_t i = size_t(std::max(0, wish.PageNumber - 1)) * size, end = i + size; i < std::min(end, all.Size()); ++i)
    page.Add(all.At(i));
  return {200, Value::Object({{"workout_filter", call.Query("X-TrainingWorkoutListRequest")["workout_filter"]},
                              {"workout_owner", call.member},
                              {"total_pages", (all.Size() + size - 1) / size},
                              {"total_workouts", all.Size()},
                              {"workout_data", page}})};
}

// ---- Plans

/// The number of a plan stands before its file's name: "2_back_in_the_saddle".
int64_t NumberOf(const std::string& fileName) {
  return ParseInteger(fileName.substr(0, fileName.find('_'))).value_or(0);
}

std::vector<PlanInfo> AllPlans(const Content& content) {
  std::vector<PlanInfo> plans;
  for (auto& [name, xml] : content.Description()["plans"].Members())
    if (auto plan = PlanInfo::Read(xml.ToText(), name)) plans.push_back(std::move(*plan));
  return plans;
}

std::optional<PlanInfo> PlanWith(const Content& content, int64_t id) {
  for (PlanInfo& plan : AllPlans(content))
    if (NumberOf(plan.DataName) == id) return std::move(plan);
  return {};
}

struct PlannedWorkout {
  int day = 0;  // from 1
  std::string name;
};
std::vector<PlannedWorkout> WorkoutsOf(const PlanInfo& plan) {
  std::vector<PlannedWorkout> all;
  int day = 1;
  for (const PlanInfo::Day& planned : plan.Workouts) {
    all.push_back({day, planned.Workout});
    day += 1 + planned.RestDays;
  }
  return all;
}

// Shares of easy, firm and hard riding, in percent: "72,18,10".
std::string ZonesOf(const std::map<int, float>& seconds) {
  float easy = 0, firm = 0, hard = 0;
  for (auto& [zone, time] : seconds) (zone <= 2 ? easy : zone <= 4 ? firm : hard) += time;
  const float whole = easy + firm + hard;
  if (whole <= 0) return "0,0,0";
  const int share = int(std::lround(easy / whole * 100)), second = int(std::lround(firm / whole * 100));
  return fmt::format("{},{},{}", share, second, std::max(0, 100 - share - second));
}

Answer Plans(Call& call) {
  const int ftp = FTPOf(call);
  Value list = Value::Array();
  for (const PlanInfo& plan : AllPlans(call.content)) {
    int stress = 0, duration = 0, count = 0;
    std::map<int, float> zones;
    for (const PlannedWorkout& planned : WorkoutsOf(plan))
      if (const auto lesson = LessonNamed(call.content, planned.name)) {
        stress += lesson->GetStress(ftp), duration += lesson->Duration, ++count;
        for (auto& [zone, time] : lesson->GetZoneTime()) zones[zone] += time;
      }
    list.Add(Value::Object({{"plan_id", NumberOf(plan.DataName)},
                            {"plan_type", "OFFICIAL"},
                            {"plan_state", 1},
                            {"plan_owner", 0},
                            {"plan_title", plan.Name},
                            {"plan_subtitle", ""},
                            {"plan_description", plan.Description},
                            {"plan_tss_total", stress},
                            {"plan_duration", duration},
                            {"plan_week", plan.LengthInWeeks},
                            {"plan_power_zone", ZonesOf(zones)},
                            {"workout_count", count}}));
  }
  return list.Size() ? Answer{200, list} : Answer{404, ""};
}

Answer PlanDetail(Call& call) {
  const int64_t id = call.Number(0);
  const auto plan = PlanWith(call.content, id);
  Value list = Value::Array();
  int64_t number = 0;
  for (const PlannedWorkout& planned : WorkoutsOf(plan.value_or(PlanInfo())))
    if (const auto lesson = LessonNamed(call.content, planned.name))
      list.Add(WorkoutRow(*lesson, WorkoutNumber(call.content, planned.name), FTPOf(call))
                   .Set("plan_workout_id", id * 1000 + ++number)
                   .Set("plan_id", id)
                   .Set("plan_day_index", planned.day)
                   .Set("workout_type", "OFFICIAL")
                   .Set("workout_owner", 0)
                   .Set("workout_program", call.address + "/workouts/" + EscapeUrl(planned.name)));
  return list.Size() ? Answer{200, list} : Answer{404, ""};
}

// A day has no hours. Its noon is the same day nearly everywhere.
Answer Begin(Call& call) {
  const Value wish = call.Body();
  const auto plan = PlanWith(call.content, wish["plan_id"].ToInteger());
  const auto start = ParseDate(wish["start_time"].ToText());
  if (!plan || !start) return {400, ""};
  call.data.Run("UPDATE plan_reserves SET reserve_state = 0 WHERE member_id = ? AND reserve_state = 1", {call.member});
  const int64_t reserve =
      call.data.Insert("plan_reserves", "member_id plan_id",
                       Value::Object({{"member_id", call.member}, {"plan_id", wish["plan_id"].ToInteger()}}));
  const auto parts = start->Split();
  const DateTime noon = DateTime::Of(parts.year, parts.month, parts.day, 12);
  for (const PlannedWorkout& planned : WorkoutsOf(*plan))
    call.data.Insert("plan_results", "reserve_id workout_id plan_day_index workout_start_time",
                     Value::Object({{"reserve_id", reserve},
                                    {"workout_id", WorkoutNumber(call.content, planned.name)},
                                    {"plan_day_index", planned.day},
                                    {"workout_start_time", WireDate(noon.AddSeconds(86400.0 * (planned.day - 1)))}}));
  return {201, ""};
}

Answer Calendar(Call& call) {
  return {200, call.data.Rows("SELECT r.reserve_id, p.plan_id, r.plan_result_id, r.workout_state, "
                              "r.workout_completion_rate, r.workout_start_time, r.workout_id, r.plan_day_index "
                              "FROM plan_results r JOIN plan_reserves p USING (reserve_id) WHERE p.member_id = ? AND "
                              "p.reserve_state = 1 ORDER BY r.plan_day_index",
                              {call.member})};
}

Answer EndPlan(Call& call) {
  const Value wish = call.Body();
  const int changed = call.data.Run("UPDATE plan_reserves SET reserve_state = ? WHERE reserve_id = ? AND member_id = ?",
                                    {wish["reserve_state"].ToInteger(), wish["reserve_id"].ToInteger(), call.member});
  return {changed ? 200 : 404, ""};
}

Answer EndWorkout(Call& call) {
  const Value wish = call.Body();
  const int changed = call.data.Run(
      "UPDATE plan_results SET workout_state = ?, workout_completion_rate = ? WHERE plan_result_id = ? AND reserve_id "
      "IN "
      "(SELECT reserve_id FROM plan_reserves WHERE member_id = ?)",
      {wish["workout_state"].ToInteger(), std::clamp(wish["workout_completion_rate"].ToNumber(), 0.0, 1.0),
       wish["plan_result_id"].ToInteger(), call.member});
  return {changed ? 200 : 404, ""};
}

Answer RecommendPlans(Call& call) {
  const Value wish = call.Body();
  const int64_t strength =
      wish["Category6s"].ToInteger() + wish["Category30s"].ToInteger() + wish["Category4m"].ToInteger();
  Value ids = Value::Array();
  for (const PlanInfo& plan : AllPlans(call.content))
    if ((strength > 6) != (std::ranges::count(plan.Tags, "beginner") > 0)) ids.Add(NumberOf(plan.DataName));
  return {200, ids};
}

Answer File(Call& call) {
  const Value& xml = call.content.Description()["workouts"][call.parts[0]];
  return xml.IsNull() ? Answer{404, ""} : Answer::Raw("application/xml", xml.ToText());
}

constexpr Endpoint endpoints[] = {
    {"GET", "/trainingplan/plans", Endpoint::Member, Plans},
    {"GET", "/trainingplan/workouts/{owner}", Endpoint::Member, Workouts},
    {"GET", "/trainingplan/detail/{plan}", Endpoint::Anyone, PlanDetail},
    {"POST", "/trainingplan/click/{plan}", Endpoint::Member,
     [](Call& call) {
       return Answer{200, call.parts[0]};
     }},
    {"POST", "/trainingplan/reserve", Endpoint::Member, Begin},
    {"GET", "/trainingplan/reserve", Endpoint::Member, Calendar},
    {"PUT", "/trainingplan/reserve", Endpoint::Member, EndPlan},
    {"PUT", "/trainingplan/result", Endpoint::Member, EndWorkout},
    {"POST", "/qaxo/course_recommendation", Endpoint::Member, RecommendPlans},
    {"GET", "/workouts/{name}", Endpoint::Anyone, File},
};

}  // namespace

Endpoints PlanEndpoints() { return endpoints; }

int64_t WorkoutNumber(const Content& content, const std::string& name) {
  int64_t number = FirstOwnNumber;
  for (auto& [known, xml] : content.Description()["workouts"].Members()) {
    if (known == name) return number;
    ++number;
  }
  return 0;
}

Value WorkoutOf(Call& call, int64_t id) {
  if (id < FirstOwnNumber) {
    const Value row = call.data.Row("SELECT * FROM lessons WHERE ID = ?", {id});
    return row.IsNull() ? row : MembersWorkout(row);
  }
  const auto& own = call.content.Description()["workouts"].Members();
  const auto place = size_t(id - FirstOwnNumber);
  return place < own.size() ? OwnWorkout(call, own[place].name) : Value();
}

}  // namespace vorlix
