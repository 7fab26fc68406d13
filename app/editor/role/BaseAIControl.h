// What a role does by itself: one state at a time, and entering one moves the role.
#pragma once
#include "app/editor/framework/ccMachine.h"

namespace vorlix {

class BaseRoleControllV2;

struct AI_EM {
  enum class EM_AIState : int32_t { None, Idle = 100, Follow, FollowFade, Walk, Die };
};

inline std::vector<EnumName> NamesOf(AI_EM::EM_AIState) {
  return {{"None", 0}, {"Idle", 100}, {"Follow", 101}, {"FollowFade", 102}, {"Walk", 103}, {"Die", 104}};
}

class AI_BaseState : public ccMachineStateBase<> {
 public:
  AI_BaseState(AI_EM::EM_AIState id, BaseRoleControllV2& role) : ccMachineStateBase(int(id)), _BaseRoleControl(role) {}
  void f_Enter(const ccData&) override;
  AI_EM::EM_AIState f_GetAIAction() const { return AI_EM::EM_AIState(iId); }
  void ChangeFace(Vec3 /*place*/) {}  // roles turn as they walk

 protected:
  BaseRoleControllV2& _BaseRoleControl;  // it owns the state
};

class BaseAIControl {
 public:
  virtual ~BaseAIControl() = default;
  /// The first one is where the role rests, and is on without having been entered.
  void f_RegNewAIState(std::shared_ptr<AI_BaseState> state);
  /// An unknown one changes nothing and is logged as an error.
  void f_ChangeAIState(AI_EM::EM_AIState id, const ccData& data = {});
  AI_EM::EM_AIState f_GetRoleCurState() const;
  std::shared_ptr<AI_BaseState> f_GetRoleState(AI_EM::EM_AIState id) const;
  void f_Update();  // each frame
  void UpdateLog() const { f_GetRoleCurState(); }

 private:
  std::unique_ptr<ccMachineManager<>> _AIMachineManger;
};

/// Where a role's own ways of going on would begin. None has any.
class BaseAIControllV2 {
 public:
  explicit BaseAIControllV2(BaseRoleControllV2& role) : _RoleControl(role) {}
  virtual ~BaseAIControllV2() = default;
  virtual void InitDefaultAI() {}
  virtual void f_Update() {}

 protected:
  BaseRoleControllV2& _RoleControl;
};

}  // namespace vorlix
