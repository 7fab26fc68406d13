// Recorded rides and runs, as the service keeps them.
#pragma once
#include <string>
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"
#include "sport/ride/RideEnums.h"
#include "sport/service/Devices.h"

namespace vorlix {

enum class ActivityType { NULL_, FreeRide, Workout, Event, Test, Competition, GroupRide };

/// One row of the member's activity list.
struct BaseActivity {
  int64_t ID = 0;
  int MemberID = 0;
  ActivityType Type{};
  SportMode Sport{};
  uint8_t SpeedInput = 0;
  NullableText Title;
  float Distance = 0;  // km
  float Duration = 0;  // s, without pauses
  float GradientChange = 0;
  int TSS = 0;
  float NewExp = 0;
  int NewCoin = 0;
  int DailyCoin = 0;
  DateTime CreateTime;
  DateTime EndTime;

  std::string GetFitName() const;   // "yyyyMMddHHmmss"
  std::string GetFileName() const;  // with its ending
  static void Describe(Description<BaseActivity>& type);
};

/// Asks for a page of activities.
struct ActivityListRequest {
  int MemberID = 0;
  int PageNumber = 0;
  int PageSize = 0;
  static void Describe(Description<ActivityListRequest>& type);
};

/// One page of activities.
struct ActivityListInfo : ActivityListRequest {
  int TotalPages = 0;
  int TotalActivities = 0;
  std::vector<BaseActivity> Activities;
  static void Describe(Description<ActivityListInfo>& type);
};

/// The detail of one cycling activity.
struct PersonalActivity : BaseActivity {
  int Section = 0;
  bool IsComplete = false;
  float ElevationGain = 0;  // m
  float Weight = 0;         // kg
  float Height = 0;
  float AvgPower = 0;       // W
  float MaxPower = 0;       // W
  float NPower = 0;         // W, normalised
  float AvgCadence = 0;     // rpm
  float MaxCadence = 0;     // rpm
  float AvgHearteRate = 0;  // bpm
  float MaxHearteRate = 0;  // bpm
  float HRM = 0;
  float LTHR = 0;
  float AvgSpeed = 0;        // km/h
  float MaxSpeed = 0;        // km/h
  float BurnedCalories = 0;  // kcal
  int FTP = 0;               // W
  float Work = 0;
  float VI = 0;
  float IF = 0;
  float EF = 0;
  float PWHR = 0;
  int TimeZone = 0;  // hours
  int Quality = 0;
  Bytes RawData;  // its samples, see ActivityFormat.h
  static void Describe(Description<PersonalActivity>& type);
};

/// An activity with its devices.
struct PersonalActivityWithInfo {
  PersonalActivity Activity;
  ActivityEquipDevice DeviceEquip;
  static void Describe(Description<PersonalActivityWithInfo>& type);
};

/// One row of the running activity list.
struct BaseRunningAct {
  int64_t ID = 0;
  int MemberID = 0;
  ActivityType Type{};
  uint8_t SpeedInput = 0;
  NullableText Title;
  float Distance = 0;  // km
  float Duration = 0;  // s, without pauses
  float GradientChange = 0;
  int TSS = 0;
  DateTime CreateTime;
  DateTime EndTime;
  static void Describe(Description<BaseRunningAct>& type);
};

/// The detail of one running activity.
struct RunningActInfo {
  int64_t ID = 0;
  int MemberID = 0;
  ActivityType Type{};
  uint8_t SpeedInput = 0;
  NullableText Title;
  uint8_t IsComplete = 0;
  float Distance = 0;  // km
  float Duration = 0;  // s, without pauses
  float GradientChange = 0;
  float ElevationGain = 0;  // m
  float Weight = 0;         // kg
  float Height = 0;
  float AvgHearteRate = 0;   // bpm
  float MaxHearteRate = 0;   // bpm
  float AvgSpeed = 0;        // km/h
  float MaxSpeed = 0;        // km/h
  float AvgCadence = 0;      // steps a minute
  float MaxCadence = 0;      // steps a minute
  float AvgPace = 0;         // s/km
  float MaxPace = 0;         // s/km
  float BurnedCalories = 0;  // kcal
  int FTP = 0;
  float NGP = 0;
  float RTSS = 0;
  float IF = 0;
  int Quality = 0;
  DateTime CreateTime;
  DateTime EndTime;
  int TimeZone = 0;  // hours
  NullableText DeviceID;
  NullableText Platform;
  NullableText DeviceModel;
  Bytes RawData;
  static void Describe(Description<RunningActInfo>& type);
};

/// How often the member rode one route.
struct RideRecord {
  NullableText ID;
  int Count = 0;
  DateTime LastTime;
  static void Describe(Description<RideRecord>& type);
};

}  // namespace vorlix
