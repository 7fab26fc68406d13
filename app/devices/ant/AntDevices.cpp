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
constexpr double LongSilence = 10;

std::span<const AntKind> GetAntKinds() {
  using enum UIDeviceType;
  static constexpr AntKind kinds[] = {
      {11, 8182, "Power ", U::Service_CyclingPower, "AntPower", 80, Power},
      {17, 8192, "FE-C ", U::Service_FitnessMachine, "AntFEC", 80, SmartTrainer},
      {120, 8070, "HR-Strap ", U::Service_HeartRate, "AntHeartRate", 2, HeartRate},
      {121, 8086, "S&C ", U::Service_CyclingSpeedAndCadence, "AntSpeedCadence", 0, Cadence, Speed},
      {122, 8102, "Cadence ", U::Service_CyclingSpeedAndCadence, "AntCadence", 2, Cadence},
      {123, 8118, "Speed ", U::Service_CyclingSpeedAndCadence, "AntSpeed", 2, Speed}};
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
  Self = this;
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

bool D_AntManager::CloseReceivedBackgroundScanData() {
  ScaneAntDeviceOKed = {};
  const bool hasLooked = bool(std::exchange(BackgroundScanChannel, {}));
  if (hasLooked) m_sticks->CloseBackgroundScan();
  return hasLooked;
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

bool D_AntManager::AntTypeFilter(uint8_t Type) const {
  const auto kind = std::ranges::find(GetAntKinds(), Type, &AntKind::deviceType);
  return kind != GetAntKinds().end() && (!antType || kind->role == *antType || kind->otherRole == *antType);
}

void D_AntManager::ReceivedBackgroundScanData(const Bytes& data) {
  const auto device = AntDevice::From(data);
  if (!device) return;
  AntDeviceResult.try_emplace(device->deviceID, *device).first->second.transType = device->transType;
  if (AntTypeFilter(device->deviceType) && m_told.insert(device->deviceID).second) ScaneAntDeviceOKed(*device);
}

void D_AntManager::SetAntData(int s_DeviceNumber, int s_period) {
  const auto kind = std::ranges::find(GetAntKinds(), s_period, &AntKind::period);
  if (s_DeviceNumber < 1 || s_DeviceNumber > 0xffff || kind == GetAntKinds().end()) return;
  const AntDevice device = MakeDevice(*kind, uint16_t(s_DeviceNumber), 0);
  AntDeviceResult.try_emplace(device.deviceID, device);
}

/// An id says enough of a device that was here on another day.
AntDevice D_AntManager::Known(Id id) {
  const size_t line = id.find('_');
  const auto number = ParseInteger(id.substr(0, line));
  const auto period = line == id.npos ? std::nullopt : ParseInteger(id.substr(line + 1));
  if (number && period) SetAntData(int(*number), int(*period));
  const auto known = AntDeviceResult.find(id);
  return known == AntDeviceResult.end() ? AntDevice() : known->second;
}

// ---- Connecting

D_AntManager::Link* D_AntManager::Find(Id id) {
  auto place = ConnectedAntDevice.find(id);
  return place == ConnectedAntDevice.end() ? nullptr : &place->second;
}

D_AntManager::Link* D_AntManager::At(int channel) {
  for (auto& [id, link] : ConnectedAntDevice)
    if (link.channel && link.channel->setup.userChannel == channel) return &link;
  return nullptr;
}
std::vector<D_AntManager::Text> D_AntManager::Those(FunctionRef<bool(const Link&)> areMeant) const {
  std::vector<Text> ids;
  for (auto& [id, link] : ConnectedAntDevice)
    if (areMeant(link)) ids.push_back(id);
  return ids;
}

AntChannel* D_AntManager::ConnectToDevice(const AntDevice& device) {
  const auto kind = std::ranges::find(GetAntKinds(), device.deviceType, &AntKind::deviceType);
  const bool canConnect = kind != GetAntKinds().end() && HasStick() && !Find(device.deviceID);
  const int number = canConnect ? m_sticks->GetFreeChannelID(0) : 0;
  if (number == 0) return nullptr;
  auto& channel = m_sticks->OpenChannel(0, {.userChannel = uint8_t(number),
                                            .deviceNum = device.deviceNumber,
                                            .deviceType = device.deviceType,
                                            .transType = device.transType,
                                            .channelPeriod = device.period});
  auto& link = ConnectedAntDevice[device.deviceID];
  link.device = device;
  link.kind = &*kind;
  link.channel = channel;
  link.wanted = link.IsTrainer() ? 16 : 4;  // the pages that each begins with
  link.heardAt = Clock::RealTime();
  Timer1[size_t(number - 1)] = Timer2[size_t(number - 1)] = 0;
  channel.ConnectedID = device.deviceID, channel.ConnectedName = device.name;
  channel.onReceiveData.Add({this, &D_AntManager::ReceivedAntData, number});
  channel.onChannelResponse.Add({this, &D_AntManager::OnChannelResponse});
  return &channel;
}

void D_AntManager::ConnectBEVByID(Id id, Connected iConnect, Connected iDisConnect) {
  if (!Find(id) && !ConnectToDevice(Known(id))) return;
  auto& link = *Find(id);
  if (std::exchange(link.isUsed, true)) return;
  link.onConnected = std::move(iConnect), link.isUp = false;
  link.channel->DisconnectAction = std::move(iDisConnect);
}

void D_AntManager::ConnectDefaultDEV(int iIndex) {
  if (iIndex < 0 || size_t(iIndex) >= AntDeviceResults.size()) return;
  CloseReceivedBackgroundScanData();
  const Text id = AntDeviceResults[size_t(iIndex)];
  if (ConnectToDevice(Known(id))) Confirm(id, true);
}

void D_AntManager::GetManufacturerID(const AntDevice& iFoundDevice) {
  if (!ConnectToDevice(iFoundDevice)) return;
  auto& link = *Find(iFoundDevice.deviceID);
  link.wanted = link.kind->identity;
  if (link.wanted > 0) RequestPage(iFoundDevice.deviceID, link.wanted);
}

void D_AntManager::Confirm(Id id, bool isUsed) {
  if (auto* link = Find(id)) link->isUsed = isUsed;
}

/// Its channel closes at once: there are only seven.
void D_AntManager::CloseSingleDeviceChannel(Text id, Connected action) {
  const auto link = ConnectedAntDevice.extract(id);
  const auto channel = link ? link.mapped().channel : Ref<AntChannel>();
  if (!channel) return;
  if (action) channel->DisconnectAction = std::move(action);
  channel->Close();
}

void D_AntManager::CloseDeviceChannel(int iIndex) {
  if (auto* link = At(iIndex)) CloseSingleDeviceChannel(link->device.deviceID);
}
void D_AntManager::CloseALLDeviceChannel() {
  for (auto& id : Those([](auto&) { return true; })) CloseSingleDeviceChannel(id);
}
void D_AntManager::CloseScanChannel() {
  for (auto& id : Those([](auto& link) { return !link.isUsed; })) CloseSingleDeviceChannel(id);
}
void D_AntManager::CloseReceiveDataChannel(int iIndex) {
  if (auto* link = At(iIndex)) link->channel->onReceiveData.Clear();
}

void D_AntManager::OnFrame() {
  if (m_hadStick != HasStick()) BleManager::Instance->BleAction->AntPlusPcLibOpen = m_hadStick = HasStick();
  const double now = Clock::RealTime();
  for (auto& id : Those([now](auto& link) { return now - link.heardAt > LongSilence; })) {
    Log::Info("{} is out of reach", id);
    CloseSingleDeviceChannel(id);
  }
}

// ---- The bridge

AntBridge::AntBridge(Object& place) : m_devices(place.Add<D_AntManager>()) {}
AntBridge::~AntBridge() {
  if (m_devices) StopScanning();
}

/// Is told one role; without it every device is meant.
void AntBridge::ScanForPeripheralsWithServiceUUIDs(const UuidList& roles, Action<Text, Text> action) {
  m_onFound = std::move(action);
  const auto role = roles && !roles->empty() ? ParseInteger(roles->front()) : std::nullopt;
  m_devices->antType = role ? std::optional(UIDeviceType(*role)) : std::nullopt;
  m_devices->StartScan([this](const AntDevice& device) { ScaneAntDeviceOK(device); });
}
void AntBridge::StopScanning() {
  m_devices->CloseReceivedBackgroundScanData();
  m_devices->CloseScanChannel();
}

void AntBridge::ScaneAntDeviceOK(const AntDevice& device) {
  const auto kind = std::ranges::find(GetAntKinds(), device.deviceType, &AntKind::deviceType);
  m_advertised.DidAdvertiseServiceAction(device.deviceID, WidenedUUID(kind->service));
  m_onFound(device.deviceID, device.name);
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
  ReadAntDATA();
}
void AntBridge::ReadAntDATA() {
  if (std::exchange(PreSlop, m_devices->Slope) != m_devices->Slope) Log::Trace("set oked: {}", m_devices->Slope);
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

void AntDevice::Describe(Description<AntDevice>& type) {
  using T = AntDevice;
  type.Offers<&T::name, &T::deviceID, &T::deviceType, &T::transType, &T::period, &T::deviceNumber, &T::manufacturer,
              &T::model>();
}

/// A script has a page as a text.
static Bytes PageOf(const std::string& text) {
  const auto bytes = AsBytes(text);
  return {bytes.begin(), bytes.end()};
}
template <auto Member>
static void OfferForText(Description<D_AntManager>& type) {
  static const std::string name = NameOfMember(__PRETTY_FUNCTION__);
  if constexpr (std::invocable<decltype(Member), D_AntManager&, const Bytes&>)
    type.Operation(
        name, +[](const std::string& page) { (*D_AntManager::Self.*Member)(PageOf(page)); });
  else
    type.Operation(
        name, +[](int iChannel, const std::string& page) { (*D_AntManager::Self.*Member)(iChannel, PageOf(page)); });
}
template <auto... Members>
static void OfferForTexts(Description<D_AntManager>& type) {
  (OfferForText<Members>(type), ...);
}

void D_AntManager::Describe(Description<D_AntManager>& type) {
  using T = D_AntManager;
  type.Needs<AntManager>()
      .Operation(
          "GetInstance", +[] { return Self; })
      .Offers<&T::Init, &T::HasStick, &T::antType, &T::AntTypeFilter, &T::StartScan,
              &T::CloseReceivedBackgroundScanData, &T::SetAntData, &T::GetDeviceName, &T::GetDeviceManufacturer,
              &T::GetDeviceModel, &T::GetDeviceType, &T::ConnectBEVByID, &T::ConnectToDevice, &T::ConnectDefaultDEV,
              &T::GetManufacturerID, &T::RecordConnectedChannel, &T::RecordDisConnectChannel,
              &T::CloseSingleDeviceChannel, &T::CloseDeviceChannel, &T::CloseALLDeviceChannel, &T::CloseScanChannel,
              &T::CloseReceiveDataChannel, &T::SetAntNotify, &T::RequestPage, &T::SendMessageToDeviceLoop,
              &T::RequestSetTrainerData>();
  type.Offers<&T::RequestFEStatus, &T::RequestSpecificTrainerData, &T::RequestHeartRateDev,
              &T::RequestHeartRateDevManufacturerID, &T::RequestCommandStatus, &T::GetPage71, &T::GetSlopeResponse,
              &T::GetPower, &T::ChoiseTargetData, &T::NextTargetByte, &T::Set51TargetBytes, &T::SetTrainerTargetPower,
              &T::SetTrainerSlope, &T::SetTrainerResistance, &T::SetWindSpeed, &T::Status, &T::Slope, &T::WantSlope,
              &T::ReadCommandStatus, &T::GetManufacturer, &T::GetModel, &T::ConnectFitnessData, &T::Timer1, &T::Timer2,
              &T::Update>();
  OfferForTexts<&T::ReceivedAntData, &T::FitnessEquipmentEventHandle, &T::PowerEventHandle, &T::CadenceEventHandle,
                &T::HeartRateEventHandle, &T::Handle_GetSpeed, &T::Handle_GetTrainerData, &T::Handle_GetPower,
                &T::Handle_GetCadence, &T::Handle_GetHeartRate, &T::Handle_Page05, &T::Handle_Page16,
                &T::Handle_Page16_Power, &T::Handle_Page4, &T::Handle_Page25, &T::Handle_GetCommandStatus,
                &T::Handle_Page71, &T::Handle_Page80, &T::Handle_Page2, &T::Handle_GetManufacturer,
                &T::Handle_Page80New, &T::Handle_Page2New>(type);
  OfferForTexts<&T::Channel_1_ReceivedAntData, &T::Channel_2_ReceivedAntData, &T::Channel_3_ReceivedAntData,
                &T::Channel_4_ReceivedAntData, &T::Channel_5_ReceivedAntData, &T::Channel_6_ReceivedAntData,
                &T::Channel_7_ReceivedAntData, &T::Channel_8_ReceivedAntData, &T::ReceivedBackgroundScanData>(type);
}

static const Registered<AntDevice, D_AntManager, C_AntManager> registered;

}  // namespace vorlix
