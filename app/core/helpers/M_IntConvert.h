// Whole numbers in another base, with the digits 0-9, A-Z and a-z.
#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace vorlix {

class M_IntConvert {
 public:
  int Numtype = 10;

  M_IntConvert() = default;
  explicit M_IntConvert(int base) : Numtype(base) {}

  int64_t ConverToInt10(std::string_view text) const { return ConverToInt10(text, Numtype); }
  static int64_t ConverToInt10(std::string_view text, int base);
  /// At least two digits, but nothing for 0. std::invalid_argument for a number below 0 or a base outside 2 to 62.
  std::string Int10Convert(int64_t number) const { return Int10Convert(number, Numtype); }
  static std::string Int10Convert(int64_t number, int base);
  static std::string Reverse(std::string_view text);
};

}  // namespace vorlix
