#include "engine/base/values/Numbers.h"

#include <charconv>
#include <cmath>

#include "engine/base/values/Text.h"

namespace vorlix {

std::string Format(double value, std::string_view pattern) {
  if (!std::isfinite(value)) value = 0;
  size_t point = std::min(pattern.find('.'), pattern.size());
  std::string_view whole = pattern.substr(0, point), fraction = pattern.substr(std::min(point + 1, pattern.size()));
  size_t fewestDecimals = fraction.find('#') == fraction.npos ? fraction.size() : fraction.find('#');
  size_t fewestDigits = size_t(std::count(whole.begin(), whole.end(), '0'));

  // to_chars rounds the exact value, halves to the even neighbour.
  char buffer[400];
  auto end =
      std::to_chars(buffer, buffer + sizeof buffer, std::abs(value), std::chars_format::fixed, int(fraction.size()))
          .ptr;
  std::string text(buffer, end);
  size_t dot = std::min(text.find('.'), text.size());
  while (text.size() > dot + 1 + fewestDecimals && text.back() == '0') text.pop_back();
  if (text.back() == '.') text.pop_back();
  if (dot < fewestDigits) text.insert(0, fewestDigits - dot, '0'), dot = fewestDigits;
  if (whole.find(',') != whole.npos)
    for (size_t place = dot; place > 3; place -= 3) text.insert(place - 3, 1, ',');
  bool isZero = text.find_first_of("123456789") == text.npos;
  return value < 0 && !isZero ? "-" + text : text;
}

template <class T>
static std::string ShortestText(T value) {
  char buffer[64];
  auto end = std::to_chars(buffer, buffer + sizeof buffer, value).ptr;
  return {buffer, end};
}
std::string Shortest(float value) { return ShortestText(value); }
std::string Shortest(double value) { return ShortestText(value); }

double RoundHalfEven(double value, int decimals) {
  if (decimals == 0) return std::nearbyint(value);
  double scale = std::pow(10.0, decimals);
  return std::nearbyint(value * scale) / scale;
}

int RoundToInt(double value) {
  double rounded = std::nearbyint(value);
  return rounded >= -2147483648.0 && rounded <= 2147483647.0 ? int(rounded) : 0;
}

/// All of the text, with blanks around it and a sign before it.
template <class T>
static std::optional<T> Parse(std::string_view text) {
  text = Trim(text);
  if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
  T value;
  auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}
std::optional<int64_t> ParseInteger(std::string_view text) { return Parse<int64_t>(text); }
std::optional<double> ParseNumber(std::string_view text) {
  auto value = Parse<double>(text);
  return value && std::isfinite(*value) ? value : std::nullopt;
}

int ScaledFontSize(float baseSize, float scale) { return int(std::ceil(double(baseSize) * double(scale) - 0.001)); }

}  // namespace vorlix
