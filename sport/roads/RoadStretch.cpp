/*
 * Sums up a row of points with height and distance: length, climb, extremes and kilometres by
 * steepness. The overload for a road collects its points and hands them to the first one.
 */
#include "sport/roads/RoadStretch.h"

#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

RoadStretch RoadStretch::Of(std::span<const Point> way) {
  RoadStretch stretch;
  if (way.empty()) return stretch;
  stretch.Lowest = stretch.Highest = way.front().height;
  double climb = 0, uphill = 0;
  std::array<double, 5> bands{};
  for (size_t i = 1; i < way.size(); ++i) {
    const float height = way[i].height, rise = height - way[i - 1].height;
    const float length = way[i].distance - way[i - 1].distance;
    if (rise > 0) climb += rise, uphill += length;
    const float grade = 100 * Ratio(rise, length);
    // Band 0 is downhill; a grade of 7 gives 1 + 1.4, so band 2. The minimum comes before the cast
    // and keeps steeper pieces in band 4.
    bands[grade < 0 ? 0 : size_t(std::min(1 + grade / 5, 4.f))] += length;
    stretch.Lowest = std::min(stretch.Lowest, height), stretch.Highest = std::max(stretch.Highest, height);
  }
  stretch.Kilometres = (way.back().distance - way.front().distance) / 1000;
  stretch.Climb = float(climb);
  // Climb over the length of the rising pieces alone, so flat and falling ones don't lower it.
  stretch.ClimbingGrade = float(Ratio(100 * climb, uphill));
  for (size_t i = 0; i < bands.size(); ++i) stretch.Bands[i] = float(bands[i] / 1000);
  return stretch;
}

RoadStretch RoadStretch::Of(const ErSmoothRoad& road, int start, int finish) {
  std::vector<Point> way;
  for (int i = start; i <= finish; ++i) way.push_back({road.GetELE(i), road.GetDistance(i)});
  RoadStretch stretch = Of(way);
  // The road's own gain replaces the sum over the points; ClimbingGrade still comes from that sum.
  stretch.Climb = road.GetElevationGain(start, finish);
  return stretch;
}

RoadStretch RoadStretch::Times(float times) const {
  RoadStretch other = *this;
  // Grade, lowest and highest stay, as repeating a stretch doesn't change them.
  other.Kilometres *= times, other.Climb *= times;
  for (float& band : other.Bands) band *= times;
  return other;
}

}  // namespace vorlix
