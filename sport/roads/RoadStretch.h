// A part of a road, or several laps of it, in figures.
#pragma once
#include <array>
#include <span>

namespace vorlix {

class ErSmoothRoad;

struct RoadStretch {
  float Kilometres = 0;
  float Climb = 0;          // metres
  float ClimbingGrade = 0;  // percent, where it goes uphill
  float Lowest = 0, Highest = 0;
  std::array<float, 5> Bands{};  // kilometres downhill, and with less than 5, 10 and 15 percent, and with more

  struct Point {
    float height, distance;  // metres
  };
  static RoadStretch Of(std::span<const Point> way);
  /// Between two points of the road; the second one may lie laps ahead.
  static RoadStretch Of(const ErSmoothRoad& road, int start, int finish);
  /// As if it went on like that, or ended earlier.
  RoadStretch Times(float times) const;
};

}  // namespace vorlix
