#include "tools/art/Lines.h"

#include <fmt/format.h>

#include "engine/base/values/Text.h"

namespace vorlix {

void ForEachLine(std::string_view text, const std::string& file, const std::function<void(const ContentLine&)>& use) {
  size_t number = 0;
  for (auto& line : Split(text, "\n")) {
    ++number;
    const std::string_view rest = Trim(line);
    if (rest.empty() || rest[0] == '#') continue;
    const size_t end = std::min(rest.find(' '), rest.size());
    const std::string place = fmt::format("{}:{}", file, number);
    try {
      use({place, std::string(rest.substr(0, end)), std::string(Trim(rest.substr(end)))});
    } catch (const std::exception& fault) {
      throw std::runtime_error(place + ": " + fault.what());
    }
  }
}

}  // namespace vorlix
