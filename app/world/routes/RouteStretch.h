// What's ridden of a route: all of it, some laps, or from one of its places to another.
#pragma once
#include "app/core/helpers/Utility.h"
#include "app/world/routes/RouteData.h"
#include "sport/roads/RoadStretch.h"

namespace vorlix {

struct RouteStretch {
  RoadStretch Figures;
  Utility::RoadDatas Profile;  // empty when nothing shows it
  bool IsMeasured = false;     // by the road itself

  /// Until the road is on this computer, the picture that the app has of it tells. An end below 0 is the route's own.
  static RouteStretch Of(const RouteData& route, int start, int end, int laps);
  /// All of it, as the catalogue has it.
  static RoadStretch Of(const RouteV2& route);
};

}  // namespace vorlix
