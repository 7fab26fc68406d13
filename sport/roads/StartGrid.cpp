#include "sport/roads/StartGrid.h"

namespace vorlix {

StartPlace PlaceOnGrid(const ErSmoothRoad& road, int startPoint, int order) {
  constexpr float RowGap = 2.5f;  // who stands behind another is in his shelter, so that equals stay together
  order = std::max(order, 0);     // the room says it
  int point = std::max(startPoint - 3, 0);
  for (float row = road.GetDistance(point);; row -= RowGap) {
    while (point > 0 && road.GetDistance(point) > row) --point;
    const float left = std::abs(road.GetLeftBound(point)), width = left + std::abs(road.GetRightBound(point));
    const int places = std::max(int(width - 2) + 1, 1);
    const float ahead = row - road.GetDistance(point);
    if (order < places || (ahead <= 0 && point == 0))
      return {point, std::max(ahead, 0.f), float(std::min(order, places - 1) + 1) - left};
    order -= places;
  }
}

}  // namespace vorlix
