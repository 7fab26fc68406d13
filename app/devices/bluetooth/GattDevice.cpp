#include "app/devices/bluetooth/GattDevice.h"

#include "app/devices/BleManager.h"
#include "app/devices/bluetooth/BleUUID.h"
#include "app/devices/bluetooth/Gatt.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

using U = BleUUID;
enum class Use { Read, Notify, FTMS, Tacx, CycleOps };

/// What to do with each characteristic that a device turns out to have.
struct Used {
  std::string_view characteristic, service;
  Use use;
};
constexpr Used Uses[] = {{U::Characteristic_ModelNumber, U::Service_DeviceInformation, Use::Read},
                         {U::Characteristic_SerialNumber, U::Service_DeviceInformation, Use::Read},
                         {U::Characteristic_FirmwareRevision, U::Service_DeviceInformation, Use::Read},
                         {U::Characteristic_ManufacturerName, U::Service_DeviceInformation, Use::Read},
                         {U::Characteristic_FitnessMachineFeature, U::Service_FitnessMachine, Use::Read},
                         {U::Characteristic_SupportedInclinationRange, U::Service_FitnessMachine, Use::Read},
                         {U::Characteristic_SupportedResistanceLevelRange, U::Service_FitnessMachine, Use::Read},
                         {U::Characteristic_IndoorBikeData, U::Service_FitnessMachine, Use::Notify},
                         {U::Characteristic_TreadmillData, U::Service_FitnessMachine, Use::Notify},
                         {U::Characteristic_FitnessMachineStatus, U::Service_FitnessMachine, Use::Notify},
                         {U::Characteristic_FitnessMachineControlPoint, U::Service_FitnessMachine, Use::FTMS},
                         {U::TacxControlPoint, U::TacxServiceUUID, Use::Tacx},
                         {U::CycleOpsControlPoint, U::CycleOpsServiceUUID, Use::CycleOps},
                         {U::Characteristic_CyclingPowerMeasurement, U::Service_CyclingPower, Use::Notify},
                         {U::Characteristic_CSCMeasurement, U::Service_CyclingSpeedAndCadence, Use::Notify},
                         {U::Characteristic_RSCMeasurement, U::Service_RunningSpeedAndCadence, Use::Notify},
                         {U::Characteristic_HeartRateMeasurement, U::Service_HeartRate, Use::Notify}};

}  // namespace

// ---- What it offers

GattDevice::Text GattDevice::VorlixUseCharacteristic(Id uuid) {
  const Text known = ShortUUID(uuid);
  return std::ranges::find(Uses, known, &Used::characteristic) == std::end(Uses) ? "" : known;
}

void GattDevice::ToUseCharacteristic(Id characteristic) {
  const Text known = VorlixUseCharacteristic(characteristic);
  for (auto& one : Uses) {
    if (one.characteristic != known) continue;
    Text service(one.service);
    switch (one.use) {
      case Use::Read:
        Transport().ReadUUID(known, service, PeripheralID);
        break;
      case Use::Notify:
        Transport().NotifyUUID(known, service, PeripheralID);
        break;
      case Use::FTMS:
        Transport().IndicateUUID(known, service, PeripheralID);
        TakeControl(TrainerProtocol::FTMS);
        AskForControl();
        break;
      case Use::Tacx:
        if (DeviceControlType != TrainerProtocol::NoControl) break;
        Transport().NotifyUUID(Text(U::TacxNotify), service, PeripheralID);
        TakeControl(TrainerProtocol::Tacx);
        break;
      case Use::CycleOps:
        if (DeviceControlType != TrainerProtocol::NoControl) break;
        Transport().IndicateUUID(known, service, PeripheralID);
        TakeControl(TrainerProtocol::CycleOps);
        break;
    }
  }
  OfferKnown();
}

/// For these the first value needn't be waited for.
void GattDevice::OfferKnown() {
  auto has = [this](std::string_view uuid) { return CanUseCharacteristic(uuid); };
  bool isTreadmill = has(U::Characteristic_TreadmillData);
  bool isBike = has(U::Characteristic_IndoorBikeData) || DeviceControlType == TrainerProtocol::Tacx ||
                DeviceControlType == TrainerProtocol::CycleOps;
  BleDataType kinds = isBike ? m_promised : BleDataType();
  kinds.PowerData |= has(U::Characteristic_CyclingPowerMeasurement);
  kinds.HeartRateData |= has(U::Characteristic_HeartRateMeasurement);
  kinds.RunningSpeedData |= isTreadmill || has(U::Characteristic_RSCMeasurement);
  kinds.RunningCadenceData |= has(U::Characteristic_RSCMeasurement);
  kinds.ControlData |= isBike && DeviceControlType != TrainerProtocol::NoControl;
  kinds.RunningControlData |= isTreadmill;  // also one that only reports: it has that row in the list
  Offer(kinds);
}

// ---- What it says

std::optional<BleDataType> GattDevice::Read(Id uuid, ByteView value, ChannelDataBase& readings) {
  Text characteristic = ShortUUID(uuid);
  double now = Clock::RealTime();
  if (characteristic == U::Characteristic_IndoorBikeData) return Gatt::ReadIndoorBikeData(value, readings);
  if (characteristic == U::Characteristic_TreadmillData) return Gatt::ReadTreadmillData(value, readings);
  if (characteristic == U::Characteristic_CyclingPowerMeasurement) return Gatt::ReadCyclingPower(value, readings, now);
  if (characteristic == U::Characteristic_CSCMeasurement) return Gatt::ReadSpeedAndCadence(value, readings, now);
  if (characteristic == U::Characteristic_RSCMeasurement) return Gatt::ReadRunningSpeedAndCadence(value, readings);
  if (characteristic == U::Characteristic_HeartRateMeasurement) return Gatt::ReadHeartRate(value, readings);

  if (characteristic == U::Characteristic_FitnessMachineControlPoint)
    HearAnswer(value);
  else if (characteristic == U::Characteristic_FitnessMachineStatus)
    HearStatus(value);
  else if (characteristic == U::Characteristic_FitnessMachineFeature)
    m_promised = Gatt::ReadFeature(value).value_or(BleDataType()), OfferKnown();
  else if (characteristic == U::Characteristic_SupportedInclinationRange)
    m_inclines = Gatt::ReadRange(value).value_or(m_inclines);
  else if (characteristic == U::Characteristic_SupportedResistanceLevelRange)
    m_levels = Gatt::ReadRange(value).value_or(m_levels);
  else
    KeepText(characteristic, value);
  return std::nullopt;
}

/// Maker, model and their like.
void GattDevice::KeepText(const Text& characteristic, ByteView value) {
  auto device = BleManager::Instance->BleInfoData.GetData(PeripheralID);
  std::string_view end = AsText(value);
  Text text = FromUtf32(ToUtf32(Trim(end.substr(0, end.find('\0')))));
  if (!device) return;
  if (characteristic == U::Characteristic_ModelNumber)
    device->Model_number = text;
  else if (characteristic == U::Characteristic_SerialNumber)
    device->Serial_number = text;
  else if (characteristic == U::Characteristic_FirmwareRevision)
    device->Firmware_revision = text;
  else if (characteristic == U::Characteristic_ManufacturerName)
    device->Manufacturer_name = text;
  else
    return;
  BleManager::Instance->DeviceReadAction(PeripheralID, characteristic, text);
}

// ---- What it's told

void GattDevice::AskForControl() {
  m_mustAsk = false;
  RepeatTarget();
  SendFrame(Bytes{0});
}
void GattDevice::LoseControl() {
  Log::Info("{} listens to somebody else", PeripheralID);
  m_mustAsk = true;
}
bool GattDevice::IsListening() {
  if (!m_mustAsk) return true;
  AskForControl();
  return false;
}

void GattDevice::HearStatus(ByteView value) {
  if (Gatt::HasLostControl(value)) LoseControl();
  if (auto grade = Gatt::ReadConfirmedGrade(value)) {
    nowGrade = *grade;
    OnFollowed();
    Log::Trace("設置成功坡度:{}", nowGrade);
  }
}

/// What a trainer can't do isn't asked of it again; what went wrong is.
void GattDevice::HearAnswer(ByteView value) {
  using Answer = Gatt::ControlAnswer;
  auto answer = Gatt::ReadControlAnswer(value);
  if (!answer || answer->result == Answer::Done) return;
  Log::Info("{} answers {} to command {}", PeripheralID, int(answer->result), answer->command);
  constexpr uint8_t RequestControl = 0, SimulateRoad = 0x11;
  if (answer->command == RequestControl) return;  // some don't know it and do as they're told all the same
  if (answer->result == Answer::NotPermitted) return LoseControl();
  if (answer->command == SimulateRoad && answer->result == Answer::NotSupported && m_knowsGrades)
    m_knowsGrades = false, RepeatTarget();
  if (answer->result == Answer::Failed) RepeatTarget();
}

/// Who doesn't know grades brakes at a level: lightly on a flat road, and with all it has at 15 %.
TrainerTarget GattDevice::Suited(TrainerTarget target) const {
  using Kind = TrainerTarget::Kind;
  if (target.kind == Kind::Incline) target.value = m_inclines.GetNearest(target.value);
  if (target.kind != Kind::Grade || m_knowsGrades) return target;
  constexpr float HighestTold = 25.5f;  // a command's byte ends there
  const float share = std::clamp((target.value + 5) / 20, 0.f, 1.f);
  return {Kind::Resistance, std::round(std::lerp(m_levels.least, std::min(m_levels.most, HighestTold), share))};
}

void GattDevice::SendFrame(const Bytes& frame) {
  switch (DeviceControlType) {
    case TrainerProtocol::FTMS:
      return Transport().Write(Text(U::Characteristic_FitnessMachineControlPoint), Text(U::Service_FitnessMachine),
                               PeripheralID, true, frame);
    case TrainerProtocol::Tacx:
      return Transport().Write(Text(U::TacxControlPoint), Text(U::TacxServiceUUID), PeripheralID, false, frame);
    case TrainerProtocol::CycleOps:
      return Transport().Write(Text(U::CycleOpsControlPoint), Text(U::CycleOpsServiceUUID), PeripheralID, true, frame);
    default:  // no language of Bluetooth
      break;
  }
}

static const Registered<GattDevice> registered;

}  // namespace vorlix
