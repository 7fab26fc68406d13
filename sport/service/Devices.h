// What was used for a ride: the computer, its trainer and its sensors.
#pragma once
#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"

namespace vorlix {

enum class PlatformType { Windows, iOS, Android, Linux, tvOS, macOS, Unknown };
enum class SourceType { BLE, ANT, Unknown };

/// A device description.
struct RideEquip {
  NullableText Type;
  NullableText Brand;
  NullableText Model;
  NullableText Quality;
  static void Describe(Description<RideEquip>& type);
};

/// The phone or computer.
struct MemberDeviceInfo {
  NullableText ID = "Unknown";
  PlatformType Platform = PlatformType::Unknown;
  NullableText Model = "Unknown";
  DateTime CreateTime;
  static void Describe(Description<MemberDeviceInfo>& type);
};

/// One sensor or trainer used in an activity.
struct MemberEquipInfo {
  NullableText MacAddress = "Unknown";
  SourceType Source = SourceType::Unknown;
  NullableText Model = "Unknown";
  NullableText Brand = "Unknown";
  static void Describe(Description<MemberEquipInfo>& type);
};

/// The devices of a ride.
struct ActivityEquipDevice {
  int Quality = 0;
  MemberDeviceInfo Device;  // the phone or computer
  MemberEquipInfo Control;
  MemberEquipInfo Power;
  MemberEquipInfo Cadence;
  MemberEquipInfo Speed;
  MemberEquipInfo Heartrate;
  static void Describe(Description<ActivityEquipDevice>& type);
};

}  // namespace vorlix
