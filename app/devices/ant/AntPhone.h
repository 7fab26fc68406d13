// ANT+ on a phone: its own service keeps the radio and reckons the values; the app names devices and gets texts.
#pragma once
#include "app/devices/BleDeviceBase.h"
#include "app/devices/QuietBridge.h"
#include "app/devices/ant/AntDisplays.h"

namespace vorlix {

/// Looks for devices, and knows which of the displays holds one.
class MultipleDeviceSearch : public Component {
 public:
  using Text = std::string;
  using Id = const std::string&;
  static constexpr const char* ObjectName = "AndroidMultipleDeviceSearch";
  AdvertisementActions advertised;
  Action<Text, Text> DiscoveredPeripheralAction;
  IBleBridge::ConnectionActions connections;  // whoever connected last hears of all

  /// Makes a place for each kind, where the service's messages arrive.
  void Begin(std::shared_ptr<AntPhoneService> service);
  void AntPlusScan(bool b_speedCadence, bool b_hr, bool b_cadence, bool b_speed, bool b_power, bool b_fec);
  void StartScan() {}  // the service needs to know for what
  void AntAndroidConnect(Id peripheralId);
  void AntAndroidDisConnect(Id peripheralId);
  // A display tells of its device.
  void ConnectAction(Text id, Text name) { connections.connectAction(id, name); }
  void DisConnectAction(Text id, Text name) { connections.disconnectAction(id, name); }
  void SetAntNotify(Id peripheralId, Id value, Action<Text, Text, Text, Bytes> action);
  // To the trainer.
  void SetTargetPower(int targetPower) { GetTrainer().SetTrainerTargetPower(targetPower); }
  void SetSlope(int slope) { GetTrainer().SetTrainerSlope(slope); }
  FitnessEquipmentDisplay& GetTrainer() const;
  static void Describe(Description<MultipleDeviceSearch>& type);

 private:
  void ANTPLUG_foundFec(Id s) { Found<FitnessEquipmentDisplay>(s); }
  void ANTPLUG_foundPower(Id s) { Found<PowerMeterDisplay>(s); }
  void ANTPLUG_foundCadence(Id s) { Found<CadenceDisplay>(s); }
  void ANTPLUG_foundSpeed(Id s) { Found<SpeedDisplay>(s); }
  void ANTPLUG_foundHr(Id s) { Found<HeartRateDisplay>(s); }
  void ANTPLUG_foundSpeedCadence(Id s);
  template <class Display>
  void Found(Id number);
  AntDisplay* Held(Id id) const;

  std::shared_ptr<AntPhoneService> m_service;
};

/// The service holds one device of each kind. An id is the device's number and its kind: "12345_Fec".
class AntAndroidBridge : public QuietBridge {
 public:
  explicit AntAndroidBridge(std::shared_ptr<AntPhoneService> service);
  ~AntAndroidBridge() override;

  void ScanForPeripheralsWithServiceUUIDs(const UuidList& roles, Action<Text, Text> action) override;
  void ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) override {
    m_search->connections = std::move(actions);
    m_search->AntAndroidConnect(id);
  }
  void DisconnectFromPeripheralWithIdentifier(Id id, Action<Text, Text> action) override {
    m_search->connections.disconnectAction = std::move(action);
    m_search->AntAndroidDisConnect(id);
  }
  void SubscribeToCharacteristicWithIdentifiers(Id id, Id, Id value, Action<Text, Text, Text>,
                                                Action<Text, Text, Text, Bytes> action, bool) override {
    m_search->SetAntNotify(id, value, std::move(action));
  }
  void WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data, bool withResponse,
                                          Action<Text, Text, Text> action) override;
  void AddAdvertisementDataListeners(AdvertisementActions actions) override {
    m_search->advertised = std::move(actions);
  }

 private:
  std::shared_ptr<AntPhoneService> m_service;
  Ref<MultipleDeviceSearch> m_search;
};

class PhoneSensor : public BleDeviceBase {
 public:
  static void Describe(Description<PhoneSensor>& type) { type.Base<BleDeviceBase>(); }

 private:
  void ToUseCharacteristic(Id value) override;
  std::optional<BleDataType> Read(Id value, ByteView text, ChannelDataBase& readings) override;
  void SendFrame(const Bytes& frame) override;
};

}  // namespace vorlix
