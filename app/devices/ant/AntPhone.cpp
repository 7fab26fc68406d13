#include "app/devices/ant/AntPhone.h"

#include "app/devices/BleManager.h"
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
  if (&display == &m_displays[0]) m_asked.clear();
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
  m_released.insert(profile);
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
      if (m_released.erase(i) > 0 && text != "SUCCESS") return;  // it couldn't connect nobody
      if (text != "SUCCESS") return Log::Info("{} can't be connected: {}", id, text), Free(i);
      if (display.deviceID == 0 || std::exchange(display.connected, true)) return;
      const ConnectionActions actions = display.actions;
      actions.connectAction(id, fmt::format("{}{}", profile.word, display.deviceID));
      for (auto* value : profile.values) actions.characteristicAction(id, Service, value);
      if (profile.role != UIDeviceType::SmartTrainer) return;
      RequestTrainerCapabilities();
      SetTrainerUserConfiguration(UserConfiguration::UsualBike, BleManager::Instance->GetRiderWeight());
      RequestUserConfig();
    } else if (message == "ANTPLUG_StateChange") {
      if (text == "CLOSED" || text == "DEAD") Free(i);
    } else if (message == "ANTPLUG_Receive_trainer_capabilities") {
      HearReply(TrainerCapabilities::Page, text);
    } else if (message == "ANTPLUG_Receive_userConfiguration") {
      HearReply(UserConfiguration::Page, text);
    } else if (message == "ANTPLUG_Receive_Trainer_commandStatus") {
      if (m_asked.erase(CommandStatus::Page)) tell("AntStatus", text);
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

void AntAndroidBridge::HearReply(uint8_t page, Id text) {
  if (!m_asked.erase(page)) return;
  Guard("a trainer's answer", [&] {
    if (page == UserConfiguration::Page) m_userConfiguration = FromJson<UserConfiguration>(text);
    if (page == TrainerCapabilities::Page) m_capabilities = FromJson<TrainerCapabilities>(text);
  });
}

void AntAndroidBridge::Request(uint8_t page) {
  if (!HasTrainer()) return;
  m_asked.insert(page);
  if (page == TrainerCapabilities::Page) m_service->Request_trainer_capabilities();
  if (page == UserConfiguration::Page) m_service->Request_UserConfig();
  if (page == CommandStatus::Page) m_service->Request_CommandStatus();
}

void AntAndroidBridge::SetTrainerUserConfiguration(float bikeWeight, float userWeight) {
  if (HasTrainer()) m_service->Set_fitness_UserConfiguration(bikeWeight, userWeight);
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
  RequestCommandStatus();
  action(id, service, characteristic);
}

// ---- The device

void PhoneSensor::OnCharacteristic(Id value) {
  Transport().NotifyUUID(value, AntAndroidBridge::Service, PeripheralID);
  if (value != "AntStatus") return;
  Offer({.ControlData = true});
  TakeControl(TrainerProtocol::Phone);
}

std::optional<BleDataType> PhoneSensor::Read(Id value, ByteView text, ChannelDataBase& readings) {
  if (value == "AntStatus") {
    CommandStatus status;
    Guard("status", [&] { status = FromJson<CommandStatus>(AsText(text)); });
    if (auto grade = status.GetGrade()) {
      Log::Trace("Success G: {}%", int(*grade));
      nowGrade = *grade, OnFollowed();
    }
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
  using Kind = TrainerTarget::Kind;
  const auto kind = Kind(frame[0]);
  const auto value = ByteReader{frame, 1}.Get<int32_t>();
  const Text text = std::to_string(kind == Kind::Power ? value : RoundToInt(value / 100.0));
  const char* name = kind == Kind::Power ? "targetPower" : kind == Kind::Grade ? "slope" : "resistance";
  Transport().Write(name, AntAndroidBridge::Service, PeripheralID, true, AsBytes(text));
}

static const Registered<PhoneSensor> registered;

}  // namespace vorlix
