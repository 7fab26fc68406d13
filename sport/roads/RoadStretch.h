// A part of a road, or several laps of it, in figures.
#pragma once

namespace vorlix {

class ErSmoothRoad;

struct RoadStretch {
  float Kilometres = 0;
  float Climb = 0;          // metres
  float ClimbingGrade = 0;  // percent, where it goes uphill

  /// Between two points of the road; the second one may lie laps ahead.
  static RoadStretch Of(const ErSmoothRoad& road, int start, int finish);
};

}  // namespace vorlix
