#include "tools/authoring/route/MarkedRoute.h"

#include "engine/base/Files.h"
#include "tools/routes/plan/RoadMaker.h"
#include "tools/routes/roads/GPSEncoder.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {

static constexpr const char* UsualSurface = "asphalt";

RoadNetwork::Road MarkedRoute::GetRoad() const {
  RoadNetwork::Road made{RoadNetwork::MainName(0), {}, {}};
  for (auto& marker : markers) made.markers.push_back(marker.place);
  return made;
}

void MarkedRoute::Take(RouteDraft taken) {
  markers.clear();
  draft = std::move(taken);
  for (auto& place : draft.roads.GetMainRoad().markers)
    if (markers.empty() || markers.back().place != place)
      markers.push_back({.place = place, .isAsHighAsLand = std::abs(place.y - HeightAt(place.x, place.z)) < 0.01});
  if (draft.isLoop && markers.size() > 3 && glm::distance(markers.front().place, markers.back().place) < 50)
    markers.pop_back();  // it leads back there by itself
  Mark(draft.streets, &Marker::street);
  Mark(draft.surfaces, &Marker::surface);
  if (!markers.empty() && markers[0].surface == UsualSurface) markers[0].surface.clear();
}

/// What begins between two markers gets one of its own.
void MarkedRoute::Mark(const RouteDraft::Marks& marks, std::string Marker::*what) {
  constexpr double Near = 0.02;
  for (auto& [kilometre, name] : marks) {
    const auto at = GetKilometres();
    size_t next = size_t(std::lower_bound(at.begin(), at.end(), kilometre - Near) - at.begin());
    if (next >= at.size() || at[next] > kilometre + Near) {
      const auto centre = GetCentre();
      double passed = 0;
      size_t point = 0;
      while (point + 1 < centre.size() && passed < kilometre * 1000)
        passed += glm::distance(centre[point], centre[point + 1]), ++point;
      next = Insert(next - 1, centre.at(point));
    }
    markers[next].*what = name;
  }
}

std::vector<double> MarkedRoute::GetKilometres() const {
  std::vector<double> all;
  const auto centre = GetCentre();
  double metres = 0;
  for (size_t i = 0; i < centre.size() && all.size() < markers.size(); ++i) {
    if (i > 0) metres += std::hypot(centre[i].x - centre[i - 1].x, centre[i].z - centre[i - 1].z);
    while (all.size() < markers.size() && centre[i] == markers[all.size()].place) all.push_back(metres / 1000);
  }
  all.resize(markers.size(), metres / 1000);
  return all;
}

std::vector<double> MarkedRoute::GetHeights() const {
  std::vector<double> all;
  for (auto& marker : markers) all.push_back(marker.place.y);
  if (!IsBuilt()) return all;
  const auto at = GetKilometres();
  const int start = road.GetSegmentPoint(0), finish = road.GetFinishPoint();
  const double points = (finish - start) / double(road.GetDistance(finish) - road.GetDistance(start));  // a metre
  for (size_t i = 0; i < all.size(); ++i) {
    const double point = std::min(start + at[i] * 1000 * points, double(finish));
    all[i] = road.GetEle(int(point), float(point - std::floor(point)) * 1000);
  }
  return all;
}

RouteDraft MarkedRoute::ToDraft() const {
  RouteDraft made = draft;
  std::erase_if(made.roads.roads, [](auto& old) { return old.name.starts_with("MainRoad_"); });
  made.roads.roads.insert(made.roads.roads.begin(), GetRoad());
  made.streets.clear(), made.surfaces.clear();
  const auto at = GetKilometres();
  for (size_t i = 0; i < markers.size(); ++i) {
    if (!markers[i].street.empty()) made.streets.emplace_back(at[i], markers[i].street);
    if (i == 0 || !markers[i].surface.empty())
      made.surfaces.emplace_back(at[i], markers[i].surface.empty() ? UsualSurface : markers[i].surface);
  }
  return made;
}

void MarkedRoute::WorkOnRoads() const {
  GPSEncoder::SetLocalOrigin({float(draft.origin.Latitude), float(draft.origin.Longitude)}, 1);
  M_RouteBase::Network = ToDraft().roads;
}

std::string MarkedRoute::SurfaceAt(size_t marker) const {
  for (size_t i = marker + 1; i-- > 0;)
    if (!markers[i].surface.empty()) return markers[i].surface;
  return UsualSurface;
}

// ---- Changes

size_t MarkedRoute::Insert(size_t after, DVec3 place) {
  markers.insert(markers.begin() + ptrdiff_t(after) + 1, {.place = place, .isAsHighAsLand = !IsMeasured()});
  return after + 1;
}

size_t MarkedRoute::Append(DVec3 place) {
  const bool isMeasured = IsMeasured();
  if (isMeasured) place.y += markers.back().place.y - HeightAt(markers.back().place.x, markers.back().place.z);
  markers.push_back({.place = place, .isAsHighAsLand = !isMeasured});
  return markers.size() - 1;
}

/// What began there begins at the next one.
void MarkedRoute::Remove(size_t marker) {
  const Marker old = markers.at(marker);
  markers.erase(markers.begin() + ptrdiff_t(marker));
  if (marker >= markers.size()) return;
  for (auto what : {&Marker::street, &Marker::surface})
    if ((markers[marker].*what).empty()) markers[marker].*what = old.*what;
}

void MarkedRoute::MoveTo(size_t marker, GeoPoint place) {
  constexpr double Far = 30'000;
  DVec3& old = markers.at(marker).place;
  const DVec3 wanted = ToWorld(place, draft.origin);
  if (std::hypot(wanted.x - old.x, wanted.z - old.z) < Far) return void(old = {wanted.x, old.y, wanted.z});
  const GeoPoint now = ToGeo(old, draft.origin);
  draft.origin.Latitude += place.Latitude - now.Latitude;
  draft.origin.Longitude += place.Longitude - now.Longitude;
}

double MarkedRoute::HeightAt(double east, double north) const {
  const auto x = float(east), z = float(north);
  if (m_heights && m_heights->Holds(x, z)) return std::round(10 * m_heights->HeightAt(x, z)) / 10;
  return RouteDraft::UsualHeight(draft.land, east, north);
}

/// By a map, not by the land that's assumed here. A few places may be as high in both.
bool MarkedRoute::IsMeasured() const {
  return std::ranges::count(markers, false, &Marker::isAsHighAsLand) * 2 > std::ssize(markers);
}

void MarkedRoute::ChooseLand(RoutePlan::Land land) {
  if (IsMeasured()) return void(draft.land = land);
  for (auto& marker : markers) marker.place.y -= HeightAt(marker.place.x, marker.place.z);
  draft.land = land;
  for (auto& marker : markers) marker.place.y += HeightAt(marker.place.x, marker.place.z);
}

void MarkedRoute::UseHeights(const fs::path& folder, const std::string& line) {
  m_heights = line.empty() ? nullptr : RoutePlan::ReadHeights(folder, line);
  draft.heights = line;
  if (m_heights)
    for (auto& marker : markers) marker.place.y = HeightAt(marker.place.x, marker.place.z);
}

// ---- What's ridden

void MarkedRoute::Build(const fs::path& routes) {
  info = nullptr;
  plan = std::make_shared<RoutePlan>(ToDraft().MakePlan(routes));
  m_heights = plan->heights;
  auto made = MakeRoad(*plan, ReadSurfaces(routes / "surfaces.json"));
  road.Load(made, DisplayMode::Dashboard, SportMode::Cycling);
  info = std::move(made);
}

}  // namespace vorlix
