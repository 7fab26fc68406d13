#include "server/Sample.h"

#include "server/Members.h"
#include "server/Rankings.h"
#include "sport/speed/HotfixPowerSpeed.h"

namespace vorlix {
namespace {

struct Rider {
  const char* name;
  const char* shown;
  const char* country;
  int gender;       // 1 man, 2 woman
  int weight, ftp;  // kg, W
  const char* password;
};

// The first three can sign in; the others fill the rankings.
constexpr Rider riders[] = {
    {"rider", "Robin Rider", "TW", 1, 72, 230, "ride1234"}, {"mei", "Mei Lin", "TW", 2, 56, 205, "ride1234"},
    {"jonas", "Jonas Berg", "DE", 1, 78, 285, "ride1234"},  {"ines", "Inês Duarte", "PT", 2, 58, 232, nullptr},
    {"haruto", "Haruto Sato", "JP", 1, 61, 268, nullptr},   {"claire", "Claire Moreau", "FR", 2, 54, 189, nullptr},
    {"marco", "Marco Bellini", "IT", 1, 69, 301, nullptr},  {"lucia", "Lucía Romero", "ES", 2, 60, 214, nullptr},
    {"owen", "Owen Clarke", "GB", 1, 84, 262, nullptr},     {"yating", "Ya-Ting Chen", "TW", 2, 52, 176, nullptr},
    {"piet", "Piet de Wit", "NL", 1, 81, 318, nullptr},     {"sofia", "Sofia Lund", "SE", 2, 63, 241, nullptr}};

void AddRiders(Database& data, DateTime now) {
  for (const Rider& rider : riders) {
    bool isMan = rider.gender == 1;
    AddMember(data, now, rider.name, std::string(rider.name) + "@example.test", rider.password ? rider.password : "",
              Value::Object({{"member_display_name", rider.shown},
                             {"member_country", rider.country},
                             {"member_gender", isMan ? "Male" : "Female"},
                             {"member_birthday", "1990-05-17"},
                             {"member_height", isMan ? 178 : 166},
                             {"member_weight", rider.weight},
                             {"member_FTP", rider.ftp},
                             {"avatar_race", 1 + rider.ftp % 3},
                             {"avatar_gender", rider.gender}}));
  }
  data.Run("UPDATE members SET member_email_verified = 1");
  data.Run(
      "INSERT INTO friends (inviter, receiver, is_accept, member_friend_create_time) VALUES (1, 2, 1, ?1), (3, 1, 1, "
      "?1), (4, 1, 0, ?1)",
      {WireDate(now)});
}

// How long a rider takes. Half of a loop goes up; the other half counts as flat.
double SecondsOn(const Value& route, const Rider& rider, double power) {
  double metres = route["route_distance"].ToNumber() * 1000, climb = route["route_elevationGain"].ToNumber();
  double up = route["route_loop"].ToBool() ? metres / 2 : metres;
  if (up <= 0) return 0;
  HotfixPowerSpeed model;
  model.SetRiderWeight(float(rider.weight));
  model.SetBikeWeight(9);
  auto seconds = [&](double length, double grade) {
    model.SetGrade(float(grade * 100));
    return length / (model.GetSteadySpeed(float(power)) / 3.6);
  };
  return seconds(up, climb / up) + seconds(metres - up, 0);
}

void AddRecords(Database& data, const Value& route, DateTime now) {
  std::string id = route["route_id"].ToText(), stretch = id + "_Full";
  if (!data.Cell("SELECT 1 FROM records WHERE segment_id = ?", {stretch}).IsNull()) return;
  int64_t day = 0;
  for (const Rider& rider : riders) {
    ++day;
    if (std::string_view(rider.name) == "rider") continue;  // the newcomer's own time is still to come
    // Nobody has the same legs every day: 84 to 96 % of the hour's power.
    int form = (id.back() + rider.name[0] * 5 + rider.name[1]) % 7;
    double power = std::round(rider.ftp * (0.84 + 0.02 * form)), metres = route["route_distance"].ToNumber() * 1000;
    double seconds = SecondsOn(route, rider, power), intensity = power / rider.ftp;
    if (seconds <= 0) return;
    DateTime start = now.AddSeconds(-86400.0 * double(day) - 3000.0 * double(day % 7));
    KeepBest(data, Value::Object(
                       {{"record_section", CurrentSection},
                        {"segment_id", stretch},
                        {"member_id", data.Cell("SELECT member_id FROM members WHERE member_userid = ?", {rider.name})},
                        {"record_id", stretch + "_" + rider.name},
                        {"record_type", "Route"},
                        {"record_ride_id", id},
                        {"record_effort", 1},
                        {"record_start_time", WireDate(start)},
                        {"record_end_time", WireDate(start.AddSeconds(seconds))},
                        {"record_duration", std::round(seconds * 10) / 10},
                        {"record_distance", metres},
                        {"record_nPower", std::round(power * 1.03)},
                        {"record_avgPower", power},
                        {"record_maxPower", std::round(rider.ftp * 1.9)},
                        {"record_avgCadence", 80 + rider.ftp % 15},
                        {"record_maxCadence", 105 + rider.ftp % 15},
                        {"record_avgSpeed", std::round(metres / seconds * 36) / 10},
                        {"record_maxSpeed", std::round(metres / seconds * 58) / 10},
                        {"record_avgHR", 150 + rider.weight % 12},
                        {"record_maxHR", 172 + rider.weight % 12},
                        {"record_work", std::round(power * seconds / 1000)},
                        {"record_TSS", int(std::round(seconds / 36 * intensity * intensity))},
                        {"record_VI", 1.03},
                        {"record_IF", intensity},
                        {"record_isValid", true},
                        {"personal_activity_weight", rider.weight},
                        {"device_platform", "Linux"}}));
  }
}

}  // namespace

void AddSampleData(Database& data, const Content& content, DateTime now) {
  Database::Change change(data);
  if (data.Cell("SELECT 1 FROM members").IsNull()) AddRiders(data, now);
  for (const Value& route : content.Routes().Items()) AddRecords(data, route["route_detail_info"], now);
  change.Keep();
}

}  // namespace vorlix
