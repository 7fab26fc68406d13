// Rides that don't begin on a route's own page need its files too.
#pragma once
#include "app/world/routes/RouteData.h"
#include "engine/base/Action.h"

namespace vorlix {

/// Runs the action at once when the route is on this computer, else after the rider has had it fetched.
void WithRoute(const RouteDataPtr& route, DisplayMode display, Action<> action);

}  // namespace vorlix
