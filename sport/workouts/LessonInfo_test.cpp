#include "sport/workouts/LessonInfo.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(LessonInfoTest, ZonesAndStress) {
  for (auto [power, zone] :
       {std::pair{0.545f, 1}, {0.555f, 2}, {0.905f, 3}, {1.f, 4}, {1.505f, 6}, {1.51f, 7}, {-0.1f, 1}})
    EXPECT_EQ(LessonInfo::ZoneOf(power), zone) << power;
  int expected[] = {8, 43, 69, 96, 128, 184, 308};
  float powers[] = {0.3f, 0.6f, 0.8f, 1, 1.1f, 1.3f, 1.6f};
  for (int i = 0; i < 7; ++i) {
    LessonInfo hour;
    IntervalInfo steady;
    steady.Type = IntervalType::SteadyState;
    steady.IsContinuous = true;
    steady.Length = 3600;
    steady.OnPower = steady.OffPower = powers[i];
    hour.Intervals = {steady};
    EXPECT_EQ(hour.GetStress(100), expected[i]);
  }
}

TEST(LessonInfoTest, ReadsWorkoutFiles) {
  auto lesson = LessonInfo::Read(R"(<workout_file><author>Ann</author><name>Hills</name><sportType>BIKE</sportType>
    <tags><tag name="climb"/><tag name="climb"/></tags><workout>
      <Warmup Duration="600.5" PowerLow="0.5" PowerHigh="0.6"/><Dance Duration="5"/>
      <IntervalsT Repeat="3" OnDuration="60" OffDuration="120" OnPower="1.3" OffPower="0.5"><textevent timeoffset="5" message="Go"/></IntervalsT>
    </workout></workout_file>)",
                                 "12", true);
  ASSERT_TRUE(lesson);
  EXPECT_EQ(lesson->Tags, (std::vector<std::string>{"climb", "custom"}));
  EXPECT_EQ(lesson->Duration, 600 + 540);
  EXPECT_EQ(lesson->Intervals.at(1).TextEvents.at(0).Message, "Go");
  auto seconds = lesson->GetZoneTime();
  EXPECT_EQ(seconds[6], 180);
  EXPECT_NEAR(seconds[1], 360 + 600 * 6 / 11., 0.01);

  // What's written is read the same.
  lesson->Intervals.at(0).OnRPM = 85;
  auto again = LessonInfo::Read(lesson->Write(), "12");
  ASSERT_TRUE(again);
  EXPECT_EQ(again->Write(), lesson->Write());
  EXPECT_EQ(again->Intervals.at(0).OnRPM, 85);
  EXPECT_EQ(again->Intervals.at(1).TextEvents.at(0).Message, "Go");
  EXPECT_EQ(again->GetStress(100), lesson->GetStress(100));
  EXPECT_NE(lesson->Write().find("PowerHigh=\"0.6\""), std::string::npos);
  EXPECT_FALSE(LessonInfo::Read("<workout_file>", "x"));
  EXPECT_FALSE(LessonInfo::Read("<plan_file/>", "x"));
}

}  // namespace
}  // namespace vorlix
