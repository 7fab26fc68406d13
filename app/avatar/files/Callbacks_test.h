// For tests: notes who was called back, and what the log says.
#pragma once
#include <gmock/gmock.h>

#include "app/avatar/files/ccCallback.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace vorlix {

struct Callbacks : testing::Test {
  std::vector<std::string> heard;
  std::string log;

  Callbacks() {
    World::Reset();
    Log::SetListener([this](Log::Level level, const std::string& text) {
      log += (level == Log::Level::Error ? "ERROR " : "") + text + "\n";
    });
  }
  ~Callbacks() override {
    Log::SetListener({});
    World::Reset();
  }
  ccCallback Say(std::string text) {
    return [this, text](const ccData&) { heard.push_back(text); };
  }
  std::vector<std::string> TakeHeard() { return std::exchange(heard, {}); }
};

struct Listener : Referable {
  std::vector<int> numbers;
  void Hear(const ccData& data) { numbers.push_back(data.As<int>() ? *data.As<int>() : -1); }
};

}  // namespace vorlix
