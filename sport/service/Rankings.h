// Rankings of segments, and the seasons in which they count.
#pragma once
#include <optional>
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"
#include "sport/service/Appearance.h"

namespace vorlix {

enum class RankType { Route, Event, Competition, GroupRide };
enum class RankOrder { Duration, MaxPower };
enum class RankUpdateStatus { NotChange, Add, Update };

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

}  // namespace vorlix
