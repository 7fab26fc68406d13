#include "tools/routes/roadside/RoadLights.h"

namespace vorlix {

void M_AutoCreatRoadLight::InitTest(const std::vector<Vec3>& edges) {
  constexpr float Opposite = 2;  // metres: a road so narrow needs no second row
  CanBuildRoadLightPoints.clear();
  size_t last[2] = {0, 0};
  for (size_t i = 0; i + 3 < edges.size(); ++i) {
    size_t& own = last[i % 2];
    if (!IsPointAboveOutline(int(i)) || glm::distance(edges[own], edges[i + 2]) <= GODistance) continue;
    own = i;
    if (glm::distance(edges[last[0]], edges[last[1]]) < Opposite) break;
    CanBuildRoadLightPoints.push_back(int(i));
  }
}

void M_AutoCreatRoadLight::Build(const std::vector<Vec3>& edges) {
  constexpr size_t Enough = 3;
  constexpr float Closer = 10;
  for (; GODistance > 0; GODistance -= Closer) {
    InitTest(edges);
    if (CanBuildRoadLightPoints.size() >= Enough) break;
    CanBuildRoadLightPoints.clear();
  }
  for (int i : CanBuildRoadLightPoints) BuildOB(edges[size_t(i)], i, edges[size_t(i % 2 ? i - 1 : i + 1)]);
}

}  // namespace vorlix
