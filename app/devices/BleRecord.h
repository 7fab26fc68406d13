// Remembers the last device of each role, so that it can be offered and connected again. Members who share a computer
// have their own.
#pragma once
#include <string>
#include <vector>

#include "app/devices/DeviceData.h"

namespace vorlix {

class BleRecord {
 public:
  /// The roles by their numbers, and none.
  enum class RecordBleType {
    SmartTrainer,
    Power,
    Cadence,
    Speed,
    SmartTreadmill,
    RunningCadence,
    RunningSpeed,
    HeartRate,
    NULL_
  };
  using Type = RecordBleType;
  static constexpr int Roles = 8;

  /// Whose devices it's about from now on. Until somebody signs in it's about those of who was here last. False when
  /// that was the same member.
  bool SetMember(int id);
  /// What a setting is called that each member has for himself.
  static std::string OwnKey(const std::string& key);

  /// Prepares what `SetBleRecord` writes.
  void SetBleRecordInfo(const std::string& id, const std::string& name, DeviceSource source,
                        const std::string& modelNumber);
  void SetBleRecord(Type type);

  std::vector<std::string> GetRecordBleList() const;  // "None" for a role without one
  bool CheckBleRecord() const;
  bool CheckBleID(const std::string& id) const;
  /// The first role that remembers the device.
  Type GetBleType(const std::string& id) const;
  std::string GetBleID(Type type) const;
  std::string GetBleName(Type type) const;
  std::string GetBleModelNumber(Type type) const;
  DeviceSource GetBleSource(Type type) const;
  // Whether a device of that role was ever recorded.
  static bool IsSmartTrainingID() { return IsRecorded(Type::SmartTrainer); }
  static bool IsPowerID() { return IsRecorded(Type::Power); }
  static bool IsCadenceID() { return IsRecorded(Type::Cadence); }
  static bool IsSpeedID() { return IsRecorded(Type::Speed); }
  static bool IsSmartTreadmillID() { return IsRecorded(Type::SmartTreadmill); }
  static bool IsRunningCadenceID() { return IsRecorded(Type::RunningCadence); }
  static bool IsRunningSpeedID() { return IsRecorded(Type::RunningSpeed); }
  static bool IsHeartRateID() { return IsRecorded(Type::HeartRate); }

  static void Describe(Description<BleRecord>& type);

 private:
  static bool IsRecorded(Type type);

  std::string m_bleID, m_bleName, m_bleModelNumber;
  DeviceSource m_bleSource = DeviceSource::Ble;
  std::string m_now[Roles];  // written in this run of the app
};

}  // namespace vorlix
