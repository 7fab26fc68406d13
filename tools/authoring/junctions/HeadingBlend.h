// A rider's heading between two places: it turns from one direction to another as he comes nearer.
#pragma once
#include "engine/base/values/Maths.h"

namespace vorlix {

class HeadingBlend {
 public:
  void Begin(Vec3 forward) { _forwardEnd = forward; }
  /// From where he looks at the end of the last piece to another direction, on his way to a target.
  void TurnTo(Vec3 forward, Vec3 from, Vec3 target);
  /// `angle` tells how far the whole piece turns in degrees, to the right above 0.
  Quat GetRot(Vec3 position, float& angle) const;

 private:
  Vec3 _forwardStart{0}, _forwardEnd{0}, TargetPos{0};
  float AllDis = 0;
};

}  // namespace vorlix
