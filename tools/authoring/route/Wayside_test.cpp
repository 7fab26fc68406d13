#include "tools/authoring/route/Wayside.h"

#include <gmock/gmock.h>

#include "engine/base/Files.h"

namespace vorlix {

TEST(WaysideTest, ThingsStandBesideTheRoadAndEachOther) {
  const fs::path routes = fs::path(SOURCE_FOLDER) / "content/routes";
  MarkedRoute route;
  route.draft = {.title = "Shore", .country = "it", .land = RoutePlan::Land::coast, .isLoop = true, .origin = {46, 11}};
  for (auto [east, north] : {std::pair(0, 0), {0, 900}, {900, 900}, {900, 0}})
    route.Append({double(east), route.HeightAt(east, north), double(north)});
  route.Build(routes);
  auto& things = route.draft.things.placed;
  for (const char* name : {"bench", "lighthouse", "bench"})
    things.push_back(Wayside(route).FindPlace({name, 0, 450}, things).value());
  const auto isFree = [&] {
    const Ground ground(*route.plan, *route.info);
    for (auto& thing : things) {
      const Vec2 place(thing.east, thing.north);
      const auto spot = ground.At(place, ground.Near(place, 0));
      EXPECT_GT(spot.toRoad, thing.name == "lighthouse" ? 7 : 6) << thing.name;
      EXPECT_GT(spot.height, 0.2f) << thing.name << " stands in the water";
      for (auto& other : things) {
        if (&other == &thing) continue;
        EXPECT_GT(glm::distance(place, Vec2(other.east, other.north)), 1.5f);
      }
    }
  };
  isFree();
  EXPECT_EQ(Wayside(route).ClearRoad(route.draft.things), "");

  for (size_t i : {0, 1}) route.markers[i].place.x += 7;
  route.Build(routes);
  EXPECT_THAT(Wayside(route).ClearRoad(route.draft.things),
              testing::StartsWith("The bench has moved to a free place beside the road"));
  EXPECT_EQ(things.size(), 3u);
  isFree();

  for (size_t i : {0, 1}) route.markers[i].place.x += 3;
  route.Build(routes);
  EXPECT_THAT(Wayside(route).ClearRoad(route.draft.things), testing::HasSubstr("lighthouse")) << "nobody rides into it";
  isFree();
}

}  // namespace vorlix
