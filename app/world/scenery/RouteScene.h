// A route's land around somebody on its road, without a ride: what tours and authors' tools stand on.
#pragma once
#include "app/world/ground/OriginShifterManager.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

class RouteScene {
 public:
  /// Opens a scene of that name; what's made from now on is in it. Raises std::runtime_error for a route that isn't
  /// there.
  RouteScene(const std::string& scene, const std::string& routeId);
  Object& GetMain() const { return *m_main.Get(); }
  /// As `ErRoadInfo::Parse` reads it.
  const std::string& GetRoadText() const { return m_roadText; }
  /// From now on the origin stays near him. Call it before he's put on his place.
  void Follow(ShiftedRider& rider);
  /// Loads what lies around his place, and goes on as he does.
  void Surround(const ErSmoothRoad& road, Delegate<int()> point, Delegate<float(int)> slope);
  /// Whether the ground is there and all that's near stands on it.
  static bool IsReady(const Object& inScene);

 private:
  std::string m_route, m_roadText;
  Ref<Object> m_main;
  Ref<ShiftedRider> m_rider;
};

}  // namespace vorlix
