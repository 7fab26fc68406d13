#include "server/riding/Races.h"

#include "server/base/Schedule.h"
#include "server/riding/GroupRides.h"
#include "server/riding/Pacing.h"
#include "server/riding/Rankings.h"
#include "server/training/Plans.h"

namespace vorlix {
namespace {

constexpr Sql CompetitionColumns =
    "competition_id competition_section competition_index competition_sponsor competition_group league_id "
    "competition_type wind_draft speed_input trainer_control competition_close_type competition_close_duration "
    "competition_route_id competition_start_segment competition_end_segment competition_loop_count "
    "competition_join_time competition_join_last_time competition_start_time competition_close_time "
    "competition_img_cover competition_img_tv competition_reward competition_result_url";
constexpr Sql EventColumns =
    "event_id event_section event_sponsor event_ispush event_route_id event_start_segment event_end_segment "
    "event_loop_count event_start_time event_end_time event_img_cover event_img_tv event_reward event_note";

/// Each time that a race takes place has a number of its own, in tens of minutes.
int SectionAt(DateTime start) { return int(start.SecondsSince(DateTime::Of(2020, 1, 1)) / 600); }

/// False when it's there already.
bool AddCompetition(Database& data, Value race, DateTime start, int index) {
  const bool hasCommonStart = HasCommonStart(race);
  const DateTime close = start.AddSeconds(race["lasts"].ToNumber(60) * 60);
  const int section = SectionAt(start);
  if (!data.Cell("SELECT 1 FROM competitions WHERE competition_id = ? AND competition_section = ?",
                 {race["competition_id"], section})
           .IsNull())
    return false;
  race.Set("competition_section", section).Set("competition_index", index);
  race.Set("competition_join_time", WireDate(start.AddSeconds(-race["opens"].ToNumber() * 60)));
  race.Set("competition_join_last_time", WireDate(hasCommonStart ? start : close));
  if (hasCommonStart) race.Set("competition_start_time", WireDate(start));
  race.Set("competition_close_time", WireDate(close));
  data.Insert("competitions", CompetitionColumns, race);
  return true;
}

Course CourseOfRace(const Value& race) {
  auto number = [&](const char* name) { return int(race[name].ToInteger()); };
  Course course{.id = race["competition_id"].ToText(),
                .type = "Competition",
                .section = number("competition_section"),
                .start = number("competition_start_segment"),
                .end = number("competition_end_segment"),
                .laps = number("competition_loop_count")};
  if (HasCommonStart(race))
    course.commonStart = ParseDate(race["competition_start_time"].ToText()).value_or(DateTime());
  return course;
}

Course CourseOfEvent(const Value& event) {
  auto number = [&](const char* name) { return int(event[name].ToInteger()); };
  return {.id = event["event_id"].ToText(),
          .type = "Event",
          .section = number("event_section"),
          .start = number("event_start_segment"),
          .end = number("event_end_segment"),
          .laps = number("event_loop_count")};
}

void PlanEvent(Database& data, Value event, DateTime now) {
  const DateTime start = LastTime(event, now);
  event.Set("event_section", SectionAt(start)).Set("event_start_time", WireDate(start));
  event.Set("event_end_time", WireDate(start.AddSeconds(event["lasts"].ToNumber(60) * 60)));
  Value known = data.Cell("SELECT event_start_time FROM events WHERE event_id = ?", {event["event_id"]});
  if (known == event["event_start_time"]) return;
  data.Run("DELETE FROM events WHERE event_id = ?", {event["event_id"]});
  data.Insert("events", EventColumns, event);
}

/// One card for each race: the next that can still be entered.
Answer Competitions(Call& call) {
  Value list = call.data.Rows(
      "SELECT *, min(competition_section) AS earliest FROM competitions WHERE competition_join_last_time > ? "
      "GROUP BY competition_id ORDER BY coalesce(competition_start_time, competition_join_time)",
      {call.Now()});
  Value whole = Value::Array();
  for (Value race : list.Items()) {
    race.Remove("earliest");
    whole.Add(race);
  }
  return whole.Size() ? Answer{200, whole} : Answer{404, ""};
}

constexpr double RememberedDays = 14;
constexpr int MostEnded = 30;

/// Whoever has finished one finds it here, though others are still under way. Races in which nobody came to the finish
/// are forgotten, and so are those that only bots have ridden.
Answer EndedCompetitions(Call& call) {
  Value list = call.data.Rows(
      "SELECT c.*, EXISTS (SELECT 1 FROM records r WHERE r.segment_id = competition_id || '_ExFull' AND "
      "r.record_section = competition_section AND r.member_id = ?1) AS competition_isparticipate FROM competitions c "
      "WHERE (competition_close_time <= ?2 OR (competition_type = 'RR' AND competition_isparticipate)) AND "
      "competition_close_time > ?3 AND EXISTS (SELECT 1 FROM records r JOIN "
      "members m USING (member_id) WHERE r.segment_id = competition_id || '_ExFull' AND r.record_section = "
      "competition_section AND m.member_userid NOT GLOB 'bot[1-8]') "
      "ORDER BY competition_close_time DESC LIMIT ?4",
      {call.member, call.Now(), WireDate(call.now.AddSeconds(-RememberedDays * 86400)), MostEnded});
  Value whole = Value::Array();
  for (Value race : list.Items())
    whole.Add(race.Set("competition_isparticipate", race["competition_isparticipate"].ToBool()));
  return whole.Size() ? Answer{200, whole} : Answer{404, ""};
}

Value RunningEvents(Call& call) {
  return call.data.Rows("SELECT * FROM events WHERE event_start_time <= ?1 AND event_end_time > ?1", {call.Now()});
}

Answer PushedEvent(Call& call) {
  const Value events = RunningEvents(call);
  for (const Value& event : events.Items())
    if (event["event_ispush"].ToBool()) return {200, event};
  return {404, ""};
}

Answer EventsOfRoute(Call& call) {
  Value whole = Value::Array();
  const Value events = RunningEvents(call);
  for (Value event : events.Items()) {
    if (event["event_route_id"].ToText() != call.parts[0]) continue;
    const Value results =
        ResultsOf(call.data, int(event["event_section"].ToInteger()), event["event_id"].ToText() + "_ExFull");
    event.Set("event_isvalid", true);
    for (const Value& result : results.Items())
      if (result["record_info"]["member_id"] == Value(call.member)) event.Set("event_rank", result);
    whole.Add(event);
  }
  return whole.Size() ? Answer{200, whole} : Answer{404, ""};
}

/// All routes, each with the event that takes place on it.
Answer Routes(Call& call) {
  const Value events = RunningEvents(call);
  Value routes = Value::Array();
  for (Value route : call.content.Routes().Items()) {
    for (const Value& event : events.Items())
      if (event["event_route_id"] == route["route_detail_info"]["route_id"])
        route.Set("route_is_event_in_progress", true).Set("route_event", event);
    routes.Add(route);
  }
  return {200, routes};
}

constexpr Endpoint endpoints[] = {
    {"GET", "/event/pushing", Endpoint::Member, PushedEvent},
    {"GET", "/events/routes/{route}", Endpoint::Member, EventsOfRoute},
    {"GET", "/competitions", Endpoint::MemberOrAdministrator, Competitions},
    {"GET", "/competitions/ended", Endpoint::Member, EndedCompetitions},
    {"GET", "/routes/v2/on/{platform}", Endpoint::Anyone, Routes},
};

}  // namespace

Endpoints RaceAnswers() { return endpoints; }

bool HasCommonStart(const Value& race) { return race["competition_type"].ToText() == "RR"; }

void PlanRaces(Database& data, const Content& content, DateTime now) {
  int index = 0;
  for (const Value& race : content.Description()["races"].Items())
    if (!content.Route(race["competition_route_id"].ToText()).IsNull())
      AddCompetition(data, race, HasCommonStart(race) ? NextTime(race, now) : LastTime(race, now), index++);
  for (const Value& event : content.Description()["events"].Items())
    if (!content.Route(event["event_route_id"].ToText()).IsNull()) PlanEvent(data, event, now);
}

std::vector<PastCourse> AddPastRaces(Call& call) {
  std::vector<PastCourse> added;
  for (Value race : call.content.Description()["races"].Items()) {
    const std::string route = race["competition_route_id"].ToText();
    if (!HasCommonStart(race) || call.content.Route(route).IsNull()) continue;
    const DateTime start = LastTime(race, call.now.AddSeconds(-race["lasts"].ToNumber(60) * 60));
    // A store that has had races since then needs no others.
    if (!call.data
             .Cell("SELECT 1 FROM competitions WHERE competition_id = ? AND competition_start_time <= ?",
                   {race["competition_id"], call.Now()})
             .IsNull() ||
        !AddCompetition(call.data, race, start, 0))
      continue;
    race.Set("competition_section", SectionAt(start)).Set("competition_start_time", WireDate(start));
    added.push_back({CourseOfRace(race), route, start});
  }
  return added;
}

std::vector<PastCourse> GetOpenCourses(Call& call) {
  std::vector<PastCourse> open;
  auto add = [&](const Course& course, const Value& route, const Value& start) {
    const Value known = call.data.Cell("SELECT 1 FROM records WHERE segment_id = ? AND record_section = ?",
                                       {course.id + "_ExFull", course.section});
    if (known.IsNull()) open.push_back({course, route.ToText(), ParseDate(start.ToText()).value_or(call.now)});
  };
  const Value races = call.data.Rows(
      "SELECT * FROM competitions WHERE competition_type <> 'RR' AND competition_join_time <= ?1 AND "
      "competition_close_time > ?1",
      {call.Now()});
  for (const Value& race : races.Items())
    add(CourseOfRace(race), race["competition_route_id"], race["competition_join_time"]);
  const Value events = RunningEvents(call);
  for (const Value& event : events.Items())
    add(CourseOfEvent(event), event["event_route_id"], event["event_start_time"]);
  return open;
}

Value RaceAt(Database& data, const std::string& id, DateTime time) {
  return data.Row(
      "SELECT * FROM competitions WHERE competition_id = ?1 AND competition_close_time > ?2 ORDER BY "
      "competition_join_time > ?2, abs(julianday(competition_join_time) - julianday(?2)) LIMIT 1",
      {id, WireDate(time)});
}

std::pair<Course, std::string> CourseOf(Call& call, const Value& activity) {
  const std::string type = activity["activity_type"].ToText(), id = activity["activity_title"].ToText();
  const Value& began = activity["activity_create_time"];
  if (type == "Competition") {
    const Value race = RaceAt(call.data, id, ParseDate(began.ToText()).value_or(call.now));
    const std::string start = race["competition_start_time"].ToText(race["competition_join_time"].ToText());
    if (race.IsNull() || start > call.Now()) return {};  // nobody has ridden what hasn't begun
    return {CourseOfRace(race), race["competition_route_id"].ToText()};
  }
  if (type == "Event") {
    const Value event = call.data.Row("SELECT * FROM events WHERE event_id = ?", {id});
    if (event.IsNull()) return {};
    Course course = CourseOfEvent(event);
    // Who set off before its end has ridden in that one, though the next has begun.
    const auto start = ParseDate(began.ToText());
    for (const Value& plan : call.content.Description()["events"].Items())
      if (start && plan["event_id"] == event["event_id"]) course.section = SectionAt(LastTime(plan, *start));
    return {course, event["event_route_id"].ToText()};
  }
  if (type == "GroupRide") {
    const Value ride = call.data.Row(
        "SELECT * FROM group_rides g WHERE gr_uid = ?1 AND gr_end_time > ?2 AND gr_start_time <= ?3 AND (?4 OR EXISTS "
        "(SELECT 1 FROM group_riders r WHERE r.gr_id = g.gr_id AND r.member_id = ?5 AND r.is_accept))",
        {id, began, call.Now(), call.isAdministrator, activity["member_id"]});
    if (ride.IsNull()) return {};
    Course course = CourseOfGroupRide(ride);
    if (ride["gr_route_target"].IsNull())
      course.seconds = WorkoutOf(call, ride["workout_id"].ToInteger())["workout_duration"].ToNumber();
    return {course, ride["gr_route_target"]["gr_route_id"].ToText()};
  }
  return {};
}

static double RollingOn(const Value& road) {
  double sum = 0, metres = 0;
  for (const Stretch& part : StretchesOf(road)) sum += part.rolling * part.metres, metres += part.metres;
  return metres > 0 ? sum / metres : 0;
}

/// Whether times on both can be compared. Another version of the app may measure the same road a little differently, or
/// note more about it.
static bool IsSameRoad(const Value& before, const Value& now) {
  const auto isNear = [](const Value& a, const Value& b, double least, double share) {
    const double first = a.ToNumber(), second = b.ToNumber();
    return a.IsNull() || b.IsNull() || std::abs(first - second) <= std::max(least, share * std::max(first, second));
  };
  const auto isAsFar = [&](const Value& a, const Value& b) { return isNear(a, b, 0.015, 0.003); };  // km
  const Value &old = before["route_segments"], &segments = now["route_segments"];
  if (before["route_loop"].ToBool() != now["route_loop"].ToBool() || old.Size() != segments.Size()) return false;
  for (size_t i = 0; i < segments.Size(); ++i)
    if (const Value& a = old.At(i), &b = segments.At(i);
        !isAsFar(a["route_segment_from_start"], b["route_segment_from_start"]) ||
        !isNear(a["route_segment_elevation"], b["route_segment_elevation"], 3, 0))
      return false;
  const double rolled = RollingOn(before), rolls = RollingOn(now);
  return isAsFar(before["route_distance"], now["route_distance"]) &&
         isNear(before["route_elevationGain"], now["route_elevationGain"], 5, 0.05) &&
         (rolled == 0 || rolls == 0 || isNear(rolled, rolls, 0, 0.15));
}

void KeepRoads(Database& data, const Content& content) {
  for (const Value& route : content.Routes().Items()) {
    const Value& info = route["route_detail_info"];
    const Value& id = info["route_id"];
    Value road = Value::Object();
    for (auto* what : {"route_loop", "route_distance", "route_segments", "route_elevationGain", "route_road_types"})
      road.Set(what, info[what]);
    const Value before = data.Cell("SELECT route FROM roads WHERE route_id = ?", {id});
    if (route["route_is_own"].ToBool() && !before.IsNull() && !IsSameRoad(before, road))  // its author has changed it
      data.Run(
          "DELETE FROM records WHERE record_type = 'Route' AND (segment_id IN (?1 || '_Full', ?1 || '_ExFull') OR "
          "segment_id GLOB ?1 || '_[0-9][0-9]_[0-9][0-9]')",
          {id});
    data.Run("INSERT OR REPLACE INTO roads VALUES (?, ?)", {id, road});
  }
}

RoomCourse CourseOfRoom(Database& data, const std::string& rideID, const Value& competition) {
  auto metres = [&](const Course& course, const Value& route) {
    return course.CountMetres(data.Cell("SELECT route FROM roads WHERE route_id = ?", {route}));
  };
  if (!competition.IsNull()) {
    const Course course = CourseOfRace(competition);
    return {metres(course, competition["competition_route_id"]), course.commonStart};
  }
  const Value ride = data.Row("SELECT * FROM group_rides WHERE gr_uid = ?", {rideID});
  if (ride["gr_route_target"].IsNull()) return {};
  return {metres(CourseOfGroupRide(ride), ride["gr_route_target"]["gr_route_id"]),
          ParseDate(ride["gr_start_time"].ToText()).value_or(DateTime())};
}

}  // namespace vorlix
