#include "tools/routes/roads/GPSEncoder.h"

#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/journey/NewApp.h"

namespace vorlix {

static const ResetByNewApp reset(&GPSEncoder::Reset);

GPSEncoder& GPSEncoder::GetInstance() {
  static GPSEncoder encoder;
  return encoder;
}

void GPSEncoder::SetLocalOrigin(Vec2 origin, float worldScale) {
  GetInstance()._localOrigin = origin;
  GetInstance()._worldScale = worldScale;
}

Vec3 GPSEncoder::GPSToUCS(Vec2 gps) {
  auto& self = GetInstance();
  const MetresPerDegree metres(self.LatOrigin());
  return {self._worldScale * metres.Longitude * (gps.y - self.LonOrigin()), 0,
          self._worldScale * metres.Latitude * (gps.x - self.LatOrigin())};
}

DVec3 GPSEncoder::GPSToUCS(GeoPoint gps) {
  auto& self = GetInstance();
  return ToWorld(gps, self.Origin()) * double(self._worldScale);
}

DVec3 GPSEncoder::GPSToUCS(GeoPoint gps, GeoPoint origin) {
  // As exact as a stored origin, so that both ways lead to the same place.
  const float latitude = float(origin.Latitude), longitude = float(origin.Longitude);
  Log::Info("165,Origin={}_{}", Shortest(latitude), Shortest(longitude));
  return ToWorld(gps, {latitude, longitude}) * double(GetInstance()._worldScale);
}

Vec2 GPSEncoder::USCToGPS(Vec3 position) {
  auto& self = GetInstance();
  const MetresPerDegree metres(self.LatOrigin());
  return {self.LatOrigin() + Ratio(Ratio(position.z, self._worldScale), metres.Latitude),
          self.LonOrigin() + Ratio(Ratio(position.x, self._worldScale), metres.Longitude)};
}

GeoPoint GPSEncoder::USCToGPS_Double(Vec3 position) {
  auto& self = GetInstance();
  const double scale = self._worldScale;
  return ToGeo({Ratio(double(position.x), scale), 0, Ratio(double(position.z), scale)}, self.Origin());
}

}  // namespace vorlix
