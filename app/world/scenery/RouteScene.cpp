#include "app/world/scenery/RouteScene.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/world/ground/MovePathEvents.h"
#include "app/world/routes/VorlixRoute.h"
#include "app/world/scenery/AdditiveScenceResource.h"
#include "app/world/scenery/GradeLine.h"
#include "app/world/scenery/MapTerrainLoadManager.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "app/world/sky/VorlixWeather.h"
#include "app/world/sky/WorldTime.h"
#include "engine/scene/World.h"

namespace vorlix {

/// Whoever has mistyped a name hears which ones there are.
static RouteDataPtr FindRoute(const std::string& id) {
  if (!VorlixSystem::Route) throw std::runtime_error("there are no routes");
  const VorlixRoute& routes = *VorlixSystem::Route;
  if (auto route = routes.GetRoute(id, DisplayMode::World)) return route;
  std::string known;
  for (auto& route : routes.GetRoutesForDisplay(DisplayMode::World)) known += " " + route->ID;
  throw std::runtime_error(fmt::format("there's no route {}, but{}", id, known));
}

RouteScene::RouteScene(const std::string& scene, const std::string& routeId) : m_route(routeId) {
  const auto route = FindRoute(routeId);
  World::OpenScene(scene);
  Object& main = Object::Make("Main");
  m_main = &main;
  auto& files = main.Add<AdditiveScenceResource>();
  main.Add<OriginShifterManager>();
  files.SetRoute(routeId, route->GetOffset());
  main.Add<TerrainPrefabListManager>().StartSystem(ControllerType::FreeRide, "tour");
  main.Add<C_VorlixMapTerrainLoadManager>();
  m_roadText = files.GetDUZInfo();
}

void RouteScene::Follow(ShiftedRider& rider) {
  m_rider = rider;
  OriginShifterManager::SetMainRider(&rider);
  m_main->Add<WorldTime>().SetTime(10);
  VorlixWeather::Begin(*m_main, m_route);
}

void RouteScene::Surround(const ErSmoothRoad& road, Delegate<int()> point, Delegate<float(int)> slope) {
  auto& ground = *m_main->Get<C_VorlixMapTerrainLoadManager>();
  const Vec3 start = m_rider->GetObject().GetWorldPosition();
  auto& files = *VorlixSystem::Resource;
  if (auto tiles = files.GetScriptObject<TerrainSceneStorage>("TerrainScenes_" + m_route))
    ground.Init(tiles, start);
  else
    ground.InitMerged(files.GetScriptObject<TerrainSceneStorage>("MergeRoute_" + m_route), start);
  ground.SetPlayer(m_rider->GetObject());
  m_main->Add<C_MovePathEvenManager>().RideSystemInit(road.AllPointCount(), point);
  auto& line = m_main->Add<C_GradeLineManager>();
  line.MoveIndexEven = point;
  line.SetPlayer(slope, road.AllPointCount(), m_roadText);
}

bool RouteScene::IsReady(const Object& inScene) {
  auto* main = inScene.GetScene()->roots.front();
  return !main->Get<C_VorlixMapTerrainLoadManager>()->ISSomeTerrainLoading() &&
         !main->Get<TerrainPrefabListManager>()->IsLoading;
}

}  // namespace vorlix
