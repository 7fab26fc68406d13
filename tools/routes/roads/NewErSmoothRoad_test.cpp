#include "tools/routes/roads/NewErSmoothRoad.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(TwoWayRoadTest, LeadsBackOnTheOtherSide) {
  const std::string json = R"({"Data":[[[0,1,0],[4,1,0],[-4,1,0]],[[0,2,50],[4,2,50],[-4,2,50]],[[0,3,100],[4,3,100],
    [-4,3,100]]],"properties":{"properties":{"segments":[{"point":0}],"rideAnchor":0.5}}})";
  NewErSmoothRoad road;
  for (int times = 0; times < 2; ++times) road.LoadRoad(json, 10, 0, 0, 0);  // the second takes the first one's place
  ASSERT_EQ(road.GetTotalPointCount(), 5);
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(road.Get_Center()[size_t(i)], road.Get_Center()[size_t(4 - i)]) << i;
    EXPECT_EQ(road.GetPoint(i).x, 12) << "on the right";
  }
  EXPECT_EQ(road.GetPoint(3).x, 8) << "on the right of the way back";
  EXPECT_GT(road.GetBackSlop(1), 0);
  EXPECT_LT(road.GetBackSlop(4), 0);

  EXPECT_ANY_THROW(road.LoadRoad(R"({"Data":[[[0,1,0]]]})", 0, 0, 0, 0));
  EXPECT_EQ(road.GetTotalPointCount(), 5);
  road.LoadRoad(json, 0, 0, 0, 90);
  EXPECT_NEAR(std::abs(road.GetPoints()[2].Center.x), 100, 1e-3) << "a quarter turn";
  EXPECT_NEAR(road.GetPoints()[2].Center.z, 0, 1e-3);
}

}  // namespace
}  // namespace vorlix
