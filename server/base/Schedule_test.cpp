#include "server/base/Schedule.h"

#include <gtest/gtest.h>
#include <unicode/timezone.h>

namespace vorlix {
namespace {

TEST(Schedule, FallsOnDaysThatExist) {
  setenv("TZ", "Europe/Berlin", 1), tzset();
  icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone("Europe/Berlin"));
  auto plan = [](const char* every, const char* at) { return Value::Object({{"every", every}, {"at", at}}); };
  auto text = [](DateTime time) { return Format(time, "MM-dd HH:mm"); };
  // Seven in the evening stays seven when summer time begins on 30 March.
  const DateTime friday = DateTime::Of(2025, 3, 28, 18);
  EXPECT_EQ(text(Repeated(friday, "Week", 1)), "04-04 17:00");
  EXPECT_EQ(text(NextTime(plan("day", "19:00"), DateTime::Of(2025, 3, 29, 18))), "03-30 17:00");
  EXPECT_EQ(text(NextTime(plan("day", "02:30"), DateTime::Of(2025, 3, 29, 12))),
            "03-30 01:30");  // there's no such time
  const DateTime last = DateTime::Of(2025, 1, 31, 9);
  EXPECT_EQ(text(Repeated(last, "Month", 1)) + text(Repeated(last, "Month", 2)), "02-28 09:0003-31 08:00");
  EXPECT_EQ(text(NextTime(plan("month", "10:00"), DateTime::Of(2025, 2, 1))), "02-28 09:00");
  EXPECT_EQ(text(NextTime(plan("Sunday", "09:30"), DateTime::Of(2025, 3, 5))), "03-09 08:30");
  EXPECT_EQ(text(NextTime(plan("10 minutes", "00:05"), DateTime::Of(2025, 3, 5, 7, 5))), "03-05 07:15");
  EXPECT_EQ(text(LastTime(plan("Monday", "00:00"), DateTime::Of(2025, 3, 5))), "03-02 23:00");
  icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone("Etc/UTC"));
  setenv("TZ", "Etc/UTC", 1), tzset();
}

}  // namespace
}  // namespace vorlix
