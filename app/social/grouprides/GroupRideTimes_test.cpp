#include "app/social/grouprides/GroupRideTimes.h"

#include <gtest/gtest.h>
#include <unicode/timezone.h>

#include "engine/base/Clock.h"

namespace vorlix {
namespace {

struct GroupRideTimesTest : testing::Test {
  ~GroupRideTimesTest() override {
    icu::TimeZone::adoptDefault(icu::TimeZone::detectHostTimeZone());
    Clock::Reset();
  }
  void Begin(const char* zone, const char* utc) {
    icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone(zone));
    Clock::Drive(*ParseDate(utc));
  }
};

int MinutesOf(DateTime time) { return time.Split().hour * 60 + time.Split().minute; }
TypedTimes Typed(const std::string& day, int enter, int start, int limit) {
  return {"2026/" + day, "2026/" + day, enter, start, limit};
}

TEST_F(GroupRideTimesTest, FieldsMeanTheRidersOwnClock) {
  Begin("Europe/Berlin", "2026-03-01 10:00:00");
  const GroupRideTimes before = GroupRideTimes::Suggest();
  struct Case {
    TypedTimes typed;
    const char *fault, *field;
  } cases[] = {
      {Typed("3/28", 14 * 60, 14 * 60 + 30, 16 * 60), "", ""},
      {Typed("3/29", 60, 2 * 60 + 30, 16 * 60), "GROUPRIDE_ERR_TIME", "StartTime"},  // summer time leaves it out
      {Typed("2/30", 14 * 60, 14 * 60 + 30, 16 * 60), "GROUPRIDE_ERR_DAY", "Date"},
      {Typed("3/28", 14 * 60, 25 * 60, 16 * 60), "GROUPRIDE_ERR_TIME", "StartTime"},
      {Typed("3/28", 15 * 60, 14 * 60 + 30, 16 * 60), "GROUPRIDE_ERR_MEET", "EnterTime"},
      {Typed("3/28", 14 * 60, 14 * 60 + 30, 14 * 60), "GROUPRIDE_ERR_END", "LimitTime"},
      {Typed("2/20", 14 * 60, 14 * 60 + 30, 16 * 60), "GROUPRIDE_ERR_OVER", "Date"},
  };
  for (auto& c : cases) {
    const GroupRideTimes times = GroupRideTimes::Read(c.typed, before);
    EXPECT_EQ(times.Fault, c.fault) << c.typed.StartDate << " " << c.typed.Start;
    EXPECT_EQ(times.Field, c.field) << c.typed.StartDate << " " << c.typed.Start;
  }
  // Winter time before that night, summer time after it.
  EXPECT_EQ(GroupRideTimes::Read(cases[0].typed, before).Start, *ParseDate("2026-03-28 13:30:00"));
  EXPECT_EQ(GroupRideTimes::Read(Typed("3/29", 14 * 60, 14 * 60 + 30, 16 * 60), before).Start,
            *ParseDate("2026-03-29 12:30:00"));
}

TEST_F(GroupRideTimesTest, MeetingAndEndFollowTheStart) {
  Begin("UTC", "2026-05-01 10:00:00");
  const GroupRideTimes before = GroupRideTimes::Suggest();
  const GroupRideTimes times = GroupRideTimes::Read(
      Typed("5/1", MinutesOf(before.Join), MinutesOf(before.Start) + 120, MinutesOf(before.End)), before);
  EXPECT_EQ(times.Fault, "");
  EXPECT_EQ(times.Join, before.Join.AddSeconds(7200));
  EXPECT_EQ(times.End, before.End.AddSeconds(7200));

  // What somebody has set stays, and moves by whole days at most.
  auto typed = Typed("5/1", 13 * 60, 14 * 60, 16 * 60);
  const GroupRideTimes set = GroupRideTimes::Read(typed, times);
  typed.StartDate = "2026/5/3", typed.Start = 13 * 60 + 30;
  const GroupRideTimes later = GroupRideTimes::Read(typed, set);
  EXPECT_EQ(later.Fault, "");
  EXPECT_EQ(later.Join, *ParseDate("2026-05-03 13:00:00"));
  EXPECT_EQ(later.End, *ParseDate("2026-05-03 16:00:00"));

  const GroupRideTimes midnight = GroupRideTimes::Read(Typed("5/2", 23 * 60 + 50, 0, 2 * 60), before);
  EXPECT_EQ(midnight.Fault, "");
  EXPECT_EQ(midnight.Join, *ParseDate("2026-05-01 23:50:00")) << "they meet on the evening before";
  EXPECT_EQ(GroupRideTimes::Read(Typed("5/2", 23 * 60 + 50, 0, 2 * 60), midnight).Join, midnight.Join);

  const GroupRideTimes soon =
      GroupRideTimes::Read(Typed("5/1", MinutesOf(before.Join), 10 * 60 + 5, MinutesOf(before.End)), before);
  EXPECT_EQ(soon.Fault, "");
  EXPECT_EQ(soon.Join, *ParseDate("2026-05-01 10:01:00")) << "who sets off soon meets at once";
}

TEST_F(GroupRideTimesTest, ALongerRideEndsLaterAndNoneBeforeItCanBeOver) {
  constexpr int Hour = 3600;
  Begin("UTC", "2026-05-01 10:00:00");
  const GroupRideTimes before = GroupRideTimes::Suggest();  // at 11:00
  TypedTimes typed = Typed("5/1", MinutesOf(before.Join), MinutesOf(before.Start), MinutesOf(before.End));
  const GroupRideTimes longer = GroupRideTimes::Read(typed, before, 4 * Hour);
  EXPECT_EQ(longer.End, *ParseDate("2026-05-01 17:00:00"));
  typed.Limit = 14 * 60;
  EXPECT_EQ(GroupRideTimes::Read(typed, longer, 4 * Hour).Fault, "GROUPRIDE_ERR_SHORT");
  typed.Limit = 15 * 60 + 30;
  const GroupRideTimes set = GroupRideTimes::Read(typed, longer, 4 * Hour);
  EXPECT_EQ(GroupRideTimes::Read(typed, set, Hour).End, *ParseDate("2026-05-01 15:30:00"));
}

TEST_F(GroupRideTimesTest, ADayIsTypedNumberByNumber) {
  Begin("UTC", "2026-05-20 10:00:00");
  const GroupRideTimes before{*ParseDate("2026-05-20 18:45:00"), *ParseDate("2026-05-20 19:00:00"),
                              *ParseDate("2026-05-20 20:30:00")};
  TypedTimes typed = Typed("5/20", 18 * 60 + 45, 19 * 60, 20 * 60 + 30);
  typed.StartDate = "2026/5/3";  // of May, for now
  const GroupRideTimes halfway = GroupRideTimes::Read(typed, before);
  EXPECT_EQ(halfway.Field, "Date");
  typed.StartDate = "2026/6/3";
  const GroupRideTimes times = GroupRideTimes::Read(typed, halfway);
  EXPECT_EQ(times.Fault, "");
  EXPECT_EQ(times.Join, *ParseDate("2026-06-03 18:45:00"));
  EXPECT_EQ(times.End, *ParseDate("2026-06-03 20:30:00"));
}

TEST_F(GroupRideTimesTest, WhatIsSuggestedCanBeSavedAtAnyHour) {
  for (const char* now : {"2026-05-01 09:59:30", "2026-05-01 22:50:00", "2026-05-01 23:20:00", "2026-12-31 23:59:00"}) {
    Begin("UTC", now);
    const GroupRideTimes times = GroupRideTimes::Suggest();
    const TypedTimes shown{Format(times.Start, "yyyy/MM/dd"), Format(times.End, "yyyy/MM/dd"), MinutesOf(times.Join),
                           MinutesOf(times.Start), MinutesOf(times.End)};
    EXPECT_EQ(GroupRideTimes::Read(shown, times).Fault, "") << now;
    EXPECT_EQ(times.Join.Split().day, times.Start.Split().day) << now;
  }
}

}  // namespace
}  // namespace vorlix
