// Where lamps stand along the two edges of a road.
#pragma once
#include <functional>
#include <vector>

#include "engine/base/values/Maths.h"

namespace vorlix {

struct RoadLight {
  Vec3 place;
  int corner;   // its number among the edges'
  Vec3 lookAt;  // across the road
};

/// `edges` come in pairs across the road: even ones on one side, odd ones on the other. When less than three lamps find
/// a place, they stand ten metres closer, until there's no way to.
std::vector<RoadLight> ChooseRoadLights(const std::vector<Vec3>& edges, float apart,
                                        const std::function<bool(int corner)>& isFree);

}  // namespace vorlix
