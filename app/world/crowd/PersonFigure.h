// People beside the road, drawn from a few numbers: what they wear and what they're doing.
#pragma once
#include "app/avatar/FigurePose.h"
#include "engine/stage/Model.h"

namespace vorlix {

/// Does what its animator says: "Stand", "Clap", "Wave", "Cheer", "Jump" and, at the speed "speed", "Walk". It turns to
/// where its object looks in its own time.
class PersonFigure : public Visible {
 public:
  /// "Man_" or "Girl_" and "summer", "everyday" or "warm". The colours come from the place where it's made.
  static Object& Make(const std::string& look, Object& parent, Vec3 place);

  void AddTo(World3D& world) const override;
  void OnFrame() override;
  static void Describe(Description<PersonFigure>&) {}

 private:
  Ref<Animator> m_animator;
  MeshPtr m_body;
  Colour m_clothes;  // alpha: a number of its own, 0 to 1
  float m_heading = 0, m_fade = 1;
  std::string m_state;
  Posture m_now, m_last;  // the latter when the state began
  Movement m_walk;
};

/// What hands and feet do, so many seconds after it began.
Posture PostureIn(std::string_view state, float time);

}  // namespace vorlix
