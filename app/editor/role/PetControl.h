// A pet: an animal of its own that keeps to a place on or beside its owner.
#pragma once
#include "app/avatar/figure/Parts.h"
#include "app/editor/role/BaseRoleControllV2.h"

namespace vorlix {

class PetActionController : public BaseActionController {
 public:
  explicit PetActionController(Object& pet);
  void f_SetPlayerAnimClip(const std::string& state);
};

class PetAIControll : public BaseAIControl {};

class PetControl : public BaseRoleControllV2 {
 public:
  using BaseRoleControllV2::f_Init;
  void f_Init(std::unique_ptr<PetActionController> controller, AvatarClassDT* thing);
  void InitAI() override;

  /// Goes there and stays with it.
  void f_SetTarget(Object* target);
  void f_StartFollow();
  void f_StopFollow();
  Object* m_Target() const { return _Target.Get(); }
  float m_fFollowUpdateDistance() const { return _fFollowUpdateDistance; }

  void f_SetPetAnimClip(const std::string& state);
  Bytes f_GetAvaterBuf() const;  // its id, in 4 bytes
  int f_GetAvaterID() const { return _AvatarClassDT ? _AvatarClassDT->iId : 0; }

  void f_ChangeMaterial();
  void f_ChangeMaterial(PartRenderer& renderer, const AvaterPartDT& variant);
  /// "255-128-0"; an empty text for as it was drawn.
  void f_ChangeColor(PartRenderer& renderer, std::string_view hue);
  static void Describe(Description<PetControl>& type);

 private:
  AvatarClassDT* _AvatarClassDT = nullptr;  // of the tables
  Ref<Object> _Target;
  float _fFollowUpdateDistance = 0.001f;  // metres, and degrees
};

class PetIdle_AIState : public AI_BaseState {
 public:
  explicit PetIdle_AIState(PetControl& pet) : AI_BaseState(AI_EM::EM_AIState::Idle, pet) {}
};

class FollowPlayer_AIState : public AI_BaseState {
 public:
  explicit FollowPlayer_AIState(PetControl& pet) : AI_BaseState(AI_EM::EM_AIState::Follow, pet) {}
  void f_Enter(const ccData&) override;
  void f_Execute() override;
  void f_Exit(const ccData&) override;

 private:
  Ref<Object> _Target;
  float _fFollowUpdateDistance = 0;
};

struct RoleTools {
  // Null when it's no pet, and null with an error in the log when there's no model or no such thing.
  static PetControl* f_CreateRoleControll(int id, Object* model);
  static PetControl* f_CreateRoleControll(AvatarClassDT* thing, Object* model);
};

}  // namespace vorlix
