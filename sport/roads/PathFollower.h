// How riders and walkers move: along a smooth curve through way points, leaning into bends.
#pragma once
#include <optional>

#include "engine/base/values/Maths.h"

namespace vorlix {

/// The arithmetic of all who follow way points.
struct WayCurve {
  /// The uniform Catmull-Rom curve from p1 (t = 0) to p2 (t = 1).
  static Vec3 GetCatmullRomPosition(float t, Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3);
  /// Whether who goes from `now` to `moved` comes nearer to the target, in whatever direction that lies.
  static bool IsForward(Vec3 now, Vec3 moved, Vec3 target) { return glm::dot(target - now, moved - now) > 0; }
  static float GetSlop(Vec3 from, Vec3 to);  // percent
};

/// Every move covers exactly the asked distance; the curve only gives the direction.
class PathFollower : public WayCurve {
 public:
  static constexpr int StepCount = 1000;  // from one way point to the next

  void Start(Vec3 from, Vec3 target, Vec3 far);
  /// Takes the way point behind the one that comes next.
  void SetTarget(Vec3 point);
  /// True when the target was passed: the next one is due.
  bool Move(float metres);

  Vec3 GetPosition() const { return m_position; }
  int GetStep() const { return m_step; }
  Vec3 GetTarget() const { return m_target; }
  /// Of the piece that it's on, in percent.
  float GetSlope() const { return GetSlop(m_now, m_target); }

 private:
  Vec3 m_from{0}, m_now{0}, m_target{0}, m_far{0}, m_position{0};
  int m_step = 0;
};

/// How far a rider leans in a bend, in degrees about the forward axis; `turned` is the change of heading in one fixed
/// step. None when it goes straight on: then the lean fades.
std::optional<float> LeanIn(float turned, float speed);

}  // namespace vorlix
