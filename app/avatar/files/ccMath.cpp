#include "app/avatar/files/ccMath.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

/// A number as tables write it, no greater than a limit.
float ParseCell(std::string_view text, float limit) {
  if (text.empty()) return 0;
  std::string plain(text);
  size_t digit = plain.find_first_of("0123456789"), end = std::min(plain.find_first_of(".eE"), plain.size());
  if (digit < end) plain.replace(digit, end - digit, Replace(plain.substr(digit, end - digit), ",", ""));
  float value = float(ParseNumber(plain).value_or(INFINITY));
  if (std::abs(value) <= limit) return value;
  Log::Error("資料轉換時出錯,轉換資料：{}", text);
  return 0;
}

template <class T>
std::vector<T> Convert(std::string_view text, std::string_view separator, T (*convert)(std::string_view)) {
  std::vector<T> values;
  for (auto& piece : Split(text, separator)) values.push_back(convert(piece));
  return values;
}

}  // namespace

int ccMath::atoi(std::string_view text) { return int(ParseCell(text, 2147483520)); }  // the greatest float below 2^31
float ccMath::atof(std::string_view text) { return ParseCell(text, 3.4028235e38f); }

std::vector<int> ccMath::f_String2ArrayInt(std::string_view text, std::string_view separator) {
  return Convert(text, separator, &atoi);
}
std::vector<float> ccMath::f_String2ArrayFloat(std::string_view text, std::string_view separator) {
  return Convert(text, separator, &atof);
}
std::vector<std::string> ccMath::f_String2ArrayString(std::string_view text, std::string_view separator) {
  return Split(text, separator);
}

int ccMath::f_CreateKeyId() {
  static int last = 100000;
  return ++last;
}

}  // namespace vorlix
