// People beside the road, drawn from a few numbers: what they wear and what they're doing.
#pragma once
#include "app/avatar/figure/Gesture.h"
#include "engine/stage/Model.h"

namespace vorlix {

/// Somebody beside the road, drawn from a few numbers.
class CrowdFigure : public Visible {};

/// Does what its animator says: "Stand", "Clap", "Wave", "Cheer", "Jump" and, at the speed "speed", "Walk". It turns to
/// where its object looks in its own time.
class PersonFigure : public CrowdFigure {
 public:
  /// "Man_" or "Girl_" and "summer", "everyday" or "warm". The colours come from the place where it's made.
  static Object& Make(const std::string& look, Object& parent, Vec3 place);
  /// Takes each posture from those that all such people share, instead of one of his own.
  void MoveAlike() { m_isAlike = true; }

  void AddTo(World3D& world) const override;
  void OnFrame() override;
  void OnEnabled() override;
  static void Describe(Description<PersonFigure>&) {}

 private:
  float GetWantedHeading() const;
  Pose GetPose() const;

  Ref<Animator> m_animator;
  MeshPtr m_body;
  Colour m_clothes;                // alpha: a number of its own, 0 to 1
  std::optional<float> m_heading;  // none: he looks the right way from the first moment on
  Gesture m_gesture;
  bool m_isAlike = false;
  Movement m_walk;
};

/// People are posed and drawn only while a camera sees them, or the shadow that they throw.
class M_CheckCameraProcess : public Component {
 public:
  bool AlwaysClose = false;
  void SetAlwaysClose();
  void DisableAlwaysClose() { AlwaysClose = false; }

  /// To everybody at or below an object.
  static void AddTo(Object& people);

  void OnLateFrame() override;
  static void Describe(Description<M_CheckCameraProcess>& type);
};

}  // namespace vorlix
