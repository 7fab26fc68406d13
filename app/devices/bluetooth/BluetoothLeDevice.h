// Hears what the platform's Bluetooth reports and hands it to whoever asked last.
#pragma once
#include "app/devices/bluetooth/BlePlugin.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// Heard with the advertisements of every peripheral that a scan finds. The first text is the peripheral's id.
struct AdvertisementActions {
  using Texts = Action<std::string, std::string>;
  Texts DidAdvertiseLocalNameAction;
  Action<std::string, Bytes> DidAdvertiseManufactureDataAction;
  Action<std::string, std::string, Bytes> DidAdvertiseServiceDataAction;
  Texts DidAdvertiseServiceAction, DidAdvertiseOverflowServiceAction, DidAdvertiseTxPowerLevelAction;
  Texts DidAdvertiseIsConnectable, DidAdvertiseSolicitedServiceAction;

  /// Tells of a trainer that has no Bluetooth as if it had: a bike, and no treadmill.
  void AdvertiseBike(const std::string& id) const;
};

/// One callback a kind of event, not one a device: the last one bound gets them all.
class BluetoothLeDevice : public Component, public AdvertisementActions {
 public:
  using Text = std::string;

  Action<Text> StateUpdateAction, ErrorAction;
  Action<> StartupAction, ShutdownAction;
  Action<Text, Text> DiscoveredPeripheralAction, ConnectedPeripheralAction, DisconnectedPeripheralAction;
  Action<Text, Text> RetrievedPeripheralWithServiceAction, RetrievedPeripheralWithUUIDAction;
  Action<Text, Text> DiscoveredServiceAction;
  Action<Text, Text, Text> DiscoveredCharacteristicAction, DidWriteCharacteristicAction;
  Action<Text, Text, Text> DidUpdateNotificationStateForCharacteristicAction;
  Action<Text, Text, Text, Bytes> DidUpdateCharacteristicValueAction;
  Action<Text, Text, Text, Text> DidWriteDescriptorAction, DiscoveredDescriptorAction;
  Action<Text, Text, Text, Text, Bytes> DidReadDescriptorValueAction;
  Action<Text, Text> DidUpdateRssiAction;
  bool isLowerCaseUUID = false;  // the platform speaks lower case, the app hears capitals

  /// Polled with each frame.
  std::shared_ptr<BlePlugin> plugin;
  void OnFrame() override;
  static void Describe(Description<BluetoothLeDevice>& type);

 private:
  using Message = const std::string&;
  void OnBleStateUpdate(Message text) { StateUpdateAction(text); }
  void OnError(Message text) { ErrorAction(text); }
  void OnStartup(Message) { StartupAction(); }
  void OnShutdown(Message) { ShutdownAction(); }
  void OnDiscoveredPeripheral(Message text);
  void OnRetrievedPeripheralWithServiceUUIDs(Message text);
  void OnRetrievedPeripheralWithUUID(Message text);
  void OnConnectedPeripheral(Message text);
  void OnDisconnectedPeripheral(Message text);
  void OnDiscoveredService(Message text);
  void OnDiscoveredCharacteristic(Message text);
  void OnDiscoveredDescriptor(Message text);
  void OnDidWriteCharacteristic(Message text);
  void OnDidUpdateNotificationStateForCharacteristicAction(Message text);
  void OnBluetoothData(Message text);
  void OnDidWriteDescriptor(Message text);
  void OnDescriptorRead(Message text);
  void OnRssiUpdate(Message text);
  void OnAdvertisementDataLocalName(Message text);
  void OnAdvertisementDataManufactureData(Message text);
  void OnAdvertisementDataServiceData(Message text);
  void OnAdvertisementDataServiceUUID(Message text);
  void OnAdvertisementDataOverflowServiceUUID(Message text);
  void OnAdvertisementDataTxPowerLevel(Message text);
  void OnAdvertisementDataIsConnectable(Message text);
  void OnAdvertisementDataSolicitedServiceUUID(Message text);

  std::string Cased(const std::string& identifier) const;
  using Texts = Action<Text, Text>;
  enum class Second { AsItIs, Cased };
  void HandPair(Message text, const Texts& to, Second second) const;
  void HandThree(Message text, const Action<Text, Text, Text>& to) const;
};

}  // namespace vorlix
