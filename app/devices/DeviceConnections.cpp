#include "app/devices/DeviceConnections.h"

#include "app/core/GameData.h"
#include "app/devices/ant/AntPhone.h"
#include "app/devices/ant/AntSensor.h"
#include "app/devices/bluetooth/BleUUID.h"
#include "app/devices/bluetooth/GattDevice.h"
#include "app/devices/platforms/TabletBike.h"
#include "engine/base/Clock.h"
#include "engine/scene/Object.h"

namespace vorlix {
namespace {

constexpr double BetweenAttempts = 3, MissedTime = 60;

bool Has(const std::vector<UIDeviceType>& roles, UIDeviceType role) { return std::ranges::count(roles, role) > 0; }

/// One that the rider sits or runs on: no other one can stand in for it.
bool IsMachine(UIDeviceType role) { return role == UIDeviceType::SmartTrainer || role == UIDeviceType::SmartTreadmill; }

bool Offers(const BleDataType& kinds, UIDeviceType role) {
  const bool offered[] = {kinds.ControlData,      kinds.PowerData,          kinds.CadenceData,
                          kinds.SpeedData,        kinds.RunningControlData, kinds.RunningCadenceData,
                          kinds.RunningSpeedData, kinds.HeartRateData};
  return int(role) < BleRecord::Roles && offered[int(role)];
}

template <class Use>
void ForEachRole(const Use& use) {
  for (int i = 0; i < BleRecord::Roles; ++i) use(UIDeviceType(i));
}

struct Advertised {
  std::string_view service;
  std::vector<UIDeviceType> roles;
};
std::span<const Advertised> GetServices() {
  using U = BleUUID;
  using enum UIDeviceType;
  static const Advertised services[] = {{U::Service_FitnessMachine, {SmartTrainer}},
                                        {U::TacxServiceUUID, {SmartTrainer}},
                                        {U::CycleOpsServiceUUID, {SmartTrainer}},
                                        {U::Service_CyclingPower, {Power}},
                                        {U::Service_CyclingSpeedAndCadence, {Cadence, Speed}},
                                        {U::Service_RunningSpeedAndCadence, {RunningCadence, RunningSpeed}},
                                        {U::Service_HeartRate, {HeartRate}}};
  return services;
}

/// Bikes and treadmills advertise the same service, and beside it which of them they are.
UIDeviceType AdvertisedAs(UIDeviceType role) {
  return role == UIDeviceType::SmartTreadmill ? UIDeviceType::SmartTrainer : role;
}

bool IsForOneSport(UIDeviceType role) {
  using enum UIDeviceType;
  return role == SmartTreadmill || role == SmartTrainer || role == Power || role == Cadence || role == Speed;
}

}  // namespace

void DeviceConnections::OnCreated() {
  auto& registry = Registry();
  auto& transport = Transport();
  registry.RolesTouched.Add({this, &DeviceConnections::OnRolesTouched});
  registry.RiderChose.Add({this, &DeviceConnections::OnRiderChose});
  transport.ScanAction.Add({this, &DeviceConnections::OnFound});
  transport.ServiceDataAction.Add({this, &DeviceConnections::OnServiceData});
  transport.ConnectAction.Add({this, &DeviceConnections::OnConnected});
  transport.ConnectNoRequestAction.Add({this, &DeviceConnections::OnNoAnswer});
  transport.DisConnectAction.Add({this, &DeviceConnections::OnDisconnected});
  Languages[DeviceSource::Ble] = [](Object& object) -> BleDeviceBase& { return object.Add<GattDevice>(); };
  Languages[DeviceSource::Ant] = [](Object& object) -> BleDeviceBase& { return object.Add<AntSensor>(); };
  Languages[DeviceSource::AntPhone] = [](Object& object) -> BleDeviceBase& { return object.Add<PhoneSensor>(); };
  Languages[DeviceSource::Serial] = Languages[DeviceSource::Ble];  // its bridge translates
  Languages[DeviceSource::Tablet] = [](Object& object) -> BleDeviceBase& { return object.Add<TabletBike>(); };
  Bind();
}

void DeviceConnections::Bind() {
  auto& registry = Registry();
  registry.BuildConnectChannelAction = {this, &DeviceConnections::BuildConnectChannel};
  registry.CloseConnectChannelAction = {this, &DeviceConnections::CloseConnectChannel};
  registry.RemoveConnectBleAction = {this, &DeviceConnections::RemoveConnectBle};
  using Kind = TrainerTarget::Kind;
  registry.SetTargetPowerAction = {this, [this](int watts) { Steer(m_trainer, {Kind::Power, float(watts)}); }};
  registry.SetIndoorBikeSimulationParametersetAction = {
      this, [this](float grade, int rolling) {
        Steer(m_trainer, {Kind::Grade, grade, rolling > 0 ? rolling : TrainerTarget::SmoothRoad});
      }};
  registry.SetIndoorBikeSimulationParametersetTargetPowerAction = {this, &DeviceConnections::SteerGrade};
  registry.SetTargetInclinationAction = {this, [this](float grade) { Steer(m_belt, {Kind::Incline, grade}); }};
  registry.SetSmartTrainerGradeInitAction = {this, [this] { SteerGrade(0); }};
}

BleDeviceBase* DeviceConnections::GetDevice(Id id) const {
  auto place = m_connections.find(id);
  return place == m_connections.end() ? nullptr : place->second.device.Get();
}

bool DeviceConnections::HasTold(Id id) const {
  auto place = m_connections.find(id);
  return place != m_connections.end() && place->second.isUp && place->second.kinds != BleDataType();
}

// ---- Finding

void DeviceConnections::Scan(Role role) {
  Registry().NowScanType = role;
  MakeWay();
  if (Transport().isScan) Transport().StopScanning();
  m_found.clear();
  std::vector<Text> wanted;
  for (auto& one : GetServices())
    if (Has(one.roles, AdvertisedAs(role))) wanted.push_back(WidenedUUID(one.service));
  Transport().Scan(wanted, int(role));
}

std::vector<UIDeviceType> DeviceConnections::RolesOf(std::string_view service) {
  auto known = std::ranges::find(GetServices(), service, &Advertised::service);
  return known == GetServices().end() ? std::vector<Role>() : known->roles;
}

void DeviceConnections::OnFound(Text id, Text name, DeviceSource source) {
  if (std::ranges::count(m_found, id) == 0) m_found.push_back(id);
  MakeRecord(id, name, source);
}

void DeviceConnections::OnServiceData(Text id, Text service, Bytes data) {
  constexpr size_t Flags = 1;
  constexpr uint16_t Treadmill = 1, Bikes = 1 << 5;
  if (ShortUUID(service) != BleUUID::Service_FitnessMachine || data.size() < Flags + sizeof Treadmill) return;
  const auto machine = ByteReader{data, Flags}.Get<uint16_t>();
  if (!(machine & Treadmill)) m_bikes.insert(id);
  if ((machine & Treadmill) && !(machine & Bikes)) m_treadmills.insert(id);
}

/// A peripheral can only be connected when the registry knows how it's reached.
void DeviceConnections::MakeRecord(Id id, Id name, DeviceSource source) {
  auto& registry = Registry();
  if (registry.BleInfoData.BleInfolist.contains(id)) return;
  auto device = std::make_shared<BleBase>();
  device->Peripheral_ID = device->MacAddress = id;
  device->Peripheral_name = name;
  device->Source = source;
  device->IsBleRecord = registry.isBleRecord(id);
  registry.BleInfoData.SetData(id, device);
}

std::vector<std::shared_ptr<BleBase>> DeviceConnections::GetFound(Role role) const {
  std::vector<std::shared_ptr<BleBase>> devices;
  Role told = AdvertisedAs(role);
  for (auto& id : m_found) {
    bool canFill = int(told) < BleRecord::Roles && Registry().GetPairingDataType(id)[int(told)];
    if ((role == Role::SmartTreadmill ? m_bikes : m_treadmills).contains(id) && IsForOneSport(role)) continue;
    auto device = canFill ? Registry().BleInfoData.GetData(id) : nullptr;
    if (device) devices.push_back(device);
  }
  return devices;
}

// ---- Connecting

void DeviceConnections::ConnectRemembered() {
  auto& registry = Registry();
  ForEachRole([&](Role role) {
    auto type = BleRecord::Type(role);
    Text id = registry.bleRecord.GetBleID(type);
    if (id.empty() || registry.IsConnectedDevice(id) || registry.CheckDontAuto(id)) return;
    auto [place, isNew] = m_connections.try_emplace(id);
    if (!Has(place->second.ownRoles, role)) place->second.ownRoles.push_back(role);
    if (!isNew) return;
    place->second.name = registry.bleRecord.GetBleName(type);
    place->second.source = registry.bleRecord.GetBleSource(type);
    place->second.role = role;
    place->second.isExpected = true;
    m_waiting.push_back(id);
  });
}

/// Both may use the same trainer, so nothing is connected before all has gone. Firmware is written to its end, and the
/// bike that the app's tablet is built into stays.
Step DeviceConnections::LetNextRiderIn() {
  auto& registry = Registry();
  auto isFree = [&registry] { return !registry.isDFUmode; };
  co_await Until(isFree);
  std::vector<Text> leaving;
  for (auto& [id, connection] : m_connections)
    if (connection.source != DeviceSource::Tablet) leaving.push_back(id);
  for (auto& id : leaving) CloseConnectChannel(id);
  auto areGone = [this, &leaving] {
    return std::ranges::none_of(leaving, [this](auto& id) { return m_connections.contains(id); });
  };
  co_await Until(areGone);
  registry.DontAutoDeviceID.clear();
  if (m_isAuto) ConnectRemembered();
}

/// The rider may change his mind at any time. What dropped out comes back all the same.
void DeviceConnections::FollowSetting() {
  bool isAuto = Registry().SettingsAutoConnect != 0;
  if (std::exchange(m_isAuto, isAuto) == isAuto) return;
  if (isAuto) return ConnectRemembered();
  MakeWay();
  std::erase_if(m_waiting, [this](auto& id) {
    auto& connection = m_connections[id];
    bool isLetGo = !connection.isAsked && connection.lostAt == 0;
    if (isLetGo) m_connections.erase(id);
    return isLetGo;
  });
}

void DeviceConnections::OnFrame() {
  FollowSetting();
  if (std::exchange(m_haveRolesChanged, false)) FollowRoles();
  const auto* trainer = GetDevice(m_trainer.id);
  Registry().SlopePreset = GameData::SlopePreset = trainer ? trainer->AnswerTime : 0.25f;
  ConnectNext();
}

/// It was here a moment ago, and a ride waits for it.
bool DeviceConnections::IsMissed(const Connection& connection) {
  return connection.lostAt > 0 && Clock::RealTime() - connection.lostAt < MissedTime;
}

/// One attempt at a time: what the rider asked for, then what is missed, then each device in its turn. Those whose
/// radio isn't plugged in hold nobody up.
void DeviceConnections::ConnectNext() {
  if (Transport().isConnect || Registry().isDFUmode) return;
  const auto first = [this](const auto& isMeant) {
    return std::ranges::find_if(m_waiting, [&](Id id) {
      const Connection& connection = m_connections[id];
      return isMeant(connection) && Transport().GetBridge(connection.source);
    });
  };
  auto next = first([](auto& connection) { return connection.isAsked; });
  if (next == m_waiting.end() && !Transport().isScan) {
    next = first(&DeviceConnections::IsMissed);
    if (next == m_waiting.end() && Clock::RealTime() >= m_nextAttempt) next = first([](auto&) { return true; });
  }
  if (next == m_waiting.end()) return;
  m_attempt = *next;
  std::rotate(next, next + 1, m_waiting.end());
  auto& connection = m_connections[m_attempt];
  MakeRecord(m_attempt, connection.name, connection.source);
  MakeDevice(m_attempt, connection);
  Transport().Connect(Text(m_attempt));  // a copy: a connection that's there at once clears it
}

void DeviceConnections::MakeDevice(Id id, Connection& connection) {
  if (connection.device) return;
  auto& device = Languages.at(connection.source)(Object::Make("Device " + id, &GetObject()));
  device.SetDeviceID(id);
  device.KindsChanged.Add({this, &DeviceConnections::OnKinds});
  device.ControlTaken.Add({this, &DeviceConnections::OnControlTaken});
  connection.device = device;
}

/// What the rider wants comes first; the attempt is made again later.
void DeviceConnections::MakeWay() {
  if (m_attempt.empty()) return;
  Transport().StopConnecting(m_attempt);
  if (auto* device = GetDevice(m_attempt)) device->GetObject().Destroy();
  m_attempt.clear();
}

void DeviceConnections::OnRiderChose(Text id, Role role) {
  auto& registry = Registry();
  std::erase(registry.DontAutoDeviceID, id);
  for (auto& [other, connection] : m_connections) std::erase(connection.ownRoles, role);
  if (registry.IsConnectedDevice(id)) registry.SetBleRecord(id, BleRecord::Type(role));
}

void DeviceConnections::BuildConnectChannel(Text id, DeviceSource source) {
  if (m_attempt != id) MakeWay();
  auto& connection = m_connections[id];
  connection.source = source;
  connection.role = Registry().NowConnectType;
  connection.isAsked = connection.isChosen = true;
  if (auto device = Registry().BleInfoData.GetData(id))
    connection.name = device->Peripheral_name;
  else
    MakeRecord(id, connection.name, source);
  // While another tapped device is being connected, this one waits for its turn.
  std::erase(m_waiting, id);
  if (Transport().isConnect) m_waiting.insert(m_waiting.begin(), id);
  MakeDevice(id, connection);
}

void DeviceConnections::OnConnected(Text id, Text name) {
  auto& registry = Registry();
  Transport().isConnect = false;
  if (registry.isDFUmode) return;
  if (m_attempt == id) m_attempt.clear();
  std::erase(m_waiting, id);
  auto* device = GetDevice(id);
  if (!device) return Transport().Disconnect(id);  // nobody waits for it any more
  auto& connection = m_connections[id];
  connection.isUp = true;
  if (!name.empty()) connection.name = name;
  if (auto info = registry.BleInfoData.GetData(id)) info->isConnect = info->IsConnected = true;
  Transport().DeviceConnectAction(id, BleAction::ConnectionStatus::Connected);
  registry.ConnectFinishAction(id);
}

void DeviceConnections::OnNoAnswer(Text id) {
  auto place = m_connections.find(id);
  if (m_attempt == id) m_attempt.clear();
  if (place == m_connections.end() || place->second.isUp) return;
  if (auto* device = place->second.device.Get()) device->GetObject().Destroy();
  std::erase(m_waiting, id);
  if (!place->second.isExpected) return void(m_connections.erase(place));
  place->second.isAsked = false;
  m_waiting.push_back(id);
  m_nextAttempt = Clock::RealTime() + BetweenAttempts;
}

// ---- Roles

void DeviceConnections::OnKinds(Text id, BleDataType kinds) {
  auto& registry = Registry();
  auto& connection = m_connections[id];
  // Several devices may be on their way at once: each counts as asked for from its own page.
  Role page = std::exchange(registry.NowConnectType, connection.role);
  // There the one that the rider taps takes the role from another. One that comes by itself gives it back.
  Text holder = connection.isChosen ? "" : registry.GetChosen(connection.role);
  bool isFirst = connection.kinds == BleDataType();
  if (isFirst) registry.GetDataTypeAction(kinds, id);
  ForEachRole([&](Role role) {
    if (!Offers(kinds, role) || Offers(connection.kinds, role)) return;
    bool isTold = isFirst && role != Role::SmartTreadmill;
    if (!isTold) registry.ChangeBleTypeList(role, true, id);
    bool isOwn = Has(connection.ownRoles, role);
    bool standsIn = !connection.isChosen && !IsMachine(role) && registry.GetChosen(role).empty() && IsExpectedFor(role);
    Text wanted = isOwn || standsIn ? id : role == connection.role ? holder : "";
    if (!wanted.empty() && registry.GetChosen(role) != wanted) registry.ChangeBleDataSource(role, wanted);
    if (connection.isChosen && registry.GetChosen(role) == id) registry.SetBleRecord(id, BleRecord::Type(role));
  });
  connection.kinds = kinds;
  registry.NowConnectType = page;
}

void DeviceConnections::FollowRoles() {
  ChooseSpeedSource();
  for (Machine* machine : {&m_trainer, &m_belt}) {
    Text chosen = Registry().GetChosen(machine->role);
    if (chosen == machine->id) continue;
    if (auto* former = GetDevice(machine->id)) former->SetTarget(machine->rest);
    machine->id = chosen;
    if (auto* device = GetDevice(chosen)) device->SetTarget(machine->target);
  }
  Registry().RolesChanged.Raise();
}

/// Whether a device that dropped out will fill the role again.
bool DeviceConnections::IsExpectedFor(Role role) const {
  return std::ranges::any_of(m_connections,
                             [role](auto& entry) { return !entry.second.isUp && Has(entry.second.ownRoles, role); });
}

static UIDeviceType RoleOf(SpeedMode mode) {
  return mode == SpeedMode::Power     ? UIDeviceType::Power
         : mode == SpeedMode::Cadence ? UIDeviceType::Cadence
                                      : UIDeviceType::Speed;
}
static UIDeviceType RoleOf(RunningSpeedMode mode) {
  return mode == RunningSpeedMode::RunningCadence ? UIDeviceType::RunningCadence : UIDeviceType::RunningSpeed;
}

/// The rider's mode while its device is there, else the first one with a device. A mode that wasn't chosen here is the
/// rider's wish.
template <class Mode, class IsThere, class IsExpected>
static Mode Choose(Mode now, std::initializer_list<Mode> bestFirst, Mode& own, Mode& riders, const IsThere& isThere,
                   const IsExpected& isExpected) {
  if (now != own && now != Mode::NoDevice) riders = now;
  if (riders != Mode::NoDevice && isThere(RoleOf(riders))) return own = riders;
  if (riders != Mode::NoDevice && !isExpected(RoleOf(riders))) riders = Mode::NoDevice;
  auto best = std::ranges::find_if(bestFirst, [&](Mode mode) { return isThere(RoleOf(mode)); });
  return own = best == bestFirst.end() ? Mode::NoDevice : *best;
}

void DeviceConnections::ChooseSpeedSource() {
  auto& registry = Registry();
  auto isThere = [&](Role role) { return registry.GetBleDataNotify(role); };
  auto isExpected = [&](Role role) { return IsExpectedFor(role); };
  SpeedMode now = registry.GetSpeedMode();
  const bool isWanted = now != m_ownMode || now == m_ridersMode;
  SpeedMode mode = Choose(now, {SpeedMode::Power, SpeedMode::Cadence, SpeedMode::Speed}, m_ownMode, m_ridersMode,
                          isThere, isExpected);
  // Who loses his power meter while a ride counts isn't moved by his cadence: he pairs it again.
  const bool isBetter = now == SpeedMode::NoDevice || (mode == SpeedMode::Power && !isWanted);
  if (registry.IsNotChangeDevice && !isBetter) mode = m_ownMode = now;
  // Whose only trainer drops out in a ride rolls on until it's back.
  if (mode == SpeedMode::NoDevice && registry.sportStatus != BleManager::SportStatus::Stop && isExpected(RoleOf(now)))
    mode = m_ownMode = now;
  if (mode != now) registry.SetSpeedMode(mode);
  RunningSpeedMode nowRun = registry.GetRunningSpeedMode();
  RunningSpeedMode runMode = Choose(nowRun, {RunningSpeedMode::RunningSpeed, RunningSpeedMode::RunningCadence},
                                    m_ownRunningMode, m_ridersRunningMode, isThere, isExpected);
  if (runMode != nowRun) registry.SetRunningSpeedMode(runMode);
}

// ---- Trainer and treadmill

void DeviceConnections::Steer(Machine& machine, TrainerTarget target) {
  machine.target = target;
  if (auto* device = GetDevice(machine.id)) device->SetTarget(target);
}

/// A little load tells the rider that it works, unless a ride has asked for something already.
void DeviceConnections::OnControlTaken(Text) {
  if (m_trainer.target.kind == TrainerTarget::Kind::None) Registry().StartControlAction();
}

// ---- Disconnecting

void DeviceConnections::CloseConnectChannel(Text id) {
  Registry().AddDisconnectDevice(id);
  std::erase(m_waiting, id);
  auto place = m_connections.find(id);
  if (place == m_connections.end()) return;
  if (place->second.isUp) return Transport().Disconnect(id);
  if (place->second.device) Transport().StopConnecting(id);
  if (m_attempt == id) m_attempt.clear();
  RemoveConnectBle(id);
}

void DeviceConnections::OnDisconnected(Text id, Text) {
  auto& registry = Registry();
  auto place = m_connections.find(id);
  if (registry.isDFUmode || place == m_connections.end() || !place->second.isUp) return;
  Connection before = place->second;
  std::vector<Role> roles, ownRoles;
  ForEachRole([&](Role role) {
    if (registry.GetChosen(role) != id) return;
    roles.push_back(role);
    if (!IsExpectedFor(role)) ownRoles.push_back(role);  // else it only stood in for another one
  });
  // One that breaks off before it has told anything still gets back what it had in an earlier ride.
  bool hasTold = before.kinds != BleDataType();
  registry.DisConnectFinishAction(id);
  for (Role role : roles) StandIn(role);
  if (registry.CheckDontAuto(id)) return;
  // It dropped out: it gets its roles back when it returns.
  m_connections[id] = {.name = before.name,
                       .source = before.source,
                       .role = before.role,
                       .ownRoles = hasTold ? ownRoles : before.ownRoles,
                       .isChosen = before.isChosen && !hasTold,
                       .isExpected = true,
                       .lostAt = Clock::RealTime()};
  m_waiting.insert(m_waiting.begin(), id);
  if (!m_attempt.empty() && !m_connections[m_attempt].isAsked) MakeWay();
}

/// The ride goes on with another device that measures the same.
void DeviceConnections::StandIn(Role role) {
  auto others = Registry().GetConnectedListForType(role);
  if (!IsMachine(role) && !others.empty()) Registry().ChangeBleDataSource(role, others.front());
}

void DeviceConnections::RemoveConnectBle(Text id) {
  if (auto* device = GetDevice(id)) device->GetObject().Destroy();
  m_connections.erase(id);
}

void DeviceConnections::Describe(Description<DeviceConnections>& type) {
  using T = DeviceConnections;
  type.Offers<&T::Bind, &T::ConnectRemembered, &T::Scan, &T::GetFound, &T::ChooseSpeedSource, &T::GetDevice,
              &T::HasTold>();
}
static const Registered<DeviceConnections> registered;

}  // namespace vorlix
