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

static const Registered<TerrainScene, TerrainSceneStorage> registered;

}  // namespace vorlix
