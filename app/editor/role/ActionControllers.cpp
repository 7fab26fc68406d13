#include "app/avatar/files/GameTools.h"
#include "app/avatar/files/ccTimeEvent.h"
#include "app/editor/role/DressRoleActionControllerV3.h"
#include "engine/base/Log.h"

namespace vorlix {

// ---- What all have

BaseActionController::BaseActionController(Object& role) : _BaseRoleControllV2(role) {
  if (auto* model = GameTools::f_GetGameObject(&role, "oModel")) _Animator = model->Get<Animator>();
}

void BaseActionController::RegAttackEndEvent(ccCallback callback) {
  if (!_Animator) Log::Error("Animator控制器未找到");
  _aCallBack_AttackEnd.f_Add(std::move(callback));
}

void BaseActionController::OnAnimator(std::string_view state) {
  if (state != "Attack" && state != "Die") return;
  while (_aCallBack_AttackEnd.Count() > 0) {
    const ccCallback callback = _aCallBack_AttackEnd[0];
    _aCallBack_AttackEnd.f_RemoveAt(0);
    callback({});
  }
}

bool BaseActionController::OnAnimComplete(ccCallback callback) {
  if (!GameTools::HasEnded(_Animator.Get(), _fNormalizedTime)) return false;
  ccTimeEvent::GetInstance().f_RegEvent(0, false, {}, std::move(callback), false);
  return true;
}

void BaseActionController::f_ChangeAnimator(const Animator* other) {
  if (_Animator && other) _Animator->TakeStates(*other);
}

// ---- The figure that's dressed

DressRoleActionControllerV3::DressRoleActionControllerV3(Object& role) : BaseActionController(role) {
  Log::Info("角色動作器初始化：{}", role.GetName());
  _Animator = role.Get<Animator>();
  f_AddAnimEvent();
}

void DressRoleActionControllerV3::f_AddAnimEvent() {
  if (_Animator) _Animator->GetObject().GetOrAdd<StateEvents>();
}
void DressRoleActionControllerV3::f_RmoveAnimEvent() {
  if (auto* events = _Animator ? _Animator->Get<StateEvents>() : nullptr) events->Destroy();
}

void DressRoleActionControllerV3::f_SetPlayerAnimClip(const std::string& state, bool isAnew, int layer) {
  if (state.empty() || !_Animator) return;
  _Animator->SetSpeed(1);
  _strLoopClip.clear(), _bLoopStop = false;
  _strCurAnimName.at(size_t(layer)) = state;
  GameTools::f_PlayAnimator(_Animator.Get(), state, 0.001f, isAnew, layer);
}

void DressRoleActionControllerV3::f_SetPlayerAnimValue(float value, const std::string& name) {
  if (_Animator) _Animator->SetFloat(name, value);
}

void DressRoleActionControllerV3::f_SetAnimPause(bool isHeld) {
  _bPause = isHeld;
  if (_bLoopStop && !isHeld) return f_ResetAnimPlay();
  if (_Animator) _Animator->SetSpeed(isHeld ? 0 : 1);
  f_SetAnimEventPause(isHeld);
}

void DressRoleActionControllerV3::f_SetAnimEventPause(bool isHeld) {
  auto& timer = ccTimeEvent::GetInstance();
  for (int team : {FootTeam, HandTeam, BikeTeam})
    isHeld ? timer.f_RegPauseForTeam(team) : timer.f_RegResumeForTeam(team);
}

void DressRoleActionControllerV3::f_ResetAnimPlay() {
  for (int layer : {Rider, Bicycle}) f_SetPlayerAnimClip(std::string(_strCurAnimName[size_t(layer)]), true, layer);
}

void DressRoleActionControllerV3::f_SetAnimLoop(bool isLooping) {
  _bLoop = isLooping;
  f_SetAnimPause(_bPause);
  _bLoopStop = false;
  if (isLooping) f_ResetAnimPlay();
  if (_bPause) f_SetAnimPause(true);  // playing has let it go
}

void DressRoleActionControllerV3::f_StopAnim(const std::string& state) {
  if (_bLoop || !_Animator) return;
  _strLoopClip.insert(state);
  if (_strLoopClip.size() < _strCurAnimName.size()) return;
  _Animator->SetSpeed(0);
  _bLoopStop = true;
  for (int team : {FootTeam, HandTeam, BikeTeam}) ccTimeEvent::GetInstance().f_UnRegEventForTeam(team);
  _strLoopClip.clear();
}

}  // namespace vorlix
