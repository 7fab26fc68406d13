#include "app/devices/Readings.h"

#include "engine/base/Log.h"

namespace vorlix {

void ChannelDataBase::Init() {
  Speed = 0;
  Watt = RPM = BPM = Resistance = 0;
  Power_CumulativeWheelRevolutions = Power_CumulativeCrankRevolutions = 0;
  CSC_CumulativeWheelRevolutions = CSC_CumulativeCrankRevolutions = 0;
  Power_LastWheelEventTime = Power_LastCrankEventTime = CSC_LastWheelEventTime = CSC_LastCrankEventTime = 0;
  IsPowerSource = IsCadenceSource = IsSpeedSource = IsHeateRateSource = IsControlSource = false;
  wheelTurnedAt = crankTurnedAt = 0;
}

void BleData::SetData(const std::string& peripheralId, std::shared_ptr<ChannelDataBase> data) {
  ChannelDataList[peripheralId] = std::move(data);
}
std::shared_ptr<ChannelDataBase> BleData::GetData(const std::string& peripheralId) const {
  auto place = ChannelDataList.find(peripheralId);
  return place == ChannelDataList.end() ? nullptr : place->second;
}
void BleData::Initialization() {
  for (auto& [id, data] : ChannelDataList) data->Init();
}

std::shared_ptr<BleBase> BleInfo::GetData(const std::string& bleID) const {
  auto place = BleInfolist.find(bleID);
  if (place != BleInfolist.end()) return place->second;
  Log::Info("null");
  return nullptr;
}

BleDataType BleDataType::operator|(const BleDataType& other) const {
  return {ControlData || other.ControlData,
          PowerData || other.PowerData,
          CadenceData || other.CadenceData,
          SpeedData || other.SpeedData,
          RunningControlData || other.RunningControlData,
          RunningCadenceData || other.RunningCadenceData,
          RunningSpeedData || other.RunningSpeedData,
          HeartRateData || other.HeartRateData};
}

void ChannelDataBase::Describe(Description<ChannelDataBase>& type) {
  using T = ChannelDataBase;
  type.Field("Speed", &T::Speed)
      .Field("AvgSpeed", &T::AvgSpeed)
      .Field("Watt", &T::Watt)
      .Field("AvgWatt", &T::AvgWatt)
      .Field("RPM", &T::RPM)
      .Field("AvgRPM", &T::AvgRPM)
      .Field("BPM", &T::BPM)
      .Field("RunningSpeed", &T::RunningSpeed)
      .Field("AvgRunningSpeed", &T::AvgRunningSpeed)
      .Field("SPM", &T::SPM)
      .Field("AvgSPM", &T::AvgSPM)
      .Field("Grade", &T::Grade)
      .Field("IsGrade", &T::IsGrade)
      .Field("Resistance", &T::Resistance)
      .Field("ResistanceLevel", &T::ResistanceLevel)
      .Field("Power_CumulativeWheelRevolutions", &T::Power_CumulativeWheelRevolutions)
      .Field("Power_LastWheelEventTime", &T::Power_LastWheelEventTime)
      .Field("Power_CumulativeCrankRevolutions", &T::Power_CumulativeCrankRevolutions)
      .Field("Power_LastCrankEventTime", &T::Power_LastCrankEventTime)
      .Field("GetPowerDataTime", &T::GetPowerDataTime)
      .Field("CSC_CumulativeWheelRevolutions", &T::CSC_CumulativeWheelRevolutions)
      .Field("CSC_LastWheelEventTime", &T::CSC_LastWheelEventTime)
      .Field("CSC_CumulativeCrankRevolutions", &T::CSC_CumulativeCrankRevolutions)
      .Field("CSC_LastCrankEventTime", &T::CSC_LastCrankEventTime)
      .Field("GetCSCDataTime", &T::GetCSCDataTime)
      .Field("GetDataTime", &T::GetDataTime)
      .Field("GetFTMSDataTime", &T::GetFTMSDataTime)
      .Field("IsPowerSource", &T::IsPowerSource)
      .Field("IsCadenceSource", &T::IsCadenceSource)
      .Field("IsSpeedSource", &T::IsSpeedSource)
      .Field("IsHeateRateSource", &T::IsHeateRateSource)
      .Field("IsControlSource", &T::IsControlSource)
      .Operation("Init", &T::Init);
}

void BleData::Describe(Description<BleData>& type) {
  type.Field("ChannelDataList", &BleData::ChannelDataList)
      .Operation("SetData", &BleData::SetData)
      .Operation("RemoveData", &BleData::RemoveData)
      .Operation("GetData", &BleData::GetData)
      .Operation("Initialization", &BleData::Initialization);
}

void BleBase::Describe(Description<BleBase>& type) {
  using T = BleBase;
  type.Field("Peripheral_name", &T::Peripheral_name)
      .Field("Peripheral_ID", &T::Peripheral_ID)
      .Field("MacAddress", &T::MacAddress)
      .Field("Manufacturer_name", &T::Manufacturer_name)
      .Field("Model_number", &T::Model_number)
      .Field("Serial_number", &T::Serial_number)
      .Field("Model_url", &T::Model_url)
      .Field("Firmware_revision", &T::Firmware_revision)
      .Field("isConnect", &T::isConnect)
      .Field("Partner_level", &T::Partner_level)
      .Field("Contact_url", &T::Contact_url)
      .Field("Manual_url", &T::Manual_url)
      .Field("Tutorial_url", &T::Tutorial_url)
      .Field("BleType", &T::BleType)
      .Field("NewFirmware_revision", &T::NewFirmware_revision)
      .Field("NewFirmware_url", &T::NewFirmware_url)
      .Field("Ble_source", &T::Ble_source)
      .Field("Ant_source", &T::Ant_source)
      .Field("IsConnected", &T::IsConnected)
      .Field("IsBleRecord", &T::IsBleRecord);
}

void BleInfo::Describe(Description<BleInfo>& type) {
  type.Field("BleInfolist", &BleInfo::BleInfolist)
      .Operation("SetData", &BleInfo::SetData)
      .Operation("RemoveData", &BleInfo::RemoveData)
      .Operation("GetData", &BleInfo::GetData)
      .Operation("ConnectBleCount", &BleInfo::ConnectBleCount);
}

void BleDataType::Describe(Description<BleDataType>& type) {
  using T = BleDataType;
  type.Field("ControlData", &T::ControlData)
      .Field("PowerData", &T::PowerData)
      .Field("CadenceData", &T::CadenceData)
      .Field("SpeedData", &T::SpeedData)
      .Field("RunningControlData", &T::RunningControlData)
      .Field("RunningCadenceData", &T::RunningCadenceData)
      .Field("RunningSpeedData", &T::RunningSpeedData)
      .Field("HeartRateData", &T::HeartRateData);
}

static const Registered<ChannelDataBase, BleData, BleBase, BleInfo, BleDataType> registered;

}  // namespace vorlix
