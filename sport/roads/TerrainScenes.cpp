#include "sport/roads/TerrainScenes.h"

namespace vorlix {

std::string TerrainScene::Name() const {
  size_t start = Path.rfind("Terrain");
  std::string name = start == Path.npos ? Path : Path.substr(start);
  return name.substr(0, name.rfind('.'));
}

void TerrainScene::Describe(Description<TerrainScene>& type) {
  type.Field("Path", &TerrainScene::Path)
      .Field("Center", &TerrainScene::Center)
      .Field("Extents", &TerrainScene::Extents);
}

void TerrainSceneStorage::Describe(Description<TerrainSceneStorage>& type) {
  type.Field("Scenes", &TerrainSceneStorage::Scenes);
}

void TerrainPrefabData::Describe(Description<TerrainPrefabData>& type) {
  using T = TerrainPrefabData;
  type.Field("Pos", &T::Pos)
      .Field("Rotation", &T::Rotation)
      .Field("Scale", &T::Scale)
      .Field("Name", &T::Name)
      .Field("TagName", &T::TagName)
      .Field("Tris", &T::Tris)
      .Field("NearIndex", &T::NearIndex)
      .Field("IsUsedDataPoolPrefab", &T::IsUsedDataPoolPrefab)
      .Field("SortValue", &T::SortValue);
}

static const Registered<TerrainScene, TerrainSceneStorage, TerrainPrefabData> registered;

}  // namespace vorlix
