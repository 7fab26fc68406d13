// Bluetooth on Apple's systems: the sixteen calls go to a C library, whose answers come as messages.
#pragma once
#include "app/devices/bluetooth/PluginBleBridge.h"

namespace vorlix {

/// What the library "uBluetoothLeOsx" offers. Texts are UTF-8 and only valid during the call; a null list means all.
struct AppleBle {
  using Text = const char*;
  using MessageCallback = void (*)(Text object, Text handler, Text message);
  void (*RegisterMessageCallback)(MessageCallback callback);
  void (*iOSBleBridgeStartup)(Text object, int32_t isCentral);
  void (*iOSBleBridgeShutdown)();
  void (*iOSBleBridgePauseWithState)(int32_t isPaused);
  void (*iOSBleBridgeConnectToPeripheralWithIdentifier)(Text id);
  void (*iOSBleBridgeDisconnectPeripheralWithIdentifier)(Text id);
  void (*iOSBleBridgeScanForPeripheralsWithServiceUUIDs)(Text list);
  void (*iOSBleBridgeRetrieveListOfPeripheralsWithServiceUUIDs)(Text list);
  void (*iOSBleBridgeRetrieveListOfPeripheralsWithUUIDs)(Text list);
  void (*iOSBleBridgeStopScanning)();
  void (*iOSBleBridgeReadCharacteristicWithIdentifiers)(Text id, Text service, Text characteristic);
  void (*iOSBleBridgeWriteCharacteristicWithIdentifiers)(Text id, Text service, Text characteristic,
                                                         const uint8_t* data, int32_t length, int32_t withResponse);
  void (*iOSBleBridgeSubscribeToCharacteristicWithIdentifiers)(Text id, Text service, Text characteristic);
  void (*iOSBleBridgeUnSubscribeFromCharacteristicWithIdentifiers)(Text id, Text service, Text characteristic);
  void (*iOSBleBridgeReadDescriptorWithIdentifiers)(Text id, Text service, Text characteristic, Text descriptor);
  void (*iOSBleBridgeWriteDescriptorWithIdentifiers)(Text id, Text service, Text characteristic, Text descriptor,
                                                     const uint8_t* data, int32_t length);
  void (*iOSBleBridgeReadRssiWithIdentifier)(Text id);
};

class ApplePlugin : public BlePlugin {
 public:
  explicit ApplePlugin(const AppleBle& library) : m_library(library) {}

  void Startup(Receiver receiver, bool asCentral) override;
  void Shutdown() override { m_library.iOSBleBridgeShutdown(); }
  void PauseWithState(bool isPaused) override { m_library.iOSBleBridgePauseWithState(isPaused); }
  void ScanForPeripheralsWithServiceUUIDs(const UuidList& services) override {
    m_library.iOSBleBridgeScanForPeripheralsWithServiceUUIDs(services ? services->c_str() : nullptr);
  }
  void StopScanning() override { m_library.iOSBleBridgeStopScanning(); }
  void ConnectToPeripheralWithIdentifier(Text id) override {
    m_library.iOSBleBridgeConnectToPeripheralWithIdentifier(id.c_str());
  }
  void DisconnectFromPeripheralWithIdentifier(Text id) override {
    m_library.iOSBleBridgeDisconnectPeripheralWithIdentifier(id.c_str());
  }
  void RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList& services) override {
    m_library.iOSBleBridgeRetrieveListOfPeripheralsWithServiceUUIDs(services ? services->c_str() : nullptr);
  }
  void RetrieveListOfPeripheralsWithUUIDs(const UuidList& ids) override {
    m_library.iOSBleBridgeRetrieveListOfPeripheralsWithUUIDs(ids ? ids->c_str() : nullptr);
  }
  /// Whether it's a notification or an indication is the library's choice.
  void SubscribeToCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, bool) override {
    m_library.iOSBleBridgeSubscribeToCharacteristicWithIdentifiers(id.c_str(), service.c_str(), characteristic.c_str());
  }
  void UnSubscribeFromCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) override {
    m_library.iOSBleBridgeUnSubscribeFromCharacteristicWithIdentifiers(id.c_str(), service.c_str(),
                                                                       characteristic.c_str());
  }
  void ReadCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) override {
    m_library.iOSBleBridgeReadCharacteristicWithIdentifiers(id.c_str(), service.c_str(), characteristic.c_str());
  }
  void WriteCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, ByteView data,
                                          bool withResponse) override {
    m_library.iOSBleBridgeWriteCharacteristicWithIdentifiers(id.c_str(), service.c_str(), characteristic.c_str(),
                                                             data.data(), int32_t(data.size()), withResponse);
  }
  void ReadDescriptorWithIdentifiers(Text id, Text service, Text characteristic, Text descriptor) override {
    m_library.iOSBleBridgeReadDescriptorWithIdentifiers(id.c_str(), service.c_str(), characteristic.c_str(),
                                                        descriptor.c_str());
  }
  void WriteDescriptorWithIdentifiers(Text id, Text service, Text characteristic, Text descriptor,
                                      ByteView data) override {
    m_library.iOSBleBridgeWriteDescriptorWithIdentifiers(id.c_str(), service.c_str(), characteristic.c_str(),
                                                         descriptor.c_str(), data.data(), int32_t(data.size()));
  }
  void ReadRssiWithIdentifier(Text id) override { m_library.iOSBleBridgeReadRssiWithIdentifier(id.c_str()); }
  void Poll(double now) override;

 private:
  const AppleBle& m_library;
};

/// Identifiers come and go as the library writes them.
class OsxBleBridge : public PluginBleBridge {
 public:
  explicit OsxBleBridge(const AppleBle& library)
      : PluginBleBridge(std::make_shared<ApplePlugin>(library), Case::AsGiven) {}
};

}  // namespace vorlix
