// Lights on objects, and the day over the world.
#pragma once
#include "engine/render/World3D.h"
#include "engine/scene/Object.h"
#include "engine/ui/Style.h"

namespace vorlix {

/// Shines from its object's place. Without a range it's as far away as the sun.
class Light : public Component {
 public:
  StyleColour Tint;
  float Intensity = 1;
  float Range = 0;           // metres
  float Angle = 0;           // degrees of a cone; 0 shines all around
  Vec3 Direction{0, 0, 1};   // of a cone or a sun, as seen from its object
  StyleColour Above, Below;  // light from everywhere that a sun brings along
  uint32_t Layers = ~0u;     // cameras that see none of these don't see its light

  Light();
  static const std::vector<Light*>& GetShown();
  PointLight GetLamp() const;
  void OnEnabled() override;
  void OnDisabled() override;
  static void Describe(Description<Light>& type);
};

/// Sun, sky and air for cameras that see the sky. Whoever knows the hour sets it.
Daylight& TheDay();

/// The light of what a camera sees. One with a background of its own looks at a stage, which has its own sun.
Daylight LightFor(const Camera3D& camera);

}  // namespace vorlix
