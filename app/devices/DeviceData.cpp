#include "app/devices/DeviceData.h"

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
  type.Offers<&T::Speed, &T::AvgSpeed, &T::Watt, &T::AvgWatt, &T::RPM, &T::AvgRPM, &T::BPM, &T::RunningSpeed,
              &T::AvgRunningSpeed, &T::SPM, &T::AvgSPM, &T::Grade, &T::IsGrade, &T::Resistance, &T::ResistanceLevel,
              &T::Power_CumulativeWheelRevolutions, &T::Power_LastWheelEventTime, &T::Power_CumulativeCrankRevolutions,
              &T::Power_LastCrankEventTime, &T::GetPowerDataTime, &T::CSC_CumulativeWheelRevolutions,
              &T::CSC_LastWheelEventTime, &T::CSC_CumulativeCrankRevolutions, &T::CSC_LastCrankEventTime,
              &T::GetCSCDataTime, &T::GetDataTime, &T::GetFTMSDataTime, &T::IsPowerSource, &T::IsCadenceSource,
              &T::IsSpeedSource, &T::IsHeateRateSource, &T::IsControlSource, &T::Init>();
}

void FitnessData::Describe(Description<FitnessData>& type) {
  using T = FitnessData;
  type.Offers<&T::DataType, &T::Power, &T::Cadence, &T::Speed, &T::HeartRate>();
}

void BleData::Describe(Description<BleData>& type) {
  type.Offers<&BleData::ChannelDataList, &BleData::SetData, &BleData::RemoveData, &BleData::GetData,
              &BleData::Initialization>();
}

void BleBase::Describe(Description<BleBase>& type) {
  using T = BleBase;
  type.Offers<&T::Peripheral_name, &T::Peripheral_ID, &T::MacAddress, &T::Manufacturer_name, &T::Model_number,
              &T::Serial_number, &T::Model_url, &T::Firmware_revision, &T::isConnect, &T::Partner_level,
              &T::Contact_url, &T::Manual_url, &T::Tutorial_url, &T::BleType, &T::NewFirmware_revision,
              &T::NewFirmware_url, &T::Source, &T::Ble_source, &T::Ant_source, &T::IsConnected, &T::IsBleRecord>();
}

void BleInfo::Describe(Description<BleInfo>& type) {
  type.Offers<&BleInfo::BleInfolist, &BleInfo::SetData, &BleInfo::RemoveData, &BleInfo::GetData,
              &BleInfo::ConnectBleCount, &BleInfo::ConnectedBleInfo>();
}

void BleDataType::Describe(Description<BleDataType>& type) {
  using T = BleDataType;
  type.Offers<&T::ControlData, &T::PowerData, &T::CadenceData, &T::SpeedData, &T::RunningControlData,
              &T::RunningCadenceData, &T::RunningSpeedData, &T::HeartRateData>();
}

static const Registered<ChannelDataBase, FitnessData, BleData, BleBase, BleInfo, BleDataType> registered;

}  // namespace vorlix
