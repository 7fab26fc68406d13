// Every way into a ride begins here.
#pragma once
#include "app/world/routes/RouteData.h"

namespace vorlix {

/// A copy of the authored setting of a kind of ride ("FreeRide", "Workout"…), with all that its route and display
/// decide. Whoever starts the ride adds the rest. Null when there's no such kind.
std::shared_ptr<RideSetting> MakeRideSetting(const std::string& kind, const RouteData& route, DisplayMode display);

}  // namespace vorlix
