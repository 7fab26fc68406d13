// A value over time by keys with tangents, for openings, fades and gauges.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace vorlix {

struct Curve {
  struct Key {
    float time = 0, value = 0, slopeIn = 0, slopeOut = 0;
    bool operator==(const Key&) const = default;
  };
  std::vector<Key> keys;  // by time

  /// Before the first key and behind the last it keeps their values; without keys it's 0.
  float At(float time) const;

  /// "0:0 0.17:1" runs straight from key to key; "0:0:0 0.17:1:0" also gives each key's slope ("in,out" if they
  /// differ). Raises std::runtime_error for anything else.
  static Curve Parse(std::string_view text);
  std::string ToText() const;
  static Curve Line(float fromTime, float fromValue, float toTime, float toValue);
  bool operator==(const Curve&) const = default;
};

}  // namespace vorlix
