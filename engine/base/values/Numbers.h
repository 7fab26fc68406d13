// Numbers as text and back: always with a point, halves to the even neighbour.
#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace vorlix {

/// By a pattern of digits: "0", "00", "0.0", "0.#", "0.##", "#,##0", "#,##0.#".
std::string Format(double value, std::string_view pattern);
/// The shortest text that reads back as the same value.
std::string Shortest(float value);
std::string Shortest(double value);

double RoundHalfEven(double value, int decimals = 0);
int RoundToInt(double value);

std::optional<int64_t> ParseInteger(std::string_view text);
std::optional<double> ParseNumber(std::string_view text);

/// Base size × scale, rounded up, where less than 0.001 above a whole number counts as that number.
int ScaledFontSize(float baseSize, float scale);

}  // namespace vorlix
