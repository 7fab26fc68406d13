// Where lamps stand along the two edges of a road.
#pragma once
#include <functional>
#include <vector>

#include "engine/base/values/Maths.h"

namespace vorlix {

class M_AutoCreatRoadLight {
 public:
  float GODistance = 50;  // metres from one to the next on the same side
  std::function<bool(int iIndex)> IsPointAboveOutline;
  /// Each lamp: its place, the corner that it stands at, and where it looks, across the road.
  std::function<void(Vec3 iPos, int iIndex, Vec3 iLookAtPos)> AddGOEven;
  std::vector<int> CanBuildRoadLightPoints;  // the corners that were chosen

  /// `edges` come in pairs across the road: even ones on one side, odd ones on the other. When less than three lamps
  /// find a place, they stand ten metres closer, until there's no way to.
  void Build(const std::vector<Vec3>& edges);
  void BuildOB(Vec3 iPos, int iIndex, Vec3 iLookAtPos) const { AddGOEven(iPos, iIndex, iLookAtPos); }

 private:
  void InitTest(const std::vector<Vec3>& edges);
};

}  // namespace vorlix
