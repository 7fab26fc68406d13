#include "app/devices/platforms/FitnessService.h"

#include "app/devices/bluetooth/BleUUID.h"
#include "engine/base/Clock.h"
#include "engine/scene/Object.h"

namespace vorlix {

using U = BleUUID;
using Data = FtinessServiceApi::DataType;
constexpr double SendInterval = 0.5;

// ---- The protocol

uint8_t FtinessServiceApi::CRC16(ByteView bytes) {
  uint8_t sum = 0x38;
  for (uint8_t byte : bytes) sum = uint8_t(sum + byte);
  return sum;
}

static Bytes Closed(std::initializer_list<uint8_t> bytes) {
  Bytes frame(bytes.size() + 1);
  std::ranges::copy(bytes, frame.begin());
  frame.back() = FtinessServiceApi::CRC16({bytes.begin(), bytes.size()});
  return frame;
}

Bytes FtinessServiceApi::GetQuery(DataType type) {
  constexpr char Digits[] = {'2', '3', '0', '1'};  // in the order of the types
  return type > DataType::CSCS ? Bytes() : Closed({'C', uint8_t(Digits[size_t(type)])});
}

Bytes FtinessServiceApi::GetWriteData(DataType type, ByteView value) {
  if (type < DataType::Slope || value.size() < 2) return {};
  return Closed({'D', uint8_t(type == DataType::Slope ? '1' : '2'), value[0], value[1]});
}

void FtinessServiceApi::Write(ByteView command) {
  constexpr uint8_t SimulateRoad = 0x11, TargetPower = 5;
  if (command.size() >= 5 && command[0] == SimulateRoad)
    Schedule(Data::Slope, GetWriteData(Data::Slope, command.subspan(3, 2)), true);
  if (command.size() >= 3 && command[0] == TargetPower)
    Schedule(Data::TargetPower, GetWriteData(Data::TargetPower, command.subspan(1, 2)), true);
}

/// Only the latest grade or power is sent.
void FtinessServiceApi::Schedule(DataType type, Bytes frame, bool replaces) {
  if (frame.empty()) return;
  auto known = std::ranges::find(RunSchedule, type, &std::pair<DataType, Bytes>::first);
  if (known == RunSchedule.end())
    RunSchedule.emplace_back(type, std::move(frame));
  else if (replaces)
    known->second = std::move(frame);
}

bool FtinessServiceApi::CreatComPort(const std::string& port) {
  m_line = SerialLine(port);
  m_nextAt = Clock::RealTime() + SendInterval;
  m_problem.Tell(m_line.GetProblem());
  return m_line.IsOpen();
}
void FtinessServiceApi::Release() { DllWriteData(GetWriteData(Data::Slope, Bytes{0, 0})); }
void FtinessServiceApi::CloseComPort() {
  m_line.Close();
  RunSchedule.clear();
  m_buffer.clear();
}

void FtinessServiceApi::OnFrame() {
  if (!m_line.IsOpen()) return;
  Talk();
  if (m_line.IsOpen()) return;
  CloseComPort();
  std::exchange(Lost, {})();
}

void FtinessServiceApi::Talk() {
  DllReadData();
  if (Clock::RealTime() < m_nextAt || RunSchedule.empty()) return;
  m_nextAt = Clock::RealTime() + SendInterval;
  auto next = std::move(RunSchedule.front());
  RunSchedule.erase(RunSchedule.begin());
  DllWriteData(next.second);
  if (next.first == Data::FTMS || next.first == Data::CSCS) RunSchedule.push_back(std::move(next));  // polled in turn
}

/// An answer repeats the letter and digit of its question; then come the number of data bytes, these, and a checksum.
void FtinessServiceApi::DllReadData() {
  m_line.Read(m_buffer);
  constexpr std::string_view Characteristics[] = {U::Characteristic_IndoorBikeData, U::Characteristic_CSCMeasurement,
                                                  U::Characteristic_SerialNumber, U::Characteristic_FirmwareRevision};
  constexpr size_t Around = 4, Longest = 40;
  while (m_buffer.size() >= Around) {
    const size_t digit = size_t(m_buffer[1] - '0'), size = m_buffer[2] + Around;
    const bool isAnswer = m_buffer[0] == 'C' && digit < std::size(Characteristics) && size <= Longest;
    if (isAnswer && m_buffer.size() < size) return;
    if (!isAnswer || CRC16(ByteView(m_buffer).first(size - 1)) != m_buffer[size - 1]) {
      m_buffer.erase(m_buffer.begin());
      continue;
    }
    const Bytes value(m_buffer.begin() + 3, m_buffer.begin() + long(size) - 1);
    m_buffer.erase(m_buffer.begin(), m_buffer.begin() + long(size));
    ValueChanged(std::string(Characteristics[digit]), value);
  }
}

// ---- The device

void FitnessBluetoothLeDevice::OnCreated() {
  m_api = Get<FtinessServiceApi>();
  m_api->ValueChanged = {this, &FitnessBluetoothLeDevice::ValueChanged};
}

void FitnessBluetoothLeDevice::StartBleScan() {
  if (!Open()) return;
  AdvertiseBike(Own);
  DiscoveredPeripheralAction(Own, Name);
}

void FitnessBluetoothLeDevice::ConnectDevice(Id DeviceId) {
  if (!Open()) return;
  m_api->Lost = {this, [this] { DisconnectedPeripheralAction(Own, Name); }};
  ConnectedPeripheralAction(DeviceId, Name);
  for (auto uuid : {U::Characteristic_FirmwareRevision, U::Characteristic_IndoorBikeData,
                    U::Characteristic_FitnessMachineControlPoint, U::Characteristic_CSCMeasurement})
    DiscoveredCharacteristicAction(DeviceId, "", FullUUID(uuid));
}

void FitnessBluetoothLeDevice::DisConnectDevice(Id DeviceId) {
  m_api->Lost = {};
  m_api->Release();
  m_api->CloseComPort();
  DisconnectedPeripheralAction(DeviceId, Name);
}

void FitnessBluetoothLeDevice::NotifyData(Id, Id, Id CharacteristicId) {
  const Text known = ShortUUID(CharacteristicId);
  if (known == U::Characteristic_IndoorBikeData) m_api->Notify(Data::FTMS);
  if (known == U::Characteristic_CSCMeasurement) m_api->Notify(Data::CSCS);
}

void FitnessBluetoothLeDevice::ReadData(Id, Id, Id CharacteristicId) {
  const Text known = ShortUUID(CharacteristicId);
  if (known == U::Characteristic_SerialNumber) m_api->Read(Data::ID);
  if (known == U::Characteristic_FirmwareRevision) m_api->Read(Data::Firmware);
}

void FitnessBluetoothLeDevice::WriteData(Id DeviceId, Id ServiceId, Id CharacteristicId, ByteView WriteData) {
  if (ShortUUID(CharacteristicId) != U::Characteristic_FitnessMachineControlPoint) return;
  m_api->Write(WriteData);
  DidWriteCharacteristicAction(DeviceId, ServiceId, CharacteristicId);  // the cable loses nothing
}

// ---- The bridge

FitnessServiceBridge::FitnessServiceBridge(Object& place, std::string port) : m_place(place), m_port(std::move(port)) {}

BluetoothLeDevice* FitnessServiceBridge::FitnessStartup(bool, StartActions) {
  bluetoothDevice = m_place->GetOrAdd<FitnessBluetoothLeDevice>();
  bluetoothDevice->port = m_port;
  return bluetoothDevice.Get();
}

void FitnessServiceBridge::ScanForPeripheralsWithServiceUUIDs(const UuidList&, Action<Text, Text> action) {
  bluetoothDevice->DiscoveredPeripheralAction = std::move(action);
  bluetoothDevice->StartBleScan();
}

void FitnessServiceBridge::ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) {
  bluetoothDevice->ConnectedPeripheralAction = std::move(actions.connectAction);
  bluetoothDevice->DiscoveredCharacteristicAction = std::move(actions.characteristicAction);
  bluetoothDevice->DisconnectedPeripheralAction = std::move(actions.disconnectAction);
  bluetoothDevice->ConnectDevice(id);
}

void FitnessServiceBridge::DisconnectFromPeripheralWithIdentifier(Id id, Action<Text, Text> action) {
  bluetoothDevice->DisconnectedPeripheralAction = std::move(action);
  bluetoothDevice->DisConnectDevice(id);
}

void FitnessServiceBridge::SubscribeToCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                                                    Action<Text, Text, Text>,
                                                                    Action<Text, Text, Text, Bytes> action, bool) {
  bluetoothDevice->DidUpdateCharacteristicValueAction = std::move(action);
  bluetoothDevice->NotifyData(id, service, characteristic);
}

void FitnessServiceBridge::ReadCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                                             Action<Text, Text, Text, Bytes> action) {
  bluetoothDevice->DidUpdateCharacteristicValueAction = std::move(action);
  bluetoothDevice->ReadData(id, service, characteristic);
}

void FitnessServiceBridge::WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data, bool,
                                                              Action<Text, Text, Text> action) {
  bluetoothDevice->DidWriteCharacteristicAction = std::move(action);
  bluetoothDevice->WriteData(id, service, characteristic, data);
}

static const Registered<FtinessServiceApi, FitnessBluetoothLeDevice> registered;

}  // namespace vorlix
