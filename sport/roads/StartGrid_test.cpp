#include "sport/roads/StartGrid.h"

#include <gtest/gtest.h>

#include "engine/reflect/Json.h"
#include "sport/ride/Slipstream.h"

namespace vorlix {
namespace {

/// Straight on, 8 m wide, with a point every 5 m.
ErSmoothRoad Straight() {
  ErRoadInfo info;
  for (double at = 0; at < 200; at += 5) {
    const DVec3 point{0, 0, at}, side{4, 0, 0};
    info.Datas.push_back({point, point + side, point - side, point, 4});
  }
  info.MainProperties.SubProperties.Segments = {{0}, {30}};
  ErSmoothRoad road;
  road.LoadJson(ToJson(info), DisplayMode::World, SportMode::Cycling);
  return road;
}

TEST(StartGridTest, WhoStandsBehindAnotherIsInHisShelter) {
  const ErSmoothRoad road = Straight();
  std::vector<Neighbour> riders;
  for (int order = 0; order < 60; ++order) {
    const StartPlace place = PlaceOnGrid(road, 30, order);
    const Neighbour rider{road.GetDistance(place.point) + place.ahead, place.offset};
    std::vector<Neighbour> others;
    for (auto& other : riders) others.push_back({other.Ahead - rider.Ahead, other.Right - rider.Right});
    for (auto& other : others) EXPECT_GE(std::hypot(other.Ahead, other.Right), 0.99f) << "two in one place";
    LanePlace lane{rider.Right};
    const bool isInFront = rider.Ahead == road.GetDistance(27);
    EXPECT_EQ(SteerAndDraft(others, 0, 0, lane) < 1, !isInFront) << order;
    riders.push_back(rider);
  }
  EXPECT_EQ(PlaceOnGrid(road, 0, 99).point, 0);
}

}  // namespace
}  // namespace vorlix
