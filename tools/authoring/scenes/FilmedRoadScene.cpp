#include "tools/authoring/scenes/FilmedRoadScene.h"

#include "app/ui/DevelopmentScene.h"
#include "tools/authoring/PackedContent.h"
#include "tools/authoring/film/RoadPoints.h"

namespace vorlix {

MoveRoderProcess& OpenFilmedRoad(const std::string& route, const std::string& page) {
  const std::string id = route.empty() ? "route_harbour" : route;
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
