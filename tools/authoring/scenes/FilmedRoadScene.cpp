#include "tools/authoring/scenes/FilmedRoadScene.h"

#include "app/ui/DevelopmentScene.h"
#include "tools/authoring/PackedContent.h"
#include "tools/authoring/film/RoadPoints.h"
#include "tools/authoring/route/RoadStrip.h"

namespace vorlix {

MoveRoderProcess& OpenFilmedRoad(const std::string& route, const std::string& page) {
  const std::string id = route.empty() ? "route_harbour" : route;
  PackedContent::WorkOn(id);
  auto& rider = MoveRoderProcess::Begin(id, [](MoveRoderProcess& process) { process.IsShowMale = true; });
  MakeRoadPoints(rider._ErSmoothRoad);
  std::vector<DVec3> left, right;
  for (auto& point : rider._ErSmoothRoad.GetInfo()->Datas) left.push_back(point.Left), right.push_back(point.Right);
  if (rider.IsLoop) left.push_back(left[0]), right.push_back(right[0]);
  RoadStrip::Make("Road", left, right).Add<OriginShifter>();
  // The film was taken from the middle of the road.
  Object& middle = *rider._RiderMove->GetVideoFollow();
  middle.SetPosition({rider._ErSmoothRoad.ToCameraDis, 0, 0});
  rider.m_camera->SetVideoCamera(id);
  rider.m_camera->SetTarget(&middle);
  DevelopmentScene::Open(page);
  return rider;
}

}  // namespace vorlix
