// A route on its author's desk: drawn roads, and what a plan has to say of them at least.
#pragma once
#include "sport/roads/Geography.h"
#include "tools/routes/plan/RoutePlan.h"

namespace vorlix {

struct RouteDraft {
  /// Something that begins at a kilometre and goes on to the next one.
  using Marks = std::vector<std::pair<double, std::string>>;

  std::string id;              // of the route that it was opened from; else it's called after its title
  std::string title, country;  // the title may hold both languages: "Mill Loop | 磨坊環線"
  RoutePlan::Land land = RoutePlan::Land::orchards;
  bool isLoop = false;
  GeoPoint origin;  // where the roads' places count from
  RoadNetwork roads;
  Marks streets;        // each begins a timed stretch
  Marks surfaces;       // empty for what the plan says already
  std::string heights;  // a file and its measures, as a plan has them; empty for invented land
  ThingsByHand things;
  std::string parent;  // until it's saved: the route that it was made of, with villages, people and the like

  /// All of it, whether it can be ridden yet or not.
  std::string ToText() const;
  /// Raises std::runtime_error for a damaged one.
  static RouteDraft FromText(std::string_view text);

  /// "Mill Loop" becomes "route_mill_loop".
  std::string GetId() const;
  /// The plan that comes of it, with what an older one of that name says beyond a draft. Raises std::runtime_error for
  /// a route that can't be ridden.
  RoutePlan MakePlan(const std::filesystem::path& content) const;
  /// Writes the plan, and the roads beside it, into the folder of all routes. Raises std::runtime_error for a route
  /// that can't be ridden, and then all files stay as they were.
  void Save(const std::filesystem::path& content) const;

  /// One that's in the folder of all routes. Without drawn roads it gets markers along the road that it has.
  static RouteDraft Open(const std::filesystem::path& content, const std::string& id);
  /// From a map maker's file. It's a loop when it ends near its start. Recorders note a point every few metres; only
  /// those stay that the road needs. One without heights lies on the land of `UsualHeight`.
  static RouteDraft FromGeoJson(std::string_view text, std::string title, std::string country,
                                RoutePlan::Land land = RoutePlan::Land::orchards);
  /// How high roads lie where nothing is known yet: gentle hills.
  static double UsualHeight(RoutePlan::Land land, double east, double north);

 private:
  std::string Write(const std::filesystem::path& content) const;
};

}  // namespace vorlix
