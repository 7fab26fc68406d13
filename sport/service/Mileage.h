// Rewards for a season's kilometres.
#pragma once
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"

namespace vorlix {

enum class RewardType { Equip, Coin };
enum class RewardStatus { Pending, Claimed };

/// One reward level of the season.
struct MileageStatus {
  int LevelID = 0;
  int TargetLevel = 0;
  float Distance = 0;  // km
  int RewardID = 0;
  int Role = 0;
  RewardType Type{};
  int RewardValue = 0;
  RewardStatus Status{};
  static void Describe(Description<MileageStatus>& type);
};

/// The member's mileage season.
struct MileageInfo {
  int Season = 0;
  DateTime StartDate;
  DateTime EndDate;
  NullableText MemberRole;
  float TotalDistance = 0;  // km
  std::vector<MileageStatus> RewardStatus;
  static void Describe(Description<MileageInfo>& type);
};

}  // namespace vorlix
