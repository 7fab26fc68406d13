#include "sport/roads/TerrainScenes.h"

namespace vorlix {

std::string TerrainScene::Name() const {
  size_t start = Path.rfind("Terrain");
  std::string name = start == Path.npos ? Path : Path.substr(start);
  return name.substr(0, name.rfind('.'));
}

void TerrainScene::Describe(Description<TerrainScene>& type) {
  type.Offers<&TerrainScene::Path, &TerrainScene::Center, &TerrainScene::Extents>();
}

void TerrainSceneStorage::Describe(Description<TerrainSceneStorage>& type) {
  type.Field("Scenes", &TerrainSceneStorage::Scenes);
}

void TerrainPrefabData::Describe(Description<TerrainPrefabData>& type) {
  using T = TerrainPrefabData;
  type.Offers<&T::Pos, &T::Rotation, &T::Scale, &T::Name, &T::TagName, &T::Tris, &T::NearIndex,
              &T::IsUsedDataPoolPrefab, &T::SortValue>();
}

void PathEventData::Describe(Description<PathEventData>& type) {
  using T = PathEventData;
  type.Offers<&T::EvenIndex, &T::EvenTarget, &T::FunName>();
}

static const Registered<TerrainScene, TerrainSceneStorage, TerrainPrefabData, PathEventData> registered;

}  // namespace vorlix
