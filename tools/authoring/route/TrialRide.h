// A first ride on a route that was just made, with a simulated trainer. Afterwards the route maker is back.
#pragma once
#include <string>

namespace vorlix {

struct TrialRide {
  static void Begin(const std::string& routeId);
};

}  // namespace vorlix
