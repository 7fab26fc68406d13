// From the plan of a route to its road: a point every five metres, smooth enough for a trainer to follow.
#pragma once
#include "sport/roads/ErRoadInfo.h"
#include "tools/routes/RoutePlan.h"

namespace vorlix {

/// Kilometre 0 of the plan lies this far into the road: the start grid needs some of it.
constexpr double RunIn = 100;
/// Behind the finish of a way from one place to another, to come to a stop.
constexpr double RunOut = 150;
constexpr double PointSpacing = 5;
constexpr double HalfRoadWidth = 3.5;

struct SurfaceKind {
  int type = 0;
  std::string name;
};
/// From content/routes/surfaces.json, which is also the app's config "RoadSurfaceCrr".
std::vector<SurfaceKind> ReadSurfaces(const std::filesystem::path& file);

std::shared_ptr<const ErRoadInfo> MakeRoad(const RoutePlan& plan, const std::vector<SurfaceKind>& surfaces);

}  // namespace vorlix
