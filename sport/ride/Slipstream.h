// Riders close to each other: they make room, and who's behind has less wind.
#pragma once
#include <span>

namespace vorlix {

/// Another rider, seen from one's own bike.
struct Neighbour {
  float Ahead, Right;  // metres
};

/// Which share of the air drag is left behind the riders ahead: 1 is all of it.
float AirDragBehind(std::span<const Neighbour> others);

/// Where in the lane a rider is: metres beside its line, right above 0.
struct LanePlace {
  float Offset = 0, RightBound = 10, LeftBound = -10;
};

/// Steers past a rider close ahead, back to the lane's line otherwise, and tells which share of the air drag is left
/// there. `speed` is in m/s.
float SteerAndDraft(std::span<const Neighbour> others, float speed, float seconds, LanePlace& place);

}  // namespace vorlix
