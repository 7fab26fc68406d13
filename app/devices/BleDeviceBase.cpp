#include "app/devices/BleDeviceBase.h"

#include "app/devices/BleManager.h"
#include "app/devices/ant/AntDevices.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/net/Settings.h"
#include "engine/scene/Object.h"

namespace vorlix {

constexpr double SendInterval = 1, ArrivalTime = 3;

BleAction& BleDeviceBase::Transport() { return *BleManager::Instance->BleAction; }

void BleDeviceBase::SetDeviceID(Id id) {
  PeripheralID = id;
  Log::Trace("已連線ID:{}", id);
  auto& transport = Transport();
  transport.ConnectAction.Add({this, &BleDeviceBase::ConnectAction});
  transport.DisConnectAction.Add({this, &BleDeviceBase::DisConnectAction});
  transport.ReleaseAction.Add({this, &BleDeviceBase::ReleaseAction});
  transport.ValueChanged.Add({this, &BleDeviceBase::ValueChanged});
  transport.Written.Add({this, &BleDeviceBase::OnWritten});
  transport.GetBleServiceAction.Add({this, &BleDeviceBase::GetBleServiceAction});
  transport.GetBleCharacteristicAction.Add({this, &BleDeviceBase::GetBleCharacteristicAction});
}

void BleDeviceBase::BleConnect() { Transport().Connect(PeripheralID); }
void BleDeviceBase::BleDisConnect() {
  Log::Trace("Base斷線:{}", PeripheralID);
  Transport().StartDisconnect(PeripheralID);
}

void BleDeviceBase::ConnectAction(Text id, Text) {
  if (id == PeripheralID) ConnectedStatus.Raise(id);
}
void BleDeviceBase::DisConnectAction(Text id, Text) {
  if (id == PeripheralID) GetObject().Destroy();
}
void BleDeviceBase::OnDestroyed() {
  if (auto* registry = BleManager::Instance.Get()) registry->BleRowData.RemoveData(PeripheralID);
}

// ---- What it offers and says

void BleDeviceBase::GetBleServiceAction(Text id, std::vector<Text> all) {
  if (id == PeripheralID) ServiceList = std::move(all);
}
void BleDeviceBase::GetBleCharacteristicAction(Text id, std::vector<Text>, Text characteristic) {
  if (id == PeripheralID && CharacteristicFilter(characteristic)) ToUseCharacteristic(characteristic);
}

bool BleDeviceBase::CharacteristicFilter(Id characteristic) {
  if (CanUseCharacteristic(characteristic)) return false;
  CharacteristicList.push_back(ShortUUID(characteristic));
  return true;
}
bool BleDeviceBase::CanUseCharacteristic(std::string_view characteristic) const {
  return std::ranges::count(CharacteristicList, ShortUUID(characteristic)) > 0;
}
bool BleDeviceBase::CanUseService(Id service) const {
  return std::ranges::count(ServiceList, ShortUUID(service), &ShortUUID) > 0;
}

Step BleDeviceBase::WaitGetCharacteristic() {
  co_await RealSeconds(2);
  auto* devices = D_AntManager::Self.Get();
  if (!devices) co_return;
  devices->ConnectFitnessData.Add({this, &BleDeviceBase::ConnectFitnessData});
  devices->RecordConnectedChannel(PeripheralID);
  constexpr int Trainer = 17, Strap = 120;
  const int type = devices->GetDeviceType(PeripheralID);
  if (type == Strap) Offer({.HeartRateData = true});
  if (type != Trainer) co_return;
  BleManager::Instance->SetControlPointDeviceID(PeripheralID, true);
  Offer({.PowerData = true, .CadenceData = true, .SpeedData = true});
}

void BleDeviceBase::Offer(const BleDataType& kinds) {
  BleDataType all = m_kinds | kinds;
  if (all == m_kinds) return;
  m_kinds = all;
  KindsChanged.Raise(PeripheralID, m_kinds);
}

std::shared_ptr<ChannelDataBase> BleDeviceBase::GetReadings() const {
  auto& all = BleManager::Instance->BleRowData;
  if (auto known = all.GetData(PeripheralID)) return known;
  all.SetData(PeripheralID, std::make_shared<ChannelDataBase>());
  return all.GetData(PeripheralID);
}

void BleDeviceBase::ValueChanged(Text id, Text characteristic, Bytes value) {
  if (id != PeripheralID) return;
  auto& said = m_said[characteristic];
  if (auto kinds = Read(characteristic, value, said)) Take(characteristic, *kinds, said);
}

void BleDeviceBase::Take(const Text& place, const BleDataType& kinds, ChannelDataBase& said) {
  const double now = Clock::RealTime();
  auto readings = GetReadings();
  StopIdleRates(said, now);
  m_ages.Take(place, kinds, said, *readings, now);
  readings->GetDataTime = Clock::Now();
  if (kinds.PowerData) readings->powerToldAt = now;
  if (kinds.CadenceData) readings->cadenceToldAt = now;
  BleManager::Instance->InPairPageShowData(PeripheralID, readings);
  Offer(kinds);
}

void BleDeviceBase::Hear(Id id, std::string_view characteristic, Id value) {
  const ByteView bytes = AsBytes(value);
  ValueChanged(id, Text(characteristic), Bytes(bytes.begin(), bytes.end()));
}

void BleDeviceBase::ConnectFitnessData(Text id, const FitnessData& data) {
  if (id != PeripheralID) return;
  constexpr int Trainer = 0, Strap = 1;
  ChannelDataBase said;
  said.Watt = data.Power, said.RPM = data.Cadence, said.Speed = data.Speed, said.BPM = data.HeartRate;
  if (data.DataType == Trainer) Take("FitnessData", {.PowerData = true, .CadenceData = true, .SpeedData = true}, said);
  if (data.DataType == Strap) Take("FitnessData", {.HeartRateData = true}, said);
}

void BleDeviceBase::OnFrame() {
  if (auto readings = BleManager::Instance->BleRowData.GetData(PeripheralID))
    m_ages.EndOld(*readings, Clock::RealTime());
  LoopSendControl();
}

// ---- What it's told

void BleDeviceBase::TakeControl(TrainerProtocol protocol) {
  bool isFirst = DeviceControlType == TrainerProtocol::NoControl;
  DeviceControlType = protocol;
  AnswerTime = protocol == TrainerProtocol::FTMS ? 0.25f : 2.5f;  // the others don't tell
  RepeatTarget();
  BleManager::Instance->SetControlPointDeviceID(PeripheralID, true);
  if (!isFirst) return;
  ShowTarget();  // a flat road, until it's told something
  StartSendBleMassage();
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

void BleDeviceBase::OnFollowed() {
  constexpr float Longest = 5;
  if (m_sentAt > 0) AnswerTime = std::min(float(Clock::RealTime() - std::exchange(m_sentAt, 0)), Longest);
}

void BleDeviceBase::OnWritten(Text id, Text) {
  if (id == PeripheralID) m_writtenAt = 0;
}

void BleDeviceBase::StartSendBleMassage() {
  RepeatTarget();
  m_nextSend = Clock::RealTime() + SendInterval;
}
void BleDeviceBase::LoopSendControl() {
  if (DeviceControlType != TrainerProtocol::NoControl && Clock::RealTime() >= m_nextSend) SendTarget();
}

void BleDeviceBase::SendTarget() {
  if (BleManager::Instance->isOpenDetailUI) return;
  double now = Clock::RealTime();
  if (m_writtenAt > 0 && now - m_writtenAt > ArrivalTime) RepeatTarget();  // it got lost
  if (!IsListening()) return void(m_nextSend = now + SendInterval);
  // This protocol confirms each command. The others don't, so they hear the last one again.
  bool isConfirmed = DeviceControlType == TrainerProtocol::FTMS;
  if (isConfirmed && !m_sent.empty() && m_target == m_told) return;
  Bytes frame = MakeFrame();
  m_told = m_target;
  if (frame.empty() || (isConfirmed && frame == m_sent)) return;
  m_sent = frame;
  m_nextSend = now + SendInterval;
  m_writtenAt = isConfirmed ? now : 0;
  m_sentAt = now;
  SendFrame(frame);  // some confirm it at once
  ShowTarget();
}

/// What a trainer was told last counts as its reading.
void BleDeviceBase::ShowTarget() {
  if (m_target.kind == TrainerTarget::Kind::Resistance) return;
  auto readings = GetReadings();
  readings->Grade = m_target.value;
  readings->IsGrade = m_target.kind != TrainerTarget::Kind::Power;
}

TrainerTarget BleDeviceBase::GetSuited() const {
  TrainerTarget target = m_target;
  if (target.kind == TrainerTarget::Kind::Grade) target.value = SlopeConversion(target.value);
  return Suited(target);
}
Bytes BleDeviceBase::MakeFrame() const {
  return Make(DeviceControlType, GetSuited(), BleManager::Instance->GetRiderWeight());
}

/// Without this the trainer would keep its load.
void BleDeviceBase::ReleaseAction(Text id) {
  if (id != PeripheralID || DeviceControlType == TrainerProtocol::NoControl) return;
  using Kind = TrainerTarget::Kind;
  SetTarget({m_target.kind == Kind::Incline ? Kind::Incline : Kind::Grade});
  m_isReleased = true;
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

bool BleDeviceBase::HasSmartGrade() const {
  const auto rows = GetOwnGrades();
  for (int grade = -25; grade <= 25; ++grade)
    if (std::abs(CalibratedGrade(rows, float(grade)) - float(grade)) > 0.01f) return true;
  return false;
}

static std::string SmartGradeKey(const std::string& id) { return "SmartGrade" + id; }
bool BleDeviceBase::IsSmartGradeOn() const { return Settings::GetInt(SmartGradeKey(PeripheralID), 1) != 0; }
void BleDeviceBase::SetSmartGrade(bool isOn) {
  Settings::SetInt(SmartGradeKey(PeripheralID), isOn);
  RepeatTarget();
}

/// A command as the digits that `WriteUUID` takes, for scripts.
static std::function<std::string(float)> DigitsOf(TrainerProtocol protocol, TrainerTarget::Kind kind) {
  return [=](float value) {
    return ToHex(TrainerFrames::Make(protocol, {kind, value}, BleManager::Instance->GetRiderWeight()));
  };
}

void BleDeviceBase::Describe(Description<BleDeviceBase>& type) {
  using T = BleDeviceBase;
  type.Offers<&T::PeripheralID, &T::ServiceList, &T::CharacteristicList, &T::DeviceControlType, &T::nowGrade,
              &T::KindsChanged, &T::ControlTaken, &T::ConnectedStatus, &T::SetDeviceID, &T::BleConnect,
              &T::BleDisConnect, &T::SetTargetPower, &T::SetIndoorBikeSimulationParametersetTargetPower,
              &T::SetTargetResistanceLevel, &T::SetWindSpeed, &T::StartSendBleMassage, &T::SlopeConversion,
              &T::HasSmartGrade, &T::IsSmartGradeOn, &T::SetSmartGrade, &T::GetKinds>();
  type.Offers<&T::Hear, &T::GetIndoorBikeData, &T::GetFitnessMachineStatus, &T::GetFitnessMachineFeature,
              &T::GetCyclingPowerMeasurement, &T::GetCscMeasurement, &T::GetHeartRateMeasurement,
              &T::ConnectFitnessData, &T::ConnectAction, &T::DisConnectAction, &T::GetBleServiceAction,
              &T::GetBleCharacteristicAction, &T::ToUseCharacteristic, &T::CharacteristicFilter, &T::CanUseService,
              &T::CanUseCharacteristic, &T::WaitGetCharacteristic, &T::UIConnected, &T::FullUUID, &T::RemoveUUID,
              &T::isCooperation, &T::IntValueToHex>();
  using enum TrainerProtocol;
  using enum TrainerTarget::Kind;
  type.Function("FTMSTargetPower", DigitsOf(FTMS, Power))
      .Function("FTMSIndoorBikeSimulationParametersetTargetPower", DigitsOf(FTMS, Grade))
      .Function("FTMSTargetResistanceLevel", DigitsOf(FTMS, Resistance))
      .Function("TacxTargetPower", DigitsOf(Tacx, Power))
      .Function("TacxTrackResistanceWithGrade", DigitsOf(Tacx, Grade))
      .Function("CycleOpsTargetPower", DigitsOf(CycleOps, Power))
      .Function("CycleOpsWithSlope", DigitsOf(CycleOps, Grade));
}

}  // namespace vorlix
