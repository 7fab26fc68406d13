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

void PersonalActivityWithInfo::Describe(Description<PersonalActivityWithInfo>& type) {
  type.Field("activity_file", &PersonalActivityWithInfo::Activity)
      .Field("activity_equip_device", &PersonalActivityWithInfo::DeviceEquip);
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

void RideRecord::Describe(Description<RideRecord>& type) {
  type.Field("ride_id", &RideRecord::ID)
      .Field("ride_count", &RideRecord::Count)
      .Field("ride_last_time", &RideRecord::LastTime);
}

std::string BaseActivity::GetFitName() const { return Format(CreateTime, "yyyyMMddHHmmss"); }

std::string BaseActivity::GetFileName() const { return GetFitName() + ".activty"; }

static const Registered<BaseActivity, ActivityListRequest, ActivityListInfo, PersonalActivity, PersonalActivityWithInfo,
                        BaseRunningAct, RunningActInfo, RideRecord>
    registered;

}  // namespace vorlix
