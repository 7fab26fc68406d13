#include "engine/base/Config.h"

#include <cstdlib>
#include <map>

#include "engine/base/Files.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix::Config {
namespace {
std::map<std::string, std::string, std::less<>> values;
}

bool Load(const std::filesystem::path& file) {
  auto content = ReadFile(file);
  if (!content) return false;
  for (auto& line : Split(*content, "\n")) {
    size_t equals = line.find('=');
    if (Trim(line).starts_with('#') || equals == line.npos) continue;
    Set(Trim(std::string_view(line).substr(0, equals)), Trim(std::string_view(line).substr(equals + 1)));
  }
  return true;
}

void Set(std::string_view key, std::string_view value) { values[std::string(key)] = value; }
void Reset() { values.clear(); }

std::string Get(std::string_view key, std::string_view otherwise) {
  std::string name = "VORLIX_" + ToUpper(Replace(std::string(key), ".", "_"));
  if (const char* value = std::getenv(name.c_str())) return value;
  auto found = values.find(key);
  return found == values.end() ? std::string(otherwise) : found->second;
}

double GetNumber(std::string_view key, double otherwise) { return ParseNumber(Get(key)).value_or(otherwise); }

bool GetBool(std::string_view key, bool otherwise) {
  std::string value = ToLower(Get(key));
  if (value.empty()) return otherwise;
  return value == "true" || value == "yes" || value == "on" || value == "1";
}

}  // namespace vorlix::Config
