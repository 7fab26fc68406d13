// A road to try panels with.
#pragma once
#include "engine/reflect/Json.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

/// A loop round the origin.
inline ErSmoothRoad MakeRoad(std::span<const DVec3> points) {
  ErRoadInfo road;
  for (const DVec3& middle : points) {
    const DVec3 out = glm::normalize(DVec3(middle.x, 0, middle.z)) * 4.0;
    road.Datas.push_back({middle, middle - out, middle + out, middle, 4});
  }
  const int count = int(points.size());
  auto& properties = road.MainProperties.SubProperties;
  properties.IsLoop = true;
  properties.CenterLat = 46, properties.CenterLong = 11;
  properties.Segments.emplace({ErRoadSegment{0}, ErRoadSegment{count * 6 / 10}});
  properties.RoadTypeSegments = {{0, "flat"}, {count / 5, "climb"}, {count / 2, "flat"}};
  ErSmoothRoad made;
  made.LoadJson(ToJson(road), DisplayMode::World, SportMode::Cycling);
  return made;
}

/// A loop of ten kilometres over two hills, a point every 10 m.
inline ErSmoothRoad MakeRoad() {
  constexpr int Count = 1000;
  std::vector<DVec3> points;
  for (int i = 0; i < Count; ++i) {
    const double angle = 2 * M_PI * i / Count, radius = 1590 + 320 * std::sin(3 * angle) + 90 * std::cos(7 * angle);
    points.emplace_back(radius * std::sin(angle), 40 - 34 * std::cos(2 * angle) - 6 * std::cos(5 * angle),
                        radius * std::cos(angle));
  }
  return MakeRoad(points);
}

}  // namespace vorlix
