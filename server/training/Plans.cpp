// Training plans and the service's own workouts. A planned workout is to come (0), done (1) or left out (2); a plan
// that somebody has begun runs (1) until it's ended.
#include "server/training/Plans.h"

#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "sport/workouts/LessonFiles.h"
#include "sport/workouts/LessonPayloads.h"
#include "sport/workouts/PlanSummary.h"

namespace vorlix {
namespace {

constexpr int64_t FirstOwnNumber = 900'001;  // below it are those that members made
constexpr int UsualFTP = 200;

std::optional<LessonInfo> LessonNamed(const Content& content, const std::string& name) {
  return LessonFiles::GetLesson(content.Description()["workouts"][name].ToText(), name);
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
  if (const auto lesson = LessonFiles::GetLesson(xml, row["Name"].ToText(), true))
    workout.Set("workout_lesson", FromJson(ToJson(PayloadOf(*lesson))));
  return workout;
}

Answer Workouts(Call& call) {
  const Value asked = call.Query("X-TrainingWorkoutListRequest");
  const auto wish = FromValue<TrainingWorkoutListRequest>(asked);
  Value all = Value::Array();
  if (wish.Filter != WorkoutFilter::CustomOnly)
    for (auto& [name, xml] : call.content.Description()["workouts"].Members())
      if (Value workout = OwnWorkout(call, name); !workout.IsNull()) all.Add(workout);
  if (wish.Filter != WorkoutFilter::OfficialOnly)
    for (const Value& row : call.data.Rows("SELECT * FROM lessons WHERE Owner = ? ORDER BY ID", {call.member}).Items())
      all.Add(MembersWorkout(row));
  const ListPage page(asked, all.Size());
  Value shown = Value::Array();
  for (int64_t i = page.first; i < page.end; ++i) shown.Add(all.At(size_t(i)));
  return {200, Value::Object({{"workout_filter", asked["workout_filter"]},
                              {"workout_owner", call.member},
                              {"total_pages", page.count},
                              {"total_workouts", all.Size()},
                              {"workout_data", shown}})};
}

// ---- Plans

std::vector<PlanInfo> AllPlans(const Content& content) {
  std::vector<PlanInfo> plans;
  for (auto& [name, xml] : content.Description()["plans"].Members())
    if (auto plan = PlanSystem::GetPlan(xml.ToText(), name)) plans.push_back(std::move(*plan));
  return plans;
}

std::optional<PlanInfo> PlanWith(const Content& content, int64_t id) {
  for (PlanInfo& plan : AllPlans(content))
    if (NumberOf(plan) == id) return std::move(plan);
  return {};
}

LessonsByName LessonsOf(const Content& content) {
  return [&content](const std::string& name) { return LessonNamed(content, name); };
}

Answer Plans(Call& call) {
  const int ftp = FTPOf(call);
  Value list = Value::Array();
  for (const PlanInfo& plan : AllPlans(call.content))
    list.Add(FromJson(ToJson(SummaryOf(plan, LessonsOf(call.content), ftp))));
  return list.Size() ? Answer{200, list} : Answer{404, ""};
}

Answer PlanDetail(Call& call) {
  const auto plan = PlanWith(call.content, call.Number(0));
  Value list = Value::Array();
  for (auto& workout : WorkoutsOf(plan.value_or(PlanInfo()), LessonsOf(call.content), FTPOf(call))) {
    const std::string name = workout.WorkoutURL;
    workout.Workout = int(WorkoutNumber(call.content, name));
    workout.WorkoutURL = call.address + "/workouts/" + EscapeUrl(name);
    list.Add(FromJson(ToJson(workout)));
  }
  return list.Size() ? Answer{200, list} : Answer{404, ""};
}

/// A day has no hours. Its noon is the same day nearly everywhere.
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
  for (auto& planned : WorkoutsOf(*plan, LessonsOf(call.content), FTPOf(call)))
    call.data.Insert("plan_results", "reserve_id workout_id plan_day_index workout_start_time",
                     Value::Object({{"reserve_id", reserve},
                                    {"workout_id", WorkoutNumber(call.content, planned.WorkoutURL)},
                                    {"plan_day_index", planned.Index},
                                    {"workout_start_time", WireDate(noon.AddSeconds(86400.0 * (planned.Index - 1)))}}));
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
    if ((strength > 6) != (std::ranges::count(plan.Tags, "beginner") > 0)) ids.Add(NumberOf(plan));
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

Endpoints PlanAnswers() { return endpoints; }

int64_t WorkoutNumber(const Content& content, const std::string& name) {
  if (content.Description()["workouts"][name].IsNull()) return 0;
  const Bytes digest = Sha256(AsBytes(name));
  return FirstOwnNumber + (digest[0] << 16 | digest[1] << 8 | digest[2]);
}

Value WorkoutOf(Call& call, int64_t id) {
  if (id < FirstOwnNumber) {
    const Value row = call.data.Row("SELECT * FROM lessons WHERE ID = ?", {id});
    return row.IsNull() ? row : MembersWorkout(row);
  }
  // Rides that were planned before numbers followed from names have them in the order of those.
  static constexpr const char* Numbered[] = {"cadence_play", "easy_spin",       "five_by_four",  "free_roads",
                                             "fresh_legs",   "long_and_low",    "lunch_sprints", "over_unders",
                                             "pyramid",      "quick_twenty",    "one_step_more", "short_hills",
                                             "steady_hour",  "sweet_spot_3x10", "tempo_blocks",  "threshold_2x15"};
  if (id - FirstOwnNumber < int64_t(std::size(Numbered))) return OwnWorkout(call, Numbered[id - FirstOwnNumber]);
  for (auto& [name, xml] : call.content.Description()["workouts"].Members())
    if (WorkoutNumber(call.content, name) == id) return OwnWorkout(call, name);
  return {};
}

}  // namespace vorlix
