#include "tools/authoring/route/JoinedHills.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

constexpr float Square = TileSize / 2;

/// One tile, and flat hills from -1500 to 2500 m all around it.
FarView FlatLand(Vec2 tile, float height) {
  FarView land{{}, {tile}};
  land.mesh.Begin("hills 0 0");
  for (float z = -1500; z < 1500; z += Square)
    for (float x = -1500; x < 2500; x += Square) {
      if (x >= tile.x && x < tile.x + TileSize && z >= tile.y && z < tile.y + TileSize) continue;
      uint32_t corners[4];
      for (int i = 0; i < 4; ++i)
        corners[i] = land.mesh.Add({.position = {x + Square * float(i % 2), height, z + Square * float(i / 2)}});
      land.mesh.AddTriangle(corners[0], corners[2], corners[1]);
      land.mesh.AddTriangle(corners[1], corners[2], corners[3]);
    }
  return land;
}

TEST(JoinedHills, CoverEachPlaceOnceAndWithoutSteps) {
  const SceneMesh joined = JoinHills({FlatLand({0, 0}, 10), FlatLand({750, 0}, 110)});
  std::map<std::pair<float, float>, float> heights;
  for (uint32_t i : joined.indexes) {
    const Vec3 place = joined.vertices[i].position;
    const auto [known, isNew] = heights.try_emplace({place.x, place.z}, place.y);
    EXPECT_NEAR(known->second, place.y, 0.01f) << "a gap at " << place.x << ", " << place.z;
  }
  const size_t squares = size_t(3000 / Square * 4000 / Square) - 2 * 4;
  EXPECT_EQ(joined.TriangleCount(), 2 * squares) << "each tile lies in a hole of its own";
  EXPECT_EQ((heights[{250, 0}]), 10) << "beside a tile its own height counts";
  EXPECT_EQ((heights[{750, 0}]), 110);
  EXPECT_NEAR((heights[{500, 0}]), 60, 0.01f);
}

}  // namespace
}  // namespace vorlix
