// The gate over the start or the finish, at places that come with each route and kind of ride.
#pragma once
#include "engine/scene/Object.h"
#include "sport/ride/RideSetting.h"

namespace vorlix {

class RideGates {
 public:
  /// A route without such places has no gates.
  void Prepare(const RideSetting& setting);
  /// The place at a segment point is shown, with a gate when `kind` is "start" or "finish". The last gate stays until
  /// the rider, who's at that road point, is well past it.
  void Place(int segment, std::string_view kind, int riderPoint);
  /// Each time the rider reaches a point.
  void Clear(int riderPoint);

 private:
  struct Old {
    Ref<Object> gate;
    int point;
  };
  Ref<Object> m_SpecialGroup, m_currentDoorObject;
  std::string m_kind;
  std::vector<Old> m_old;
};

}  // namespace vorlix
