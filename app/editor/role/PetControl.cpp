#include "app/editor/role/PetControl.h"

#include "app/avatar/figure/AvaterPort.h"
#include "app/avatar/figure/DressedFigure.h"
#include "app/avatar/files/ByteBuffers.h"
#include "app/avatar/files/GameTools.h"
#include "app/avatar/files/ccMath.h"
#include "app/editor/tables/glo_Main.h"
#include "engine/base/Log.h"

namespace vorlix {

PetActionController::PetActionController(Object& pet) : BaseActionController(pet) { _Animator = pet.Get<Animator>(); }

void PetActionController::f_SetPlayerAnimClip(const std::string& state) {
  if (!state.empty()) GameTools::f_PlayAnimator(_Animator.Get(), state, 0.001f, false);
}

// ---- The pet

void PetControl::f_Init(std::unique_ptr<PetActionController> controller, AvatarClassDT* thing) {
  _BaseActionController = std::move(controller);
  _BaseAI = std::make_unique<PetAIControll>();
  _AvatarClassDT = thing;
  f_ChangeMaterial();
  InitAI();
  _bInitOK = true;
}

void PetControl::InitAI() {
  RegNewAIState(std::make_shared<PetIdle_AIState>(*this));
  RegNewAIState(std::make_shared<FollowPlayer_AIState>(*this));
}

void PetControl::f_SetTarget(Object* target) {
  _Target = target;
  if (!target) return;
  GetObject().SetWorldPosition(target->GetWorldPosition());
  f_ChangeAIState(AI_EM::EM_AIState::Follow, _Target);
}
void PetControl::f_StartFollow() {
  if (_bInitOK && _Target) f_ChangeAIState(AI_EM::EM_AIState::Follow, _Target);
}
void PetControl::f_StopFollow() {
  if (_bInitOK && _Target) f_ChangeAIState(AI_EM::EM_AIState::Idle);
}

void PetControl::f_SetPetAnimClip(const std::string& state) {
  if (auto* controller = static_cast<PetActionController*>(_BaseActionController.get()))
    controller->f_SetPlayerAnimClip(state);
}

Bytes PetControl::f_GetAvaterBuf() const {
  CreateSocketBuf id;
  id.f_Add(f_GetAvaterID());
  return id.f_GetBuf();
}

void PetControl::f_ChangeMaterial() {
  if (!_AvatarClassDT) return;
  auto* variant = _AvatarClassDT->f_GetCurDT();
  if (!variant) return Log::Info("未找到素材資料");
  Object* model = GameTools::f_GetGameObject(&GetObject(), "oModel");
  Object* mesh = model ? GameTools::f_GetGameObject(model, "Mesh") : nullptr;
  if (!mesh) return Log::Info("寵物結構有誤，找不到Mesh");
  auto* renderer = mesh->GetBelow<PartRenderer>(true);
  if (!renderer) return Log::Info("寵物結構有誤，找不到Render");
  f_ChangeMaterial(*renderer, *variant);
}

void PetControl::f_ChangeMaterial(PartRenderer& renderer, const AvaterPartDT& variant) {
  const auto paint = RowPaint::Of(variant);
  if (!paint) return;
  const auto report = [&](const char* what) { Log::Info("{}{}_{}", what, variant.iId, variant.szName); };
  if (paint->materials.empty()) {
    report("沒有材質球資料：");
  } else {
    const auto source = ResourceManager::f_LoadResourceMaterial(std::string(paint->materials));
    const auto own = source ? source->Copy() : std::make_shared<Material>();
    own->SetFloat("_ColorMidValueOffset", ccMath::atof(paint->offset));
    own->SetFloat("_Brightness", ccMath::atof(paint->brightness));
    renderer.SetMaterial(own);
  }
  if (paint->texture.empty()) {
    report("沒有材質貼圖資料：");
  } else if (auto* own = renderer.GetMaterial()) {
    const auto picture = ResourceManager::f_LoadResourceTexture(std::string(paint->texture));
    own->SetTexture("_MainTex", picture), own->SetTexture("_ColorMask", picture);
  }
  f_ChangeColor(renderer, paint->hue);
}

void PetControl::f_ChangeColor(PartRenderer& renderer, std::string_view hue) {
  auto* material = renderer.GetMaterial();
  if (!material) return;
  if (hue.empty())
    material->SetColour("_Color", {});
  else if (auto colour = ParseHue(hue))
    SetHue(*material, *colour);
  if (auto* figure = GetObject().GetBelow<DressedFigure>(true)) figure->Renew();
}

// ---- How it keeps to its owner

void FollowPlayer_AIState::f_Enter(const ccData& data) {
  AI_BaseState::f_Enter(data);
  const auto& pet = static_cast<const PetControl&>(_BaseRoleControl);
  _Target = pet.m_Target(), _fFollowUpdateDistance = pet.m_fFollowUpdateDistance();
}

void FollowPlayer_AIState::f_Execute() {
  if (!_Target) return;
  Object& pet = _BaseRoleControl.GetObject();
  if (pet.layer != _Target->layer) pet.SetLayerOfAll(_Target->layer);  // seen by whoever sees its owner
  const Vec3 place = _Target->GetWorldPosition();
  if (glm::distance(place, pet.GetWorldPosition()) > _fFollowUpdateDistance) pet.SetWorldPosition(place);
  const Quat turn = _Target->GetWorldRotation();
  if (glm::distance(ToEuler(turn), ToEuler(pet.GetWorldRotation())) > _fFollowUpdateDistance)
    pet.SetWorldRotation(turn);
}

void FollowPlayer_AIState::f_Exit(const ccData&) { _BaseRoleControl.GetObject().SetParent(nullptr); }

// ---- Making one

PetControl* RoleTools::f_CreateRoleControll(int id, Object* model) {
  if (id < 0 || !model) return Log::Error("創建物件失敗，參數有誤：{}", id), nullptr;
  auto* tables = SC_Pool::Ins();
  auto* thing = tables ? tables->m_AvatarClassSC.f_GetSC(id) : nullptr;
  return thing && thing->iRolePart == int(GameEM::EM_RolePart::pet) ? f_CreateRoleControll(thing, model) : nullptr;
}

PetControl* RoleTools::f_CreateRoleControll(AvatarClassDT* thing, Object* model) {
  if (!thing) return Log::Error("創建物件失敗，產品資料為空"), nullptr;
  if (!model) return Log::Error("創建物件失敗，參數有誤：{}_{}", thing->iId, thing->szName), nullptr;
  auto& pet = model->GetOrAdd<PetControl>();
  pet.f_Init(std::make_unique<PetActionController>(*model), thing);
  model->SetName(thing->szName);
  return &pet;
}

void PetControl::Describe(Description<PetControl>& type) {
  type.Offers<&PetControl::f_StartFollow, &PetControl::f_StopFollow>();
}
static const Registered<PetControl> registered;

}  // namespace vorlix
