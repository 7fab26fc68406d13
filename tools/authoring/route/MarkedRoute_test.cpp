#include "tools/authoring/route/MarkedRoute.h"

#include <gmock/gmock.h>

#include "engine/base/Files.h"

namespace vorlix {
namespace {

MarkedRoute Square() {
  MarkedRoute route;
  route.draft = {.title = "Square", .country = "tw", .isLoop = true, .origin = {46, 11}};
  for (auto [east, north] : {std::pair(0, 0), {0, 1000}, {1000, 1000}, {1000, 0}})
    route.Append({double(east), route.HeightAt(east, north), double(north)});
  return route;
}

TEST(MarkedRouteTest, WhatBeginsAtAMarkerComesBackWithTheRoute) {
  auto route = Square();
  route.markers[1].street = "High Street", route.markers[2].surface = "gravel";
  const auto draft = route.ToDraft();
  const auto kilometres = route.GetKilometres();
  EXPECT_EQ(draft.streets, (RouteDraft::Marks{{kilometres[1], "High Street"}}));
  EXPECT_EQ(draft.surfaces, (RouteDraft::Marks{{0, "asphalt"}, {kilometres[2], "gravel"}}));

  MarkedRoute again;
  again.Take(draft);
  ASSERT_EQ(again.markers.size(), 4u);
  EXPECT_EQ(again.markers[1].street, "High Street");
  EXPECT_EQ(again.SurfaceAt(3), "gravel");

  auto between = draft;
  between.streets = {{kilometres[1] + 0.4, "Mill Lane"}};
  again.Take(between);
  ASSERT_EQ(again.markers.size(), 5u) << "it gets a marker of its own";
  EXPECT_EQ(again.markers[2].street, "Mill Lane");
  EXPECT_NEAR(again.GetKilometres()[2], kilometres[1] + 0.4, 0.01);

  again.Remove(2);
  EXPECT_EQ(again.markers[2].street, "Mill Lane") << "and the next one takes over what began there";
  EXPECT_EQ(again.markers[2].surface, "gravel");
}

TEST(MarkedRouteTest, MarkersGoAlongWithTheLand) {
  MarkedRoute route;
  route.Take(Square().ToDraft());  // as after a trial ride
  DVec3& hill = route.markers[3].place;
  hill.y = route.HeightAt(hill.x, hill.z) + 55, route.markers[3].isAsHighAsLand = false;
  route.ChooseLand(RoutePlan::Land::coast);
  for (int i = 0; i < 3; ++i) EXPECT_LT(route.markers[size_t(i)].place.y, 12) << i;
  EXPECT_NEAR(hill.y, route.HeightAt(hill.x, hill.z) + 55, 1e-6) << "a hill stays one";
  for (auto& marker : route.markers) marker.isAsHighAsLand = false;
  const double measured = hill.y;
  route.ChooseLand(RoutePlan::Land::mountains);
  EXPECT_EQ(hill.y, measured) << "heights from a map are true everywhere";
  route.Append({1000, route.HeightAt(1000, -20), -20});
  EXPECT_NEAR(route.markers.back().place.y, measured, 10) << "and the road goes on from them";
  route.ChooseLand(RoutePlan::Land::city);
  EXPECT_EQ(route.markers[3].place.y, measured);

  route.MoveTo(1, {46.01, 11.001});
  EXPECT_EQ(route.draft.origin, (GeoPoint{46, 11}));
  const DVec3 before = route.markers[0].place;
  route.MoveTo(0, {23.5, 121});
  EXPECT_EQ(route.markers[0].place, before) << "the whole route moves there";
  EXPECT_NEAR(route.draft.origin.Latitude, 23.5, 1e-9);
  EXPECT_NEAR(route.draft.origin.Longitude, 121, 1e-9);
}

TEST(MarkedRouteTest, MarkersAreAsHighAsTheRoadThatIsRidden) {
  MarkedRoute route;
  route.draft = {.title = "Recorded", .country = "de", .origin = {52, 8}};
  for (int i = 0; i <= 40; ++i)  // 20 m apart, and each second one 1 m too high
    route.markers.push_back({.place = {0, 100 + i * 0.4 + i % 2, i * 20}, .isAsHighAsLand = false});
  route.Build(fs::path(SOURCE_FOLDER) / "content/routes");
  float steepest = 0;
  for (int i = route.road.GetSegmentPoint(0); i < route.road.GetFinishPoint(); ++i)
    steepest = std::max(steepest, std::abs(route.road.GetSlop(i)));
  const auto heights = route.GetHeights();
  ASSERT_EQ(heights.size(), 41u);
  EXPECT_NEAR(heights.back() - heights.front(), 16, 1.5);
  for (size_t i = 1; i < heights.size(); ++i)
    EXPECT_LT(std::abs(heights[i] - heights[i - 1]) / 20, steepest + 0.003) << "marker " << i;
}

}  // namespace
}  // namespace vorlix
