#include "engine/base/values/Lines.h"

#include <fmt/format.h>

#include "engine/base/values/Text.h"

namespace vorlix {

void ForEachLine(std::string_view text, const std::string& file, const std::function<void(const ContentLine&)>& use) {
  size_t number = 0;
  std::string name;
  for (auto& line : Split(text, "\n")) {
    ++number;
    const std::string_view rest = Trim(line);
    if (rest.empty() || rest[0] == '#') continue;
    const size_t end = line[0] == ' ' ? 0 : std::min(rest.find(' '), rest.size());
    if (end > 0) name = rest.substr(0, end);
    const std::string place = fmt::format("{}:{}", file, number);
    try {
      use({place, name, std::string(Trim(rest.substr(end)))});
    } catch (const std::exception& fault) {
      throw std::runtime_error(place + ": " + fault.what());
    }
  }
}

}  // namespace vorlix
