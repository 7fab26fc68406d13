#include "app/devices/ant/AntDevices.h"

#include <thread>

#include "app/devices/BleManager.h"
#include "app/devices/bluetooth/BleUUID.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/values/Numbers.h"
#include "engine/scene/Object.h"

namespace vorlix {

using U = BleUUID;
constexpr double LongSilence = 10, LongestTransfer = 2;
constexpr uint8_t Request = 70;
constexpr size_t MostPages = 8;

std::span<const AntKind> GetAntKinds() {
  using enum UIDeviceType;
  static constexpr AntKind kinds[] = {
      {11, 8182, "Power ", U::Service_CyclingPower, "AntPower", Power},
      {17, 8192, "FE-C ", U::Service_FitnessMachine, "AntFEC", SmartTrainer},
      {120, 8070, "HR-Strap ", U::Service_HeartRate, "AntHeartRate", HeartRate},
      {121, 8086, "S&C ", U::Service_CyclingSpeedAndCadence, "AntSpeedCadence", Cadence, Speed},
      {122, 8102, "Cadence ", U::Service_CyclingSpeedAndCadence, "AntCadence", Cadence},
      {123, 8118, "Speed ", U::Service_CyclingSpeedAndCadence, "AntSpeed", Speed}};
  return kinds;
}

static AntDevice MakeDevice(const AntKind& kind, uint16_t number, uint8_t transmission) {
  return {fmt::format("{}{}", kind.prefix, number),
          fmt::format("{}_{}", number, kind.period),
          kind.deviceType,
          transmission,
          kind.period,
          number};
}

void D_AntManager::OnCreated() {
  m_sticks = Get<AntManager>();
  m_sticks->onSerialError.Add({this, &D_AntManager::OnSerialError});
}

/// Damaged messages come again by themselves.
void D_AntManager::OnSerialError(SerialError error) {
  if (error.isCritical) Log::Info("The ANT stick has been pulled out");
}

// ---- Finding

void D_AntManager::StartScan(Action<const AntDevice&> onFound) {
  m_told.clear();
  ScaneAntDeviceOKed = std::move(onFound);
  if (BackgroundScanChannel || !HasStick()) return;
  BackgroundScanChannel = m_sticks->OpenBackgroundScanChannel(0);
  BackgroundScanChannel->onReceiveData.Add({this, &D_AntManager::ReceivedBackgroundScanData});
}

void D_AntManager::CloseReceivedBackgroundScanData() {
  if (!std::exchange(BackgroundScanChannel, {})) return;
  ScaneAntDeviceOKed = {};
  m_sticks->CloseBackgroundScan();
}

/// Channel, eight bytes of data, a flag that more follows: number, kind, and how it transmits.
std::optional<AntDevice> AntDevice::From(const Bytes& heard) {
  constexpr uint8_t HasId = 0x80, Pairing = 0x80;
  if (heard.size() < 14 || !(heard[9] & HasId)) return std::nullopt;
  const auto number = ByteReader{heard, 10}.Get<uint16_t>();
  const auto kind = std::ranges::find(GetAntKinds(), heard[12] & ~Pairing, &AntKind::deviceType);
  if (kind == GetAntKinds().end() || number == 0) return std::nullopt;
  return MakeDevice(*kind, number, heard[13]);
}

void D_AntManager::ReceivedBackgroundScanData(const Bytes& data) {
  const auto device = AntDevice::From(data);
  if (!device) return;
  AntDeviceResult.insert_or_assign(device->deviceID, *device);
  if (m_told.insert(device->deviceID).second) ScaneAntDeviceOKed(*device);
}

/// An id says enough of a device that was here on another day.
std::optional<AntDevice> D_AntManager::Known(Id id) const {
  if (auto found = AntDeviceResult.find(id); found != AntDeviceResult.end()) return found->second;
  const size_t line = id.find('_');
  const auto number = ParseInteger(id.substr(0, line));
  const auto period = line == id.npos ? std::nullopt : ParseInteger(id.substr(line + 1));
  const auto kind = std::ranges::find(GetAntKinds(), period.value_or(0), &AntKind::period);
  if (!number || *number < 1 || *number > 0xffff || kind == GetAntKinds().end()) return std::nullopt;
  return MakeDevice(*kind, uint16_t(*number), 0);
}

D_AntManager::Text D_AntManager::GetDeviceName(Id id) const {
  const auto device = Known(id);
  return device ? device->name : "";
}

// ---- Connecting

D_AntManager::Link* D_AntManager::Find(Id id) {
  auto place = ConnectedAntDevice.find(id);
  return place == ConnectedAntDevice.end() ? nullptr : &place->second;
}

void D_AntManager::ConnectBEVByID(Id id, Connected iConnect, Connected iDisConnect) {
  const auto device = Known(id);
  const int number = device && HasStick() && !Find(id) ? m_sticks->GetFreeChannelID(0) : 0;
  if (number == 0) return;
  auto& channel = m_sticks->OpenChannel(0, {.userChannel = uint8_t(number),
                                            .deviceNum = device->deviceNumber,
                                            .deviceType = device->deviceType,
                                            .transType = device->transType,
                                            .channelPeriod = device->period});
  auto& link = ConnectedAntDevice[id];
  link.device = *device;
  link.kind = &*std::ranges::find(GetAntKinds(), device->deviceType, &AntKind::deviceType);
  link.channel = channel;
  link.onConnected = std::move(iConnect);
  link.heardAt = Clock::RealTime();
  channel.ConnectedID = id, channel.ConnectedName = device->name;
  channel.DisconnectAction = std::move(iDisConnect);
  channel.onReceiveData.Add({this, &D_AntManager::ReceivedAntData, id});
  channel.onChannelResponse.Add({this, &D_AntManager::OnChannelResponse, id});
}

/// Its channel closes at once: there are only seven.
void D_AntManager::CloseSingleDeviceChannel(Text id, Connected action) {
  const auto link = ConnectedAntDevice.extract(id);
  const auto channel = link ? link.mapped().channel : Ref<AntChannel>();
  if (!channel) return;
  if (action) channel->DisconnectAction = std::move(action);
  channel->Close();
}

void D_AntManager::OnFrame() {
  if (m_hadStick != HasStick()) BleManager::Instance->BleAction->AntPlusPcLibOpen = m_hadStick = HasStick();
  const double now = Clock::RealTime();
  std::vector<Text> silent;
  for (auto& [id, link] : ConnectedAntDevice)
    if (now - link.heardAt > LongSilence) silent.push_back(id);
  for (auto& id : silent) {
    Log::Info("{} is out of reach", id);
    CloseSingleDeviceChannel(id);
  }
}

// ---- Pages

void D_AntManager::SetAntNotify(Id id, Notify action) {
  if (auto* link = Find(id)) link->notify = std::move(action);
}

void D_AntManager::ReceivedAntData(Text id, const Bytes& page) {
  constexpr uint8_t Toggle = 0x80, Manufacturer = 80, SmallManufacturer = 2;
  auto* link = Find(id);
  if (!link) return;
  link->heardAt = Clock::RealTime();
  if (!std::exchange(link->isUp, true)) {
    link->onConnected(id, link->device.name);
    if (!(link = Find(id))) return;
  }
  const std::string_view kind = link->kind->page;
  const bool isSmall = kind == "AntHeartRate" || kind == "AntCadence" || kind == "AntSpeed";
  const bool hasPages = kind != "AntSpeedCadence";
  const uint8_t number = page[0] & ~Toggle;
  if (hasPages && number == (isSmall ? SmallManufacturer : Manufacturer))
    link->notify(id, "", Text(ManufacturerPage), page);
  if ((link = Find(id))) link->notify(id, "", Text(link->kind->page), page);
  link = Find(id);
  if (!link || link->pages.empty() || !link->channel) return;
  const double now = Clock::RealTime();
  if (link->isSent && now - link->sentAt < LongestTransfer) return;  // later the stick has forgotten it
  link->isSent = true, link->sentAt = now;
  link->channel->sendAcknowledgedData(link->pages.front().data);
}

void D_AntManager::SendPage(Id id, Bytes page, Action<> onArrived) {
  auto* link = Find(id);
  if (!link || page.size() != 8) return;
  const size_t waiting = link->isSent ? 1 : 0;  // the first one is in the air
  auto isSameKind = [&](const Bytes& other) {
    return other[0] == page[0] && (page[0] != Request || other[6] == page[6]);  // it says there what it asks for
  };
  for (size_t i = waiting; i < link->pages.size(); ++i)
    if (isSameKind(link->pages[i].data)) return void(link->pages[i] = {std::move(page), std::move(onArrived)});
  if (link->pages.size() < MostPages) link->pages.push_back({std::move(page), std::move(onArrived)});
}

bool D_AntManager::HasWaitingPages() const {
  return std::ranges::any_of(ConnectedAntDevice, [](auto& one) {
    return std::ranges::any_of(one.second.pages, [](auto& page) { return page.data[0] != Request; });
  });
}

void D_AntManager::RequestPage(Id id, uint8_t page) {
  constexpr uint8_t None = 0xff, Once = 1, DataPage = 1;
  SendPage(id, {Request, None, None, None, None, Once, page, DataPage}, {});
}

/// What didn't arrive goes again with the device's next message.
void D_AntManager::OnChannelResponse(Text id, const ANT_Response& response) {
  auto* link = Find(id);
  if (!link) return;
  auto& content = response.messageContents;
  const bool isRefused = content.size() >= 3 && content[1] == ANT_Response::AcknowledgedData && content[2] != 0;
  if (isRefused || response.GetEvent() == ANT_Response::TransferFailed) link->isSent = false;
  if (response.GetEvent() == ANT_Response::TransferCompleted && std::exchange(link->isSent, false)) {
    const auto page = std::move(link->pages.front());
    link->pages.erase(link->pages.begin());
    page.onArrived();
  }
  if (response.GetEvent() == ANT_Response::ChannelClosed) CloseSingleDeviceChannel(id);
}

// ---- The bridge

AntBridge::AntBridge(Object& place) : m_devices(place.Add<D_AntManager>()) {}

void AntBridge::ScanForPeripheralsWithServiceUUIDs(const UuidList& roles, Action<Text, Text> action) {
  m_devices->StartScan([listeners = m_advertised, action, roles](const AntDevice& device) {
    const auto kind = std::ranges::find(GetAntKinds(), device.deviceType, &AntKind::deviceType);
    auto isFor = [&](UIDeviceType role) { return !roles || std::ranges::count(*roles, std::to_string(int(role))) > 0; };
    if (!isFor(kind->role) && !isFor(kind->otherRole)) return;
    listeners.DidAdvertiseServiceAction(device.deviceID, WidenedUUID(kind->service));
    action(device.deviceID, device.name);
  });
}

void AntBridge::ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) {
  auto onConnected = [actions](Text device, Text name) {
    actions.connectAction(device, name);
    for (auto& kind : GetAntKinds())
      if (device.ends_with("_" + std::to_string(kind.period)))
        actions.characteristicAction(device, Text(Service), Text(kind.page));
  };
  m_devices->ConnectBEVByID(id, onConnected, actions.disconnectAction);
}

void AntBridge::SubscribeToCharacteristicWithIdentifiers(Id id, Id, Id, Action<Text, Text, Text>,
                                                         Action<Text, Text, Text, Bytes> action, bool) {
  m_devices->SetAntNotify(id, std::move(action));
}

/// The page comes like any other, when the device has sent it.
void AntBridge::ReadCharacteristicWithIdentifiers(Id id, Id, Id page, Action<Text, Text, Text, Bytes>) {
  if (auto number = ParseInteger(page)) m_devices->RequestPage(id, uint8_t(*number));
}

void AntBridge::WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data, bool,
                                                   Action<Text, Text, Text> action) {
  auto onArrived = [=, own = Text(id), from = Text(service), what = Text(characteristic)] { action(own, from, what); };
  m_devices->SendPage(id, Bytes(data.begin(), data.end()), onArrived);
}

/// A trainer hears the last word with its next message, four times a second.
void AntBridge::Finish(double seconds, FunctionRef<bool()> isDone) {
  constexpr double Pause = 0.01;
  auto& sticks = *m_devices->Get<AntManager>();
  for (double now = Clock::RealTime(), end = now + seconds; now < end && (!isDone() || m_devices->HasWaitingPages());
       now += Pause) {
    sticks.OnFrame();
    std::this_thread::sleep_for(std::chrono::duration<double>(Pause));
  }
}

static const Registered<D_AntManager> registered;

}  // namespace vorlix
