#include "app/devices/platforms/WindowsBle.h"

#include "app/devices/bluetooth/BleUUID.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

using Status = BleWinrt::ScanStatus;
constexpr double LongSilence = 30;

template <size_t N>
static std::string FromField(const char16_t (&field)[N]) {
  return FromUtf16({field, size_t(std::find(field, field + N, u'\0') - field)});
}
template <size_t N>
static void ToField(char16_t (&field)[N], std::string_view text) {
  const std::u16string wide = ToUtf16(text);
  std::copy_n(wide.begin(), std::min(wide.size(), N - 1), field);
}

std::string PcBluetoothLeDevice::ToAddress(std::string_view number) {
  const uint64_t bits = uint64_t(ParseInteger(number).value_or(0));
  std::string address;
  for (int shift = 40; shift >= 0; shift -= 8) address += fmt::format(":{:02X}", bits >> shift & 0xff);
  return address.substr(1);
}

void PcBluetoothLeDevice::Later(std::string operation, std::initializer_list<std::string_view> tokens) {
  m_answers.emplace_back(std::move(operation), BleMessage::Of(tokens));
}

void PcBluetoothLeDevice::Startup(Receiver receiver, bool) {
  m_receiver = std::move(receiver);
  m_answers.emplace_back("OnBleStateUpdate", "Powered On");
  Later("OnStartup", {""});
}

// ---- Finding

void PcBluetoothLeDevice::ScanForPeripheralsWithServiceUUIDs(const UuidList&) {
  m_library.StartAdvertisementScan();
  m_isScanning = true;
}
void PcBluetoothLeDevice::StopBleScan() {
  m_library.StopAdvertisementScan();
  m_isScanning = false;
}

void PcBluetoothLeDevice::waitScan() {
  while (m_isScanning) {
    BleWinrt::DeviceUpdate update{};  // a name that the last one had isn't this one's
    const Status status = m_library.PollDevice(&update, false);
    if (status == Status::FINISHED) m_isScanning = false;
    if (status != Status::AVAILABLE) return;
    const std::string address = ToAddress(FromField(update.id)), name = FromField(update.name);
    std::string service = FromField(update.uuid);
    std::erase_if(service, [](char one) { return one == '{' || one == '}'; });
    if (!service.empty()) Tell("OnAdvertisementDataServiceUUID", {address, service});
    if (name.empty()) continue;
    m_names.emplace(address, name);
    Tell("OnDiscoveredPeripheral", {address, name});
  }
}

// ---- Connecting

void PcBluetoothLeDevice::ConnectToPeripheralWithIdentifier(Text id) {
  m_library.Connect(ToUtf16(id).c_str());
  m_connecting.push_back({.id = id});
  if (m_connecting.size() == 1) AskForServices();
}

void PcBluetoothLeDevice::DisconnectFromPeripheralWithIdentifier(Text id) {
  m_library.DisConnect(ToUtf16(id).c_str());
  for (auto* list : {&m_connecting, &m_listing}) {
    const bool isFirst = !list->empty() && list->front().id == id;
    std::erase_if(*list, [&](auto& one) { return one.id == id; });
    if (isFirst) list == &m_connecting ? AskForServices() : GetDeviceCharacteristicsList();
  }
  m_heardAt.erase(id);
  Later("OnDisconnectedPeripheral", {id, m_names[id]});
}

void PcBluetoothLeDevice::AskForServices() {
  if (!m_connecting.empty()) m_library.ScanServices(ToUtf16(m_connecting.front().id).c_str());
}
void PcBluetoothLeDevice::GetDeviceCharacteristicsList() {
  while (!m_listing.empty() && m_listing.front().services.empty()) m_listing.pop_front();
  if (m_listing.empty()) return;
  auto& [id, services] = m_listing.front();
  m_library.ScanCharacteristics(ToUtf16(id).c_str(), ToUtf16(services.front()).c_str());
}

void PcBluetoothLeDevice::ConnectAction(Text id) { Tell("OnConnectedPeripheral", {id, m_names[id]}); }
void PcBluetoothLeDevice::SetCharacteristics(Text id, Text service, const std::vector<std::string>& characteristics) {
  for (auto& one : characteristics) Tell("OnDiscoveredCharacteristic", {id, service, one});
}

/// With its first service a device is connected: slow ones need long for the rest. Whoever hears that may connect
/// another, so it's told last.
void PcBluetoothLeDevice::PollServices() {
  if (m_connecting.empty()) return;
  const std::string id = m_connecting.front().id;
  auto& services = m_connecting.front().services;
  const size_t known = services.size();
  Status status;
  BleWinrt::Service service{};
  while ((status = m_library.PollService(&service, false)) == Status::AVAILABLE)
    services.push_back(FromField(service.uuid));
  const auto all = services;
  if (status == Status::FINISHED) {
    m_listing.push_back(std::move(m_connecting.front()));
    m_connecting.pop_front();
    if (m_listing.size() == 1) GetDeviceCharacteristicsList();
    AskForServices();
  }
  if (known == 0 && !all.empty()) ConnectAction(id);
  for (size_t i = known; i < all.size(); ++i) Tell("OnDiscoveredService", {id, all[i]});
  if (status != Status::FINISHED || !all.empty()) return;
  BleWinrt::ErrorMessage error{};  // it can't be reached
  m_library.GetError(&error);
  TellText("OnError", FromField(error.msg));
}

void PcBluetoothLeDevice::PollCharacteristics() {
  if (m_listing.empty()) return;
  const std::string id = m_listing.front().id, service = m_listing.front().services.front();
  std::vector<std::string> found;
  Status status;
  BleWinrt::Characteristic characteristic{};
  while ((status = m_library.PollCharacteristic(&characteristic, false)) == Status::AVAILABLE)
    found.push_back(FromField(characteristic.uuid));
  if (status == Status::FINISHED) m_listing.front().services.pop_front(), GetDeviceCharacteristicsList();
  SetCharacteristics(id, service, found);
}

// ---- Talking

void PcBluetoothLeDevice::SubscribeToCharacteristicWithIdentifiers(Text id, Text service, Text characteristic,
                                                                   bool isIndication) {
  m_library.SubscribeCharacteristic(ToUtf16(id).c_str(), ToUtf16(WidenedUUID(service)).c_str(),
                                    ToUtf16(WidenedUUID(characteristic)).c_str(), false, isIndication);
  m_heardAt.try_emplace(id, 0);
}
void PcBluetoothLeDevice::ReadCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) {
  m_library.ReadCharacteristic(ToUtf16(id).c_str(), ToUtf16(WidenedUUID(service)).c_str(),
                               ToUtf16(WidenedUUID(characteristic)).c_str(), false);
}
void PcBluetoothLeDevice::WriteCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, ByteView data,
                                                             bool withResponse) {
  BleWinrt::BLEData record{};
  if (data.size() > sizeof record.buf) return;
  std::ranges::copy(data, record.buf);
  record.size = int16_t(data.size());
  ToField(record.deviceId, id);
  ToField(record.serviceUuid, ToLower(WidenedUUID(service)));
  ToField(record.characteristicUuid, ToLower(WidenedUUID(characteristic)));
  m_library.SendData(&record, false, withResponse);
  if (withResponse)  // else commands would be said again and again
    Later("OnDidWriteCharacteristic", {id, service, characteristic});
}

/// The library doesn't tell when a link is lost: a device that has been silent for long is gone.
void PcBluetoothLeDevice::PollValues(double now) {
  BleWinrt::BLEData record{};
  for (auto* poll : {m_library.PollData, m_library.PollReadData})
    while (poll(&record, false)) {
      const std::string id = FromField(record.deviceId);
      const size_t size = size_t(std::clamp<int>(record.size, 0, sizeof record.buf));
      if (auto heard = m_heardAt.find(id); heard != m_heardAt.end()) heard->second = now;
      Tell("OnBluetoothData",
           {id, FromField(record.serviceUuid), FromField(record.characteristicUuid), ToBase64({record.buf, size})});
    }
  for (auto& [id, at] : m_heardAt)
    if (at == 0) at = now;  // it was only just subscribed to
  for (auto& [id, at] : std::map(m_heardAt))
    if (now - at > LongSilence) DisconnectFromPeripheralWithIdentifier(id);
}

void PcBluetoothLeDevice::Poll(double now) {
  for (auto& [operation, message] : std::exchange(m_answers, {})) TellText(operation, message);
  waitScan();
  PollServices();
  PollCharacteristics();
  PollValues(now);
}

}  // namespace vorlix
