#include "sport/roads/StartGrid.h"

namespace vorlix {

StartPlace PlaceOnGrid(const ErSmoothRoad& road, int startPoint, int order) {
  order = std::max(order, 0);  // the room says it
  for (int point = std::max(startPoint - 3, 0);; --point) {
    const float left = std::abs(road.GetLeftBound(point)), width = left + std::abs(road.GetRightBound(point));
    const int places = std::max(int(width - 2) + 1, 1);
    if (order < places || point == 0) return {point, float(std::min(order, places - 1) + 1) - left};
    order -= places;
  }
}

}  // namespace vorlix
