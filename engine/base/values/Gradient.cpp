#include "engine/base/values/Gradient.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

Colour Gradient::At(float time) const {
  if (keys.empty()) return {};
  if (!(time > keys.front().time)) return keys.front().colour;
  const auto next =
      std::upper_bound(keys.begin(), keys.end(), time, [](float t, const Key& key) { return t < key.time; });
  if (next == keys.end()) return keys.back().colour;
  const Key &a = next[-1], &b = *next;
  const float t = (time - a.time) / (b.time - a.time);
  const auto mix = [t](float from, float to) { return from + (to - from) * t; };
  return {mix(a.colour.r, b.colour.r), mix(a.colour.g, b.colour.g), mix(a.colour.b, b.colour.b),
          mix(a.colour.a, b.colour.a)};
}

void Gradient::Put(float time, Colour colour) {
  const auto at =
      std::lower_bound(keys.begin(), keys.end(), time, [](const Key& key, float t) { return key.time < t; });
  if (at != keys.end() && at->time == time)
    at->colour = colour;
  else
    keys.insert(at, {time, colour});
}

static bool ParseLight(std::string_view text, Colour& colour) {
  if (text.starts_with('#')) return ParseColour(text, colour);
  const auto parts = Split(text, ",");
  if (parts.size() != 3 && parts.size() != 4) return false;
  float values[] = {0, 0, 0, 1};
  for (size_t i = 0; i < parts.size(); ++i) {
    const auto value = ParseNumber(parts[i]);
    if (!value) return false;
    values[i] = float(*value);
  }
  colour = {values[0], values[1], values[2], values[3]};
  return true;
}

Gradient Gradient::Parse(std::string_view text) {
  Gradient gradient;
  for (auto& word : Split(text, " ")) {
    if (word.empty()) continue;
    const size_t colon = word.find(':');
    const auto time = ParseNumber(word.substr(0, colon));
    Key key;
    if (colon == word.npos || !time || !ParseLight(std::string_view(word).substr(colon + 1), key.colour))
      throw std::runtime_error("no gradient: " + std::string(text));
    key.time = float(*time);
    if (!gradient.keys.empty() && key.time <= gradient.keys.back().time)
      throw std::runtime_error("the keys of a gradient go back in time: " + std::string(text));
    gradient.keys.push_back(key);
  }
  return gradient;
}

std::string Gradient::ToText() const {
  std::string text;
  for (auto& [time, colour] : keys) {
    text += (text.empty() ? "" : " ") + Shortest(time) + ":" + Shortest(colour.r) + "," + Shortest(colour.g) + "," +
            Shortest(colour.b);
    if (colour.a != 1) text += "," + Shortest(colour.a);
  }
  return text;
}

}  // namespace vorlix
