#include "tools/authoring/junctions/NewErSmoothRoad.h"

#include "sport/roads/RotatePos.h"
#include "tools/routes/M_RouteBase.h"

namespace vorlix {

EZRoadPointData NewErSmoothRoad::GetDUZAntiPoint(const EZRoadPointData& point) {
  return {.Center = point.Center, .Right = point.Left, .Gradright = point.Left, .Left = point.Right};
}

void NewErSmoothRoad::LoadRoad(std::string_view json, float offsetX, float offsetY, float offsetZ, float angle) {
  auto data = ErRoadInfo::Parse(json)->Datas;
  if (angle != 0) C_RotateDUZ::RotateDUZ(data, angle);
  std::vector<EZRoadPointData> points;
  for (auto& point : data)
    points.push_back({.Center = Vec3(point.Center),
                      .Right = Vec3(point.Right),
                      .Gradright = Vec3(point.Right),
                      .Left = Vec3(point.Left)});
  for (size_t i = data.size() - 1; i-- > 0;) points.push_back(GetDUZAntiPoint(points[i]));
  _ErSmoothRoad.LoadTwoWayData(json, points, offsetX, offsetY, offsetZ);
  BlackRoadDatas = std::move(points);
}

std::shared_ptr<NewErSmoothRoad> M_RouteBase::CreateNewErSmoothRoad(std::string_view) {
  return std::make_shared<NewErSmoothRoad>();
}

}  // namespace vorlix
