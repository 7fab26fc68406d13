// Content that people write line by line: first a name, then what it is.
#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace vorlix {

struct ContentLine {
  std::string place;  // "flags.txt:12"
  std::string name, rest;
};

/// Remarks and empty lines are left out, and a line that begins with a blank goes on with the name before it. A fault
/// of `use` is raised with its line's place before it.
void ForEachLine(std::string_view text, const std::string& file, const std::function<void(const ContentLine&)>& use);

}  // namespace vorlix
