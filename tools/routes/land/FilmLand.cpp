#include "tools/routes/land/FilmLand.h"

#include "engine/base/Files.h"
#include "engine/reflect/Json.h"
#include "sport/roads/ErSmoothRoad.h"
#include "sport/roads/HeightGrid.h"
#include "sport/roads/SceneMesh.h"
#include "sport/roads/TerrainScenes.h"

namespace vorlix {

/// One for the whole road, in steps of 10 m.
static HeightGrid Join(const std::vector<HeightGrid>& tiles) {
  constexpr float Step = 10;
  Vec2 low(1e9f), high(-1e9f);
  for (auto& tile : tiles) {
    const Vec2 corner(tile.west, tile.south);
    low = glm::min(low, corner), high = glm::max(high, corner + tile.spacing * float(tile.columns - 1));
  }
  const int side = int(std::max(high.x - low.x, high.y - low.y) / Step) + 1;
  HeightGrid all{.columns = side, .rows = side, .west = low.x, .south = low.y, .spacing = Step};
  all.heights.resize(size_t(side * side));
  for (auto& tile : tiles)
    for (float z = tile.south; z <= tile.south + tile.spacing * float(tile.rows - 1); z += Step)
      for (float x = tile.west; x <= tile.west + tile.spacing * float(tile.columns - 1); x += Step)
        all.At(int((x - low.x) / Step), int((z - low.y) / Step)) = tile.HeightAt(x, z);
  return all;
}

void WriteFilmLand(const fs::path& route, const fs::path& target) {
  constexpr float Reach = 60;  // metres: nothing in a film hides what's drawn over it
  std::vector<HeightGrid> heights;
  std::vector<TerrainPrefabData> things;
  for (auto& file : ListFiles(route, ".heights")) heights.push_back(HeightGrid::Read(AsBytes(ReadFile(file).value())));
  for (auto& file : ListFiles(route, ".json")) {
    if (!file.stem().string().starts_with("Terrain_")) continue;
    const Value tile = FromJson(ReadFile(file).value());
    const Vec3 corner = FromValue<Vec3>(tile["Position"]);
    for (auto& thing : FromValue<std::vector<TerrainPrefabData>>(tile["Datas"])) {
      const bool isPrint =
          thing.Name.find("_AD_") != std::string::npos || thing.Name.find("_flag_") != std::string::npos;
      if (!isPrint) continue;
      things.push_back(thing);
      things.back().Pos += corner;
    }
  }
  WriteFile(target / "land.mesh", SceneMesh().Write());
  WriteFile(target / "land.heights", Join(heights).Write());
  const Value none = Value::Array();
  WriteFile(target / "land.json", ToJson(Value::Object({{"Position", ToValue(Vec3(0))},
                                                        {"Datas", ToValue(things)},
                                                        {"Populations", none},
                                                        {"WalkPopulations", none},
                                                        {"Events", none}})));
  WriteFile(target / "about.json", ToJson(Value::Object({{"Reach", Reach}, {"Things", int(things.size())}})));
}

}  // namespace vorlix
