#include "app/devices/ant/AntSensor.h"

#include "app/devices/BleManager.h"
#include "app/devices/ant/AntDevices.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace vorlix {

constexpr uint8_t GeneralData = 16, Identity = 80;

// ---- What it says

void AntSensor::ToUseCharacteristic(Id kind) {
  Transport().NotifyUUID(kind, Text(AntBridge::Service), PeripheralID);
  if (kind != "AntFEC") return;
  Offer({.ControlData = true});
  TakeControl(TrainerProtocol::FitnessEquipment);
  const UserConfiguration own{UserConfiguration::UsualBike, BleManager::Instance->GetRiderWeight()};
  Transport().Write(kind, Text(AntBridge::Service), PeripheralID, true, own.ToPage());
  for (uint8_t page : {Identity, TrainerCapabilities::Page, UserConfiguration::Page}) Ask(page);
}

void AntSensor::Ask(uint8_t page) {
  m_asked.insert(page);
  Transport().ReadUUID(std::to_string(page), Text(AntBridge::Service), PeripheralID);
}

std::optional<BleDataType> AntSensor::Read(Id kind, ByteView page, ChannelDataBase& readings) {
  if (page.size() != 8) return std::nullopt;
  if (kind == D_AntManager::ManufacturerPage) return ReadMaker(page), std::nullopt;
  if (kind == "AntFEC") {
    constexpr uint8_t Toggle = 0x80;
    const uint8_t number = page[0] & ~Toggle;
    const bool isAnswer = m_asked.erase(number) > 0;
    if (number == GeneralData) CountOn(page);
    if (isAnswer && number == CommandStatus::Page) HearStatus(page);
    if (isAnswer && number == TrainerCapabilities::Page) trainerCapabilities = TrainerCapabilities::From(page);
    if (isAnswer && number == UserConfiguration::Page) userConfiguration = UserConfiguration::From(page);
  }
  return AntPages::Read(kind, page, readings, Clock::RealTime());
}

/// The first page only tells where the trainer's counters stand.
void AntSensor::CountOn(ByteView page) {
  constexpr float Tick = 0.25f;
  elapsedTime += Tick * uint8_t(page[2] - m_lastTime.value_or(page[2]));
  distanceTraveled += uint8_t(page[3] - m_lastDistance.value_or(page[3]));
  m_lastTime = page[2], m_lastDistance = page[3];
}

/// A number is no name to remember, so the maker joins it.
void AntSensor::ReadMaker(ByteView page) {
  auto device = BleManager::Instance->BleInfoData.GetData(PeripheralID);
  if (!device) return;
  AntDevice told;
  told.TakeIdentity(page);
  const Text& maker = told.manufacturer;
  device->Manufacturer_name = maker, device->Model_number = told.model;
  if (!maker.empty() && !device->Peripheral_name.starts_with(maker)) device->Peripheral_name.insert(0, maker + " ");
}

// ---- What it's told

void AntSensor::SendFrame(const Bytes& frame) {
  Transport().Write("AntFEC", Text(AntBridge::Service), PeripheralID, true, frame);
  Ask(CommandStatus::Page);
}

void AntSensor::SetWindSpeed(int kmh) {
  if (DeviceControlType != TrainerProtocol::NoControl) SendFrame(EquipmentWind(kmh));
}

void AntSensor::HearStatus(ByteView page) {
  const auto status = CommandStatus::From(page);
  if (status.status != 0) return;
  nowGrade = status.GetGrade().value_or(nowGrade);
  OnFollowed();
}

void AntSensor::Describe(Description<AntSensor>& type) {
  using T = AntSensor;
  type.Base<BleDeviceBase>()
      .Offers<&T::distanceTraveled, &T::elapsedTime, &T::trainerCapabilities, &T::userConfiguration>();
}

static const Registered<AntSensor> registered;

}  // namespace vorlix
