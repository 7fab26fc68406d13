// What the devices tell: the latest readings of each, what is known of it, and the roles that it can fill.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/reflect/Description.h"

namespace vorlix {

/// What a device can be used for. The values also count the characters of role flags and the keys of remembered
/// devices.
enum class UIDeviceType {
  SmartTrainer,
  Power,
  Cadence,
  Speed,
  SmartTreadmill,
  RunningCadence,
  RunningSpeed,
  HeartRate,
  BloodSugar
};

/// How a device is reached. Records and scripts know it by these numbers.
enum class DeviceSource { Ble, Ant, Serial, Tablet, AntPhone };
/// By a stick, or by the phone's own radio.
constexpr bool IsAnt(DeviceSource source) { return source == DeviceSource::Ant || source == DeviceSource::AntPhone; }

/// One device's latest readings. Parsers, pages and the registry share it.
struct ChannelDataBase {
  float Speed = 0, AvgSpeed = 0;  // km/h
  int Watt = 0, AvgWatt = 0;
  int RPM = 0, AvgRPM = 0;
  int BPM = 0;
  float RunningSpeed = 0, AvgRunningSpeed = 0;  // km/h
  int SPM = 0, AvgSPM = 0;                      // steps a minute
  float Grade = 0;                              // percent
  bool IsGrade = false;                         // the machine reports a grade
  int Resistance = 0, ResistanceLevel = 0;
  // The sample before, from which the next one makes a rate; 0 means that there was none. Times are seconds.
  int Power_CumulativeWheelRevolutions = 0;
  float Power_LastWheelEventTime = 0;
  int Power_CumulativeCrankRevolutions = 0;
  float Power_LastCrankEventTime = 0;
  DateTime GetPowerDataTime;
  int CSC_CumulativeWheelRevolutions = 0;
  float CSC_LastWheelEventTime = 0;
  int CSC_CumulativeCrankRevolutions = 0;
  float CSC_LastCrankEventTime = 0;
  DateTime GetCSCDataTime;
  DateTime GetDataTime;  // local
  DateTime GetFTMSDataTime;
  bool IsPowerSource = false, IsCadenceSource = false, IsSpeedSource = false, IsHeateRateSource = false;
  bool IsControlSource = false;

  // Real time of the last turn while a rate from counted turns stands, else 0.
  double wheelTurnedAt = 0, crankTurnedAt = 0;
  // And of the last one at all.
  double wheelCountedAt = 0, crankCountedAt = 0;
  // And at which power and cadence were last told, whatever else the device says.
  double powerToldAt = 0, cadenceToldAt = 0;
  // What a sensor counts with each new value, and when it last did.
  int newsCount = -1;
  double newsAt = 0;

  /// Clears what is only true for a moment; averages, running values and grade stay.
  void Init();
  static void Describe(Description<ChannelDataBase>& type);
};

/// What an ANT+ device says, when somebody else has read its pages.
struct FitnessData {
  int DataType = 0;  // 0 a trainer, 1 a heart-rate strap
  int Power = 0, Cadence = 0;
  float Speed = 0;  // km/h
  int HeartRate = 0;
  static void Describe(Description<FitnessData>& type);
};

/// The readings of all connected devices by peripheral id.
struct BleData {
  std::map<std::string, std::shared_ptr<ChannelDataBase>> ChannelDataList;

  void SetData(const std::string& peripheralId, std::shared_ptr<ChannelDataBase> data);
  void RemoveData(const std::string& peripheralId) { ChannelDataList.erase(peripheralId); }
  std::shared_ptr<ChannelDataBase> GetData(const std::string& peripheralId) const;
  void Initialization();
  static void Describe(Description<BleData>& type);
};

/// A text that an empty one doesn't replace.
class LastingText : public std::string {
 public:
  explicit LastingText(std::string text) : std::string(std::move(text)) {}
  LastingText& operator=(std::string_view text) {
    if (!text.empty()) assign(text);
    return *this;
  }
};
template <>
struct Codec<LastingText> {
  static void Read(Reader& from, LastingText& value) { value = from.ToText(); }
  static void Write(Writer& to, const LastingText& value) { to.Text(value); }
};

/// What is known of one peripheral.
struct BleBase {
  enum class PeripheralType { FTMS = 1, Tacx, Power, Cadence, Speed, HeartRate, CycleOps, AntFitness, AntHeartRate };

  std::string Peripheral_name, Peripheral_ID, MacAddress;
  LastingText Manufacturer_name{"Unknown"}, Model_number{"Unknown"};
  std::string Serial_number, Model_url, Firmware_revision;
  bool isConnect = false;
  int Partner_level = 0;  // 1: firmware can be updated from the device page
  std::string Contact_url, Manual_url, Tutorial_url;
  PeripheralType BleType{};
  std::string NewFirmware_revision, NewFirmware_url;
  DeviceSource Source = DeviceSource::Ble;
  bool Ble_source() const { return !IsAnt(Source); }
  bool Ant_source() const { return IsAnt(Source); }
  bool IsConnected = false, IsBleRecord = false;

  static void Describe(Description<BleBase>& type);
};

/// What is known of all peripherals, by id.
struct BleInfo {
  std::map<std::string, std::shared_ptr<BleBase>> BleInfolist;

  void SetData(const std::string& bleID, std::shared_ptr<BleBase> data) { BleInfolist[bleID] = std::move(data); }
  void RemoveData(const std::string& bleID) { BleInfolist.erase(bleID); }
  std::shared_ptr<BleBase> GetData(const std::string& bleID) const;
  int ConnectBleCount() const { return int(BleInfolist.size()); }
  /// The map itself.
  std::map<std::string, std::shared_ptr<BleBase>>& ConnectedBleInfo() { return BleInfolist; }
  static void Describe(Description<BleInfo>& type);
};

/// The kinds of data that one device offers, each for the role beside it.
struct BleDataType {
  bool ControlData = false;         // SmartTrainer
  bool PowerData = false;           // Power
  bool CadenceData = false;         // Cadence
  bool SpeedData = false;           // Speed
  bool RunningControlData = false;  // SmartTreadmill
  bool RunningCadenceData = false;  // RunningCadence
  bool RunningSpeedData = false;    // RunningSpeed
  bool HeartRateData = false;       // HeartRate

  bool operator==(const BleDataType&) const = default;
  BleDataType operator|(const BleDataType& other) const;
  static void Describe(Description<BleDataType>& type);
};

}  // namespace vorlix
