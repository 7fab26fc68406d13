#include "app/editor/role/DressRoleControlV3.h"

#include "app/avatar/figure/AvatarAssets.h"
#include "app/avatar/figure/DressedFigure.h"
#include "app/avatar/files/GameTools.h"
#include "app/avatar/files/ccMath.h"
#include "app/avatar/files/ccTimeEvent.h"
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

void DressRoleControlV3::f_Init(std::unique_ptr<DressRoleActionControllerV3> controller, Object* place) {
  Log::Info("角色初始化：{}", GetName());
  Object& role = GetObject();
  _BaseActionController = std::move(controller);
  if (place) {
    if (place != &role) role.SetParent(place);
    role.SetPosition(Vec3(0)), role.SetRotation(Quat(1, 0, 0, 0)), role.SetScale(Vec3(1));
  }
  _vOriginRole = role.GetWorldPosition();
  _RoleAvater.f_Init(role);
  _BicycleAvater.f_Init(role);
  _AccessoriesAvater.f_Init(role);
  _BicycleAvater.f_SetAvatar(0, int(bike)), _RoleAvater.f_SetAvatar(0, int(cosplay));  // as without them
  _DeformerManager = std::make_unique<DeformerManager>(role);
  _DeformerManager->f_InitBoneDeformer(AvatarFiles::NeutralMeasure(_iGender));
  for (int slider = 1; slider <= int(GameEM::EM_Deformer::LowLegBoneWidth); ++slider)
    DeformerBone(NameOf(GameEM::EM_Deformer(slider)), _DeformerManager->_fInitBoneDeformer);
  const auto point = [&](const char* name) { return _BicycleAvater.f_GetIK(name); };
  _IKManager = std::make_unique<IKManager>(role, point("LeftFootBoard"), point("RightFootBoard"), point("LeftHandle"),
                                           point("RightHandle"));
  InsertMainBody();
  AddStates();
  if (auto* figure = Get<DressedFigure>()) figure->IsFine = StaticValue::iMesh != 0;
  _BicycleAvater.f_InitBikePos();
  NotePointsAsSaved();
  f_SetDisplayBike(false);  // until it rides
  InitAI();
  _bInitOK = true;
}

void DressRoleControlV3::InsertMainBody() {
  auto* animator = Get<Animator>();
  Object* hips = animator ? animator->GetSkeleton(HumanBone::Hips) : nullptr;
  Object* above = hips ? hips->GetParent() : nullptr;
  if (!above || !above->GetParent()) return;
  _MainBody = Object::Make("MainBody", above->GetParent());
  above->SetParent(_MainBody.Get(), true);
}

void DressRoleControlV3::OnStarted() {
  if (_useAutoInit && !_bInitOK) f_Init(std::make_unique<DressRoleActionControllerV3>(GetObject()), &GetObject());
}
void DressRoleControlV3::OnDestroyed() { f_DelPet(); }

void DressRoleControlV3::f_InitUserData(int gender, int race, bool isAnew) {
  _iGender = gender, _iRace = race;
  if (!_bInitOK) return Log::Info("{} isn't ready to be dressed", GetName());
  f_InitUserGender(gender);
  f_ResetRole(isAnew);
}
void DressRoleControlV3::f_InitUserGender(int gender) {
  _iGender = gender;
  _BicycleAvater.SetRoleInfo(_iGender, GetSize(), _iRace);
  _DeformerManager->f_InitBoneDeformer(AvatarFiles::NeutralMeasure(gender));
}

void DressRoleControlV3::f_ResetRole(bool isAnew) {
  f_LoadAvatarRace(AvatarFiles::f_CreateRaceBuf(_iGender, _iRace));
  f_ResetAvatar(isAnew);
}

void DressRoleControlV3::f_ResetAvatar(bool isAnew) {
  _BicycleAvater.SetRoleInfo(_iGender, GetSize(), _iRace);
  Bytes dress = isAnew ? AvatarFiles::FindAvatarBuf(_iGender, _iRace) : f_CreateAvatarBuf();
  const Bytes points = !isAnew && HasMovedPoints() ? f_GetIKBuf() : Bytes();
  // A suit hides clothes: who begins anew gets both.
  f_LoadAvatarBuf(dress.empty() ? AvatarFiles::f_DefaultAvatarBuf() : dress, !isAnew);
  if (!points.empty()) _BicycleAvater.f_LoadBikeIK(points);
  f_InitPos(_vOriginRole);
  Log::Info("f_ResetAvatar 0.3f秒後 f_RePosAndAnim");
  ccTimeEvent::GetInstance().f_RegEvent(0.3f, false, {}, {this, &DressRoleControlV3::f_RePosAndAnim}, false);
}

void DressRoleControlV3::f_RePosAndAnim(const ccData&) {
  f_ReAnim();
  f_InitPos(_vOriginRole);
}

// ---- Where it is

void DressRoleControlV3::f_InitPos(Vec3 position) {
  GetObject().SetWorldPosition(position);
  _vOriginRole = position;
  _BicycleAvater.f_GetInit() ? _BicycleAvater.f_InitBikePos() : f_InitBodyPos();
}
void DressRoleControlV3::f_InitPos(Vec3 position, Quat rotation) {
  f_InitPos(position);
  GetObject().SetWorldRotation(rotation);
}

void DressRoleControlV3::f_InitBodyPos() {
  Object* sole = GetObject().FindByName("DownPos");
  if (!_MainBody || !sole) return;
  const float height = _MainBody->GetWorldPosition().y - (sole->GetWorldPosition().y - _vOriginRole.y);
  _MainBody->SetWorldPosition({_vOriginRole.x, height, _vOriginRole.z});
  if (auto* figure = Get<DressedFigure>()) figure->Renew();
}

void DressRoleControlV3::f_SetDisplayBike(bool isShown) {
  const Bytes points = HasMovedPoints() ? f_GetIKBuf() : Bytes();
  _BicycleAvater.f_DisPlayAvatar(isShown);
  if (!points.empty()) _BicycleAvater.f_LoadBikeIK(points);  // shown again, it takes them from its files
  if (!isShown) f_InitBodyPos();
}

void DressRoleControlV3::f_DressState(int state) {
  if (state == 0) OnPlayerDressStart.Raise();
  if (state == 1) WaitDoAct(0.5f, {this, [this] { OnPlayerDressEnd.Raise(); }});
}
Step DressRoleControlV3::WaitDoAct(float seconds, Action<> act) {
  co_await Seconds(double(seconds));
  act();
}

// ---- The body

void DressRoleControlV3::f_Deformer(const std::string& slider, float value) {
  using enum GameEM::EM_Deformer;
  _DeformerManager->f_Deformer(slider, value);
  const bool isBikeShown = _BicycleAvater.f_GetInit();
  if (!isBikeShown && (slider == NameOf(BodyHeight) || slider == NameOf(UpLegHeight) || slider == NameOf(LowLegHeight)))
    f_InitBodyPos();
  DeformerBone(slider, value);
}

void DressRoleControlV3::DeformerBone(const std::string& slider, float value) {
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
  const bool isOffBike = !_BicycleAvater.f_GetInit();
  f_DressState(0);
  std::set<int> worn;
  if (thing->iType == int(GameEM::EM_DressType::Avatar)) f_ChangeAvaterClass(*thing, worn);
  if (thing->iType == int(GameEM::EM_DressType::Color)) f_ChangeMaterial(*thing);
  if (thing->iType == int(GameEM::EM_DressType::Pet)) f_ChangePet(thing);
  if (isOffBike && _BicycleAvater.f_GetInit() && !m_isLoading) f_SetAnimRider();  // a new part is shown ridden
  f_DressState(1);
}

static Object* MakeModel(const AvatarClassDT& thing) {
  auto* variant = thing.f_GetCurDT();
  if (!variant) return nullptr;
  return ResourceManager::f_CreateResource(StaticValue::iMesh == 0 ? variant->szResLowObj : variant->szResHightObj);
}

/// With all that belongs to it, each thing once: two may name each other.
void DressRoleControlV3::f_ChangeAvaterClass(AvatarClassDT& thing, std::set<int>& worn) {
  if (!worn.insert(thing.iId).second) return Log::Info("{}({}) is worn with itself", thing.szName, thing.iId);
  auto* model = MakeModel(thing);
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
    for (auto& [part, places] : GetPoints())
      if (slot == part || slot == int(bike)) m_savedPoints[part] = places;
    for (auto& row : _BicycleAvater.CheckDefaultBike(slot)) WearDefault(row.iAvatar);
    return;
  }
  if (slot == int(accessory)) {
    _AccessoriesAvater.f_Chanage(variant, model, thing.iId);
    return _RoleAvater.f_SetAvatar(thing.iId, slot);
  }
  if (slot == int(pet)) return f_ChangePet(&thing, &model);
  if (slot == int(cosplay)) _RoleAvater.f_DisPlayAvatar(false);
  _RoleAvater.f_Chanage(variant, model, thing.iId);
  const auto paint = RowPaint::Of(variant);
  if (auto* port = _RoleAvater.GetPort(slot); port && paint && !paint->texture.empty())
    port->f_ChangeTexture(ResourceManager::f_LoadResourceTexture(std::string(paint->texture)));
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
  f_DressState(0);
  if (isBike)
    _BicycleAvater.f_TakeOff(slot);
  else if (slot == int(accessory))
    _AccessoriesAvater.f_TakeOff(slot), _RoleAvater.f_SetAvatar(AvaterPort::NOTHING, slot);
  else if (slot == int(pet))
    f_DelPet();
  else if (slot == int(cosplay))
    _RoleAvater.f_DisPlayAvatar(true), _RoleAvater.f_SetAvatar(0, slot);
  else
    _RoleAvater.f_TakeOff(slot);
  f_DressState(1);
}

static constexpr GameEM::EM_RolePart SkinParts[] = {head, arm, leg, palm, ankles, foot};

/// A colour for what's worn there.
void DressRoleControlV3::f_ChangeMaterial(AvatarClassDT& thing) {
  auto* variant = thing.f_GetCurDT();
  if (!variant) return;
  const int slot = thing.iRolePart;
  if (PlayerDataTools::f_CheckPartIsBike(slot)) return _BicycleAvater.f_ChangeMaterial(*variant, slot);
  const auto paint = slot == int(hair_color) ? RowPaint::Of(*variant) : std::nullopt;
  if (paint)
    _RoleAvater.DyeHair(MakeClothMaterial(std::string(paint->materials), std::string(paint->texture), paint->hue,
                                          ccMath::atof(paint->offset), ccMath::atof(paint->brightness), true));
  else if (slot == int(skin))
    for (auto part : SkinParts) _RoleAvater.f_ChangeMaterial(*variant, int(part));
  else
    _RoleAvater.f_ChangeMaterial(*variant, slot);
  _RoleAvater.f_SetAvatar(thing.iId, slot);
}

void DressRoleControlV3::f_ChangeSkin(int index) {
  auto* tables = SC_Pool::Ins();
  auto* row = tables ? tables->f_GetAvatarRace(_iGender, _iRace) : nullptr;
  if (!row) return Log::Error("未找到對應人種資料_性別：{}   人種：{}", _iGender, _iRace);
  index = std::max(index, 0);
  const auto skinOf = row->GetSkin(index, StaticValue::iMesh);
  const auto material = MakeMaterial(skinOf.material, skinOf.texture, skinOf.offset, skinOf.brightness, true);
  for (auto slot : SkinParts) {
    auto* variant = f_GetAvatarID(int(slot)) > 0 ? FindVariant(f_GetAvatarID(int(slot))) : nullptr;
    if (variant && variant->szData1 == "1")
      _RoleAvater.f_ChangeMaterial(*variant, int(slot), index);  // it brings skins of its own
    else
      _RoleAvater.f_ChangeMaterial(int(slot), material, nullptr, skinOf.hue, skinOf.offset, skinOf.brightness);
  }
  _RoleAvater.f_SetAvatar(index, int(skin));
}

int DressRoleControlV3::f_GetAvatarID(int slot) const {
  if (slot == int(pet)) return _PetControl ? _PetControl->f_GetAvaterID() : 0;
  if (PlayerDataTools::f_CheckPartIsBike(slot)) return _BicycleAvater.f_GetAvaterBuf(slot);
  return _RoleAvater.f_GetAvaterBuf(slot);
}

AvaterPartDT* DressRoleControlV3::FindVariant(int id) const {
  auto* thing = FindThing(id);
  return thing ? thing->f_GetCurDT(_iGender, GetSize(), _iRace) : nullptr;
}

// ---- Its pet

void DressRoleControlV3::f_ChangePet(AvatarClassDT* thing) { f_ChangePet(thing, thing ? MakeModel(*thing) : nullptr); }

void DressRoleControlV3::f_ChangePet(AvatarClassDT* thing, Object* model) {
  f_DelPet();
  _PetControl = RoleTools::f_CreateRoleControll(thing, model);
  if (!_PetControl) return;
  if (auto* figure = _PetControl->Get<DressedFigure>()) figure->IsFine = StaticValue::iMesh != 0;
  _PetControl->f_SetTarget(f_GetPetTarget(thing->szData1.empty() ? NameOfSlot(int(pet)) : thing->szData1));
  f_SetPetAnimClip(std::string(Controller()->_strCurPetAnimName));
}

void DressRoleControlV3::f_DelPet() {
  if (_PetControl) _PetControl->f_Destory();
  _PetControl = nullptr;
}

Object* DressRoleControlV3::f_GetPetTarget(const std::string& name) const {
  return GameTools::f_GetGameObject(&GetObject(), name);
}
Bytes DressRoleControlV3::f_GetPetBuf() const { return _PetControl ? _PetControl->f_GetAvaterBuf() : Bytes(4); }

void DressRoleControlV3::f_SetPetAnimClip(const std::string& state) {
  Controller()->_strCurPetAnimName = state;
  if (_PetControl) _PetControl->f_SetPetAnimClip(state);
}

// ---- Where its bicycle has hands, feet and hips

void DressRoleControlV3::f_SetIKPoint(const std::string& name, Vec3 position, Vec3 angles) {
  _BicycleAvater.f_SetIK(name, position, angles);
}

std::map<int, Bytes> DressRoleControlV3::GetPoints() const {
  return {{int(frame), f_GetFootIKBuf()}, {int(bartape), f_GetHandleIKBuf()}, {int(saddle), f_GetSeatIKBuf()}};
}

std::array<int, 4> DressRoleControlV3::f_GetIKInt() const {
  return {f_GetAvatarID(int(bike)), f_GetAvatarID(int(frame)), f_GetAvatarID(int(bartape)), f_GetAvatarID(int(saddle))};
}

void DressRoleControlV3::f_DeleteIKData() {
  for (int id : _BicycleAvater.GetDeleteIK()) WearDefault(id);
}

void DressRoleControlV3::Describe(Description<DressRoleControlV3>& type) {
  using T = DressRoleControlV3;
  type.Base<BaseRoleControllV2>()
      .Offers<&T::_useAutoInit, &T::_useAutoSave, &T::f_LoadAvater, &T::f_TakeOff, &T::f_ChangeSkin, &T::f_Deformer,
              &T::f_GetAvatarID, &T::f_SetAnimDefault, &T::f_SetAnimRider, &T::f_FadeAnim, &T::f_StopAnim>();
}
static const Registered<DressRoleControlV3> registered;

}  // namespace vorlix
