#include "sport/service/Members.h"

namespace vorlix {

void MemberDeviceInfo::Describe(Description<MemberDeviceInfo>& type) {
  type.Field("device_id", &MemberDeviceInfo::ID)
      .Field("device_platform", &MemberDeviceInfo::Platform)
      .Field("device_model", &MemberDeviceInfo::Model)
      .Field("device_create_time", &MemberDeviceInfo::CreateTime);
}

std::string SNSOAuth::FullID(std::string_view provider, std::string_view id) {
  const std::string head = std::string(provider) + "_";
  return id.starts_with(head) ? std::string(id) : head + std::string(id);
}

void SNSOAuth::Describe(Description<SNSOAuth>& type) {
  type.Field("oauth_id", &SNSOAuth::ID)
      .Field("oauth_provider", &SNSOAuth::Provider)
      .Field("oauth_display_name", &SNSOAuth::DisplayName)
      .Field("member_id", &SNSOAuth::MemberID)
      .Field("access_token", &SNSOAuth::AccessToken)
      .Field("refresh_token", &SNSOAuth::RefreshToken);
}

void MemberAccountInfo::Describe(Description<MemberAccountInfo>& type) {
  type.Field("member_id", &MemberAccountInfo::MemberID)
      .Field("member_userid", &MemberAccountInfo::UserID)
      .Field("member_email", &MemberAccountInfo::Email)
      .Field("member_email_verified", &MemberAccountInfo::IsEmailVerified)
      .Field("member_has_password", &MemberAccountInfo::IsSetPassword)
      .Field("member_join_time", &MemberAccountInfo::JoinTime)
      .Field("member_login_time", &MemberAccountInfo::LoginTime)
      .Field("member_update_time", &MemberAccountInfo::UpdateTime);
}

void MemberProfile::Describe(Description<MemberProfile>& type) {
  type.Field("member_display_name", &MemberProfile::DisplayName)
      .Field("member_country", &MemberProfile::Country)
      .Field("member_gender", &MemberProfile::Gender)
      .Field("avatar_race", &MemberProfile::AvatarRace)
      .Field("avatar_gender", &MemberProfile::AvatarGender)
      .Field("avatar_morph", &MemberProfile::AvatarMorph)
      .Field("member_gold", &MemberProfile::Gold)
      .Field("member_coin", &MemberProfile::Coin)
      .Field("member_level", &MemberProfile::Level)
      .Field("member_total_exp", &MemberProfile::TotalExp)
      .Field("member_level_start_exp", &MemberProfile::LevelStartExp)
      .Field("member_level_end_exp", &MemberProfile::LevelEndExp)
      .Field("member_height", &MemberProfile::Height)
      .Field("member_weight", &MemberProfile::Weight)
      .Field("display_units", &MemberProfile::DisplayUnit)
      .Field("member_FTP", &MemberProfile::FTP)
      .Field("member_FTPace", &MemberProfile::FTPace)
      .Field("member_HRM", &MemberProfile::HRM)
      .Field("member_LTHR", &MemberProfile::LTHR)
      .Field("member_ride_last_time", &MemberProfile::_rideLastTimeText)
      .Field("member_lang", &MemberProfile::Lang)
      .Field("member_birthday", &MemberProfile::_birthdayText);
}

void MemberRecord::Describe(Description<MemberRecord>& type) {
  type.Field("member_activity_totalDuration_sec", &MemberRecord::ActivityTotalDuration)
      .Field("member_activity_totalDistance_km", &MemberRecord::ActivityTotalDistance)
      .Field("member_activity_totalElevationGain_m", &MemberRecord::ActivityTotalElevation)
      .Field("member_activity_totalBurned_kcal", &MemberRecord::ActivityTotalBurned)
      .Field("member_login_total_day", &MemberRecord::LoginTotalDay)
      .Field("member_login_cont_day", &MemberRecord::LoginContinuousDay)
      .Field("member_ride_total_day", &MemberRecord::RideTotalDay)
      .Field("member_ride_cont_day", &MemberRecord::RideContinuousDay)
      .Field("member_high_tss_count", &MemberRecord::HighTSSCount)
      .Field("member_day_ride_count", &MemberRecord::DayTotalDay)
      .Field("member_night_ride_count", &MemberRecord::NightTotalDay)
      .Field("member_freeride_total_count", &MemberRecord::FreeRideTotalDay)
      .Field("member_freeride_complete_count", &MemberRecord::FreeRideCompleteDay)
      .Field("member_workout_total_count", &MemberRecord::WorkoutTotalDay)
      .Field("member_workout_complete_count", &MemberRecord::WorkoutCompleteDay)
      .Field("member_test_total_count", &MemberRecord::TestTotalDay)
      .Field("member_test_complete_count", &MemberRecord::TestCompleteDay)
      .Field("member_event_total_count", &MemberRecord::EventTotalDay)
      .Field("member_event_complete_count", &MemberRecord::EventCompleteDay)
      .Field("member_competition_total_count", &MemberRecord::CompetitionTotalDay)
      .Field("member_competition_complete_count", &MemberRecord::CompetitionCompleteDay);
}

void MemberAppearance::Describe(Description<MemberAppearance>& type) {
  type.Field("part_helmet_id", &MemberAppearance::HelmetId)
      .Field("part_costume_id", &MemberAppearance::CostumeId)
      .Field("part_headband_id", &MemberAppearance::HeadbandId)
      .Field("part_mask_id", &MemberAppearance::MaskId)
      .Field("part_goggles_id", &MemberAppearance::GogglesId)
      .Field("part_jersey_id", &MemberAppearance::JerseyId)
      .Field("part_shorts_id", &MemberAppearance::ShortsId)
      .Field("part_gloves_id", &MemberAppearance::GlovesId)
      .Field("part_socks_id", &MemberAppearance::SocksId)
      .Field("part_shoes_id", &MemberAppearance::ShoesId)
      .Field("part_beard_id", &MemberAppearance::BeardId)
      .Field("part_hair_id", &MemberAppearance::HairId)
      .Field("part_skin_id", &MemberAppearance::SkinId)
      .Field("part_bike_id", &MemberAppearance::BikeId)
      .Field("part_frame_id", &MemberAppearance::FrameId)
      .Field("part_wheelset_id", &MemberAppearance::WheelsetId)
      .Field("part_chain_id", &MemberAppearance::ChainId)
      .Field("part_barTape_id", &MemberAppearance::BartapeId)
      .Field("part_saddle_id", &MemberAppearance::SaddleId)
      .Field("member_appearance_update_time", &MemberAppearance::UpdateTime);
}

void FriendProfile::Describe(Description<FriendProfile>& type) {
  type.Field("member_appearance", &FriendProfile::Appearance)
      .Field("member_friend_pk", &FriendProfile::PrimaryKey)
      .Field("friend_member_id", &FriendProfile::MemberID)
      .Field("member_display_name", &FriendProfile::DisplayName)
      .Field("member_country", &FriendProfile::Country)
      .Field("member_gender", &FriendProfile::Gender)
      .Field("avatar_race", &FriendProfile::AvatarRace)
      .Field("avatar_gender", &FriendProfile::AvatarGender)
      .Field("avatar_morph", &FriendProfile::AvatarMorph)
      .Field("member_level", &FriendProfile::Level)
      .Field("member_FTP", &FriendProfile::FTP)
      .Field("member_weight", &FriendProfile::Weight)
      .Field("member_ride_last_time", &FriendProfile::_rideLastTimeText)
      .Field("member_activity_totalDuration_sec", &FriendProfile::ActivityTotalDuration)
      .Field("member_activity_totalDistance_km", &FriendProfile::ActivityTotalDistance)
      .Field("member_activity_totalElevationGain_m", &FriendProfile::ActivityTotalElevation)
      .Field("member_activity_totalBurned_kcal", &FriendProfile::ActivityTotalBurned);
}

void AbilityLevel::Describe(Description<AbilityLevel>& type) {
  type.Field("leveling_method", &AbilityLevel::Method)
      .Field("ability_type", &AbilityLevel::Type)
      .Field("ability_level", &AbilityLevel::Level);
}

void PersonalMemberInfo::Describe(Description<PersonalMemberInfo>& type) {
  type.Field("personal_account", &PersonalMemberInfo::Account)
      .Field("personal_profile", &PersonalMemberInfo::Profile)
      .Field("personal_appearance", &PersonalMemberInfo::Appearance)
      .Field("personal_record", &PersonalMemberInfo::Record)
      .Field("personal_sns_infos", &PersonalMemberInfo::SNSAuths)
      .Field("personal_friends", &PersonalMemberInfo::Friends)
      .Field("personal_eqpts", &PersonalMemberInfo::Eqpts)
      .Field("personal_ability", &PersonalMemberInfo::Abilitys);
}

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

void FriendAvatar::Describe(Description<FriendAvatar>& type) {
  type.Field("avatar_race", &FriendAvatar::AvatarRace)
      .Field("avatar_gender", &FriendAvatar::AvatarGender)
      .Field("avatar_morph", &FriendAvatar::AvatarMorph)
      .Field("avatar_wear", &FriendAvatar::AvatarWear);
}

void MemberEquipInfo::Describe(Description<MemberEquipInfo>& type) {
  type.Field("equip_mac_address", &MemberEquipInfo::MacAddress)
      .Field("equip_source", &MemberEquipInfo::Source)
      .Field("equip_model", &MemberEquipInfo::Model)
      .Field("equip_brand", &MemberEquipInfo::Brand);
}

void MemberFriend::Describe(Description<MemberFriend>& type) {
  type.Field("member_friend_pk", &MemberFriend::PrimaryKey)
      .Field("member_friend_inviter", &MemberFriend::Inviter)
      .Field("member_friend_receiver", &MemberFriend::Receiver)
      .Field("member_friend_is_accept", &MemberFriend::IsAccept)
      .Field("member_friend_create_time", &MemberFriend::CreateTime)
      .Field("member_friend_accept_time", &MemberFriend::AcceptTime);
}

void FriendRequest::Describe(Description<FriendRequest>& type) {
  type.Field("member_appearance", &FriendRequest::Appearance)
      .Field("member_friend_pk", &FriendRequest::PrimaryKey)
      .Field("friend_member_id", &FriendRequest::MemberID)
      .Field("member_display_name", &FriendRequest::DisplayName)
      .Field("member_gender", &FriendRequest::Gender)
      .Field("member_level", &FriendRequest::Level)
      .Field("member_friend_create_time", &FriendRequest::CreateTime);
}

void SetFriendRequest::Describe(Description<SetFriendRequest>& type) {
  type.Field("member_friend_inviter", &SetFriendRequest::Inviter)
      .Field("member_friend_receiver", &SetFriendRequest::Receiver);
}

void QueryMember::Describe(Description<QueryMember>& type) {
  type.Field("member_appearance", &QueryMember::Appearance)
      .Field("member_id", &QueryMember::MemberID)
      .Field("member_userid", &QueryMember::UserID)
      .Field("member_email", &QueryMember::Email)
      .Field("avatar_race", &QueryMember::AvatarRace)
      .Field("avatar_gender", &QueryMember::AvatarGender)
      .Field("avatar_morph", &QueryMember::AvatarMorph)
      .Field("member_display_name", &QueryMember::DisplayName)
      .Field("member_weight", &QueryMember::Weight)
      .Field("member_level", &QueryMember::Level)
      .Field("member_country", &QueryMember::Country)
      .Field("member_FTP", &QueryMember::FTP);
}

void AddAbilityInfo::Describe(Description<AddAbilityInfo>& type) {
  type.Field("ability_type", &AddAbilityInfo::Type)
      .Field("ability_value", &AddAbilityInfo::AbilityValue)
      .Field("ability_create_time", &AddAbilityInfo::CreateTime)
      .Field("personal_activity_id", &AddAbilityInfo::ActId);
}

void CyclingAbilityData::Describe(Description<CyclingAbilityData>& type) {
  type.Field("ability_id", &CyclingAbilityData::ID)
      .Field("ability_type", &CyclingAbilityData::Type)
      .Field("ability_value", &CyclingAbilityData::AbilityValue)
      .Field("personal_activity_id", &CyclingAbilityData::ActId)
      .Field("ability_verified_by", &CyclingAbilityData::StoreId)
      .Field("ability_verified_state", &CyclingAbilityData::State)
      .Field("ability_verified_time", &CyclingAbilityData::VerifiedTime)
      .Field("ability_create_time", &CyclingAbilityData::CreateTime);
}

void MileageStatus::Describe(Description<MileageStatus>& type) {
  type.Field("level_id", &MileageStatus::LevelID)
      .Field("target_level", &MileageStatus::TargetLevel)
      .Field("target_distance", &MileageStatus::Distance)
      .Field("reward_id", &MileageStatus::RewardID)
      .Field("reward_role", &MileageStatus::Role)
      .Field("reward_type", &MileageStatus::Type)
      .Field("reward_value", &MileageStatus::RewardValue)
      .Field("status", &MileageStatus::Status);
}

void MileageInfo::Describe(Description<MileageInfo>& type) {
  type.Field("season_id", &MileageInfo::Season)
      .Field("start_date", &MileageInfo::StartDate)
      .Field("end_date", &MileageInfo::EndDate)
      .Field("member_role_id", &MileageInfo::MemberRole)
      .Field("total_distance_km", &MileageInfo::TotalDistance)
      .Field("reward_status", &MileageInfo::RewardStatus);
}

void PartnerStoreData::Describe(Description<PartnerStoreData>& type) {
  type.Field("store_id", &PartnerStoreData::ID)
      .Field("store_tax_id", &PartnerStoreData::TexID)
      .Field("store_name", &PartnerStoreData::StoreName)
      .Field("store_logo", &PartnerStoreData::LogoURL)
      .Field("store_email", &PartnerStoreData::Email)
      .Field("store_type", &PartnerStoreData::Type)
      .Field("store_principal", &PartnerStoreData::Principal)
      .Field("store_country", &PartnerStoreData::Country)
      .Field("store_zip", &PartnerStoreData::Postal)
      .Field("store_address", &PartnerStoreData::Address)
      .Field("store_tel", &PartnerStoreData::Telephone)
      .Field("store_website", &PartnerStoreData::WebURL)
      .Field("store_create_time", &PartnerStoreData::CreateTime)
      .Field("store_update_time", &PartnerStoreData::UpdateTime);
}

void Mail::Describe(Description<Mail>& type) {
  type.Offers<&Mail::ID, &Mail::Type, &Mail::Topic, &Mail::Body, &Mail::ImgURl, &Mail::Sender, &Mail::SenderName,
              &Mail::Receiver, &Mail::SentDateTime>();
}

/// The service writes "never" as the first day of its calendar.
static bool IsDate(const std::string& text) {
  return !text.empty() && text.find("0000-01-01") == text.npos && text.find("0001-01-01") == text.npos;
}
bool MemberProfile::IsBirthdayValid() const { return IsDate(_birthdayText); }
bool MemberProfile::IsRideLastTimeValid() const { return IsDate(_rideLastTimeText); }
bool FriendProfile::IsRideLastTimeValid() const { return IsDate(_rideLastTimeText); }
DateTime MemberProfile::GetBirthday() const { return ParseDate(_birthdayText).value_or(DateTime()); }
void MemberProfile::SetBirthday(DateTime birthday) { _birthdayText = Format(birthday, "yyyy/MM/dd"); }
DateTime MemberProfile::GetRideLastTime() const { return ParseDate(_rideLastTimeText).value_or(DateTime()); }
DateTime FriendProfile::GetRideLastTime() const { return ParseDate(_rideLastTimeText).value_or(DateTime()); }

int MemberAppearance::GetPartID(int typeCode) const {
  switch (typeCode) {
    case 7:
      return HelmetId;
    case 8:
      return CostumeId;
    case 9:
      return HeadbandId;
    case 10:
      return MaskId;
    case 11:
      return GogglesId;
    case 12:
      return JerseyId;
    case 13:
      return ShortsId;
    case 14:
      return GlovesId;
    case 15:
      return SocksId;
    case 16:
      return ShoesId;
    case 18:
      return BeardId;
    case 19:
      return HairId;
    case 25:
      return SkinId;
    case 50:
      return BikeId;
    case 51:
      return FrameId;
    case 52:
      return WheelsetId;
    case 53:
      return ChainId;
    case 54:
      return BartapeId;
    case 55:
      return SaddleId;
    default:
      return -1;
  }
}

static const Registered<MemberDeviceInfo, SNSOAuth, MemberAccountInfo, MemberProfile, MemberRecord, MemberAppearance,
                        FriendProfile, AbilityLevel, PersonalMemberInfo, ProfileUpdateRequest, ProfileCountryRequest,
                        ProfileDisplayNameRequest, ProfileFTPRequest, ProfileFTPaceRequest, ProfileBirthdayRequest,
                        ProfileHeightRequest, ProfileWeightRequest, ProfileGenderRequest, ProfileLangRequest,
                        ProfileAvatarRequest, FriendAvatar, MemberEquipInfo, MemberFriend, FriendRequest,
                        SetFriendRequest, QueryMember, AddAbilityInfo, CyclingAbilityData, MileageStatus, MileageInfo,
                        PartnerStoreData, Mail>
    registered;

}  // namespace vorlix
