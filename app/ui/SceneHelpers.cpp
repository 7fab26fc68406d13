#include "app/ui/SceneHelpers.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/base/Clock.h"

namespace vorlix {

Step AutoDestory::DestroyLater() {
  co_await Seconds(m_fTime);
  GetObject().Destroy();
}

void M_Rotation::OnFrame() {
  const Vec3 axis = IsRotationY ? Vec3(0, 1, 0) : IsRotationX ? Vec3(1, 0, 0) : Vec3(0, 0, 1);
  if (!IsRotationX && !IsRotationY && !IsRotationZ) return;
  GetObject().SetRotation(GetObject().GetRotation() * AngleAxis(180 * Speed * Clock::FrameTime(), axis));
}

void RotatingLight::OnFrame() {
  auto& object = GetObject();
  object.SetRotation(object.GetRotation() * AngleAxis(rotationSpeed * Clock::FrameTime(), {0, 1, 0}));
}

void BoneTransformBinder::UpdateBoneTransform() {
  if (!model) return;
  if (auto* animator = model->Get<Animator>())
    for (auto& map : humanBoneMaps) onUpdated.Raise(map.target, animator->GetBone(map.bone));
  for (auto& map : genericBoneMaps) onUpdated.Raise(map.target, model->Find(map.path));
}

// ---- Figures that remember

void ResumeAnimator::RestoreAnimator(Object& target) {
  for (auto* one : target.GetAllBelow<ResumeAnimator>(true)) one->Save();
}

void ResumeAnimator::Save() {
  const auto& animator = *Get<Animator>();
  m_state = animator.GetState();
  m_time = animator.GetStateTime();
  parameters.clear();
  if (!m_kept && !parameter.empty()) m_kept = VorlixSystem::Resource->GetScriptObject<AnimatorParameter>(parameter);
  if (!m_kept) return;
  for (auto& [type, name] : m_kept->parameterInfos) parameters.push_back(animator.GetFloat(name));
}

void ResumeAnimator::OnEnabled() {
  auto& animator = *Get<Animator>();
  if (!m_state.empty()) animator.Play(m_state, m_time);
  for (size_t i = 0; i < parameters.size(); ++i)
    if (auto& [type, name] = m_kept->parameterInfos[i]; type != AnimatorParameterInfo::ParameterType::NONE)
      animator.SetFloat(name, parameters[i]);
}

// ---- Descriptions

void AutoDestory::Describe(Description<AutoDestory>& type) { type.Offers<&AutoDestory::m_fTime>(); }
void M_Rotation::Describe(Description<M_Rotation>& type) {
  type.Offers<&M_Rotation::IsRotationX, &M_Rotation::IsRotationY, &M_Rotation::IsRotationZ, &M_Rotation::Speed>();
}
void RotatingLight::Describe(Description<RotatingLight>& type) {
  type.Field("rotationSpeed", &RotatingLight::rotationSpeed);
}
void BoneTransformBinder::HumanBoneMap::Describe(Description<HumanBoneMap>& type) {
  type.Offers<&HumanBoneMap::target, &HumanBoneMap::bone>();
}
void BoneTransformBinder::GenericBoneMap::Describe(Description<GenericBoneMap>& type) {
  type.Offers<&GenericBoneMap::target, &GenericBoneMap::path>();
}
void BoneTransformBinder::Describe(Description<BoneTransformBinder>& type) {
  type.Offers<&BoneTransformBinder::model, &BoneTransformBinder::humanBoneMaps, &BoneTransformBinder::genericBoneMaps,
              &BoneTransformBinder::onUpdated, &BoneTransformBinder::UpdateBoneTransform>();
}
void Scene_Object::Describe(Description<Scene_Object>& type) { type.Offers<&Scene_Object::object_effect>(); }
void AnimatorParameterInfo::Describe(Description<AnimatorParameterInfo>& type) {
  type.Offers<&AnimatorParameterInfo::type, &AnimatorParameterInfo::hashName>();
}
void AnimatorParameter::Describe(Description<AnimatorParameter>& type) {
  type.Offers<&AnimatorParameter::parameterInfos>();
}
void ResumeAnimator::Describe(Description<ResumeAnimator>& type) {
  type.Needs<Animator>().Offers<&ResumeAnimator::parameter>();
}
static const Registered<AutoDestory, M_Rotation, RotatingLight, BoneTransformBinder, Scene_Object,
                        AnimatorParameterInfo, AnimatorParameter, ResumeAnimator>
    registered;

}  // namespace vorlix
