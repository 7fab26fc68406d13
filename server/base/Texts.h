// What the service itself says to members, in each language: content/service/texts.txt.
#pragma once
#include <fmt/format.h>

#include <array>
#include <string>

#include "engine/reflect/Value.h"

namespace vorlix {

constexpr std::array<const char*, 8> ServiceLanguages = {"en-US", "zh-TW", "zh-CN", "ja-JP",
                                                         "de-DE", "fr-FR", "es-ES", "it-IT"};

/// The one of these that a person reads who asked for `language`, as an app or a browser names it. Else it's English.
const char* NearestLanguage(std::string_view language);

/// The text as it's written; raises an error for an unknown key.
const std::string& ServiceText(std::string_view language, std::string_view key);

template <typename... Values>
std::string Say(std::string_view language, std::string_view key, const Values&... values) {
  return fmt::vformat(ServiceText(language, key), fmt::make_format_args(values...));
}

/// A text by language, as mails are stored and names travel.
template <typename... Values>
Value SayInEach(std::string_view key, const Values&... values) {
  Value all = Value::Object();
  for (const char* language : ServiceLanguages) all.Set(language, Say(language, key, values...));
  return all;
}

/// What a record has for that language, else its English.
const Value& InLanguage(const Value& texts, std::string_view language);

}  // namespace vorlix
