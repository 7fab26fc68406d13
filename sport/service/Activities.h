// Recorded rides and runs, rankings, and what riders in one room tell each other.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"
#include "sport/ride/RideEnums.h"
#include "sport/service/Members.h"

namespace vorlix {

enum class ActivityType { NULL_, FreeRide, Workout, Event, Test, Competition, GroupRide };
enum class RankType { Route, Event, Competition, GroupRide };
enum class RankOrder { Duration, MaxPower };
enum class RankUpdateStatus { NotChange, Add, Update };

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

/// An activity with its devices.
struct PersonalActivityWithInfo {
  PersonalActivity Activity;
  ActivityEquipDevice DeviceEquip;
  static void Describe(Description<PersonalActivityWithInfo>& type);
};

/// One ranked effort on a segment.
struct BaseSegmentRank {
  NullableText ID;
  RankType Type{};
  int64_t ActivityID = 0;
  NullableText RecordID;
  NullableText SegmentID;
  int MemberID = 0;
  int Effort = 0;
  int Section = 0;
  DateTime StartTime;
  DateTime EndTime;
  float Duration = 0;  // s
  float Distance = 0;
  float NPower = 0;      // W, normalised
  float AvgPower = 0;    // W
  float MaxPower = 0;    // W
  float AvgCadence = 0;  // rpm
  float MaxCadence = 0;  // rpm
  float AvgSpeed = 0;
  float MaxSpeed = 0;
  float AvgHeartrate = 0;  // bpm
  float MaxHeartrate = 0;  // bpm
  float Work = 0;
  int TSS = 0;
  float VI = 0;
  float IF = 0;
  float EF = 0;
  float PWHR = 0;
  bool IsValid = false;
  static void Describe(Description<BaseSegmentRank>& type);
};

/// One row of a cycling ranking.
struct SegmentRankInfo {
  BaseSegmentRank Record;
  MemberAppearance Appearance;
  int Index = 0;
  int Ranking = 0;
  NullableText DisplayName;
  NullableText Country;
  GenderType Gender{};
  int AvatarRace = 0;
  int AvatarGender = 0;
  int AvatarMorph = 0;
  float Weight = 0;  // kg
  int Quality = 0;
  NullableText DevicePlatform;
  NullableText DeviceModel;
  NullableText ControlBrand;
  NullableText ControlModel;
  static void Describe(Description<SegmentRankInfo>& type);
};

/// A ranking change caused by an upload.
struct SegmentRankStatusInfo {
  NullableText RecordID;
  RankUpdateStatus Status{};
  std::optional<SegmentRankInfo> Current;
  std::optional<SegmentRankInfo> Last;
  static void Describe(Description<SegmentRankStatusInfo>& type);
};

/// The answer to an activity upload.
struct PersonalActivityResponse {
  int64_t ActivityID = 0;
  float NewExp = 0;
  int NewCoin = 0;
  int DailyCoin = 0;
  std::vector<SegmentRankStatusInfo> UpdateRecords;
  static void Describe(Description<PersonalActivityResponse>& type);
};

/// A recorded activity on its way to the service.
struct LocalRecordData {
  int64_t ID = 0;  // 0 for a new one
  int MemberID = 0;
  ActivityType Type{};
  NullableText Title;
  DateTime CreateTime;
  int8_t TimeZone = 0;  // hours
  int16_t FTP = 0;      // W
  NullableText Equip;
  float Weight = 0;  // kg
  uint8_t CompleteFlag = 0;
  DateTime EndTime;
  float GradientScale = 0;
  uint8_t SpeedInput = 0;
  float Height = 0;
  uint8_t Sport = 0;  // a `SportMode`
  Bytes RawDatas;
  static void Describe(Description<LocalRecordData>& type);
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

/// One row of a running ranking.
struct RunningRanksInfo {
  NullableText ID;
  RankType Type{};
  int64_t ActivityID = 0;
  NullableText RecordID;
  NullableText SegmentID;
  int MemberID = 0;
  int Effort = 0;
  DateTime StartTime;
  DateTime EndTime;
  float Duration = 0;  // s
  float Distance = 0;
  float AvgPace = 0;
  float MaxPace = 0;
  float AvgCad = 0;
  float MaxCad = 0;
  float AvgSpeed = 0;
  float MaxSpeed = 0;
  float AvgHeartrate = 0;
  float MaxHeartrate = 0;
  int RTSS = 0;
  float IF = 0;
  float Gravient = 0;
  uint8_t IsValid = 0;  // 1: it counts
  NullableText DisplayName;
  NullableText Country;
  int AvatarGender = 0;
  float Weight = 0;  // kg
  float Height = 0;
  static void Describe(Description<RunningRanksInfo>& type);
};

/// The member's standing on one segment.
struct SegmentRankCheckInfo {
  bool IsExist = false;
  int Count = 0;
  std::optional<SegmentRankInfo> Rank;
  static void Describe(Description<SegmentRankCheckInfo>& type);
};

/// Asks for a page of a ranking.
struct SegmentRankListRequest {
  NullableText SegmentID;
  int Section = 0;
  RankOrder Order{};
  int PageNumber = 0;
  int PageSize = 0;
  static void Describe(Description<SegmentRankListRequest>& type);
};

/// One page of a ranking.
struct SegmentRankListInfo {
  int TotalPages = 0;
  int TotalRanks = 0;
  std::vector<SegmentRankInfo> Ranks;
  static void Describe(Description<SegmentRankListInfo>& type);
};

/// A ranking season.
struct SectionData {
  int ID = 0;
  DateTime StartTime;
  DateTime EndTime;
  static void Describe(Description<SectionData>& type);
};

/// The member's result in a season.
struct SectionRankInfo : SectionData {
  int Rank = 0;
  float Duration = 0;  // s
  static void Describe(Description<SectionRankInfo>& type);
};

struct RideUserData;
struct RideSyncData;

/// A rider's full record, sent when joining a room.
struct RideData {
  int MemberID = 0;
  NullableText DisplayName;
  NullableText Country;
  ControllerType Type{};
  int Sport = 0;  // a `SportMode`
  int AvatarRace = 0;
  int AvatarGender = 0;
  int AvatarMorph = 0;
  MemberAppearance Avatar;
  int FTP = 0;             // W
  float Weight = 0;        // kg
  NullableText RideEquip;  // JSON of an `ActivityEquipDevice`
  int PlayerID = 0;
  int Rank = 0;
  float InterDistance = 0;
  int Ping = 0;  // ms
  float Speed = 0;
  int Power = 0;  // W
  bool IsUseCadence = false;
  float Cadence = 0;
  bool IsUseHeart = false;
  float HeartRate = 0;
  float Distance = 0;
  float Duration = 0;  // s
  int Point = 0;
  int Step = 0;  // thousandths of the way to the next point
  float Offset = 0;
  float Remaining = 0;
  float WindResistance = 0;
  bool Finish = false;
  int DataTime = 0;  // ms since the room was made

  RideUserData GetUser() const;
  RideSyncData GetPlace() const;  // without a rank: that's the room's to say
  static void Describe(Description<RideData>& type);
};

/// A rider's identity as the real-time server returns it.
struct RideUserData {
  int MemberID = 0;
  NullableText DisplayName;
  NullableText Country;
  ControllerType Type{};
  int Sport = 0;  // a `SportMode`
  int AvatarRace = 0;
  int AvatarGender = 0;
  int AvatarMorph = 0;
  MemberAppearance Avatar;
  int FTP = 0;       // W
  float Weight = 0;  // kg
  NullableText RideEquip;
  int PlayerID = 0;
  static void Describe(Description<RideUserData>& type);
};

/// One rider's live state as exchanged with the real-time server.
struct RideSyncData {
  int MemberID = 0;
  int Rank = 0;
  float InterDistance = 0;
  float Remaining = 0;
  float Distance = 0;
  float Duration = 0;  // s
  float Speed = 0;
  int Power = 0;  // W
  float Cadence = 0;
  float HeartRate = 0;
  int Point = 0;
  int Step = 0;      // thousandths of the way to the next point
  int DataTime = 0;  // ms since the room was made
  bool Finish = false;
  static void Describe(Description<RideSyncData>& type);
};

/// A device description.
struct RideEquip {
  NullableText Type;
  NullableText Brand;
  NullableText Model;
  NullableText Quality;
  static void Describe(Description<RideEquip>& type);
};

/// How often the member rode one route.
struct RideRecord {
  NullableText ID;
  int Count = 0;
  DateTime LastTime;
  static void Describe(Description<RideRecord>& type);
};

}  // namespace vorlix
