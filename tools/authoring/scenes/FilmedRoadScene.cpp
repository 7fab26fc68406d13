#include "tools/authoring/scenes/FilmedRoadScene.h"

#include "app/core/VorlixSystem.h"
#include "app/shell/AppLoop.h"
#include "app/ui/DevelopmentScene.h"
#include "app/world/routes/VorlixRoute.h"
#include "tools/authoring/film/RoadPoints.h"
#include "tools/authoring/scenes/PackedContent.h"

namespace vorlix {

/// A mistyped name is told where it was typed.
static void CheckRoute(const std::string& id) {
  const VorlixRoute& routes = *VorlixSystem::Route;
  if (routes.GetRoute(id, DisplayMode::World)) return;
  std::string known;
  for (auto& route : routes.GetRoutesForDisplay(DisplayMode::World)) known += " " + route->ID;
  AppLoop::Quit();
  throw std::runtime_error(fmt::format("there's no route {}, but{}", id, known));
}

MoveRoderProcess& OpenFilmedRoad(const std::string& route, const std::string& page) {
  const std::string id = route.empty() ? "route_harbour" : route;
  CheckRoute(id);
  PackedContent::WorkOn(id);
  auto& rider = MoveRoderProcess::Begin(id, [](MoveRoderProcess& process) { process.IsShowMale = true; });
  MakeRoadPoints(rider._ErSmoothRoad);
  // The film was taken from the middle of the road.
  Object& middle = *rider._RiderMove->GetVideoFollow();
  middle.SetPosition({rider._ErSmoothRoad.ToCameraDis, 0, 0});
  rider.m_camera->SetVideoCamera(id);
  rider.m_camera->SetTarget(&middle);
  DevelopmentScene::Open(page);
  return rider;
}

}  // namespace vorlix
