// A trainer at a serial line, in the words of a Bluetooth fitness machine: "serial.trainer" names its line.
#pragma once
#include "app/devices/QuietBridge.h"
#include "app/devices/SerialLine.h"

namespace vorlix {

/// The trainer's own protocol: a letter, a digit, data, and a checksum. It's sent one command every half a second.
class FtinessServiceApi : public Component {
 public:
  enum class DataType { ID, Firmware, FTMS, CSCS, Slope, TargetPower };
  Action<std::string, Bytes> ValueChanged;  // characteristic, as Bluetooth has it
  Action<> Lost;                            // the cable has been pulled out

  bool CreatComPort(const std::string& port);
  void CloseComPort();
  /// Takes the load off the trainer at once, before the line is closed.
  void Release();
  bool IsOpen() const { return m_line.IsOpen(); }

  // What's asked for once, again and again, or wanted of the trainer: a command of the fitness machine's control point.
  void Read(DataType type) { Schedule(type, GetQuery(type), false); }
  void Notify(DataType type) { Schedule(type, GetQuery(type), false); }
  void Write(ByteView command);

  /// The frame for a grade or a power, from their two bytes.
  static Bytes GetWriteData(DataType type, ByteView value);
  static uint8_t CRC16(ByteView bytes);

  void OnFrame() override;
  void OnDestroyed() override { CloseComPort(); }
  static void Describe(Description<FtinessServiceApi>&) {}

 private:
  static Bytes GetQuery(DataType type);
  void Schedule(DataType type, Bytes frame, bool replaces);
  void Talk();
  void DllReadData();
  void DllWriteData(const Bytes& frame) { m_line.Write(frame); }

  SerialLine m_line;
  LineProblem m_problem;
  Bytes m_buffer;
  std::vector<std::pair<DataType, Bytes>> RunSchedule;  // in sending order
  double m_nextAt = 0;
};

/// The trainer as a Bluetooth device: it says what it has, and turns what's wanted of it into commands.
class FitnessBluetoothLeDevice : public BluetoothLeDevice {
 public:
  using Id = const std::string&;
  static constexpr const char *Own = "COM3", *Name = "Cable trainer";
  std::string port;

  /// Finds it when something answers at the line's end.
  void StartBleScan();
  void ConnectDevice(Id DeviceId);
  void DisConnectDevice(Id DeviceId);
  void ReadData(Id DeviceId, Id ServiceId, Id CharacteristicId);
  void NotifyData(Id DeviceId, Id ServiceId, Id CharacteristicId);
  void WriteData(Id DeviceId, Id ServiceId, Id CharacteristicId, ByteView WriteData);
  // A cable has nothing to do for these.
  void BleInit() {}
  void StopBleScan() {}
  void IndicateData(Id /*DeviceId*/, Id /*ServiceId*/, Id /*CharacteristicId*/) {}

  void OnCreated() override;
  static void Describe(Description<FitnessBluetoothLeDevice>& type) {
    type.Base<BluetoothLeDevice>().Needs<FtinessServiceApi>();
  }

 private:
  bool Open() { return m_api->IsOpen() || m_api->CreatComPort(port); }
  void ValueChanged(Text characteristic, Bytes data) {
    DidUpdateCharacteristicValueAction(Own, "", characteristic, data);
  }

  Ref<FtinessServiceApi> m_api;
};

/// Binds the callbacks in its device, which does the rest. Whoever asked last gets all values.
class FitnessServiceBridge : public QuietBridge {
 public:
  FitnessServiceBridge(Object& place, std::string port);
  BluetoothLeDevice* FitnessStartup(bool asCentral, StartActions actions) override;
  void ScanForPeripheralsWithServiceUUIDs(const UuidList& services, Action<Text, Text> action) override;
  void ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) override;
  void DisconnectFromPeripheralWithIdentifier(Id id, Action<Text, Text> action) override;
  void SubscribeToCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, Action<Text, Text, Text>,
                                                Action<Text, Text, Text, Bytes> action, bool isIndication) override;
  void ReadCharacteristicWithIdentifiers(Id id, Id service, Id characteristic,
                                         Action<Text, Text, Text, Bytes> action) override;
  void WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data, bool withResponse,
                                          Action<Text, Text, Text> action) override;
  void AddAdvertisementDataListeners(AdvertisementActions actions) override {
    static_cast<AdvertisementActions&>(*bluetoothDevice) = std::move(actions);
  }

 private:
  Ref<Object> m_place;
  std::string m_port;
  Ref<FitnessBluetoothLeDevice> bluetoothDevice;
};

}  // namespace vorlix
