#include "sport/roads/RoadStretch.h"

#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

RoadStretch RoadStretch::Of(const ErSmoothRoad& road, int start, int finish) {
  RoadStretch stretch;
  stretch.Lowest = stretch.Highest = road.GetELE(start);
  double climb = 0, way = 0;
  std::array<double, 5> bands{};
  for (int i = start; i < finish; ++i) {
    const float height = road.GetELE(i + 1), rise = height - road.GetELE(i);
    const float length = road.GetDistance(i + 1) - road.GetDistance(i);
    if (rise > 0) climb += rise, way += length;
    const float grade = 100 * Ratio(rise, length);
    bands[grade < 0 ? 0 : size_t(std::min(1 + grade / 5, 4.f))] += length;
    stretch.Lowest = std::min(stretch.Lowest, height), stretch.Highest = std::max(stretch.Highest, height);
  }
  stretch.Kilometres = (road.GetDistance(finish) - road.GetDistance(start)) / 1000;
  stretch.Climb = road.GetElevationGain(start, finish);
  stretch.ClimbingGrade = float(Ratio(100 * climb, way));
  for (size_t i = 0; i < bands.size(); ++i) stretch.Bands[i] = float(bands[i] / 1000);
  return stretch;
}

RoadStretch RoadStretch::Times(float times) const {
  RoadStretch other = *this;
  other.Kilometres *= times, other.Climb *= times;
  for (float& band : other.Bands) band *= times;
  return other;
}

}  // namespace vorlix
