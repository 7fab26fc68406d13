#include "tools/authoring/film/VideoSpatialPartitioning.h"

#include <gmock/gmock.h>

#include "engine/scene/World.h"

namespace vorlix {
namespace {

TEST(VideoSpatialPartitioningTest, TilesAroundAPlace) {
  using Tile = VideoSpatialPartitioning::Tile;
  Object& points = Object::Make("路點");
  for (float east : {0.f, 1000.f}) Object::Make("C", &points).SetPosition({east, 40, 0});
  Object::Make("far away", &points).SetPosition({9000, 0, 9000});
  auto& map = Object::Make("Map").Add<VideoSpatialPartitioning>();
  World::RunFrame(0);
  EXPECT_EQ(map.GetMapNumber({600, 0, 0}), (Tile{2, 1}));
  EXPECT_THAT(map.GetSurroundingMapNumbers({600, 0, 0}), testing::ElementsAre(Tile{1, 1}, Tile{2, 1}, Tile{3, 1}));
  EXPECT_EQ(map.GetMapNumber({99999, 0, -99999}), (Tile{3, 1})) << "the nearest edge";
  Object::Make("L", &points).SetPosition({0, 0, 1200});
  map.CalculateRouteRange();
  EXPECT_EQ(map.GetSurroundingMapNumbers({600, 0, 600}).size(), 9u);
  World::Reset();
}

}  // namespace
}  // namespace vorlix
