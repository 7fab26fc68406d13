#include "app/world/scenery/MapTerrainLoadManager.h"

#include "app/core/GraphicsQuality.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/routes/RouteData.h"
#include "app/world/scenery/AdditiveScenceResource.h"
#include "app/world/scenery/FarLand.h"
#include "app/world/scenery/GroundPictures.h"
#include "app/world/scenery/RoadsideGrass.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "app/world/scenery/Water.h"
#include "app/world/sky/DayNight.h"
#include "app/world/sky/DynamicPostProcessTool.h"
#include "app/world/sky/RouteSky.h"
#include "app/world/sky/SceneMaterials.h"
#include "app/world/sky/VorlixWater.h"
#include "app/world/sky/VorlixWeather.h"
#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/reflect/Names.h"
#include "engine/scene/Object.h"

namespace vorlix {

// ---- What each tile is doing

void BroadcastAddSceneAssets::LoadAdditiveScene(const std::string& name, OnError onErr) {
  if (SceneStateList.contains(name)) return onErr("已經載入場景" + name);
  auto* route = AdditiveScenceResource::Instance.Get();
  if (!route) return onErr("there's no route to load " + name + " from");
  SceneStateList[name] = ThisAddState::Loading;
  const Action<float> onProgress{this, &BroadcastAddSceneAssets::OnTileProgress};
  route->OnLoadingProgressChange.Remove(onProgress), route->OnLoadingProgressChange.Add(onProgress);
  // One that can't be loaded counts as there, though empty: nobody waits for it, and it's tried again another time.
  const Action<std::string> onDone{this, &BroadcastAddSceneAssets::SceneLoadCompletedRegular};
  if (!route->LoadAdditiveScence(name, onDone, onDone)) SceneStateList.erase(name);
}

void BroadcastAddSceneAssets::SceneLoadCompletedRegular(const std::string& name) {
  Log::Trace("140, SceneLoadCompleted={}", name);
  SceneStateList[name] = ThisAddState::Free;
}

void BroadcastAddSceneAssets::RemoveScene(const std::string& name, OnError onErr) {
  auto tile = SceneStateList.find(name);
  if (tile == SceneStateList.end()) return onErr("沒有載入場景 = " + name);
  if (tile->second != ThisAddState::Free) return onErr("場景忙碌中 = " + name + " , " + NameOf(tile->second));
  Log::Trace("執行移除場景 = {}", name);
  tile->second = ThisAddState::Del;
  Unload(name);
}

Step BroadcastAddSceneAssets::Unload(std::string name) {
  auto* route = AdditiveScenceResource::Instance.Get();
  if (route) route->DestroyAllObjectsInScene(name);
  co_await NextFrame();
  SceneStateList.erase(name);
  if (AdditiveScenceResource::Instance) AdditiveScenceResource::Instance->UnloadOneTerrain();
}

bool BroadcastAddSceneAssets::ISSomeTerrainLoading() const {
  return std::ranges::any_of(SceneStateList, [](auto& tile) { return tile.second == ThisAddState::Loading; });
}

float BroadcastAddSceneAssets::GetProgress() const {
  const auto isHere = [](auto& tile) { return tile.second != ThisAddState::Loading; };
  const float there = float(std::ranges::count_if(SceneStateList, isHere)) + m_current;
  return std::min(Ratio(there, float(SceneStateList.size())), 1.f);
}

// ---- Which tiles are wanted

void C_VorlixMapTerrainLoadManager::Init(std::shared_ptr<TerrainSceneStorage> storage, Vec3 startPos) {
  m_TerrainSceneStorage = std::move(storage);
  m_SenceLoader = std::make_unique<BroadcastAddSceneAssets>();
  CheckTiles(startPos, [](const std::string& error) { Log::Trace("{}", error); });
  AddLandscape();
}

void C_VorlixMapTerrainLoadManager::InitMerged(std::shared_ptr<TerrainSceneStorage> joined, Vec3 startPos) {
  m_MergeRouteAsset = std::move(joined);
  Init(nullptr, startPos);
}

void C_VorlixMapTerrainLoadManager::VideoInit(const std::string& routeName, uint8_t offset) {
  Log::Info("_sceneName: {}", routeName);
  GetObject().GetOrAdd<AdditiveScenceResource>().SetRoute(routeName, offset, DisplayMode::Video);
  if (auto* things = Get<TerrainPrefabListManager>()) things->StartSystem(ControllerType::Event, routeName);
  if (!m_SenceLoader) m_SenceLoader = std::make_unique<BroadcastAddSceneAssets>();
  m_SenceLoader->LoadVideoScene("Terrain_" + routeName, [](const std::string& error) { Log::Info("{}", error); });
}

bool C_VorlixMapTerrainLoadManager::CheckVideoTerrain(const std::string& routeName) {
  std::error_code none;
  return IsPlainName(routeName) && fs::exists(RouteData::GetFolder(routeName, DisplayMode::Video) /
                                                  Bundle::FileName("terrain scenes", "Terrain_" + routeName),
                                              none);
}

/// What belongs to a route besides its tiles.
void C_VorlixMapTerrainLoadManager::AddLandscape() {
  auto* route = AdditiveScenceResource::Instance.Get();
  if (!route) return;
  GetObject().GetOrAdd<QualityShaderControl>();
  GetObject().GetOrAdd<FarLand>().Load();
  GetObject().GetOrAdd<GroundPictures>();
  Guard("landscape", [&] {
    const auto road = ErRoadInfo::Parse(route->GetDUZInfo());
    if (VorlixQualitySetProcess::Quality > 0) GetObject().GetOrAdd<RoadsideGrass>().Start(road);
    const auto& about = road->MainProperties.SubProperties;
    GetObject().GetOrAdd<DynamicPostProcessTool>().SetLand(about.SkyFilter);
    GetObject().GetOrAdd<VorlixWaterManager>();
    Object& world = RouteSky::Make(about.SkyFilter);
    Object& water = Object::Make("Gaia Water", &world);
    WaterSurface::Make(water, about.WaterFilter);
    C_SetGaiaWaterProfile(world, about.WaterFilter);
    if (auto* weather = Get<VorlixWeather>()) weather->PlaceWater(water);
  });
}

void C_VorlixMapTerrainLoadManager::SetPlayer(Object& iPlayer) {
  TargetPlayer = iPlayer.GetOrAdd<BroadcastTerrainLoader>();
}

void C_VorlixMapTerrainLoadManager::OnFrame() {
  constexpr float MAX_CHECK_BOUND_TIME = 1;
  if (!m_SenceLoader || !TargetPlayer) return;
  m_checkBounTime += Clock::FrameTime();
  if (m_checkBounTime <= MAX_CHECK_BOUND_TIME) return;
  m_checkBounTime = 0;
  CheckTiles(TargetPlayer->GetObject().GetWorldPosition(), {});
}

void C_VorlixMapTerrainLoadManager::CheckTiles(Vec3 middle, const BroadcastAddSceneAssets::OnError& onErr) {
  const auto& tiles = m_TerrainSceneStorage ? m_TerrainSceneStorage : m_MergeRouteAsset;
  if (!tiles) return;
  const Vec3 half(CheckLoadSize / 2.0 - 0.001);
  const DVec3 offset(OriginShifterManager::WorldOffset());
  for (auto& tile : tiles->Scenes) {
    const Vec3 away = glm::abs(Vec3(tile.Center - offset) - middle), reach = Vec3(tile.Extents) + half;
    const bool isNear = away.x <= reach.x && away.y <= reach.y && away.z <= reach.z;
    const auto name = tile.Name();
    isNear ? m_SenceLoader->LoadAdditiveScene(name, onErr) : m_SenceLoader->RemoveScene(name, onErr);
  }
}

void C_VorlixMapTerrainLoadManager::Describe(Description<C_VorlixMapTerrainLoadManager>& type) {
  type.Offers<&C_VorlixMapTerrainLoadManager::ISSomeTerrainLoading>();
}

static const Registered<BroadcastTerrainLoader, C_VorlixMapTerrainLoadManager> registered;

}  // namespace vorlix
