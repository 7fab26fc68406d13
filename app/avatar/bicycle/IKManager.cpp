#include "app/avatar/bicycle/IKManager.h"

#include "engine/base/Clock.h"

namespace vorlix {

void LimbIK::SetUp(Object& upper, Object& lower, Object& end, Vec3 pole, float swivel) {
  Object* bones[] = {&upper, &lower, &end};
  for (size_t i = 0; i < m_bones.size(); ++i) m_bones[i] = {bones[i], bones[i]->GetRotation()};
  m_pole = pole, m_swivel = swivel;
}

void LimbIK::OnLateFrame() {
  for (auto& bone : m_bones) {
    if (!bone.object) return;
    bone.object->SetRotation(bone.rest);
  }
  if (!Target) return;
  Object &upper = *m_bones[0].object, &lower = *m_bones[1].object, &end = *m_bones[2].object;
  const Vec3 root = upper.GetWorldPosition(), middle = lower.GetWorldPosition(), tip = end.GetWorldPosition();
  const Vec3 goal = glm::mix(tip, Target->GetWorldPosition(), PositionWeight);
  const Vec3 pole = AngleAxis(m_swivel, Normalized(goal - root)) * (GetObject().GetWorldRotation() * m_pole);
  const Reach reach = Reach::Solve(root, goal, glm::distance(root, middle), glm::distance(middle, tip), pole);
  const auto turn = [](Object& bone, Vec3 from, Vec3 to) {
    const Vec3 a = Normalized(from), b = Normalized(to);
    const Vec3 axis = Normalized(glm::cross(a, b));
    if (axis == Vec3(0)) return;
    bone.SetWorldRotation(AngleAxis(glm::degrees(std::acos(std::clamp(glm::dot(a, b), -1.f, 1.f))), axis) *
                          bone.GetWorldRotation());
  };
  turn(upper, middle - root, reach.middle - root);
  turn(lower, end.GetWorldPosition() - lower.GetWorldPosition(), reach.end - lower.GetWorldPosition());
  end.SetWorldRotation(glm::slerp(end.GetWorldRotation(), Target->GetWorldRotation(), RotationWeight));
  if (auto* figure = Get<DressedFigure>()) figure->Renew();
}

IKManager::IKManager(Object& role, Object* leftFoot, Object* rightFoot, Object* leftHand, Object* rightHand) {
  auto* animator = role.Get<Animator>();
  if (!animator) throw std::runtime_error(role.GetName() + " has no skeleton");
  // An object holds one solver of a kind, so each gets an object of its own beside the skeleton.
  const auto make = [&](const char* name, HumanBone upper, HumanBone lower, HumanBone end, Vec3 pole, float swivel) {
    Object* bones[] = {animator->GetSkeleton(upper), animator->GetSkeleton(lower), animator->GetSkeleton(end)};
    for (auto* bone : bones)
      if (!bone) throw std::runtime_error(role.GetName() + " lacks a limb");
    auto& solver = Object::Make(name, &role).Add<LimbIK>();
    solver.SetUp(*bones[0], *bones[1], *bones[2], pole, swivel);
    return &solver;
  };
  constexpr float Swivel = 10;
  const Vec3 elbow(0, -0.4f, -1), knee(0, 0, 1);
  _LeftArmIK = make("LeftArmIK", HumanBone::LeftUpperArm, HumanBone::LeftLowerArm, HumanBone::LeftHand, elbow, -Swivel);
  _RightArmIK =
      make("RightArmIK", HumanBone::RightUpperArm, HumanBone::RightLowerArm, HumanBone::RightHand, elbow, Swivel);
  _LeftLegIK = make("LeftLegIK", HumanBone::LeftUpperLeg, HumanBone::LeftLowerLeg, HumanBone::LeftFoot, knee, 0);
  _RightLegIK = make("RightLegIK", HumanBone::RightUpperLeg, HumanBone::RightLowerLeg, HumanBone::RightFoot, knee, 0);
  f_SetTarget(leftFoot, rightFoot, leftHand, rightHand);
  if (leftHand && leftHand->GetAbove<FullBodyIK>() == role.Get<FullBodyIK>()) m_figure = role.Get<FullBodyIK>();
  if (m_figure)
    for (auto& limb : {_LeftArmIK, _RightArmIK, _LeftLegIK, _RightLegIK}) limb->SetEnabled(false);
}

void IKManager::TellFigure() const {
  if (m_figure) m_figure->Hands = _LeftArmIK->PositionWeight, m_figure->Feet = _LeftLegIK->PositionWeight;
}

void IKManager::f_SetFootTarget(Object* left, Object* right) { _LeftLegIK->Target = left, _RightLegIK->Target = right; }
void IKManager::f_SetHandTarget(Object* left, Object* right) { _LeftArmIK->Target = left, _RightArmIK->Target = right; }
void IKManager::f_SetTarget(Object* leftFoot, Object* rightFoot, Object* leftHand, Object* rightHand) {
  f_SetFootTarget(leftFoot, rightFoot), f_SetHandTarget(leftHand, rightHand);
}

void IKManager::SetWeights(LimbIK& left, LimbIK& right, float weight) {
  for (auto* limb : {&left, &right}) limb->PositionWeight = limb->RotationWeight = weight;
  TellFigure();
}

Step IKManager::Fade(Ref<LimbIK> left, Ref<LimbIK> right, float seconds, float weight) {
  LimbIK* limbs[] = {left.Get(), right.Get()};
  const Vec2 starts[] = {{limbs[0]->PositionWeight, limbs[0]->RotationWeight},
                         {limbs[1]->PositionWeight, limbs[1]->RotationWeight}};
  for (float elapsed = 0; elapsed < seconds; elapsed += Clock::FrameTime()) {
    if (!left || !right) co_return;
    for (size_t i = 0; i < 2; ++i)
      limbs[i]->PositionWeight = Lerp(starts[i].x, weight, elapsed / seconds),
      limbs[i]->RotationWeight = Lerp(starts[i].y, weight, elapsed / seconds);
    TellFigure();
    co_await NextFrame();
  }
  if (left && right) SetWeights(*left, *right, weight);
}

void LimbIK::Describe(Description<LimbIK>&) {}
static const Registered<LimbIK> registered;

}  // namespace vorlix
