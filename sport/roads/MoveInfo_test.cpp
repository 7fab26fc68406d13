/*
 * Loads a small road, an L of two 50 m pieces beside a line that isn't "Main", and asks for places
 * on and off it, then loads a point with too few values.
 */
#include "sport/roads/MoveInfo.h"

#include <gtest/gtest.h>

namespace vorlix {

TEST(MoveInfoTest, FindsAPlaceAmongItsPoints) {
  MoveInfo road;
  road.LoadJson(R"({"type":"FeatureCollection","features":[
      {"properties":{"type":"Side"},"geometry":{"coordinates":[[[1,1,1,1,1,"[1,1,1]"]]]}},
      {"properties":{"type":"Main","isLap":false},"geometry":{"coordinates":[[
        [7.0,45.0,100,0,0,"[0,100,0]"],[7.1,45.0,102,50,4,"[50,102,0]"],[7.1,45.2,104,100,4,"[50,104,50]"]]]}}]})");
  ASSERT_EQ(road.GetPosCount(), 3);
  EXPECT_EQ(road.GetTotalDistance(), 100);
  EXPECT_EQ(road.GetPos(1), Vec3(50, 102, 0));
  EXPECT_EQ(road.CheckFirstPos({48, 103, 20}), 1);
  EXPECT_EQ(road.CheckFirstPos({500, 0, 500}), 0);
  // The way back from the last point to the first passes 12 m away, out of reach, so the search
  // goes on to piece 0, 3 m away.
  EXPECT_EQ(road.CheckNowPos(1, {20, 0, 3}), 0) << "round to the first piece";
  EXPECT_EQ(road.CheckNowPos(4, {50, 0, 20}), 4) << "the given lap stays";
  EXPECT_DOUBLE_EQ(road.GetGps(0, {25, 0, 0}).y, 7.05);
  EXPECT_DOUBLE_EQ(road.GetGps(0, {25, 0, 9}).x, 45) << "without a way north the latitude stays";
  // 10.5 m squared is 110.25, just above the reach of 100.
  EXPECT_FALSE(MoveInfo::IsInLine({25, 0, 10.5f}, {0, 0, 0}, {50, 0, 0}));
  EXPECT_THROW(road.LoadJson(R"({"features":[{"properties":{"type":"Main"},"geometry":{"coordinates":[[[1]]]}}]})"),
               std::runtime_error);
}

}  // namespace vorlix
