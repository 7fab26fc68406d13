// One way to reach devices, whatever lies behind it. Each operation brings the callbacks that get its results.
#pragma once
#include "app/devices/bluetooth/BluetoothLeDevice.h"
#include "engine/base/FunctionRef.h"

namespace vorlix {

class IBleBridge {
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

  virtual ~IBleBridge() = default;

  virtual BluetoothLeDevice* Startup(bool asCentral, Action<> action, Action<Text> errorAction,
                                     Action<Text> stateUpdateAction, Action<Text, Text> rssiUpdateAction) = 0;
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

  /// Blocks until it's done, at most so long. Only for the app's end, when there are no more frames.
  virtual void Finish(double seconds, FunctionRef<bool()> isDone) = 0;
};

}  // namespace vorlix
