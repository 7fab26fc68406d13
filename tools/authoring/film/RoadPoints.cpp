#include "tools/authoring/film/RoadPoints.h"

#include "app/world/scenery/OriginShifterManager.h"
#include "engine/render/Mesh.h"
#include "engine/stage/Model.h"

namespace vorlix {

Object& MakeRoadPoints(const ErSmoothRoad& road) {
  constexpr float Size = 0.3f;
  const MeshPtr cube = MeshBuilder().Paint({0, 1, 0, 1}).Box(Vec3(Size)).Finish();
  Object& all = Object::Make("路點");
  all.Add<OriginShifter>();
  const auto& points = road.GetInfo()->Datas;
  for (size_t i = 0; i < points.size(); ++i) {
    Object& point = Object::Make(std::to_string(i), &all);
    for (auto& [name, place] : {std::pair("C", points[i].Center), {"L", points[i].Left}, {"R", points[i].Right}}) {
      Object& mark = Object::Make(name, &point);
      mark.SetPosition(Vec3(place) + Vec3(0, Size / 2, 0));
      mark.Add<Model>().Body = cube;
    }
  }
  all.SetLayerOfAll(RoadPointsLayer);
  return all;
}

}  // namespace vorlix
