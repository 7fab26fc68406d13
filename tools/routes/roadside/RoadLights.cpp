#include "tools/routes/roadside/RoadLights.h"

namespace vorlix {

static std::vector<RoadLight> Choose(const std::vector<Vec3>& edges, float apart,
                                     const std::function<bool(int)>& isFree) {
  constexpr float Opposite = 2;  // metres: a road so narrow needs no second row
  std::vector<RoadLight> lights;
  size_t last[2] = {0, 0};
  for (size_t i = 0; i + 3 < edges.size(); ++i) {
    size_t& own = last[i % 2];
    if (!isFree(int(i)) || glm::distance(edges[own], edges[i + 2]) <= apart) continue;
    own = i;
    if (glm::distance(edges[last[0]], edges[last[1]]) < Opposite) break;
    lights.push_back({edges[i], int(i), edges[i % 2 ? i - 1 : i + 1]});
  }
  return lights;
}

std::vector<RoadLight> ChooseRoadLights(const std::vector<Vec3>& edges, float apart,
                                        const std::function<bool(int corner)>& isFree) {
  constexpr size_t Enough = 3;
  constexpr float Closer = 10;
  for (; apart > 0; apart -= Closer)
    if (auto lights = Choose(edges, apart, isFree); lights.size() >= Enough) return lights;
  return {};
}

}  // namespace vorlix
