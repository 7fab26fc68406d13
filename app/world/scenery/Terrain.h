// The ground of a route, a tile at a time.
#pragma once
#include "engine/render/Mesh.h"
#include "engine/scene/Component.h"
#include "sport/roads/HeightGrid.h"
#include "sport/roads/TerrainScenes.h"

namespace vorlix {

/// What a tile's bundle holds. It stands on the root of the tile's objects.
class Terrain : public Component {
 public:
  MeshPtr Surface;                            // ground, road and pavements, relative to the root
  std::vector<std::string> Materials;         // of its parts
  std::shared_ptr<const HeightGrid> Heights;  // in metres of the whole route
  std::vector<TerrainPrefabData> Datas;       // what has to be placed on it
  std::vector<Colour> Soil;                   // at each of the heights

  /// Those that are there now.
  static const std::vector<Terrain*>& GetLoaded();
  /// The tile at a place of the whole route; null where none is loaded.
  static const Terrain* At(float x, float z);
  /// The ground's own colour there.
  Colour SoilAt(float x, float z) const;

  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<Terrain>& type);
};

}  // namespace vorlix
