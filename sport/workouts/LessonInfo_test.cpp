/*
 * Checks the figures of a workout and the reading and writing of its file. The first tests build
 * intervals by hand and compare zones, stress and chart pieces with values worked out from the
 * zone table. The later ones pass XML through LessonFiles: a good file there and back, then odd
 * ones that must be tamed or refused.
 */
#include <gtest/gtest.h>

#include "sport/workouts/LessonFiles.h"

namespace vorlix {
namespace {

// With an FTP of 100, watts and percents are the same number. IsContinuous must be set, or
// TotalDuration would ignore Length and give 0.
int StressOfAnHourAt(float power) {
  LessonInfo hour;
  hour.Intervals = {
      {.Type = IntervalType::SteadyState, .Length = 3600, .OnPower = power, .OffPower = power, .IsContinuous = true}};
  return hour.GetStress(100);
}

TEST(LessonInfoTest, ZonesAndStress) {
  // The values sit at the borders of zones, where the rounding to whole percents decides, and
  // below zero.
  for (auto [power, zone] :
       {std::pair{0.545f, 1}, {0.555f, 2}, {0.905f, 3}, {1.f, 4}, {1.505f, 6}, {1.51f, 7}, {-0.1f, 1}})
    EXPECT_EQ(LessonInfo::SetZoneNum(power), zone) << power;
  // Squares of the zones' middles: zone 1 runs from 0 to 55, so 0.275 * 0.275 * 100 = 7.6, rounded
  // to 8; zone 7 has 175.5 %, which gives 308.
  int expected[] = {8, 43, 69, 96, 128, 184, 308};
  float powers[] = {0.3f, 0.6f, 0.8f, 1, 1.1f, 1.3f, 1.6f};
  for (int i = 0; i < 7; ++i) EXPECT_EQ(StressOfAnHourAt(powers[i]), expected[i]);
}

/// The usual definition, 100 for an hour at the FTP, knows the real power. Here each counts as the middle of its zone,
/// so a steady hour lies between the usual values of the zone's edges.
TEST(LessonInfoTest, StressIsTheUsualOneWithinAZone) {
  // The powers at which rounding moves on to the next zone, half a percent below its first whole
  // one. Zone n lies between edges[n - 1] and edges[n].
  const float edges[] = {0, 0.555f, 0.755f, 0.905f, 1.055f, 1.205f, 1.505f, 2.005f};
  auto usual = [](float power) { return 100 * power * power; };
  for (float power = 0.3f; power < 1.8f; power += 0.05f) {
    const int zone = LessonInfo::SetZoneNum(power);
    EXPECT_GE(float(StressOfAnHourAt(power)), usual(edges[zone - 1])) << power;
    EXPECT_LE(float(StressOfAnHourAt(power)), usual(edges[zone])) << power;
  }
}

/// The little chart of a ramp runs the way that it's ridden.
TEST(LessonInfoTest, PiecesOfAnInterval) {
  const IntervalInfo down{
      .Type = IntervalType::Ramp, .Length = 60, .OnPower = 0.6f, .OffPower = 0.5f, .IsContinuous = true};
  const auto pieces = down.GetChartInfos();
  // 60 to 56 is zone 2 and 55 to 50 is zone 1, so the higher one comes first, with 5 of the 11
  // percents.
  ASSERT_EQ(pieces.size(), 2u);
  EXPECT_EQ(pieces[0].color, IntervalInfo::GetPowerColor(56));
  EXPECT_NEAR(pieces[0].proportion, 5 / 11., 1e-5);
  // Both powers are 0 and share a colour, yet repeats aren't merged: 3 times on and off stay 6
  // pieces.
  const IntervalInfo repeated{.Type = IntervalType::IntervalsT, .OnDuration = 60, .OffDuration = 120, .Repeat = 3};
  EXPECT_EQ(repeated.GetChartInfos().size(), 6u);
}

TEST(LessonInfoTest, ReadsWorkoutFiles) {
  auto lesson = LessonFiles::GetLesson(
      R"(<workout_file><author>Ann</author><name>Hills</name><description/><sportType>BIKE</sportType>
    <tags><tag name="climb"/><tag name="climb"/></tags><workout>
      <Warmup Duration="600.5" PowerLow="0.5" PowerHigh="0.6"/><Dance Duration="5"/>
      <IntervalsT Repeat="3" OnDuration="60" OffDuration="120" OnPower="1.3" OffPower="0.5"><textevent timeoffset="5" message="Go"/></IntervalsT>
    </workout></workout_file>)",
      "12", true);
  ASSERT_TRUE(lesson);
  // The doubled tag is kept once, and "custom" is added though the file doesn't have it.
  EXPECT_EQ(lesson->Tags, (std::vector<std::string>{"climb", "custom"}));
  // The warmup's 600.5 s count as 600, the unknown Dance adds nothing, and the repeats add 3 * (60
  // + 120).
  EXPECT_EQ(lesson->Duration, 600 + 540);
  EXPECT_EQ(lesson->Intervals.at(1).TextEvents.at(0).Message, "Go");
  auto seconds = lesson->GetZoneTime();
  EXPECT_EQ(seconds[6], 180);
  // The pauses at 0.5 give 3 * 120 s; the warmup from 50 to 60 % has 6 of its 11 percents in zone
  // 1.
  EXPECT_NEAR(seconds[1], 360 + 600 * 6 / 11., 0.01);

  // What's written is read the same.
  lesson->Intervals.at(0).OnRPM = 85;
  lesson->Intervals.at(0).Test = "2";
  auto again = LessonFiles::GetLesson(LessonFiles::GetLessonDataString(*lesson), "12");
  ASSERT_TRUE(again);
  EXPECT_EQ(LessonFiles::GetLessonDataString(*again), LessonFiles::GetLessonDataString(*lesson));
  // Equal texts alone wouldn't show a field that's lost in writing, as both would lack it. So
  // these are checked by value.
  EXPECT_EQ(again->Intervals.at(0).OnRPM, 85);
  EXPECT_EQ(again->Intervals.at(0).Test, "2");
  EXPECT_EQ(again->Intervals.at(1).TextEvents.at(0).Message, "Go");
  EXPECT_EQ(again->GetStress(100), lesson->GetStress(100));
  EXPECT_NE(LessonFiles::GetLessonDataString(*lesson).find("PowerHigh=\"0.6\""), std::string::npos);
}

/// What others write is refused or can be ridden.
TEST(LessonInfoTest, FilesFromElsewhere) {
  auto read = [](const std::string& intervals) {
    return LessonFiles::GetLesson("<workout_file><author/><name/><description/><sportType>Ski</sportType><workout>" +
                                      intervals + "</workout></workout_file>",
                                  "x");
  };
  const auto wild = read(R"(
      <Ramp Duration="1e300" PowerLow="-1e30" PowerHigh="1e30" Cadence="99999999999"/>
      <SteadyState Duration="31.5" Power="1"><!-- hard -->Push!<note timeoffset="-7" message="Go"/></SteadyState>
      <FreeRide Duration="60" FlatRoad="900"/>)");
  ASSERT_TRUE(wild);
  EXPECT_EQ(wild->Name, "TITLE_UNTITLED");
  // The endless ramp is cut to a day, and 31.5 s become 32.
  EXPECT_EQ(wild->Duration, 24 * 3600 + 32 + 60);
  EXPECT_LT(IntervalInfo::GetMaxPower(wild->Intervals), 100);
  EXPECT_LE(wild->Intervals.at(2).FlatRoad, 25);
  // A text can't come before its interval begins, though the file says -7.
  EXPECT_EQ(wild->Intervals.at(1).TextEvents.at(0).TimeOffset, 0);
  EXPECT_GT(wild->GetStress(200), 0);

  // In turn: a power that's no number, no Repeat, about 86 million seconds where a week has
  // 604800, and a text event without its attributes.
  const std::string_view refused[] = {R"(<SteadyState Duration="60" Power="hard"/>)",
                                      R"(<IntervalsT OnDuration="60" OffDuration="60"/>)",
                                      R"(<IntervalsT Repeat="999" OnDuration="86400" OffDuration="1"/>)",
                                      R"(<FreeRide Duration="60"><note/></FreeRide>)"};
  for (auto interval : refused) EXPECT_FALSE(read(std::string(interval))) << interval;
  for (auto file : {"<workout_file>", "<plan_file/>", "<workout_file><workout/></workout_file>"})
    EXPECT_FALSE(LessonFiles::GetLesson(file, "x")) << file;
}

}  // namespace
}  // namespace vorlix
