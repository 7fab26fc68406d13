// From the plan of a route, or from roads that somebody drew, to the road that's ridden: a point every five metres,
// smooth enough for a trainer to follow.
#pragma once
#include "sport/roads/ErRoadInfo.h"
#include "tools/routes/plan/RoutePlan.h"

namespace vorlix {

/// Kilometre 0 of the plan lies this far into the road: the start grid needs some of it.
constexpr double RunIn = 100;
/// Behind the finish of a way from one place to another, to come to a stop.
constexpr double RunOut = 150;

struct SurfaceKind {
  int type = 0;
  std::string name;
  double rolling = 0;  // how much of a rider's weight his wheels have to overcome
};
/// From content/routes/surfaces.json, which is also the app's config "RoadSurfaceCrr".
std::vector<SurfaceKind> ReadSurfaces(const std::filesystem::path& file);

/// A plan's shape and profile as the road "MainRoad_0", ready to ride.
RoadNetwork DrawRoad(const RoutePlan& plan);
/// The main road of drawn ones as one that's ready to ride: evenly spaced, without sharp bends and sudden grades. One
/// with an end goes on straight and level beyond both of its ends. Raises std::runtime_error when there's none.
RoadNetwork MakeRideable(const RoadNetwork& drawn, bool isLoop);

/// From start to finish, or once round, in metres.
double LengthOfRide(const RoadNetwork& rideable, bool isLoop);

std::shared_ptr<const ErRoadInfo> MakeRoad(const RoutePlan& plan, const std::vector<SurfaceKind>& surfaces);

}  // namespace vorlix
