// What a road asks of those who ride it.
#pragma once
#include <vector>

#include "engine/reflect/Value.h"

namespace vorlix {

/// A part of a route that goes up, down or neither.
struct Stretch {
  double metres = 0, grade = 0, elevation = 0, rolling = 0;  // grade in percent
};
std::vector<Stretch> StretchesOf(const Value& route);

}  // namespace vorlix
