// The avatar editor's way to put hands on a bar and feet on pedals: four limbs whose bones reach for targets.
#pragma once
#include "app/avatar/figure/DressedFigure.h"

namespace vorlix {

/// Bends a limb of two bones so that its end reaches a target.
class LimbIK : public Component {
 public:
  Ref<Object> Target;
  float PositionWeight = 1, RotationWeight = 1;

  /// `pole` is where elbow or knee point, as seen from the figure; `swivel` turns that about the limb, in degrees.
  void SetUp(Object& upper, Object& lower, Object& end, Vec3 pole, float swivel = 0);
  void OnLateFrame() override;
  static void Describe(Description<LimbIK>& type);

 private:
  struct Bone {
    Ref<Object> object;
    Quat rest{1, 0, 0, 0};
  };
  std::array<Bone, 3> m_bones;
  Vec3 m_pole{0, 0, 1};
  float m_swivel = 0;
};

/// A figure reaches for its own bar and pedals by itself: there the weights tell how far.
class IKManager : public StepOwner {
 public:
  Ref<LimbIK> _LeftArmIK, _RightArmIK, _LeftLegIK, _RightLegIK;

  IKManager(Object& role, Object* leftFoot, Object* rightFoot, Object* leftHand, Object* rightHand);
  void f_SetFootTarget(Object* left, Object* right);
  void f_SetHandTarget(Object* left, Object* right);
  void f_SetTarget(Object* leftFoot, Object* rightFoot, Object* leftHand, Object* rightHand);
  void SetFootIK(float weight) { SetWeights(*_LeftLegIK, *_RightLegIK, weight); }
  void SetHandIK(float weight) { SetWeights(*_LeftArmIK, *_RightArmIK, weight); }
  /// To that weight within so many seconds.
  Step RunFadeFootWeight(float seconds, float weight) { return Fade(_LeftLegIK, _RightLegIK, seconds, weight); }
  Step RunFadeHandWeight(float seconds, float weight) { return Fade(_LeftArmIK, _RightArmIK, seconds, weight); }

 private:
  void SetWeights(LimbIK& left, LimbIK& right, float weight);
  Step Fade(Ref<LimbIK> left, Ref<LimbIK> right, float seconds, float weight);
  void TellFigure() const;

  Ref<FullBodyIK> m_figure;  // none for targets elsewhere
};

}  // namespace vorlix
