// What a member can do: values that were found, and the grades that come of them.
#pragma once
#include <cmath>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"

namespace vorlix {

/// The FTP that a new member gets until it's measured: what people who ride now and then can hold.
inline int GuessFtp(float weight) { return int(std::lround(weight * 2.5f)); }

enum class CyclingAbilityType {
  FTP,
  HRM,
  LTHR,
  AvgPower5s,
  AvgPower6s,
  AvgPower30s,
  AvgPower1m,
  AvgPower5m,
  AvgPower4m,
  AvgPower20m
};

/// One ability grade.
struct AbilityLevel {
  NullableText Method;
  NullableText Type;
  int Level = 0;
  static void Describe(Description<AbilityLevel>& type);
};

/// A new ability value sent by the app.
struct AddAbilityInfo {
  CyclingAbilityType Type{};
  float AbilityValue = 0;  // W, or bpm for heart rates
  DateTime CreateTime;
  int64_t ActId = 0;
  static void Describe(Description<AddAbilityInfo>& type);
};

/// A stored ability value with its verification.
struct CyclingAbilityData {
  int ID = 0;
  CyclingAbilityType Type{};
  float AbilityValue = 0;
  int64_t ActId = 0;
  int StoreId = 0;
  uint8_t State = 0;
  DateTime VerifiedTime;
  DateTime CreateTime;
  static void Describe(Description<CyclingAbilityData>& type);
};

}  // namespace vorlix
