// Group rides: the list, the rules and who takes part.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"
#include "sport/ride/RideEnums.h"
#include "sport/service/Rankings.h"
#include "sport/service/Workouts.h"

namespace vorlix {

/// How long one may last, and how far ahead it may begin: seconds.
constexpr double LongestGroupRide = 7 * 86400.0, FarthestGroupRide = 366 * 86400.0;

enum class GroupRideMode { Challenge, Workout, Smart };
enum class GroupRideAccess { Public, Private };
enum class GroupRideStatus {
  None = 0,
  Scheduled = 1,
  Ready = 2,
  Started = 4,
  InProgress = 7,
  Ended = 8,
  Played = 12,
  All = 15
};  // flags
enum class GroupRideFilter { None, Join };

/// A member of a group ride.
struct GroupRideMember {
  int MemberID = 0;
  NullableText DisplayName;
  NullableText Country;
  bool IsAccept = false;
  float Weight = 0;  // kg
  int FTP = 0;       // W
  static void Describe(Description<GroupRideMember>& type);
};

/// An invited member in a creation request.
struct GroupRideCreateMember {
  int MemberID = 0;
  static void Describe(Description<GroupRideCreateMember>& type);
};

/// The head of a group ride.
struct BaseGroupRide {
  int ID = 0;
  NullableText UID;
  NullableText Title;
  GroupRideAccess Access{};
  GroupRideMode Mode{};
  SportMode Sport{};
  int Section = 0;
  NullableText CoverID;
  float Intensity = 0;
  DateTime JoinTime;
  DateTime StartTime;
  DateTime EndTime;
  static void Describe(Description<BaseGroupRide>& type);
};

/// A group ride with its founder.
struct GroupRideInfo : BaseGroupRide {
  GroupRideMember Founder;
  DateTime CreateTime;
  static void Describe(Description<GroupRideInfo>& type);
};

/// One row of the group-ride list.
struct GroupRideListData : GroupRideInfo {
  NullableText Route;
  NullableText LoopCount;  // laps
  NullableText Workout;
  bool IsJoined = false;
  int AcceptMemberCount = 0;
  std::vector<GroupRideMember> Members;
  static void Describe(Description<GroupRideListData>& type);
};

/// Asks for a page of group rides.
struct GroupRideListRequest {
  int MemberID = 0;
  GroupRideStatus Status{};
  GroupRideFilter Filter{};
  int PageNumber = 0;
  int PageSize = 0;
  static void Describe(Description<GroupRideListRequest>& type);
};

/// One page of group rides.
struct GroupRideListInfo {
  int MemberID = 0;
  GroupRideStatus Status{};
  GroupRideFilter Filter{};
  int TotalPages = 0;
  int TotalGroups = 0;
  std::vector<GroupRideListData> Groups;
  static void Describe(Description<GroupRideListInfo>& type);
};

/// The route and rules of a challenge group ride.
struct GroupRideRouteTarget {
  NullableText Route;
  NullableText Type;
  bool Draft = false;
  uint8_t SpeedInput = 0;
  bool Control = false;
  int Start = 0;
  int End = 0;
  int LoopCount = 0;
  bool Gather = false;
  static void Describe(Description<GroupRideRouteTarget>& type);
};

/// A challenge group ride.
struct ChallengeGroupRideInfo {
  GroupRideInfo Info;
  GroupRideRouteTarget Target;
  std::vector<GroupRideMember> Members;
  std::vector<SegmentRankInfo> Ranks;
  static void Describe(Description<ChallengeGroupRideInfo>& type);
};

/// The body that creates a challenge group ride.
struct ChallengeGroupRideRequest : BaseGroupRide {
  int Founder = 0;
  GroupRideRouteTarget Target;
  std::vector<GroupRideCreateMember> Members;
  NullableText Mark;  // of its own: by it the service knows it again when its answer got lost
  static void Describe(Description<ChallengeGroupRideRequest>& type);
};

/// The workout of a group ride.
struct WorkoutGroupRideTarget {
  int WorkoutID = 0;
  static void Describe(Description<WorkoutGroupRideTarget>& type);
};

/// A workout group ride.
struct WorkoutGroupRideInfo {
  GroupRideInfo Info;
  TrainingWorkoutData Workout;
  std::vector<GroupRideMember> Members;
  static void Describe(Description<WorkoutGroupRideInfo>& type);
};

/// The body that creates a workout group ride.
struct WorkoutGroupRideRequest : BaseGroupRide {
  int Founder = 0;
  WorkoutGroupRideTarget Target;
  std::vector<GroupRideCreateMember> Members;
  NullableText Mark;
  static void Describe(Description<WorkoutGroupRideRequest>& type);
};

/// The group ride that a ride belongs to.
struct GroupRideRideSetting {
  GroupRideMode Mode{};
  ChallengeGroupRideInfo ModeInfo;
  static void Describe(Description<GroupRideRideSetting>& type);
};

/// The file that the service offers for a device's model and version.
struct FitEquipment {
  int ID = 0;
  NullableText Brand;
  NullableText Type;
  NullableText Model;
  NullableText Version;
  NullableText URL;
  static void Describe(Description<FitEquipment>& type);
};

}  // namespace vorlix
