#include "app/devices/bluetooth/PluginBleBridge.h"

namespace vorlix {
namespace {

constexpr const char* Peripheral = "fc9cbe80-5c99-11e4-8ed6-0800200c9a66";
constexpr const char* Service = "6be6bc00-5c9a-11e4-8ed6-0800200c9a66";
constexpr const char* Characteristics[] = {"43ECE40F-412E-4F68-9062-3B7C4DED1580",
                                           "45A634DC-B675-4EC2-A1F9-8FDAFF8D17F5",
                                           "3E9883BD-A699-4ECC-88B8-28DE32292DD8"};
constexpr const char* DisplayName = "Dummy sensor";
constexpr const char* SignalStrength = "94";

/// Unlike a real platform it answers inside the call.
class DummyPlugin : public BlePlugin {
  void Startup(Receiver receiver, bool) override {
    m_receiver = std::move(receiver);
    TellText("OnStartup", "");
    TellText("OnBleStateUpdate", "Powered On");
  }
  void Shutdown() override { TellText("OnShutdown", ""); }
  void PauseWithState(bool) override {}
  void ScanForPeripheralsWithServiceUUIDs(const UuidList&) override {
    Tell("OnDiscoveredPeripheral", {Peripheral, DisplayName});
    Tell("OnRssiUpdate", {Peripheral, SignalStrength});
  }
  void StopScanning() override {}
  void ConnectToPeripheralWithIdentifier(Text) override {
    Tell("OnConnectedPeripheral", {Peripheral, DisplayName});
    Tell("OnDiscoveredService", {Peripheral, Service});
    for (auto* uuid : Characteristics) Tell("OnDiscoveredCharacteristic", {Peripheral, Service, uuid});
  }
  void DisconnectFromPeripheralWithIdentifier(Text) override {}
  void RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList&) override {
    Tell("OnRetrievedPeripheralWithServiceUUIDs", {"fc9cbe80-5c99-11e4-8ed6-0800200c9a67", "Acme"});
  }
  void RetrieveListOfPeripheralsWithUUIDs(const UuidList&) override {
    Tell("OnRetrievedPeripheralWithUUID", {"fc9cbe80-5c99-11e4-8ed6-0800200c9a68", "Acme"});
  }
  void SubscribeToCharacteristicWithIdentifiers(Text, Text, Text, bool) override {}
  void UnSubscribeFromCharacteristicWithIdentifiers(Text, Text, Text) override {}
  void ReadCharacteristicWithIdentifiers(Text, Text, Text) override {}
  void WriteCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, ByteView, bool) override {
    m_lastOn = !m_lastOn;
    const uint8_t value[] = {0x80, 0x08, uint8_t(m_lastOn ? 0xff : 0), 0, 0};
    Tell("OnDidWriteCharacteristic", {id, service, characteristic});
    Tell("OnBluetoothData", {id, Service, Characteristics[2], ToBase64(value)});
  }
  void ReadDescriptorWithIdentifiers(Text, Text, Text, Text) override {}
  void WriteDescriptorWithIdentifiers(Text, Text, Text, Text, ByteView) override {}
  void ReadRssiWithIdentifier(Text) override { Tell("OnRssiUpdate", {Peripheral, SignalStrength}); }
  void Poll(double) override {}

  bool m_lastOn = false;
};

}  // namespace

DummyBleBridge::DummyBleBridge() : PluginBleBridge(std::make_shared<DummyPlugin>(), Case::AsGiven) {}

}  // namespace vorlix
