// The others on the road. The room that knows them brings them along; without it one rides alone.
#pragma once
#include "sport/ride/RideFrame.h"
#include "sport/service/Riders.h"

namespace vorlix {

class RideSystem;

/// One for each ride that's shared. It tells the mode what comes from the riders' room, moves the others, and steers
/// the rider past them.
class RideCompany : public StepOwner {
 public:
  /// Enters the room and compares clocks, within 15 s. When it fails, the ride goes on alone.
  virtual Step Join(RideSystem& ride) = 0;
  virtual bool IsConnected() const = 0;
  virtual void Leave() = 0;
  virtual bool RequestPlayerID() { return false; }

  /// Each frame, once the rider is there: `turns` is how fast he pedals or steps as others see it.
  virtual void OnRideFrame(const RideFrame& now, float turns) = 0;
  struct Ahead {
    float kmh, metres;
  };
  /// The nearest rider ahead.
  virtual std::optional<Ahead> GetNearestAhead() const { return {}; }
  virtual std::vector<RideData> SortRiderList(RideFilter) const { return {}; }
  virtual std::vector<RideData> RankRiderList() const { return {}; }

  /// Set by the room that has riders' rooms.
  static inline std::function<std::unique_ptr<RideCompany>()> Make;
};

}  // namespace vorlix
