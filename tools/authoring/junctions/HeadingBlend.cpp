#include "tools/authoring/junctions/HeadingBlend.h"

#include <algorithm>

namespace vorlix {

void HeadingBlend::TurnTo(Vec3 forward, Vec3 from, Vec3 target) {
  _forwardStart = _forwardEnd;
  if (Normalized(forward) != Vec3(0)) _forwardEnd = forward;  // two points at one place don't say where to look
  AllDis = glm::distance(from, target);
  TargetPos = target;
}

Quat HeadingBlend::GetRot(Vec3 position, float& angle) const {
  const Quat from = LookRotation(_forwardStart), to = LookRotation(_forwardEnd);
  const float alike = glm::dot(from, to), likeness = std::min(std::abs(alike), 1.f);
  angle = likeness > 0.999999f ? 0 : glm::degrees(2 * std::acos(likeness));
  if (_forwardStart.z * _forwardEnd.x - _forwardStart.x * _forwardEnd.z < 0) angle = -angle;
  const float t = AllDis > 0 ? std::clamp((AllDis - glm::distance(position, TargetPos)) / AllDis, 0.f, 1.f) : 1;
  return glm::normalize(from * (1 - t) + (alike < 0 ? -to : to) * t);
}

}  // namespace vorlix
