#include "app/devices/bluetooth/PluginBleBridge.h"

#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/values/Text.h"
#include "engine/scene/World.h"

namespace vorlix {

static constexpr const char* ReceiverName = "BleBridge";

BluetoothLeDevice* PluginBleBridge::Startup(bool asCentral, StartActions actions) {
  if (!bluetoothDevice) {
    bluetoothDevice = Object::Make(ReceiverName).Add<BluetoothLeDevice>();
    World::KeepAcrossScenes(bluetoothDevice->GetObject());
  }
  auto& device = *bluetoothDevice;
  device.StartupAction = actions.action;
  device.ErrorAction = actions.errorAction;
  device.StateUpdateAction = actions.stateUpdateAction;
  device.DidUpdateRssiAction = actions.rssiUpdateAction;
  device.isLowerCaseUUID = m_case == Case::Lower;
  device.plugin = m_plugin;
  m_plugin->Startup(
      [receiver = bluetoothDevice](std::string_view operation, const std::string& message) {
        Value text = message;
        if (receiver) World::Tell(receiver->GetObject(), operation, {&text, 1});
      },
      asCentral);
  return &device;
}

void PluginBleBridge::Shutdown(Action<> action) {
  if (bluetoothDevice) bluetoothDevice->ShutdownAction = action;
  m_plugin->Shutdown();
}
void PluginBleBridge::Cleanup() {
  if (bluetoothDevice) bluetoothDevice->GetObject().Destroy();
}

std::string PluginBleBridge::Cased(Id uuid) const { return m_case == Case::Lower ? ToLower(uuid) : uuid; }

BlePlugin::UuidList PluginBleBridge::Joined(const UuidList& uuids) const {
  if (!uuids) return std::nullopt;
  return Cased(Join(*uuids, "|"));
}

void PluginBleBridge::ScanForPeripheralsWithServiceUUIDs(const UuidList& services, Action<Text, Text> action) {
  if (bluetoothDevice) bluetoothDevice->DiscoveredPeripheralAction = action;
  m_plugin->ScanForPeripheralsWithServiceUUIDs(Joined(services));
}

void PluginBleBridge::ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) {
  if (bluetoothDevice) {
    bluetoothDevice->ConnectedPeripheralAction = actions.connectAction;
    bluetoothDevice->DiscoveredServiceAction = actions.serviceAction;
    bluetoothDevice->DiscoveredCharacteristicAction = actions.characteristicAction;
    bluetoothDevice->DiscoveredDescriptorAction = actions.descriptorAction;
    bluetoothDevice->DisconnectedPeripheralAction = actions.disconnectAction;
  }
  m_plugin->ConnectToPeripheralWithIdentifier(id);
}
void PluginBleBridge::DisconnectFromPeripheralWithIdentifier(Id id, Action<Text, Text> action) {
  if (bluetoothDevice) bluetoothDevice->DisconnectedPeripheralAction = action;
  m_plugin->DisconnectFromPeripheralWithIdentifier(id);
}

void PluginBleBridge::RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList& services, Action<Text, Text> action) {
  if (bluetoothDevice) bluetoothDevice->RetrievedPeripheralWithServiceAction = action;
  m_plugin->RetrieveListOfPeripheralsWithServiceUUIDs(Joined(services));
}
void PluginBleBridge::RetrieveListOfPeripheralsWithUUIDs(const UuidList& ids, Action<Text, Text> action) {
  if (bluetoothDevice) bluetoothDevice->RetrievedPeripheralWithUUIDAction = action;
  m_plugin->RetrieveListOfPeripheralsWithUUIDs(Joined(ids));
}

void PluginBleBridge::SubscribeToCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                                               Action<Text, Text, Text> notificationAction,
                                                               Action<Text, Text, Text, Bytes> action,
                                                               bool isIndication) {
  if (bluetoothDevice) {
    bluetoothDevice->DidUpdateNotificationStateForCharacteristicAction = notificationAction;
    bluetoothDevice->DidUpdateCharacteristicValueAction = action;
  }
  m_plugin->SubscribeToCharacteristicWithIdentifiers(id, Cased(service), Cased(characteristic), isIndication);
}
void PluginBleBridge::UnSubscribeFromCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                                                   Action<Text, Text, Text>) {
  m_plugin->UnSubscribeFromCharacteristicWithIdentifiers(id, Cased(service), Cased(characteristic));
}

void PluginBleBridge::ReadCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                                        Action<Text, Text, Text, Bytes> action) {
  if (bluetoothDevice) bluetoothDevice->DidUpdateCharacteristicValueAction = action;
  m_plugin->ReadCharacteristicWithIdentifiers(id, Cased(service), Cased(characteristic));
}
void PluginBleBridge::WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data,
                                                         bool withResponse, Action<Text, Text, Text> action) {
  if (bluetoothDevice) bluetoothDevice->DidWriteCharacteristicAction = action;
  m_plugin->WriteCharacteristicWithIdentifiers(id, Cased(service), Cased(characteristic), data, withResponse);
}

void PluginBleBridge::ReadDescriptorWithIdentifiers(Id id, Id service, Id characteristic, Id descriptor,
                                                    Action<Text, Text, Text, Text, Bytes> action) {
  if (bluetoothDevice) bluetoothDevice->DidReadDescriptorValueAction = action;
  m_plugin->ReadDescriptorWithIdentifiers(id, Cased(service), Cased(characteristic), Cased(descriptor));
}
void PluginBleBridge::WriteDescriptorWithIdentifiers(Id id, Id service, Id characteristic, Id descriptor, ByteView data,
                                                     Action<Text, Text, Text, Text> action) {
  if (bluetoothDevice) bluetoothDevice->DidWriteDescriptorAction = action;
  m_plugin->WriteDescriptorWithIdentifiers(id, Cased(service), Cased(characteristic), Cased(descriptor), data);
}

void PluginBleBridge::AddAdvertisementDataListeners(AdvertisementActions actions) {
  if (bluetoothDevice) static_cast<AdvertisementActions&>(*bluetoothDevice) = std::move(actions);
}

void PluginBleBridge::Finish(double seconds, FunctionRef<bool()> isDone) {
  constexpr double Pause = 0.01;
  double now = Clock::RealTime();
  for (double end = now + seconds; now < end && !isDone(); now += Pause) {
    m_plugin->Poll(now);
    std::this_thread::sleep_for(std::chrono::duration<double>(Pause));
  }
}

}  // namespace vorlix
