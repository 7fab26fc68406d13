#include "app/editor/role/DressRoleControlV3.h"

#include "app/avatar/AvatarAssets.h"
#include "app/avatar/figure/DressedFigure.h"
#include "app/editor/tables/AvatarFiles.h"
#include "app/editor/tables/glo_Main.h"
#include "engine/base/Log.h"

namespace vorlix {

using enum GameEM::EM_RolePart;

static AvatarClassDT* FindThing(int id) {
  auto* tables = id > 0 ? SC_Pool::Ins() : nullptr;
  return tables ? tables->m_AvatarClassSC.f_GetSC(id) : nullptr;
}

// ---- The beginning

void DressRoleControlV3::f_Init() {
  Log::Info("角色初始化：{}", GetName());
  _vOriginRole = GetObject().GetWorldPosition();
  _RoleAvater.f_Init(GetObject());
  _BicycleAvater.f_Init(GetObject());
  _AccessoriesAvater.f_Init(GetObject());
  _DeformerManager = std::make_unique<DeformerManager>(GetObject());
  _bInitOK = true;
}

void DressRoleControlV3::f_InitUserData(int gender, int race, bool isAnew) {
  _iGender = gender, _iRace = race;
  if (!_bInitOK) return Log::Info("{} isn't ready to be dressed", GetName());
  _DeformerManager->f_InitBoneDeformer(AvatarFiles::NeutralMeasure(gender));
  f_ResetRole(isAnew);
}

void DressRoleControlV3::f_ResetRole(bool isAnew) {
  f_LoadAvatarRace(AvatarFiles::f_CreateRaceBuf(_iGender, _iRace));
  f_ResetAvatar(isAnew);
}

void DressRoleControlV3::f_ResetAvatar(bool isAnew) {
  _BicycleAvater.SetRoleInfo(_iGender, GetSize(), _iRace);
  Bytes dress = isAnew ? AvatarFiles::FindAvatarBuf(_iGender, _iRace) : f_CreateAvatarBuf();
  f_LoadAvatarBuf(dress.empty() ? AvatarFiles::f_DefaultAvatarBuf() : dress, true);
  f_InitPos(_vOriginRole);
}

void DressRoleControlV3::f_InitPos(Vec3 position) {
  GetObject().SetWorldPosition(position);
  _vOriginRole = position;
  if (_BicycleAvater.f_GetInit()) _BicycleAvater.f_InitBikePos();
}
void DressRoleControlV3::f_InitPos(Vec3 position, Quat rotation) {
  f_InitPos(position);
  GetObject().SetWorldRotation(rotation);
}

void DressRoleControlV3::f_DressState(bool isEnd) { isEnd ? void(EndDress()) : OnPlayerDressStart.Raise(); }
Step DressRoleControlV3::EndDress() {
  co_await Seconds(0.5);
  OnPlayerDressEnd.Raise();
}

// ---- The body

void DressRoleControlV3::f_Deformer(const std::string& slider, float value) {
  _DeformerManager->f_Deformer(slider, value);
  _DeformerManager->SetBoneValue(slider, value);
  _RoleAvater.f_BoneDeformer(_DeformerManager->GetBoneList(slider), value);
  if (auto* figure = Get<DressedFigure>()) figure->Renew();
}

int DressRoleControlV3::GetSize() const { return PlayerDataTools::f_GetBodyHight(f_GetDeformerValue("BodyHeight")); }

float DressRoleControlV3::f_GetModleHeight() const {
  auto *crown = GetObject().FindByName("TopPos"), *sole = GetObject().FindByName("DownPos");
  return crown && sole ? (crown->GetWorldPosition().y - sole->GetWorldPosition().y) * 100 : -99;
}

// ---- Clothes and bicycle

void DressRoleControlV3::f_LoadAvater(int id, int slot) {
  auto* thing = FindThing(id);
  if (!thing || !FitsMe(*thing)) return f_TakeOff(slot);
  f_ChangeAvater(thing);
}

void DressRoleControlV3::f_ChangeAvater(AvatarClassDT* thing) {
  if (!thing) return Log::Error("換裝失敗，時裝資料為空");
  f_DressState(false);
  std::set<int> worn;
  if (thing->iType == int(GameEM::EM_DressType::Avatar)) f_ChangeAvaterClass(*thing, worn);
  if (thing->iType == int(GameEM::EM_DressType::Color)) f_ChangeMaterial(*thing);
  f_DressState(true);
}

/// With all that belongs to it, each thing once: two may name each other.
void DressRoleControlV3::f_ChangeAvaterClass(AvatarClassDT& thing, std::set<int>& worn) {
  if (!worn.insert(thing.iId).second) return Log::Info("{}({}) is worn with itself", thing.szName, thing.iId);
  auto* variant = thing.f_GetCurDT();
  if (!variant) return;
  auto* model =
      ResourceManager::f_CreateResource(StaticValue::iMesh == 0 ? variant->szResLowObj : variant->szResHightObj);
  if (!model) return;
  CallBack_SetSmrMesh(*model, thing);
  if (thing.iSkinArray.empty() || thing.iSkinArray.front() < 1) return;
  for (int id : thing.iSkinArray)
    if (auto* skin = FindThing(id); skin && FitsMe(*skin)) {
      Log::Info("換上對應皮膚模型,{}{} ==> {}{}", thing.szName, thing.iId, id, skin->szName);
      f_ChangeAvaterClass(*skin, worn);
    }
  f_ChangeSkin(f_GetAvatarID(int(skin)));
}

void DressRoleControlV3::CallBack_SetSmrMesh(Object& model, AvatarClassDT& thing) {
  const int slot = thing.iRolePart;
  const AvaterPartDT& variant = *thing.f_GetCurDT();
  if (PlayerDataTools::f_CheckPartIsBike(slot)) {
    _BicycleAvater.f_Chanage(variant, model, thing.iId);
    for (auto& row : _BicycleAvater.CheckDefaultBike(slot)) WearDefault(row.iAvatar);
    return;
  }
  if (slot == int(accessory)) {
    _AccessoriesAvater.f_Chanage(variant, model, thing.iId);
    return _RoleAvater.f_SetAvatar(thing.iId, slot);
  }
  if (slot == int(cosplay)) _RoleAvater.f_DisPlayAvatar(false);
  _RoleAvater.f_Chanage(variant, model, thing.iId);
  if (PlayerDataTools::f_CheckPartIsHair(slot)) WearDefault(f_GetAvatarID(int(hair_color)));
  if (PlayerDataTools::f_CheckPartIsSkin(slot)) f_ChangeSkin(f_GetAvatarID(int(skin)));
}

void DressRoleControlV3::WearDefault(int id) {
  if (auto* thing = FindThing(id); thing && FitsMe(*thing)) f_ChangeAvater(thing);
}

void DressRoleControlV3::f_TakeOff(int slot) {
  if (const int usual = SCTools::GetDefaultAvatarID(slot); usual > 0) return WearDefault(usual);
  const bool isBike = PlayerDataTools::f_CheckPartIsBike(slot);
  // The body's own parts stay, and so does its hair.
  if (!isBike && (f_GetAvatarID(slot) <= 0 || PlayerDataTools::f_CheckPartIsSkin(slot))) return;
  Log::Info("卸裝{}", NameOfSlot(slot));
  f_DressState(false);
  if (isBike)
    _BicycleAvater.f_TakeOff(slot);
  else if (slot == int(accessory))
    _AccessoriesAvater.f_TakeOff(slot), _RoleAvater.f_SetAvatar(AvaterPort::NOTHING, slot);
  else if (slot == int(cosplay))
    _RoleAvater.f_DisPlayAvatar(true), _RoleAvater.f_SetAvatar(0, slot);
  else
    _RoleAvater.f_TakeOff(slot);
  f_DressState(true);
}

/// A colour for what's worn there.
void DressRoleControlV3::f_ChangeMaterial(AvatarClassDT& thing) {
  auto* variant = thing.f_GetCurDT();
  if (!variant) return;
  const int slot = thing.iRolePart;
  if (PlayerDataTools::f_CheckPartIsBike(slot)) return _BicycleAvater.f_ChangeMaterial(*variant, slot);
  if (slot == int(hair_color)) {
    for (auto one : {hair, beard}) _RoleAvater.f_ChangeMaterial(*variant, int(one));
    auto* tail = Find("oModel/Mesh/ponytail");
    const auto* dyed = _RoleAvater.GetPort(int(hair))->GetRenderer();
    if (tail && dyed && !dyed->Materials.empty()) tail->Get<PartRenderer>()->SetMaterial(dyed->Materials.front());
  } else {
    _RoleAvater.f_ChangeMaterial(*variant, slot);
  }
  _RoleAvater.f_SetAvatar(thing.iId, slot);
}

void DressRoleControlV3::f_ChangeSkin(int index) {
  auto* tables = SC_Pool::Ins();
  auto* row = tables ? tables->f_GetAvatarRace(_iGender, _iRace) : nullptr;
  if (!row) return Log::Error("未找到對應人種資料_性別：{}   人種：{}", _iGender, _iRace);
  index = std::max(index, 0);
  const auto skinOf = row->GetSkin(index, StaticValue::iMesh);
  const auto material = MakeMaterial(skinOf.material, skinOf.texture, skinOf.offset, skinOf.brightness, true);
  for (auto slot : {head, arm, leg, palm, ankles, foot}) {
    auto* variant = f_GetAvatarID(int(slot)) > 0 ? FindVariant(f_GetAvatarID(int(slot))) : nullptr;
    if (variant && variant->szData1 == "1")
      _RoleAvater.f_ChangeMaterial(*variant, int(slot), index);  // it brings skins of its own
    else
      _RoleAvater.f_ChangeMaterial(int(slot), material, nullptr, skinOf.hue, skinOf.offset, skinOf.brightness);
  }
  _RoleAvater.f_SetAvatar(index, int(skin));
}

int DressRoleControlV3::f_GetAvatarID(int slot) const {
  if (PlayerDataTools::f_CheckPartIsBike(slot)) return _BicycleAvater.f_GetAvaterBuf(slot);
  return _RoleAvater.f_GetAvaterBuf(slot);
}

AvaterPartDT* DressRoleControlV3::FindVariant(int id) const {
  auto* thing = FindThing(id);
  return thing ? thing->f_GetCurDT(_iGender, GetSize(), _iRace) : nullptr;
}

void DressRoleControlV3::f_DeleteIKData() {
  for (int id : _BicycleAvater.GetDeleteIK()) WearDefault(id);
}

void DressRoleControlV3::Describe(Description<DressRoleControlV3>& type) {
  type.Offers<&DressRoleControlV3::_useAutoSave, &DressRoleControlV3::f_LoadAvater, &DressRoleControlV3::f_TakeOff,
              &DressRoleControlV3::f_ChangeSkin, &DressRoleControlV3::f_Deformer>();
}
static const Registered<DressRoleControlV3> registered;

}  // namespace vorlix
