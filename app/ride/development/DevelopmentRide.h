// Rides without an account, for those who make routes or the app.
#pragma once
#include "sport/ride/RideSetting.h"

namespace vorlix {

/// A bare ride on any route that's here. Who isn't signed in rides as somebody of middle size with that name. Raises
/// std::runtime_error when there's no such road.
std::shared_ptr<RideSetting> MakeDevelopmentRide(const std::string& routeId, const std::string& rider);

}  // namespace vorlix
