// Dates and times: a point in time counts 100 ns ticks since the year 1, so that a zero value exists.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace vorlix {

struct DateTime {
  int64_t ticks = 0;

  static constexpr int64_t TicksPerSecond = 10'000'000;
  struct Parts {
    int year, month, day, hour, minute, second, millisecond;
  };

  static DateTime Of(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  static DateTime FromUnixMilliseconds(int64_t milliseconds);
  int64_t UnixMilliseconds() const;
  Parts Split() const;
  DateTime AddSeconds(double seconds) const;
  /// By the calendar: 31 January and a month is the last day of February.
  DateTime AddMonths(int months) const;
  double SecondsSince(DateTime earlier) const { return double(ticks - earlier.ticks) / TicksPerSecond; }

  auto operator<=>(const DateTime&) const = default;
};

/// Patterns of yyyy yy MM dd HH hh mm ss ff fff ffff tt and anything between them.
std::string Format(DateTime date, std::string_view pattern);
/// "2024-03-01T08:30:15.5Z" and the looser forms that services send; none when it's no date.
std::optional<DateTime> ParseDate(std::string_view text);
DateTime ToLocal(DateTime utc);
DateTime ToUtc(DateTime local);
/// Hours that local time is ahead of UTC now.
double UtcOffsetHours();
/// The same without summer time.
double StandardUtcOffsetHours();

/// Hours, minutes and seconds of a duration, its fraction cut: "hh:mm:ss", "mm:ss", "hh:mm:ss.ff".
std::string FormatDuration(double seconds, std::string_view pattern = "hh:mm:ss");

}  // namespace vorlix
