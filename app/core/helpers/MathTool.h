// Is a point inside a shape?
#pragma once
#include <span>

#include "engine/base/values/Maths.h"

namespace vorlix {

struct MathTool {
  static float Cross(Vec2 a, Vec2 b) { return a.x * b.y - a.y * b.x; }

  /// A shape of four corners, given in turn. Its edges are outside.
  static bool IsInPolygon(Vec2 p, Vec2 a, Vec2 b, Vec2 c, Vec2 d) {
    return Cross(a - b, a - p) * Cross(c - d, c - p) > 0 && Cross(b - c, b - p) * Cross(d - a, d - p) > 0;
  }

  /// Any shape: a line from the point to the right crosses its edges an odd number of times.
  static bool IsInPolygon(std::span<const Vec2> points, Vec2 p) {
    bool isInside = false;
    for (size_t i = 0; i < points.size() && points.size() > 2; ++i) {
      Vec2 a = points[i], b = points[(i + 1) % points.size()];
      if ((a.y > p.y) != (b.y > p.y) && p.x < a.x + (p.y - a.y) / (b.y - a.y) * (b.x - a.x)) isInside = !isInside;
    }
    return isInside;
  }
};

}  // namespace vorlix
