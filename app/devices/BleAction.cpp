#include "app/devices/BleAction.h"

#include "app/devices/BleManager.h"
#include "app/devices/ant/AntDevices.h"
#include "app/devices/bluetooth/BleUUID.h"
#include "app/devices/bluetooth/BluezPlugin.h"
#include "app/devices/bluetooth/PluginBleBridge.h"
#include "app/devices/platforms/FitnessService.h"
#include "app/devices/simulated/SimPlugin.h"
#include "app/devices/simulated/SimTablet.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

constexpr double ScanTime = 5, ConnectTime = 5, BetweenReleases = 0.3, ReleaseTime = 3, QuitTime = 1;

/// "devices = simulated" puts a trainer, a power meter and more within reach of a computer without a radio, "dummy" a
/// sensor that only answers.
std::shared_ptr<IBleBridge> MakeBluetooth() {
  const auto devices = Config::Get("devices");
  if (devices == "dummy") return std::make_shared<DummyBleBridge>();
  if (devices == "simulated") return std::make_shared<PluginBleBridge>(std::make_shared<SimPlugin>());
  return std::make_shared<PluginBleBridge>(std::make_shared<BluezPlugin>());
}

}  // namespace

void BleAction::OnCreated() {
  if (!bleBridge) bleBridge = MakeBluetooth();
  if (!AntPCBridge) AntPCBridge = std::make_shared<AntBridge>(GetObject());
  if (const Text line = Config::Get("serial.trainer"); !line.empty() && !SerialBridge)
    SerialBridge = std::make_shared<FitnessServiceBridge>(GetObject(), line);
  if (Config::Get("tablet.bike") == "simulated") BuildIntoBike();
  const IBleBridge::StartActions actions{{this, &BleAction::StartupAction},
                                         {this, &BleAction::ErrorAction},
                                         {this, &BleAction::StateUpdateAction},
                                         {this, &BleAction::DidUpdateRssiAction}};
  bleBridge->Startup(true, actions), bleBridge->BleStartup(true, actions);  // the one that it has
  if (SerialBridge) SerialBridge->FitnessStartup(true, {});
}

void BleAction::BuildIntoBike() {
  auto* simulation = GetSimulation();
  if (!simulation || TabletBridge) return;
  TabletBridge = std::make_shared<PelotonBleApi>(std::make_shared<SimTablet>(*this, simulation->rider));
  TabletBridge->PelotonStartup();
  BleManager::Instance->isUsedPeloton = true;
}

void BleAction::ErrorAction(Text text) { Log::Trace("Bluetooth: {}", text); }

SimPlugin* BleAction::GetSimulation() const {
  auto* bridge = dynamic_cast<PluginBleBridge*>(bleBridge.get());
  return bridge ? dynamic_cast<SimPlugin*>(bridge->GetPlugin().get()) : nullptr;
}

// ---- The ways to devices

std::vector<std::pair<DeviceSource, IBleBridge*>> BleAction::GetBridges() const {
  std::vector<std::pair<DeviceSource, IBleBridge*>> bridges{{DeviceSource::Ble, bleBridge.get()}};
  if (AntPlusPcLibOpen && AntPCBridge) bridges.emplace_back(DeviceSource::Ant, AntPCBridge.get());
  if (isAntDevice && AntAndroidBridge) bridges.emplace_back(DeviceSource::AntPhone, AntAndroidBridge.get());
  if (SerialBridge) bridges.emplace_back(DeviceSource::Serial, SerialBridge.get());
  if (TabletBridge) bridges.emplace_back(DeviceSource::Tablet, TabletBridge.get());
  return bridges;
}

IBleBridge* BleAction::GetBridge(DeviceSource source) const {
  for (auto& [own, bridge] : GetBridges())
    if (own == source) return bridge;
  return nullptr;
}

std::optional<DeviceSource> BleAction::GetDeviceConnectType(Id id) const {
  auto& known = BleManager::Instance->BleInfoData.BleInfolist;
  auto place = known.find(id);
  return place == known.end() ? std::nullopt : std::optional(place->second->Source);
}

bool BleAction::LacksAntKey() const { return AntPlusPcLibOpen && !AntManager::HasKey(); }

IBleBridge* BleAction::BridgeTo(Id id) const {
  auto source = GetDeviceConnectType(id);
  return source ? GetBridge(*source) : nullptr;
}

// ---- Finding

void BleAction::Scan(std::optional<Texts> scanUuids, int antScanType) {
  if (isScan || isConnect) return;
  isScan = true;
  m_scanEnd = EndScanInTime();
  CanUseBleType.clear();
  m_found.clear();
  BleManager::Instance->InitPairingDataType();
  Log::Trace("Scan Data");
  const AdvertisementActions listeners{
      {this, &BleAction::AdvertiseLocalNameAction},       {this, &BleAction::AdvertiseManufactureDataAction},
      {this, &BleAction::AdvertiseServiceDataAction},     {this, &BleAction::AdvertiseServiceAction},
      {this, &BleAction::AdvertiseOverflowServiceAction}, {this, &BleAction::AdvertiseTxPowerLevelActionAction},
      {this, &BleAction::AdvertiseIsConnectableAction},   {this, &BleAction::AdvertiseSolicitedServiceAction}};
  if (scanUuids) BleManager::Instance->ScanUUIDs = *scanUuids;
  for (auto& [source, bridge] : GetBridges()) {
    bridge->AddAdvertisementDataListeners(listeners);
    auto wanted = IsAnt(source) ? std::optional(Texts{std::to_string(antScanType)}) : std::nullopt;
    Action<Text, Text> onFound{this, &BleAction::DiscoveredPeripheralAction, source};
    if (source == DeviceSource::AntPhone) onFound = {this, &BleAction::AntAndroidDiscoveredPeripheralAction};
    bridge->ScanForPeripheralsWithServiceUUIDs(wanted, onFound);
  }
}

Step BleAction::EndScanInTime() {
  co_await RealSeconds(ScanTime);
  EndScan();
}
void BleAction::StopScanning() {
  m_scanEnd.Stop();
  EndScan();
}
void BleAction::EndScan() {
  isScan = false;
  for (auto& [source, bridge] : GetBridges()) bridge->StopScanning();
  if (AntPCBridge && !AntPlusPcLibOpen) AntPCBridge->StopScanning();  // its stick may have been pulled out meanwhile
  ScanEndAction.Raise();
}

bool BleAction::ComparisonBle(Id id) { return !m_found.insert(id).second; }

void BleAction::DiscoveredPeripheralAction(DeviceSource source, Text id, Text name) {
  if (name == "Unknown" || ComparisonBle(id) || !isScan) return;
  Log::Trace("ID:{} name:{}", id, name);
  ScanAction.Raise(id, name, source);
}
void BleAction::AntAndroidDiscoveredPeripheralAction(Text id, Text name) {
  if (name != "Unknown" && !ComparisonBle(id)) ScanAction.Raise(id, name, DeviceSource::AntPhone);
}

void BleAction::AddUseBleUuidType(Id id, Id service) {
  auto& wanted = BleManager::Instance->ScanUUIDs;
  bool isUsable = ShortUUID(service) != BleUUID::Service_DeviceInformation &&
                  std::ranges::any_of(wanted, [&](auto& uuid) { return ToUpper(uuid) == ToUpper(service); });
  if (isUsable && std::ranges::count(CanUseBleType, id) == 0) CanUseBleType.push_back(id);
  BleManager::Instance->SetPairingDataType(id, service);
}

bool BleAction::CanUseUuidBle(Id id) const {
  constexpr size_t ShortestAddress = 15;  // shorter ids come from ANT+, which tells no services
  return id.size() < ShortestAddress || std::ranges::count(CanUseBleType, id) > 0;
}

// ---- Connecting

IBleBridge::ConnectionActions BleAction::ConnectionActions() {
  return {{this, &BleAction::ConnectedPeripheralAction},
          {this, &BleAction::DiscoveredServiceAction},
          {this, &BleAction::DiscoveredCharacteristicAction},
          {this, &BleAction::DiscoveredDescriptorAction},
          {this, &BleAction::DisconnectedPeripheralAction}};
}

void BleAction::Connect(Id id) {
  if (id.empty() || isConnect) return;
  Log::Trace("開始藍芽連線");
  isConnect = true;
  ServiceList.clear();
  CharacteristicList.clear();
  m_watchdogs[id] = WaitConnect(id);
  BleManager::Instance->isPairingToGetData = true;
  if (auto* bridge = BridgeTo(id)) bridge->ConnectToPeripheralWithIdentifier(id, ConnectionActions());
}

Step BleAction::WaitConnect(std::string id) {
  co_await RealSeconds(ConnectTime);
  Log::Trace("連線沒回傳回報");
  m_watchdogs.erase(id);
  StopConnecting(id);
  ConnectNoRequestAction.Raise(id);
}

void BleAction::StopConnecting(Id id) {
  if (auto watchdog = m_watchdogs.extract(id)) watchdog.mapped().Stop();
  isConnect = false;
  if (auto* bridge = BridgeTo(id))  // else it might still come, and nobody would be there
    bridge->DisconnectFromPeripheralWithIdentifier(id, {this, &BleAction::DisconnectedPeripheralAction});
}

void BleAction::ConnectedPeripheralAction(Text id, Text name) {
  if (auto watchdog = m_watchdogs.extract(id)) watchdog.mapped().Stop();
  Log::Trace("藍芽連線成功回傳: {}", id);
  ConnectAction.Raise(id, name);
}

void BleAction::DeviceConnectAction(Id id, ConnectionStatus status) {
  if (status == ConnectionStatus::Connecting) return;
  std::erase(ConnectDeviceID, id);
  if (status == ConnectionStatus::Connected) ConnectDeviceID.push_back(id);
}

void BleAction::DiscoveredServiceAction(Text id, Text service) {
  if (std::ranges::count(ServiceList, service) == 0) ServiceList.push_back(service);
  GetBleServiceAction.Raise(id, ServiceList);
}
void BleAction::DiscoveredCharacteristicAction(Text id, Text, Text characteristic) {
  CharacteristicList.push_back(characteristic);
  GetBleCharacteristicAction.Raise(id, CharacteristicList, characteristic);
}

// ---- Releasing

Step BleAction::DisNotify(std::string id) {
  auto subscriptions = NotifyList[id];
  for (auto& [service, characteristic] : subscriptions) {
    co_await RealSeconds(BetweenReleases);
    if (!NotifyList.contains(id)) co_return;  // it has gone by itself
    DisNotifyUUID(characteristic, service, id);
    Log::Trace("{}取消特性:{}", service, characteristic);
  }
  NotifyList.erase(id);
}

Step BleAction::StartDisconnect(std::string id) {
  if (id.empty() || !m_leaving.insert(id).second) co_return;
  ReleaseAction.Raise(id);
  co_await DisNotify(id);
  co_await RealSeconds(BetweenReleases);
  auto* bridge = m_leaving.contains(id) ? BridgeTo(id) : nullptr;  // it may have gone by itself
  if (bridge) {
    bridge->DisconnectFromPeripheralWithIdentifier(id, {this, &BleAction::DisconnectedPeripheralAction});
    double end = Clock::RealTime() + ReleaseTime;
    auto isOver = [this, &id, end] { return !m_leaving.contains(id) || Clock::RealTime() > end; };
    co_await Until(isOver);
  }
  if (!m_leaving.contains(id)) co_return;
  auto device = BleManager::Instance->BleInfoData.GetData(id);  // no report: it's gone all the same
  DisconnectedPeripheralAction(id, device ? device->Peripheral_name : "");
}

void BleAction::DisconnectedPeripheralAction(Text id, Text name) {
  Log::Trace("藍芽斷線成功回傳: {}", id);
  m_leaving.erase(id);
  NotifyList.erase(id);
  DeviceConnectAction(id, ConnectionStatus::Disconnected);
  DisConnectAction.Raise(id, name);
  Log::Trace("結束斷線");
  BleManager::Instance->isPairingToGetData = false;
}

/// There's no later: what the devices are told now has to reach them before the app is gone.
void BleAction::OnAppQuitting() {
  auto connected = ConnectDeviceID;
  for (auto& id : connected) ReleaseAction.Raise(id);
  for (auto& [source, bridge] : GetBridges())
    bridge->Finish(QuitTime, [] { return true; });  // what still waits goes out
  for (auto& id : connected)
    if (auto* bridge = BridgeTo(id))
      bridge->DisconnectFromPeripheralWithIdentifier(id, {this, &BleAction::DisconnectedPeripheralAction});
  for (auto& [source, bridge] : GetBridges()) {
    auto isOwn = [&](auto& id) { return GetDeviceConnectType(id) == source; };
    bridge->Finish(QuitTime, [&] { return std::ranges::none_of(ConnectDeviceID, isOwn); });
  }
}

// ---- Talking

BleAction::Place BleAction::Widened(Id service, Id characteristic) {
  if (service.size() > 4) return {service, characteristic};
  return {FullUUID(service), FullUUID(characteristic)};
}

void BleAction::Subscribe(Id characteristic, Id service, Id id, bool isIndication,
                          Action<Text, Text, Text, Bytes> action) {
  auto* bridge = BridgeTo(id);
  if (!bridge) return;
  Place place = Widened(service, characteristic);
  bridge->SubscribeToCharacteristicWithIdentifiers(id, place.service, place.characteristic,
                                                   {this, &BleAction::DidUpdateNotifiationStateForCharacteristicAction},
                                                   std::move(action), isIndication);
  AddNotifyList(id, place.service, place.characteristic);
}

void BleAction::NotifyUUID(Id characteristic, Id service, Id id) {
  Subscribe(characteristic, service, id, false, {this, &BleAction::NotifyAction});
}
void BleAction::IndicateUUID(Id characteristic, Id service, Id id) {
  Subscribe(characteristic, service, id, true, {this, &BleAction::IndicationAction});
}
void BleAction::DFUNotifyUUID(Id characteristic, Id service, Id id) {
  Subscribe(characteristic, service, id, false, {this, &BleAction::DFUControlPointNotifyAction});
}

void BleAction::DisNotifyUUID(Id characteristic, Id service, Id id) {
  Place place = Widened(service, characteristic);
  if (auto* bridge = BridgeTo(id))
    bridge->UnSubscribeFromCharacteristicWithIdentifiers(id, place.service, place.characteristic,
                                                         {this, &BleAction::DisNotifyAction});
}

void BleAction::ReadUUID(Id characteristic, Id service, Id id) {
  Place place = Widened(service, characteristic);
  if (auto* bridge = BridgeTo(id))
    bridge->ReadCharacteristicWithIdentifiers(id, place.service, place.characteristic,
                                              {this, &BleAction::DidReadDescriptorAction});
}

void BleAction::Write(Id characteristic, Id service, Id id, bool withResponse, ByteView data) {
  Place place = Widened(service, characteristic);
  if (auto* bridge = data.empty() ? nullptr : BridgeTo(id))
    bridge->WriteCharacteristicWithIdentifiers(id, place.service, place.characteristic, data, withResponse,
                                               {this, &BleAction::DidWriteCharacteristicAction});
}

void BleAction::WriteUUID(Id characteristic, Id service, Id id, bool withResponse, Id digits) {
  Bytes data;
  try {
    data = FromHex(digits);
  } catch (const std::invalid_argument&) {
    return Log::Warning("\"{}\" isn't bytes for {}", digits, characteristic);
  }
  Write(characteristic, service, id, withResponse, data);
}

BleAction::Text BleAction::byteToHexStr(Id bytes) { return ToUpper(ToHex(AsBytes(bytes))); }
BleAction::Text BleAction::strToToHexByte(Id digits) { return Text(AsText(FromHex(digits))); }

// ---- What comes

void BleAction::NotifyAction(Text id, Text, Text characteristic, Bytes value) {
  Log::Trace("回傳: {}: {}", id, ToHex(value));
  ValueChanged.Raise(id, characteristic, value);
}
void BleAction::IndicationAction(Text id, Text, Text characteristic, Bytes value) {
  Log::Trace("藍芽接收指示回傳");
  ValueChanged.Raise(id, characteristic, value);
}
void BleAction::DFUControlPointNotifyAction(Text id, Text, Text characteristic, Bytes value) {
  Log::Trace("藍芽接收DFU控制通知回傳:{}", ToHex(value));
  ValueChanged.Raise(id, characteristic, value);
}
void BleAction::DidReadDescriptorAction(Text id, Text, Text characteristic, Bytes value) {
  ValueChanged.Raise(id, characteristic, value);
}
void BleAction::DisNotifyAction(Text, Text, Text) { Log::Trace("藍芽接收取消通知回傳"); }

// ---- The bike around the tablet

void BleAction::StartNotifyPelotonData() {
  if (TabletBridge) TabletBridge->PelotonNotifyAction = {this, &BleAction::PelotonNotifyAction};
}
void BleAction::PelotonNotifyAction(Text id, Text, Text characteristic, Bytes value) {
  Log::Trace("接收Peloton通知回傳");
  ValueChanged.Raise(id, characteristic, value);
}
void BleAction::SetPelotonTargetPower(int watts) {
  if (TabletBridge) TabletBridge->UpdateMetricsData("targetPower", watts);
}
void BleAction::SetPelotonGrade(float Grade) {
  if (TabletBridge) TabletBridge->UpdateMetricsData("grade", int64_t(Grade * 100));
}

void BleAction::Describe(Description<BleAction>& type) {
  using T = BleAction;
  type.Offers<&T::ScanAction, &T::ScanEndAction, &T::GetBleServiceAction, &T::GetBleCharacteristicAction,
              &T::ValueChanged, &T::ConnectAction, &T::ConnectNoRequestAction, &T::DisConnectAction,
              &T::AntPlusPcLibOpen, &T::isAntDevice, &T::isConnect, &T::isScan, &T::isOff, &T::ConnectDeviceID,
              &T::ServiceList, &T::CharacteristicList, &T::CanUseBleType, &T::Scan, &T::StopScanning, &T::NowScanStatus,
              &T::IsAntPlusOpen, &T::LacksAntKey, &T::CanReachDevices, &T::Connect, &T::AntConnect, &T::AntDisConnect,
              &T::Disconnect, &T::StartDisconnect, &T::DisNotify, &T::DeviceConnectAction, &T::ReadUUID, &T::NotifyUUID,
              &T::IndicateUUID, &T::AndroidAntNotifyUUID, &T::DisNotifyUUID, &T::WriteUUID, &T::FullUUID,
              &T::RemoveUUID, &T::byteToHexStr, &T::strToToHexByte, &T::DFUNotifyUUID, &T::OpenAntAndroid,
              &T::StartNotifyPelotonData, &T::SetPelotonTargetPower, &T::SetPelotonGrade, &T::ComparisonBle,
              &T::AddUseBleUuidType, &T::CanUseUuidBle, &T::GetDeviceConnectType>();
}
static const Registered<BleAction> registered;

}  // namespace vorlix
