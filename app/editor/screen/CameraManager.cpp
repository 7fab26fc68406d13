#include "app/editor/screen/CameraManager.h"

#include "app/avatar/files/GameTools.h"
#include "app/editor/screen/ccButton.h"
#include "engine/base/Log.h"
#include "engine/reflect/Names.h"
#include "engine/stage/Animator.h"

namespace vorlix {

// ---- The camera

void EditorCamera::SetTarget(Object& target, const Object* tParameter) {
  SR_MobileCamera::SetTarget(target, tParameter);
  m_settings = tParameter;
  m_all = m_wanted.distance;
  m_aside = Vec3(0);
}

/// It begins where it's asked to be.
void EditorCamera::OnStarted() {
  SR_MobileCamera::OnStarted();
  if (auto* target = GetTarget()) SetTarget(*target, m_settings.Get()), m_shown = m_wanted;
}

/// From the middle of the picture to a spot in it.
Vec3 EditorCamera::ToSpot(Vec2 spot) const {
  const float reach = m_shown.distance * std::tan(glm::radians(Get<Camera>()->FieldOfView / 2));
  return GetObject().GetRotation() * Vec3(spot * reach, 0);
}

void EditorCamera::Zoom(float amount, Vec2 spot) {
  const float before = m_wanted.distance;
  SetDistance(std::min(before * std::exp(-amount), m_all));
  const float share = 1 - m_wanted.distance / before;
  m_aside = share > 0 ? m_aside + ToSpot(spot) * share : SeesAll() ? Vec3(0) : m_aside * (1 + share);
}

void EditorCamera::LookClosely(Vec2 spot) {
  m_aside += ToSpot(spot);
  SetDistance(closeDistance);
}

void EditorCamera::ShowAll() {
  m_aside = Vec3(0);
  SetDistance(m_all);
}

void EditorCamera::Steer() {
  SR_MobileCamera::Steer();
  m_wanted.aim += m_aside;
}

// ---- What it looks at

void CameraManager::f_InitCamera(Object* tCamera) {
  if (!tCamera) return Log::Error("攝影機為空！");
  tCamera->SetActive(false);
  _SRCamera = tCamera->Get<EditorCamera>();
  if (_SRCamera)
    _SRCamera->SetEnabled(true);
  else
    Log::Error("攝影機Mobile組件為空，請在攝影機裝上SR_MobileCamera！");
  if (auto* forMouse = tCamera->Get<SR_Camera>()) forMouse->SetEnabled(false);
  tCamera->SetActive(true);
}

/// Of a body it's the part where it's seen: the skeleton itself rests.
Object* CameraManager::Find(const std::string& name) const {
  auto* animator = _tMainPos ? _tMainPos->GetBelow<Animator>() : nullptr;
  if (animator)
    for (auto& bone : EnumNames<HumanBone>())
      if (bone.name == name) return animator->GetBone(HumanBone(bone.value));
  return GameTools::f_GetTransform(_tMainPos.Get(), name);
}

void CameraManager::f_SetTarget(const std::string& strTarget, const Object* tParameter) {
  if (strTarget.empty()) return Log::Info("攝影機目標為空");
  f_SetTarget(Find(strTarget), tParameter);
}

void CameraManager::f_SetTarget(Object* tTarget, const Object* tParameter) {
  GameUITools::f_SetSRCamera(_SRCamera.Get(), tTarget, tParameter ? tParameter : tTarget);
  _CurTarget = tTarget;
}

void EditorCamera::Describe(Description<EditorCamera>& type) {
  type.Base<SR_MobileCamera>().Offers<&EditorCamera::closeDistance, &EditorCamera::SeesAll>();
}
static const Registered<EditorCamera> registered;

}  // namespace vorlix
