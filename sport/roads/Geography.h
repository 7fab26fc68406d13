// From latitude and longitude to metres around an origin and back; good within some 100 km of it.
#pragma once
#include "engine/base/values/Maths.h"

namespace vorlix {

struct GeoPoint {
  double Latitude = 0, Longitude = 0;  // degrees
  bool operator==(const GeoPoint&) const = default;
};

struct MetresPerDegree {
  float Latitude, Longitude;
  explicit MetresPerDegree(float latitude);
};

/// East is x, north is z, and the height stays 0.
DVec3 ToWorld(GeoPoint point, GeoPoint origin);
GeoPoint ToGeo(DVec3 position, GeoPoint origin);

}  // namespace vorlix
