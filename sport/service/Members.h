// What the service knows of members: account, profile, outfit, friends, rewards, mail.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"

namespace vorlix {

enum class PlatformType { Windows, iOS, Android, Linux, tvOS, macOS, Unknown };
enum class SocialProvider { NONE, FACEBOOK, TWITTER, LINE, WECHAT, GOOGLE, STRAVA, APPLE, BIONIME, EXLINK };
enum class GenderType { Male, Female, Other, None };
enum class UnitsType { Metric, Imperial };
enum class SourceType { BLE, ANT, Unknown };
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
enum class RewardType { Equip, Coin };
enum class RewardStatus { Pending, Claimed };
enum class PartnerStoreType { BIKE, MALL };

/// The phone or computer.
struct MemberDeviceInfo {
  NullableText ID = "Unknown";
  PlatformType Platform = PlatformType::Unknown;
  NullableText Model = "Unknown";
  DateTime CreateTime;
  static void Describe(Description<MemberDeviceInfo>& type);
};

/// One linked outside account.
struct SNSOAuth {
  NullableText ID;  // see `FullID`
  SocialProvider Provider{};
  NullableText DisplayName;
  int MemberID = 0;
  NullableText AccessToken;
  NullableText RefreshToken;
  /// An account of another service has one id wherever it's named: "STRAVA_4711".
  static std::string FullID(std::string_view provider, std::string_view id);
  static void Describe(Description<SNSOAuth>& type);
};

/// The account behind a member.
struct MemberAccountInfo {
  int MemberID = 0;
  NullableText UserID;
  NullableText Email;
  bool IsEmailVerified = false;
  bool IsSetPassword = false;  // who signs in through another service may have none
  DateTime JoinTime;
  DateTime LoginTime;
  DateTime UpdateTime;
  static void Describe(Description<MemberAccountInfo>& type);
};

/// Birthday and last ride travel as texts: read them through the functions below.
struct MemberProfile {
  NullableText DisplayName;
  NullableText Country;
  GenderType Gender{};
  int AvatarRace = 0;
  int AvatarGender = 0;
  int AvatarMorph = 0;
  int Gold = 0;
  int Coin = 0;
  int Level = 0;
  float TotalExp = 0;
  int LevelStartExp = 0;
  int LevelEndExp = 0;
  float Height = 0;
  float Weight = 0;  // kg
  UnitsType DisplayUnit{};
  int FTP = 0;  // W
  int FTPace = 0;
  float HRM = 0;   // bpm, the highest
  float LTHR = 0;  // bpm at the lactate threshold
  NullableText _rideLastTimeText;
  NullableText Lang;
  NullableText _birthdayText;

  /// False for "never", which the service writes as the first day of all.
  bool IsBirthdayValid() const;
  bool IsRideLastTimeValid() const;
  DateTime GetBirthday() const;
  void SetBirthday(DateTime birthday);
  DateTime GetRideLastTime() const;
  static void Describe(Description<MemberProfile>& type);
};

/// The member's totals and counters.
struct MemberRecord {
  float ActivityTotalDuration = 0;   // s
  float ActivityTotalDistance = 0;   // km
  float ActivityTotalElevation = 0;  // m
  float ActivityTotalBurned = 0;     // kcal
  int LoginTotalDay = 0;
  int LoginContinuousDay = 0;
  int RideTotalDay = 0;
  int RideContinuousDay = 0;
  int HighTSSCount = 0;
  int DayTotalDay = 0;
  int NightTotalDay = 0;
  int FreeRideTotalDay = 0;
  int FreeRideCompleteDay = 0;
  int WorkoutTotalDay = 0;
  int WorkoutCompleteDay = 0;
  int TestTotalDay = 0;
  int TestCompleteDay = 0;
  int EventTotalDay = 0;
  int EventCompleteDay = 0;
  int CompetitionTotalDay = 0;
  int CompetitionCompleteDay = 0;
  static void Describe(Description<MemberRecord>& type);
};

/// Outfit and bike of the avatar, by item ids of the equipment catalogue.
struct MemberAppearance {
  int HelmetId = 0;
  int CostumeId = 0;
  int HeadbandId = 0;
  int MaskId = 0;
  int GogglesId = 0;
  int JerseyId = 0;
  int ShortsId = 0;
  int GlovesId = 0;
  int SocksId = 0;
  int ShoesId = 0;
  int BeardId = 0;
  int HairId = 0;
  int SkinId = 0;
  int BikeId = 0;
  int FrameId = 0;
  int WheelsetId = 0;
  int ChainId = 0;
  int BartapeId = 0;
  int SaddleId = 0;
  DateTime UpdateTime;

  /// The item of an avatar part by its type code (7 helmet … 55 saddle); -1 for a code without one.
  int GetPartID(int typeCode) const;
  static void Describe(Description<MemberAppearance>& type);
};

/// One friend of the member.
struct FriendProfile {
  MemberAppearance Appearance;
  NullableText PrimaryKey;
  int MemberID = 0;
  NullableText DisplayName;
  NullableText Country;
  GenderType Gender{};
  int AvatarRace = 0;
  int AvatarGender = 0;
  int AvatarMorph = 0;
  int Level = 0;
  int FTP = 0;       // W
  float Weight = 0;  // kg
  NullableText _rideLastTimeText;
  float ActivityTotalDuration = 0;   // s
  float ActivityTotalDistance = 0;   // km
  float ActivityTotalElevation = 0;  // m
  float ActivityTotalBurned = 0;     // kcal

  bool IsRideLastTimeValid() const;
  DateTime GetRideLastTime() const;
  static void Describe(Description<FriendProfile>& type);
};

/// One ability grade.
struct AbilityLevel {
  NullableText Method;
  NullableText Type;
  int Level = 0;
  static void Describe(Description<AbilityLevel>& type);
};

/// Everything about the member, as it comes with signing in.
struct PersonalMemberInfo {
  MemberAccountInfo Account;
  MemberProfile Profile;
  MemberAppearance Appearance;
  MemberRecord Record;
  std::vector<SNSOAuth> SNSAuths;
  std::vector<FriendProfile> Friends;
  std::vector<int> Eqpts;
  std::vector<AbilityLevel> Abilitys;
  static void Describe(Description<PersonalMemberInfo>& type);
};

/// The base of the updates of one field.
struct ProfileUpdateRequest {
  int MemberID = 0;
  static void Describe(Description<ProfileUpdateRequest>& type);
};

struct ProfileCountryRequest : ProfileUpdateRequest {
  NullableText Country;
  static void Describe(Description<ProfileCountryRequest>& type);
};

struct ProfileDisplayNameRequest : ProfileUpdateRequest {
  NullableText DisplayName;
  static void Describe(Description<ProfileDisplayNameRequest>& type);
};

struct ProfileFTPRequest : ProfileUpdateRequest {
  int FTP = 0;  // W
  static void Describe(Description<ProfileFTPRequest>& type);
};

struct ProfileFTPaceRequest : ProfileUpdateRequest {
  int FTPace = 0;
  static void Describe(Description<ProfileFTPaceRequest>& type);
};

struct ProfileBirthdayRequest : ProfileUpdateRequest {
  DateTime Birthday;
  static void Describe(Description<ProfileBirthdayRequest>& type);
};

struct ProfileHeightRequest : ProfileUpdateRequest {
  float Height = 0;
  static void Describe(Description<ProfileHeightRequest>& type);
};

struct ProfileWeightRequest : ProfileUpdateRequest {
  float Weight = 0;  // kg
  static void Describe(Description<ProfileWeightRequest>& type);
};

struct ProfileGenderRequest : ProfileUpdateRequest {
  GenderType Gender{};
  static void Describe(Description<ProfileGenderRequest>& type);
};

struct ProfileLangRequest : ProfileUpdateRequest {
  NullableText Lang;
  static void Describe(Description<ProfileLangRequest>& type);
};

/// Three fields at once.
struct ProfileAvatarRequest {
  int AvatarRace = 0;
  int AvatarGender = 0;
  int AvatarMorph = 0;
  int MemberID = 0;
  static void Describe(Description<ProfileAvatarRequest>& type);
};

/// The answer of the friend-avatar request.
struct FriendAvatar {
  int AvatarRace = 0;
  int AvatarGender = 0;
  int AvatarMorph = 0;
  MemberAppearance AvatarWear;
  static void Describe(Description<FriendAvatar>& type);
};

/// One sensor or trainer used in an activity.
struct MemberEquipInfo {
  NullableText MacAddress = "Unknown";
  SourceType Source = SourceType::Unknown;
  NullableText Model = "Unknown";
  NullableText Brand = "Unknown";
  static void Describe(Description<MemberEquipInfo>& type);
};

/// A friendship as the service stores it.
struct MemberFriend {
  int PrimaryKey = 0;
  int Inviter = 0;
  int Receiver = 0;
  bool IsAccept = false;
  DateTime CreateTime;
  DateTime AcceptTime;
  static void Describe(Description<MemberFriend>& type);
};

/// A friend request received by the member.
struct FriendRequest {
  MemberAppearance Appearance;
  NullableText PrimaryKey;
  int MemberID = 0;
  NullableText DisplayName;
  GenderType Gender{};
  int Level = 0;
  DateTime CreateTime;
  static void Describe(Description<FriendRequest>& type);
};

/// The body of a new friend request.
struct SetFriendRequest {
  int Inviter = 0;  // the member himself
  int Receiver = 0;
  static void Describe(Description<SetFriendRequest>& type);
};

/// One row of a member search.
struct QueryMember {
  MemberAppearance Appearance;
  int MemberID = 0;
  NullableText UserID;
  NullableText Email;
  int AvatarRace = 0;
  int AvatarGender = 0;
  int AvatarMorph = 0;
  NullableText DisplayName;
  float Weight = 0;  // kg
  int Level = 0;
  NullableText Country;
  int FTP = 0;  // W
  static void Describe(Description<QueryMember>& type);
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

/// A partner shop.
struct PartnerStoreData {
  int ID = 0;
  int TexID = 0;
  NullableText StoreName;
  NullableText LogoURL;
  NullableText Email;
  PartnerStoreType Type{};
  NullableText Principal;
  NullableText Country;
  int Postal = 0;
  NullableText Address;
  NullableText Telephone;
  NullableText WebURL;
  DateTime CreateTime;
  DateTime UpdateTime;
  static void Describe(Description<PartnerStoreData>& type);
};

/// One mail of the member's in-box.
struct Mail {
  int ID = 0;
  NullableText Type;
  std::map<std::string, std::string> Topic;
  std::map<std::string, std::string> Body;
  NullableText ImgURl;
  int Sender = 0;
  NullableText SenderName;
  int Receiver = 0;
  DateTime SentDateTime;
  static void Describe(Description<Mail>& type);
};

}  // namespace vorlix
