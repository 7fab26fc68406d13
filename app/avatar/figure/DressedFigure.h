// Draws a dressed figure as one body. All that it wears is put together once, with its colours, and moved by a few
// pieces; people in the same clothes share the result, and a single call draws them.
#pragma once
#include "app/avatar/figure/Gesture.h"
#include "app/avatar/figure/Parts.h"
#include "engine/stage/Model.h"

namespace vorlix {

class FullBodyIK;

class DressedFigure : public Model {
 public:
  /// Also has the finest version, for pages that show it from close by.
  bool IsFine = false;
  /// Whoever passes a camera closely gives way to what's behind him.
  bool FadesNearEye = false;
  /// Something on it has changed: it's put together anew before it's drawn next.
  void Renew() { m_isStale = true; }
  /// For who looks at what's under it: he still wears it.
  void ShowPart(int slot, bool isSeen);

  /// As the figure sees itself: arms, hands and bicycle, and the whole shadow.
  virtual void SetOwnEyes(bool isOn) { m_hasOwnEyes = isOn, m_isStale = true; }

  /// Put together and moved as it is now.
  const Pose& GetPose() const;
  const FigureRig& GetRig() const;
  const MeshPtr& GetBody() const;
  /// Where it looks from, in the world.
  Vec3 GetEyes() const;
  /// Sets where it is in the circle of movement, instead of waiting for time to pass.
  void SetMovement(const Movement& movement) { m_movement = movement, m_isPosed = false; }
  const Movement& GetMovement() const { return m_movement; }

  void OnCreated() override;
  void OnEnabled() override;
  void OnParentChanged() override;
  void OnFrame() override;
  void AddTo(World3D& world) const override;
  void Sign(Fingerprint& look) const override;
  static void Describe(Description<DressedFigure>& type);

 protected:
  virtual Pose MakePose(const FigureRig& rig) const;
  void MoveAgain() { m_isPosed = false; }

 private:
  struct Look;  // what a body is made of
  void PutTogether() const;
  MeshPtr MakeBody(std::span<const PartRenderer* const> parts, bool isOwnSight = false) const;
  const std::vector<MaterialPtr>& GetPaints() const;
  void ReadRig() const;
  /// Whether somebody plays states for rider and bicycle, so that it chooses none itself.
  bool IsDirected() const { return !m_animator->GetState(1).empty(); }
  void FollowStates(float seconds);
  void MoveOn(float seconds);
  void ChooseState(float seconds);
  void PlaceFollowed() const;
  bool IsFading() const;

  Ref<Animator> m_animator;
  Ref<FullBodyIK> m_ik;
  bool m_isPartOfAnother = false;  // a bicycle below its rider
  Movement m_movement;
  Gesture m_gesture;  // while it's directed
  float m_cadence = 0, m_untilChoice = 0;
  bool m_wasSprint = false;
  mutable bool m_isStale = true, m_isPosed = false;
  bool m_hasOwnEyes = false;
  mutable MeshPtr m_body, m_seenByItself;
  mutable TexturePtr m_print;                 // on its clothes
  mutable std::vector<MaterialPtr> m_paints;  // plain, and with that
  mutable FigureRig m_rig;
  mutable Pose m_pose;
};

/// How much a body's hands, feet and hips belong to its bicycle.
class FullBodyIK : public Component {
 public:
  float Weight = 1;
  float Hands = 1, Feet = 1;
  float LeftThigh = 1, RightThigh = 1;  // 1 on the seat
  static void Describe(Description<FullBodyIK>& type);
};

/// Carried by states: whether the hips stay on the seat while they last.
struct HipsOnSeat : StateBehaviour {
  bool IsOnSeat;
  explicit HipsOnSeat(bool isOnSeat) : IsOnSeat(isOnSeat) {}
  void OnStateEnter(Animator& animator) override;
};
/// Carried by states from which one of several follows: rolls the dice for it, 0 to 99.
struct RandomAniState : StateBehaviour {
  bool OpenRandomAnim = true;
  void OnStateEnter(Animator& animator) override;
};

}  // namespace vorlix
