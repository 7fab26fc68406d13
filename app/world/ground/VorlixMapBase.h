// How much of what a route's plan names is placed.
#pragma once
#include <string_view>

namespace vorlix {

struct C_VorlixMapBase {
  /// Whether things of a class are placed at the chosen graphics quality.
  static bool IsCanBuildPrefab(std::string_view iTagName);
};

}  // namespace vorlix
