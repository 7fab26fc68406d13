// Makes the people that screens and rides show.
//
//   auto* rider = EquipmentManager::CreateRiderModel(profile.AvatarRace, profile.AvatarGender, profile.AvatarMorph,
//                                                    MemberInfo::Appearance(), false, &parent, true);
//   auto* animator = rider->Get<Animator>();
//   animator->SetFloat("speed", kmh), animator->SetFloat("freq", rpm), animator->SetFloat("power", percentOfFtp);
//   animator->SetFloat("slope", percent), animator->SetFloat("turn_axis", degrees);
//
// The rider then pedals by himself. A runner takes the same values, with steps a minute as "freq".
#pragma once
#include "app/avatar/DressBikeRider.h"
#include "sport/service/Members.h"

namespace vorlix {

class Page_Avatar;

class EquipmentManager : public StepOwner {
 public:
  static EquipmentManager& Instance();

  // ---- People. Their object is called "Model" and stands at the parent's own place.
  static DressBikeRider* CreateRiderModel(int race, int gender, int morph, const MemberAppearance& wear, bool isHigh,
                                          Object* parent, bool isTemporary);
  static Object* CreateRunnerModel(int race, int gender, int morph, const MemberAppearance& wear, bool isHigh,
                                   Object* parent);
  static void SetChildrenLayer(Object* parent, int layer);
};

}  // namespace vorlix
