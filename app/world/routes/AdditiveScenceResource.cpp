#include "app/world/routes/AdditiveScenceResource.h"

#include "app/world/routes/RouteData.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/reflect/Json.h"
#include "engine/scene/Object.h"

namespace vorlix {

Ref<AdditiveScenceResource> AdditiveScenceResource::Instance;

void AdditiveScenceResource::SetRoute(const std::string& id, uint8_t offset) {
  UnloadOneTerrain();
  m_manifest.reset();
  m_folder = IsPlainName(id) ? RouteData::GetFolder(id, DisplayMode::World) : "";
  m_offset = offset;
}

// ---- Bundles. They raise an error that names the file when it's missing or broken.

BundlePtr AdditiveScenceResource::Open(const std::string& fileName) {
  auto& bundle = m_AssetList[fileName];
  if (!bundle) {
    // Names come from placement lists and manifests, which came from elsewhere.
    if (m_folder.empty() || !IsPlainName(fileName)) throw std::runtime_error("no bundle can be called " + fileName);
    bundle = Bundle::Open(m_folder / fileName, m_offset);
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

// ---- Tiles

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
  co_await NextFrame();
  const bool isLoaded = Guard("terrain", [&] {
    auto bundle = OpenWithDependencies(Bundle::FileName("terrain scenes", name));
    auto read = [&](std::string_view type) {
      auto asset = bundle->Find(name, type);
      if (!asset) throw std::runtime_error(fmt::format("{} holds no {}", bundle->GetName(), type));
      return asset;
    };
    auto mesh = std::make_shared<SceneMesh>(SceneMesh::Read(read("mesh")->bytes));
    auto heights = std::make_shared<HeightGrid>(HeightGrid::Read(read("heights")->bytes));
    const Value scenery = FromJson(read("scenery")->Text());

    Object& root = Object::Make(name);
    root.SetPosition(FromValue<Vec3>(scenery["Position"]));
    auto& terrain = root.Add<Terrain>();
    terrain.Mesh = std::move(mesh);
    terrain.Heights = std::move(heights);
    terrain.Datas = FromValue<std::vector<TerrainPrefabData>>(scenery["Datas"]);
    m_tiles[name] = root;
  });
  if (!isLoaded) OnPathNotExist.Raise();
  isLoaded ? onLoaded(name) : onFailed(name);
}

void AdditiveScenceResource::DestroyAllObjectsInScene(const std::string& name) {
  auto tile = m_tiles.extract(name);
  if (tile && tile.mapped()) tile.mapped()->Destroy();
}

// ---- Shapes and texts

std::shared_ptr<const SceneMesh> AdditiveScenceResource::GetPrefab(const std::string& name) {
  const std::string object = "prefab_" + name;
  if (auto known = m_ObjectPool.find(object); known != m_ObjectPool.end()) return known->second;
  std::shared_ptr<const SceneMesh> shape;
  Guard(object, [&] {
    auto bundle = OpenWithDependencies(Bundle::FileName("Prefab", object));
    if (auto asset = bundle->Find(object, "mesh")) shape = std::make_shared<SceneMesh>(SceneMesh::Read(asset->bytes));
    m_ObjectPool[object] = shape;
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

std::string AdditiveScenceResource::GetDUZInfo() { return GetInfoData("duz_" + ToLower(m_folder.filename().string())); }
std::string AdditiveScenceResource::GetInfoData(const std::string& name) {
  return ReadText("info_" + name + "_json.vorlixbundle", name);
}
std::string AdditiveScenceResource::GetATFile(const std::string& name) {
  return ReadText("prefab_" + name + ".vorlixbundle", name);
}

void Terrain::Describe(Description<Terrain>& type) { type.Field("Datas", &Terrain::Datas); }

void AdditiveScenceResource::Describe(Description<AdditiveScenceResource>& type) {
  type.Offers<&AdditiveScenceResource::GetDUZInfo, &AdditiveScenceResource::GetInfoData,
              &AdditiveScenceResource::GetATFile>();
}

static const Registered<Terrain, AdditiveScenceResource> registered;

}  // namespace vorlix
