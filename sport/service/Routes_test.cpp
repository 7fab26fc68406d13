#include "sport/service/Routes.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(RouteDistanceTest, CountsLapsAsTheRoadDoes) {
  RouteV2 loop;
  loop.IsLoop = true, loop.Distance = 10;
  for (float at : {0.f, 4.f, 7.f}) loop.SegmentInfos.push_back({.FromStartDistance = at, .IsEntryPoint = true});
  EXPECT_FLOAT_EQ(loop.GetRideDistance(0, -1, 3), 30);
  EXPECT_FLOAT_EQ(loop.GetRideDistance(0, 2, 0), 7);
  EXPECT_FLOAT_EQ(loop.GetRideDistance(2, 1, 0), 7);  // over the line
  RouteV2 climb = loop;
  climb.IsLoop = false;
  EXPECT_FLOAT_EQ(climb.GetRideDistance(1, -1, 1), 6);
}

}  // namespace
}  // namespace vorlix
