#include "tools/routes/land/FilmLand.h"

#include "engine/base/Files.h"
#include "engine/reflect/Json.h"
#include "sport/roads/ErRoadInfo.h"
#include "sport/roads/HeightGrid.h"
#include "sport/roads/SceneMesh.h"
#include "sport/roads/TerrainScenes.h"

namespace vorlix {

void WriteFilmLand(const fs::path& route, const fs::path& target) {
  constexpr float Reach = 60;  // metres: nothing in a film hides what's drawn over it
  const auto road = ErRoadInfo::Parse(ReadFile(route / ("duz_" + route.filename().string() + ".json")).value());
  std::vector<TerrainPrefabData> things;
  Vec2 low(1e9f), high(-1e9f);
  for (auto& file : ListFiles(route, ".json")) {
    if (!file.stem().string().starts_with("Terrain_")) continue;
    const Value tile = FromJson(ReadFile(file).value());
    const Vec3 corner = FromValue<Vec3>(tile["Position"]);
    for (auto& thing : FromValue<std::vector<TerrainPrefabData>>(tile["Datas"])) {
      if (!thing.IsPrint() || size_t(thing.NearIndex) >= road->Datas.size()) continue;
      thing.Pos += corner;
      thing.Pos.y -= road->Datas[size_t(thing.NearIndex)].Center.y;  // the camera has climbed: there the road is flat
      low = glm::min(low, Vec2(thing.Pos.x, thing.Pos.z)), high = glm::max(high, Vec2(thing.Pos.x, thing.Pos.z));
      things.push_back(thing);
    }
  }
  const float side = std::max({high.x - low.x, high.y - low.y, 1.f});
  WriteFile(target / "land.mesh", SceneMesh().Write());
  WriteFile(target / "land.heights", HeightGrid{2, 2, low.x, low.y, side, {0, 0, 0, 0}}.Write());
  const Value none = Value::Array();
  WriteFile(target / "land.json", ToJson(Value::Object({{"Position", ToValue(Vec3(0))},
                                                        {"Datas", ToValue(things)},
                                                        {"Populations", none},
                                                        {"WalkPopulations", none},
                                                        {"Events", none}})));
  WriteFile(target / "about.json", ToJson(Value::Object({{"Reach", Reach}, {"Things", int(things.size())}})));
}

}  // namespace vorlix
