// Cuts the land into tiles with ground, road and all that stands there, so that the ride loads only what's near.
#pragma once
#include <fmt/format.h>

#include <functional>

#include "sport/roads/HeightGrid.h"
#include "sport/roads/Population.h"
#include "sport/roads/SceneMesh.h"
#include "sport/roads/TerrainScenes.h"
#include "tools/routes/Ground.h"

namespace vorlix {

struct Tile {
  int column = 0, row = 0;
  Vec3 corner{0};  // south-west, at height 0: mesh and scenery are relative to it
  SceneMesh mesh;
  HeightGrid heights;
  std::vector<TerrainPrefabData> scenery;
  std::vector<AudiencePopulationStruct> audience;
  std::vector<WalkPopulationStruct> walkers;

  std::string Name() const { return fmt::format("Terrain_{}_{}", column, row); }
  /// The box around all that stands in it, in metres of the whole route.
  TerrainScene Scene() const;
};

constexpr float TileSize = 250;

/// Runs work that only reads what's shared, on all cores.
void ForEachOf(size_t count, const std::function<void(size_t)>& work);

std::vector<Tile> MakeTiles(const Ground& ground, const ErRoadInfo& road);
/// What's seen from afar, in metres of the whole route: a part "far Terrain_<column>_<row>" for each tile while that
/// isn't loaded, and "hills <column> <row>" for the land around, which hides below the tiles where there are any.
SceneMesh MakeBackdrop(const Ground& ground, const std::vector<Tile>& tiles);

}  // namespace vorlix
