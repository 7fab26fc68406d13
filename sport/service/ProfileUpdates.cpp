#include "sport/service/ProfileUpdates.h"

namespace vorlix {

void ProfileUpdateRequest::Describe(Description<ProfileUpdateRequest>& type) {
  type.Field("member_id", &ProfileUpdateRequest::MemberID);
}

void ProfileCountryRequest::Describe(Description<ProfileCountryRequest>& type) {
  type.Base<ProfileUpdateRequest>().Field("member_country", &ProfileCountryRequest::Country);
}

void ProfileDisplayNameRequest::Describe(Description<ProfileDisplayNameRequest>& type) {
  type.Base<ProfileUpdateRequest>().Field("member_display_name", &ProfileDisplayNameRequest::DisplayName);
}

void ProfileFTPRequest::Describe(Description<ProfileFTPRequest>& type) {
  type.Base<ProfileUpdateRequest>().Field("member_FTP", &ProfileFTPRequest::FTP);
}

void ProfileFTPaceRequest::Describe(Description<ProfileFTPaceRequest>& type) {
  type.Base<ProfileUpdateRequest>().Field("member_FTPace", &ProfileFTPaceRequest::FTPace);
}

void ProfileBirthdayRequest::Describe(Description<ProfileBirthdayRequest>& type) {
  type.Base<ProfileUpdateRequest>().Field("member_birthday", &ProfileBirthdayRequest::Birthday);
}

void ProfileHeightRequest::Describe(Description<ProfileHeightRequest>& type) {
  type.Base<ProfileUpdateRequest>().Field("member_height", &ProfileHeightRequest::Height);
}

void ProfileWeightRequest::Describe(Description<ProfileWeightRequest>& type) {
  type.Base<ProfileUpdateRequest>().Field("member_weight", &ProfileWeightRequest::Weight);
}

void ProfileGenderRequest::Describe(Description<ProfileGenderRequest>& type) {
  type.Base<ProfileUpdateRequest>().Field("member_gender", &ProfileGenderRequest::Gender);
}

void ProfileLangRequest::Describe(Description<ProfileLangRequest>& type) {
  type.Base<ProfileUpdateRequest>().Field("member_lang", &ProfileLangRequest::Lang);
}

void ProfileAvatarRequest::Describe(Description<ProfileAvatarRequest>& type) {
  type.Field("avatar_race", &ProfileAvatarRequest::AvatarRace)
      .Field("avatar_gender", &ProfileAvatarRequest::AvatarGender)
      .Field("avatar_morph", &ProfileAvatarRequest::AvatarMorph)
      .Field("member_id", &ProfileAvatarRequest::MemberID);
}

static const Registered<ProfileUpdateRequest, ProfileCountryRequest, ProfileDisplayNameRequest, ProfileFTPRequest,
                        ProfileFTPaceRequest, ProfileBirthdayRequest, ProfileHeightRequest, ProfileWeightRequest,
                        ProfileGenderRequest, ProfileLangRequest, ProfileAvatarRequest>
    registered;

}  // namespace vorlix
