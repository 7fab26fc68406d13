#include "app/devices/BleRecord.h"

#include "engine/base/Log.h"
#include "engine/net/Settings.h"

namespace vorlix {
namespace {

using Type = BleRecord::Type;

constexpr const char *Id = "BleID", *Name = "BleName", *Source = "BleSource", *ModelNumber = "BleModelNumber";
constexpr const char *LastMember = "BleMember", *FirstMember = "BleFirstMember";
constexpr const char* Presence[] = {"IsSmartTrainer",   "IsPower",          "IsCadence",      "IsSpeed",
                                    "IsSmartTreadmill", "IsRunningCadence", "IsRunningSpeed", "IsHeartRate"};

bool IsRole(Type type) { return int(type) >= 0 && int(type) < BleRecord::Roles; }
std::string Key(const char* stem, Type type) { return BleRecord::OwnKey(stem + std::to_string(int(type))); }
std::string GetText(const char* stem, Type type) { return IsRole(type) ? Settings::GetText(Key(stem, type)) : ""; }

}  // namespace

bool BleRecord::SetMember(int id) {
  const bool isFirst = !Settings::Has(FirstMember);
  if (isFirst) Settings::SetInt(FirstMember, id);
  if (Settings::GetInt(LastMember) == id) return false;
  Settings::SetInt(LastMember, id);
  for (auto& now : m_now) now.clear();
  return !isFirst;
}

/// The first member of a computer has the plain ones.
std::string BleRecord::OwnKey(const std::string& key) {
  const int member = Settings::GetInt(LastMember);
  return member == Settings::GetInt(FirstMember) ? key : fmt::format("{}_{}", key, member);
}

void BleRecord::SetBleRecordInfo(const std::string& id, const std::string& name, DeviceSource source,
                                 const std::string& modelNumber) {
  m_bleID = id;
  m_bleName = name;
  m_bleSource = source;
  m_bleModelNumber = modelNumber;
  Log::Trace("SetBleRecordInfo {} {} {} {}", id, name, NameOf(source), modelNumber);
}

void BleRecord::SetBleRecord(Type type) {
  if (m_bleID.empty()) return Log::Trace("No device to remember yet");
  if (!IsRole(type)) return;
  bool isKept = type == Type::SmartTrainer || type == Type::Power || type == Type::Cadence || type == Type::HeartRate;
  auto& now = m_now[int(type)];
  if (isKept && now == m_bleID) return;
  Settings::SetInt(OwnKey(Presence[int(type)]), 1);
  Settings::SetText(Key(Id, type), m_bleID);
  Settings::SetText(Key(Name, type), m_bleName);
  Settings::SetInt(Key(Source, type), int(m_bleSource));
  Settings::SetText(Key(ModelNumber, type), m_bleModelNumber);
  now = m_bleID;
}

std::vector<std::string> BleRecord::GetRecordBleList() const {
  std::vector<std::string> ids;
  for (int i = 0; i < Roles; ++i) ids.push_back(Settings::GetText(Key(Id, Type(i)), "None"));
  return ids;
}
bool BleRecord::CheckBleRecord() const {
  return std::ranges::any_of(GetRecordBleList(), [](auto& id) { return id != "None"; });
}
bool BleRecord::CheckBleID(const std::string& id) const { return GetBleType(id) != Type::NULL_; }

BleRecord::Type BleRecord::GetBleType(const std::string& id) const {
  for (int i = 0; i < Roles; ++i)
    if (GetBleID(Type(i)) == id) return Type(i);
  return Type::NULL_;
}

std::string BleRecord::GetBleID(Type type) const { return GetText(Id, type); }
std::string BleRecord::GetBleName(Type type) const { return GetText(Name, type); }
std::string BleRecord::GetBleModelNumber(Type type) const { return GetText(ModelNumber, type); }
DeviceSource BleRecord::GetBleSource(Type type) const {
  return IsRole(type) ? DeviceSource(Settings::GetInt(Key(Source, type))) : DeviceSource::Ble;
}
bool BleRecord::IsRecorded(Type type) { return Settings::Has(OwnKey(Presence[int(type)])); }

void BleRecord::Describe(Description<BleRecord>& type) {
  using T = BleRecord;
  type.Offers<&T::SetBleRecordInfo, &T::SetBleRecord, &T::GetRecordBleList, &T::CheckBleRecord, &T::CheckBleID,
              &T::GetBleType, &T::GetBleID, &T::GetBleName, &T::GetBleModelNumber, &T::GetBleSource,
              &T::IsSmartTrainingID, &T::IsPowerID, &T::IsCadenceID, &T::IsSpeedID, &T::IsSmartTreadmillID,
              &T::IsRunningCadenceID, &T::IsRunningSpeedID, &T::IsHeartRateID>();
}
static const Registered<BleRecord> registered;

}  // namespace vorlix
