// Changes of a member's profile, a field each.
#pragma once
#include "engine/reflect/Description.h"
#include "engine/reflect/NullableText.h"
#include "sport/service/Members.h"

namespace vorlix {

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

}  // namespace vorlix
