// Friends, those who'd like to be, and the search for them.
#pragma once
#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"
#include "sport/service/Appearance.h"

namespace vorlix {

/// False for "never", which the service writes as the first day of its calendar.
bool IsEver(const std::string& date);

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

}  // namespace vorlix
