// A road's surface alone, for scenes without its land and over films.
#pragma once
#include "engine/scene/Object.h"

namespace vorlix {

struct RoadStrip {
  static constexpr int Layer = 14;  // cameras can show just that, or leave it out
  /// In the scene that's open. Both sides have as many points.
  static Object& Make(const std::string& name, const std::vector<DVec3>& left, const std::vector<DVec3>& right);
};

}  // namespace vorlix
