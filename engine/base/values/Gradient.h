// A colour over time by keys, between which it changes evenly: light over the day, a spark's way out.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/values/Maths.h"

namespace vorlix {

struct Gradient {
  struct Key {
    float time = 0;
    Colour colour;
    bool operator==(const Key&) const = default;
  };
  std::vector<Key> keys;  // by time

  /// Before the first key and behind the last it keeps their colours; without keys it's white.
  Colour At(float time) const;
  /// In place of one at the same time.
  void Put(float time, Colour colour);

  /// "0:#ffffff 1:#20304080", or with numbers for light that may be brighter than 1: "0:0.2,0.27,0.42 6:3.9,2.2,1".
  /// Raises std::runtime_error for anything else.
  static Gradient Parse(std::string_view text);
  std::string ToText() const;
  bool operator==(const Gradient&) const = default;
};

}  // namespace vorlix
