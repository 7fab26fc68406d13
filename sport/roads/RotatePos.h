// Turns road data about the origin; above 0 from north to east.
#pragma once
#include "sport/roads/ErRoadInfo.h"

namespace vorlix {

struct M_RotatePos {
  static DVec3 PosRotate(DVec3 position, float angle);
  /// The position at the same distance and height in another direction.
  static DVec3 PosRotateModel(DVec3 position, float azimuth);
  /// 0 to 180 degrees; 0 when one has no length.
  static float Get2DAngle(DVec3 a, DVec3 b);
  static float CheckAngle(float angle) { return std::fmod(angle, 360.f); }
};

struct C_RotateDUZ {
  static std::vector<ErRoadPoint>& RotateDUZ(std::vector<ErRoadPoint>& data, float angle);
};

}  // namespace vorlix
