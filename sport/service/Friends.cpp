#include "sport/service/Friends.h"

namespace vorlix {

bool IsEver(const std::string& date) {
  return !date.empty() && date.find("0000-01-01") == date.npos && date.find("0001-01-01") == date.npos;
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

bool FriendProfile::IsRideLastTimeValid() const { return IsEver(_rideLastTimeText); }

DateTime FriendProfile::GetRideLastTime() const { return ParseDate(_rideLastTimeText).value_or(DateTime()); }

static const Registered<FriendProfile, MemberFriend, FriendRequest, SetFriendRequest, QueryMember> registered;

}  // namespace vorlix
