// Members' own workouts, and how strong their rides and tests have shown them.
#include "server/training/Workouts.h"

#include "engine/base/values/Text.h"
#include "server/members/Members.h"
#include "sport/records/ActivityDataReader.h"

namespace vorlix {
namespace {

constexpr Sql LessonColumns = "Owner Name Description Stress Duration Data CreateTime UpdateTime Mark";

/// Files from elsewhere have any name.
Value Named(Value lesson) {
  constexpr int Longest = 80;
  return lesson.Set("Name", SubstringUtf16(lesson["Name"].ToText(), 0, Longest));
}

bool Change(Call& call, Value lesson, const Value& id) {
  lesson.Remove("Owner");
  return call.data.Update("lessons", LessonColumns, lesson, "ID = ? AND Owner = ?", {id, call.member}) > 0;
}

/// Whose answer got lost sends it again, with the same mark.
Answer AddLesson(Call& call) {
  Value lesson = Named(call.Body());
  const Value known =
      call.data.Cell("SELECT ID FROM lessons WHERE Owner = ? AND Mark = ?", {call.member, lesson["Mark"]});
  if (!known.IsNull() && Change(call, lesson, known)) return {201, known};
  lesson.Set("Owner", call.member);
  return {201, call.data.Insert("lessons", LessonColumns, lesson)};
}

Answer UpdateLesson(Call& call) {
  const Value lesson = Named(call.Body());
  return {Change(call, lesson, lesson["ID"]) ? 200 : 404, ""};
}

/// One that a group has planned to ride is nobody's from then on, and still there for them.
Answer RemoveLesson(Call& call) {
  const bool isPlanned =
      !call.data.Cell("SELECT 1 FROM group_rides WHERE workout_id = ? LIMIT 1", {call.Number(0)}).IsNull();
  const std::initializer_list<Value> which = {call.Number(0), call.member};
  const int changed = isPlanned ? call.data.Run("UPDATE lessons SET Owner = NULL WHERE ID = ? AND Owner = ?", which)
                                : call.data.Run("DELETE FROM lessons WHERE ID = ? AND Owner = ?", which);
  return {changed ? 200 : 404, ""};
}

Answer AddAbility(Call& call) {
  Value ability = call.Body();
  ability.Set("member_id", call.member);
  Value known =
      call.data.Cell("SELECT 1 FROM abilities WHERE member_id = ? AND ability_type = ? AND personal_activity_id = ?",
                     {call.member, ability["ability_type"], ability["personal_activity_id"]});
  if (!known.IsNull()) return {202, ""};
  call.data.Insert("abilities", "member_id ability_type ability_value personal_activity_id ability_create_time",
                   ability);
  return {201, ""};
}

Answer Abilities(Call& call) {
  VerifyAbilities(call);
  return {200,
          call.data.Rows("SELECT ability_id, ability_type, ability_value, personal_activity_id, ability_verified_by, "
                         "ability_verified_state, ability_verified_time, ability_create_time FROM abilities "
                         "WHERE member_id = ? ORDER BY ability_create_time DESC, ability_id DESC LIMIT ? OFFSET ?",
                         {call.member, RowsFromOffset, call.Number(0)})};
}

/// From 1 to 10, by the watts for each kilogram: the shorter it lasts, the more one can.
Answer Grades(Call& call) {
  const double weight =
      call.data.Cell("SELECT member_weight FROM members WHERE member_id = ?", {call.member}).ToNumber();
  Value grades = Value::Array();
  for (auto [type, step] : {std::pair("FTP", 0.55), {"AvgPower6s", 1.9}, {"AvgPower30s", 1.2}, {"AvgPower4m", 0.7}}) {
    const double best = call.data
                            .Cell("SELECT max(ability_value) FROM abilities WHERE member_id = ? AND ability_type = ?",
                                  {call.member, type})
                            .ToNumber();
    if (best <= 0 || weight <= 0) continue;
    grades.Add(Value::Object({{"leveling_method", "PowerToWeight"},
                              {"ability_type", type},
                              {"ability_level", int(std::clamp(best / weight / step, 1.0, 10.0))}}));
  }
  return {200, grades};
}

/// The highest average over so many seconds; 0 for a shorter ride.
double BestPower(const std::vector<RawGroup>& samples, double seconds) {
  constexpr float LongestGap = 5;  // s: after that nobody knows
  std::vector<double> work{0};     // J up to each sample
  for (size_t i = 1; i < samples.size(); ++i) {
    const float time = samples[i].Time - samples[i - 1].Time;
    work.push_back(work.back() + (time > 0 && time <= LongestGap ? time * float(samples[i].Power) : 0));
  }
  double best = 0;
  for (size_t first = 0, last = 0; last < samples.size(); ++last) {
    while (first < last && samples[last].Time - samples[first + 1].Time >= seconds) ++first;
    const double time = samples[last].Time - samples[first].Time;
    if (time >= seconds) best = std::max(best, (work[last] - work[first]) / time);
  }
  return best;
}

constexpr Endpoint endpoints[] = {
    {"GET", "/lessons", Endpoint::Member,
     [](Call& call) {
       return Answer{
           200, call.data.Rows("SELECT ID, Owner, Name, Description, Stress, Duration, Data, CreateTime, UpdateTime "
                               "FROM lessons WHERE Owner = ? ORDER BY ID",
                               {call.member})};
     }},
    {"POST", "/lesson", Endpoint::Member, AddLesson},
    {"PUT", "/lesson", Endpoint::Member, UpdateLesson},
    {"DELETE", "/lesson/{id}", Endpoint::Member, RemoveLesson},
    {"POST", "/cyclingability/add", Endpoint::Member, AddAbility},
    {"GET", "/cyclingability/get/{offset}", Endpoint::Member, Abilities},
    {"GET", "/member/abilitylevels", Endpoint::Member, Grades},
};

}  // namespace

Endpoints WorkoutAnswers() { return endpoints; }

void KeepPowers(Call& call, const Value& activity, ByteView recording) {
  const auto samples = ActivityDataReader::ParseRawData(recording);
  for (auto [type, seconds] : {std::pair("AvgPower6s", 6), {"AvgPower30s", 30}, {"AvgPower4m", 240}}) {
    const double power = std::round(BestPower(samples, seconds)),
                 before = call.data
                              .Cell("SELECT max(ability_value) FROM abilities WHERE member_id = ? AND ability_type = ?",
                                    {call.member, type})
                              .ToNumber();
    if (power <= before) continue;
    call.data.Run(
        "INSERT OR IGNORE INTO abilities (member_id, ability_type, ability_value, personal_activity_id, "
        "ability_create_time) VALUES (?, ?, ?, ?, ?)",
        {call.member, type, power, activity["activity_id"], activity["activity_create_time"]});
  }
}

}  // namespace vorlix
