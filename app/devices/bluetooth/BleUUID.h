// The Bluetooth identifiers that the devices speak. Short ones are four lower-case hexadecimal digits.
#pragma once
#include <string>
#include <string_view>

namespace vorlix {

struct BleUUID {
  using Text = std::string_view;
  static constexpr Text FullUUID = "0000****-0000-1000-8000-00805f9b34fb";  // the stars stand for a short one

  static constexpr Text Service_DeviceInformation = "180a";
  static constexpr Text Characteristic_ModelNumber = "2a24";
  static constexpr Text Characteristic_SerialNumber = "2a25";
  static constexpr Text Characteristic_FirmwareRevision = "2a26";
  static constexpr Text Characteristic_ManufacturerName = "2a29";
  static constexpr Text Service_FitnessMachine = "1826";
  static constexpr Text Characteristic_FitnessMachineFeature = "2acc";
  static constexpr Text Characteristic_SupportedInclinationRange = "2ad5";
  static constexpr Text Characteristic_SupportedResistanceLevelRange = "2ad6";
  static constexpr Text Characteristic_SupportedHeartRateRange = "2ad7";
  static constexpr Text Characteristic_SupportedPowerRange = "2ad8";
  static constexpr Text Characteristic_IndoorBikeData = "2ad2";
  static constexpr Text Characteristic_FitnessMachineStatus = "2ada";
  static constexpr Text Characteristic_TreadmillData = "2acd";
  static constexpr Text Characteristic_FitnessMachineControlPoint = "2ad9";
  static constexpr Text Service_CyclingSpeedAndCadence = "1816";
  static constexpr Text Characteristic_CSCMeasurement = "2a5b";
  static constexpr Text Service_CyclingPower = "1818";
  static constexpr Text Characteristic_SensorLocation = "2a5d";
  static constexpr Text Characteristic_CyclingPowerFeature = "2a65";
  static constexpr Text Characteristic_CyclingPowerMeasurement = "2a63";
  static constexpr Text Service_RunningSpeedAndCadence = "1814";
  static constexpr Text Characteristic_RSCMeasurement = "2a53";
  static constexpr Text Service_HeartRate = "180d";
  static constexpr Text Characteristic_HeartRateMeasurement = "2a37";
  static constexpr Text Characteristic_BodySensorLocation = "2a38";

  static constexpr Text _DFUserviceUUID = "00001530-1212-efde-1523-785feabcd123";
  static constexpr Text _DFUControlPoint = "00001531-1212-efde-1523-785feabcd123";
  static constexpr Text _DFUPacket = "00001532-1212-efde-1523-785feabcd123";
  static constexpr Text _DFUVersion = "00001534-1212-efde-1523-785feabcd123";
  static constexpr Text _CCCD = "00002902-0000-1000-8000-00805f9b34fb";
  static constexpr Text TacxServiceUUID = "6e40fec1-b5a3-f393-e0a9-e50e24dcca9e";
  static constexpr Text TacxNotify = "6e40fec2-b5a3-f393-e0a9-e50e24dcca9e";
  static constexpr Text TacxControlPoint = "6e40fec3-b5a3-f393-e0a9-e50e24dcca9e";
  static constexpr Text CycleOpsServiceUUID = "c0f4013a-a837-4165-bab9-654ef70747c6";
  static constexpr Text CycleOpsControlPoint = "ca31a533-a858-4dc7-a650-fdeb6dad4c14";
  static constexpr Text WahooFirmwareServiceUUID = "a026ee01-0a7d-4ab3-97fa-f1500f9feb8b";
  static constexpr Text WahooFirmwareControlPoint = "a026e002-0a7d-4ab3-97fa-f1500f9feb8b";
  static constexpr Text WahooFirmwareDebug = "a026e004-0a7d-4ab3-97fa-f1500f9feb8b";
  static constexpr Text WahooDataTransferServiceUUID = "a026ee03-0a7d-4ab3-97fa-f1500f9feb8b";
  static constexpr Text WahooSerialTransferControlPoint = "a026e00a-0a7d-4ab3-97fa-f1500f9feb8b";
  static constexpr Text CycPowerMeterWahooControlPoint = "a026e005-0a7d-4ab3-97fa-f1500f9feb8b";
  static constexpr Text WahooAdvFitnessMachineServiceUUID = "a026ee0b-0a7d-4ab3-97fa-f1500f9feb8b";
  static constexpr Text WahooAdvancedTrainerControlPoint = "a026e037-0a7d-4ab3-97fa-f1500f9feb8b";
  static constexpr Text WahooBoltServiceUUID = "a026ee06-0a7d-4ab3-97fa-f1500f9feb8b";
  static constexpr Text WahooBoltSensor = "a026e023-0a7d-4ab3-97fa-f1500f9feb8b";
};

/// A text of four characters in its 128-bit form; its case stays.
std::string FullUUID(std::string_view shortUuid);
/// What to pass on: short ones in full, others as they are.
std::string WidenedUUID(std::string_view uuid);
/// Whether it's a public one in full.
bool IsBasicUUID(std::string_view uuid);
/// The short form that stands in a full one; empty for less than that.
std::string RemoveUUID(std::string_view uuid);
/// How the app compares: lower case, and the short form where there is one.
std::string ShortUUID(std::string_view uuid);

/// For classes that scripts ask for both forms.
struct UuidForms {
  static std::string FullUUID(std::string_view uuid) { return vorlix::FullUUID(uuid); }
  static std::string RemoveUUID(std::string_view uuid) { return vorlix::RemoveUUID(uuid); }
};

}  // namespace vorlix
