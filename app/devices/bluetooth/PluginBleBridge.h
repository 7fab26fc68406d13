// The bridge to a platform's Bluetooth: binds the callbacks in its receiver, then makes the platform's call.
#pragma once
#include "app/devices/IBleBridge.h"

namespace vorlix {

class PluginBleBridge : public IBleBridge {
 public:
  enum class Case { Lower, AsGiven };  // how the platform wants identifiers
  explicit PluginBleBridge(std::shared_ptr<BlePlugin> plugin, Case identifiers = Case::Lower)
      : m_plugin(std::move(plugin)), m_case(identifiers) {}
  const std::shared_ptr<BlePlugin>& GetPlugin() const { return m_plugin; }

  BluetoothLeDevice* Startup(bool asCentral, StartActions actions) override;
  void Shutdown(Action<> action) override;
  void Cleanup() override;
  void PauseWithState(bool isPaused) override { m_plugin->PauseWithState(isPaused); }
  void ScanForPeripheralsWithServiceUUIDs(const UuidList& services, Action<Text, Text> action) override;
  void StopScanning() override { m_plugin->StopScanning(); }
  void ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) override;
  void DisconnectFromPeripheralWithIdentifier(Id id, Action<Text, Text> action) override;
  void RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList& services, Action<Text, Text> action) override;
  void RetrieveListOfPeripheralsWithUUIDs(const UuidList& ids, Action<Text, Text> action) override;
  void SubscribeToCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                                Action<Text, Text, Text> notificationAction,
                                                Action<Text, Text, Text, Bytes> action, bool isIndication) override;
  void UnSubscribeFromCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                                    Action<Text, Text, Text> action) override;
  void ReadCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                         Action<Text, Text, Text, Bytes> action) override;
  void WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data, bool withResponse,
                                          Action<Text, Text, Text> action) override;
  void ReadDescriptorWithIdentifiers(Id id, Id service, Id characteristic, Id descriptor,
                                     Action<Text, Text, Text, Text, Bytes> action) override;
  void WriteDescriptorWithIdentifiers(Id id, Id service, Id characteristic, Id descriptor, ByteView data,
                                      Action<Text, Text, Text, Text> action) override;
  void ReadRssiWithIdentifier(Id id) override { m_plugin->ReadRssiWithIdentifier(id); }
  void AddAdvertisementDataListeners(AdvertisementActions actions) override;
  void Finish(double seconds, FunctionRef<bool()> isDone) override;

 private:
  std::string Cased(Id uuid) const;
  BlePlugin::UuidList Joined(const UuidList& uuids) const;

  std::shared_ptr<BlePlugin> m_plugin;
  Case m_case;
  Ref<BluetoothLeDevice> bluetoothDevice;
};

/// Needs no hardware: one made-up peripheral that answers at once.
class DummyBleBridge : public PluginBleBridge {
 public:
  DummyBleBridge();
};

}  // namespace vorlix
