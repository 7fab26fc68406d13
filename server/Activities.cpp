// Rides and runs that the app sent, as it sent them.
#include "engine/base/Bytes.h"
#include "server/Members.h"
#include "server/Rankings.h"

namespace vorlix {
namespace {

constexpr Sql StoredColumns =
    "activity_id member_id activity_type sport_mode activity_speed_input activity_title activity_distance_km "
    "activity_duration_sec activity_gradient activity_TSS activity_new_exp activity_new_coin activity_daily_coin "
    "activity_create_time activity_end_time section_id activity_isCompleted activity_elevationGain_m activity_weight "
    "activity_height activity_avgPower_watt activity_maxPower_watt activity_nPower_watt activity_avgCadence_rpm "
    "activity_maxCadence_rpm activity_avgPulse_bpm activity_maxPulse_bpm activity_HRM activity_LTHR "
    "activity_avgSpeed_kph "
    "activity_maxSpeed_kph activity_burned_kcal activity_FTP activity_work activity_VI activity_IF activity_EF "
    "activity_PW_HR activity_timezone activity_device_quality activity_rawdata activity_equip_device";

// The columns of a list's row: all but the recording and what only the detail page shows.
#define LIST_COLUMNS                                                                                                   \
  "activity_id, member_id, activity_type, sport_mode, activity_speed_input, activity_title, activity_distance_km, "    \
  "activity_duration_sec, activity_gradient, activity_TSS, activity_new_exp, activity_new_coin, activity_daily_coin, " \
  "activity_create_time, activity_end_time"

Value Devices(const Value& json) {
  try {
    return FromJson(json.ToText());
  } catch (std::exception&) {
    return Value::Object();
  }
}

Answer Upload(Call& call) {
  Value record = call.Body();
  Bytes recording;
  auto start = ParseDate(record["activity_create_time"].ToText());
  if (!start || !FromBase64(record["activity_rawdata"].ToText(), recording)) return {400, ""};
  if (record["activity_id"].ToInteger() == 0)
    record.Set("activity_id", std::stoll(Format(*start, "yyMMddHHmmss") + std::to_string(call.member)));
  Value known = call.data.Cell("SELECT 1 FROM activities WHERE member_id = ? AND activity_id = ?",
                               {call.member, record["activity_id"]});
  if (!known.IsNull()) return {409, ""};

  record.Set("member_id", call.member).Set("section_id", CurrentSection);
  record.Set("activity_isCompleted", record["activity_completed_flag"].ToInteger() != 0);
  record.Set("sport_mode", record["sport_mode"].ToInteger() == 1 ? "Running" : "Cycling");
  record.Set("activity_equip_device", Devices(record["activity_equip"]));
  call.data.Insert("activities", StoredColumns, record);
  call.data.Run("UPDATE members SET member_ride_last_time = max(member_ride_last_time, ?) WHERE member_id = ?",
                {WireDate(*start), call.member});
  return {201, Value::Object({{"activity_id", record["activity_id"]},
                              {"new_exp", record["activity_new_exp"].ToNumber()},
                              {"new_coin", record["activity_new_coin"].ToInteger()},
                              {"daily_coin", record["activity_daily_coin"].ToInteger()},
                              {"record_update_list", Value::Array()}})};
}

Answer Detail(Call& call) {
  Value activity =
      call.data.Row("SELECT * FROM activities WHERE member_id = ? AND activity_id = ?", {call.member, call.Number(0)});
  if (activity.IsNull()) return {404, ""};
  Value devices = activity["activity_equip_device"];
  activity.Remove("activity_equip_device");
  return {200, Value::Object({{"activity_file", activity}, {"activity_equip_device", devices}})};
}

// A run counts steps and pace in place of turns and power.
Answer RunDetail(Call& call) {
  Value run = call.data.Row(
      "SELECT *, activity_avgCadence_rpm AS avgCadence_spm, activity_maxCadence_rpm AS maxCadence_spm,"
      " 3600 / nullif(activity_avgSpeed_kph, 0) AS avgPace_spk, 3600 / nullif(activity_maxSpeed_kph, 0) AS maxPace_spk,"
      " activity_device_quality AS device_quality FROM activities"
      " WHERE member_id = ? AND activity_id = ? AND sport_mode = 'Running'",
      {call.member, call.Number(0)});
  if (run.IsNull()) return {404, ""};
  Value device = run["activity_equip_device"]["device"];
  run.Remove("activity_equip_device");
  for (const char* name : {"device_id", "device_platform", "device_model"}) run.Set(name, device[name]);
  return {200, run.Set("activity_isCompleted", run["activity_isCompleted"].ToInteger())};
}

constexpr int PageSize = 20;

Answer List(Call& call, const char* sport) {
  return {200, call.data.Rows("SELECT " LIST_COLUMNS " FROM activities WHERE member_id = ? AND sport_mode = ? "
                              "ORDER BY activity_create_time DESC LIMIT ? OFFSET ?",
                              {call.member, sport, PageSize, call.Number(0)})};
}

Answer Page(Call& call) {
  Value wish = call.Query("X-ActivityListRequest");
  int64_t total = call.data.Cell("SELECT count(*) FROM activities WHERE member_id = ?", {call.member}).ToInteger();
  int64_t size = wish["page_size"].ToInteger() > 0 ? wish["page_size"].ToInteger() : std::max<int64_t>(total, 1);
  int64_t number = std::max<int64_t>(1, wish["page_number"].ToInteger());
  Value rows = call.data.Rows(
      "SELECT " LIST_COLUMNS " FROM activities WHERE member_id = ? ORDER BY activity_create_time DESC LIMIT ? OFFSET ?",
      {call.member, size, (number - 1) * size});
  return {200, Value::Object({{"member_id", call.member},
                              {"page_number", number},
                              {"page_size", size},
                              {"total_pages", (total + size - 1) / size},
                              {"total_activities", total},
                              {"activity_data", rows}})};
}

// A free ride's title is its route.
Answer RiddenRoutes(Call& call) {
  return {200,
          call.data.Rows(
              "SELECT activity_title AS ride_id, count(*) AS ride_count, max(activity_create_time) AS ride_last_time "
              "FROM activities WHERE member_id = ? AND activity_type = 'FreeRide' GROUP BY activity_title",
              {call.member})};
}

constexpr Endpoint endpoints[] = {
    {"PUT", "/sportrecord", Endpoint::Member, Upload},
    {"GET", "/activity/{id}", Endpoint::Member, Detail},
    {"GET", "/activity/running/{id}", Endpoint::Member, RunDetail},
    {"GET", "/activities", Endpoint::Member, Page},
    {"GET", "/activities/cycling/{offset}", Endpoint::Member, [](Call& call) { return List(call, "Cycling"); }},
    {"GET", "/activities/running/{offset}", Endpoint::Member, [](Call& call) { return List(call, "Running"); }},
    {"GET", "/member/riderecord/route", Endpoint::Member, RiddenRoutes},
};

}  // namespace

Endpoints ActivityEndpoints() { return endpoints; }

}  // namespace vorlix
