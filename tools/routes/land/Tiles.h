// Cuts the land into tiles with ground, road and all that stands there, so that the ride loads only what's near.
#pragma once
#include <fmt/format.h>

#include "sport/roads/HeightGrid.h"
#include "sport/roads/Population.h"
#include "sport/roads/SceneMesh.h"
#include "sport/roads/TerrainScenes.h"
#include "tools/routes/land/Ground.h"

namespace vorlix {

constexpr float TileSize = 250;

struct Tile {
  static constexpr int Steps = 50;  // of 5 m, at which its ground has heights

  int column = 0, row = 0;
  Vec3 corner{0};  // south-west, at height 0: mesh and scenery are relative to it
  SceneMesh mesh;
  HeightGrid heights;
  std::vector<TerrainPrefabData> scenery;
  std::vector<AudiencePopulationStruct> audience;
  std::vector<WalkPopulationStruct> walkers;
  std::vector<PathEventData> events;

  std::string Name() const { return fmt::format("Terrain_{}_{}", column, row); }
  /// The box around all that stands in it, in metres of the whole route.
  TerrainScene Scene() const;
};

/// The rectangle of tiles around a road. Not all of them are needed.
struct TileGrid {
  Vec2 west;  // and south
  int columns, rows;
  static TileGrid Around(const Ground& ground);
};

std::vector<Tile> MakeTiles(const Ground& ground, const ErRoadInfo& road);

}  // namespace vorlix
