// Turns what a role does into movement, and tells when a state of its animator has been seen through.
#pragma once
#include "app/avatar/files/ccLists.h"
#include "app/editor/role/BaseAIControl.h"
#include "engine/stage/Animator.h"

namespace vorlix {

class BaseActionController {
 public:
  /// Moves the animator of the role's "oModel".
  explicit BaseActionController(Object& role);
  virtual ~BaseActionController() = default;

  virtual void InitRole(Object&) {}
  virtual void f_PlayAction(AI_EM::EM_AIState state) { m_CurAIStatic = state; }
  virtual void f_PlayAnim(const ccData&, const ccCallback&) {}
  virtual void f_StopAttack() {}
  virtual void f_ApplyRootMotion(bool isOn) { _Animator ? _Animator->SetRootMotion(isOn) : void(); }
  virtual void f_Update() {}  // each frame
  AI_EM::EM_AIState f_GetCurAIStatic() const { return m_CurAIStatic; }

  /// Called once, at the end of an attack or of the role.
  void RegAttackEndEvent(ccCallback callback);
  /// "Attack" and "Die" call those who wait for it, in their order.
  void OnAnimator(std::string_view state);
  /// Asked once a frame: true, and the callback with the timer's next pass, once for each time that the state of the
  /// first layer was seen through.
  bool OnAnimComplete(ccCallback callback);
  /// Takes over another animator's states.
  void f_ChangeAnimator(const Animator* other);
  Animator* GetAnimator() const { return _Animator.Get(); }

 protected:
  Ref<Animator> _Animator;
  Ref<Object> _BaseRoleControllV2;

 private:
  AI_EM::EM_AIState m_CurAIStatic = AI_EM::EM_AIState::None;
  ccList<ccCallback> _aCallBack_AttackEnd;
  float _fNormalizedTime = 0;
};

}  // namespace vorlix
