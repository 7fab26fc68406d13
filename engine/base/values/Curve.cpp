/*
 * Evaluates a curve through keys with cubic Hermite pieces, and reads and writes it as text. At
 * relies on keys whose times strictly rise, which Parse enforces.
 */
#include "engine/base/values/Curve.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

float Curve::At(float time) const {
  if (keys.empty()) return 0;
  // Written as a negation so that NaN ends here too. Past this line the first key isn't later than
  // the time, so next[-1] exists.
  if (!(time > keys.front().time)) return keys.front().value;
  auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
  if (next == keys.end()) return keys.back().value;
  const Key &a = next[-1], &b = *next;
  float length = b.time - a.time;
  float t = (time - a.time) / length, t2 = t * t, t3 = t2 * t;
  // The slopes are per unit of time while t runs from 0 to 1, hence the factor length. At t = 0
  // only a.value remains.
  return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * length * a.slopeOut + (3 * t2 - 2 * t3) * b.value +
         (t3 - t2) * length * b.slopeIn;
}

Curve Curve::Line(float fromTime, float fromValue, float toTime, float toValue) {
  // Keys at the same time would divide by zero, so they get a flat slope.
  float slope = toTime > fromTime ? (toValue - fromValue) / (toTime - fromTime) : 0;
  return {{{fromTime, fromValue, slope, slope}, {toTime, toValue, slope, slope}}};
}

Curve Curve::Parse(std::string_view text) {
  Curve curve;
  std::vector<bool> isStraight;
  for (auto& word : Split(text, " ")) {
    if (word.empty()) continue;
    auto parts = Split(word, ":");
    auto number = [&](std::string_view part) {
      auto value = ParseNumber(part);
      if (!value) throw std::runtime_error("no curve: " + std::string(text));
      return float(*value);
    };
    if (parts.size() < 2 || parts.size() > 3) throw std::runtime_error("no curve: " + std::string(text));
    Key key{number(parts[0]), number(parts[1])};
    if (parts.size() == 3) {
      // With a single number front and back are the same part, so both slopes get it.
      auto slopes = Split(parts[2], ",");
      key.slopeIn = number(slopes.front());
      key.slopeOut = number(slopes.back());
    }
    isStraight.push_back(parts.size() == 2);
    if (!curve.keys.empty() && key.time <= curve.keys.back().time)
      throw std::runtime_error("the keys of a curve go back in time: " + std::string(text));
    curve.keys.push_back(key);
  }
  // A straight slope needs the next key, so it waits until all are read. "0:0 0.5:1" gives 2 to
  // the first key's slopeOut and the second's slopeIn; the outer slopes stay 0.
  for (size_t i = 1; i < curve.keys.size(); ++i) {
    Key &a = curve.keys[i - 1], &b = curve.keys[i];
    float slope = (b.value - a.value) / (b.time - a.time);
    if (isStraight[i - 1]) a.slopeOut = slope;
    if (isStraight[i]) b.slopeIn = slope;
  }
  return curve;
}

std::string Curve::ToText() const {
  std::string text;
  for (auto& key : keys) {
    text += (text.empty() ? "" : " ") + Shortest(key.time) + ":" + Shortest(key.value) + ":" + Shortest(key.slopeIn);
    if (key.slopeOut != key.slopeIn) text += "," + Shortest(key.slopeOut);
  }
  return text;
}

}  // namespace vorlix
