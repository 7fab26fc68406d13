// What displays over a ride have in common.
#pragma once
#include "engine/base/Maths.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// A display that can pause the ride and let it go on.
class RideOSDBase : public Component {
 public:
  std::string Title;
  void SetPauseEvent(Action<> action) { m_pause = std::move(action); }
  void SetContinueEvent(Action<> action) { m_continue = std::move(action); }
  virtual void Init() = 0;

 protected:
  Action<> m_pause, m_continue;
};

/// Where an object with a hint stands.
struct RideHintObject {
  int Lane = 0;
  Vec3 Position{0}, Euler{0}, Scale{0};
};

}  // namespace vorlix
