#include "app/social/grouprides/GroupRideTimes.h"

#include "app/service/VorlixGaming.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "sport/service/GroupRides.h"

namespace vorlix {
namespace {

constexpr double Minute = 60, Day = 86400;
constexpr int MeetBefore = 15, UsualRide = 90;  // minutes

DateTime MidnightOf(DateTime time) {
  const auto day = time.Split();
  return DateTime::Of(day.year, day.month, day.day);
}
int MinutesOf(DateTime time) { return time.Split().hour * 60 + time.Split().minute; }

/// None for a day that doesn't exist.
std::optional<DateTime> DayOf(const std::string& date) {
  const auto parts = Split(date, "/");
  if (parts.size() != 3) return {};
  const auto y = ParseInteger(parts[0]), m = ParseInteger(parts[1]), d = ParseInteger(parts[2]);
  if (!y || !m || !d) return {};
  return ParseDate(fmt::format("{:04}-{:02}-{:02}", *y, *m, *d));
}

/// None for a time that no clock shows: beyond midnight, or in the hour that summer time leaves out.
std::optional<DateTime> MomentOf(DateTime day, int minutes) {
  if (minutes < 0 || minutes >= 24 * 60) return {};
  const DateTime local = day.AddSeconds(minutes * Minute), utc = ToUtc(local);
  if (ToLocal(utc) != local) return {};
  return utc;
}

/// On the day of the start, or on the evening before when it's soon after midnight.
std::optional<DateTime> MeetingOf(DateTime day, int minutes, DateTime start) {
  constexpr double Evening = 3 * 60 * Minute;
  const auto evening = MomentOf(day.AddSeconds(-Day), minutes);
  return evening && start.SecondsSince(*evening) <= Evening ? evening : MomentOf(day, minutes);
}

DateTime NextMinute() {
  constexpr int64_t Ticks = 60 * DateTime::TicksPerSecond;
  return {(VorlixGaming::ServerUTCNow().ticks / Ticks + 1) * Ticks};
}

/// In half hours, and so that slower riders come in too.
int MinutesFor(int seconds) {
  constexpr double Reserve = 1.5;
  constexpr int Half = 30;
  const double minutes = std::min(seconds * Reserve, LongestGroupRide) / Minute;
  return std::max(int(std::ceil(minutes / Half)) * Half, UsualRide);
}

/// Why nobody could ride then: the text's key, empty when all is well, and the field that it's about.
std::pair<const char*, const char*> FaultOf(const GroupRideTimes& times, DateTime day, int seconds) {
  const DateTime now = VorlixGaming::ServerUTCNow();
  const bool isOldDay = day.AddSeconds(Day) <= ToLocal(now);
  if (times.Start <= now) return {"GROUPRIDE_ERR_OVER", isOldDay ? "Date" : "StartTime"};
  if (times.Join >= times.Start) return {"GROUPRIDE_ERR_MEET", "EnterTime"};
  if (times.Join <= now) return {"GROUPRIDE_ERR_OVER", "EnterTime"};
  if (times.End <= times.Start) return {"GROUPRIDE_ERR_END", "LimitTime"};
  if (times.IsEndTyped && times.End < times.Start.AddSeconds(seconds)) return {"GROUPRIDE_ERR_SHORT", "LimitTime"};
  if (times.End.SecondsSince(times.Start) > LongestGroupRide) return {"GROUPRIDE_ERR_LONG", "EndDate"};
  if (times.Start.SecondsSince(now) > FarthestGroupRide) return {"GROUPRIDE_ERR_FAR", "Date"};
  return {"", ""};
}

}  // namespace

GroupRideTimes GroupRideTimes::Suggest() {
  constexpr double Half = 30 * Minute;
  const DateTime soon = ToLocal(VorlixGaming::ServerUTCNow()).AddSeconds(Half + MeetBefore * Minute);
  const DateTime midnight = MidnightOf(soon);
  DateTime start = midnight.AddSeconds(std::ceil(soon.SecondsSince(midnight) / Half) * Half);
  if (MinutesOf(start) < MeetBefore) start = start.AddSeconds(Half);  // meet that day too
  start = ToUtc(start);
  return {.Join = start.AddSeconds(-MeetBefore * Minute),
          .Start = start,
          .End = start.AddSeconds(UsualRide * Minute),
          .Minutes = UsualRide};
}

GroupRideTimes GroupRideTimes::Read(const TypedTimes& typed, const GroupRideTimes& before, int seconds) {
  const DateTime startBefore = ToLocal(before.Start), joinBefore = ToLocal(before.Join);
  const auto day = DayOf(typed.StartDate);
  const auto lastDay = DayOf(typed.EndDate);
  auto end = lastDay ? MomentOf(*lastDay, typed.Limit) : std::nullopt;
  const bool isEndKept = end == before.End;
  const bool isJoinTyped = before.IsJoinTyped || typed.Enter != MinutesOf(joinBefore);
  const bool isEndTyped = before.IsEndTyped || !isEndKept;
  // Until all is well the last good times stay: what comes next is compared with them.
  auto fault = [&](const char* key, const char* field) {
    return GroupRideTimes{before.Join, before.Start, before.End, isJoinTyped, isEndTyped, key, field, before.Minutes};
  };
  if (!day) return fault("GROUPRIDE_ERR_DAY", "Date");
  const auto start = MomentOf(*day, typed.Start);
  if (!start) return fault("GROUPRIDE_ERR_TIME", "StartTime");
  if (!lastDay) return fault("GROUPRIDE_ERR_DAY", "EndDate");
  auto join =
      isJoinTyped ? MeetingOf(*day, typed.Enter, *start) : start->AddSeconds(before.Join.SecondsSince(before.Start));
  if (const DateTime soon = NextMinute(); !isJoinTyped && *join < soon && soon < *start) join = soon;
  const int minutes = MinutesFor(seconds);
  const bool isAsLong = before.Minutes == 0 || before.Minutes == minutes;
  if (!isEndTyped)
    end = start->AddSeconds(isAsLong ? before.End.SecondsSince(before.Start) : minutes * Minute);
  else if (isEndKept)  // at the same hour, but as many days later as the start
    end = MomentOf(lastDay->AddSeconds(day->SecondsSince(MidnightOf(startBefore))), typed.Limit);
  if (!join) return fault("GROUPRIDE_ERR_TIME", "EnterTime");
  if (!end) return fault("GROUPRIDE_ERR_TIME", "LimitTime");
  const GroupRideTimes times{*join, *start, *end, isJoinTyped, isEndTyped, "", "", minutes};
  const auto [key, field] = FaultOf(times, *day, seconds);
  return *key ? fault(key, field) : times;
}

void TypedTimes::Describe(Description<TypedTimes>& type) {
  using T = TypedTimes;
  type.Offers<&T::StartDate, &T::EndDate, &T::Enter, &T::Start, &T::Limit>();
}
void GroupRideTimes::Describe(Description<GroupRideTimes>& type) {
  using T = GroupRideTimes;
  type.Offers<&T::Join, &T::Start, &T::End, &T::IsJoinTyped, &T::IsEndTyped, &T::Fault, &T::Field, &T::Minutes,
              &T::Suggest, &T::Read>();
}
static const Registered<TypedTimes, GroupRideTimes> registered;

}  // namespace vorlix
