#include "sport/service/Members.h"

namespace vorlix {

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

bool MemberProfile::IsBirthdayValid() const { return IsEver(_birthdayText); }

bool MemberProfile::IsRideLastTimeValid() const { return IsEver(_rideLastTimeText); }

DateTime MemberProfile::GetBirthday() const { return ParseDate(_birthdayText).value_or(DateTime()); }

void MemberProfile::SetBirthday(DateTime birthday) { _birthdayText = Format(birthday, "yyyy/MM/dd"); }

DateTime MemberProfile::GetRideLastTime() const { return ParseDate(_rideLastTimeText).value_or(DateTime()); }

static const Registered<SNSOAuth, MemberAccountInfo, MemberProfile, MemberRecord, PersonalMemberInfo> registered;

}  // namespace vorlix
