// The ground of a route, a tile at a time.
#pragma once
#include "engine/scene/Component.h"
#include "sport/roads/HeightGrid.h"
#include "sport/roads/SceneMesh.h"
#include "sport/roads/TerrainScenes.h"

namespace vorlix {

/// What a tile's bundle holds. It stands on the root of the tile's objects.
class Terrain : public Component {
 public:
  std::shared_ptr<const SceneMesh> Mesh;      // ground and road, relative to the root
  std::shared_ptr<const HeightGrid> Heights;  // in metres of the whole route
  std::vector<TerrainPrefabData> Datas;       // what has to be placed on it

  static void Describe(Description<Terrain>& type);
};

}  // namespace vorlix
