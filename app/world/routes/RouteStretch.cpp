#include "app/world/routes/RouteStretch.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/ui/pictures/ElevationPicture.h"
#include "app/world/routes/VorlixRoute.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

RoadStretch RouteStretch::Of(const RouteV2& route) {
  RoadStretch way{.Kilometres = route.Distance,
                  .Climb = route.ElevationGain,
                  .ClimbingGrade = route.AvgPositiveSlope,
                  .Lowest = route.ElevationMin,
                  .Highest = route.ElevationMax};
  constexpr std::string_view Keys[] = {VorlixRoute::grade_0, VorlixRoute::grade_5, VorlixRoute::grade_10,
                                       VorlixRoute::grade_15, VorlixRoute::grade_more};
  for (size_t i = 0; i < way.Bands.size(); ++i)
    if (auto band = route.SlopeDistribution.find(std::string(Keys[i])); band != route.SlopeDistribution.end())
      way.Bands[i] = band->second;
  return way;
}

static RoadStretch Measure(const std::vector<Utility::RoadData>& points) {
  std::vector<RoadStretch::Point> way;
  for (auto& point : points) way.push_back({point.Ele, point.Distance});
  return RoadStretch::Of(way);
}

/// The picture is coarse, and a climb in it is a bit off. All of the route is off by as much, and known.
static void EstimateBy(const Bitmap& picture, const RouteV2& route, float from, float km, RouteStretch& stretch) {
  const auto all = ReadProfile(picture, route.ElevationMin, route.ElevationMax, route.Distance * 1000);
  const auto part = PartOf(all, from * 1000, (from + km) * 1000);
  if (part.empty()) return;
  const RoadStretch whole = Measure(all), ridden = Measure(part), known = RouteStretch::Of(route);
  auto& way = stretch.Figures;
  way.Climb = known.Climb * Ratio(ridden.Climb, whole.Climb);
  way.ClimbingGrade = known.ClimbingGrade * Ratio(ridden.ClimbingGrade, whole.ClimbingGrade);
  way.Lowest = ridden.Lowest, way.Highest = ridden.Highest;
  for (size_t i = 0; i < way.Bands.size(); ++i) way.Bands[i] = known.Bands[i] * Ratio(ridden.Bands[i], whole.Bands[i]);
  stretch.Profile = Utility::GenGradeLineData(part);
}

RouteStretch RouteStretch::Of(const RouteData& route, int start, int end, int laps) {
  const RouteV2& info = route.Info.Route;
  const float km = info.GetRideDistance(start, end, laps);
  RouteStretch stretch{.Figures = Of(info).Times(Ratio(km, info.Distance))};
  if (const std::string text = route.GetJsonText(); !text.empty())
    stretch.IsMeasured = Guard("way of " + route.ID, [&] {
      ErSmoothRoad road;
      road.LoadJson(text);
      const int first = road.GetSegmentPoint(start), last = road.GetFinishPoint(start, end, laps);
      stretch.Figures = RoadStretch::Of(road, first, last);
      stretch.Profile = Utility::GenGradeLineData(road, first, last);
    });
  if (stretch.IsMeasured) return stretch;
  const auto place = info.GetEntrySegment(start);
  if (const auto picture = VorlixSystem::Resource->GetTexture("white_low_slopeLine_" + route.ID))
    EstimateBy(*picture->Pixels(), info, place ? place->FromStartDistance : 0, km, stretch);
  return stretch;
}

}  // namespace vorlix
