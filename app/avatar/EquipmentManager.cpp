#include "app/avatar/EquipmentManager.h"

#include "app/avatar/DressRunner.h"
#include "app/avatar/SavedDesigns.h"
#include "app/avatar/figure/AvatarAssets.h"
#include "app/avatar/figure/AvatarShaders.h"
#include "app/avatar/figure/PetFigure.h"
#include "engine/assets/Template.h"
#include "engine/journey/NewApp.h"

namespace vorlix {
namespace {

Object& MakeModel(const std::string& name, bool isTemporary, Object* parent) {
  const auto model = GetAvatarTemplate(name, isTemporary);
  if (!model) throw std::runtime_error("there's no model " + name);
  Object& made = model->Make(parent);
  made.SetName("Model");
  made.SetPosition(Vec3(0)), made.SetRotation(Quat(1, 0, 0, 0)), made.SetScale(Vec3(1));
  if (parent) made.SetLayerOfAll(parent->layer);
  return made;
}

using Part = GameEM::EM_RolePart;
constexpr int FIRST_CLOTHING = int(Part::helmet), LAST_CLOTHING = int(Part::shoes);

}  // namespace

EquipmentManager& EquipmentManager::Instance() {
  static EquipmentManager one;
  return one;
}
static const ResetByNewApp reset([] {
  auto& one = EquipmentManager::Instance();
  one.m_tempAppearance = {};
  one.m_NowType = one.m_NowEquip = 0;
  one.OnLeavePage = {};
});

DressBikeRider* EquipmentManager::CreateRiderModel(int race, int gender, int morph, const MemberAppearance& wear,
                                                   bool isHigh, Object* parent, bool isTemporary) {
  Object& model = MakeModel(gender == 1 ? "char_Male" : "char_Female", isTemporary, parent);
  auto& rider = *model.Get<DressBikeRider>();
  rider.f_Init(isHigh);
  rider.f_InitUserData(gender, race, isTemporary);
  for (int slot = FIRST_CLOTHING; slot <= LAST_CLOTHING; ++slot) rider.ChangeRoleAvater(slot, wear.GetPartID(slot));
  rider.ChangeBikeGroup(wear.BikeId);
  rider.SetMorph(morph);
  model.Add<HighShaderProcess>();
  return &rider;
}

Object* EquipmentManager::CreateRunnerModel(int race, int gender, int /*morph*/, const MemberAppearance& wear,
                                            bool isHigh, Object* parent) {
  Object& model = MakeModel(fmt::format("char_02_001_g{}_{}", gender == 1 ? 1 : 2, isHigh ? 'h' : 'l'), true, parent);
  auto& runner = *model.Get<DressRunner>();
  runner.Init();
  runner.SetUserData(gender, race, isHigh);
  auto saved = SavedDesigns::ClothesOf(gender, race);
  for (auto cyclists : {Part::helmet, Part::goggles, Part::gloves}) saved.erase(int(cyclists));
  for (int slot = FIRST_CLOTHING; slot <= LAST_CLOTHING; ++slot) {
    const int chosen = wear.GetPartID(slot);
    runner.ChangeAvater(slot, chosen != 0 ? chosen : saved[slot]);
  }
  model.Add<HighShaderProcess>();
  return &model;
}

PetFigure* EquipmentManager::CreatePet(int race, int gender, Object& parent) {
  auto saved = SavedDesigns::ClothesOf(gender, race);
  const auto* row = SavedDesigns::VariantOf(saved[int(Part::pet)], gender);
  const auto model = row ? GetAvatarTemplate(row->szResLowObj, true) : nullptr;
  if (!model) return nullptr;
  Object& pet = model->Make(&parent);
  pet.SetName("Pet");
  pet.SetLayerOfAll(parent.layer);
  for (auto* part : pet.GetAllBelow<PartRenderer>(true))
    part->SetMaterial(MakeClothMaterial(row->szLowMaterials, row->szLowTexture, row->szLowHue, 0, 0, true));
  pet.Add<HighShaderProcess>();
  return pet.Get<PetFigure>();
}

void EquipmentManager::SetChildrenLayer(Object* parent, int layer) {
  if (parent) parent->SetLayerOfAll(layer);
}

}  // namespace vorlix
