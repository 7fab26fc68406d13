// How hard each road surface makes the wheels roll, from the config "RoadSurfaceCrr".
#pragma once
#include <functional>

#include "engine/reflect/Description.h"

namespace vorlix {

/// The types that the config has.
enum class RoadSurfaceType { Asphalt, Concrete, Wood, Cobbles, Gravel };

struct RoadSurfaceConfig {
  struct RoadSurfaceConfigJson {
    int surfaceType = 0;
    float roadWheelsCrr = 0, mtbWheelsCrr = 0, gravelWheelsCrr = 0;
    std::string note;
    static void Describe(Description<RoadSurfaceConfigJson>&);
  };

  /// Where the config's text comes from. It's read when it's first needed, then kept until the next source is set.
  static void SetSource(std::function<std::string()> text);
  /// A type that the config doesn't hold is asphalt, which the log says once.
  static float GetRoadWheelsCrr(const std::string& type);
};

}  // namespace vorlix
