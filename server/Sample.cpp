#include "server/Sample.h"

#include "server/base/Secrets.h"
#include "server/members/Members.h"
#include "server/riding/Activities.h"
#include "server/riding/GroupRides.h"
#include "server/riding/Pacing.h"
#include "server/riding/Races.h"
#include "server/riding/Rankings.h"
#include "sport/records/ActivityFormat.h"
#include "sport/speed/HotfixPowerSpeed.h"

namespace vorlix {
namespace {

struct Rider {
  std::string name, shown, country;
  int gender;       // 1 man, 2 woman
  int weight, ftp;  // kg, W
  bool canSignIn = false;
};

constexpr const char* Password = "ride1234";

/// The first three can sign in; the others are company.
const std::vector<Rider> riders = {
    {"rider", "Robin Rider", "TW", 1, 72, 230, true}, {"mei", "Mei Lin", "TW", 2, 56, 205, true},
    {"jonas", "Jonas Berg", "DE", 1, 78, 285, true},  {"ines", "Inês Duarte", "PT", 2, 58, 232},
    {"haruto", "Haruto Sato", "JP", 1, 61, 268},      {"claire", "Claire Moreau", "FR", 2, 54, 189},
    {"marco", "Marco Bellini", "IT", 1, 69, 301},     {"lucia", "Lucía Romero", "ES", 2, 60, 214},
    {"owen", "Owen Clarke", "GB", 1, 84, 262},        {"yating", "Ya-Ting Chen", "TW", 2, 52, 176},
    {"piet", "Piet de Wit", "NL", 1, 81, 318},        {"sofia", "Sofia Lund", "SE", 2, 63, 241}};

/// Many more, for rankings that are worth a look: the same ones on every machine.
std::vector<Rider> Crowd(size_t count) {
  static constexpr const char* men[] = {"Liam", "Mateo", "Kenji", "Tom",  "Bo",   "Emil",  "Luca",
                                        "Noah", "Ivan",  "Hugo",  "Wei",  "Sam",  "Pablo", "Jan",
                                        "Aron", "Finn",  "Yusuf", "Nico", "Otto", "Ravi"};
  static constexpr const char* women[] = {"Anna", "Lea", "Yuki",  "Emma", "Zoe",  "Ida", "Nora",
                                          "Maya", "Eva", "Sara",  "Ling", "Rosa", "Kim", "Alma",
                                          "Vera", "Ada", "Petra", "Tess", "Olga", "Rina"};
  static constexpr const char* families[] = {"Novak",  "Kim",   "Silva", "Meyer", "Olsen", "Tanaka", "Costa",
                                             "Dubois", "Evans", "Huang", "Rossi", "Kaya",  "Nowak"};
  static constexpr const char* countries[] = {"CZ", "KR", "PT", "DE", "NO", "JP", "IT",
                                              "FR", "GB", "TW", "IT", "TR", "PL"};
  std::vector<Rider> crowd;
  for (size_t i = 0; i < count; ++i) {
    const bool isMan = i % 5 != 1 && i % 5 != 3;
    const size_t family = i % std::size(families), first = i / std::size(families) % 20;
    const std::string name = fmt::format("{} {}", isMan ? men[first] : women[first], families[family]);
    const int weight = (isMan ? 64 : 50) + int(i * 7 % 23);
    crowd.push_back({fmt::format("crowd{:03}", i), name, countries[family], isMan ? 1 : 2, weight,
                     int(weight * (2.1 + double(i * 11 % 23) / 10))});
  }
  return crowd;
}
constexpr size_t CrowdSize = 489;  // with the others who rode, 500

/// They keep newcomers company in races and are called what they are.
const std::vector<Rider> bots = {{"bot1", "Ada (bot)", "GB", 2, 61, 205},  {"bot2", "Bo (bot)", "NO", 1, 76, 150},
                                 {"bot3", "Chen (bot)", "TW", 1, 70, 265}, {"bot4", "Dora (bot)", "CZ", 2, 58, 175},
                                 {"bot5", "Emil (bot)", "DE", 1, 74, 235}, {"bot6", "Fabio (bot)", "IT", 1, 72, 310},
                                 {"bot7", "Gina (bot)", "PT", 2, 63, 130}, {"bot8", "Hana (bot)", "JP", 2, 55, 215}};

int64_t IdOf(Database& data, const std::string& name) {
  return data.Cell("SELECT member_id FROM members WHERE member_userid = ?", {name}).ToInteger();
}

/// A bunch is colourful. Whoever has chosen nothing wears the first of everything.
void Dress(Database& data, int64_t member) {
  struct Choice {
    const char* part;
    int first, count, each;  // each so many riders choose the same
  };
  constexpr Choice choices[] = {{"helmet", 701, 4, 2},  {"goggles", 1101, 3, 3}, {"jersey", 1201, 8, 1},
                                {"shorts", 1301, 2, 5}, {"socks", 1501, 3, 1},   {"shoes", 1601, 3, 2},
                                {"bike", 10001, 3, 1}};
  Value wears = data.Cell("SELECT member_appearance FROM members WHERE member_id = ?", {member});
  for (auto& [part, first, count, each] : choices)
    wears.Set(fmt::format("part_{}_id", part), first + member / each % count);
  data.Run("UPDATE members SET member_appearance = ? WHERE member_id = ?", {wears, member});
}

void AddRider(Database& data, DateTime now, const Rider& rider, const std::string& hash = "") {
  const bool isMan = rider.gender == 1;
  const int64_t member = AddMember(data, now, rider.name, rider.name + "@example.test", hash,
                                   Value::Object({{"member_display_name", rider.shown},
                                                  {"member_country", rider.country},
                                                  {"member_gender", isMan ? "Male" : "Female"},
                                                  {"member_birthday", "1990-05-17"},
                                                  {"member_height", isMan ? 178 : 166},
                                                  {"member_weight", rider.weight},
                                                  {"member_FTP", rider.ftp},
                                                  {"avatar_race", 1 + rider.ftp % 3},
                                                  {"avatar_gender", rider.gender}}));
  if (rider.name != "rider") Dress(data, member);  // the newcomer hasn't chosen yet
}

void AddRiders(Database& data, DateTime now) {
  const std::string hash = HashPassword(Password);
  const DateTime before = now.AddSeconds(-86400 * 45);  // they have ridden since
  for (const Rider& rider : riders) AddRider(data, before, rider, rider.canSignIn ? hash : "");
  for (const Rider& rider : Crowd(CrowdSize)) AddRider(data, before, rider);
  data.Run("UPDATE members SET member_email_verified = 1");
  data.Run(
      "INSERT INTO friends (inviter, receiver, is_accept, member_friend_create_time) VALUES (1, 2, 1, ?1), (3, 1, 1, "
      "?1), (4, 1, 0, ?1)",
      {WireDate(now)});
}

// ---- Rides of the last weeks

struct PastRide {
  const char* route;
  int day, hour, minutes, power;
};
constexpr PastRide robins[] = {{"route_lagoon", 1, 17, 42, 168},   {"route_orchard", 3, 18, 55, 181},
                               {"route_harbour", 6, 9, 35, 175},   {"route_lagoon", 8, 18, 48, 172},
                               {"route_heather", 15, 10, 66, 164}, {"route_gannet", 22, 17, 40, 185}};
constexpr PastRide meis[] = {
    {"route_kestrel", 2, 7, 44, 161}, {"route_lagoon", 4, 12, 38, 152}, {"route_cypress", 9, 7, 45, 158}};

struct Spot {
  double grade = 0, altitude = 0, rolling = 0;
};
Spot SpotAt(const std::vector<Stretch>& road, double metres) {
  for (const Stretch& part : road) {
    if (metres < part.metres) return {part.grade, part.elevation + metres * part.grade / 100, part.rolling};
    metres -= part.metres;
  }
  return {};
}

HotfixPowerSpeed ModelOf(int weight) {
  HotfixPowerSpeed model;
  model.SetRiderWeight(float(weight));
  model.SetBikeWeight(9);
  return model;
}

double LapOf(const Value& route) { return route["route_distance"].ToNumber() * 1000; }
double PlaceOf(const Value& route, size_t segment) {
  return route["route_segments"].At(segment)["route_segment_from_start"].ToNumber() * 1000;
}

/// A sample every two seconds: up and down like the road, the legs and the heart. It has the marks of the route, so
/// that what was ridden stands in the rankings.
std::string Recording(const PastRide& ride, const Value& route, int weight) {
  HotfixPowerSpeed model = ModelOf(weight);
  const auto road = StretchesOf(route);
  const size_t segments = route["route_segments"].Size();
  const double lap = LapOf(route);
  const bool isLoop = route["route_loop"].ToBool();
  ByteWriter stream;
  float distance = 0, pulse = 96;
  size_t mark = 0;
  for (int time = 0; time <= ride.minutes * 60; time += 2) {
    const double wave = std::sin(time / 97.0) + 0.5 * std::sin(time / 23.0 + ride.day);
    const bool isSprint = time % 900 > 880;  // for the fun of it
    const float power = float(ride.power * (isSprint ? 2.7 : 1 + 0.12 * wave));
    const Spot here = SpotAt(road, isLoop ? std::fmod(distance, lap) : std::min<double>(distance, lap - 1));
    model.SetGrade(float(here.grade)), model.SetCrr(float(here.rolling));
    const float speed = model.GetSteadySpeed(power);
    const bool isMark = segments > 0 && distance >= double(mark / segments) * lap + PlaceOf(route, mark % segments);
    pulse += (92 + power * 0.36f - pulse) * 0.03f;
    stream.Put(uint8_t(isMark ? 9 : 7));
    if (isMark) {
      stream.Put(SampleTag::Segment), stream.Put(uint8_t(mark % segments));
      stream.Put(SampleTag::FlagSerial), stream.Put(int(mark++));
    }
    stream.Put(SampleTag::Altitude), stream.Put(float(here.altitude));
    stream.Put(SampleTag::HeartRate), stream.Put(uint8_t(pulse));
    stream.Put(SampleTag::Cadence), stream.Put(uint8_t(86 + 5 * wave));
    stream.Put(SampleTag::Distance), stream.Put(distance);
    stream.Put(SampleTag::Speed), stream.Put(speed);
    stream.Put(SampleTag::Power), stream.Put(uint16_t(power));
    stream.Put(SampleTag::RelatTimestamp), stream.Put(float(time));
    if (isMark && mark == segments && !isLoop) break;
    distance += speed / 3.6f * 2;
  }
  return ToBase64(stream.data);
}

void KeepRide(Call& call, const Rider& rider, const char* type, const std::string& title, DateTime start,
              const PastRide& ride) {
  call.member = IdOf(call.data, rider.name);
  KeepActivity(call,
               Value::Object({{"activity_type", type},
                              {"activity_title", title},
                              {"activity_create_time", WireDate(start)},
                              {"activity_end_time", WireDate(start.AddSeconds(ride.minutes * 60))},
                              {"activity_timezone", 0},
                              {"activity_FTP", rider.ftp},
                              {"activity_weight", rider.weight},
                              {"activity_gradient", 1},
                              {"activity_completed_flag", 1},
                              {"sport_mode", 0},
                              {"activity_rawdata", Recording(ride, call.content.Route(ride.route), rider.weight)}}));
}

void AddRide(Call& call, const Rider& rider, const PastRide& ride) {
  const auto today = call.now.Split();
  const DateTime start =
      DateTime::Of(today.year, today.month, today.day, ride.hour, 12).AddSeconds(-86400.0 * ride.day);
  KeepRide(call, rider, "FreeRide", ride.route, start, ride);
}

/// What two of the rides have shown, weeks apart: he gets better.
void AddTests(Database& data, const Rider& rider) {
  const int64_t member = IdOf(data, rider.name);
  const Value rides = data.Rows(
      "SELECT activity_id, activity_create_time FROM activities WHERE member_id = ? AND activity_title IN "
      "('route_gannet', 'route_orchard') ORDER BY activity_create_time",
      {member});
  int watts = rider.ftp - 9 * int(rides.Size() - 1);
  for (const Value& ride : rides.Items()) {
    data.Run(
        "INSERT INTO abilities (member_id, ability_type, ability_value, personal_activity_id, ability_create_time) "
        "VALUES (?, 'FTP', ?, ?, ?)",
        {member, watts, ride["activity_id"], ride["activity_create_time"]});
    watts += 9;
  }
}

// ---- Results

/// How long a rider takes on a part of a route, or over some laps of it.
double SecondsOn(const Value& route, double from, double metres, int weight, double power) {
  constexpr double Step = 50;  // m
  HotfixPowerSpeed model = ModelOf(weight);
  const auto road = StretchesOf(route);
  double seconds = 0;
  for (double ridden = 0; ridden < metres; ridden += Step) {
    const Spot here = SpotAt(road, std::fmod(from + ridden, LapOf(route)));
    model.SetGrade(float(here.grade)), model.SetCrr(float(here.rolling));
    seconds += std::min(Step, metres - ridden) / model.GetSteadySpeed(float(power)) * 3.6;
  }
  return seconds;
}

/// Nobody has the same legs every day: 84 to 96 % of the hour's power.
double PowerOf(const Rider& rider, const std::string& id) {
  const int form = (id.back() + rider.name[0] * 5 + rider.name[1]) % 7;
  return std::round(rider.ftp * (0.84 + 0.02 * form));
}

struct Result {
  std::string stretch, ride, type;
  int section;
  double metres, seconds, power;
  DateTime start;
};

/// A damaged store may have lost the rider, and who has ridden there has a time already.
void AddResult(Database& data, const Rider& rider, int64_t member, const Result& result) {
  if (data.Cell("SELECT 1 FROM members WHERE member_id = ?1 AND member_id NOT IN (SELECT member_id FROM records WHERE "
                "record_section = ?2 AND segment_id = ?3)",
                {member, result.section, result.stretch})
          .IsNull())
    return;
  const double seconds = result.seconds, power = result.power, intensity = power / rider.ftp;
  AddRecord(data, Value::Object({{"record_section", result.section},
                                 {"segment_id", result.stretch},
                                 {"member_id", member},
                                 {"record_id", result.stretch + "_" + rider.name},
                                 {"record_type", result.type},
                                 {"record_ride_id", result.ride},
                                 {"record_effort", 1},
                                 {"record_start_time", WireDate(result.start)},
                                 {"record_end_time", WireDate(result.start.AddSeconds(seconds))},
                                 {"record_duration", std::round(seconds * 100) / 100},
                                 {"record_distance", result.metres},
                                 {"record_nPower", std::round(power * 1.03)},
                                 {"record_avgPower", power},
                                 {"record_maxPower", std::round(rider.ftp * 1.7) + double(member * 37 % 101)},
                                 {"record_avgCadence", 80 + rider.ftp % 15},
                                 {"record_maxCadence", 105 + rider.ftp % 15},
                                 {"record_avgSpeed", std::round(result.metres / seconds * 36) / 10},
                                 {"record_maxSpeed", std::round(result.metres / seconds * 58) / 10},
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

/// So many hours ago, or not quite as many where the season has only just begun.
DateTime InSeason(DateTime now, double hours) {
  constexpr double Longest = 40 * 24;
  return now.AddSeconds(-3600 * hours * std::min(now.SecondsSince(SeasonStart(now)) / 3600 / Longest, 1.0));
}

/// On the first route hundreds have ridden, and Mei is the hundredth.
constexpr int MeisPlace = 100;

void AddCrowd(Database& data, const Value& route, const std::string& stretch, DateTime now) {
  const Rider& mei = riders[1];
  const int season = SeasonAt(now);
  const Value best = data.Row(
      "SELECT record_duration, record_avgPower FROM records WHERE record_section = ? AND segment_id = ? AND member_id "
      "= ?",
      {season, stretch, IdOf(data, mei.name)});
  if (best.IsNull()) return;
  const double time = best["record_duration"].ToNumber(), power = best["record_avgPower"].ToNumber();
  const int64_t known =
      data.Cell("SELECT count(*) FROM records WHERE record_section = ? AND segment_id = ? AND record_duration < ?",
                {season, stretch, time})
          .ToInteger();
  const auto crowd = Crowd(CrowdSize);
  const int64_t firstMember = IdOf(data, crowd[0].name), faster = std::max<int64_t>(0, MeisPlace - 1 - known);
  for (size_t i = 0; i < crowd.size(); ++i) {
    const Rider& rider = crowd[i];
    const double place = int64_t(i) < faster ? -0.3 * std::pow((double(i) + 1) / double(faster), 1.6)
                                             : 0.9 * std::pow(double(int64_t(i) - faster + 1) / double(CrowdSize), 1.3);
    const double seconds = time * (1 + place);
    AddResult(data, rider, firstMember + int64_t(i),
              {stretch, route["route_id"].ToText(), "Route", season, LapOf(route), seconds,
               std::round(power * std::pow(time / seconds, 2.2) * rider.weight / mei.weight),
               InSeason(now, double(i * 7 % 900 + 5))});
  }
}

/// Whoever has ridden all of a route has a time on each of its stretches.
void AddStretches(Database& data, const Value& route, const std::string& whole, int season) {
  const std::string id = route["route_id"].ToText();
  const size_t count = route["route_segments"].Size();
  auto secondsOn = [&](double from, double metres) { return SecondsOn(route, from, metres, 70, 200); };
  for (size_t i = 0; i + (route["route_loop"].ToBool() ? 0 : 1) < count; ++i) {
    const size_t next = (i + 1) % count;
    const double from = PlaceOf(route, i), metres = (next ? PlaceOf(route, next) : LapOf(route)) - from;
    data.Run("CREATE TEMP TABLE part AS SELECT * FROM records WHERE record_section = ? AND segment_id = ?",
             {season, whole});
    data.Run(
        "UPDATE part SET segment_id = ?1, record_id = ?1 || '_' || member_id, record_distance = ?2, "
        "record_duration = round(record_duration * ?3, 2), record_work = record_work * ?3, record_TSS = record_TSS * "
        "?3",
        {fmt::format("{}_{:02}_{:02}", id, i, next), metres, secondsOn(from, metres) / secondsOn(0, LapOf(route))});
    data.Run("INSERT OR IGNORE INTO records SELECT * FROM part");
    data.Run("DROP TABLE part");
  }
}

void AddRecords(Database& data, const Value& route, DateTime now, bool isFirst) {
  const std::string id = route["route_id"].ToText(), stretch = id + "_Full";
  const int season = SeasonAt(now);
  if (!data.Cell("SELECT 1 FROM records WHERE record_section = ? AND segment_id = ? AND member_id = ?",
                 {season, stretch, IdOf(data, riders.back().name)})
           .IsNull())
    return;
  int64_t day = 0;
  for (const Rider& rider : riders) {
    ++day;
    if (rider.name == "rider") continue;  // the newcomer's other times are still to come
    const double power = PowerOf(rider, id), seconds = SecondsOn(route, 0, LapOf(route), rider.weight, power);
    if (seconds <= 0) return;
    AddResult(data, rider, IdOf(data, rider.name),
              {stretch, id, "Route", season, LapOf(route), seconds, power,
               InSeason(now, 24.0 * double(day) + double(day % 7))});
  }
  if (isFirst && IdOf(data, Crowd(1)[0].name)) AddCrowd(data, route, stretch, now);
  AddStretches(data, route, stretch, season);
}

/// Robin leaves races to the newcomer who signs in with his name, but he's been out with his group.
bool HasRidden(Database& data, const Course& course, size_t rider) {
  if (course.type != "GroupRide") return rider > 0;
  return !data.Cell("SELECT 1 FROM group_riders JOIN group_rides USING (gr_id) WHERE gr_uid = ? AND member_id = ?",
                    {course.id, IdOf(data, riders[rider].name)})
              .IsNull();
}

/// All went off together, or each when he liked until `end`.
void AddResults(Call& call, const PastCourse& past, size_t count, DateTime end = {}) {
  const auto& [course, routeId, start] = past;
  const Value& route = call.content.Route(routeId);
  const std::string stretch = course.id + "_ExFull";
  const double from = PlaceOf(route, size_t(course.start)), metres = course.CountMetres(route);
  for (size_t i = 0; i <= count && i < riders.size(); ++i) {
    if (!HasRidden(call.data, course, i)) continue;
    const Rider& rider = riders[i];
    const double power = PowerOf(rider, course.id), seconds = SecondsOn(route, from, metres, rider.weight, power);
    const DateTime began =
        end == DateTime() ? start : start.AddSeconds(end.SecondsSince(start) * double(i) / double(count + 1));
    if (seconds <= 0 || (end != DateTime() && began.AddSeconds(seconds) > end)) continue;
    AddResult(call.data, rider, IdOf(call.data, rider.name),
              {stretch, course.id, course.type, course.section, metres, seconds, power, began});
  }
}

/// Whoever has a result of a group ride has that ride, too. The first two have rides of their own.
void AddGroupRiders(Call& call, const PastCourse& past) {
  const auto& [course, routeId, start] = past;
  const Value& route = call.content.Route(routeId);
  for (size_t i = 2; i < riders.size(); ++i) {
    if (!HasRidden(call.data, course, i)) continue;
    const double power = PowerOf(riders[i], course.id),
                 seconds = SecondsOn(route, 0, course.CountMetres(route), riders[i].weight, power);
    KeepRide(call, riders[i], "GroupRide", course.id, start,
             {routeId.c_str(), 0, 0, int(seconds / 60) + 1, int(power)});
  }
}

}  // namespace

void AddSampleData(Call& call) {
  Database& data = call.data;
  Database::Change change(data);
  KeepRoads(data, call.content);
  const bool isNew = data.Cell("SELECT 1 FROM members").IsNull();
  if (isNew) {
    AddRiders(data, call.now);
    for (const PastRide& ride : robins) AddRide(call, riders[0], ride);
    for (const PastRide& ride : meis) AddRide(call, riders[1], ride);
    AddTests(data, riders[0]);
  }
  for (const Rider& bot : bots)
    if (!IdOf(data, bot.name)) AddRider(data, call.now, bot);
  bool isFirst = true;
  for (const Value& route : call.content.Routes().Items())
    if (!route["route_is_own"].ToBool())
      AddRecords(data, route["route_detail_info"], call.now, std::exchange(isFirst, false));
  PlanRaces(data, call.content, call.now);
  for (const PastCourse& race : AddPastRaces(call)) AddResults(call, race, 9);
  for (const PastCourse& open : GetOpenCourses(call)) AddResults(call, open, 11, call.now);
  if (data.Cell("SELECT 1 FROM group_rides").IsNull() && IdOf(data, riders[2].name))
    for (const Value& plan : call.content.Description()["rides"].Items())
      if (const auto past = AddGroupRide(call, plan)) {
        AddGroupRiders(call, *past);
        AddResults(call, *past, riders.size());
      }
  change.Keep();
}

}  // namespace vorlix
