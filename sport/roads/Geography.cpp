/*
 * Treats the ground around an origin as flat: both directions use the metres per degree at the
 * origin's latitude, so ToGeo undoes ToWorld up to rounding as long as they're given the same
 * origin.
 */
#include "sport/roads/Geography.h"

namespace vorlix {

MetresPerDegree::MetresPerDegree(float latitude) {
  float angle = latitude * 0.017453292f;
  Latitude = 111132.92f - 559.82f * std::cos(2 * angle) + 1.175f * std::cos(4 * angle) - 0.0023f * std::cos(6 * angle);
  Longitude = 111412.84f * std::cos(angle) - 93.5f * std::cos(3 * angle) + 0.118f * std::cos(5 * angle);
}

DVec3 ToWorld(GeoPoint point, GeoPoint origin) {
  MetresPerDegree metres(static_cast<float>(origin.Latitude));
  return {metres.Longitude * (point.Longitude - origin.Longitude), 0,
          metres.Latitude * (point.Latitude - origin.Latitude)};
}

GeoPoint ToGeo(DVec3 position, GeoPoint origin) {
  // Taken at the origin, not at the position; another latitude would give another scale than
  // ToWorld used.
  MetresPerDegree metres(static_cast<float>(origin.Latitude));
  return {origin.Latitude + position.z / metres.Latitude, origin.Longitude + position.x / metres.Longitude};
}

}  // namespace vorlix
