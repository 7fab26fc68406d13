#include "engine/base/Log.h"

#include <cstdio>
#include <mutex>

namespace vorlix::Log {
namespace {
std::mutex mutex;
Level lowest = Level::Info;
std::function<void(Level, const std::string&)> hearer;
}  // namespace

void Write(Level level, std::string text) {
  std::lock_guard lock(mutex);
  if (level >= lowest || level == Level::Error) {
    static constexpr const char* names[] = {"trace  ", "info   ", "warning", "error  "};
    std::fprintf(stderr, "%s %s\n", names[int(level)], text.c_str());
  }
  if (hearer) hearer(level, text);
}

void SetLevel(Level newLowest) { lowest = newLowest; }
void SetListener(std::function<void(Level, const std::string&)> listener) {
  std::lock_guard lock(mutex);
  hearer = std::move(listener);
}

}  // namespace vorlix::Log
