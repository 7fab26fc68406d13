#include "sport/service/Mileage.h"

namespace vorlix {

void MileageStatus::Describe(Description<MileageStatus>& type) {
  type.Field("level_id", &MileageStatus::LevelID)
      .Field("target_level", &MileageStatus::TargetLevel)
      .Field("target_distance", &MileageStatus::Distance)
      .Field("reward_id", &MileageStatus::RewardID)
      .Field("reward_role", &MileageStatus::Role)
      .Field("reward_type", &MileageStatus::Type)
      .Field("reward_value", &MileageStatus::RewardValue)
      .Field("status", &MileageStatus::Status);
}

void MileageInfo::Describe(Description<MileageInfo>& type) {
  type.Field("season_id", &MileageInfo::Season)
      .Field("start_date", &MileageInfo::StartDate)
      .Field("end_date", &MileageInfo::EndDate)
      .Field("member_role_id", &MileageInfo::MemberRole)
      .Field("total_distance_km", &MileageInfo::TotalDistance)
      .Field("reward_status", &MileageInfo::RewardStatus);
}

static const Registered<MileageStatus, MileageInfo> registered;

}  // namespace vorlix
