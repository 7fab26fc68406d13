#include "sport/ride/RideFrame.h"

#include <gtest/gtest.h>

#include "engine/reflect/Json.h"
#include "sport/ride/SimulatedRider.h"

namespace vorlix {
namespace {

TEST(RideRecords, ALapSurvivesTheApp) {
  segmentRecordData lap;
  lap.StartRecord(100);
  lap.Name = "Lap 2";
  for (int i = 1; i <= 4; ++i) lap.Update(100 + float(i), 30 + float(i));
  const auto again = FromJson<segmentRecordData>(ToJson(lap));
  EXPECT_EQ(again.ID.size(), 36u);
  EXPECT_EQ(again.ID, lap.ID);
  EXPECT_EQ(again.Duration, 4);
  EXPECT_FLOAT_EQ(again.AvgSpeed(), 32.5f);
  EXPECT_EQ(segmentRecordData().AvgSpeed(), 0);
}

TEST(SimulatedRider, WorksHarderUphillAndAlwaysTheSame) {
  auto average = [](float grade) {
    SimulatedRider rider;
    float sum = 0;
    for (int second = 0; second < 3600; ++second) {
      rider.Update(second, 70, grade);
      EXPECT_LE(rider.GetPower(), 70 * 7);
      sum += float(rider.GetPower());
    }
    return sum / 3600;
  };
  EXPECT_GT(average(12), average(2) + 50);
  EXPECT_GT(average(2), average(-4) + 20);
  EXPECT_EQ(average(2), average(2));
}

}  // namespace
}  // namespace vorlix
