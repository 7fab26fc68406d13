#include "tools/routes/roads/NewErSmoothRoad.h"

#include "sport/roads/RotatePos.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

EZRoadPointData NewErSmoothRoad::GetDUZAntiPoint(const EZRoadPointData& point) {
  return {.Center = point.Center, .Right = point.Left, .Gradright = point.Left, .Left = point.Right};
}

void NewErSmoothRoad::GetInitDUZPath(std::string_view json, float angle) {
  auto data = ErRoadInfo::Parse(json)->Datas;
  if (angle != 0) C_RotateDUZ::RotateDUZ(data, angle);
  BlackRoadDatas.clear();
  for (auto& point : data)
    BlackRoadDatas.push_back({.Center = Vec3(point.Center),
                              .Right = Vec3(point.Right),
                              .Gradright = Vec3(point.Right),
                              .Left = Vec3(point.Left)});
}

void NewErSmoothRoad::RunTimeCreateDUZPath() {
  for (size_t i = BlackRoadDatas.size(); i-- > 1;) BlackRoadDatas.push_back(GetDUZAntiPoint(BlackRoadDatas[i - 1]));
}

void NewErSmoothRoad::LoadRoad(std::string_view json, float offsetX, float offsetY, float offsetZ, float angle) {
  NewErSmoothRoad made;
  made.GetInitDUZPath(json, angle);
  made.RunTimeCreateDUZPath();
  _ErSmoothRoad.LoadTwoWayData(json, made.BlackRoadDatas, offsetX, offsetY, offsetZ);
  BlackRoadDatas = std::move(made.BlackRoadDatas);
}

std::shared_ptr<NewErSmoothRoad> M_RouteBase::CreateNewErSmoothRoad(std::string_view) {
  return std::make_shared<NewErSmoothRoad>();
}

}  // namespace vorlix
