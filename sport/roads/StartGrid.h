// Where riders wait for a common start: side by side, row behind row.
#pragma once
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

struct StartPlace {
  int point = 0;
  float ahead = 0;   // metres from there on towards the next point
  float offset = 0;  // metres to the right of the lane's middle
};
/// `order` counts from 0, as the riders' room does.
StartPlace PlaceOnGrid(const ErSmoothRoad& road, int startPoint, int order);

}  // namespace vorlix
