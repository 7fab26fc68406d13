#include "app/devices/ant/AntDisplays.h"

#include "app/devices/BleManager.h"
#include "app/devices/bluetooth/BleUUID.h"
#include "engine/base/Log.h"
#include "engine/reflect/Json.h"

namespace vorlix {

using U = BleUUID;
constexpr float Wheel = 2.096f;  // m around

// ---- Every kind

void AntDisplay::AntPlusToDisConnect(int id) {
  constexpr int Nobody = -1;  // the service lets go of a device when it's asked for another one
  if (id != deviceID) return;
  m_isReleased = true;
  Connect(Nobody);
  Free();
}

void AntDisplay::ANTPLUG_ConnectEvent(Id resultCode) {
  const bool isThere = resultCode == "SUCCESS";
  if (std::exchange(m_isReleased, false) && !isThere) return;  // it couldn't connect nobody
  const Text id = GetId();
  if (!isThere) return Log::Info("{} can't be connected: {}", id, resultCode), Free();
  if (deviceID == 0 || std::exchange(connected, true)) return;
  ConnectAction(id, fmt::format("{}{}", kind.word, deviceID));
  for (auto* value : kind.values) DiscoveredCharacteristicAction(id, Service, value);
  OnConnected();
}

void AntDisplay::ANTPLUG_StateChange(Id newDeviceState) {
  if (newDeviceState == "CLOSED" || newDeviceState == "DEAD") Free();
}

/// However it ends, its place is free for the next one, and the same one is really connected again.
void AntDisplay::Free() {
  if (deviceID == 0) return;
  const Text id = GetId(), name = fmt::format("{}{}", kind.word, deviceID);
  deviceID = 0;
  NotifyAction.clear();
  m_told.clear(), Flag = "0000";
  if (std::exchange(connected, false)) DisConnectAction(id, name);
}

void AntDisplay::Tell(const char* value, Id text) {
  if (!connected) return;
  const auto bytes = AsBytes(text);
  NotifyAction[value](GetId(), Service, value, Bytes(bytes.begin(), bytes.end()));
  if (connected && m_told.insert(value).second) SetFlag();
}

void AntDisplay::SetFlag() {
  Text now;
  for (auto* value : {"AntPower", "AntCadence", "AntSpeed", "AntHeartRate"}) now += m_told.contains(value) ? '1' : '0';
  if (std::exchange(Flag, now) != now) BleTypeChange(now, GetId());
}

// ---- Each kind

using enum UIDeviceType;
CadenceDisplay::CadenceDisplay()
    : AntDisplay({"Cadence", U::Service_CyclingSpeedAndCadence, Cadence, {"AntCadence"}}) {}
SpeedDisplay::SpeedDisplay() : AntDisplay({"Speed", U::Service_CyclingSpeedAndCadence, Speed, {"AntSpeed"}}) {}
PowerMeterDisplay::PowerMeterDisplay()
    : AntDisplay({"Power", U::Service_CyclingPower, Power, {"AntPower", "AntCadence"}}) {}
HeartRateDisplay::HeartRateDisplay() : AntDisplay({"Hr", U::Service_HeartRate, HeartRate, {"AntHeartRate"}}) {}
FitnessEquipmentDisplay::FitnessEquipmentDisplay()
    : AntDisplay(
          {"Fec", U::Service_FitnessMachine, SmartTrainer, {"AntPower", "AntCadence", "AntSpeed", "AntStatus"}}) {}

void CadenceDisplay::Connect(int device) { phone->connect_cadence(GetName(), Wheel, true, true, device, false); }
void SpeedDisplay::Connect(int device) { phone->connect_speed(GetName(), Wheel, true, true, device); }
void PowerMeterDisplay::Connect(int device) { phone->connect_power(GetName(), true, true, device); }
void HeartRateDisplay::Connect(int device) { phone->connect_heartrate(GetName(), true, true, device); }
void FitnessEquipmentDisplay::Connect(int device) { phone->connect_fitness(GetName(), true, true, device); }

// ---- The trainer

void FitnessEquipmentDisplay::OnConnected() {
  m_asked.clear();
  RequestTrainerCapabilities();
  SetTrainerUserConfiguration(UserConfiguration::UsualBike, BleManager::Instance->GetRiderWeight());
  RequestUserConfig();
}

void FitnessEquipmentDisplay::SetTrainerTargetPower(int targetpower) {
  if (connected) phone->Set_fitness_TargetPower(targetpower);
}
void FitnessEquipmentDisplay::SetTrainerSlope(int slope) {
  constexpr int Steepest = 200;
  if (connected) phone->Set_fitness_SimulationMode(std::clamp(slope, -Steepest, Steepest));
}
void FitnessEquipmentDisplay::SetTrainerResistance(int resistance) {
  if (connected) phone->Set_fitness_Resistance(resistance);
}
void FitnessEquipmentDisplay::SetTrainerUserConfiguration(float bikeWeight, float userWeight) {
  if (connected) phone->Set_fitness_UserConfiguration(bikeWeight, userWeight);
}

void FitnessEquipmentDisplay::RequestTrainerCapabilities() {
  if (connected) m_asked.insert(TrainerCapabilities::Page), phone->Request_trainer_capabilities();
}
void FitnessEquipmentDisplay::RequestCommandStatus() {
  if (connected) m_asked.insert(CommandStatus::Page), phone->Request_CommandStatus();
}
void FitnessEquipmentDisplay::RequestUserConfig() {
  if (connected) m_asked.insert(UserConfiguration::Page), phone->Request_UserConfig();
}

void FitnessEquipmentDisplay::ANTPLUG_Receive_trainer_capabilities(Id jsonstring) {
  if (m_asked.erase(TrainerCapabilities::Page)) trainerCapabilities = FromJson<TrainerCapabilities>(jsonstring);
}
void FitnessEquipmentDisplay::ANTPLUG_Receive_userConfiguration(Id jsonstring) {
  if (!m_asked.erase(UserConfiguration::Page)) return;
  userConfiguration = FromJson<UserConfiguration>(jsonstring);
  ReadUserConFig(userConfiguration);
}
void FitnessEquipmentDisplay::ANTPLUG_Receive_Trainer_commandStatus(Id jsonstring) {
  if (m_asked.erase(CommandStatus::Page)) Tell("AntStatus", jsonstring);
}

void FitnessEquipmentDisplay::ReadCommandStatus(const CommandStatus& status) {
  Log::Trace("Last_Received_Command_ID: {}, command_status: {}", status.lastReceivedCommandId, status.status);
  if (const auto grade = status.GetGrade()) Log::Trace("Success G: {}%", int(*grade));
}
void FitnessEquipmentDisplay::ReadUserConFig(const UserConfiguration& config) {
  Log::Trace("rider weight is: {}, bike weight is: {}", config.userWeight, config.bicycleWeight);
}

// ---- Messages

void AntDisplay::Describe(Description<AntDisplay>& type) {
  using T = AntDisplay;
  type.Offers<&T::deviceID, &T::connected, &T::StartScan, &T::AntPlusToDisConnect, &T::Flag, &T::BleTypeChange,
              &T::SetFlag, &T::ANTPLUG_ConnectEvent, &T::ANTPLUG_StateChange>();
}
void CadenceDisplay::Describe(Description<CadenceDisplay>& type) {
  type.Base<AntDisplay>().Offers<&CadenceDisplay::ANTPLUG_Receive_calculatedCadence>();
}
void SpeedDisplay::Describe(Description<SpeedDisplay>& type) {
  using T = SpeedDisplay;
  type.Base<AntDisplay>()
      .Offers<&T::distance, &T::ANTPLUG_Receive_calculatedSpeed, &T::ANTPLUG_Receive_CalculatedAccumulatedDistance>();
}
void PowerMeterDisplay::Describe(Description<PowerMeterDisplay>& type) {
  using T = PowerMeterDisplay;
  type.Base<AntDisplay>().Offers<&T::ANTPLUG_Receive_calculatedPower, &T::ANTPLUG_Receive_calculatedCadence>();
}
void HeartRateDisplay::Describe(Description<HeartRateDisplay>& type) {
  type.Base<AntDisplay>().Offers<&HeartRateDisplay::ANTPLUG_Receive_computedHeartRate>();
}
void FitnessEquipmentDisplay::Describe(Description<FitnessEquipmentDisplay>& type) {
  using T = FitnessEquipmentDisplay;
  type.Base<AntDisplay>()
      .Offers<&T::trainerCapabilities, &T::userConfiguration, &T::heartRate, &T::elapsedTime, &T::distanceTraveled>()
      .Offers<&T::SetTrainerTargetPower, &T::SetTrainerSlope, &T::SetTrainerResistance, &T::SetTrainerUserConfiguration,
              &T::RequestTrainerCapabilities, &T::RequestCommandStatus, &T::RequestUserConfig>()
      .Offers<&T::ANTPLUG_Receive_trainer_instantaneousPower, &T::ANTPLUG_Receive_trainer_instantaneousCadence,
              &T::ANTPLUG_Receive_instantaneousSpeed, &T::ANTPLUG_Receive_instantaneousHeartRate,
              &T::ANTPLUG_Receive_elapsedTime, &T::ANTPLUG_Receive_cumulativeDistance,
              &T::ANTPLUG_Receive_trainer_capabilities, &T::ANTPLUG_Receive_Trainer_commandStatus,
              &T::ANTPLUG_Receive_userConfiguration, &T::ANTPLUG_Receive_trainer_userconfig>();
}
static const Registered<CadenceDisplay, SpeedDisplay, PowerMeterDisplay, HeartRateDisplay, FitnessEquipmentDisplay>
    registered;

}  // namespace vorlix
