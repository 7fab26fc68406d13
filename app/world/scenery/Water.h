// The sea, lagoons and harbours: one surface at height 0 around the rider.
#pragma once
#include "app/world/ground/OriginShifterManager.h"

namespace vorlix {

/// Fine near the rider and wide towards the horizon. It goes along with the camera; its waves keep their places. It
/// lies as high as its parent, and an ocean where the weather wants it.
class WaterSurface : public Component {
 public:
  std::string Kind = "lagoon";  // or "harbour", "sea", "ocean": each has its colours and waves
  bool IsOcean = false;
  static WaterSurface& Make(Object& parent, const std::string& kind);

  void OnStarted() override;
  void OnLateFrame() override;
  static void Describe(Description<WaterSurface>& type);
};

}  // namespace vorlix
