#include "sport/ride/Slipstream.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "engine/base/values/Maths.h"

namespace vorlix {

constexpr float BikeLength = 2, NearGap = 0.3f, FarGap = 3;
constexpr float NearestDraft = BikeLength + NearGap;

/// Those behind each other with little between them break the wind together.
float AirDragBehind(std::span<const Neighbour> others) {
  constexpr float Share[] = {1, 0.71f, 0.64f, 0.62f};
  constexpr float Reach = 5;
  std::vector<Neighbour> ahead;
  for (auto& other : others)
    if (other.Ahead > 0 && other.Ahead < 3 * Reach) ahead.push_back(other);
  std::sort(ahead.begin(), ahead.end(), [](auto& a, auto& b) { return a.Ahead < b.Ahead; });

  int count = 0;
  float first = 0;
  Neighbour last{0, 0};
  for (auto& other : ahead) {
    float gap = other.Ahead - last.Ahead;
    if (gap <= NearestDraft || gap >= Reach || std::abs(other.Right - last.Right) >= 1) continue;
    if (++count == 1) first = other.Ahead;
    last = other;
  }
  float share = Share[std::min(count, 3)];
  return share + (1 - share) * std::clamp((first - NearestDraft) / (FarGap - NearGap), 0.f, 1.f);
}

float SteerAndDraft(std::span<const Neighbour> others, float speed, float seconds, LanePlace& place) {
  constexpr float BikeWidth = 0.6f, BorderWidth = 0.8f, SpeedOfOneMetre = 40;  // km/h at which it steers 1 m/s
  // How far to the right the nearest is, among those ahead and those at the rear wheel.
  float ahead = 100, behind = 100;
  for (auto& other : others) {
    if (other.Ahead == 0 && other.Right == 0) continue;  // oneself
    float& nearest = other.Ahead > 0 ? ahead : behind;
    if (other.Ahead > -BikeLength && other.Ahead < NearestDraft && std::abs(other.Right) < std::abs(nearest))
      nearest = other.Right;
  }

  float step = speed * 3.6f / SpeedOfOneMetre * seconds;
  float& offset = place.Offset;
  const bool isFree = std::abs(ahead) >= BikeWidth;
  if (isFree && std::abs(behind) >= BikeWidth) {
    if (std::min(std::abs(ahead), std::abs(behind)) > BorderWidth) offset = MoveTowards(offset, 0, step);
    return AirDragBehind(others);
  }
  // Right behind one another, the two go to different sides.
  const bool isToLeft = isFree ? behind > 0 : ahead >= 0;
  if (isToLeft && (offset > 0 || offset - step > place.LeftBound)) offset -= step;
  if (!isToLeft && (offset < 0 || offset + step < place.RightBound)) offset += step;
  return isFree ? AirDragBehind(others) : 1;
}

}  // namespace vorlix
