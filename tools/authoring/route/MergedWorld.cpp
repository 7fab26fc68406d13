#include "tools/authoring/route/MergedWorld.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "sport/roads/ErRoadInfo.h"
#include "tools/authoring/route/JoinedHills.h"
#include "tools/routes/roads/M_RouteBase.h"
#include "tools/routes/roads/MergeRoutes.h"

namespace vorlix {
namespace {

constexpr std::string_view FarMark = "far ";

/// Column (1) or row (2) in the name of a tile.
int NumberIn(const std::string& tile, size_t word) { return int(ParseNumber(Split(tile, "_").at(word)).value()); }

Vec2 CornerOf(const TerrainScene& tile) { return glm::floor(Vec2(tile.Center.x, tile.Center.z) / TileSize) * TileSize; }

/// A route's land on its way into the shared world.
class Land {
 public:
  explicit Land(const std::string& id) : m_route(VorlixSystem::Route->GetRoute(id, DisplayMode::World)) {
    const auto tiles = VorlixSystem::Resource->GetScriptObject<TerrainSceneStorage>("TerrainScenes_" + id);
    if (!m_route || !tiles) throw std::runtime_error("there's no route " + id);
    m_tiles = tiles->Scenes;
    m_road = *ErRoadInfo::Parse(m_route->GetJsonText());
  }
  const RouteData& GetRoute() const { return *m_route; }
  fs::path GetFolder() const { return m_route->GetFolder(DisplayMode::World); }
  ErRoadSubProperties& About() { return m_road.MainProperties.SubProperties; }
  bool HasSea() { return !About().WaterFilter.empty(); }
  std::string GetName() const { return m_route->ID.substr(m_route->ID.find('_') + 1); }

  Vec2 GetLow() const {
    Vec2 low(1e9f);
    for (auto& tile : m_tiles) low = glm::min(low, CornerOf(tile));
    return low;
  }
  Vec2 GetHigh() const {
    Vec2 high(-1e9f);
    for (auto& tile : m_tiles) high = glm::max(high, CornerOf(tile) + TileSize);
    return high;
  }
  int CountColumns() const {
    int count = 0;
    for (auto& tile : m_tiles) count = std::max(count, NumberIn(tile.Name(), 1) + 1);
    return count;
  }

  /// `columns` is added to those in the names of its tiles.
  void Place(Vec3 offset, int columns) { m_offset = offset, m_columns = columns; }

  /// Adds its tiles and all that stands on them.
  void WriteTo(const fs::path& folder, MergeRouteAsset& world) const {
    for (TerrainScene tile : m_tiles) {
      WriteTile(tile.Name(), folder);
      tile.Path = "routes/" + NewName(tile.Name()) + ".scene";
      tile.Center += DVec3(m_offset);
      world.Scenes.push_back(tile);
    }
    for (auto& file : fs::directory_iterator(GetFolder()))
      if (const std::string name = file.path().filename(); name.starts_with("prefab_") && !fs::exists(folder / name))
        fs::create_symlink(fs::canonical(file.path()), folder / name);
  }

  FarView GetFarView() const {
    const auto bundle = Open(Bundle::FileName("Prefab", "prefab_backdrop"));
    FarView view{SceneMesh::Read(bundle->Find("prefab_backdrop", "mesh")->bytes), {}};
    for (auto& vertex : view.mesh.vertices) vertex.position += m_offset;
    for (auto& part : view.mesh.parts)
      if (part.material.starts_with(FarMark))
        part.material = std::string(FarMark) + NewName(part.material.substr(FarMark.size()));
    for (auto& tile : m_tiles) view.tiles.push_back(CornerOf(tile) + Vec2(m_offset.x, m_offset.z));
    return view;
  }

  void WriteRecord(const fs::path& folder, MergeRouteAsset world) const {
    world.SceneName = "merged_" + GetName();
    world.MergeGos = M_GetMergeOB::GetMergeOBName(m_route->ID);
    world.OffsetX = m_offset.x, world.OffsetY = m_offset.y, world.OffsetZ = m_offset.z;
    WriteFile(folder / ("TWN_" + GetName() + ".asset"), ToJson(world));
  }

  /// Where it lies says the record of its world.
  std::string PlaceRoad() const {
    ErRoadInfo road = m_road;
    const auto [x, y, z, angle] = M_RouteBase::GetRoadOffsetAndAngle(m_route->ID).value();
    for (auto& point : road.Datas)
      for (auto* place : {&point.Center, &point.Right, &point.Left, &point.GradeLine}) *place += DVec3(x, y, z);
    return ToJson(road);
  }

 private:
  BundlePtr Open(const std::string& file) const { return Bundle::Open(GetFolder() / file, m_route->GetOffset()); }
  std::string NewName(const std::string& tile) const {
    return fmt::format("Terrain_{}_{}", NumberIn(tile, 1) + m_columns, NumberIn(tile, 2));
  }

  void WriteTile(const std::string& name, const fs::path& folder) const {
    const auto old = Open(Bundle::FileName("terrain scenes", name));
    auto heights = HeightGrid::Read(old->Find(name, "heights")->bytes);
    heights.west += m_offset.x, heights.south += m_offset.z;
    for (float& height : heights.heights) height += m_offset.y;
    Value scenery = FromJson(old->Find(name, "scenery")->Text());
    scenery.Set("Position", FromJson(ToJson(FromValue<Vec3>(scenery["Position"]) + m_offset)));
    BundleWriter moved;
    const std::string newName = NewName(name);
    moved.Add(newName, "mesh", AsText(old->Find(name, "mesh")->bytes));
    moved.Add(newName, "heights", heights.Write());
    moved.Add(newName, "scenery", ToJson(scenery));
    WriteFile(folder / Bundle::FileName("terrain scenes", newName), moved.Write(m_route->GetOffset()));
  }

  RouteDataPtr m_route;
  std::vector<TerrainScene> m_tiles;
  ErRoadInfo m_road;
  Vec3 m_offset{0};
  int m_columns = 0;
};

/// The second one in the east, and both equally high. A land at the sea stays there, and the other comes down to it.
void PlaceSideBySide(Land& first, Land& second) {
  constexpr float Apart = 2 * TileSize, AboveSea = 30;
  const bool hasSea = first.HasSea() || second.HasSea();
  const float level = hasSea ? AboveSea : first.About().MinElevation;
  const auto rise = [&](Land& land) { return land.HasSea() ? 0 : level - land.About().MinElevation; };
  const float north = (first.GetLow() + first.GetHigh() - second.GetLow() - second.GetHigh()).y / 2;
  const Vec3 offset(first.GetHigh().x + Apart - second.GetLow().x, rise(second),
                    std::round(north / TileSize) * TileSize);
  first.Place({0, rise(first), 0}, 0);
  second.Place(offset, first.CountColumns());
  for (auto [one, other] : {std::pair(&first, &second), {&second, &first}})
    if (!one->HasSea()) one->About().WaterFilter = other->About().WaterFilter;
}

void WriteObject(const fs::path& file, const std::string& name, const char* type, std::string_view text, int offset) {
  BundleWriter bundle;
  bundle.Add(name, type, text);
  WriteFile(file, bundle.Write(offset));
}

/// Its files are those of the world and a road of its own.
std::string WriteRoute(const Land& land, const fs::path& world, const TerrainSceneStorage& tiles) {
  RouteData route = land.GetRoute();
  const std::string id = route.ID = route.Info.Route.ID = "merged_" + land.GetName();
  const fs::path folder = route.GetFolder(DisplayMode::World);
  Delete(folder);
  fs::create_directories(folder);
  for (auto& file : fs::directory_iterator(world)) fs::create_symlink(file.path(), folder / file.path().filename());
  fs::create_symlink(fs::canonical(land.GetFolder() / "RouteAssetBundle"), folder / "RouteAssetBundle");
  WriteObject(folder / ("info_duz_" + id + "_json.vorlixbundle"), "duz_" + id, "text", land.PlaceRoad(),
              route.GetOffset());
  WriteObject(VorlixSystem::Resource->ResourceRootPath() / Bundle::FileName("ScriptObject", "MergeRoute_" + id),
              "MergeRoute_" + id, "settings", ToJson(tiles), route.GetOffset());
  route.Save(DisplayMode::World);
  return id;
}

}  // namespace

std::array<std::string, 2> MergeWorlds(const std::string& firstId, const std::string& secondId) {
  if (firstId == secondId) throw std::runtime_error("a world needs two different routes");
  Land first(firstId), second(secondId);
  PlaceSideBySide(first, second);

  M_RouteBase::Folder = DataFolder() / "MergedWorld";
  Delete(M_RouteBase::Folder);
  const fs::path files = M_RouteBase::Folder / "files",
                 records = M_RouteBase::Folder / "RouteEditorAssets/Script/MergeTool/UserData";
  fs::create_directories(files), fs::create_directories(records);
  const auto hills = JoinHills({first.GetFarView(), second.GetFarView()}).Write();
  WriteObject(files / Bundle::FileName("Prefab", "prefab_backdrop"), "prefab_backdrop", "mesh", AsText(hills),
              first.GetRoute().GetOffset());
  MergeRouteAsset world;
  for (auto* land : {&first, &second}) land->WriteTo(files, world);
  for (auto* land : {&first, &second}) land->WriteRecord(records, world);
  const std::array ids{WriteRoute(first, files, world), WriteRoute(second, files, world)};
  VorlixSystem::Route->Init();
  return ids;
}

}  // namespace vorlix
