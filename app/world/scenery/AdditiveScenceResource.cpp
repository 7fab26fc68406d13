#include "app/world/scenery/AdditiveScenceResource.h"

#include "app/core/VorlixSystem.h"
#include "app/world/crowd/PopulationList.h"
#include "app/world/ground/MovePathEvents.h"
#include "app/world/ground/WorldLook.h"
#include "app/world/routes/VorlixRoute.h"
#include "app/world/scenery/GroundPictures.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "app/world/sky/StreetLights.h"
#include "app/world/sky/VorlixSnow.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/values/Text.h"
#include "engine/reflect/Json.h"
#include "engine/scene/Object.h"

namespace vorlix {

Ref<AdditiveScenceResource> AdditiveScenceResource::Instance;

void AdditiveScenceResource::SetRoute(const std::string& id, uint8_t offset, DisplayMode display) {
  UnLoadAssset();
  m_folder = IsPlainName(id) ? RouteData::GetFolder(id, display) : "";
  SetRouteOffset(offset);
  m_display = display;
}

// ---- Bundles. They raise an error that names the file when it's missing or broken.

BundlePtr AdditiveScenceResource::Open(const std::string& fileName) {
  auto& bundle = m_AssetList[fileName];
  if (!bundle) {
    // Names come from placement lists and manifests, which came from elsewhere.
    if (m_folder.empty() || !IsPlainName(fileName)) throw std::runtime_error("no bundle can be called " + fileName);
    try {
      bundle = Bundle::Open(m_folder / fileName, m_offset);
    } catch (const std::exception&) {
      if (VorlixSystem::Route)
        if (auto route = VorlixSystem::Route->GetRoute(m_folder.filename(), m_display)) route->SetDamaged();
      throw;
    }
  }
  return bundle;
}

BundlePtr AdditiveScenceResource::OpenWithDependencies(const std::string& fileName) {
  if (!m_manifest) m_manifest = BundleManifest(*Open("RouteAssetBundle"));
  for (auto& name : m_manifest->DependenciesOf(fileName)) Open(name);
  return Open(fileName);
}

void AdditiveScenceResource::UnloadOneTerrain() {
  m_AssetList.clear();
  m_ObjectPool.clear();
}

void AdditiveScenceResource::UnLoadAssset() {
  UnloadOneTerrain();
  m_manifest.reset();
}

// ---- Tiles

/// The ground's corners count its heights in u and v. Where a large cell has none, its own four say what's between.
static std::vector<Colour> ReadSoil(const SceneMesh& mesh, const HeightGrid& heights) {
  constexpr int Cell = 5;
  constexpr Colour Unknown{-1, 0, 0, 0};
  std::vector<Colour> soil(heights.heights.size(), Unknown);
  auto at = [&](int column, int row) -> Colour& {
    return soil[size_t(std::min(row, heights.rows - 1) * heights.columns + std::min(column, heights.columns - 1))];
  };
  for (auto& part : mesh.parts)
    for (uint32_t i = part.firstIndex; part.material == "ground" && i < part.firstIndex + part.indexCount; ++i) {
      const MeshVertex& corner = mesh.vertices[mesh.indexes[i]];
      const int column = int(corner.uv.x + 0.5f), row = int(corner.uv.y + 0.5f);
      if (column < 0 || row < 0 || column >= heights.columns || row >= heights.rows) continue;
      auto byte = [&](int k) { return float(corner.colour[k]) / 255; };
      at(column, row) = {byte(0), byte(1), byte(2), byte(3)};
    }
  auto mix = [](Colour a, Colour b, float t) {
    return Colour{Lerp(a.r, b.r, t), Lerp(a.g, b.g, t), Lerp(a.b, b.b, t), Lerp(a.a, b.a, t)};
  };
  for (int row = 0; row < heights.rows; ++row)
    for (int column = 0; column < heights.columns; ++column) {
      if (at(column, row).r >= 0) continue;
      const int left = column / Cell * Cell, low = row / Cell * Cell;
      const float u = float(column - left) / Cell, v = float(row - low) / Cell;
      at(column, row) = mix(mix(at(left, low), at(left + Cell, low), u),
                            mix(at(left, low + Cell), at(left + Cell, low + Cell), u), v);
    }
  for (auto& colour : soil)
    if (colour.r < 0) colour = {0.36f, 0.43f, 0.19f, 0};
  return soil;
}

/// A tile on its way from the bundle into the scene.
struct AdditiveScenceResource::Tile {
  AssetPtr mesh, grid, scenery;
  MeshPtr surface;
  std::vector<std::string> materials;
  std::shared_ptr<HeightGrid> heights;
  std::vector<Colour> soil;
  Bitmap picture;
  std::vector<TerrainPrefabData> things;
  std::vector<AudiencePopulationStruct> audience;
  std::vector<WalkPopulationStruct> walkers;
  std::vector<PathEventData> events;
  Vec3 place{0};
  std::string fault;

  /// Runs on another thread.
  void Read() try {
    const auto shape = SceneMesh::Read(mesh->bytes);
    for (auto& part : shape.parts) materials.push_back(part.material);
    surface = ToMesh(shape, materials);
    heights = std::make_shared<HeightGrid>(HeightGrid::Read(grid->bytes));
    soil = ReadSoil(shape, *heights);
    // Plain for a start: shadows come when the trees stand.
    constexpr int Side = 64;
    GroundPainter painter{.corner = {heights->west, 0, heights->south},
                          .size = heights->spacing * float(heights->columns - 1),
                          .columns = heights->columns,
                          .rows = heights->rows,
                          .soil = soil};
    picture = painter.Paint(Side);
    const Value list = FromJson(scenery->Text());
    place = FromValue<Vec3>(list["Position"]);
    things = FromValue<std::vector<TerrainPrefabData>>(list["Datas"]);
    audience = FromValue<std::vector<AudiencePopulationStruct>>(list["Populations"]);
    walkers = FromValue<std::vector<WalkPopulationStruct>>(list["WalkPopulations"]);
    events = FromValue<std::vector<PathEventData>>(list["Events"]);
  } catch (const std::exception& error) {
    fault = error.what();
  }
};

bool AdditiveScenceResource::LoadAdditiveScence(const std::string& name, Action<std::string> onLoaded,
                                                Action<std::string> onFailed) {
  if (m_folder.empty()) {
    Log::Info("{} can't be loaded before the route is known", name);
    return false;
  }
  LoadTile(name, std::move(onLoaded), std::move(onFailed));
  return true;
}

Step AdditiveScenceResource::LoadTile(std::string name, Action<std::string> onLoaded, Action<std::string> onFailed) {
  // Several tiles may be asked for at once: each frame opens one, and what takes longer is done aside.
  for (m_waiting.push_back(name); m_waiting.front() != name;) co_await NextFrame();
  co_await NextFrame();
  constexpr float Opened = 0.3f, Read = 0.9f;  // shares of the time it takes
  OnLoadingProgressChange.Raise(0);
  auto made = std::make_shared<Tile>();
  bool isLoaded = Guard("terrain", [&] {
    auto bundle = OpenWithDependencies(Bundle::FileName("terrain scenes", name));
    auto find = [&](std::string_view type) {
      auto asset = bundle->Find(name, type);
      if (!asset) throw std::runtime_error(fmt::format("{} holds no {}", bundle->GetName(), type));
      return asset;
    };
    made->mesh = find("mesh"), made->grid = find("heights"), made->scenery = find("scenery");
  });
  m_waiting.pop_front();
  OnLoadingProgressChange.Raise(Opened);
  if (isLoaded) {
    const std::function<void()> read = [made] { made->Read(); };
    co_await Compute(read);
    OnLoadingProgressChange.Raise(Read);
    isLoaded = Guard("terrain", [&] {
      if (!made->fault.empty()) throw std::runtime_error(name + ": " + made->fault);
      Object& root = Object::Make(name);
      root.SetPosition(made->place);
      auto& terrain = root.Add<Terrain>();
      terrain.Surface = std::move(made->surface), terrain.Materials = std::move(made->materials);
      terrain.Heights = std::move(made->heights), terrain.Soil = std::move(made->soil);
      terrain.Picture =
          std::make_shared<Texture>(std::move(made->picture), TextureOptions{.Mipmaps = true, .Readable = true});
      terrain.Datas = std::move(made->things);
      root.Add<TerrainPrefabListProcess>();
      if (std::ranges::any_of(terrain.Datas, [](auto& thing) { return thing.Name == "street_lamp"; }))
        GetObject().GetOrAdd<StreetLights>();
      ShowTile(terrain);
      if (VorlixSnow::Instance()) root.Add<SnowReceiver_Terrain>();
      if (!made->audience.empty() || !made->walkers.empty()) {
        auto& people = root.Add<C_PopulationListPrecess>();
        people.Populations = std::move(made->audience), people.WalkPopulations = std::move(made->walkers);
      }
      for (auto& event : made->events) {
        const bool isForWalkers = event.EvenTarget.empty();
        auto& marker = (isForWalkers ? root : Object::Make("Event", &root)).Add<C_MovePathEvenProcess>();
        marker.EvenIndex = event.EvenIndex, marker.TargetName = event.EvenTarget, marker.FunName = event.FunName;
      }
      m_tiles[name] = root;
    });
  }
  if (!isLoaded) OnPathNotExist.Raise();
  OnLoadingProgressChange.Raise(1);
  isLoaded ? onLoaded(name) : onFailed(name);
}

void AdditiveScenceResource::DestroyAllObjectsInScene(const std::string& name) {
  auto tile = m_tiles.extract(name);
  if (tile && tile.mapped()) tile.mapped()->Destroy();
}

// ---- Shapes and texts

std::shared_ptr<const SceneMesh> AdditiveScenceResource::GetPrefab(const std::string& name) {
  const std::string object = "prefab_" + name;
  const auto known = m_ObjectPool.find(object);
  return known != m_ObjectPool.end() ? known->second : LoadAssetBundle("Prefab", object);
}

std::shared_ptr<const SceneMesh> AdditiveScenceResource::LoadAssetBundle(const std::string& typeName,
                                                                         const std::string& objName) {
  std::shared_ptr<const SceneMesh> shape;
  Guard(objName, [&] {
    auto bundle = OpenWithDependencies(Bundle::FileName(typeName, objName));
    if (auto asset = bundle->Find(objName, "mesh")) shape = std::make_shared<SceneMesh>(SceneMesh::Read(asset->bytes));
    m_ObjectPool[objName] = shape;
  });
  return shape;
}

void AdditiveScenceResource::RemovePrefabInPool(const std::string& name) {
  m_ObjectPool.erase("prefab_" + name);
  m_AssetList.erase(Bundle::FileName("Prefab", "prefab_" + name));
}

std::string AdditiveScenceResource::ReadText(const std::string& fileName, const std::string& name) {
  std::string text;
  Guard(fileName, [&] {
    auto asset = Open(fileName)->Find(name, "text");
    m_AssetList.erase(fileName);
    if (!asset) throw std::runtime_error("it holds no " + name);
    text = asset->Text();
  });
  return text;
}

std::string AdditiveScenceResource::GetRouteName() const { return ToLower(m_folder.filename().string()); }
std::string AdditiveScenceResource::GetDUZInfo() { return GetInfoData("duz_" + GetRouteName()); }
std::string AdditiveScenceResource::GetInfoData(const std::string& name) {
  return ReadText("info_" + name + "_json.vorlixbundle", name);
}
std::string AdditiveScenceResource::GetATFile(const std::string& name) {
  return ReadText("prefab_" + name + ".vorlixbundle", name);
}

void AdditiveScenceResource::Describe(Description<AdditiveScenceResource>& type) {
  type.Offers<&AdditiveScenceResource::GetDUZInfo, &AdditiveScenceResource::GetInfoData,
              &AdditiveScenceResource::GetATFile>();
}

static const Registered<AdditiveScenceResource> registered;

}  // namespace vorlix
