// Which device fills which role: one table, one rule for newcomers and one for the rider's own choice.
#include "app/devices/BleManager.h"
#include "engine/base/Log.h"

namespace vorlix {

struct BleManager::RoleSlots {
  Role role;
  std::string BleTypeRecord::*chosen;
  Ids BleManager::*candidates;
  std::vector<Role> filledFrom;  // pages whose newcomers fill the role while it's empty
  bool isSourceSwitch;           // taking it over only changes where the data comes from
};

const BleManager::RoleSlots* BleManager::SlotsOf(Role type) {
  using R = BleTypeRecord;
  using M = BleManager;
  using enum UIDeviceType;
  // Treadmills advertise the same service as trainers, so they may be found on the trainer's page.
  static const RoleSlots slots[] = {
      {SmartTrainer, &R::ControlDeviceId, &M::ControlList, {SmartTrainer}, true},
      {Power, &R::PowerDeviceId, &M::PowerList, {SmartTrainer, Power}, true},
      {Cadence, &R::CadenceDeviceId, &M::CadenceList, {SmartTrainer, Power, Cadence, Speed}, true},
      {Speed, &R::SpeedDeviceId, &M::SpeedList, {SmartTrainer, Power, Cadence, Speed}, false},
      {SmartTreadmill, &R::RunningControlDeviceId, &M::RunningControlList, {SmartTrainer, SmartTreadmill}, true},
      {RunningCadence,
       &R::RunningCadenceDeviceId,
       &M::RunningCadenceList,
       {SmartTrainer, SmartTreadmill, RunningCadence, RunningSpeed, HeartRate},
       true},
      {RunningSpeed,
       &R::RunningSpeedDeviceId,
       &M::RunningSpeedList,
       {SmartTrainer, SmartTreadmill, RunningCadence, RunningSpeed},
       false},
      {HeartRate, &R::HeartRateDeviceId, &M::HeartRateList, {RunningCadence, HeartRate}, true}};
  for (auto& one : slots)
    if (one.role == type) return &one;
  return nullptr;
}

static void PutFirst(std::vector<std::string>& ids, const std::string& id) {
  std::erase(ids, id);
  ids.insert(ids.begin(), id);
}

void BleManager::TellRoles() {
  TellTrainer();
  SetDeviceRecord(VorlixBleTypeRecord, isOnlyChangeData);
  RolesTouched.Raise();
}

void BleManager::ChangeBleTypeList(Role type, bool switching, Id id) {
  if (auto* slots = SlotsOf(type)) {
    auto& chosen = *VorlixBleTypeRecord.*slots->chosen;
    auto& candidates = this->*slots->candidates;
    bool isKnown = std::ranges::count(candidates, id) > 0;
    if (!switching) {
      if (chosen == id) {
        if (type == Role::SmartTrainer) ForgetTrainer();
        chosen.clear();
      }
      std::erase(candidates, id);
    } else if (!chosen.empty() && NowConnectType == type) {
      chosen = id;
      if (slots->isSourceSwitch) isOnlyChangeData = true;
      if (!isKnown) PutFirst(candidates, id);
    } else {
      if (chosen.empty() && std::ranges::count(slots->filledFrom, NowConnectType) > 0) chosen = id;
      if (!isKnown) candidates.push_back(id);
    }
  }
  TellRoles();
}

void BleManager::ChangeBleDataSource(Role type, Id id) {
  if (auto* slots = SlotsOf(type)) {
    *VorlixBleTypeRecord.*slots->chosen = id;
    auto& candidates = this->*slots->candidates;
    if (std::ranges::count(candidates, id) > 0) PutFirst(candidates, id);
  }
  TellRoles();
  isOnlyChangeData = false;
}

void BleManager::GetDataTypeAction(const BleDataType& dataType, Id id) {
  isPairingToGetData = false;
  Log::Trace("GetDataTypeAction {}", id);
  ChangeBleTypeList(Role::Power, dataType.PowerData, id);
  ChangeBleTypeList(Role::Cadence, dataType.CadenceData, id);
  ChangeBleTypeList(Role::Speed, dataType.SpeedData, id);
  ChangeBleTypeList(Role::HeartRate, dataType.HeartRateData, id);
  ChangeBleTypeList(Role::SmartTrainer, dataType.ControlData, id);
  ChangeBleTypeList(Role::RunningCadence, dataType.RunningCadenceData, id);
  ChangeBleTypeList(Role::RunningSpeed, dataType.RunningSpeedData, id);
}

void BleManager::BleTypeChange(Id flags, Id id) {
  bool isGone = flags == "00000000";
  for (int i = 0; i < BleRecord::Roles && i < int(flags.size()); ++i)
    if (isGone || flags[i] == '1') ChangeBleTypeList(Role(i), !isGone, id);
}

void BleManager::RemoveBleTypeRecord(Id id) {
  for (int i = 0; i < BleRecord::Roles; ++i) {
    auto& chosen = *VorlixBleTypeRecord.*SlotsOf(Role(i))->chosen;
    if (chosen.empty() || chosen != id) continue;
    if (Role(i) == Role::SmartTrainer) ForgetTrainer();
    chosen.clear();
  }
}

/// Its maker may be read before it gets its role or after, and never as the first thing of all.
void BleManager::TellTrainer() {
  if (ControlMFT || VorlixBleTypeRecord->ControlDeviceId.empty()) return;
  const auto device = BleInfoData.GetData(VorlixBleTypeRecord->ControlDeviceId);
  ControlMFT = device && device->Manufacturer_name != "Unknown";
  if (ControlMFT) SmartTrainerInfo(device->Manufacturer_name, true);
}

/// Before the trainer leaves its role.
void BleManager::ForgetTrainer() {
  auto device = BleInfoData.GetData(VorlixBleTypeRecord->ControlDeviceId);
  SmartTrainerInfo(device ? Text(device->Manufacturer_name) : "Unknown", false);
  ControlMFT = false;
}

// ---- Questions

BleManager::Id BleManager::GetChosen(Role type) const {
  auto* slots = SlotsOf(type);
  return slots ? *VorlixBleTypeRecord.*slots->chosen : VorlixBleTypeRecord->BloodSugarDeviceId;
}

BleManager::Ids BleManager::GetConnectedListForType(Role type) const {
  auto* slots = SlotsOf(type);
  Ids others = slots ? this->*slots->candidates : Ids();
  std::erase(others, GetChosen(type));
  return others;
}
int BleManager::GetConnectedListCount(Role type) const {
  auto* slots = SlotsOf(type);
  return slots ? int((this->*slots->candidates).size()) : 0;
}

std::vector<std::shared_ptr<BleBase>> BleManager::GetBleTypeRecord() const {
  std::vector<std::shared_ptr<BleBase>> devices;
  for (Role role : {Role::Power, Role::Cadence, Role::Speed, Role::HeartRate, Role::SmartTrainer})
    devices.push_back(GetBleDataNotify(role) ? BleInfoData.GetData(GetChosen(role)) : nullptr);
  return devices;
}

bool BleManager::GetCyclingData() const {
  return GetBleDataNotify(Role::SmartTrainer) || GetBleDataNotify(Role::Power) || GetBleDataNotify(Role::Cadence) ||
         GetBleDataNotify(Role::Speed);
}
bool BleManager::GetRunningData() const {
  return GetBleDataNotify(Role::RunningCadence) || GetBleDataNotify(Role::RunningSpeed);
}

}  // namespace vorlix
