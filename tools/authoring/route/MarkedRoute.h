// The route on its author's page: a road of markers, with what begins at each of them.
#pragma once
#include "sport/roads/ErSmoothRoad.h"
#include "tools/routes/RouteDraft.h"

namespace vorlix {

class MarkedRoute {
 public:
  struct Marker {
    DVec3 place{0};               // east, height, north in metres around the origin
    std::string street, surface;  // that begin there; empty where the one before goes on
    bool isAsHighAsLand = true;   // until somebody says how high it is
  };
  std::vector<Marker> markers;
  RouteDraft draft;  // all but what the markers say

  void Take(RouteDraft taken);
  RouteDraft ToDraft() const;

  /// From the first marker to each, along the road.
  std::vector<double> GetKilometres() const;
  /// Of the road at each marker, as it's ridden: less bumpy than what was recorded or typed.
  std::vector<double> GetHeights() const;
  std::vector<DVec3> GetCentre() const { return GetRoad().GetCentre(draft.isLoop); }
  /// From now on `M_RouteBase` works on its roads.
  void WorkOnRoads() const;
  std::string SurfaceAt(size_t marker) const;

  /// Puts a marker behind the one of that number and gives its own number.
  size_t Insert(size_t after, DVec3 place);
  /// The road goes on to a place on the land of `HeightAt`. One with heights from a map stays as far above that.
  size_t Append(DVec3 place);
  void Remove(size_t marker);
  /// Somebody who types a place far from all others wants the whole route there.
  void MoveTo(size_t marker, GeoPoint place);
  /// The land at a place of which nothing is known yet: gentle hills, or what a height map says.
  double HeightAt(double east, double north) const;
  /// Other land is higher or lower: the markers go along, and a hill that somebody made stays one.
  void ChooseLand(RoutePlan::Land land);
  /// Land from a file in the route's folder, as a plan has it, with all markers on it; an empty line is invented land.
  void UseHeights(const std::filesystem::path& folder, const std::string& line);

  /// The ridden road that comes of it. Raises std::runtime_error with the reason when none does.
  void Build(const std::filesystem::path& routes);
  bool IsBuilt() const { return info != nullptr; }
  std::shared_ptr<const RoutePlan> plan;  // of the last time
  std::shared_ptr<const ErRoadInfo> info;
  ErSmoothRoad road;

 private:
  RoadNetwork::Road GetRoad() const;
  bool IsMeasured() const;
  std::shared_ptr<const HeightGrid> m_heights;  // from a file
  void Mark(const RouteDraft::Marks& marks, std::string Marker::*what);
};

}  // namespace vorlix
