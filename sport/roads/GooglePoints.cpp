/*
 * Packs points into printable text and unpacks them again. Each coordinate becomes a whole number
 * of hundred-thousandths of a degree and is stored as the difference from the one before, latitude
 * first, so both directions keep running sums that start at 0.
 */
#include "sport/roads/GooglePoints.h"

#include <stdexcept>

#include "engine/base/values/Numbers.h"

namespace vorlix {

static void EncodeDifference(std::string& text, int32_t from, int32_t to) {
  // Unsigned arithmetic wraps, where a signed difference could overflow.
  int32_t difference = int32_t(uint32_t(to) - uint32_t(from));
  // The sign moves to the lowest bit so that small differences stay short: 2 becomes 4, and -2
  // becomes 3.
  uint32_t bits = (uint32_t(difference) << 1) ^ uint32_t(difference >> 31);
  // Five bits at a time, the lowest first; 95 is 63 + 32, and the 32 says that more follow.
  for (; bits > 31; bits >>= 5) text += char((bits & 31) + 95);
  text += char(bits + 63);
}

/// False when the text ends while a number still goes on.
static bool DecodeNumber(std::string_view text, size_t& place, int32_t& sum) {
  uint32_t bits = 0, shift = 0;
  while (place < text.size()) {
    int part = uint8_t(text[place++]) - 63;
    // Shifting by 32 or more is undefined, so further pieces of an overlong number are read but
    // dropped.
    if (shift < 32) bits |= uint32_t(part & 31) << shift;
    shift += 5;
    if (part >= 32) continue;
    sum = int32_t(uint32_t(sum) + (bits & 1 ? ~(bits >> 1) : bits >> 1));
    return true;
  }
  return false;
}

std::string GooglePoints::Encode(std::span<const GeoPoint> points) {
  std::string text;
  int32_t lastLatitude = 0, lastLongitude = 0;
  for (auto point : points) {
    int32_t latitude = RoundToInt(point.Latitude * 1e5), longitude = RoundToInt(point.Longitude * 1e5);
    EncodeDifference(text, lastLatitude, latitude);
    EncodeDifference(text, lastLongitude, longitude);
    lastLatitude = latitude, lastLongitude = longitude;
  }
  return text;
}

std::vector<GeoPoint> GooglePoints::Decode(std::string_view encodedPoints) {
  if (encodedPoints.empty()) throw std::invalid_argument("encodedPoints");
  std::vector<GeoPoint> points;
  int32_t latitude = 0, longitude = 0;
  for (size_t place = 0; place < encodedPoints.size();) {
    if (!DecodeNumber(encodedPoints, place, latitude) || !DecodeNumber(encodedPoints, place, longitude)) break;
    points.push_back({latitude / 1e5, longitude / 1e5});
  }
  return points;
}

}  // namespace vorlix
