#include "tools/authoring/film/RoadPoints.h"

#include "app/world/ground/OriginShifterManager.h"
#include "tools/routes/roads/M_RouteBase.h"
#include "tools/routes/scene/DebugDraw.h"

namespace vorlix {

Object& MakeRoadPoints(const ErSmoothRoad& road) {
  constexpr float Size = 0.4f;  // metres
  Object& all = Object::Make("路點");
  all.Add<OriginShifter>();
  const auto& points = road.GetInfo()->Datas;
  for (size_t i = 0; i < points.size(); ++i) {
    const auto& [centre, right, left, gradeLine, count] = points[i];
    Object& point = M_RouteBase::BuildOneBlackPointGO(std::to_string(i), &all, centre, left, right);
    for (auto* mark : point.GetChildren()) {
      mark->SetScale(Vec3(Size));
      mark->Get<M_DrawCube>()->SetIsShowInGame(true);
    }
  }
  all.SetLayerOfAll(M_DrawCube::RoadsPoint);
  return all;
}

}  // namespace vorlix
