#include "app/avatar/DressBikeRider.h"

#include "app/avatar/SavedDesigns.h"
#include "app/avatar/figure/AvatarAssets.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

constexpr float Middle = 50;  // of a measure: as the model was made

std::string Config(const char* name) { return VorlixSystem::Resource ? VorlixSystem::Resource->GetConfig(name) : "[]"; }

/// A new one of a thing from the catalogue; null when nobody made it.
Object* MakeThing(const std::string& name, bool isTemporary) {
  const auto thing = GetAvatarTemplate(name, isTemporary);
  return thing ? &thing->Make(nullptr) : nullptr;
}

}  // namespace

// ---- The beginning

/// The soft shadow below, where there's no road to throw a real one on: over a film, on a page.
static void MakeShadow(Model& shadow) {
  constexpr float Wide = 0.42f, Long = 1.15f, Above = 0.002f;
  static const MeshPtr card =
      MeshBuilder()
          .Quad({-Wide, Above, -Long}, {-Wide, Above, Long}, {Wide, Above, Long}, {Wide, Above, -Long})
          .Finish();
  auto material = std::make_shared<Material>("Shadow");
  material->SetKeyword("TRANSPARENT_ON");
  shadow.Body = card, shadow.Materials = {material};
}

void DressBikeRider::OnCreated() {
  if (auto* shadow = Find("Video_shadow")) MakeShadow(*shadow->Get<Model>());
  auto* animator = Get<Animator>();
  if (!animator) return;
  const auto seated = std::make_shared<HipsOnSeat>(true), dancing = std::make_shared<HipsOnSeat>(false);
  const auto dice = std::make_shared<RandomAniState>();
  const std::string still = m_gender == 1 ? "Male_OnBike" : "Female_OnBike";
  animator->AddState("Stand"), animator->AddState("Off Bike");
  animator->AddState(still, {seated}), animator->AddState("Ride", {seated, dice});
  for (auto* state : {"Dance", "ClimbDance3p", "ClimbDance10p"}) animator->AddState(state, {dancing});
  animator->Play(still);
}

void DressBikeRider::f_Init(bool isHigh) {
  m_isHightMesh = isHigh;
  _RoleAvater.f_Init(GetObject());
  _BicycleAvater.Init(GetObject());
  _DeformerManager = std::make_unique<DeformerManager>(GetObject());
  m_IK = Get<FullBodyIK>();
  if (auto* figure = Get<DressedFigure>()) figure->IsFine = isHigh;
}

void DressBikeRider::f_InitUserData(int gender, int race, bool isTemporary) {
  SaveTemp = isTemporary, m_gender = gender, m_race = race;
  LoadDeformer(gender);
  _BicycleAvater.SetRoleInfo(m_gender, m_size, m_race);
  LoadDefaultAvatar();
}

void DressBikeRider::LoadDeformer(int gender) {
  _DeformerManager->_fInitBoneDeformer = Middle;
  const auto body = SavedDesigns::BodyOf(gender, m_race);
  for (auto slider : GameEM::Sliders()) f_Deformer(NameOf(slider), body.at(slider));
  m_size = gender == 1 ? 1 : 2;
}

void DressBikeRider::LoadDefaultAvatar() {
  LoadDefaults(0, int(GameEM::EM_RolePart::RoleEnd));
  LoadDefaultBike();
  f_ChangeSkin(0);
  if (const auto hair = SavedDesigns::PaintOf(m_gender, m_race).hair; !hair.empty())
    _RoleAvater.DyeHair(GetSkinMat("mat_cloth", "", hair, 0, 0));
}

void DressBikeRider::LoadDefaultBike() {
  LoadDefaults(int(GameEM::EM_RolePart::RoleEnd), int(GameEM::EM_RolePart::BikeEnd));
}

/// What everybody starts with, and then what designers have saved, in these slots.
void DressBikeRider::LoadDefaults(int from, int to) {
  const auto wear = [&](int slot, int id) {
    if (slot < from || slot >= to) return;
    slot < int(GameEM::EM_RolePart::RoleEnd) ? f_LoadRoleAvater(slot, id) : ChangeBikeAvater(slot, id);
  };
  for (auto& row : FromJson(Config("EquipDefault")).Items())
    wear(int(row["eqpt_type"].ToInteger()), int(row["eqpt_id"].ToInteger()));
  for (auto [slot, id] : SavedDesigns::ClothesOf(m_gender, m_race)) {
    const auto* known = EquipInfos::Data().GetEquipData(slot, id);
    if (known && known->ID == id)
      wear(slot, id);
    else if (slot >= from && slot < to)
      WearDesigned(slot, id);
  }
}

/// What only the avatar editor offers. A suit hides the clothes below it, until the rider chooses some.
void DressBikeRider::WearDesigned(int slot, int id) {
  const bool isSuit = slot == int(GameEM::EM_RolePart::cosplay), isBike = slot == int(GameEM::EM_RolePart::bike);
  const auto* variant = SavedDesigns::VariantOf(id, m_gender);
  if (!variant || (!isSuit && !isBike && slot != int(GameEM::EM_RolePart::accessory))) return;
  AvaterPartDT row = *variant;
  row.iRolePart = slot;
  auto* thing = MakeThing(m_isHightMesh ? row.szResHightObj : row.szResLowObj, SaveTemp);
  if (!thing) return;
  if (isBike) return _BicycleAvater.f_Chanage(row, *thing, id);
  if (isSuit) {
    _RoleAvater.f_DisPlayAvatar(false);
    return _RoleAvater.f_Chanage(row, *thing, id);
  }
  AccessoriesAvater accessories;
  accessories.f_Init(GetObject());
  accessories.f_Chanage(row, *thing, id);
}

int DressBikeRider::GetDefaultId(int slot, int gender, int race) {
  const auto saved = SavedDesigns::ClothesOf(gender, race);
  if (auto found = saved.find(slot); found != saved.end()) return found->second;
  for (auto& row : FromJson(Config("EquipDefault")).Items())
    if (row["eqpt_type"].ToInteger() == slot) return int(row["eqpt_id"].ToInteger());
  return 0;
}

void DressBikeRider::f_LoadRoleAvater(int slot, int id) {
  auto* row = EquipInfos::Data().GetEquipData(slot, id);
  ChangeRoleAvater(slot, id);
  if (!row) return;
  for (int skin : row->Skins) ChangeRoleSkin(skin);
}

// ---- The body

void DressBikeRider::ChangeRoleAvater(int slot, int id) {
  if (id == 0) return;  // nothing was chosen
  if (id == -1) return _RoleAvater.f_TakeOff(slot);
  auto* row = EquipInfos::Data().GetEquipData(slot, id);
  if (!row) return Log::Info("沒有外觀資料 {},{})", slot, id);
  auto* part = row->GetPartData(m_gender, m_size, m_race);
  if (!part) return Log::Info("沒有部位資料 {}({},{})", row->Dese, slot, id);
  Wear(*row, *part);
}

void DressBikeRider::ChangeRoleSkin(int id) {
  auto& row = EquipInfos::Data().GetSkinData(id);
  auto* part = row.GetPartData(m_gender, m_size, m_race);
  if (!part) return Log::Info("沒有部位資料 {}", row.Dese);
  Wear(row, *part);
}

void DressBikeRider::Wear(const EquipData& row, const EqPartData& part) {
  _RoleAvater.f_DisPlayAvatar(true);
  if (auto* thing = MakeThing(PartDetail::Of(part, m_isHightMesh).prefab, SaveTemp))
    _RoleAvater.Chanage(row.Type, GetNewMaterial(part, m_isHightMesh), *thing, row.ID);
}

void DressBikeRider::f_ChangeSkin(int index) {
  const Value races = FromJson(Config("RaceData"));
  for (auto& race : races.Items()) {
    if (race["part_race"].ToInteger() != m_race || race["part_gender"].ToInteger() != m_gender) continue;
    const std::string detail = m_isHightMesh ? "part_high_" : "part_low_";
    const auto entry = [&](const char* column) {
      return race[detail + column].At(size_t(std::max(index, 0))).ToText();
    };
    const std::string saved = index == 0 ? SavedDesigns::PaintOf(m_gender, m_race).skin : "";
    const auto skin = GetSkinMat(entry("mat"), entry("tex"), saved.empty() ? entry("hue") : saved, 0, 0);
    using Part = GameEM::EM_RolePart;
    for (auto slot : {Part::head, Part::arm, Part::leg, Part::palm, Part::foot})
      _RoleAvater.ChangeMaterial(int(slot), skin);
    _RoleAvater.f_SetAvatar(index, int(Part::skin));
    return;
  }
}

int DressBikeRider::GetWorn(int slot) const {
  return slot < int(GameEM::EM_RolePart::RoleEnd) ? _RoleAvater.f_GetAvaterBuf(slot)
                                                  : _BicycleAvater.f_GetAvaterBuf(slot);
}

void DressBikeRider::SetMorph(int morph) {
  using enum GameEM::EM_Deformer;
  const DeformData preset = DeformInfo::Data().GetDeformData(m_race, m_gender, morph);
  const auto body = SavedDesigns::BodyOf(m_gender, m_race);  // builds differ from it
  for (auto [slider, value] : {std::pair(Waist, preset.Waist),
                               {Chest, preset.Chest},
                               {Hand, preset.Hand},
                               {LegWidth, preset.LegWidth},
                               {Trapezius, preset.Trapezius},
                               {Buttocks, preset.Buttocks},
                               {Head, preset.Head},
                               {UpLegBoneWidth, preset.UpLegBoneWidth},
                               {LowLegBoneWidth, preset.LowLegBoneWidth},
                               {UpHandBoneWidth, preset.UpHandBoneWidth},
                               {LowHandBoneWidth, preset.LowHandBoneWidth}})
    f_Deformer(NameOf(slider), std::clamp(body.at(slider) + value - Middle, 0.f, 100.f));
}

void DressBikeRider::f_Deformer(std::string_view slider, float value) {
  _DeformerManager->f_Deformer(slider, value);
  _RoleAvater.f_BoneDeformer(_DeformerManager->GetBoneList(slider), value);
  if (auto* figure = Get<DressedFigure>()) figure->Renew();
}

// ---- The bicycle

void DressBikeRider::ChangeBikeGroup(int bikeId) {
  auto* bike = BikeGroupInfo::Data().GetBike(bikeId);
  if (!bike) return;
  using Part = GameEM::EM_RolePart;
  for (auto [slot, id] : {std::pair(Part::frame, bike->frame),
                          {Part::wheel, bike->wheel},
                          {Part::chain, bike->chain},
                          {Part::bartape, bike->bartape},
                          {Part::saddle, bike->saddle},
                          {Part::lights, bike->lights}})
    ChangeBikeAvater(int(slot), id);
}

void DressBikeRider::ChangeBikeAvater(int slot, int id) {
  auto* row = EquipInfos::Data().GetEquipData(slot, id);
  auto* part = row ? row->GetPartData(m_gender, m_size, m_race) : nullptr;
  if (!part) return;
  auto* thing = MakeThing(PartDetail::Of(*part, m_isHightMesh).prefab, SaveTemp);
  if (!thing) return;
  const auto material = GetBikeMat(*part, m_isHightMesh);
  if (slot == int(GameEM::EM_RolePart::frame)) PaintAreas(*material, row->ID);
  _BicycleAvater.Chanage(row->Type, *part, *thing, material, row->ID);
}

// ---- Paint

MaterialPtr DressBikeRider::GetNewMaterial(const EqPartData& part, bool isHigh) const {
  const auto detail = PartDetail::Of(part, isHigh);
  return GetSkinMat(detail.material, detail.texture, detail.hue, detail.offset, detail.brightness);
}
MaterialPtr DressBikeRider::GetSkinMat(const std::string& material, const std::string& texture, std::string_view hue,
                                       float offset, float brightness) const {
  return MakeClothMaterial(material, texture, hue, offset, brightness, SaveTemp);
}
MaterialPtr DressBikeRider::GetBikeMat(const EqPartData& part, bool isHigh) const {
  const auto detail = PartDetail::Of(part, isHigh);
  auto material = MakeMaterial(detail.material, detail.texture, detail.offset, detail.brightness, SaveTemp);
  SetHue(*material, GenHueColor(detail.hue));
  return material;
}

Colour DressBikeRider::GenHueColor(std::string_view hue) { return ColourOfHue(hue); }

// ---- Poses

void DressBikeRider::SetStandAni() {
  _BicycleAvater.DestroyBicycle();
  if (m_IK) m_IK->Weight = 0;
  if (auto* animator = Get<Animator>()) animator->Play("Stand");
  if (auto* figure = Get<DressedFigure>()) figure->Renew();
}

Step DressBikeRider::WaitDoAct(Action<> act) {
  co_await EndOfFrame();
  act();
}

// ---- For scripts and templates

void DressBikeRider::Describe(Description<DressBikeRider>& type) {
  type.Field("m_gender", &DressBikeRider::m_gender);
  type.Operation("ChangeRoleAvater", static_cast<void (DressBikeRider::*)(int, int)>(&DressBikeRider::ChangeRoleAvater))
      .Operation("TakeOff", static_cast<void (DressBikeRider::*)(int)>(&DressBikeRider::TakeOff))
      .Offers<&DressBikeRider::ChangeBikeGroup, &DressBikeRider::SetMorph, &DressBikeRider::SetStandAni,
              &DressBikeRider::GetCurBike, &DressBikeRider::GetWorn>();
}
static const Registered<DressBikeRider> registered;

}  // namespace vorlix
