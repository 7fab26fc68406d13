#include "sport/service/Activities.h"

namespace vorlix {

void BaseActivity::Describe(Description<BaseActivity>& type) {
  type.Field("activity_id", &BaseActivity::ID)
      .Field("member_id", &BaseActivity::MemberID)
      .Field("activity_type", &BaseActivity::Type)
      .Field("sport_mode", &BaseActivity::Sport)
      .Field("activity_speed_input", &BaseActivity::SpeedInput)
      .Field("activity_title", &BaseActivity::Title)
      .Field("activity_distance_km", &BaseActivity::Distance)
      .Field("activity_duration_sec", &BaseActivity::Duration)
      .Field("activity_gradient", &BaseActivity::GradientChange)
      .Field("activity_TSS", &BaseActivity::TSS)
      .Field("activity_new_exp", &BaseActivity::NewExp)
      .Field("activity_new_coin", &BaseActivity::NewCoin)
      .Field("activity_daily_coin", &BaseActivity::DailyCoin)
      .Field("activity_create_time", &BaseActivity::CreateTime)
      .Field("activity_end_time", &BaseActivity::EndTime);
}

void ActivityListRequest::Describe(Description<ActivityListRequest>& type) {
  type.Field("member_id", &ActivityListRequest::MemberID)
      .Field("page_number", &ActivityListRequest::PageNumber)
      .Field("page_size", &ActivityListRequest::PageSize);
}

void ActivityListInfo::Describe(Description<ActivityListInfo>& type) {
  type.Base<ActivityListRequest>()
      .Field("total_pages", &ActivityListInfo::TotalPages)
      .Field("total_activities", &ActivityListInfo::TotalActivities)
      .Field("activity_data", &ActivityListInfo::Activities);
}

void PersonalActivity::Describe(Description<PersonalActivity>& type) {
  type.Base<BaseActivity>()
      .Field("section_id", &PersonalActivity::Section)
      .Field("activity_isCompleted", &PersonalActivity::IsComplete)
      .Field("activity_elevationGain_m", &PersonalActivity::ElevationGain)
      .Field("activity_weight", &PersonalActivity::Weight)
      .Field("activity_height", &PersonalActivity::Height)
      .Field("activity_avgPower_watt", &PersonalActivity::AvgPower)
      .Field("activity_maxPower_watt", &PersonalActivity::MaxPower)
      .Field("activity_nPower_watt", &PersonalActivity::NPower)
      .Field("activity_avgCadence_rpm", &PersonalActivity::AvgCadence)
      .Field("activity_maxCadence_rpm", &PersonalActivity::MaxCadence)
      .Field("activity_avgPulse_bpm", &PersonalActivity::AvgHearteRate)
      .Field("activity_maxPulse_bpm", &PersonalActivity::MaxHearteRate)
      .Field("activity_HRM", &PersonalActivity::HRM)
      .Field("activity_LTHR", &PersonalActivity::LTHR)
      .Field("activity_avgSpeed_kph", &PersonalActivity::AvgSpeed)
      .Field("activity_maxSpeed_kph", &PersonalActivity::MaxSpeed)
      .Field("activity_burned_kcal", &PersonalActivity::BurnedCalories)
      .Field("activity_FTP", &PersonalActivity::FTP)
      .Field("activity_work", &PersonalActivity::Work)
      .Field("activity_VI", &PersonalActivity::VI)
      .Field("activity_IF", &PersonalActivity::IF)
      .Field("activity_EF", &PersonalActivity::EF)
      .Field("activity_PW_HR", &PersonalActivity::PWHR)
      .Field("activity_timezone", &PersonalActivity::TimeZone)
      .Field("activity_device_quality", &PersonalActivity::Quality)
      .Field("activity_rawdata", &PersonalActivity::RawData);
}

void ActivityEquipDevice::Describe(Description<ActivityEquipDevice>& type) {
  type.Field("quality", &ActivityEquipDevice::Quality)
      .Field("device", &ActivityEquipDevice::Device)
      .Field("equip_control", &ActivityEquipDevice::Control)
      .Field("equip_power", &ActivityEquipDevice::Power)
      .Field("equip_cadence", &ActivityEquipDevice::Cadence)
      .Field("equip_speed", &ActivityEquipDevice::Speed)
      .Field("equip_heartrate", &ActivityEquipDevice::Heartrate);
}

void PersonalActivityWithInfo::Describe(Description<PersonalActivityWithInfo>& type) {
  type.Field("activity_file", &PersonalActivityWithInfo::Activity)
      .Field("activity_equip_device", &PersonalActivityWithInfo::DeviceEquip);
}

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

void PersonalActivityResponse::Describe(Description<PersonalActivityResponse>& type) {
  type.Field("activity_id", &PersonalActivityResponse::ActivityID)
      .Field("new_exp", &PersonalActivityResponse::NewExp)
      .Field("new_coin", &PersonalActivityResponse::NewCoin)
      .Field("daily_coin", &PersonalActivityResponse::DailyCoin)
      .Field("record_update_list", &PersonalActivityResponse::UpdateRecords);
}

void LocalRecordData::Describe(Description<LocalRecordData>& type) {
  type.Field("activity_id", &LocalRecordData::ID)
      .Field("member_id", &LocalRecordData::MemberID)
      .Field("activity_type", &LocalRecordData::Type)
      .Field("activity_title", &LocalRecordData::Title)
      .Field("activity_create_time", &LocalRecordData::CreateTime)
      .Field("activity_timezone", &LocalRecordData::TimeZone)
      .Field("activity_FTP", &LocalRecordData::FTP)
      .Field("activity_equip", &LocalRecordData::Equip)
      .Field("activity_weight", &LocalRecordData::Weight)
      .Field("activity_completed_flag", &LocalRecordData::CompleteFlag)
      .Field("activity_end_time", &LocalRecordData::EndTime)
      .Field("activity_gradient", &LocalRecordData::GradientScale)
      .Field("activity_speed_input", &LocalRecordData::SpeedInput)
      .Field("activity_height", &LocalRecordData::Height)
      .Field("sport_mode", &LocalRecordData::Sport)
      .Field("activity_rawdata", &LocalRecordData::RawDatas);
}

void BaseRunningAct::Describe(Description<BaseRunningAct>& type) {
  type.Field("activity_id", &BaseRunningAct::ID)
      .Field("member_id", &BaseRunningAct::MemberID)
      .Field("activity_type", &BaseRunningAct::Type)
      .Field("activity_speed_input", &BaseRunningAct::SpeedInput)
      .Field("activity_title", &BaseRunningAct::Title)
      .Field("activity_distance_km", &BaseRunningAct::Distance)
      .Field("activity_duration_sec", &BaseRunningAct::Duration)
      .Field("activity_gradient", &BaseRunningAct::GradientChange)
      .Field("activity_TSS", &BaseRunningAct::TSS)
      .Field("activity_create_time", &BaseRunningAct::CreateTime)
      .Field("activity_end_time", &BaseRunningAct::EndTime);
}

void RunningActInfo::Describe(Description<RunningActInfo>& type) {
  type.Field("activity_id", &RunningActInfo::ID)
      .Field("member_id", &RunningActInfo::MemberID)
      .Field("activity_type", &RunningActInfo::Type)
      .Field("activity_speed_input", &RunningActInfo::SpeedInput)
      .Field("activity_title", &RunningActInfo::Title)
      .Field("activity_isCompleted", &RunningActInfo::IsComplete)
      .Field("activity_distance_km", &RunningActInfo::Distance)
      .Field("activity_duration_sec", &RunningActInfo::Duration)
      .Field("activity_gradient", &RunningActInfo::GradientChange)
      .Field("activity_elevationGain_m", &RunningActInfo::ElevationGain)
      .Field("activity_weight", &RunningActInfo::Weight)
      .Field("activity_height", &RunningActInfo::Height)
      .Field("activity_avgPulse_bpm", &RunningActInfo::AvgHearteRate)
      .Field("activity_maxPulse_bpm", &RunningActInfo::MaxHearteRate)
      .Field("activity_avgSpeed_kph", &RunningActInfo::AvgSpeed)
      .Field("activity_maxSpeed_kph", &RunningActInfo::MaxSpeed)
      .Field("avgCadence_spm", &RunningActInfo::AvgCadence)
      .Field("maxCadence_spm", &RunningActInfo::MaxCadence)
      .Field("avgPace_spk", &RunningActInfo::AvgPace)
      .Field("maxPace_spk", &RunningActInfo::MaxPace)
      .Field("activity_burned_kcal", &RunningActInfo::BurnedCalories)
      .Field("activity_FTP", &RunningActInfo::FTP)
      .Field("activity_NGP", &RunningActInfo::NGP)
      .Field("activity_TSS", &RunningActInfo::RTSS)
      .Field("activity_IF", &RunningActInfo::IF)
      .Field("device_quality", &RunningActInfo::Quality)
      .Field("activity_create_time", &RunningActInfo::CreateTime)
      .Field("activity_end_time", &RunningActInfo::EndTime)
      .Field("activity_timezone", &RunningActInfo::TimeZone)
      .Field("device_id", &RunningActInfo::DeviceID)
      .Field("device_platform", &RunningActInfo::Platform)
      .Field("device_model", &RunningActInfo::DeviceModel)
      .Field("activity_rawdata", &RunningActInfo::RawData);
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

RideUserData RideData::GetUser() const {
  return {.MemberID = MemberID,
          .DisplayName = DisplayName,
          .Country = Country,
          .Type = Type,
          .Sport = Sport,
          .AvatarRace = AvatarRace,
          .AvatarGender = AvatarGender,
          .AvatarMorph = AvatarMorph,
          .Avatar = Avatar,
          .FTP = FTP,
          .Weight = Weight,
          .RideEquip = RideEquip,
          .PlayerID = PlayerID};
}

RideSyncData RideData::GetPlace() const {
  return {.MemberID = MemberID,
          .InterDistance = InterDistance,
          .Remaining = Remaining,
          .Distance = Distance,
          .Duration = Duration,
          .Speed = Speed,
          .Power = Power,
          .Cadence = Cadence,
          .HeartRate = HeartRate,
          .Point = Point,
          .Step = Step,
          .DataTime = DataTime,
          .Finish = Finish};
}

void RideData::Describe(Description<RideData>& type) {
  type.Offers<&RideData::MemberID, &RideData::DisplayName, &RideData::Country, &RideData::Type, &RideData::Sport,
              &RideData::AvatarRace, &RideData::AvatarGender, &RideData::AvatarMorph, &RideData::Avatar, &RideData::FTP,
              &RideData::Weight, &RideData::RideEquip, &RideData::PlayerID, &RideData::Rank, &RideData::InterDistance,
              &RideData::Ping, &RideData::Speed, &RideData::Power, &RideData::IsUseCadence, &RideData::Cadence,
              &RideData::IsUseHeart, &RideData::HeartRate, &RideData::Distance, &RideData::Duration, &RideData::Point,
              &RideData::Step, &RideData::Offset, &RideData::Remaining, &RideData::WindResistance, &RideData::Finish,
              &RideData::DataTime>();
}

void RideUserData::Describe(Description<RideUserData>& type) {
  type.Offers<&RideUserData::MemberID, &RideUserData::DisplayName, &RideUserData::Country, &RideUserData::Type,
              &RideUserData::Sport, &RideUserData::AvatarRace, &RideUserData::AvatarGender, &RideUserData::AvatarMorph,
              &RideUserData::Avatar, &RideUserData::FTP, &RideUserData::Weight, &RideUserData::RideEquip,
              &RideUserData::PlayerID>();
}

void RideSyncData::Describe(Description<RideSyncData>& type) {
  type.Offers<&RideSyncData::MemberID, &RideSyncData::Rank, &RideSyncData::InterDistance, &RideSyncData::Remaining,
              &RideSyncData::Distance, &RideSyncData::Duration, &RideSyncData::Speed, &RideSyncData::Power,
              &RideSyncData::Cadence, &RideSyncData::HeartRate, &RideSyncData::Point, &RideSyncData::Step,
              &RideSyncData::DataTime, &RideSyncData::Finish>();
}

void RideEquip::Describe(Description<RideEquip>& type) {
  type.Offers<&RideEquip::Type, &RideEquip::Brand, &RideEquip::Model, &RideEquip::Quality>();
}

void RideRecord::Describe(Description<RideRecord>& type) {
  type.Field("ride_id", &RideRecord::ID)
      .Field("ride_count", &RideRecord::Count)
      .Field("ride_last_time", &RideRecord::LastTime);
}

std::string BaseActivity::GetFitName() const { return Format(CreateTime, "yyyyMMddHHmmss"); }
std::string BaseActivity::GetFileName() const { return GetFitName() + ".activty"; }

static const Registered<BaseActivity, ActivityListRequest, ActivityListInfo, PersonalActivity, ActivityEquipDevice,
                        PersonalActivityWithInfo, BaseSegmentRank, SegmentRankInfo, SegmentRankStatusInfo,
                        PersonalActivityResponse, LocalRecordData, BaseRunningAct, RunningActInfo, RunningRanksInfo,
                        SegmentRankCheckInfo, SegmentRankListRequest, SegmentRankListInfo, SectionData, SectionRankInfo,
                        RideData, RideUserData, RideSyncData, RideEquip, RideRecord>
    registered;

}  // namespace vorlix
