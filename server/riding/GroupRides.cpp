// Rides that members plan together: who may see, enter and end one, and when it takes place again.
#include "sport/service/GroupRides.h"

#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "server/base/Schedule.h"
#include "server/base/Texts.h"
#include "server/members/Members.h"
#include "server/riding/GroupRides.h"
#include "server/riding/Rankings.h"
#include "server/training/Plans.h"

namespace vorlix {
namespace {

constexpr Sql RideColumns =
    "gr_uid gr_title gr_access gr_mode gr_sport gr_section gr_cover_id gr_intensity gr_join_time gr_start_time "
    "gr_end_time gr_founder gr_create_time gr_route_target workout_id gr_repeat gr_first_time gr_mark";
constexpr size_t MostGuests = 200;
constexpr double MostLaps = 1000;

#define GROUP_RIDER \
  "m.member_id AS gr_member_id, m.member_display_name, m.member_country, m.member_weight, m.member_FTP"

Value HeadOf(Call& call, Value ride) {
  ride.Set("gr_title", TitleOf(call, ride, PageLanguage(call)));
  Value founder = call.data.Row("SELECT " GROUP_RIDER " FROM members m WHERE m.member_id = ?", {ride["gr_founder"]});
  ride.Set("gr_founder", founder.Set("gr_member_is_accept", true));
  for (const char* own : {"gr_route_target", "workout_id", "gr_repeat", "gr_first_time", "gr_mark"}) ride.Remove(own);
  return ride;
}

Value RidersOf(Call& call, const Value& ride) {
  return call.data.Rows("SELECT " GROUP_RIDER
                        ", r.is_accept AS gr_member_is_accept FROM group_riders r JOIN members m "
                        "USING (member_id) WHERE r.gr_id = ? ORDER BY r.is_accept DESC, m.member_display_name",
                        {ride["gr_id"]});
}

Value ChallengeOf(Call& call, const Value& ride) {
  const std::string stretch = ride["gr_uid"].ToText() + "_ExFull";
  return Value::Object({{"gr_info", HeadOf(call, ride)},
                        {"gr_route_target", ride["gr_route_target"]},
                        {"gr_members", RidersOf(call, ride)},
                        {"gr_ranks", ResultsOf(call.data, int(ride["gr_section"].ToInteger()), stretch)}});
}

Value WorkoutRideOf(Call& call, const Value& ride) {
  return Value::Object({{"gr_info", HeadOf(call, ride)},
                        {"gr_workout", WorkoutOf(call, ride["workout_id"].ToInteger())},
                        {"gr_members", RidersOf(call, ride)}});
}

/// By which the app finds a ride that a mail tells of.
std::string AddressOf(const Value& ride) {
  return fmt::format("vorlix://groupride/{}/{}", ride["gr_id"].ToInteger(), ride["gr_mode"].ToText());
}

/// The topic names who planned the ride. Where it can still be seen, the app makes a button of its address. What was
/// said of it before in the same words goes: who changes a plan five times sends one mail.
void SendRideMail(Call& call, const Value& ride, int64_t rider, const char* topic, const char* text, bool hasPlace) {
  const std::string founder =
      call.data.Cell("SELECT member_display_name FROM members WHERE member_id = ?", {ride["gr_founder"]}).ToText();
  Value head = Value::Object(), body = Value::Object();
  for (const char* language : ServiceLanguages) {
    head.Set(language, Say(language, topic, founder, TitleOf(call, ride, language)));
    body.Set(language, ServiceText(language, text) + (hasPlace ? "\n" + AddressOf(ride) : ""));
  }
  if (hasPlace) call.data.Run("DELETE FROM mails WHERE Receiver = ? AND Body = ?", {rider, body});
  SendMail(call.data, call.now, rider, "GroupRide", head, body, {ride["gr_founder"].ToInteger(), founder});
}

void SendInvitation(Call& call, const Value& ride, int64_t guest) {
  const bool isRun = ride["gr_sport"].ToText() == "Running";
  SendRideMail(call, ride, guest, isRun ? "INVITES_TO_RUN" : "INVITES_TO_RIDE", "INVITATION", true);
}

Value RideWith(Call& call, int64_t id) { return call.data.Row("SELECT * FROM group_rides WHERE gr_id = ?", {id}); }

bool IsIn(Call& call, const Value& ride, int64_t member) {
  return ride["gr_founder"] == Value(member) ||
         !call.data.Cell("SELECT 1 FROM group_riders WHERE gr_id = ? AND member_id = ?", {ride["gr_id"], member})
              .IsNull();
}
bool MaySee(Call& call, const Value& ride) {
  return call.isAdministrator || ride["gr_access"].ToText() != "Private" || IsIn(call, ride, call.member);
}

// ---- Planning

/// The service's workouts, and one's own.
bool MayPlan(Call& call, int64_t workout) {
  const Value known = WorkoutOf(call, workout);
  return known.Size() > 0 &&
         (known["workout_type"].ToText() == "Official" || known["workout_owner"] == Value(call.member));
}

/// A ride keeps its workout, also when that was removed since.
bool IsRide(Call& call, const Value& wish, const Value& plannedWorkout = {}) {
  const auto start = ParseDate(wish["gr_start_time"].ToText()), end = ParseDate(wish["gr_end_time"].ToText());
  if (!start || !end || *end <= call.now || *end <= *start || end->SecondsSince(*start) > LongestGroupRide ||
      start->SecondsSince(call.now) > FarthestGroupRide || !IsName(wish["gr_title"]))
    return false;
  const Value& target = wish["gr_route_target"];
  if (target.IsNull()) {
    const Value& workout = wish["gr_workout_target"]["workout_id"];
    return (!workout.IsNull() && workout == plannedWorkout) || MayPlan(call, workout.ToInteger());
  }
  const Value& route = call.content.Route(target["gr_route_id"].ToText());
  auto isOnRoute = [&](const Value& place) {
    return place.ToInteger() >= -1 && place.ToInteger() <= int64_t(route["route_segments"].Size());
  };
  return !route.IsNull() && std::abs(target["gr_loop_count"].ToNumber()) <= MostLaps &&
         isOnRoute(target["gr_start_segment"]) && isOnRoute(target["gr_end_segment"]);
}

Value Sound(Call& call, Value wish) {
  wish.Set("workout_id", wish["gr_workout_target"]["workout_id"]);
  wish.Set("gr_founder", call.member).Set("gr_section", 0).Set("gr_create_time", call.Now());
  const auto start = *ParseDate(wish["gr_start_time"].ToText());
  const auto join = ParseDate(wish["gr_join_time"].ToText());
  wish.Set("gr_start_time", WireDate(start)).Set("gr_first_time", WireDate(start));
  wish.Set("gr_end_time", WireDate(*ParseDate(wish["gr_end_time"].ToText())));
  wish.Set("gr_join_time", WireDate(join && *join <= start ? *join : start));
  if (const std::string unit = wish["gr_repeat"].ToText(); unit != "Week" && unit != "Month") wish.Remove("gr_repeat");
  return wish;
}

void Invite(Call& call, const Value& ride, const Value& guests) {
  size_t count = 0;
  for (const Value& guest : guests.Items()) {
    const Value& member = guest["gr_member_id"];
    if (++count > MostGuests || member == Value(call.member) ||
        call.data.Cell("SELECT 1 FROM members WHERE member_id = ?", {member}).IsNull())
      continue;
    if (call.data.Run("INSERT OR IGNORE INTO group_riders VALUES (?, ?, 0)", {ride["gr_id"], member}))
      SendInvitation(call, ride, member.ToInteger());
  }
}

/// What its riders have said yes to.
std::string AgreedOn(const Value& ride) {
  return ride["gr_sport"].ToText() + ride["gr_join_time"].ToText() + ride["gr_start_time"].ToText() +
         ride["workout_id"].ToText() +
         ToJson(FromValue<GroupRideRouteTarget>(ride["gr_route_target"]), JsonStyle::Plain);
}

/// By mail, to everybody who comes or was asked.
void TellRiders(Call& call, const Value& ride, const char* topic, const char* text, bool hasPlace) {
  const Value riders = call.data.Rows("SELECT member_id FROM group_riders WHERE gr_id = ? AND member_id <> ?",
                                      {ride["gr_id"], ride["gr_founder"]});
  for (const Value& rider : riders.Items())
    SendRideMail(call, ride, rider["member_id"].ToInteger(), topic, text, hasPlace);
}

/// Only who planned it changes it, and not once others wait at the line.
template <Value (*Show)(Call&, const Value&)>
Answer Change(Call& call, int64_t id) {
  const Value ride = RideWith(call, id);
  Value wish = call.Body();
  if (ride.IsNull()) return {404, ""};
  if (ride["gr_founder"] != Value(call.member)) return {403, ""};
  const bool isOtherKind = wish["gr_route_target"].IsNull() != ride["gr_route_target"].IsNull();
  if (!IsRide(call, wish, ride["workout_id"]) || isOtherKind || ride["gr_join_time"].ToText() <= call.Now())
    return {400, ""};
  wish = Sound(call, wish);
  for (const char* kept : {"gr_uid", "gr_create_time", "gr_mode"}) wish.Remove(kept);
  call.data.Update("group_rides", RideColumns, wish, "gr_id = ?", {ride["gr_id"]});
  Value guests = Value::Array({call.member});
  for (const Value& guest : wish["gr_members"].Items()) guests.Add(guest["gr_member_id"]);
  call.data.Run(
      "DELETE FROM group_riders WHERE gr_id = ? AND NOT is_accept AND member_id NOT IN (SELECT value FROM "
      "json_each(?))",
      {ride["gr_id"], guests});
  const Value changed = RideWith(call, id);
  if (AgreedOn(changed) != AgreedOn(ride)) TellRiders(call, changed, "CHANGES_RIDE", "RIDE_CHANGED", true);
  Invite(call, changed, wish["gr_members"]);
  return {200, Show(call, changed)};
}
template <Value (*Show)(Call&, const Value&)>
Answer ChangeOne(Call& call) {
  return Change<Show>(call, call.Number(0));
}

/// Whose answer got lost sends it again, with the same mark: then it's changed to what is wished now.
template <Value (*Show)(Call&, const Value&)>
Answer Plan(Call& call) {
  Value wish = call.Body();
  const Value known = call.data.Cell("SELECT gr_id FROM group_rides WHERE gr_founder = ? AND gr_mark = ?",
                                     {call.member, wish["gr_mark"]});
  if (!known.IsNull()) {
    Change<Show>(call, known.ToInteger());
    return {201, Show(call, RideWith(call, known.ToInteger()))};
  }
  if (!IsRide(call, wish)) return {400, ""};
  wish = Sound(call, wish).Set("gr_uid", NewGroupRideCode());
  const int64_t id = call.data.Insert("group_rides", RideColumns, wish);
  call.data.Run("INSERT INTO group_riders VALUES (?, ?, 1)", {id, call.member});
  const Value ride = RideWith(call, id);
  Invite(call, ride, wish["gr_members"]);
  return {201, Show(call, ride)};
}

// ---- Taking part

Answer Join(Call& call) {
  const Value ride = RideWith(call, call.Number(0));
  if (ride.IsNull()) return {404, ""};
  if (!MaySee(call, ride) || ride["gr_end_time"].ToText() <= call.Now()) return {400, ""};
  call.data.Run("INSERT INTO group_riders VALUES (?, ?, 1) ON CONFLICT DO UPDATE SET is_accept = 1",
                {ride["gr_id"], call.member});
  return {};
}

/// Who planned a ride calls it off, as long as nobody rides; anybody else leaves it.
Answer Leave(Call& call) {
  const Value ride = RideWith(call, call.Number(0));
  if (ride.IsNull()) return {404, ""};
  if (ride["gr_founder"] == Value(call.member) && ride["gr_start_time"].ToText() <= call.Now()) return {400, ""};
  if (ride["gr_founder"] == Value(call.member)) {
    call.data.Run("DELETE FROM mails WHERE instr(Body, ?)", {AddressOf(ride)});  // they'd lead nowhere
    TellRiders(call, ride, "CALLS_OFF_RIDE", "RIDE_CALLED_OFF", false);
    call.data.Run("DELETE FROM group_rides WHERE gr_id = ?", {ride["gr_id"]});
    return {};
  }
  const int left =
      call.data.Run("DELETE FROM group_riders WHERE gr_id = ? AND member_id = ?", {ride["gr_id"], call.member});
  return {left ? 200 : 403, ""};
}

template <Value (*Show)(Call&, const Value&)>
Answer Detail(Call& call) {
  const Value ride = RideWith(call, call.Number(0));
  return ride.IsNull() || !MaySee(call, ride) ? Answer{404, ""} : Answer{200, Show(call, ride)};
}

// ---- The list

GroupRideStatus StatusOf(const Value& ride, const std::string& now) {
  if (ride["gr_end_time"].ToText() <= now) return GroupRideStatus::Ended;
  if (ride["gr_start_time"].ToText() <= now) return GroupRideStatus::Started;
  return ride["gr_join_time"].ToText() <= now ? GroupRideStatus::Ready : GroupRideStatus::Scheduled;
}

Answer List(Call& call) {
  const Value asked = call.Query("X-GroupRideListRequest");
  const auto wish = FromValue<GroupRideListRequest>(asked);
  const int status = wish.Status == GroupRideStatus::None ? int(GroupRideStatus::All) : int(wish.Status);
  const bool onlyOwn = wish.Filter == GroupRideFilter::Join;
  const Value known = call.data.Rows(
      "SELECT g.*, r.is_accept AS gr_is_joined, (SELECT count(*) FROM group_riders a WHERE a.gr_id = g.gr_id AND "
      "a.is_accept) AS gr_accept_member_count FROM group_rides g LEFT JOIN group_riders r ON r.gr_id = g.gr_id AND "
      "r.member_id = ?1 WHERE r.member_id IS NOT NULL OR (g.gr_access IS NOT 'Private' AND NOT ?2) "
      "ORDER BY g.gr_end_time <= ?3, CASE WHEN g.gr_end_time <= ?3 THEN -julianday(g.gr_start_time) ELSE "
      "julianday(g.gr_start_time) END, g.gr_id",
      {call.member, onlyOwn, call.Now()});
  const bool isHistory = wish.Status == GroupRideStatus::Played;  // an invitation that nobody accepted is none
  std::vector<const Value*> fitting;
  for (const Value& ride : known.Items())
    if (int(StatusOf(ride, call.Now())) & status && !(isHistory && onlyOwn && !ride["gr_is_joined"].ToBool()))
      fitting.push_back(&ride);
  if (isHistory)  // the last one first, though it may still go on
    std::ranges::stable_sort(fitting, std::greater(),
                             [](const Value* ride) { return (*ride)["gr_start_time"].ToText(); });

  const ListPage page(asked, fitting.size());
  Value rides = Value::Array();
  for (int64_t i = page.first; i < page.end; ++i) {
    const Value& ride = *fitting[size_t(i)];
    Value row = HeadOf(call, ride);
    if (const Value& target = ride["gr_route_target"]; !target.IsNull())
      row.Set("gr_route_id", target["gr_route_id"]).Set("gr_loop_count", target["gr_loop_count"].ToText());
    else
      row.Set("workout_title", WorkoutOf(call, ride["workout_id"].ToInteger())["workout_title"]);
    rides.Add(row.Set("gr_is_joined", ride["gr_is_joined"].ToBool()).Set("gr_members", RidersOf(call, ride)));
  }
  return {200, Value::Object({{"member_id", call.member},
                              {"gr_status", asked["gr_status"]},
                              {"gr_filter", asked["gr_filter"]},
                              {"total_pages", page.count},
                              {"total_groups", fitting.size()},
                              {"gr_data", rides}})};
}

constexpr Endpoint endpoints[] = {
    {"GET", "/grouprides", Endpoint::MemberOrAdministrator, List},
    {"PUT", "/groupride/{id}", Endpoint::Member, Join},
    {"DELETE", "/groupride/{id}", Endpoint::Member, Leave},
    {"GET", "/groupride/challenge/{id}", Endpoint::MemberOrAdministrator, Detail<ChallengeOf>},
    {"PUT", "/groupride/challenge/create", Endpoint::Member, Plan<ChallengeOf>},
    {"PUT", "/groupride/challenge/update/{id}", Endpoint::Member, ChangeOne<ChallengeOf>},
    {"GET", "/groupride/workout/{id}", Endpoint::Member, Detail<WorkoutRideOf>},
    {"PUT", "/groupride/workout/create", Endpoint::Member, Plan<WorkoutRideOf>},
    {"PUT", "/groupride/workout/update/{id}", Endpoint::Member, ChangeOne<WorkoutRideOf>},
};

}  // namespace

Endpoints GroupRideAnswers() { return endpoints; }

std::string NewGroupRideCode() { return "gr" + ToHex(RandomBytes(8)); }

Course CourseOfGroupRide(const Value& ride) {
  const Value& target = ride["gr_route_target"];
  Course course{.id = ride["gr_uid"].ToText(),
                .type = "GroupRide",
                .section = int(ride["gr_section"].ToInteger()),
                .start = int(target["gr_start_segment"].ToInteger()),
                .end = int(target["gr_end_segment"].ToInteger()),
                .laps = int(target["gr_loop_count"].ToInteger()),
                .isForAll = true};
  if (HasCommonStart(target)) course.commonStart = ParseDate(ride["gr_start_time"].ToText()).value_or(DateTime());
  return course;
}

std::string TitleOf(const Call& call, const Value& ride, std::string_view language) {
  const Value &title = ride["gr_title"], &plans = call.content.Description()["rides"];
  for (const Value& plan : plans.Items())
    if (plan["gr_title"] == title &&
        plan["founder"] ==
            call.data.Cell("SELECT member_userid FROM members WHERE member_id = ?", {ride["gr_founder"]}))
      return plan["titles"][language].ToText(title.ToText());
  return title.ToText();
}

std::optional<PastCourse> AddGroupRide(Call& call, const Value& plan) {
  auto memberNamed = [&](const Value& name) {
    return call.data.Cell("SELECT member_id FROM members WHERE member_userid = ?", {name}).ToInteger();
  };
  const std::string route = plan["gr_route_target"]["gr_route_id"].ToText();
  const int64_t workout = WorkoutNumber(call.content, plan["workout"].ToText()), founder = memberNamed(plan["founder"]);
  if (!founder || (workout == 0 && call.content.Route(route).IsNull())) return {};
  Value ride = plan;
  ride.Set("gr_founder", founder).Set("gr_section", 0).Set("gr_create_time", call.Now());
  ride.Set("gr_access", plan["gr_access"].ToText("Public")).Set("gr_sport", plan["gr_sport"].ToText("Cycling"));
  if (workout) ride.Set("workout_id", workout);
  auto add = [&](DateTime start, const std::string& repeat) {
    ride.Set("gr_uid", NewGroupRideCode()).Set("gr_start_time", WireDate(start)).Set("gr_first_time", WireDate(start));
    ride.Set("gr_join_time", WireDate(start.AddSeconds(-900)));
    ride.Set("gr_end_time", WireDate(start.AddSeconds(plan["lasts"].ToNumber(60) * 60)));
    ride.Remove("gr_repeat");
    if (!repeat.empty()) ride.Set("gr_repeat", repeat);
    const int64_t id = call.data.Insert("group_rides", RideColumns, ride);
    call.data.Run("INSERT INTO group_riders VALUES (?, ?, 1)", {id, founder});
    for (const Value& name : plan["members"].Items()) {
      const int64_t member = memberNamed(name);
      if (!member) continue;
      const bool isAsked = name.ToText() == "rider" && start > call.now;  // the newcomer still has to say yes
      call.data.Run("INSERT OR IGNORE INTO group_riders VALUES (?, ?, ?)", {id, member, !isAsked});
      if (isAsked) SendInvitation(call, Value(ride).Set("gr_id", id), member);
    }
  };
  add(NextTime(plan, call.now), plan["repeat"].ToText());
  if (plan["repeat"].ToText() != "Week" || workout) return {};
  const DateTime last = LastTime(plan, call.now.AddSeconds(-86400));
  add(last, "");
  return PastCourse{CourseOfGroupRide(ride), route, last};
}

/// Moves a ride that comes again to the first of its times after that one.
static void MoveOn(Value& ride, DateTime after) {
  auto time = [&](const char* name) { return ParseDate(ride[name].ToText()).value_or(after); };
  const DateTime first = time("gr_first_time"), start = time("gr_start_time");
  const std::string unit = ride["gr_repeat"].ToText();
  DateTime next = first;
  for (int count = 1; next <= after && count < 5000; ++count) next = Repeated(first, unit, count);
  for (const char* name : {"gr_join_time", "gr_start_time", "gr_end_time"})
    ride.Set(name, WireDate(next.AddSeconds(time(name).SecondsSince(start))));
}

/// While the computer's clock was far ahead, a ride may have gone there. It comes back, behind those that were planned
/// before: they still stand.
static void BringRidesBack(Call& call) {
  constexpr double LongestGap = 32 * 86400;
  const std::string farthest = WireDate(call.now.AddSeconds(LongestGap));
  const Value lost = call.data.Rows(
      "SELECT * FROM group_rides WHERE gr_repeat IS NOT NULL AND gr_start_time > ? AND gr_start_time > gr_first_time "
      "AND gr_first_time <= ?",
      {farthest, WireDate(call.now)});
  for (Value ride : lost.Items()) {
    const Value planned = call.data.Cell(
        "SELECT max(gr_start_time) FROM group_rides WHERE gr_founder = ? AND gr_first_time = ? AND gr_id <> ? AND "
        "gr_start_time <= ?",
        {ride["gr_founder"], ride["gr_first_time"], ride["gr_id"], farthest});
    MoveOn(ride, std::max(call.now, ParseDate(planned.ToText()).value_or(call.now)));
    call.data.Run("UPDATE group_rides SET gr_join_time = ?, gr_start_time = ?, gr_end_time = ? WHERE gr_id = ?",
                  {ride["gr_join_time"], ride["gr_start_time"], ride["gr_end_time"], ride["gr_id"]});
  }
}

/// The ride that has begun hands its repetition on to the next one, with the same people. A mail asks those who said
/// yes: whoever left the last one unanswered finds the next among his group rides.
void RepeatGroupRides(Call& call) {
  BringRidesBack(call);
  Database& data = call.data;
  const Value due =
      data.Rows("SELECT * FROM group_rides WHERE gr_repeat IS NOT NULL AND gr_start_time <= ?", {WireDate(call.now)});
  for (Value ride : due.Items()) {
    const Value last = ride["gr_id"];
    data.Run("UPDATE group_rides SET gr_repeat = NULL WHERE gr_id = ?", {last});
    MoveOn(ride, call.now);
    ride.Remove("gr_mark");
    const int64_t id = data.Insert("group_rides", RideColumns, ride.Set("gr_uid", NewGroupRideCode()));
    // The service's own riders never sign in, and come each time.
    data.Run(
        "INSERT INTO group_riders SELECT ?1, member_id, is_accept AND (member_id = ?2 OR member_id NOT IN "
        "(SELECT member_id FROM sign_in_days)) FROM group_riders WHERE gr_id = ?3",
        {id, ride["gr_founder"], last});
    ride.Set("gr_id", id);
    const Value riders = data.Rows(
        "SELECT member_id FROM group_riders WHERE gr_id = ? AND is_accept "
        "EXCEPT SELECT member_id FROM group_riders WHERE gr_id = ? AND is_accept",
        {last, id});
    for (const Value& rider : riders.Items()) SendInvitation(call, ride, rider["member_id"].ToInteger());
  }
}

}  // namespace vorlix
