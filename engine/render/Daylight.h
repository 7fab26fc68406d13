// Light and air of the world, as numbers that add up: twice as much is twice as bright.
#pragma once
#include <vector>

#include "engine/base/values/Maths.h"

namespace vorlix {

struct PointLight {
  Vec3 Position{0, 0, 0};
  Colour Tint;
  float Intensity = 1, Range = 10;
  Vec3 Direction{0, 0, 0};  // with a length: a cone of `Angle` degrees
  float Angle = 60;
};

/// Sun, sky and air. Colours may be brighter than 1: they are light, not paint.
struct Daylight {
  Vec3 SunDirection{0.4f, -0.8f, 0.45f};  // where its light goes
  Colour Sun{3.7f, 3.05f, 2.1f};
  Colour SkyLight{0.4f, 0.51f, 0.69f}, GroundLight{0.34f, 0.3f, 0.19f};  // from above and from below
  // The sky, and the air that distant things fade into: it glows towards the sun.
  Colour Zenith{0.02f, 0.21f, 0.85f}, Horizon{0.49f, 0.81f, 1.17f}, HorizonAtSun{1.21f, 1.12f, 0.96f};
  float Air = 1500;     // metres over which it gets thick; 0: none
  float Clouds = 0.5f;  // how much of the sky they cover, and how far their shadows wander over the land
  float Stars = 0;
  Vec3 Origin{0, 0, 0};  // where the world's origin lies since it was moved, so that clouds and noise stay put
  std::vector<PointLight> Lights;  // the nearest eight count

  /// The same hour with so much of the sky closed, 0 to 1: grey and soft, and one sees less far.
  Daylight Under(float cover) const;
  /// The same hour in streets with lamps: when the sun goes, it doesn't get dark.
  Daylight InStreets() const;
  Vec3 ToSun() const;
  /// 1 where the sun reaches at full height, less in the evening, nearly 0 by night: what lamps are lit by.
  float Brightness() const;
};

}  // namespace vorlix
