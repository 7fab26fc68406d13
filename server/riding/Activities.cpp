// Rides and runs that the app sent, as it sent them.
#include "server/riding/Activities.h"

#include "engine/base/values/Bytes.h"
#include "engine/reflect/Json.h"
#include "server/members/Members.h"
#include "server/riding/Efforts.h"
#include "server/riding/GroupRides.h"
#include "server/riding/Races.h"
#include "server/riding/Rankings.h"
#include "server/training/Workouts.h"
#include "sport/records/ActivityDataReader.h"

namespace vorlix {
namespace {

constexpr Sql StoredColumns =
    "activity_id member_id activity_type sport_mode activity_speed_input activity_title activity_distance_km "
    "activity_duration_sec activity_gradient activity_TSS activity_new_exp activity_new_coin activity_daily_coin "
    "activity_create_time activity_end_time section_id activity_isCompleted activity_elevationGain_m activity_weight "
    "activity_height activity_avgPower_watt activity_maxPower_watt activity_nPower_watt activity_avgCadence_rpm "
    "activity_maxCadence_rpm activity_avgPulse_bpm activity_maxPulse_bpm activity_HRM activity_LTHR "
    "activity_avgSpeed_kph activity_maxSpeed_kph activity_burned_kcal activity_FTP activity_work activity_VI "
    "activity_IF activity_EF activity_PW_HR activity_timezone activity_device_quality activity_rawdata "
    "activity_equip_device";

/// Group rides are sent under their code, and shown under their name.
Value WithTitle(Call& call, Value activity) {
  const Value ride =
      call.data.Row("SELECT gr_title, gr_founder FROM group_rides WHERE gr_uid = ?", {activity["activity_title"]});
  if (!ride.IsNull()) activity.Set("activity_title", TitleOf(call, ride, PageLanguage(call)));
  return activity;
}
Value WithTitles(Call& call, const Value& activities) {
  Value titled = Value::Array();
  for (const Value& activity : activities.Items()) titled.Add(WithTitle(call, activity));
  return titled;
}

// What a list shows of any activity, and of a ride.
#define RUN_COLUMNS                                                                                      \
  "activity_id, member_id, activity_type, activity_speed_input, activity_title, "                        \
  "activity_distance_km, activity_duration_sec, activity_gradient, activity_TSS, activity_create_time, " \
  "activity_end_time"
#define RIDE_COLUMNS RUN_COLUMNS ", sport_mode, activity_new_exp, activity_new_coin, activity_daily_coin"

/// Rankings show parts of it to everybody.
Value Devices(const Value& json) {
  constexpr size_t Longest = 8000;
  const std::string text = json.ToText();
  try {
    return text.size() < Longest ? FromJson(text) : Value::Object();
  } catch (std::exception&) {
    return Value::Object();
  }
}

/// What an app may say of a ride. All else, rewards above all, is worked out here.
constexpr const char* UploadedFields[] = {"activity_id",          "activity_type",     "activity_title",
                                          "activity_create_time", "activity_timezone", "activity_FTP",
                                          "activity_weight",      "activity_end_time", "activity_gradient",
                                          "activity_speed_input", "activity_height",   "activity_rawdata"};

/// Broken samples give numbers that nobody rode.
constexpr double MostOfAnything = 1e7, MostKilometres = 2000;

/// Adds what the samples tell: distances, averages and the like.
Value WithStatistics(const Value& upload, const Bytes& recording) {
  PersonalActivity activity;
  activity.Sport = upload["sport_mode"].ToInteger() == 1 ? SportMode::Running : SportMode::Cycling;
  activity.FTP = int(upload["activity_FTP"].ToInteger());
  activity.Weight = float(upload["activity_weight"].ToNumber());
  activity.RawData = recording;
  ActivityDataReader::AssignCalculatedData(activity);
  activity.RawData.clear();
  Value whole = FromJson(ToJson(activity));
  for (auto& [name, value] : Value(whole).Members())
    if (value.GetKind() == Value::Kind::Number && !(std::abs(value.ToNumber()) <= MostOfAnything)) whole.Set(name, 0);
  const double kilometres = whole["activity_distance_km"].ToNumber();
  if (kilometres < 0 || kilometres > MostKilometres ||
      (kilometres > 0 && !CanBeRidden(kilometres * 1000, whole["activity_duration_sec"].ToNumber()))) {
    whole.Set("activity_distance_km", 0);
    if (activity.Sport == SportMode::Running) whole.Set("activity_burned_kcal", 0);  // they're worked out of it
  }
  for (const char* name : UploadedFields)
    if (const Value& value = upload[name]; !value.IsNull()) whole.Set(name, value);
  return whole;
}

/// Ten points of experience and a coin for each kilometre, and ten coins for the first ride of a day. Whoever cuts the
/// corners of two laps rides some metres less: to a hundred of them, the distance is what the rider reads.
void AddRewards(Call& call, Value& activity) {
  const double kilometres = std::round(activity["activity_distance_km"].ToNumber() * 10) / 10;
  Value rode = call.data.Cell("SELECT 1 FROM activities WHERE member_id = ? AND activity_daily_coin > 0 AND " RIDE_DAY
                              " = date(?, ? || ' hours')",
                              {call.member, activity["activity_create_time"], activity["activity_timezone"]});
  activity.Set("activity_new_exp", std::round(kilometres * 10));
  activity.Set("activity_new_coin", int64_t(kilometres));
  activity.Set("activity_daily_coin", kilometres >= 1 && rode.IsNull() ? 10 : 0);
}

Answer Upload(Call& call) {
  Value upload = call.Body();
  if (call.isAdministrator) call.member = upload["member_id"].ToInteger();
  return KeepActivity(call, upload);
}

/// One's own, and those of a group ride that one is part of.
Answer Detail(Call& call) {
  Value activity = call.data.Row(
      "SELECT * FROM activities WHERE activity_id = ?2 AND (member_id = ?1 OR activity_type = 'GroupRide' AND EXISTS "
      "(SELECT 1 FROM group_rides g JOIN group_riders r USING (gr_id) WHERE g.gr_uid = activity_title AND r.member_id "
      "= ?1 AND r.is_accept)) ORDER BY member_id = ?1 DESC",
      {call.member, call.Number(0)});
  if (activity.IsNull()) return {404, ""};
  Value devices = activity["activity_equip_device"];
  activity.Remove("activity_equip_device");
  if (activity["member_id"] != Value(call.member)) {  // how he rode, not what he's like and what he has
    devices = Value::Object();
    for (const char* own : {"activity_height", "activity_HRM", "activity_LTHR"}) activity.Remove(own);
  }
  return {200, Value::Object({{"activity_file", WithTitle(call, activity)}, {"activity_equip_device", devices}})};
}

/// A run counts steps and pace in place of turns and power.
Answer RunDetail(Call& call) {
  Value run = call.data.Row(
      "SELECT " RUN_COLUMNS
      ", CAST(activity_isCompleted AS INTEGER) AS activity_isCompleted, activity_elevationGain_m, activity_weight,"
      " activity_height, activity_avgPulse_bpm, activity_maxPulse_bpm, activity_avgSpeed_kph, activity_maxSpeed_kph,"
      " activity_avgCadence_rpm AS avgCadence_spm, activity_maxCadence_rpm AS maxCadence_spm,"
      " 3600 / nullif(activity_avgSpeed_kph, 0) AS avgPace_spk, 3600 / nullif(activity_maxSpeed_kph, 0) AS maxPace_spk,"
      " activity_burned_kcal, activity_FTP, activity_IF, activity_device_quality AS device_quality, activity_timezone,"
      " activity_rawdata, activity_equip_device FROM activities"
      " WHERE member_id = ? AND activity_id = ? AND sport_mode = 'Running'",
      {call.member, call.Number(0)});
  if (run.IsNull()) return {404, ""};
  Value device = run["activity_equip_device"]["device"];
  run.Remove("activity_equip_device");
  for (const char* name : {"device_id", "device_platform", "device_model"}) run.Set(name, device[name]);
  return {200, WithTitle(call, run)};
}

Answer Rides(Call& call) {
  return {200, WithTitles(call, call.data.Rows("SELECT " RIDE_COLUMNS
                                               " FROM activities WHERE member_id = ? AND sport_mode = 'Cycling' "
                                               "ORDER BY activity_create_time DESC LIMIT ? OFFSET ?",
                                               {call.member, RowsFromOffset, call.Number(0)}))};
}

Answer Runs(Call& call) {
  return {200, WithTitles(call, call.data.Rows("SELECT " RUN_COLUMNS
                                               " FROM activities WHERE member_id = ? AND sport_mode = 'Running' "
                                               "ORDER BY activity_create_time DESC LIMIT ? OFFSET ?",
                                               {call.member, RowsFromOffset, call.Number(0)}))};
}

Answer All(Call& call) {
  Value wish = call.Query("X-ActivityListRequest");
  int64_t total = call.data.Cell("SELECT count(*) FROM activities WHERE member_id = ?", {call.member}).ToInteger();
  const ListPage page(wish, size_t(total));
  Value rows = call.data.Rows(
      "SELECT " RIDE_COLUMNS " FROM activities WHERE member_id = ? ORDER BY activity_create_time DESC LIMIT ? OFFSET ?",
      {call.member, page.size, page.first});
  return {200, Value::Object({{"member_id", call.member},
                              {"page_number", page.number},
                              {"page_size", page.size},
                              {"total_pages", page.count},
                              {"total_activities", total},
                              {"activity_data", WithTitles(call, rows)}})};
}

/// A free ride's title is its route.
Answer RiddenRoutes(Call& call) {
  return {200,
          call.data.Rows(
              "SELECT activity_title AS ride_id, count(*) AS ride_count, max(activity_create_time) AS ride_last_time "
              "FROM activities WHERE member_id = ? AND activity_type = 'FreeRide' GROUP BY activity_title",
              {call.member})};
}

constexpr Endpoint endpoints[] = {
    {"PUT", "/sportrecord", Endpoint::MemberOrAdministrator, Upload, Endpoint::Recording},
    {"GET", "/activity/{id}", Endpoint::Member, Detail},
    {"GET", "/activity/running/{id}", Endpoint::Member, RunDetail},
    {"GET", "/activities", Endpoint::Member, All},
    {"GET", "/activities/cycling/{offset}", Endpoint::Member, Rides},
    {"GET", "/activities/running/{offset}", Endpoint::Member, Runs},
    {"GET", "/member/riderecord/route", Endpoint::Member, RiddenRoutes},
};

}  // namespace

Endpoints ActivityAnswers() { return endpoints; }

Answer KeepActivity(Call& call, Value upload) {
  Bytes recording;
  auto start = ParseDate(upload["activity_create_time"].ToText());
  if (!start || !FromBase64(upload["activity_rawdata"].ToText(), recording)) return {400, ""};
  if (upload["activity_id"].ToInteger() == 0)
    upload.Set("activity_id", std::stoll(Format(*start, "yyMMddHHmmss") + std::to_string(call.member)));
  Value known = call.data.Cell("SELECT 1 FROM activities WHERE member_id = ? AND activity_id = ?",
                               {call.member, upload["activity_id"]});
  if (!known.IsNull()) return {409, ""};

  Value activity = WithStatistics(upload, recording), profile = ProfileOf(call, call.member);
  if (profile.IsNull()) return {404, ""};
  Value devices = Devices(upload["activity_equip"]);
  activity.Set("member_id", call.member).Set("section_id", CurrentSection);
  activity.Set("activity_create_time", WireDate(*start));
  activity.Set("activity_timezone", std::clamp<int64_t>(upload["activity_timezone"].ToInteger(), -12, 14));
  const bool isFreeRide = upload["activity_type"].ToText() == "FreeRide";
  const Value& road = call.content.Route(upload["activity_title"].ToText());
  const bool isFinished = upload["activity_completed_flag"].ToInteger() != 0;
  activity.Set("activity_isCompleted", isFinished || (isFreeRide && HasLap(recording, road)));
  const bool isRun = upload["sport_mode"].ToInteger() == 1;
  activity.Set("sport_mode", isRun ? "Running" : "Cycling");
  activity.Set("activity_HRM", profile["member_HRM"]).Set("activity_LTHR", profile["member_LTHR"]);
  activity.Set("activity_equip_device", devices).Set("activity_device_quality", devices["quality"].ToInteger());
  AddRewards(call, activity);
  call.data.Insert("activities", StoredColumns, activity);
  Reward(call.data, call.member, activity["activity_new_exp"].ToNumber(),
         activity["activity_new_coin"].ToInteger() + activity["activity_daily_coin"].ToInteger());
  call.data.Run("UPDATE members SET member_ride_last_time = max(member_ride_last_time, ?) WHERE member_id = ?",
                {WireDate(*start), call.member});

  if (!isRun) KeepPowers(call, activity, recording);
  PayBadges(call, call.member);

  Value changes = Value::Array();
  const double grade = activity["activity_gradient"].ToNumber();
  const bool isEasier = grade > 0 && grade < 1;  // on hills half as high everybody is fast
  if (isFreeRide && !isEasier) {
    for (const Value& effort : EffortsOf(activity, recording, road))
      if (Value change = KeepBest(call.data, effort); !change.IsNull()) changes.Add(change);
  } else if (auto [course, route] = CourseOf(call, activity); course.seconds > 0) {
    KeepLongest(call.data, EffortOnWorkout(course, activity, recording));
  } else if (!course.id.empty()) {
    if (Value effort = EffortOn(course, activity, recording, call.content.Route(route)); !effort.IsNull()) {
      changes.Add(KeepResult(call.data, effort));
      // The recording's clock is read a moment after that of the race. Whoever came late has ridden for less.
      const double raced = effort["record_duration"].ToNumber(), ridden = activity["activity_duration_sec"].ToNumber();
      if (effort["record_isValid"].ToBool() && std::abs(raced - ridden) < 1)
        call.data.Run("UPDATE activities SET activity_duration_sec = ? WHERE member_id = ? AND activity_id = ?",
                      {raced, call.member, activity["activity_id"]});
    }
  }
  return {201, Value::Object({{"activity_id", activity["activity_id"]},
                              {"new_exp", activity["activity_new_exp"]},
                              {"new_coin", activity["activity_new_coin"]},
                              {"daily_coin", activity["activity_daily_coin"]},
                              {"record_update_list", changes}})};
}

}  // namespace vorlix
