// How light and air change from hour to hour.
#pragma once
#include <memory>

#include "engine/base/values/Curve.h"
#include "engine/base/values/Gradient.h"
#include "engine/reflect/Description.h"
#include "engine/render/Daylight.h"

namespace vorlix {

/// content/settings/DayProfile/Day.json. Keys stand at hours, 0 to 24; what has none stays as at noon.
struct DayProfile {
  Gradient Sun, SkyLight, GroundLight;  // the moon is a sun too
  Gradient Zenith, Horizon, HorizonAtSun;
  Curve Stars;
  // How bright banks of cloud are, how closed, and how thick the air in them is
  Curve CloudBrightness, CloudOpacity, FogDensity;

  /// The sun goes from the east over the south to the west, then the moon takes over.
  Daylight At(float hour) const;
  /// From now on that hour looks so.
  void AddKey(float hour, const Daylight& light);

  /// The one that all scenes share.
  static DayProfile& Get();
  /// What was changed in it is gone with that: the next one to ask reads the file.
  static void Forget();
  static void Describe(Description<DayProfile>& type);
};

}  // namespace vorlix
