// An upright rectangle; y grows upwards.
#pragma once
#include "engine/base/values/Maths.h"

namespace vorlix {

struct Rect {
  float X = 0, Y = 0, Width = 0, Height = 0;  // from the lower left corner

  Vec2 Min() const { return {X, Y}; }
  Vec2 Max() const { return {X + Width, Y + Height}; }
  Vec2 Size() const { return {Width, Height}; }
  Vec2 Centre() const { return {X + Width / 2, Y + Height / 2}; }
  bool Contains(Vec2 p) const { return p.x >= X && p.y >= Y && p.x < X + Width && p.y < Y + Height; }
  bool Touches(const Rect& o) const {
    return X < o.X + o.Width && o.X < X + Width && Y < o.Y + o.Height && o.Y < Y + Height;
  }
  Rect Grown(float by) const { return {X - by, Y - by, Width + 2 * by, Height + 2 * by}; }
  bool operator==(const Rect&) const = default;
};

}  // namespace vorlix
