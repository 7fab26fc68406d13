/*
 * Converts between ticks since year 1, calendar fields, Unix time, local time and text. Calendar
 * work goes through day numbers: DaysOf makes them from a date and Split takes them apart again,
 * with the time of day as the remainder. Time zones come from ICU through OffsetAt, which works in
 * Unix milliseconds. ParseDate gives UTC when the text names a zone, and otherwise keeps the time
 * as written.
 */
#include "engine/base/values/DateTime.h"

#include <fmt/format.h>
#include <unicode/timezone.h>

#include <algorithm>
#include <chrono>
#include <cmath>
#include <memory>

#include "engine/base/Clock.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

using namespace std::chrono;
constexpr int64_t TicksPerDay = 86'400 * DateTime::TicksPerSecond;
constexpr int64_t DaysToUnix = 719'162;  // from 0001-01-01 to 1970-01-01
constexpr int64_t TicksPerMs = 10'000;

int64_t DaysOf(int y, int m, int d) {
  return sys_days(year(y) / month(unsigned(m)) / day(unsigned(d))).time_since_epoch().count() + DaysToUnix;
}

/// Milliseconds that local time is ahead at a moment in UTC (or in local time).
int OffsetAt(int64_t unixMs, bool isLocal) {
  // Asks for the default zone on each call, so a change of the default counts at once. On an error
  // the offset is 0, as if local time were UTC.
  std::unique_ptr<icu::TimeZone> zone(icu::TimeZone::createDefault());
  int32_t raw = 0, daylight = 0;
  UErrorCode status = U_ZERO_ERROR;
  zone->getOffset(double(unixMs), isLocal, raw, daylight, status);
  return U_SUCCESS(status) ? raw + daylight : 0;
}

}  // namespace

DateTime DateTime::Of(int year, int month, int day, int hour, int minute, int second) {
  return {DaysOf(year, month, day) * TicksPerDay + (int64_t(hour) * 3600 + minute * 60 + second) * TicksPerSecond};
}
DateTime DateTime::FromUnixMilliseconds(int64_t milliseconds) {
  return {DaysToUnix * TicksPerDay + milliseconds * TicksPerMs};
}
int64_t DateTime::UnixMilliseconds() const {
  int64_t since = ticks - DaysToUnix * TicksPerDay;
  // Rounds down before 1970 as well: one tick before it gives -1, where a plain division would
  // give 0.
  return since >= 0 ? since / TicksPerMs : -((-since + TicksPerMs - 1) / TicksPerMs);
}

DateTime::Parts DateTime::Split() const {
  // Expects ticks of 0 or more; below that the remainder, and with it the time of day, would turn
  // negative.
  int64_t day = ticks / TicksPerDay, rest = ticks % TicksPerDay;
  year_month_day date{sys_days(days(day - DaysToUnix))};
  int seconds = int(rest / TicksPerSecond);
  return {int(date.year()),
          int(unsigned(date.month())),
          int(unsigned(date.day())),
          seconds / 3600,
          seconds / 60 % 60,
          seconds % 60,
          int(rest % TicksPerSecond / TicksPerMs)};
}

DateTime DateTime::AddSeconds(double seconds) const {
  return {ticks + int64_t(std::llround(seconds * TicksPerSecond))};
}

DateTime DateTime::AddMonths(int months) const {
  auto parts = Split();
  // Counts months from year 0 with January as 0, so that a step back crosses the year: 2024-01 is
  // 24288, less one is 24287, which is year 2023 and remainder 11, December.
  int month = parts.year * 12 + parts.month - 1 + months, year = month / 12;
  month = month % 12 + 1;
  int last = int(unsigned(
      year_month_day_last(std::chrono::year(year) / std::chrono::month(unsigned(month)) / std::chrono::last).day()));
  return {DaysOf(year, month, std::min(parts.day, last)) * TicksPerDay + ticks % TicksPerDay};
}

std::string Format(DateTime date, std::string_view pattern) {
  auto p = date.Split();
  int fraction = int(date.ticks % DateTime::TicksPerSecond);
  std::string text;
  while (!pattern.empty()) {
    // Takes a run of the same letter; when it reaches the end of the pattern, npos is cut to what
    // is left.
    size_t count = std::min(pattern.find_first_not_of(pattern[0]), pattern.size());
    int width = int(count);
    switch (pattern[0]) {
      case 'y':
        // Only exactly two letters shorten the year. The width is a minimum, so a single "M" still
        // shows 12 in full.
        text += fmt::format("{:0{}}", width == 2 ? p.year % 100 : p.year, width);
        break;
      case 'M':
        text += fmt::format("{:0{}}", p.month, width);
        break;
      case 'd':
        text += fmt::format("{:0{}}", p.day, width);
        break;
      case 'H':
        text += fmt::format("{:0{}}", p.hour, width);
        break;
      case 'h':
        // Hours 0 and 12 both show as 12, and 13 as 1: (13 + 11) % 12 + 1.
        text += fmt::format("{:0{}}", (p.hour + 11) % 12 + 1, width);
        break;
      case 'm':
        text += fmt::format("{:0{}}", p.minute, width);
        break;
      case 's':
        text += fmt::format("{:0{}}", p.second, width);
        break;
      case 'f':
        // Filled up to seven digits first, so that leading zeros count, then cut and not rounded:
        // 1234567 with "fff" gives 123.
        text += fmt::format("{:07}", fraction).substr(0, count);
        break;
      case 't':
        text += p.hour < 12 ? "AM" : "PM";
        break;
      default:
        text.append(pattern.substr(0, count));
    }
    pattern.remove_prefix(count);
  }
  return text;
}

std::optional<DateTime> ParseDate(std::string_view text) {
  text = Trim(text);
  int numbers[6] = {0, 0, 0, 0, 0, 0}, found = 0;
  size_t at = 0;
  auto isDigit = [&](size_t i) { return i < text.size() && text[i] >= '0' && text[i] <= '9'; };
  // Year, month, day, hour, minute, second; what stands between them doesn't matter.
  while (found < 6 && isDigit(at)) {
    size_t digits = 0;
    for (; isDigit(at) && digits < 4; ++at, ++digits) numbers[found] = numbers[found] * 10 + (text[at] - '0');
    ++found;
    // The sixth number leaves its follower unread, because a point there begins the fraction and a
    // sign the zone.
    if (found == 6 || at >= text.size() || std::string_view("-/.:T ").find(text[at]) == std::string_view::npos) break;
    if (text[at] == '-' && found > 3) break;  // a zone
    ++at;
    while (at < text.size() && text[at] == ' ') ++at;
  }
  // Month first, if the third number can't be a day and the first can be a month: 3, 7, 2024
  // becomes 2024, 3, 7.
  if (found >= 3 && numbers[2] > 31 && numbers[0] <= 12) {  // 03/07/2024
    int year = numbers[2];
    numbers[2] = numbers[1], numbers[1] = numbers[0], numbers[0] = year;
  }
  bool isDate = found >= 3 && numbers[0] >= 1 && numbers[1] >= 1 && numbers[1] <= 12 && numbers[2] >= 1 &&
                numbers[3] < 24 && numbers[4] < 60 && numbers[5] < 60;
  // Rules out days that the month doesn't have, such as 2023-02-29.
  if (!isDate || !year_month_day(year(numbers[0]) / month(unsigned(numbers[1])) / day(unsigned(numbers[2]))).ok())
    return {};
  auto date = DateTime::Of(numbers[0], numbers[1], numbers[2], numbers[3], numbers[4], numbers[5]);
  // The first digit is worth a tenth of a second. After seven digits the unit is 0, so further
  // ones are passed over without effect.
  if (at < text.size() && text[at] == '.')
    for (int64_t unit = DateTime::TicksPerSecond / 10; isDigit(++at); unit /= 10) date.ticks += unit * (text[at] - '0');
  std::string rest = ToUpper(Trim(text.substr(std::min(at, text.size()))));
  if (rest == "AM" || rest == "PM") {
    // 12 PM is noon already and stays; 12 AM is midnight and goes back twelve hours.
    if (rest == "PM" && numbers[3] < 12) date = date.AddSeconds(43200);
    if (rest == "AM" && numbers[3] == 12) date = date.AddSeconds(-43200);
  } else if (!rest.empty() && (rest[0] == '+' || rest[0] == '-')) {
    auto zone = ParseInteger(Replace(rest.substr(1), ":", ""));
    if (!zone || *zone < 0 || *zone > 9959) return {};
    // Up to two digits are hours, more are hours and minutes: "-0530" gives 530, thus 5 * 60 + 30
    // = 330 minutes. The sign turns round, as UTC is later than a local time that is behind it.
    int64_t minutes = rest.size() <= 3 ? *zone * 60 : *zone / 100 * 60 + *zone % 100;
    date = date.AddSeconds(double(rest[0] == '+' ? -60 : 60) * double(minutes));
    date.ticks = std::max<int64_t>(0, date.ticks);  // one that was never set stays so, east of Greenwich too
  } else if (!rest.empty() && rest != "Z") {
    return {};
  }
  return date;
}

// A date that was never set stays in year 1, west of Greenwich too.
DateTime ToLocal(DateTime utc) {
  return {std::max<int64_t>(0, utc.ticks + OffsetAt(utc.UnixMilliseconds(), false) * TicksPerMs)};
}
DateTime ToUtc(DateTime local) {
  // The moment passed on is local time counted like Unix time, so ICU has to be told that it's
  // local.
  return {std::max<int64_t>(0, local.ticks - OffsetAt(local.UnixMilliseconds(), true) * TicksPerMs)};
}
double StandardUtcOffsetHours() {
  return std::unique_ptr<icu::TimeZone>(icu::TimeZone::createDefault())->getRawOffset() / 3'600'000.0;
}
double UtcOffsetHours() { return OffsetAt(Clock::UtcNow().UnixMilliseconds(), false) / 3'600'000.0; }

std::string FormatDuration(double seconds, std::string_view pattern) {
  // A hair is added so that 1.13 s, which a double holds as 1.1299…, shows 13 hundredths.
  int64_t hundredths = std::isfinite(seconds) ? int64_t(std::max(0.0, seconds) * 100 + 1e-6) : 0;
  int64_t whole = hundredths / 100;
  std::string text;
  // Hours don't wrap at 24, and without them the minutes go beyond 59: 3725 s is "01:02:05" or
  // "62:05".
  if (pattern.starts_with("hh"))
    text = fmt::format("{:02}:{:02}:{:02}", whole / 3600, whole / 60 % 60, whole % 60);
  else
    text = fmt::format("{:02}:{:02}", whole / 60, whole % 60);
  return pattern.ends_with(".ff") ? text + fmt::format(".{:02}", hundredths % 100) : text;
}

}  // namespace vorlix
