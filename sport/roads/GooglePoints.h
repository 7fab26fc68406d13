// Coordinates as a short text, in the encoded polyline format with five decimals.
#pragma once
#include <span>
#include <string>
#include <string_view>
#include <vector>

#include "sport/roads/Geography.h"

namespace vorlix {

struct GooglePoints {
  static std::string Encode(std::span<const GeoPoint> points);
  /// A text that ends within a point gives the points before it. Raises std::invalid_argument for an empty one.
  static std::vector<GeoPoint> Decode(std::string_view encodedPoints);
};

}  // namespace vorlix
