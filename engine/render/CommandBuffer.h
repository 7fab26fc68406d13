// What's set for all shaders at once, between two pictures.
#pragma once
#include <functional>

#include "engine/render/Material.h"

namespace vorlix {

/// Notes what's to be done, and does it together.
class CommandBuffer {
 public:
  void EnableShaderKeyword(std::string keyword) {
    Note([keyword] { Shaders::SetKeyword(keyword, true); });
  }
  void DisableShaderKeyword(std::string keyword) {
    Note([keyword] { Shaders::SetKeyword(keyword, false); });
  }
  void SetGlobalInt(std::string name, int value) {
    Note([name, value] { Shaders::SetInt(name, value); });
  }
  void Execute() {
    for (auto& step : std::exchange(m_steps, {})) step();
  }

 private:
  void Note(std::function<void()> step) { m_steps.push_back(std::move(step)); }
  std::vector<std::function<void()>> m_steps;
};

struct CommandBufferExtensions {
  static void SetKeyword(CommandBuffer& cmd, const std::string& keyword, bool enable) {
    enable ? cmd.EnableShaderKeyword(keyword) : cmd.DisableShaderKeyword(keyword);
  }
};

}  // namespace vorlix
