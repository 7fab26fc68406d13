#include "sport/service/Uploads.h"

namespace vorlix {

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

static const Registered<PersonalActivityResponse, LocalRecordData> registered;

}  // namespace vorlix
