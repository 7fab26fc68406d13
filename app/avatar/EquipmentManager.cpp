#include "app/avatar/EquipmentManager.h"

#include "app/avatar/AvatarAssets.h"
#include "app/avatar/DressRunner.h"
#include "app/avatar/figure/AvatarShaders.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"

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

constexpr int FIRST_CLOTHING = int(GameEM::EM_RolePart::helmet), LAST_CLOTHING = int(GameEM::EM_RolePart::shoes);

}  // namespace

EquipmentManager& EquipmentManager::Instance() {
  static EquipmentManager one;
  return one;
}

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
  for (int slot = FIRST_CLOTHING; slot <= LAST_CLOTHING; ++slot) runner.ChangeAvater(slot, wear.GetPartID(slot));
  model.Add<HighShaderProcess>();
  return &model;
}

void EquipmentManager::SetChildrenLayer(Object* parent, int layer) {
  if (parent) parent->SetLayerOfAll(layer);
}

}  // namespace vorlix
