// What stands over a ride beside its panels, and can hold it.
#pragma once
#include <string>

#include "engine/scene/Component.h"

namespace vorlix {

class RideOSDBase : public Component {
 public:
  void SetPauseEvent(Action<> action) { m_pause = std::move(action); }
  void SetContinueEvent(Action<> action) { m_continue = std::move(action); }
  std::string Title;
  /// Once the title and both events are there.
  virtual void Init() = 0;

 protected:
  Action<> m_pause, m_continue;
};

}  // namespace vorlix
