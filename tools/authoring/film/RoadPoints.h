// The points of a road as objects: what authors see of them, and what tools measure.
#pragma once
#include "engine/scene/Object.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

/// In the scene that is open: "路點", and below it for each point of the road an object with "C", "L" and "R" in its
/// middle and at its sides, each with a green cube.
Object& MakeRoadPoints(const ErSmoothRoad& road);

}  // namespace vorlix
