// Where authors' tools place points of the earth in the world: one origin and one scale for all of them.
#pragma once
#include "sport/roads/Geography.h"

namespace vorlix {

/// Pairs are latitude and longitude in degrees. East is x, north is z, and heights play no part. What comes as `float`
/// is worked out as such; points of large worlds go through the `double` forms.
class GPSEncoder {
 public:
  static GPSEncoder& GetInstance();
  static void Reset() { GetInstance() = {}; }

  static void SetLocalOrigin(Vec2 origin, float worldScale);  // units of the world to a metre
  static Vec2 GetLocalOrigin() { return GetInstance()._localOrigin; }
  float LatOrigin() const { return _localOrigin.x; }
  float LonOrigin() const { return _localOrigin.y; }

  /// How long a degree is there.
  static MetresPerDegree FindMetersPerLat(float latitude) { return MetresPerDegree(latitude); }

  static Vec3 GPSToUCS(Vec2 gps);
  static Vec3 GPSToUCS(float latitude, float longitude) { return GPSToUCS(Vec2{latitude, longitude}); }
  static DVec3 GPSToUCS(GeoPoint gps);
  /// Measured from an origin of its own.
  static DVec3 GPSToUCS(GeoPoint gps, GeoPoint origin);
  static Vec2 USCToGPS(Vec3 position);
  static GeoPoint USCToGPS_Double(Vec3 position);

 private:
  GeoPoint Origin() const { return {_localOrigin.x, _localOrigin.y}; }

  Vec2 _localOrigin{0, 0};
  float _worldScale = 1;
};

}  // namespace vorlix
