#include "app/devices/ant/AntPhone.h"

#include "app/devices/bluetooth/BleUUID.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Json.h"

namespace vorlix {

using U = BleUUID;

struct AntAndroidBridge::Profile {
  std::string_view word, found, object, service;
  UIDeviceType role;
  std::vector<const char*> values;  // what it measures
};

std::span<const AntAndroidBridge::Profile> AntAndroidBridge::GetProfiles() {
  using enum UIDeviceType;
  static const Profile profiles[] = {
      {"Fec",
       "ANTPLUG_foundFec",
       "FitnessEquipmentDisplay",
       U::Service_FitnessMachine,
       SmartTrainer,
       {"AntPower", "AntCadence", "AntSpeed", "AntStatus"}},
      {"Power", "ANTPLUG_foundPower", "PowerMeterDisplay", U::Service_CyclingPower, Power, {"AntPower", "AntCadence"}},
      {"Cadence", "ANTPLUG_foundCadence", "CadenceDisplay", U::Service_CyclingSpeedAndCadence, Cadence, {"AntCadence"}},
      {"Speed", "ANTPLUG_foundSpeed", "SpeedDisplay", U::Service_CyclingSpeedAndCadence, Speed, {"AntSpeed"}},
      {"Hr", "ANTPLUG_foundHr", "HeartRateDisplay", U::Service_HeartRate, HeartRate, {"AntHeartRate"}}};
  return profiles;
}

AntAndroidBridge::AntAndroidBridge(std::shared_ptr<AntPhoneService> service) : m_service(std::move(service)) {
  m_service->SetReceiver([this](Id object, Id message, Id text) { Hear(object, message, text); });
}

AntAndroidBridge::Display* AntAndroidBridge::Find(Id id) {
  for (size_t i = 0; i < m_displays.size(); ++i)
    if (m_displays[i].deviceID > 0 && id == fmt::format("{}_{}", m_displays[i].deviceID, GetProfiles()[i].word))
      return &m_displays[i];
  return nullptr;
}

// ---- Finding and connecting

void AntAndroidBridge::ScanForPeripheralsWithServiceUUIDs(const UuidList& roles, Action<Text, Text> action) {
  m_onFound = std::move(action);
  auto has = [&](UIDeviceType role) { return !roles || std::ranges::count(*roles, std::to_string(int(role))) > 0; };
  using enum UIDeviceType;
  m_service->start_multiple_device_search("AndroidMultipleDeviceSearch", false, has(HeartRate), has(Cadence),
                                          has(Speed), has(Power), has(SmartTrainer));
}

void AntAndroidBridge::Ask(size_t profile, int device) {
  constexpr float Wheel = 2.096f;
  const Text object(GetProfiles()[profile].object);
  switch (GetProfiles()[profile].role) {
    case UIDeviceType::SmartTrainer:
      return m_service->connect_fitness(object, true, true, device);
    case UIDeviceType::Power:
      return m_service->connect_power(object, true, true, device);
    case UIDeviceType::Cadence:
      return m_service->connect_cadence(object, Wheel, true, true, device, false);
    case UIDeviceType::Speed:
      return m_service->connect_speed(object, Wheel, true, true, device);
    default:
      return m_service->connect_heartrate(object, true, true, device);
  }
}

void AntAndroidBridge::ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) {
  const size_t line = id.find('_');
  const auto number = ParseInteger(id.substr(0, line));
  for (size_t i = 0; i < m_displays.size(); ++i) {
    if (line == id.npos || id.substr(line + 1) != GetProfiles()[i].word || !number || *number <= 0) continue;
    if (m_displays[i].deviceID != 0) return Log::Info("The phone holds another {} already", GetProfiles()[i].word);
    m_displays[i] = {.deviceID = int(*number), .actions = std::move(actions)};
    return Ask(i, int(*number));
  }
}

/// However it ends, its place is free for the next one, and the same one is really connected again.
void AntAndroidBridge::Free(size_t profile) {
  auto& display = m_displays[profile];
  if (display.deviceID == 0) return;
  const auto& word = GetProfiles()[profile].word;
  const Display was = std::exchange(display, {});
  if (was.connected)
    was.actions.disconnectAction(fmt::format("{}_{}", was.deviceID, word), fmt::format("{}{}", word, was.deviceID));
}

void AntAndroidBridge::DisconnectFromPeripheralWithIdentifier(Id id, Action<Text, Text> action) {
  auto* display = Find(id);
  if (!display) return;
  constexpr int Nobody = -1;  // the service lets go of a device when it's asked for another one
  display->actions.disconnectAction = std::move(action);
  display->connected = true;  // also an attempt that's given up is told
  const size_t profile = size_t(display - m_displays.data());
  Ask(profile, Nobody);
  Free(profile);
}

// ---- Messages

void AntAndroidBridge::Hear(Id object, Id message, Id text) {
  for (size_t i = 0; i < m_displays.size(); ++i) {
    const auto& profile = GetProfiles()[i];
    if (message == profile.found) {
      const Text id = text + "_" + Text(profile.word), service = WidenedUUID(profile.service);
      m_advertised.DidAdvertiseServiceAction(id, service);
      if (profile.role == UIDeviceType::SmartTrainer)
        m_advertised.DidAdvertiseServiceDataAction(id, service, {1, 1 << 5, 0});  // a bike
      m_onFound(id, Text(profile.word) + " " + text);
    }
    if (object != profile.object) continue;
    auto& display = m_displays[i];
    const Text id = fmt::format("{}_{}", display.deviceID, profile.word);
    auto tell = [&](const char* value, Id what) {
      if (!display.connected) return;
      const auto bytes = AsBytes(what);
      display.notify[value](id, Service, value, Bytes(bytes.begin(), bytes.end()));
    };
    if (message == "ANTPLUG_ConnectEvent") {
      if (text != "SUCCESS") return Log::Info("{} can't be connected: {}", id, text), Free(i);
      if (display.deviceID == 0 || std::exchange(display.connected, true)) return;
      const ConnectionActions actions = display.actions;
      actions.connectAction(id, fmt::format("{}{}", profile.word, display.deviceID));
      for (auto* value : profile.values) actions.characteristicAction(id, Service, value);
      if (profile.role == UIDeviceType::SmartTrainer) m_service->Request_trainer_capabilities();
    } else if (message == "ANTPLUG_StateChange") {
      if (text == "CLOSED" || text == "DEAD") Free(i);
    } else if (message == "ANTPLUG_Receive_trainer_capabilities") {
      Guard("capabilities", [&] { m_capabilities = FromJson<TrainerCapabilities>(text); });
    } else if (message == "ANTPLUG_Receive_Trainer_commandStatus") {
      tell("AntStatus", text);
    } else if (message.ends_with("Power")) {
      tell("AntPower", text);
    } else if (message.ends_with("Cadence")) {
      tell("AntCadence", text);
    } else if (message.ends_with("Speed")) {
      tell("AntSpeed", text);
    } else if (message == "ANTPLUG_Receive_computedHeartRate") {
      tell("AntHeartRate", text);
    }
  }
}

void AntAndroidBridge::SubscribeToCharacteristicWithIdentifiers(Id id, Id, Id characteristic, Action<Text, Text, Text>,
                                                                Action<Text, Text, Text, Bytes> action, bool) {
  if (auto* display = Find(id)) display->notify[characteristic] = std::move(action);
}

/// The value is a text.
void AntAndroidBridge::WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data, bool,
                                                          Action<Text, Text, Text> action) {
  const auto* display = Find(id);
  const auto value = ParseInteger(AsText(data));
  if (!display || !display->connected || !value) return;
  if (characteristic == "targetPower") m_service->Set_fitness_TargetPower(int(*value));
  if (characteristic == "slope") m_service->Set_fitness_SimulationMode(int(std::clamp<int64_t>(*value, -200, 200)));
  if (characteristic == "resistance") m_service->Set_fitness_Resistance(int(*value));
  m_service->Request_CommandStatus();
  action(id, service, characteristic);
}

// ---- The device

void PhoneSensor::OnCharacteristic(Id value) {
  Transport().NotifyUUID(value, AntAndroidBridge::Service, PeripheralID);
  if (value != "AntStatus") return;
  Offer({.ControlData = true});
  TakeControl(TrainerProtocol::Tablet);
}

std::optional<BleDataType> PhoneSensor::Read(Id value, ByteView text, ChannelDataBase& readings) {
  if (value == "AntStatus") {
    constexpr int Grade = 51;
    CommandStatus status;
    Guard("status", [&] { status = FromJson<CommandStatus>(AsText(text)); });
    if (status.lastReceivedCommandId == Grade)
      nowGrade = float(status.byte_5 + 256 * status.byte_6 - 20000) / 100, OnFollowed();
    return std::nullopt;
  }
  const auto number = ParseNumber(AsText(text));
  if (!number || !(std::abs(*number) < 10000)) return std::nullopt;
  if (value == "AntPower") return readings.Watt = int(*number), BleDataType{.PowerData = true};
  if (value == "AntCadence") return readings.RPM = int(*number), BleDataType{.CadenceData = true};
  if (value == "AntHeartRate") return readings.BPM = int(*number), BleDataType{.HeartRateData = true};
  if (value == "AntSpeed") return readings.Speed = float(*number * 3.6), BleDataType{.SpeedData = true};
  return std::nullopt;
}

/// Whole percents are all that the phone takes.
void PhoneSensor::SendFrame(const Bytes& frame) {
  const bool isPower = frame[0] == 0;
  const auto value = ByteReader{frame, 1}.Get<int32_t>();
  const Text text = std::to_string(isPower ? value : RoundToInt(value / 100.0));
  Transport().Write(isPower ? "targetPower" : "slope", AntAndroidBridge::Service, PeripheralID, true, AsBytes(text));
}

void TrainerCapabilities::Describe(Description<TrainerCapabilities>& type) {
  using T = TrainerCapabilities;
  type.Offers<&T::maximumResistance, &T::basicResistanceNodeSupport, &T::targetPowerModeSupport,
              &T::simulationModeSupport>();
}
void CommandStatus::Describe(Description<CommandStatus>& type) {
  using T = CommandStatus;
  type.Offers<&T::lastReceivedCommandId, &T::status, &T::lastReceivedSequenceNumber, &T::byte_4, &T::byte_5, &T::byte_6,
              &T::byte_7>();
}
static const Registered<PhoneSensor, TrainerCapabilities, CommandStatus> registered;

}  // namespace vorlix
