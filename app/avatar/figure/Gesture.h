// Somebody who stands, claps, waves, cheers or jumps, gliding from one into the next.
#pragma once
#include "app/avatar/figure/FigurePose.h"

namespace vorlix {

/// What hands and feet do, so many seconds after it began. Names that it doesn't know stand still.
Posture PostureIn(std::string_view state, float time);

class Gesture {
 public:
  /// Once a frame: does what the animator's state says.
  void Follow(const Animator& animator, float seconds);
  const Posture& Now() const { return m_now; }

 private:
  std::string m_state;
  float m_time = 0, m_fade = 1;
  Posture m_now, m_last;  // the latter when the state began
};

}  // namespace vorlix
