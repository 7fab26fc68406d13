#include "sport/service/Abilities.h"

namespace vorlix {

void AbilityLevel::Describe(Description<AbilityLevel>& type) {
  type.Field("leveling_method", &AbilityLevel::Method)
      .Field("ability_type", &AbilityLevel::Type)
      .Field("ability_level", &AbilityLevel::Level);
}

void AddAbilityInfo::Describe(Description<AddAbilityInfo>& type) {
  type.Field("ability_type", &AddAbilityInfo::Type)
      .Field("ability_value", &AddAbilityInfo::AbilityValue)
      .Field("ability_create_time", &AddAbilityInfo::CreateTime)
      .Field("personal_activity_id", &AddAbilityInfo::ActId);
}

void CyclingAbilityData::Describe(Description<CyclingAbilityData>& type) {
  type.Field("ability_id", &CyclingAbilityData::ID)
      .Field("ability_type", &CyclingAbilityData::Type)
      .Field("ability_value", &CyclingAbilityData::AbilityValue)
      .Field("personal_activity_id", &CyclingAbilityData::ActId)
      .Field("ability_verified_by", &CyclingAbilityData::StoreId)
      .Field("ability_verified_state", &CyclingAbilityData::State)
      .Field("ability_verified_time", &CyclingAbilityData::VerifiedTime)
      .Field("ability_create_time", &CyclingAbilityData::CreateTime);
}

static const Registered<AbilityLevel, AddAbilityInfo, CyclingAbilityData> registered;

}  // namespace vorlix
