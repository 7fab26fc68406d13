// The app's one way to sensors and trainers: finds, connects and releases them, and tells everyone what they say.
#pragma once
#include <set>

#include "app/devices/DeviceData.h"
#include "app/devices/IBleBridge.h"

namespace vorlix {

class PelotonBleApi;
class SimPlugin;

/// Identifiers may be given short ("2ad9") or in full; what is told has them in full and in capitals.
class BleAction : public Component, public UuidForms {
 public:
  using Text = std::string;
  using Id = const std::string&;
  using Texts = std::vector<std::string>;
  enum class ConnectionStatus { Disconnected, Connecting, Connected };

  std::shared_ptr<IBleBridge> bleBridge;  // made when this component is, unless there's one
  std::shared_ptr<IBleBridge> AntAndroidBridge, AntPCBridge;
  std::shared_ptr<IBleBridge> SerialBridge;            // to a trainer at a cable
  std::shared_ptr<PelotonBleApi> TabletBridge;         // to the bike that the app's tablet is built into
  bool isAntDevice = false, AntPlusPcLibOpen = false;  // those two take part

  // What happened; the first text is the peripheral's id.
  Event<Text, Text, DeviceSource> ScanAction;  // found: name, and how it's reached
  Event<Text, Text, Bytes> ServiceDataAction;  // advertised beside a service
  Event<> ScanEndAction;
  Event<Text, Texts> GetBleServiceAction;               // the services so far
  Event<Text, Texts, Text> GetBleCharacteristicAction;  // the characteristics so far and the new one
  Event<Text, Text, Bytes> ValueChanged;                // characteristic, value
  Event<Text, Text> Written;                            // characteristic: what was written with response has arrived
  Event<Text, Text> ConnectAction;                      // name
  Event<Text> ConnectNoRequestAction;                   // no answer within 5 s
  Event<Text> ReleaseAction;                            // it's let go: the last chance to write to it
  Event<Text, Text> DisConnectAction;                   // name; once a disconnection

  bool isConnect = false;  // an attempt is under way; whoever completes the connection clears it
  bool isScan = false;
  bool isOff = false;  // there's no Bluetooth, or it's switched off
  Texts ConnectDeviceID, ServiceList, CharacteristicList, CanUseBleType;

  /// For five seconds. A list marks which peripherals count as usable; all are found. Not while something else runs.
  /// A bridge to ANT+ is told the role that's looked for.
  void Scan(std::optional<Texts> scanUuids, int antScanType);
  void StopScanning();
  bool NowScanStatus() const { return isScan; }
  bool IsAntPlusOpen() const { return AntPlusPcLibOpen; }
  /// The phone's own radio for it is always on.
  void OpenAntAndroid() {}
  /// Its stick is there and hears nobody.
  bool LacksAntKey() const;
  /// Whether there's any way to devices now.
  bool CanReachDevices() const { return !isOff || GetBridges().size() > 1; }

  /// Not while another attempt runs. The device information has to exist: it says how to reach the peripheral.
  void Connect(Id id);
  /// Gives an attempt up.
  void StopConnecting(Id id);
  void AntConnect(Id id) { Connect(id); }
  void AntDisConnect(Id id) { Disconnect(id); }
  void Disconnect(Id id) { StartDisconnect(id); }
  /// Ends the subscriptions one by one and then the connection.
  Step StartDisconnect(std::string id);
  Step DisNotify(std::string id);
  void DeviceConnectAction(Id id, ConnectionStatus status);

  void ReadUUID(Id characteristic, Id service, Id id);
  void NotifyUUID(Id characteristic, Id service, Id id);
  void IndicateUUID(Id characteristic, Id service, Id id);
  void AndroidAntNotifyUUID(Id characteristic, Id service, Id id) { NotifyUUID(characteristic, service, id); }
  void DisNotifyUUID(Id characteristic, Id service, Id id);
  void Write(Id characteristic, Id service, Id id, bool withResponse, ByteView data);
  /// The same with hexadecimal digits, for scripts.
  void WriteUUID(Id characteristic, Id service, Id id, bool withResponse, Id digits);
  // Between a script's bytes and their digits.
  static Text byteToHexStr(Id bytes);
  static Text strToToHexByte(Id digits);
  // To a device that gets new firmware.
  void DFUNotifyUUID(Id characteristic, Id service, Id id);
  void DFUControlPointWriteUUID(Id characteristic, Id service, Id id, ByteView data) {
    Write(characteristic, service, id, true, data);
  }
  void DFUPacketWriteUUID(Id characteristic, Id service, Id id, ByteView data) {
    Write(characteristic, service, id, false, data);
  }
  // To the bike around the tablet. What it tells comes like any other value.
  void StartNotifyPelotonData();
  void SetPelotonTargetPower(int watts);
  void SetPelotonGrade(float Grade);

  /// False the first time in a scan.
  bool ComparisonBle(Id id);
  /// What a peripheral advertises decides whether it counts as usable.
  void AddUseBleUuidType(Id id, Id service);
  bool CanUseUuidBle(Id id) const;
  std::optional<DeviceSource> GetDeviceConnectType(Id id) const;
  /// Null when this computer has no way to such devices.
  IBleBridge* GetBridge(DeviceSource source) const;
  /// The simulated devices, when those are in use.
  SimPlugin* GetSimulation() const;
  /// As if the app ran on a bike's own tablet: one that the simulated rider sits on.
  void BuildIntoBike();

  void OnCreated() override;
  void OnAppQuitting() override;
  static void Describe(Description<BleAction>& type);

 private:
  std::vector<std::pair<DeviceSource, IBleBridge*>> GetBridges() const;
  IBleBridge* BridgeTo(Id id) const;
  IBleBridge::ConnectionActions ConnectionActions();
  Step EndScanInTime();
  Step WaitConnect(std::string id);
  void EndScan();
  void Subscribe(Id characteristic, Id service, Id id, bool isIndication, Action<Text, Text, Text, Bytes> action);
  void AddNotifyList(Id id, Id service, Id characteristic) { NotifyList[id].push_back({service, characteristic}); }

  void DiscoveredPeripheralAction(DeviceSource source, Text id, Text name);
  /// A phone's own search has asked already whether anybody looks.
  void AntAndroidDiscoveredPeripheralAction(Text id, Text name);
  void AdvertiseServiceAction(Text id, Text service) { AddUseBleUuidType(id, service); }
  void ConnectedPeripheralAction(Text id, Text name);
  void DisconnectedPeripheralAction(Text id, Text name);
  void DiscoveredServiceAction(Text id, Text service);
  void DiscoveredCharacteristicAction(Text id, Text service, Text characteristic);
  // Values come by these. All end in `ValueChanged`, and the log tells them apart.
  void NotifyAction(Text id, Text service, Text characteristic, Bytes value);
  void IndicationAction(Text id, Text service, Text characteristic, Bytes value);
  void DidReadDescriptorAction(Text id, Text service, Text characteristic, Bytes value);
  void DFUControlPointNotifyAction(Text id, Text service, Text characteristic, Bytes value);
  void PelotonNotifyAction(Text id, Text service, Text characteristic, Bytes value);
  void DisNotifyAction(Text id, Text service, Text characteristic);
  void DidWriteCharacteristicAction(Text id, Text, Text characteristic) { Written.Raise(id, characteristic); }
  void AdvertiseServiceDataAction(Text id, Text service, Bytes data) { ServiceDataAction.Raise(id, service, data); }
  void ErrorAction(Text text);
  void StateUpdateAction(Text state) { isOff = state != "Powered On"; }
  // What else a bridge may tell: nothing follows from it.
  void StartupAction() {}
  void ShutdownAction() {}
  void DidUpdateRssiAction(Text /*id*/, Text /*strength*/) {}
  void DiscoveredDescriptorAction(Text /*id*/, Text /*service*/, Text /*characteristic*/, Text /*descriptor*/) {}
  void DidUpdateNotifiationStateForCharacteristicAction(Text /*id*/, Text /*service*/, Text /*characteristic*/) {}
  void DidUpdateCharacteristicValueAction(Text /*id*/, Text /*service*/, Text /*characteristic*/, Bytes) {}
  void DidWriteDescriptorAction(Text /*id*/, Text /*service*/, Text /*characteristic*/, Text /*descriptor*/) {}
  void AdvertiseLocalNameAction(Text /*id*/, Text /*name*/) {}
  void AdvertiseManufactureDataAction(Text /*id*/, Bytes) {}
  void AdvertiseOverflowServiceAction(Text /*id*/, Text /*service*/) {}
  void AdvertiseTxPowerLevelActionAction(Text /*id*/, Text /*level*/) {}
  void AdvertiseIsConnectableAction(Text /*id*/, Text /*isConnectable*/) {}
  void AdvertiseSolicitedServiceAction(Text /*id*/, Text /*service*/) {}

  struct Place {
    std::string service, characteristic;
  };
  static Place Widened(Id service, Id characteristic);

  std::map<std::string, std::vector<Place>> NotifyList;
  std::map<std::string, Step> m_watchdogs;  // one an attempt
  std::set<std::string> m_found, m_leaving;
  Step m_scanEnd;
};

}  // namespace vorlix
