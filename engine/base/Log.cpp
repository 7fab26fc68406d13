#include "engine/base/Log.h"

#include <cstdio>
#include <ctime>
#include <mutex>

namespace vorlix::Log {
namespace {
std::mutex mutex;
Level lowest = Level::Info;
std::function<void(Level, const std::string&)> hearer;

std::string TimeOfDay() {
  timespec now{};
  clock_gettime(CLOCK_REALTIME, &now);
  tm local{};
  localtime_r(&now.tv_sec, &local);
  return fmt::format("{:02}:{:02}:{:02}.{:03}", local.tm_hour, local.tm_min, local.tm_sec, now.tv_nsec / 1'000'000);
}
}  // namespace

void Write(Level level, std::string text) {
  std::lock_guard lock(mutex);
  if (level >= lowest || level == Level::Error) {
    static constexpr const char* names[] = {"trace  ", "info   ", "warning", "error  "};
    std::fprintf(stderr, "%s %s %s\n", TimeOfDay().c_str(), names[int(level)], text.c_str());
  }
  if (hearer) hearer(level, text);
}

void SetLevel(Level newLowest) {
  std::lock_guard lock(mutex);
  lowest = newLowest;
}
void SetListener(std::function<void(Level, const std::string&)> listener) {
  std::lock_guard lock(mutex);
  hearer = std::move(listener);
}

}  // namespace vorlix::Log
