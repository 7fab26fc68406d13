// The sea, lagoons and harbours: one surface at height 0 around the rider.
#pragma once
#include "app/world/scenery/OriginShifterManager.h"

namespace vorlix {

/// Fine near the rider and wide towards the horizon. It goes along with the camera; its waves keep their places.
class WaterSurface : public Component {
 public:
  /// Below the object, in the colours of a "lagoon", a "harbour" or the "sea".
  static WaterSurface& Make(Object& parent, const std::string& kind);

  void OnLateFrame() override;
  static void Describe(Description<WaterSurface>&) {}
};

}  // namespace vorlix
