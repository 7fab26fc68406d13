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

std::string WindowsPlugin::ToAddress(std::string_view number) {
  const uint64_t bits = uint64_t(ParseInteger(number).value_or(0));
  std::string address;
  for (int shift = 40; shift >= 0; shift -= 8) address += fmt::format(":{:02X}", bits >> shift & 0xff);
  return address.substr(1);
}

void WindowsPlugin::Later(std::string operation, std::initializer_list<std::string_view> tokens) {
  m_answers.emplace_back(std::move(operation), BleMessage::Of(tokens));
}

void WindowsPlugin::Startup(Receiver receiver, bool) {
  m_receiver = std::move(receiver);
  m_answers.emplace_back("OnBleStateUpdate", "Powered On");
  Later("OnStartup", {""});
}

// ---- Finding

void WindowsPlugin::ScanForPeripheralsWithServiceUUIDs(const UuidList&) {
  m_library.StartAdvertisementScan();
  m_isScanning = true;
}
void WindowsPlugin::StopScanning() {
  m_library.StopAdvertisementScan();
  m_isScanning = false;
}

void WindowsPlugin::PollScan() {
  BleWinrt::DeviceUpdate update{};
  while (m_isScanning) {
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

void WindowsPlugin::ConnectToPeripheralWithIdentifier(Text id) {
  const std::u16string device = ToUtf16(id);
  m_listing = {.id = id};
  m_library.Connect(device.c_str());
  m_library.ScanServices(device.c_str());
}

void WindowsPlugin::DisconnectFromPeripheralWithIdentifier(Text id) {
  m_library.DisConnect(ToUtf16(id).c_str());
  if (m_listing.id == id) m_listing = {};
  m_heardAt.erase(id);
  Later("OnDisconnectedPeripheral", {id, m_names[id]});
}

/// All services first, then the characteristics of each. It's told once all is known: then the next may be connected.
void WindowsPlugin::PollParts() {
  if (m_listing.id.empty()) return;
  auto& [id, services, characteristics, place, hasServices] = m_listing;
  auto askNext = [&] { m_library.ScanCharacteristics(ToUtf16(id).c_str(), ToUtf16(services[place]).c_str()); };
  Status status;
  if (!hasServices) {
    BleWinrt::Service service{};
    while ((status = m_library.PollService(&service, false)) == Status::AVAILABLE)
      services.push_back(FromField(service.uuid));
    if (status != Status::FINISHED) return;
    hasServices = true;
    if (!services.empty()) return askNext();
    m_listing = {};  // it can't be reached
    return;
  }
  BleWinrt::Characteristic characteristic{};
  while ((status = m_library.PollCharacteristic(&characteristic, false)) == Status::AVAILABLE)
    characteristics.emplace_back(services[place], FromField(characteristic.uuid));
  if (status != Status::FINISHED) return;
  if (++place < services.size()) return askNext();
  const Listing device = std::exchange(m_listing, {});
  Tell("OnConnectedPeripheral", {device.id, m_names[device.id]});
  for (auto& service : device.services) Tell("OnDiscoveredService", {device.id, service});
  for (auto& [service, one] : device.characteristics) Tell("OnDiscoveredCharacteristic", {device.id, service, one});
}

// ---- Talking

void WindowsPlugin::SubscribeToCharacteristicWithIdentifiers(Text id, Text service, Text characteristic,
                                                             bool isIndication) {
  m_library.SubscribeCharacteristic(ToUtf16(id).c_str(), ToUtf16(WidenedUUID(service)).c_str(),
                                    ToUtf16(WidenedUUID(characteristic)).c_str(), false, isIndication);
  m_heardAt.try_emplace(id, 0);
}
void WindowsPlugin::ReadCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) {
  m_library.ReadCharacteristic(ToUtf16(id).c_str(), ToUtf16(WidenedUUID(service)).c_str(),
                               ToUtf16(WidenedUUID(characteristic)).c_str(), false);
}
void WindowsPlugin::WriteCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, ByteView data,
                                                       bool withResponse) {
  BleWinrt::BLEData record{};
  if (data.size() > sizeof record.buf) return;
  std::ranges::copy(data, record.buf);
  record.size = int16_t(data.size());
  ToField(record.deviceId, id);
  ToField(record.serviceUuid, ToLower(WidenedUUID(service)));
  ToField(record.characteristicUuid, ToLower(WidenedUUID(characteristic)));
  if (m_library.SendData(&record, false, withResponse) && withResponse)
    Later("OnDidWriteCharacteristic", {id, service, characteristic});
}

/// The library doesn't tell when a link is lost: a device that has been silent for long is gone.
void WindowsPlugin::PollValues(double now) {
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

void WindowsPlugin::Poll(double now) {
  for (auto& [operation, message] : std::exchange(m_answers, {})) TellText(operation, message);
  PollScan();
  PollParts();
  PollValues(now);
}

}  // namespace vorlix
