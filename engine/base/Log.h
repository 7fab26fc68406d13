// The app's log: one line an entry, on the standard error stream and for whoever listens.
#pragma once
#include <fmt/core.h>

#include <functional>
#include <string>

namespace vorlix::Log {

enum class Level { Trace, Info, Warning, Error };

void Write(Level level, std::string text);

template <class... A>
void Trace(fmt::format_string<A...> text, A&&... values) {
  Write(Level::Trace, fmt::format(text, std::forward<A>(values)...));
}
template <class... A>
void Info(fmt::format_string<A...> text, A&&... values) {
  Write(Level::Info, fmt::format(text, std::forward<A>(values)...));
}
template <class... A>
void Warning(fmt::format_string<A...> text, A&&... values) {
  Write(Level::Warning, fmt::format(text, std::forward<A>(values)...));
}
template <class... A>
void Error(fmt::format_string<A...> text, A&&... values) {
  Write(Level::Error, fmt::format(text, std::forward<A>(values)...));
}

/// What is written from now on; errors always are.
void SetLevel(Level lowest);
/// Hears every entry, also those that aren't written. One listener: tests and journeys.
void SetListener(std::function<void(Level, const std::string&)> listener);

}  // namespace vorlix::Log
