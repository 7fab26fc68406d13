// A member: account, profile, totals.
#pragma once
#include <vector>

#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"
#include "sport/service/Abilities.h"
#include "sport/service/Friends.h"

namespace vorlix {

enum class SocialProvider { NONE, FACEBOOK, TWITTER, LINE, WECHAT, GOOGLE, STRAVA, APPLE, BIONIME, EXLINK };
enum class UnitsType { Metric, Imperial };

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

}  // namespace vorlix
