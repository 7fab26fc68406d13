#include "app/devices/BleDeviceBase.h"

#include "app/devices/BleManager.h"
#include "app/devices/BleUUID.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/net/Settings.h"
#include "engine/scene/Object.h"

namespace vorlix {
namespace {

using U = BleUUID;
enum class Use { Read, Notify, FTMS, Tacx, CycleOps };

/// What to do with each characteristic that a device turns out to have.
constexpr struct {
  std::string_view characteristic, service;
  Use use;
} Uses[] = {{U::Characteristic_ModelNumber, U::Service_DeviceInformation, Use::Read},
            {U::Characteristic_SerialNumber, U::Service_DeviceInformation, Use::Read},
            {U::Characteristic_FirmwareRevision, U::Service_DeviceInformation, Use::Read},
            {U::Characteristic_ManufacturerName, U::Service_DeviceInformation, Use::Read},
            {U::Characteristic_FitnessMachineFeature, U::Service_FitnessMachine, Use::Read},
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

constexpr double SendInterval = 1, ArrivalTime = 3;

BleAction& Transport() { return *BleManager::Instance->BleAction; }

}  // namespace

void BleDeviceBase::SetDeviceID(Id id) {
  PeripheralID = id;
  Log::Trace("已連線ID:{}", id);
  auto& transport = Transport();
  transport.DisConnectAction.Add({this, &BleDeviceBase::DisConnectAction});
  transport.ReleaseAction.Add({this, &BleDeviceBase::ReleaseAction});
  transport.ValueChanged.Add({this, &BleDeviceBase::ValueChanged});
  transport.Written.Add({this, &BleDeviceBase::OnWritten});
  transport.GetBleCharacteristicAction.Add({this, &BleDeviceBase::GetBleCharacteristicAction});
}

void BleDeviceBase::BleConnect() { Transport().Connect(PeripheralID); }
void BleDeviceBase::BleDisConnect() {
  Log::Trace("Base斷線:{}", PeripheralID);
  Transport().StartDisconnect(PeripheralID);
}

void BleDeviceBase::DisConnectAction(Text id, Text) {
  if (id == PeripheralID) GetObject().Destroy();
}
void BleDeviceBase::OnDestroyed() {
  if (auto* registry = BleManager::Instance.Get()) registry->BleRowData.RemoveData(PeripheralID);
}

// ---- What it offers

void BleDeviceBase::GetBleCharacteristicAction(Text id, std::vector<Text>, Text characteristic) {
  Text known = ShortUUID(characteristic);
  if (id != PeripheralID || std::ranges::count(m_characteristics, known) > 0) return;
  m_characteristics.push_back(known);
  for (auto& one : Uses) {
    if (one.characteristic != known) continue;
    Text service(one.service);
    switch (one.use) {
      case Use::Read:
        Transport().ReadUUID(known, service, id);
        break;
      case Use::Notify:
        Transport().NotifyUUID(known, service, id);
        break;
      case Use::FTMS:
        Transport().IndicateUUID(known, service, id);
        AskForControl();
        TakeControl(TrainerProtocol::FTMS);
        break;
      case Use::Tacx:
        if (DeviceControlType != TrainerProtocol::NoControl) break;
        Transport().NotifyUUID(Text(U::TacxNotify), service, id);
        TakeControl(TrainerProtocol::Tacx);
        break;
      case Use::CycleOps:
        if (DeviceControlType != TrainerProtocol::NoControl) break;
        Transport().IndicateUUID(known, service, id);
        TakeControl(TrainerProtocol::CycleOps);
        break;
    }
  }
  UpdateKinds();
}

void BleDeviceBase::UpdateKinds() {
  auto has = [&](std::string_view uuid) { return std::ranges::count(m_characteristics, uuid) > 0; };
  bool isTreadmill = has(U::Characteristic_TreadmillData);
  bool isBike = has(U::Characteristic_IndoorBikeData) || DeviceControlType == TrainerProtocol::Tacx ||
                DeviceControlType == TrainerProtocol::CycleOps;
  bool isControlled = DeviceControlType != TrainerProtocol::NoControl;
  BleDataType kinds = m_kinds | m_measured;
  // For these the first value needn't be waited for.
  kinds.PowerData |= has(U::Characteristic_CyclingPowerMeasurement);
  kinds.HeartRateData |= has(U::Characteristic_HeartRateMeasurement);
  kinds.RunningSpeedData |= isTreadmill || has(U::Characteristic_RSCMeasurement);
  kinds.RunningCadenceData |= has(U::Characteristic_RSCMeasurement);
  if (isBike) kinds = kinds | m_promised;
  kinds.ControlData |= isControlled && isBike;
  kinds.RunningControlData |= isTreadmill;  // also one that only reports: it has that row in the list
  if (kinds == m_kinds) return;
  m_kinds = kinds;
  KindsChanged.Raise(PeripheralID, m_kinds);
}

// ---- What it says

std::shared_ptr<ChannelDataBase> BleDeviceBase::GetReadings() const {
  auto& all = BleManager::Instance->BleRowData;
  if (auto known = all.GetData(PeripheralID)) return known;
  all.SetData(PeripheralID, std::make_shared<ChannelDataBase>());
  return all.GetData(PeripheralID);
}

void BleDeviceBase::ValueChanged(Text id, Text uuid, Bytes value) {
  if (id != PeripheralID) return;
  Text characteristic = ShortUUID(uuid);
  if (characteristic == U::Characteristic_FitnessMachineControlPoint) return HearAnswer(value);
  if (characteristic == U::Characteristic_FitnessMachineStatus) {
    if (Gatt::HasLostControl(value)) LoseControl();
    if (auto grade = Gatt::ReadConfirmedGrade(value)) {
      nowGrade = *grade;
      Log::Trace("設置成功坡度:{}", nowGrade);
    }
    return;
  }
  if (characteristic == U::Characteristic_FitnessMachineFeature) {
    m_promised = Gatt::ReadFeature(value).value_or(BleDataType());
    return UpdateKinds();
  }

  double now = Clock::RealTime();
  auto readings = GetReadings();
  Gatt::Kinds kinds;
  if (characteristic == U::Characteristic_IndoorBikeData)
    kinds = Gatt::ReadIndoorBikeData(value, *readings);
  else if (characteristic == U::Characteristic_TreadmillData)
    kinds = Gatt::ReadTreadmillData(value, *readings);
  else if (characteristic == U::Characteristic_CyclingPowerMeasurement)
    kinds = Gatt::ReadCyclingPower(value, *readings, now);
  else if (characteristic == U::Characteristic_CSCMeasurement)
    kinds = Gatt::ReadSpeedAndCadence(value, *readings, now);
  else if (characteristic == U::Characteristic_RSCMeasurement)
    kinds = Gatt::ReadRunningSpeedAndCadence(value, *readings);
  else if (characteristic == U::Characteristic_HeartRateMeasurement)
    kinds = Gatt::ReadHeartRate(value, *readings);
  else
    return KeepText(characteristic, value);
  if (!kinds) return;
  readings->GetDataTime = Clock::Now();
  m_ages.Note(*kinds, now);
  m_measured = m_measured | *kinds;
  BleManager::Instance->InPairPageShowData(id, readings);
  UpdateKinds();
}

void BleDeviceBase::OnFrame() {
  double now = Clock::RealTime();
  if (auto readings = BleManager::Instance->BleRowData.GetData(PeripheralID)) {
    Gatt::StopIdleRates(*readings, now);
    m_ages.EndOld(*readings, now);
  }
  if (DeviceControlType != TrainerProtocol::NoControl && now >= m_nextSend) SendTarget();
}

/// Maker, model and their like.
void BleDeviceBase::KeepText(const Text& characteristic, ByteView value) {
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

void BleDeviceBase::TakeControl(TrainerProtocol protocol) {
  bool isFirst = DeviceControlType == TrainerProtocol::NoControl;
  DeviceControlType = protocol;
  m_sent.clear();
  BleManager::Instance->SetControlPointDeviceID(PeripheralID, true);
  if (!isFirst) return;
  m_nextSend = Clock::RealTime() + SendInterval;  // once it has given control
  TellMaker();
  ControlTaken.Raise(PeripheralID);
}

/// By then the trainer has said who made it.
Step BleDeviceBase::TellMaker() {
  co_await RealSeconds(3);
  auto device = BleManager::Instance->BleInfoData.GetData(PeripheralID);
  if (device && device->Manufacturer_name != "Unknown")
    BleManager::Instance->SetFitnessCompany(device->Manufacturer_name, device->Model_number);
}

void BleDeviceBase::AskForControl() {
  m_mustAsk = false;
  m_sent.clear();
  Transport().Write(Text(U::Characteristic_FitnessMachineControlPoint), Text(U::Service_FitnessMachine), PeripheralID,
                    true, Bytes{0});
}
void BleDeviceBase::LoseControl() {
  Log::Info("{} listens to somebody else", PeripheralID);
  m_mustAsk = true;
}

/// What a trainer can't do isn't asked of it again; what went wrong is.
void BleDeviceBase::HearAnswer(ByteView value) {
  using Answer = Gatt::ControlAnswer;
  auto answer = Gatt::ReadControlAnswer(value);
  if (!answer || answer->result == Answer::Done) return;
  Log::Info("{} answers {} to command {}", PeripheralID, int(answer->result), answer->command);
  constexpr uint8_t RequestControl = 0;
  if (answer->command == RequestControl) return;  // some don't know it and do as they're told all the same
  if (answer->result == Answer::NotPermitted) return LoseControl();
  if (answer->result == Answer::Failed) m_sent.clear();
}

void BleDeviceBase::OnWritten(Text id, Text characteristic) {
  if (id == PeripheralID && ShortUUID(characteristic) == U::Characteristic_FitnessMachineControlPoint) m_writtenAt = 0;
}

void BleDeviceBase::SendTarget() {
  if (BleManager::Instance->isOpenDetailUI) return;
  double now = Clock::RealTime();
  if (m_writtenAt > 0 && now - m_writtenAt > ArrivalTime) m_sent.clear();  // it got lost
  if (m_mustAsk) {
    m_nextSend = now + SendInterval;
    return AskForControl();
  }
  // This protocol confirms each command. The others don't, so they hear the last one again.
  bool isConfirmed = DeviceControlType == TrainerProtocol::FTMS;
  if (isConfirmed && !m_sent.empty() && m_target == m_told) return;
  Bytes frame = MakeFrame();
  m_told = m_target;
  if (frame.empty() || (isConfirmed && frame == m_sent)) return;
  SendFrame(frame);
  m_sent = frame;
  m_nextSend = now + SendInterval;
  m_writtenAt = isConfirmed ? now : 0;
  ShowTarget();
}

/// What a trainer was told last counts as its reading.
void BleDeviceBase::ShowTarget() {
  if (m_target.kind == TrainerTarget::Kind::Resistance) return;
  auto readings = GetReadings();
  readings->Grade = m_target.value;
  readings->IsGrade = m_target.kind == TrainerTarget::Kind::Grade;
}

Bytes BleDeviceBase::MakeFrame() const {
  TrainerTarget target = m_target;
  if (target.kind == TrainerTarget::Kind::Grade) target.value = SlopeConversion(target.value);
  return TrainerFrames::Make(DeviceControlType, target, BleManager::Instance->GetRiderWeight());
}

void BleDeviceBase::SendFrame(const Bytes& frame) {
  switch (DeviceControlType) {
    case TrainerProtocol::FTMS:
      return Transport().Write(Text(U::Characteristic_FitnessMachineControlPoint), Text(U::Service_FitnessMachine),
                               PeripheralID, true, frame);
    case TrainerProtocol::Tacx:
      return Transport().Write(Text(U::TacxControlPoint), Text(U::TacxServiceUUID), PeripheralID, false, frame);
    case TrainerProtocol::CycleOps:
      return Transport().Write(Text(U::CycleOpsControlPoint), Text(U::CycleOpsServiceUUID), PeripheralID, true, frame);
    case TrainerProtocol::NoControl:
      break;
  }
}

/// The app ends: without this the trainer would keep its load.
void BleDeviceBase::ReleaseAction(Text id) {
  if (id != PeripheralID || DeviceControlType == TrainerProtocol::NoControl) return;
  SetTargetGrade(0);
  SendFrame(MakeFrame());
}

std::vector<float> BleDeviceBase::GetOwnGrades() const {
  auto& manager = *BleManager::Instance;
  auto device = manager.BleInfoData.GetData(PeripheralID);
  if (!device) return {};
  Text maker = ToUpper(device->Manufacturer_name);
  auto rows = manager.GetTrainerGrades(maker + "_" + ToUpper(device->Model_number));
  return rows.empty() ? manager.GetTrainerGrades(maker + "_DEFAULT") : rows;
}

float BleDeviceBase::SlopeConversion(float grade) const {
  return IsSmartGradeOn() ? CalibratedGrade(GetOwnGrades(), grade) : grade;
}

static std::string SmartGradeKey(const std::string& id) { return "SmartGrade" + id; }
bool BleDeviceBase::IsSmartGradeOn() const { return Settings::GetInt(SmartGradeKey(PeripheralID), 1) != 0; }
void BleDeviceBase::SetSmartGrade(bool isOn) {
  Settings::SetInt(SmartGradeKey(PeripheralID), isOn);
  m_sent.clear();
}

void BleDeviceBase::Describe(Description<BleDeviceBase>& type) {
  using T = BleDeviceBase;
  type.Offers<&T::PeripheralID, &T::DeviceControlType, &T::nowGrade, &T::KindsChanged, &T::ControlTaken,
              &T::SetDeviceID, &T::BleConnect, &T::BleDisConnect, &T::SetTargetPower, &T::SetTargetGrade,
              &T::SetTargetResistanceLevel, &T::SlopeConversion, &T::HasSmartGrade, &T::IsSmartGradeOn,
              &T::SetSmartGrade, &T::ValueChanged>();
}
static const Registered<BleDeviceBase> registered;

}  // namespace vorlix
