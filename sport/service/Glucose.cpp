#include "sport/service/Glucose.h"

namespace vorlix {

void BionimeSessionInfo::SessionDetailInfo::Describe(Description<SessionDetailInfo>& type) {
  type.Field("sensor_serial_number", &BionimeSessionInfo::SessionDetailInfo::SensorSerialNumber)
      .Field("transmitter_serial_number", &BionimeSessionInfo::SessionDetailInfo::TransmitterSerialNumber)
      .Field("firmware_version", &BionimeSessionInfo::SessionDetailInfo::FirmwareVersion)
      .Field("time_zone", &BionimeSessionInfo::SessionDetailInfo::TimeZone)
      .Field("nick_name", &BionimeSessionInfo::SessionDetailInfo::NickName)
      .Field("battery", &BionimeSessionInfo::SessionDetailInfo::Battery)
      .Field("measure_session_days", &BionimeSessionInfo::SessionDetailInfo::MeasureSessionDays)
      .Field("clinic_info", &BionimeSessionInfo::SessionDetailInfo::ClinicInfo)
      .Field("balance_calibration_count", &BionimeSessionInfo::SessionDetailInfo::BalanceCalibrationCount)
      .Field("warmup_hours", &BionimeSessionInfo::SessionDetailInfo::WarmupHours);
}
void BionimeSessionInfo::SessionData::Describe(Description<SessionData>& type) {
  type.Field("id", &BionimeSessionInfo::SessionData::ID)
      .Field("uid", &BionimeSessionInfo::SessionData::UserID)
      .Field("source", &BionimeSessionInfo::SessionData::AppID)
      .Field("start_date", &BionimeSessionInfo::SessionData::StartDate)
      .Field("modify_date", &BionimeSessionInfo::SessionData::ModifyDate)
      .Field("last_upload_date", &BionimeSessionInfo::SessionData::LastUploadDate)
      .Field("end_date", &BionimeSessionInfo::SessionData::EndDate)
      .Field("is_measure_session_end", &BionimeSessionInfo::SessionData::IsMeasureSessionEnd)
      .Field("current_monitoring_session", &BionimeSessionInfo::SessionData::CurrentMonitoringSession)
      .Field("last_consecutive_index", &BionimeSessionInfo::SessionData::LastConsecutiveIndex)
      .Field("last_upload_index", &BionimeSessionInfo::SessionData::LastUploadIndex)
      .Field("warm_up_finish_index", &BionimeSessionInfo::SessionData::WarmUpFinishIndex)
      .Field("detail_info", &BionimeSessionInfo::SessionData::DetailInfo)
      .Field("res_url", &BionimeSessionInfo::SessionData::ResourceURL);
}
void BionimeSessionInfo::Describe(Description<BionimeSessionInfo>& type) {
  type.Field("result", &BionimeSessionInfo::Result)
      .Field("data", &BionimeSessionInfo::Data)
      .Field("errMsg", &BionimeSessionInfo::ErrorMessage);
}

void BionimeMeasureRequest::Describe(Description<BionimeMeasureRequest>& type) {
  type.Field("app_id", &BionimeMeasureRequest::AppID)
      .Field("uid", &BionimeMeasureRequest::UserID)
      .Field("session_id", &BionimeMeasureRequest::SessionID)
      .Field("hour", &BionimeMeasureRequest::Hour)
      .Field("min_index", &BionimeMeasureRequest::MinIndex)
      .Field("max_index", &BionimeMeasureRequest::MaxIndex)
      .Field("is_consecutive", &BionimeMeasureRequest::IsConsecutive)
      .Field("search_type", &BionimeMeasureRequest::SearchType);
}

void BionimeMeasureInfo::MeasureDetail::Describe(Description<MeasureDetail>& type) {
  type.Field("index", &BionimeMeasureInfo::MeasureDetail::Index)
      .Field("alert_tag", &BionimeMeasureInfo::MeasureDetail::AlertTag)
      .Field("battery_voltage", &BionimeMeasureInfo::MeasureDetail::BatteryVoltage)
      .Field("cgm_glucose_value", &BionimeMeasureInfo::MeasureDetail::GlucoseValue)
      .Field("electric_current_0", &BionimeMeasureInfo::MeasureDetail::ElectricCurrent0)
      .Field("electric_current_1", &BionimeMeasureInfo::MeasureDetail::ElectricCurrent1)
      .Field("error_code", &BionimeMeasureInfo::MeasureDetail::ErrorCode)
      .Field("intercept", &BionimeMeasureInfo::MeasureDetail::Intercept)
      .Field("raw_data", &BionimeMeasureInfo::MeasureDetail::RawData)
      .Field("sensor_error", &BionimeMeasureInfo::MeasureDetail::SensorError)
      .Field("sensor_fail", &BionimeMeasureInfo::MeasureDetail::SensorFail)
      .Field("slope", &BionimeMeasureInfo::MeasureDetail::Slope)
      .Field("src", &BionimeMeasureInfo::MeasureDetail::Source)
      .Field("temperature", &BionimeMeasureInfo::MeasureDetail::Temperature)
      .Field("trend_tag", &BionimeMeasureInfo::MeasureDetail::TrendTag);
}
void BionimeMeasureInfo::MeasureData::Describe(Description<MeasureData>& type) {
  type.Field("session_id", &BionimeMeasureInfo::MeasureData::SessionID)
      .Field("session_start_date", &BionimeMeasureInfo::MeasureData::SessionStartDate)
      .Field("min_index", &BionimeMeasureInfo::MeasureData::MinIndex)
      .Field("max_index", &BionimeMeasureInfo::MeasureData::MaxIndex)
      .Field("measure_data", &BionimeMeasureInfo::MeasureData::Details);
}
void BionimeMeasureInfo::Describe(Description<BionimeMeasureInfo>& type) {
  type.Field("result", &BionimeMeasureInfo::Result)
      .Field("data", &BionimeMeasureInfo::Data)
      .Field("errMsg", &BionimeMeasureInfo::ErrorMessage);
}

static const Registered<BionimeSessionInfo, BionimeMeasureRequest, BionimeMeasureInfo> registered;

}  // namespace vorlix
