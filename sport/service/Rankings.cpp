#include "sport/service/Rankings.h"

namespace vorlix {

void BaseSegmentRank::Describe(Description<BaseSegmentRank>& type) {
  type.Field("record_id", &BaseSegmentRank::ID)
      .Field("record_type", &BaseSegmentRank::Type)
      .Field("personal_activity_id", &BaseSegmentRank::ActivityID)
      .Field("record_ride_id", &BaseSegmentRank::RecordID)
      .Field("segment_id", &BaseSegmentRank::SegmentID)
      .Field("member_id", &BaseSegmentRank::MemberID)
      .Field("record_effort", &BaseSegmentRank::Effort)
      .Field("record_section", &BaseSegmentRank::Section)
      .Field("record_start_time", &BaseSegmentRank::StartTime)
      .Field("record_end_time", &BaseSegmentRank::EndTime)
      .Field("record_duration", &BaseSegmentRank::Duration)
      .Field("record_distance", &BaseSegmentRank::Distance)
      .Field("record_nPower", &BaseSegmentRank::NPower)
      .Field("record_avgPower", &BaseSegmentRank::AvgPower)
      .Field("record_maxPower", &BaseSegmentRank::MaxPower)
      .Field("record_avgCadence", &BaseSegmentRank::AvgCadence)
      .Field("record_maxCadence", &BaseSegmentRank::MaxCadence)
      .Field("record_avgSpeed", &BaseSegmentRank::AvgSpeed)
      .Field("record_maxSpeed", &BaseSegmentRank::MaxSpeed)
      .Field("record_avgHR", &BaseSegmentRank::AvgHeartrate)
      .Field("record_maxHR", &BaseSegmentRank::MaxHeartrate)
      .Field("record_work", &BaseSegmentRank::Work)
      .Field("record_TSS", &BaseSegmentRank::TSS)
      .Field("record_VI", &BaseSegmentRank::VI)
      .Field("record_IF", &BaseSegmentRank::IF)
      .Field("record_EF", &BaseSegmentRank::EF)
      .Field("record_PW_HR", &BaseSegmentRank::PWHR)
      .Field("record_isValid", &BaseSegmentRank::IsValid);
}

void SegmentRankInfo::Describe(Description<SegmentRankInfo>& type) {
  type.Field("record_info", &SegmentRankInfo::Record)
      .Field("record_appearance", &SegmentRankInfo::Appearance)
      .Field("rankindex", &SegmentRankInfo::Index)
      .Field("ranking", &SegmentRankInfo::Ranking)
      .Field("member_display_name", &SegmentRankInfo::DisplayName)
      .Field("member_country", &SegmentRankInfo::Country)
      .Field("member_gender", &SegmentRankInfo::Gender)
      .Field("avatar_race", &SegmentRankInfo::AvatarRace)
      .Field("avatar_gender", &SegmentRankInfo::AvatarGender)
      .Field("avatar_morph", &SegmentRankInfo::AvatarMorph)
      .Field("personal_activity_weight", &SegmentRankInfo::Weight)
      .Field("personal_activity_device_quality", &SegmentRankInfo::Quality)
      .Field("device_platform", &SegmentRankInfo::DevicePlatform)
      .Field("device_model", &SegmentRankInfo::DeviceModel)
      .Field("control_brand", &SegmentRankInfo::ControlBrand)
      .Field("control_model", &SegmentRankInfo::ControlModel);
}

void SegmentRankStatusInfo::Describe(Description<SegmentRankStatusInfo>& type) {
  type.Field("rank_record_id", &SegmentRankStatusInfo::RecordID)
      .Field("rank_status", &SegmentRankStatusInfo::Status)
      .Field("rank_current", &SegmentRankStatusInfo::Current)
      .Field("rank_last", &SegmentRankStatusInfo::Last);
}

void RunningRanksInfo::Describe(Description<RunningRanksInfo>& type) {
  type.Field("record_id", &RunningRanksInfo::ID)
      .Field("record_type", &RunningRanksInfo::Type)
      .Field("personal_activity_id", &RunningRanksInfo::ActivityID)
      .Field("record_ride_id", &RunningRanksInfo::RecordID)
      .Field("segment_id", &RunningRanksInfo::SegmentID)
      .Field("member_id", &RunningRanksInfo::MemberID)
      .Field("record_effort", &RunningRanksInfo::Effort)
      .Field("record_start_time", &RunningRanksInfo::StartTime)
      .Field("record_end_time", &RunningRanksInfo::EndTime)
      .Field("record_duration", &RunningRanksInfo::Duration)
      .Field("record_distance", &RunningRanksInfo::Distance)
      .Field("record_avgPace", &RunningRanksInfo::AvgPace)
      .Field("record_maxPace", &RunningRanksInfo::MaxPace)
      .Field("record_avgCadence", &RunningRanksInfo::AvgCad)
      .Field("record_maxCadence", &RunningRanksInfo::MaxCad)
      .Field("record_avgSpeed", &RunningRanksInfo::AvgSpeed)
      .Field("record_maxSpeed", &RunningRanksInfo::MaxSpeed)
      .Field("record_avgHR", &RunningRanksInfo::AvgHeartrate)
      .Field("record_maxHR", &RunningRanksInfo::MaxHeartrate)
      .Field("record_rTSS", &RunningRanksInfo::RTSS)
      .Field("record_IF", &RunningRanksInfo::IF)
      .Field("record_gradient", &RunningRanksInfo::Gravient)
      .Field("record_isValid", &RunningRanksInfo::IsValid)
      .Field("member_display_name", &RunningRanksInfo::DisplayName)
      .Field("member_country", &RunningRanksInfo::Country)
      .Field("avatar_gender", &RunningRanksInfo::AvatarGender)
      .Field("personal_activity_weight", &RunningRanksInfo::Weight)
      .Field("personal_activity_height", &RunningRanksInfo::Height);
}

void SegmentRankCheckInfo::Describe(Description<SegmentRankCheckInfo>& type) {
  type.Field("rank_is_exist", &SegmentRankCheckInfo::IsExist)
      .Field("rank_total_count", &SegmentRankCheckInfo::Count)
      .Field("rank_record", &SegmentRankCheckInfo::Rank);
}

void SegmentRankListRequest::Describe(Description<SegmentRankListRequest>& type) {
  type.Field("segment_id", &SegmentRankListRequest::SegmentID)
      .Field("record_section", &SegmentRankListRequest::Section)
      .Field("rank_order", &SegmentRankListRequest::Order)
      .Field("page_number", &SegmentRankListRequest::PageNumber)
      .Field("page_size", &SegmentRankListRequest::PageSize);
}

void SegmentRankListInfo::Describe(Description<SegmentRankListInfo>& type) {
  type.Field("total_pages", &SegmentRankListInfo::TotalPages)
      .Field("total_ranks", &SegmentRankListInfo::TotalRanks)
      .Field("rank_data", &SegmentRankListInfo::Ranks);
}

void SectionData::Describe(Description<SectionData>& type) {
  type.Field("section_id", &SectionData::ID)
      .Field("section_start_time", &SectionData::StartTime)
      .Field("section_end_time", &SectionData::EndTime);
}

void SectionRankInfo::Describe(Description<SectionRankInfo>& type) {
  type.Base<SectionData>()
      .Field("section_rank", &SectionRankInfo::Rank)
      .Field("section_duration", &SectionRankInfo::Duration);
}

static const Registered<BaseSegmentRank, SegmentRankInfo, SegmentRankStatusInfo, RunningRanksInfo, SegmentRankCheckInfo,
                        SegmentRankListRequest, SegmentRankListInfo, SectionData, SectionRankInfo>
    registered;

}  // namespace vorlix
