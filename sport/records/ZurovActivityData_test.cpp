#include "sport/records/ZurovActivityData.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>

namespace vorlix {
namespace {

RawGroup At(float time, int power, int pulse = 0) {
  RawGroup sample;
  sample.Time = time;
  sample.Power = uint16_t(power);
  sample.Pulses = uint8_t(pulse);
  return sample;
}

/// A sample a second, from the first to the last one; power changes after so many seconds.
ZurovActivityData Ride(int seconds, int ftp, int power, int otherPower, int change, int pulse = 0) {
  ZurovActivityData data;
  data.FTP = int16_t(ftp);
  for (int t = 1; t <= seconds; ++t)
    data.RawDatas.push_back(At(float(t), (t - 1) / change % 2 ? otherPower : power, pulse));
  data.Calculate();
  return data;
}

TEST(ActivityStatisticsTest, ASilentFootPodDoesntSlowARunner) {
  for (auto [sport, average] : {std::pair(SportMode::Running, 170), {SportMode::Cycling, 85}}) {
    ZurovActivityData data;
    data.Sport = uint8_t(sport);
    for (int t = 0; t <= 100; ++t) {
      data.RawDatas.push_back(At(float(t), 0));
      data.RawDatas.back().Cadence = t < 50 ? 170 : 0;
    }
    data.Calculate();
    EXPECT_NEAR(data.AvgCadence, average, 1) << "a rider may roll";
  }
}

TEST(ActivityStatisticsTest, NormalisedPowerCountsBlocksOfThirtySeconds) {
  struct {
    int seconds, power, otherPower, change, average, normalised;
  } rides[] = {{90, 200, 200, 90, 200, 198}, {3600, 400, 100, 30, 250, 337}, {3600, 300, 100, 60, 200, 253},
               {20, 200, 200, 20, 200, 190}, {85, 200, 400, 60, 258, 258},   {1, 200, 200, 1, 0, 0}};
  for (auto& ride : rides) {
    auto data = Ride(ride.seconds, 250, ride.power, ride.otherPower, ride.change);
    EXPECT_EQ(data.AvgPower, ride.average);
    EXPECT_EQ(data.NP, ride.normalised);
  }
}

TEST(ActivityStatisticsTest, ASprintToTheLineIsNoBlockOfItsOwn) {
  auto data = Ride(1805, 250, 180, 900, 1800);
  EXPECT_EQ(data.NP, 182) << "the average";
  EXPECT_NEAR(data.TSS, 26.6, 0.1);
}

TEST(ActivityStatisticsTest, AnHourAtThresholdIsAHundred) {
  auto data = Ride(3601, 250, 250, 250, 3601, 125);
  EXPECT_EQ(data.NP, 250);
  EXPECT_FLOAT_EQ(data.IF, 1);
  EXPECT_FLOAT_EQ(data.VI, 1);
  EXPECT_FLOAT_EQ(data.EF, 2);
  EXPECT_FLOAT_EQ(data.TSS, 100);
  EXPECT_FLOAT_EQ(data.Work, 900);
  EXPECT_FLOAT_EQ(data.KCal, 956.93787f);
  EXPECT_FLOAT_EQ(data.PWHR, 0);

  data = Ride(3601, 0, 250, 250, 3601);  // neither a threshold nor a strap
  EXPECT_EQ(data.IF, 0);
  EXPECT_EQ(data.TSS, 0);
  EXPECT_EQ(data.EF, 0);
}

TEST(ActivityStatisticsTest, DriftComparesTheHalves) {
  ZurovActivityData data;
  data.RawDatas = {At(0, 200, 100), At(49, 200, 100), At(50, 200, 125), At(100, 200, 125)};
  data.Calculate();
  // 49 s at 2 W a beat, then a second between both and 50 s at 1.6.
  double second = (200.0 + 50 * 200) / (112.5 + 50 * 125);
  EXPECT_NEAR(data.PWHR, (2 - second) / 2 * 100, 1e-4);
  EXPECT_TRUE(data.HasDrift);

  data.RawDatas = {At(0, 200, 100), At(40, 200, 100), At(41, 200, 0), At(100, 200, 0)};
  data.Calculate();
  EXPECT_FALSE(data.HasDrift) << "the strap's battery was empty before half the way";
}

TEST(ActivityStatisticsTest, WhatWasOutOfReachDoesNotCount) {
  ZurovActivityData data;
  for (int t = 0; t < 1200; ++t) {
    data.RawDatas.push_back(At(float(t), 200, t < 480 || t > 720 ? 150 : 0));
    data.RawDatas.back().BloodSugar = t < 600 ? 0 : 104;  // the monitor answers late
  }
  data.Calculate();
  EXPECT_EQ(data.AvgPulse, 150);
  EXPECT_EQ(data.MinPulse, 150);
  EXPECT_EQ(data.AvgBlood, 104);
  EXPECT_EQ(data.MinBlood, 104);
  EXPECT_NEAR(data.PWHR, 0, 1e-4);
  data.DataToVector();
  for (auto& point : data.Pulses)
    EXPECT_EQ(std::isnan(point.y), point.x > 0.401f && point.x < 0.601f) << "a gap, at " << point.x;
  EXPECT_TRUE(std::ranges::none_of(data.Cadences, [](Vec2 point) { return std::isnan(point.y); }));
}

TEST(ActivityStatisticsTest, ALostMeterIsAGapAndWhoRollsHasAZero) {
  ZurovActivityData data;
  data.FTP = 200;
  for (int t = 0; t <= 500; ++t) {
    data.RawDatas.push_back(At(float(t), t < 100 || t > 200 ? 200 : 0));
    data.RawDatas.back().HasPower = t < 100 || t > 200;
    data.RawDatas.back().Cadence = t < 250 ? 90 : 0;
  }
  data.Calculate();
  data.DataToVector();
  EXPECT_EQ(data.MinPower, 200);
  EXPECT_EQ(data.AvgPower, 200);
  EXPECT_EQ(data.NP, 200);
  EXPECT_NEAR(data.TSS, 398 / 36.0, 0.01) << "for what was measured";
  EXPECT_TRUE(std::isnan(data.Powers[150].y));
  EXPECT_EQ(data.AvgCadence, 45);
  EXPECT_EQ(data.Cadences[400].y, 0);
}

TEST(ActivityStatisticsTest, SkipsWhatGoesBackInTimeAndRoundsToEven) {
  ZurovActivityData data;
  data.RawDatas = {At(0, 180), At(10, 181), At(8, 900), At(20, 180)};
  data.RawDatas[1].Elevation = 5;
  data.RawDatas[2].Elevation = 50;
  data.RawDatas[3].Elevation = 7;
  data.RawDatas[3].Distance = 120;
  data.Calculate();
  EXPECT_EQ(data.MaxPower, 181);
  EXPECT_EQ(data.AvgPower, 180) << "180.5 goes to the even neighbour";
  EXPECT_EQ(data.ELGain, 7);
  EXPECT_EQ(data.Duration, 20);
  EXPECT_EQ(data.Distance, 120);
}

TEST(ActivityStatisticsTest, ChartsHaveAPointASampleUpToSixHundred) {
  auto data = Ride(599, 250, 100, 300, 300);
  data.DataToVector();
  ASSERT_EQ(data.Powers.size(), 599u);
  EXPECT_EQ(data.Powers.front(), Vec2(0, 0));
  EXPECT_EQ(data.Powers.back(), Vec2(1, 1));
  EXPECT_EQ(data.Cadences[7].y, 1) << "a flat line lies at the top";

  data = Ride(36000, 250, 100, 300, 18000);
  data.DataToVector();
  EXPECT_NEAR(double(data.Powers.size()), 600, 2);
  EXPECT_NEAR(data.Powers.back().x, 1, 0.002);
  EXPECT_NEAR(data.Powers[150].y, 0, 1e-6);
  EXPECT_NEAR(data.Powers[450].y, 1, 1e-6);

  data = Ride(100, 250, 50, 150, 50, 100);
  for (auto& sample : data.RawDatas) sample.Cadence = 80, sample.Speed = 30;
  data.RawDatas[3].Time = data.RawDatas[2].Time;  // a mark in the same moment
  data.Calculate();
  data.CadencePulseSpeedDataToVector();
  EXPECT_TRUE(data.Powers.empty());
  EXPECT_EQ(data.Speeds[3].y, 0);
  EXPECT_FLOAT_EQ(data.Cadences[3].y, 50 / 70.f);
  EXPECT_EQ(data.Pulses[3].y, 1);

  ZurovActivityData empty;
  empty.Calculate();
  empty.DataToVector();
  EXPECT_TRUE(empty.Powers.empty());
}

}  // namespace
}  // namespace vorlix
