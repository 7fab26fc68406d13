// What all figures of the avatar editor have in common: what they do, how they move, and how much room they take.
#pragma once
#include "app/avatar/files/DesignTables.h"
#include "app/editor/role/BaseActionController.h"

namespace vorlix {

/// A role as its table row has it, and what has changed since.
class BaseRoleProtecy {
 public:
  float m_viewZoom = 1;

  BaseRoleProtecy(int id, CharacterDT row) : _CharacterDT(std::move(row)), _iId(id) {}
  int m_iId() const { return _iId; }
  void f_ChangeHomePos(Vec3 place) { _v3HomePos = place; }
  void f_SetHomePos(Vec3 place) { _v3HomePos = place; }
  Vec3 f_GetHomePos() const { return _v3HomePos; }
  const CharacterDT& f_GetCharacterDT() const { return _CharacterDT; }
  int f_GetHaveLife() const { return _iLife; }
  void f_LostLife(int lost) { _iLife = std::max(_iLife - lost, 0); }
  bool f_IsInv() const { return _bIsInvincible; }
  void f_SetInv(bool isInvincible) { _bIsInvincible = isInvincible; }
  float f_BodySize() const { return _fBodySize > 0 ? _fBodySize : _CharacterDT.fBodySize; }
  void f_ChangeBodySize(float size) { _fBodySize = size; }
  float f_GetRunSpeed() const { return _CharacterDT.fRunSpeed; }
  bool f_CheckIsNoFind() const { return _CharacterDT.iNoFind == 1; }
  const std::string& f_GetAI() const { return _CharacterDT.szAI; }
  const std::string& f_GetReadme() const { return _CharacterDT.strReadme; }
  float f_GetHeight() const { return _CharacterDT.fHeight; }

 private:
  Vec3 _v3HomePos{0};
  CharacterDT _CharacterDT;
  int _iLife = 1, _iId;
  bool _bIsInvincible = false;
  float _fBodySize = 0;
};

/// On what is to be pushed about by others. Nothing pushes yet.
class Rigidbody : public Component {
 public:
  static void Describe(Description<Rigidbody>&) {}
};

class BaseRoleControllV2 : public Component {
 public:
  /// The room that a role takes. Nothing collides: whoever wants to know asks for it.
  struct Collider {
    float radius = 0;
    bool enabled = true;
  };
  struct RoleEnterColliderDT {
    ccCallback m_ccCallback;
    float m_fRang = 0;
  };

  virtual void f_Excute() { AutoSave(); }  // each frame, behind all else
  virtual void f_Init(int id, std::unique_ptr<BaseActionController> controller, CharacterDT row);
  virtual void InitModel();
  virtual void InitAI() {}
  virtual void f_ChangeAIState(AI_EM::EM_AIState id, const ccData& data = {});
  virtual void f_StopWalk() {}
  virtual Vec3 f_GetPosttion() const { return GetObject().GetWorldPosition(); }
  virtual void f_SetPosttion(Vec3 position, Vec3 angles);
  virtual void f_SetPosttion(Vec3 position) { GetObject().SetWorldPosition(position); }
  virtual Object& f_GetTransform() const { return GetObject(); }
  virtual Quat f_GetRotation() const { return GetObject().GetWorldRotation(); }
  virtual void f_SetRotation(Quat rotation) { GetObject().SetWorldRotation(rotation); }
  virtual Vec3 f_GetForward() const { return GetObject().GetForward(); }
  virtual void AutoSave() {}

  void RegNewAIState(std::shared_ptr<AI_BaseState> state) { _BaseAI->f_RegNewAIState(std::move(state)); }
  /// None, and an error in the log, for a role that does nothing by itself.
  AI_EM::EM_AIState f_GetCurAIState() const;
  void f_PlayAction(AI_EM::EM_AIState state);
  void OnLockPlayerControll(const ccData& isLocked);
  void f_Destory();
  void f_Show(bool isShown) { SetActive(isShown); }
  void f_LookAt(const Object& other);
  int m_iId() const { return _BaseRoleProtecy ? _BaseRoleProtecy->m_iId() : 0; }
  BaseRoleProtecy* GetProtecy() const { return _BaseRoleProtecy.get(); }
  Rigidbody* f_GetRigidbody() const { return _Rigidbody.Get(); }  // null for most
  // As its table row has it.
  bool f_CheckIsNoFind() const { return _BaseRoleProtecy && _BaseRoleProtecy->f_CheckIsNoFind(); }
  std::string f_GetAI() const { return _BaseRoleProtecy ? _BaseRoleProtecy->f_GetAI() : ""; }
  float f_GetHeight() const { return _BaseRoleProtecy ? _BaseRoleProtecy->f_GetHeight() : 0; }

  // ---- Its room, and who enters it
  void f_ChangeBodySize(float size);
  const Collider* f_GetBodyCollider() const { return _Colliders.empty() ? nullptr : &_Colliders.front(); }
  void f_SetBodyCollider(bool isOn);
  /// Once for each callback; the newest range counts for all.
  void f_RegRoleEnterCollider(float range, ccCallback callback);
  void f_UnRegRoleEnterCollider(const ccCallback& callback);
  const RoleEnterColliderDT* GetCallBack(const ccCallback& callback) const;
  void f_RoleEnter(BaseRoleControllV2& other);

  void OnFrame() override;
  static void Describe(Description<BaseRoleControllV2>&) {}

 protected:
  std::unique_ptr<BaseAIControl> _BaseAI;
  std::unique_ptr<BaseActionController> _BaseActionController;
  std::unique_ptr<BaseRoleProtecy> _BaseRoleProtecy;
  bool _bInitOK = false, _bLockAI = false;

 private:
  std::vector<Collider> _Colliders;
  Ref<Rigidbody> _Rigidbody;
  std::vector<RoleEnterColliderDT> _aCallBack_RoleEnter;
};

/// Hears what the states of a role's model tell about a fight.
class RoleModelCallbackEvent : public Component {
 public:
  void f_RegCallbackEvent(ccCallback attacking, ccCallback complete, ccCallback throwStart, ccCallback throwEnd);
  void OnRecvAnimatorEvent(const std::string&) { _CallBack_RecvAnimatorEvent({}); }
  void setBeAttack(int value);
  void SetRootMotion(int value);  // 1: on, 0: off

  void OnStarted() override { _BaseRoleControl = Get<BaseRoleControllV2>(); }
  static void Describe(Description<RoleModelCallbackEvent>& type);

 private:
  Ref<BaseRoleControllV2> _BaseRoleControl;
  ccCallback _CallBack_Grab, _CallBack_Attacking, _CallBack_AttackComplete, _CallBack_RecvAnimatorEvent,
      _CallBack_ThrowStart, _CallBack_ThrowEnd;
};

}  // namespace vorlix
