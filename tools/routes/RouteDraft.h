// A route on its author's desk: drawn roads, and what a plan has to say of them at least.
#pragma once
#include "sport/roads/Geography.h"
#include "tools/routes/RoutePlan.h"

namespace vorlix {

struct RouteDraft {
  std::string title, country;
  RoutePlan::Land land = RoutePlan::Land::orchards;
  bool isLoop = false;
  GeoPoint origin;  // where the roads' places count from
  RoadNetwork roads;
  std::vector<std::pair<double, std::string>> streets;  // from a kilometre on; each begins a timed stretch

  /// "Mill Loop" becomes "route_mill_loop".
  std::string GetId() const;
  /// Writes the plan, and the roads beside it, into the folder of all routes. What else a plan of that name says
  /// already stays. Raises std::runtime_error for a route that can't be ridden, and then all files stay as they were.
  void Save(const std::filesystem::path& content) const;

  /// From a map maker's file. It's a loop when it ends near its start.
  static RouteDraft FromGeoJson(std::string_view text, std::string title, std::string country);
};

}  // namespace vorlix
