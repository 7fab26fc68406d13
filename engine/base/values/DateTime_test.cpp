/*
 * Checks dates against known texts: day counts, months, patterns, parsing, zones and durations.
 * Most tests walk a table of cases and compare formatted text, so a fault in Format can show up in
 * tests of other functions. Local time depends on ICU's default zone, which belongs to the whole
 * process; InZone therefore changes it for a scope only.
 */
#include "engine/base/values/DateTime.h"

#include <gtest/gtest.h>
#include <unicode/timezone.h>

#include "engine/base/Clock.h"

namespace vorlix {
namespace {

/// Local time of a place, as long as it exists.
struct InZone {
  // Filled before the constructor's body replaces the default zone. adoptDefault takes ownership
  // of what it gets, hence the release in the destructor.
  std::unique_ptr<icu::TimeZone> before{icu::TimeZone::createDefault()};
  explicit InZone(const char* name) { icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone(name)); }
  ~InZone() { icu::TimeZone::adoptDefault(before.release()); }
};

const char* full = "yyyy-MM-dd HH:mm:ss";

TEST(DateTimeTest, CountsDays) {
  EXPECT_EQ(Format(DateTime(), full), "0001-01-01 00:00:00");
  EXPECT_EQ(DateTime::Of(1970, 1, 1).UnixMilliseconds(), 0);
  EXPECT_EQ(DateTime::Of(2000, 1, 1).UnixMilliseconds(), 946684800000);
  EXPECT_EQ(Format(DateTime::FromUnixMilliseconds(-1), "yyyy-MM-dd HH:mm:ss.fff"), "1969-12-31 23:59:59.999");
  // Holds only because the division rounds away from zero by whole milliseconds and no further:
  // -10000 ticks give -1, not -2.
  EXPECT_EQ(DateTime::FromUnixMilliseconds(-1).UnixMilliseconds(), -1);
}

TEST(DateTimeTest, AddsMonthsByTheCalendar) {
  struct {
    DateTime from;
    int months;
    const char* to;
  } cases[] = {
      {DateTime::Of(2024, 1, 31, 7), 1, "2024-02-29 07:00:00"}, {DateTime::Of(2023, 1, 31), 1, "2023-02-28 00:00:00"},
      {DateTime::Of(2023, 12, 5), 1, "2024-01-05 00:00:00"},    {DateTime::Of(2024, 1, 15), -1, "2023-12-15 00:00:00"},
      {DateTime::Of(2024, 3, 31), -13, "2023-02-28 00:00:00"},
  };
  for (auto& c : cases) EXPECT_EQ(Format(c.from.AddMonths(c.months), full), c.to);
}

TEST(DateTimeTest, FollowsPatterns) {
  auto date = DateTime::Of(2024, 3, 7, 0, 5, 9);
  // Adds 0.1234567 s. Four digits would round to 1235, so the expected 1234 shows that the
  // fraction is cut.
  date.ticks += 1'234'567;
  struct {
    const char *pattern, *text;
  } cases[] = {
      {"yyyy/MM/dd HH:mm", "2024/03/07 00:05"}, {"MM/d/yyyy", "03/7/2024"},
      {"yyMMddHHmmss", "240307000509"},         {"hh:mm tt", "12:05 AM"},
      {"HH:mm:ss.ffff", "00:05:09.1234"},       {"yyyy-MM-ddTHH:mm:ss.fffZ", "2024-03-07T00:05:09.123Z"},
  };
  for (auto& c : cases) EXPECT_EQ(Format(date, c.pattern), c.text);
  // Twelve hours after 00:05 the hour still shows as 12, and only the half of the day changes.
  EXPECT_EQ(Format(date.AddSeconds(12 * 3600), "hh:mm tt"), "12:05 PM");
}

TEST(DateTimeTest, ReadsWhatServicesSend) {
  struct {
    const char *text, *date;
  } cases[] = {
      {"2024-03-01T08:30:15.5Z", "2024-03-01 08:30:15.500"},
      {"2024-03-01T08:30:15.1234567890", "2024-03-01 08:30:15.123"},
      {"2024-03-01T08:30:15+08:00", "2024-03-01 00:30:15.000"},
      {"2024-03-01T08:30-0530", "2024-03-01 14:00:00.000"},
      {" 2024-03-01 ", "2024-03-01 00:00:00.000"},
      {"2024/3/1 8:05", "2024-03-01 08:05:00.000"},
      {"03/07/2024 12:20:30 AM", "2024-03-07 00:20:30.000"},
      {"3/7/2024 1:20 pm", "2024-03-07 13:20:00.000"},
      {"0001-01-01T00:00:00+08:00", "0001-01-01 00:00:00.000"},
  };
  // The cases cover fractions longer than a tick can hold, zones with and without a colon, and
  // month-first dates. Year 1 with +08:00 would fall below zero and is kept at tick 0.
  for (auto& c : cases) {
    auto date = ParseDate(c.text);
    EXPECT_EQ(date ? Format(*date, "yyyy-MM-dd HH:mm:ss.fff") : "none", c.date) << c.text;
  }
  // Each fails for its own reason, among them too few numbers, a day or hour out of range, words
  // after the time, a zone too large and a year 0.
  for (auto* text : {"", "soon", "2024", "2024-13-01", "2023-02-29", "2024-03-01 25:00", "2024-03-01 10:61",
                     "2024-03-01T08:30:15 tomorrow", "2024-03-01T08:30:15+99999999999999", "0000-00-00"})
    EXPECT_FALSE(ParseDate(text)) << text;
}

TEST(DateTimeTest, KnowsLocalTime) {
  {
    // The inner block puts the old zone back before New York is set.
    InZone taipei("Asia/Taipei");
    EXPECT_EQ(Format(ToLocal(DateTime::Of(2024, 3, 7, 16, 30)), full), "2024-03-08 00:30:00");
    EXPECT_EQ(UtcOffsetHours(), 8);
  }
  InZone newYork("America/New_York");
  for (auto utc : {DateTime::Of(2024, 1, 7, 16), DateTime::Of(2024, 7, 7, 16)}) {
    // 16:00 UTC is 11 o'clock in January, five hours behind, and 12 in July with summer time.
    EXPECT_EQ(ToLocal(utc).Split().hour, utc.Split().month == 1 ? 11 : 12);
    EXPECT_EQ(ToUtc(ToLocal(utc)), utc);
  }
  // Five hours before tick 0 would be negative, so the result is held at 0.
  EXPECT_EQ(ToLocal(DateTime()), DateTime());
}

TEST(DateTimeTest, CutsTheFractionOfADuration) {
  struct {
    double seconds;
    const char *pattern, *text;
  } cases[] = {
      {3725.99, "hh:mm:ss", "01:02:05"},
      {360000, "hh:mm:ss", "100:00:00"},
      {65.13, "mm:ss.ff", "01:05.13"},
      {1.999, "hh:mm:ss.ff", "00:00:01.99"},
      {-5, "mm:ss", "00:00"},
  };
  // 1.999 s stays at 99 hundredths instead of rounding up to 2 s, and a negative duration shows as
  // zero.
  for (auto& c : cases) EXPECT_EQ(FormatDuration(c.seconds, c.pattern), c.text);
}

}  // namespace
}  // namespace vorlix
