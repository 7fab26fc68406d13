// One way to reach devices, whatever lies behind it. Each operation brings the callbacks that get its results.
#pragma once
#include "app/devices/bluetooth/BleUUID.h"
#include "app/devices/bluetooth/BluetoothLeDevice.h"
#include "engine/base/FunctionRef.h"

namespace vorlix {

struct AntDevice;

class IBleBridge : public UuidForms {
 public:
  using Text = std::string;
  using Id = const std::string&;
  using UuidList = std::optional<std::vector<std::string>>;  // none: no filter
  struct ConnectionActions {
    Action<Text, Text> connectAction, serviceAction;  // peripheral and its name, or a service
    Action<Text, Text, Text> characteristicAction;
    Action<Text, Text, Text, Text> descriptorAction;
    Action<Text, Text> disconnectAction;
  };

  struct StartActions {
    Action<> action;
    Action<Text> errorAction, stateUpdateAction;
    Action<Text, Text> rssiUpdateAction;
  };

  virtual ~IBleBridge() = default;

  // A bridge has one start of its own, which gives its receiver; the others do nothing.
  virtual BluetoothLeDevice* Startup(bool /*asCentral*/, StartActions) { return nullptr; }
  virtual BluetoothLeDevice* BleStartup(bool /*asCentral*/, StartActions) { return nullptr; }      // Windows
  virtual BluetoothLeDevice* FitnessStartup(bool /*asCentral*/, StartActions) { return nullptr; }  // a cable
  virtual void Shutdown(Action<> action) = 0;
  virtual void Cleanup() = 0;
  virtual void PauseWithState(bool isPaused) = 0;
  virtual void ScanForPeripheralsWithServiceUUIDs(const UuidList& services, Action<Text, Text> action) = 0;
  virtual void StopScanning() = 0;
  virtual void ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) = 0;
  virtual void DisconnectFromPeripheralWithIdentifier(Id id, Action<Text, Text> action) = 0;
  virtual void RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList& services, Action<Text, Text> action) = 0;
  virtual void RetrieveListOfPeripheralsWithUUIDs(const UuidList& ids, Action<Text, Text> action) = 0;
  virtual void SubscribeToCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                                        Action<Text, Text, Text> notificationAction,
                                                        Action<Text, Text, Text, Bytes> action, bool isIndication) = 0;
  virtual void UnSubscribeFromCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                                            Action<Text, Text, Text> action) = 0;
  virtual void ReadCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                                 Action<Text, Text, Text, Bytes> action) = 0;
  virtual void WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data,
                                                  bool withResponse, Action<Text, Text, Text> action) = 0;
  virtual void ReadDescriptorWithIdentifiers(Id id, Id service, Id characteristic, Id descriptor,
                                             Action<Text, Text, Text, Text, Bytes> action) = 0;
  virtual void WriteDescriptorWithIdentifiers(Id id, Id service, Id characteristic, Id descriptor, ByteView data,
                                              Action<Text, Text, Text, Text> action) = 0;
  virtual void ReadRssiWithIdentifier(Id id) = 0;
  virtual void AddAdvertisementDataListeners(AdvertisementActions actions) = 0;

  // What only ANT+ has something to say to.
  virtual void StartSport() {}
  virtual void ScaneAntDeviceOK(const AntDevice&) {}  // found
  virtual void GetNewSlope(int /*percent*/) {}        // the trainer follows it now
  virtual void ReadAntDATA() {}                       // looks which grade that is

  /// Blocks until it's done, at most so long. Only for the app's end, when there are no more frames.
  virtual void Finish(double seconds, FunctionRef<bool()> isDone) = 0;
};

}  // namespace vorlix
