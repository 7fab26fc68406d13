// The scale beside a chart line. A value that hardly changed lies in the middle of one that begins at 0.
#pragma once
#include <cmath>
#include <vector>

#include "engine/base/values/Maths.h"

namespace vorlix {

struct ChartScale {
  static constexpr float Slight = 0.003f;  // of the value: the numbers beside it would all be the same
  bool IsLevel;
  float Low, High;

  ChartScale(float least, float most)
      : IsLevel(most - least <= Slight * most), Low(IsLevel ? 0 : least), High(IsLevel ? least + most : most) {}
  float Middle() const { return (Low + High) / 2; }
  /// Lines come with heights from 0 to 1, a level one with any.
  std::vector<Vec2> Place(std::vector<Vec2> line) const {
    if (IsLevel)
      for (auto& point : line)
        if (!std::isnan(point.y)) point.y = 0.5f;
    return line;
  }
};

}  // namespace vorlix
