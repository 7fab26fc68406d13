#include "app/devices/ant/AntPhone.h"

#include "app/devices/BleManager.h"
#include "app/devices/bluetooth/BleUUID.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"

namespace vorlix {

// ---- Finding and connecting

template <class... Display>
static void MakeAll(Object& place, const std::shared_ptr<AntPhoneService>& phone) {
  ((Object::Make(ClassNameOf<Display>(), &place).template Add<Display>().phone = phone), ...);
}

void MultipleDeviceSearch::Begin(std::shared_ptr<AntPhoneService> service) {
  m_service = std::move(service);
  MakeAll<FitnessEquipmentDisplay, PowerMeterDisplay, CadenceDisplay, SpeedDisplay, HeartRateDisplay>(GetObject(),
                                                                                                      m_service);
  m_service->SetReceiver([self = Ref(this)](Id object, Id message, Id text) {
    auto* receiver = !self ? nullptr : object == ObjectName ? &self->GetObject() : self->Find(object);
    const Value argument = text;
    if (receiver) World::Tell(*receiver, message, {&argument, 1});
  });
}

void MultipleDeviceSearch::AntPlusScan(bool b_speedCadence, bool b_hr, bool b_cadence, bool b_speed, bool b_power,
                                       bool b_fec) {
  Log::Trace("starting android multi device scan");
  m_service->start_multiple_device_search(ObjectName, b_speedCadence, b_hr, b_cadence, b_speed, b_power, b_fec);
}

template <class Display>
void MultipleDeviceSearch::Found(Id number) {
  if (!BleManager::Instance->BleAction->isScan) return;
  const auto& kind = GetObject().GetBelow<Display>()->kind;
  const Text id = fmt::format("{}_{}", number, kind.word);
  if (kind.role == UIDeviceType::SmartTrainer)
    advertised.AdvertiseBike(id);
  else
    advertised.DidAdvertiseServiceAction(id, WidenedUUID(kind.service));
  DiscoveredPeripheralAction(id, fmt::format("{} {}", kind.word, number));
}

/// There's no display that could hold one.
void MultipleDeviceSearch::ANTPLUG_foundSpeedCadence(Id s) { Log::Trace("scan found s&c device {}", s); }

FitnessEquipmentDisplay& MultipleDeviceSearch::GetTrainer() const {
  return *GetObject().GetBelow<FitnessEquipmentDisplay>();
}
AntDisplay* MultipleDeviceSearch::Held(Id id) const {
  for (auto* display : GetObject().GetAllBelow<AntDisplay>())
    if (display->deviceID > 0 && id == display->GetId()) return display;
  return nullptr;
}

void MultipleDeviceSearch::AntAndroidConnect(Id peripheralId) {
  const size_t line = peripheralId.find('_');
  const auto number = ParseInteger(peripheralId.substr(0, line));
  if (line == peripheralId.npos || !number || *number <= 0) return;
  for (auto* display : GetObject().GetAllBelow<AntDisplay>()) {
    if (peripheralId.substr(line + 1) != display->kind.word) continue;
    if (display->deviceID != 0) return Log::Info("The phone holds another {} already", display->kind.word);
    display->deviceID = int(*number);
    display->ConnectAction = {this, &MultipleDeviceSearch::ConnectAction};
    display->DisConnectAction = {this, &MultipleDeviceSearch::DisConnectAction};
    display->DiscoveredCharacteristicAction = connections.characteristicAction;
    return display->StartScan();
  }
}

void MultipleDeviceSearch::AntAndroidDisConnect(Id peripheralId) {
  auto* display = Held(peripheralId);
  if (!display) return;
  display->connected = true;  // also an attempt that's given up is told
  display->AntPlusToDisConnect(display->deviceID);
}

void MultipleDeviceSearch::SetAntNotify(Id peripheralId, Id value, Action<Text, Text, Text, Bytes> action) {
  if (auto* display = Held(peripheralId)) display->NotifyAction[value] = std::move(action);
}

void MultipleDeviceSearch::Describe(Description<MultipleDeviceSearch>& type) {
  using T = MultipleDeviceSearch;
  type.Offers<&T::AntPlusScan, &T::StartScan, &T::AntAndroidConnect, &T::AntAndroidDisConnect, &T::ConnectAction,
              &T::DisConnectAction, &T::SetTargetPower, &T::SetSlope, &T::ANTPLUG_foundFec, &T::ANTPLUG_foundPower,
              &T::ANTPLUG_foundCadence, &T::ANTPLUG_foundSpeed, &T::ANTPLUG_foundHr, &T::ANTPLUG_foundSpeedCadence>();
}

// ---- The bridge

AntAndroidBridge::AntAndroidBridge(std::shared_ptr<AntPhoneService> service) : m_service(std::move(service)) {
  m_search = Object::Make(MultipleDeviceSearch::ObjectName).Add<MultipleDeviceSearch>();
  World::KeepAcrossScenes(m_search->GetObject());
  m_search->Begin(m_service);
}
AntAndroidBridge::~AntAndroidBridge() {
  m_service->SetReceiver([](Id, Id, Id) {});  // it may have more to say
  if (m_search) m_search->GetObject().Destroy();
}

void AntAndroidBridge::ScanForPeripheralsWithServiceUUIDs(const UuidList& roles, Action<Text, Text> action) {
  using enum UIDeviceType;
  auto has = [&](UIDeviceType role) { return !roles || std::ranges::count(*roles, std::to_string(int(role))) > 0; };
  m_search->DiscoveredPeripheralAction = std::move(action);
  m_search->AntPlusScan(false, has(HeartRate), has(Cadence), has(Speed), has(Power), has(SmartTrainer));
}

/// The value is a text.
void AntAndroidBridge::WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data, bool,
                                                          Action<Text, Text, Text> action) {
  auto& trainer = m_search->GetTrainer();
  const auto value = ParseInteger(AsText(data));
  if (!trainer.connected || id != trainer.GetId() || !value) return;
  if (characteristic == "targetPower") m_search->SetTargetPower(int(*value));
  if (characteristic == "slope") m_search->SetSlope(int(*value));
  if (characteristic == "resistance") trainer.SetTrainerResistance(int(*value));
  trainer.RequestCommandStatus();
  action(id, service, characteristic);
}

// ---- The device

void PhoneSensor::ToUseCharacteristic(Id value) {
  Transport().NotifyUUID(value, AntDisplay::Service, PeripheralID);
  if (value != "AntStatus") return;
  Offer({.ControlData = true});
  TakeControl(TrainerProtocol::Phone);
}

std::optional<BleDataType> PhoneSensor::Read(Id value, ByteView text, ChannelDataBase& readings) {
  if (value == "AntStatus") {
    CommandStatus status;
    Guard("status", [&] { status = FromJson<CommandStatus>(AsText(text)); });
    FitnessEquipmentDisplay::ReadCommandStatus(status);
    if (auto grade = status.GetGrade()) nowGrade = *grade, OnFollowed();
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
  Transport().Write(name, AntDisplay::Service, PeripheralID, true, AsBytes(text));
}

static const Registered<MultipleDeviceSearch, PhoneSensor> registered;

}  // namespace vorlix
