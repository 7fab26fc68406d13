#include "app/core/helpers/M_IntConvert.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/values/Text.h"

namespace vorlix {

int64_t M_IntConvert::ConverToInt10(std::string_view text, int base) {
  if (text.starts_with('0')) text.remove_prefix(1);
  uint64_t number = 0;  // wraps around where a text is too long
  for (char c : text) number = number * uint64_t(base) + uint64_t(c < 62 ? c - 48 : c < 97 ? c - 55 : c - 61);
  return int64_t(number);
}

std::string M_IntConvert::Int10Convert(int64_t number, int base) {
  if (number < 0 || base < 2 || base > 62) throw std::invalid_argument("a number that has no text in this base");
  std::string text;
  for (; number > 0; number /= base)
    text += "0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz"[number % base];
  if (text.size() == 1) text += '0';
  return Reverse(text);
}

std::string M_IntConvert::Reverse(std::string_view text) {
  auto characters = ToUtf32(text);
  std::reverse(characters.begin(), characters.end());
  return FromUtf32(characters);
}

}  // namespace vorlix
