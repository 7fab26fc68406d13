// The route catalogue, with the events and competitions that take place on it.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"
#include "sport/service/Rankings.h"

namespace vorlix {

/// One route point.
struct RouteSegmentV2 {
  NullableText ID;
  NullableText RouteID;
  int Index = 0;
  float FromStartDistance = 0;
  float ToNextDistance = 0;
  float Elevation = 0;
  bool IsEntryPoint = false;
  int Point = 0;
  static void Describe(Description<RouteSegmentV2>& type);
};

/// Where a resource's files lie.
struct RouteDownloadInfo {
  NullableText RootPath;
  NullableText RecordFile;
  static void Describe(Description<RouteDownloadInfo>& type);
};

/// A route's 3D resource.
struct RouteResource {
  NullableText ID;
  NullableText Route;
  NullableText Platform;
  int Branch = 0;
  uint8_t Offset = 0;  // bytes before a bundle begins
  NullableText DNS;
  RouteDownloadInfo URLList;
  static void Describe(Description<RouteResource>& type);
};

/// A route's video resource.
struct VideoResource {
  NullableText ID;
  NullableText Route;
  NullableText Platform;
  int Branch = 0;
  uint8_t Offset = 0;  // bytes before a bundle begins
  NullableText DNS;
  NullableText Video_URL;
  RouteDownloadInfo URLList;
  static void Describe(Description<VideoResource>& type);
};

/// One route of the catalogue.
struct RouteV2 {
  NullableText ID;
  int Index = 0;
  NullableText Location;
  NullableText Country;
  float AvgSlope = 0;  // %
  float Distance = 0;
  float ElevationGain = 0;
  float ElevationMin = 0;
  float ElevationMax = 0;
  NullableText Difficulty;
  NullableText Level;
  float AvgPositiveSlope = 0;  // %
  float ClimbDistance = 0;
  std::map<std::string, float> SlopeDistribution;
  bool IsShowSlopeLine = false;
  int WarmupTimeBasic = 0;
  int WarmupTimeRecommand = 0;
  NullableText Sort;
  NullableText Status;
  bool IsLoop = false;
  NullableText Sponsor;
  std::vector<std::string> Mode;
  std::vector<std::string> Display;  // "world", "video"
  std::vector<RouteSegmentV2> SegmentInfos;
  DateTime CreateTime;
  std::optional<DateTime> UpdateTime;
  bool IsDefault = false;
  RouteResource Resource;
  std::optional<VideoResource> Video;

  /// Places where riders may start; a route needs 3 route points for them, a loop 2.
  std::vector<RouteSegmentV2> GetEntrySegments() const;
  int GetEntrySegmentCount() const { return int(GetEntrySegments().size()); }
  std::optional<RouteSegmentV2> GetEntrySegment(int index) const;
  RouteSegmentV2 GetFirstPoint() const;
  RouteSegmentV2 GetLastPoint() const;  // a loop ends where it begins
  /// Kilometres from one of these places to another; an end below 0 is the route's own.
  float GetRideDistance(int start, int end, int laps) const;
  /// Where a full ride ends; a loop's start, one length further.
  RouteSegmentV2 GetRouteFinalPoint() const;
  static void Describe(Description<RouteV2>& type);
};

/// A scheduled group event on a route.
struct ScheduledEvent {
  NullableText ID;
  int Section = 0;
  NullableText Sponsor;
  bool IsPush = false;
  NullableText Route;
  int StartSegment = 0;
  int EndSegment = 0;
  int TotalLap = 0;
  DateTime StartTime;
  DateTime EndTime;
  NullableText CoverURL;
  NullableText TVURL;
  NullableText Reward;
  NullableText Note;
  static void Describe(Description<ScheduledEvent>& type);
};

/// The event inside a route of the list.
struct ScheduledEventAccess : ScheduledEvent {
  static void Describe(Description<ScheduledEventAccess>& type);
};

/// An event of a route with the member's result.
struct ScheduledEventRank : ScheduledEvent {
  bool IsValid = false;
  std::optional<SegmentRankInfo> Rank;
  static void Describe(Description<ScheduledEventRank>& type);
};

/// One route as listed for the member.
struct RouteResponse {
  RouteV2 Route;
  bool IsEventInProgress = false;
  std::optional<ScheduledEventAccess> Event;
  static void Describe(Description<RouteResponse>& type);
};

/// One competition. Its times travel as texts.
struct Competition {
  NullableText ID;
  int Index = 0;
  int Section = 0;
  NullableText Sponsor;
  NullableText Group;
  NullableText League;
  NullableText Type;
  bool Draft = false;
  uint8_t SpeedInput = 0;
  bool Control = false;
  NullableText CloseType;
  int CloseDuration = 0;
  NullableText Route;
  int StartSegment = 0;
  int EndSegment = 0;
  int TotalLap = 0;
  NullableText JoinTime;      // from then on riders may come
  NullableText JoinLastTime;  // and until then
  NullableText StartTime;
  NullableText CloseTime;
  NullableText CoverURL;
  NullableText TVURL;
  NullableText Reward;
  NullableText ResultURL;

  bool IsJoinTimeValid() const;
  bool IsJoinLastTimeValid() const;
  bool IsStartTimeValid() const;
  bool IsCloseTimeValid() const;
  // The beginning of time where there's none.
  DateTime GetJoinTime() const;
  DateTime GetJoinLastTime() const;
  DateTime GetStartTime() const;
  DateTime GetCloseTime() const;
  static void Describe(Description<Competition>& type);
};

/// The row of the competition list.
struct CompetitionWithAccess : Competition {
  static void Describe(Description<CompetitionWithAccess>& type);
};

/// A row of the ended competitions.
struct CompetitionWithIsParticipate : Competition {
  bool IsParticipate = false;
  static void Describe(Description<CompetitionWithIsParticipate>& type);
};

}  // namespace vorlix
