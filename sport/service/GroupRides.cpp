#include "sport/service/GroupRides.h"

namespace vorlix {

void GroupRideMember::Describe(Description<GroupRideMember>& type) {
  type.Field("gr_member_id", &GroupRideMember::MemberID)
      .Field("member_display_name", &GroupRideMember::DisplayName)
      .Field("member_country", &GroupRideMember::Country)
      .Field("gr_member_is_accept", &GroupRideMember::IsAccept)
      .Field("member_weight", &GroupRideMember::Weight)
      .Field("member_FTP", &GroupRideMember::FTP);
}

void GroupRideCreateMember::Describe(Description<GroupRideCreateMember>& type) {
  type.Field("gr_member_id", &GroupRideCreateMember::MemberID);
}

void BaseGroupRide::Describe(Description<BaseGroupRide>& type) {
  type.Field("gr_id", &BaseGroupRide::ID)
      .Field("gr_uid", &BaseGroupRide::UID)
      .Field("gr_title", &BaseGroupRide::Title)
      .Field("gr_access", &BaseGroupRide::Access)
      .Field("gr_mode", &BaseGroupRide::Mode)
      .Field("gr_sport", &BaseGroupRide::Sport)
      .Field("gr_section", &BaseGroupRide::Section)
      .Field("gr_cover_id", &BaseGroupRide::CoverID)
      .Field("gr_intensity", &BaseGroupRide::Intensity)
      .Field("gr_join_time", &BaseGroupRide::JoinTime)
      .Field("gr_start_time", &BaseGroupRide::StartTime)
      .Field("gr_end_time", &BaseGroupRide::EndTime);
}

void GroupRideInfo::Describe(Description<GroupRideInfo>& type) {
  type.Base<BaseGroupRide>()
      .Field("gr_founder", &GroupRideInfo::Founder)
      .Field("gr_create_time", &GroupRideInfo::CreateTime);
}

void GroupRideListData::Describe(Description<GroupRideListData>& type) {
  type.Base<GroupRideInfo>()
      .Field("gr_route_id", &GroupRideListData::Route)
      .Field("gr_loop_count", &GroupRideListData::LoopCount)
      .Field("workout_title", &GroupRideListData::Workout)
      .Field("gr_is_joined", &GroupRideListData::IsJoined)
      .Field("gr_accept_member_count", &GroupRideListData::AcceptMemberCount)
      .Field("gr_members", &GroupRideListData::Members);
}

void GroupRideListRequest::Describe(Description<GroupRideListRequest>& type) {
  type.Field("member_id", &GroupRideListRequest::MemberID)
      .Field("gr_status", &GroupRideListRequest::Status)
      .Field("gr_filter", &GroupRideListRequest::Filter)
      .Field("page_number", &GroupRideListRequest::PageNumber)
      .Field("page_size", &GroupRideListRequest::PageSize);
}

void GroupRideListInfo::Describe(Description<GroupRideListInfo>& type) {
  type.Field("member_id", &GroupRideListInfo::MemberID)
      .Field("gr_status", &GroupRideListInfo::Status)
      .Field("gr_filter", &GroupRideListInfo::Filter)
      .Field("total_pages", &GroupRideListInfo::TotalPages)
      .Field("total_groups", &GroupRideListInfo::TotalGroups)
      .Field("gr_data", &GroupRideListInfo::Groups);
}

void GroupRideRouteTarget::Describe(Description<GroupRideRouteTarget>& type) {
  type.Field("gr_route_id", &GroupRideRouteTarget::Route)
      .Field("competition_type", &GroupRideRouteTarget::Type)
      .Field("wind_draft", &GroupRideRouteTarget::Draft)
      .Field("speed_input", &GroupRideRouteTarget::SpeedInput)
      .Field("trainer_control", &GroupRideRouteTarget::Control)
      .Field("gr_start_segment", &GroupRideRouteTarget::Start)
      .Field("gr_end_segment", &GroupRideRouteTarget::End)
      .Field("gr_loop_count", &GroupRideRouteTarget::LoopCount)
      .Field("gr_gather", &GroupRideRouteTarget::Gather);
}

void ChallengeGroupRideInfo::Describe(Description<ChallengeGroupRideInfo>& type) {
  type.Field("gr_info", &ChallengeGroupRideInfo::Info)
      .Field("gr_route_target", &ChallengeGroupRideInfo::Target)
      .Field("gr_members", &ChallengeGroupRideInfo::Members)
      .Field("gr_ranks", &ChallengeGroupRideInfo::Ranks);
}

void ChallengeGroupRideRequest::Describe(Description<ChallengeGroupRideRequest>& type) {
  type.Base<BaseGroupRide>()
      .Field("gr_founder", &ChallengeGroupRideRequest::Founder)
      .Field("gr_route_target", &ChallengeGroupRideRequest::Target)
      .Field("gr_members", &ChallengeGroupRideRequest::Members)
      .Field("gr_mark", &ChallengeGroupRideRequest::Mark);
}

void WorkoutGroupRideTarget::Describe(Description<WorkoutGroupRideTarget>& type) {
  type.Field("workout_id", &WorkoutGroupRideTarget::WorkoutID);
}

void WorkoutGroupRideInfo::Describe(Description<WorkoutGroupRideInfo>& type) {
  type.Field("gr_info", &WorkoutGroupRideInfo::Info)
      .Field("gr_workout", &WorkoutGroupRideInfo::Workout)
      .Field("gr_members", &WorkoutGroupRideInfo::Members);
}

void WorkoutGroupRideRequest::Describe(Description<WorkoutGroupRideRequest>& type) {
  type.Base<BaseGroupRide>()
      .Field("gr_founder", &WorkoutGroupRideRequest::Founder)
      .Field("gr_workout_target", &WorkoutGroupRideRequest::Target)
      .Field("gr_members", &WorkoutGroupRideRequest::Members)
      .Field("gr_mark", &WorkoutGroupRideRequest::Mark);
}

void GroupRideRideSetting::Describe(Description<GroupRideRideSetting>& type) {
  type.Offers<&GroupRideRideSetting::Mode, &GroupRideRideSetting::ModeInfo>();
}

void FitEquipment::Describe(Description<FitEquipment>& type) {
  type.Offers<&FitEquipment::ID, &FitEquipment::Brand, &FitEquipment::Type, &FitEquipment::Model,
              &FitEquipment::Version, &FitEquipment::URL>();
}

static const Registered<GroupRideMember, GroupRideCreateMember, BaseGroupRide, GroupRideInfo, GroupRideListData,
                        GroupRideListRequest, GroupRideListInfo, GroupRideRouteTarget, ChallengeGroupRideInfo,
                        ChallengeGroupRideRequest, WorkoutGroupRideTarget, WorkoutGroupRideInfo,
                        WorkoutGroupRideRequest, GroupRideRideSetting, FitEquipment>
    registered;

}  // namespace vorlix
