#include "server/base/Schedule.h"

#include <array>

#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

constexpr int64_t Minute = 60 * DateTime::TicksPerSecond, Day = 24 * 60 * Minute;
constexpr std::array<std::string_view, 7> Weekdays = {"Monday", "Tuesday",  "Wednesday", "Thursday",
                                                      "Friday", "Saturday", "Sunday"};

bool IsOn(std::string_view every, int64_t day) {
  if (every == "day") return true;
  if (every == "month") return DateTime{(day + 1) * Day}.Split().day == 1;
  return every == Weekdays[size_t(day % 7)];  // the first of all days was a Monday
}

int64_t MinutesOf(const Value& plan) {
  const auto at = Split(plan["at"].ToText("00:00"), ":");
  return ParseInteger(at[0]).value_or(0) * 60 + (at.size() > 1 ? ParseInteger(at[1]).value_or(0) : 0);
}

}  // namespace

DateTime NextTime(const Value& plan, DateTime after) {
  const std::string every = plan["every"].ToText();
  const int64_t at = MinutesOf(plan) * Minute;
  if (const auto parts = Split(every, " "); parts.size() == 2 && parts[1] == "minutes") {
    const int64_t gap = std::max<int64_t>(1, ParseInteger(parts[0]).value_or(60)) * Minute;
    return {((after.ticks - at) / gap + 1) * gap + at};
  }
  for (int64_t day = ToLocal(after).ticks / Day, last = day + 62; day < last; ++day)
    if (IsOn(every, day))
      if (const DateTime time = ToUtc({day * Day + at}); time > after) return time;
  throw std::runtime_error("nothing takes place every " + every);
}

DateTime LastTime(const Value& plan, DateTime now) {
  DateTime last = NextTime(plan, now.AddSeconds(-70 * 86400.0));
  for (DateTime next = last; next <= now; next = NextTime(plan, next)) last = next;
  return last;
}

DateTime Repeated(DateTime first, std::string_view unit, int count) {
  const DateTime local = ToLocal(first);
  return ToUtc(unit == "Month" ? local.AddMonths(count) : DateTime{local.ticks + 7 * count * Day});
}

}  // namespace vorlix
