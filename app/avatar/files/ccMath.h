// The numbers and lists in design tables.
#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace vorlix {

struct ccMath {
  // Nothing is 0, and so is what's no number, with an error in the log. Tables write "1,000.5" too. Whole numbers pass
  // through a float and lose their fraction.
  static int atoi(std::string_view text);
  static float atof(std::string_view text);

  // All pieces between the separators, empty ones included.
  static std::vector<int> f_String2ArrayInt(std::string_view text, std::string_view separator);
  static std::vector<float> f_String2ArrayFloat(std::string_view text, std::string_view separator);
  static std::vector<std::string> f_String2ArrayString(std::string_view text, std::string_view separator);

  /// Another number at each call, from 100001 on.
  static int f_CreateKeyId();
};

}  // namespace vorlix
