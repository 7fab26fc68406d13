// The straight way to the service that finds out what kind of road each stretch of a route is. "pacing.service" of the
// configuration is its address; without one the app's own service plays its part.
#pragma once
#include "engine/base/Action.h"
#include "engine/base/Step.h"
#include "sport/service/Pacing.h"

namespace vorlix {

struct QaxoApi {
  using OnSegments = Action<const std::vector<RoadTypeSegment>&>;

  /// Divides a route from one of its points to another, both included. The action hears no stretches when it fails.
  static Step GetRoadPartition(StepOwner& owner, std::string route, Bytes points, int start, int end,
                               OnSegments onFinished);
  static Step RunGetRoadPartition(RouteTypeRequest wish, OnSegments onFinished);
};

}  // namespace vorlix
