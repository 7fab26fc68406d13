// Who rides in authors' tools, and what goes along with him.
#pragma once
#include "app/ride/RiderMove.h"
#include "app/world/cameras/BikeSmoothFollow.h"

namespace vorlix {

struct AuthorsRider {
  /// Below that object.
  static RiderMove& Make(Object& object);
  /// From now on the main camera is behind him; null where there's none.
  static BikeSmoothFollow* Follow(RiderMove& rider);
  /// What happens beside the road when a rider comes happens for him.
  static void Announce(int points, Delegate<int()> point);
};

}  // namespace vorlix
