#include "sport/roads/RoadStretch.h"

#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

RoadStretch RoadStretch::Of(const ErSmoothRoad& road, int start, int finish) {
  double climb = 0, way = 0;
  for (int i = start; i < finish; ++i)
    if (const float rise = road.GetELE(i + 1) - road.GetELE(i); rise > 0)
      climb += rise, way += road.GetDistance(i + 1) - road.GetDistance(i);
  return {(road.GetDistance(finish) - road.GetDistance(start)) / 1000, road.GetElevationGain(start, finish),
          float(Ratio(100 * climb, way))};
}

}  // namespace vorlix
