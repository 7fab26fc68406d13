#include "server/base/Texts.h"

#include <map>
#include <stdexcept>

#include "engine/base/values/Text.h"

namespace vorlix {

extern const char ServiceTexts[];  // the file, built in: the service speaks before anything was packed

namespace {

std::map<std::string, std::string, std::less<>> ReadTexts() {
  std::map<std::string, std::string, std::less<>> texts;
  std::string key;
  for (const std::string& line : Split(ServiceTexts, "\n")) {
    if (line.empty() || line[0] == '#') continue;
    if (line[0] != ' ')
      key = line;
    else
      texts[key + line.substr(1, 6)] = Replace(line.substr(9), "~", "\u00a0");
  }
  return texts;
}

}  // namespace

const char* NearestLanguage(std::string_view language) {
  for (const char* simplified : {"zh-CN", "zh-SG", "zh-Hans"})
    if (language.starts_with(simplified)) return "zh-CN";
  for (const char* one : ServiceLanguages)
    if (language.substr(0, 2) == std::string_view(one, 2)) return one;
  return ServiceLanguages[0];
}

const std::string& ServiceText(std::string_view language, std::string_view key) {
  static const auto texts = ReadTexts();
  auto text = texts.find(fmt::format("{} {}", key, NearestLanguage(language)));
  if (text == texts.end()) throw std::runtime_error(fmt::format("the service has no text {}", key));
  return text->second;
}

const Value& InLanguage(const Value& texts, std::string_view language) {
  const Value& own = texts[NearestLanguage(language)];
  return own.IsNull() ? texts[ServiceLanguages[0]] : own;
}

}  // namespace vorlix
