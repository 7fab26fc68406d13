/*
 * Moves a position along a curve through way points. After Start, callers repeat Move and answer
 * each true with SetTarget, which shifts the points by one.
 */
#include "sport/roads/PathFollower.h"

namespace vorlix {

Vec3 WayCurve::GetCatmullRomPosition(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3) {
  return 0.5f * (2.f * p1 + (p2 - p0) * t + (2.f * p0 - 5.f * p1 + 4.f * p2 - p3) * (t * t) +
                 (3.f * p1 - p0 - 3.f * p2 + p3) * (t * t * t));
}

float WayCurve::GetSlop(Vec3 from, Vec3 to) {
  const Vec3 piece = to - from;
  return 100 * Ratio(piece.y, std::hypot(piece.x, piece.z));
}

void PathFollower::Start(Vec3 from, Vec3 target, Vec3 far) {
  m_now = m_position = from;
  // Nothing lies before the start, so the target is mirrored behind it and the curve sets off
  // straight towards the target.
  m_from = 2.f * from - target;
  m_target = target;
  m_far = far;
  m_step = 0;
}

void PathFollower::SetTarget(Vec3 point) {
  m_from = m_now;
  // The new curve starts where the last move ended, not at the way point passed.
  m_now = m_position;
  m_target = m_far;
  m_far = point;
  m_step = 0;
}

bool PathFollower::Move(float metres) {
  for (int step = m_step; step < StepCount; ++step) {
    const Vec3 place = GetCatmullRomPosition(float(step) / StepCount, m_from, m_now, m_target, m_far);
    const Vec3 way = place - m_position;
    // Looks for the first place on the curve that's at least a move away and towards the target.
    if (glm::dot(way, way) < metres * metres || !IsForward(m_position, place, m_target)) continue;
    m_position += Normalized(way) * metres;
    m_step = step;
    return false;
  }
  m_position += Normalized(m_target - m_position) * metres;
  return true;
}

std::optional<float> LeanIn(float turned, float speed) {
  constexpr float MostLean = 45, Bend = 0.1f, FastestSpeed = 100;
  if (std::abs(turned) <= 0.5f) return {};
  // Grows with the logarithm of the speed: 45 degrees at 100, about 13 at 10.
  float lean = MostLean * std::log(1 + Bend * speed) / std::log(1 + Bend * FastestSpeed);
  return turned > 0 ? -lean : lean;
}

}  // namespace vorlix
