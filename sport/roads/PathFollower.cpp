#include "sport/roads/PathFollower.h"

namespace vorlix {

Vec3 GetCatmullRomPosition(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3) {
  return 0.5f * (2.f * p1 + (p2 - p0) * t + (2.f * p0 - 5.f * p1 + 4.f * p2 - p3) * (t * t) +
                 (3.f * p1 - p0 - 3.f * p2 + p3) * (t * t * t));
}

void PathFollower::Start(Vec3 from, Vec3 target, Vec3 far) {
  m_now = m_position = from;
  m_from = 2.f * from - target;
  m_target = target;
  m_far = far;
  m_step = 0;
}

void PathFollower::SetTarget(Vec3 point) {
  m_from = m_now;
  m_now = m_position;
  m_target = m_far;
  m_far = point;
  m_step = 0;
}

bool PathFollower::Move(float metres) {
  for (int step = m_step; step < StepCount; ++step) {
    Vec3 way = GetCatmullRomPosition(float(step) / StepCount, m_from, m_now, m_target, m_far) - m_position;
    if (glm::dot(way, way) < metres * metres || glm::dot(m_target - m_position, way) <= 0) continue;
    m_position += Normalized(way) * metres;
    m_step = step;
    return false;
  }
  m_position += Normalized(m_target - m_position) * metres;
  return true;
}

float PathFollower::GetSlope() const {
  Vec3 piece = m_target - m_now;
  return 100 * Ratio(piece.y, std::hypot(piece.x, piece.z));
}

constexpr float BikeLength = 2, NearGap = 0.3f, FarGap = 3;
constexpr float NearestDraft = BikeLength + NearGap;

/// Riders behind each other with little between them break the wind together.
static float Draft(std::span<const Neighbour> others) {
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
  float ahead = 100,
        behind = 100;  // how far to the right the nearest is, among those ahead and those at the rear wheel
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
    return Draft(others);
  }
  // Right behind one another, the two go to different sides.
  const bool isToLeft = isFree ? behind > 0 : ahead >= 0;
  if (isToLeft && (offset > 0 || offset - step > place.LeftBound)) offset -= step;
  if (!isToLeft && (offset < 0 || offset + step < place.RightBound)) offset += step;
  return isFree ? Draft(others) : 1;
}

std::optional<float> LeanIn(float turned, float speed) {
  constexpr float MostLean = 45, Bend = 0.1f, FastestSpeed = 100;
  if (std::abs(turned) <= 0.5f) return {};
  float lean = MostLean * std::log(1 + Bend * speed) / std::log(1 + Bend * FastestSpeed);
  return turned > 0 ? -lean : lean;
}

}  // namespace vorlix
