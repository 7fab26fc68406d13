#include "app/editor/role/BaseRoleControllV2.h"

#include "engine/base/Log.h"

namespace vorlix {

// ---- What it does by itself

void AI_BaseState::f_Enter(const ccData&) { _BaseRoleControl.f_PlayAction(f_GetAIAction()); }

void BaseAIControl::f_RegNewAIState(std::shared_ptr<AI_BaseState> state) {
  if (_AIMachineManger)
    _AIMachineManger->f_RegState(std::move(state));
  else
    _AIMachineManger = std::make_unique<ccMachineManager<>>(std::move(state), false);
}

std::shared_ptr<AI_BaseState> BaseAIControl::f_GetRoleState(AI_EM::EM_AIState id) const {
  return _AIMachineManger ? std::static_pointer_cast<AI_BaseState>(_AIMachineManger->f_GetStaticBase(int(id)))
                          : nullptr;
}

void BaseAIControl::f_ChangeAIState(AI_EM::EM_AIState id, const ccData& data) {
  if (auto state = f_GetRoleState(id)) return _AIMachineManger->f_ChangeState(state, data);
  Log::Error("无此状态机 {}", NameOf(id));
}

AI_EM::EM_AIState BaseAIControl::f_GetRoleCurState() const {
  return AI_EM::EM_AIState(_AIMachineManger ? _AIMachineManger->f_GetCurMachineState()->iId : 0);
}

void BaseAIControl::f_Update() {
  if (_AIMachineManger) _AIMachineManger->f_Update();
}

// ---- The role

void BaseRoleControllV2::f_Init(int id, std::unique_ptr<BaseActionController> controller, CharacterDT row) {
  GetObject().SetName(fmt::format("{}_{}", id, row.szName));
  _BaseRoleProtecy = std::make_unique<BaseRoleProtecy>(id, std::move(row));
  _BaseAI = std::make_unique<BaseAIControl>();
  _BaseActionController = std::move(controller);
  InitAI(), InitModel();
  _bInitOK = true;
}

void BaseRoleControllV2::InitModel() {
  _Rigidbody = Get<Rigidbody>();
  f_ChangeBodySize(_BaseRoleProtecy->f_BodySize());
}

void BaseRoleControllV2::OnFrame() {
  if (!_bInitOK) return;
  if (!_bLockAI && _BaseAI) _BaseAI->f_Update();
  if (_BaseActionController) _BaseActionController->f_Update();
  f_Excute();
}

void BaseRoleControllV2::f_ChangeAIState(AI_EM::EM_AIState id, const ccData& data) {
  if (_BaseAI) _BaseAI->f_ChangeAIState(id, data);
}

AI_EM::EM_AIState BaseRoleControllV2::f_GetCurAIState() const {
  if (_BaseAI) return _BaseAI->f_GetRoleCurState();
  Log::Error("BaseAI 错误{}", m_iId());
  return AI_EM::EM_AIState::None;
}

void BaseRoleControllV2::f_PlayAction(AI_EM::EM_AIState state) {
  if (!_BaseActionController) return;
  const bool wasWalking = _BaseActionController->f_GetCurAIStatic() == AI_EM::EM_AIState::Walk;
  _BaseActionController->f_PlayAction(state);
  if (wasWalking && state != AI_EM::EM_AIState::Walk) f_StopWalk();
}

void BaseRoleControllV2::OnLockPlayerControll(const ccData& isLocked) {
  if (auto* locked = isLocked.As<bool>()) _bLockAI = *locked;
}

void BaseRoleControllV2::f_Destory() {
  _bInitOK = false;  // its parts may be at work just now: they go with it
  GetObject().Destroy();
}

void BaseRoleControllV2::f_SetPosttion(Vec3 position, Vec3 angles) {
  GetObject().SetWorldPosition(position), GetObject().SetWorldRotation(FromEuler(angles));
}
void BaseRoleControllV2::f_LookAt(const Object& other) {
  const Vec3 way = other.GetWorldPosition() - GetObject().GetWorldPosition();
  if (glm::length(way) > 0) GetObject().SetWorldRotation(LookRotation(way));
}

// ---- Its room

void BaseRoleControllV2::f_ChangeBodySize(float size) {
  if (_BaseRoleProtecy) _BaseRoleProtecy->f_ChangeBodySize(size);
  if (_Colliders.empty()) _Colliders.emplace_back();
  _Colliders.front().radius = size;
}

void BaseRoleControllV2::f_SetBodyCollider(bool isOn) {
  for (auto& collider : _Colliders) collider.enabled = isOn;
}

const BaseRoleControllV2::RoleEnterColliderDT* BaseRoleControllV2::GetCallBack(const ccCallback& callback) const {
  auto found = std::ranges::find(_aCallBack_RoleEnter, callback, &RoleEnterColliderDT::m_ccCallback);
  return found == _aCallBack_RoleEnter.end() ? nullptr : &*found;
}

void BaseRoleControllV2::f_RegRoleEnterCollider(float range, ccCallback callback) {
  if (!GetCallBack(callback)) _aCallBack_RoleEnter.push_back({std::move(callback), range});
  if (!_Colliders.empty()) _Colliders.front().radius = range;
}

void BaseRoleControllV2::f_UnRegRoleEnterCollider(const ccCallback& callback) {
  std::erase_if(_aCallBack_RoleEnter, [&](auto& one) { return one.m_ccCallback == callback; });
}

void BaseRoleControllV2::f_RoleEnter(BaseRoleControllV2& other) {
  const ccData who = Ref<BaseRoleControllV2>(other);
  for (auto& one : std::vector(_aCallBack_RoleEnter)) one.m_ccCallback(who);
}

// ---- What its model tells

void RoleModelCallbackEvent::f_RegCallbackEvent(ccCallback attacking, ccCallback complete, ccCallback throwStart,
                                                ccCallback throwEnd) {
  _CallBack_Attacking = std::move(attacking), _CallBack_AttackComplete = std::move(complete);
  _CallBack_ThrowStart = std::move(throwStart), _CallBack_ThrowEnd = std::move(throwEnd);
}

void RoleModelCallbackEvent::setBeAttack(int value) {
  if (auto* animator = Get<Animator>()) animator->SetInteger("BeAttack", value);
}

void RoleModelCallbackEvent::SetRootMotion(int value) {
  if (auto* animator = Get<Animator>(); animator && (value == 0 || value == 1)) animator->SetRootMotion(value == 1);
}

void RoleModelCallbackEvent::Describe(Description<RoleModelCallbackEvent>& type) {
  using T = RoleModelCallbackEvent;
  type.Offers<&T::OnRecvAnimatorEvent, &T::setBeAttack, &T::SetRootMotion>();
}
static const Registered<Rigidbody, RoleModelCallbackEvent> registered;

}  // namespace vorlix
