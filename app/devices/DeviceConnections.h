// Decides what the registry only keeps: connects what the rider taps and what he used before, gives each device its
// roles, hands the ride's commands to the trainer, and brings back what drops out.
#pragma once
#include "app/devices/BleDeviceBase.h"
#include "app/devices/BleManager.h"

namespace vorlix {

/// Works from the start by itself. Scripts may call its operations, and bind the registry's actions to others.
class DeviceConnections : public Component {
 public:
  using Text = std::string;
  using Id = const std::string&;
  using Role = UIDeviceType;

  /// Makes the registry's actions end here.
  void Bind();
  /// Connects the last device of each role as soon as it's in reach.
  void ConnectRemembered();
  /// Looks for devices for a role; what goes on in the background makes way.
  void Scan(Role role);
  /// What a device that advertises this service can be used for.
  static std::vector<Role> RolesOf(std::string_view service);
  /// What the last scan found for a role, in the order of finding.
  std::vector<std::shared_ptr<BleBase>> GetFound(Role role) const;
  /// Power drives the speed if there's any, else cadence, else the sensor's speed. The rider's own choice counts while
  /// its device is there, also when that comes back after a drop-out.
  void ChooseSpeedSource();
  /// A device that was left alone while something was written to it: as after a drop-out, it gets its roles back.
  void BringBack(Id id) { OnDisconnected(id, ""); }
  /// What the last rider used is let go, and the devices that the next one is known to use come.
  void ChangeRider() {
    m_changingRider.Stop();
    m_changingRider = LetNextRiderIn();
  }
  /// Null when it isn't connected.
  BleDeviceBase* GetDevice(Id id) const;
  /// Connected, and it has said what it measures.
  bool HasTold(Id id) const;

  /// Who speaks with the devices of each source. No other place knows.
  std::map<DeviceSource, std::function<BleDeviceBase&(Object&)>> Languages;

  void OnCreated() override;
  void OnFrame() override;
  static void Describe(Description<DeviceConnections>& type);

 private:
  struct Connection {
    Ref<BleDeviceBase> device;
    Text name;
    DeviceSource source = DeviceSource::Ble;
    Role role = Role::SmartTrainer;  // the page it's wanted for
    std::vector<Role> ownRoles;      // it had them before and gets them back
    bool isAsked = false;            // by the rider, just now
    bool isChosen = false;           // by a tap: it takes its page's role from others, and its roles are remembered
    bool isExpected = false;         // connects whenever it's in reach
    double lostAt = 0;               // it dropped out then
    bool isUp = false;
    BleDataType kinds;
  };
  /// Who gets the commands of a sport. One that comes later, or back, hears the last of them.
  struct Machine {
    Role role;
    TrainerTarget rest;
    Text id;
    TrainerTarget target;
  };

  void BuildConnectChannel(Text id, DeviceSource source);
  void CloseConnectChannel(Text id);
  void RemoveConnectBle(Text id);
  void OnRiderChose(Text id, Role role);
  void OnFound(Text id, Text name, DeviceSource source);
  void OnServiceData(Text id, Text service, Bytes data);
  void OnConnected(Text id, Text name);
  void OnNoAnswer(Text id);
  void OnDisconnected(Text id, Text name);
  void OnKinds(Text id, BleDataType kinds);
  void OnControlTaken(Text id);
  void OnRolesTouched() { m_haveRolesChanged = true; }  // often several times in a row

  Step LetNextRiderIn();
  void FollowSetting();
  void FollowRoles();
  void ConnectNext();
  static bool IsMissed(const Connection& connection);
  bool IsExpectedFor(Role role) const;

  void MakeRecord(Id id, Id name, DeviceSource source);
  void MakeDevice(Id id, Connection& connection);
  void MakeWay();
  void StandIn(Role role);
  void Steer(Machine& machine, TrainerTarget target);
  void SteerGrade(float grade) { Steer(m_trainer, {TrainerTarget::Kind::Grade, grade}); }

  BleManager& Registry() const { return *BleManager::Instance; }
  BleAction& Transport() const { return *Registry().BleAction; }

  std::map<Text, Connection> m_connections;  // up, or wanted
  std::vector<Text> m_waiting;               // to be connected when there's time, the next one first
  Text m_attempt;                            // of those the one being tried
  double m_nextAttempt = 0;
  std::vector<Text> m_found;             // by the last scan
  std::set<Text> m_bikes, m_treadmills;  // fitness machines that say what they are, and that they are nothing else
  bool m_haveRolesChanged = false;
  bool m_isAuto = false;  // known devices connect by themselves
  Step m_changingRider;
  Machine m_trainer{Role::SmartTrainer, {TrainerTarget::Kind::Grade}};
  Machine m_belt{Role::SmartTreadmill, {TrainerTarget::Kind::Incline}};
  // What was chosen here last, and what the rider wants.
  SpeedMode m_ownMode = SpeedMode::NoDevice, m_ridersMode = SpeedMode::NoDevice;
  RunningSpeedMode m_ownRunningMode = RunningSpeedMode::NoDevice, m_ridersRunningMode = RunningSpeedMode::NoDevice;
};

}  // namespace vorlix
