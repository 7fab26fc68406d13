// Bluetooth on Windows: a C library that's asked each frame what has come.
#pragma once
#include <deque>
#include <map>
#include <utility>

#include "app/devices/bluetooth/PluginBleBridge.h"

namespace vorlix {

/// What "BleWinrtDll.dll" offers. Texts are UTF-16 and end with a zero.
struct BleWinrt {
  using Text = const char16_t*;
  enum class ScanStatus : int32_t { PROCESSING, AVAILABLE, FINISHED };
  struct DeviceUpdate {
    char16_t id[100];  // the address as a decimal number
    uint8_t isConnectable, isConnectableUpdated;
    char16_t name[50];
    uint8_t nameUpdated, fill;
    char16_t uuid[100];
  };
  struct Service {
    char16_t uuid[100], deviceId[100];
  };
  struct Characteristic {
    char16_t uuid[100], userDescription[100];
  };
  struct BLEData {
    uint8_t buf[512];
    int16_t size;
    char16_t deviceId[256], serviceUuid[256], characteristicUuid[256];
  };
  struct ErrorMessage {
    char16_t msg[1024];
  };
  static_assert(sizeof(DeviceUpdate) == 504 && sizeof(Service) == 400 && sizeof(Characteristic) == 400);
  static_assert(sizeof(BLEData) == 2050 && sizeof(ErrorMessage) == 2048);

  // Nothing waits: what operations return isn't their outcome then.
  void (*StartAdvertisementScan)();
  void (*StopAdvertisementScan)();
  ScanStatus (*PollDevice)(DeviceUpdate* device, int32_t block);
  void (*ScanServices)(Text device);
  ScanStatus (*PollService)(Service* service, int32_t block);
  void (*ScanCharacteristics)(Text device, Text service);
  ScanStatus (*PollCharacteristic)(Characteristic* characteristic, int32_t block);
  void (*Connect)(Text device);
  void (*DisConnect)(Text device);
  int32_t (*SubscribeCharacteristic)(Text device, Text service, Text characteristic, int32_t block, int32_t indicate);
  int32_t (*ReadCharacteristic)(Text device, Text service, Text characteristic, int32_t block);
  int32_t (*PollData)(BLEData* data, int32_t block);
  int32_t (*SendData)(BLEData* data, int32_t block, int32_t isWithResponse);
  int32_t (*PollReadData)(BLEData* data, int32_t block);
  void (*Quit)();
  void (*GetError)(ErrorMessage* error);
};

/// Asks the library, and tells what it answers as other platforms do.
class PcBluetoothLeDevice : public BlePlugin {
 public:
  explicit PcBluetoothLeDevice(const BleWinrt& library) : m_library(library) {}
  /// "187723572702975" is AA:BB:CC:DD:EE:FF.
  static std::string ToAddress(std::string_view number);

  void Startup(Receiver receiver, bool asCentral) override;
  void Shutdown() override { m_library.Quit(); }
  void PauseWithState(bool) override {}
  void ScanForPeripheralsWithServiceUUIDs(const UuidList& services) override;
  void StopScanning() override { StopBleScan(); }
  void ConnectToPeripheralWithIdentifier(Text id) override;
  void DisconnectFromPeripheralWithIdentifier(Text id) override;
  void RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList&) override {}
  void RetrieveListOfPeripheralsWithUUIDs(const UuidList&) override {}
  void SubscribeToCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, bool isIndication) override;
  void UnSubscribeFromCharacteristicWithIdentifiers(Text, Text, Text) override {}
  void ReadCharacteristicWithIdentifiers(Text id, Text service, Text characteristic) override;
  void WriteCharacteristicWithIdentifiers(Text id, Text service, Text characteristic, ByteView data,
                                          bool withResponse) override;
  void ReadDescriptorWithIdentifiers(Text, Text, Text, Text) override {}
  void WriteDescriptorWithIdentifiers(Text, Text, Text, Text, ByteView) override {}
  void ReadRssiWithIdentifier(Text) override {}
  void Poll(double now) override;

  void BleInit() {}  // the library does it
  void StopBleScan();
  // Connecting: first the services are listed, then what each of them has.
  void ConnectAction(Text id);
  void GetDeviceCharacteristicsList();
  void SetCharacteristics(Text id, Text service, const std::vector<std::string>& characteristics);

 private:
  void waitScan();
  void PollServices();
  void PollCharacteristics();
  void PollValues(double now);
  void AskForServices();
  void Later(std::string operation, std::initializer_list<std::string_view> tokens);

  const BleWinrt& m_library;
  std::map<std::string, std::string> m_names;
  std::map<std::string, double> m_heardAt;  // connected devices that were subscribed to
  std::deque<std::pair<std::string, std::string>> m_answers;
  bool m_isScanning = false;
  /// The library lists the services of one device at a time, and the characteristics of one service.
  struct Listing {
    std::string id;
    std::deque<std::string> services;  // of which the first is being listed
  };
  std::deque<Listing> m_connecting, m_listing;
};

class PcBleBridge : public PluginBleBridge {
 public:
  explicit PcBleBridge(const BleWinrt& library)
      : PluginBleBridge(std::make_shared<PcBluetoothLeDevice>(library), Case::AsGiven) {}
  BluetoothLeDevice* Startup(bool, StartActions) override { return nullptr; }
  BluetoothLeDevice* BleStartup(bool asCentral, StartActions actions) override {
    return PluginBleBridge::Startup(asCentral, std::move(actions));
  }
};

}  // namespace vorlix
