// The one registry of fitness devices: which are connected, which of them fills each role, what they say, and the way
// to the trainer.
#pragma once
#include <set>

#include "app/devices/BleAction.h"
#include "app/devices/BleRecord.h"
#include "app/devices/DeviceData.h"
#include "app/devices/bluetooth/BleUUID.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

class DeviceConnections;
class RenderTarget;
struct Sprite;

/// The chosen device of each role, by id; empty when there's none.
struct BleTypeRecord {
  std::string PowerDeviceId, SpeedDeviceId, CadenceDeviceId, HeartRateDeviceId, ControlDeviceId;
  std::string RunningControlDeviceId, RunningCadenceDeviceId, RunningSpeedDeviceId, BloodSugarDeviceId;
  static void Describe(Description<BleTypeRecord>& type);
};

/// It doesn't talk to devices itself. Whoever does binds the actions below; an action that isn't bound does nothing.
class BleManager : public Component, public UuidForms {
 public:
  using Text = std::string;
  using Id = const std::string&;
  using Ids = std::vector<std::string>;
  using Role = UIDeviceType;
  using SpeedMode = vorlix::SpeedMode;
  using RunningSpeedMode = vorlix::RunningSpeedMode;
  enum class SportStatus { Stop, Start, Pause };

  static Ref<BleManager> Instance;

  vorlix::BleAction* BleAction = nullptr;            // beside this component
  vorlix::DeviceConnections* Connections = nullptr;  // likewise
  BleInfo BleInfoData;
  BleData BleRowData;
  ChannelDataBase BikeBleData;  // for the device library; cleared when the ride stops
  std::shared_ptr<BleTypeRecord> VorlixBleTypeRecord = std::make_shared<BleTypeRecord>();
  BleRecord bleRecord;
  /// What devices have to know of the rider, kg, and of trainers whose grades differ: 51 values from +25 % down, by
  /// "MAKER_MODEL". The app's shell sets these three.
  std::function<float()> GetRiderWeight = [] { return 75.f; };
  std::function<std::vector<float>(const std::string& trainer)> GetTrainerGrades = [](auto&) {
    return std::vector<float>();
  };
  /// The pages open with the sport of the ride that was chosen; none while there's no ride.
  std::function<std::optional<SportMode>()> GetRideSport = [] { return std::nullopt; };

  SportStatus sportStatus = SportStatus::Stop;
  bool isUsedPeloton = false, isUsedRun = false;  // a tablet bike
  bool isUsedResistanceLevel = false;
  int ResistanceLevel = 1;
  Ids ScanUUIDs;
  Ids deviceId;              // connected ones
  Ids ControlPointDeviceId;  // trainers that take commands
  Ids AntControlPointDeviceId;
  std::map<Text, Ref<Object>> ConnectObject;  // what stands for a phone's ANT+ device in its list
  // Who could fill a role, the chosen one included.
  Ids PowerList, CadenceList, SpeedList, HeartRateList, ControlList;
  Ids RunningControlList, RunningCadenceList, RunningSpeedList;
  float SlopePreset = 0.25f;  // how far ahead a ride looks at the grade, seconds
  float ControlTimer = 0.3f;
  bool isPairingToGetData = false;  // connected or connecting, but its kinds of data aren't known yet
  bool isDFUmode = false;           // firmware is being written: a disconnection changes nothing
  bool isOpenDetailUI = false;      // a device's page is open: the trainer gets no commands
  bool isOnlyChangeData = false;    // the last change only switched a role's source
  bool IsNotChangeDevice = false;   // a ride counts: what moves the rider stays as it is
  int SettingsAutoConnect = 1;
  Ids DontAutoDeviceID;                      // the rider disconnected them
  Role NowConnectType = Role::SmartTrainer;  // of the page on which the rider last asked for a device
  Role NowScanType = Role::SmartTrainer;     // of the page that looks for devices
  SpeedMode m_SpeedOutputMode = SpeedMode::NoDevice;
  RunningSpeedMode m_RunningSpeedOutputMode = RunningSpeedMode::NoDevice;
  int VirtualRPM = 0;       // from the ride's speed, for avatars whose rider has no cadence sensor
  bool ControlMFT = false;  // it was told whose trainer is used

  // For whoever talks to the devices.
  Action<Text, DeviceSource> BuildConnectChannelAction;
  Action<Text> CloseConnectChannelAction, RemoveConnectBleAction;
  Action<> SetSmartTrainerGradeInitAction;
  Action<int> SetTargetPowerAction;
  Action<float> SetIndoorBikeSimulationParametersetTargetPowerAction, SetTargetInclinationAction;
  Action<float, int> SetIndoorBikeSimulationParametersetAction;
  // For the pages and the app.
  Action<SpeedMode, std::shared_ptr<BleBase>> ChangeSpeedModeAction;
  Action<RunningSpeedMode, std::shared_ptr<BleBase>> ChangeRunningSpeedModeAction;
  Action<Text, bool> SmartTrainerInfo;
  Action<> ScanFinish, DisConnectEndAction;
  Action<bool, Text> ConnectFinish;
  Action<Text, std::shared_ptr<ChannelDataBase>> DeviceData;
  Action<Text, Text, Text> BleReadAction;
  Action<bool, Text, Text> FitnessCompany;
  Action<std::shared_ptr<BleTypeRecord>, bool> SetDeviceRecord;
  // The same news for those who mustn't depend on who binds the actions.
  Event<> RolesTouched;  // at once, often several times in a row
  Event<> RolesChanged;  // when that has settled, and it's known what drives the rider
  Event<Text, Role> RiderChose;

  // ---- Connections
  void PressUIToConnectAction(Id id, Role type, DeviceSource source);
  void PressUIToDisConnect(Id id);
  /// A phone's own ANT+ device, from a list of those. The first item that stood for it is kept.
  void AntAndroidPressUIToConnect(Id id, Object& Bleitem);
  void AntAndroidPressUIToDisConnect(Id id) { BleAction->AntDisConnect(id); }
  void PressUIToAntSwitch() { BleAction->OpenAntAndroid(); }
  void BuildConnectChannel(Id id, DeviceSource source);
  void CloseConnectChannel(Id id) { CloseConnectChannelAction(id); }
  void ConnectFinishAction(Id id) { AddBleDevice(id); }
  void AddBleDevice(Id id);
  void DisConnectAction(Id id);
  void DisConnectFinishAction(Id id) { DisConnectAction(id); }
  void RemoveDeviceInfo(Id id) { ConnectObject.erase(id); }
  void DfuRemoveData(Id id) { DisConnectAction(id); }
  void SetControlPointDeviceID(Id id, bool isAdd);
  void DeviceReadAction(Id id, Id uuid, Id data);
  void InPairPageShowData(Id id, std::shared_ptr<ChannelDataBase> data) { DeviceData(id, std::move(data)); }
  bool IsConnectedDevice(Id id) const { return std::ranges::count(deviceId, id) > 0; }
  void AddDisconnectDevice(Id id);
  bool CheckDontAuto(Id id) const { return std::ranges::count(DontAutoDeviceID, id) > 0; }
  // Known devices connect by themselves, and pages look what's connected: these two only leave a line in the log.
  void ChangeUIConnectedStatus() const;
  void TestGetBikeData() const;
  void AutoToConnectSmartTrainer() {}
  /// The bike that the app's tablet is built into needs no search.
  void StartPeloton();

  // ---- Roles
  /// What a device offers. Each kind it doesn't offer takes it out of that role.
  void GetDataTypeAction(const BleDataType& dataType, Id id);
  /// '0' and '1' a role; "00000000" takes the device out of all.
  void BleTypeChange(Id flags, Id id);
  void ChangeBleTypeList(Role type, bool switching, Id id);
  void ChangeBleDataSource(Role type, Id id);
  void RemoveBleTypeRecord(Id id);
  Id GetChosen(Role type) const;
  bool GetBleDataNotify(Role type) const { return !GetChosen(type).empty(); }
  Ids GetConnectedListForType(Role type) const;  // without the chosen one
  int GetConnectedListCount(Role type) const;
  std::vector<std::shared_ptr<BleBase>> GetBleTypeRecord() const;  // power, cadence, speed, heart rate, trainer
  bool IsSmartTrainerConnected() const { return GetBleDataNotify(Role::SmartTrainer); }
  bool GetCyclingData() const;
  bool GetRunningData() const;
  bool GetHealthData() const { return GetBleDataNotify(Role::HeartRate); }
  bool GetBleUseControl() const { return GetBleDataNotify(Role::SmartTrainer); }
  bool GetBleUsePower() const { return GetBleDataNotify(Role::Power); }
  bool GetBleUseCadence() const { return GetBleDataNotify(Role::Cadence); }
  bool GetBleUseSpeed() const { return GetBleDataNotify(Role::Speed); }
  bool GetBleUseHeartRate() const { return GetBleDataNotify(Role::HeartRate); }
  bool GetBleUseRunningCadence() const { return GetBleDataNotify(Role::RunningCadence); }
  bool GetBleUseRunningSpeed() const { return GetBleDataNotify(Role::RunningSpeed); }
  /// Whether any device can fill the role that is looked for.
  bool HaveConnected() const { return GetConnectedListCount(NowScanType) > 0; }

  // ---- Readings of the chosen devices
  ChannelDataBase GetBleData() const;
  ChannelDataBase GetRunningBleData() const;
  int GetAnimRPM() const { return GetBleDataNotify(Role::Cadence) ? GetBleData().RPM : VirtualRPM; }

  // ---- The ride
  SpeedMode GetSpeedMode() const { return m_SpeedOutputMode; }
  RunningSpeedMode GetRunningSpeedMode() const { return m_RunningSpeedOutputMode; }
  void SetSpeedMode(SpeedMode mode);
  void SetRunningSpeedMode(RunningSpeedMode mode);
  void StartSport() { sportStatus = SportStatus::Start; }
  void FTPStartSport() { StartSport(); }
  void PauseSport() { sportStatus = SportStatus::Pause; }
  void StopSport();
  bool IsInSport() const { return sportStatus != SportStatus::Stop; }
  /// Writes new firmware into a trainer; see `DFUManager`.
  void DFUAction(Id id, Action<> dfuStart, Action<> dfuFinish, Action<Text> dfuError, Action<float> dfuProgress);

  // ---- The trainer. Grades are percent.
  void SetTargetPower(int watts) { SetTargetPowerAction(watts); }
  void SetIndoorBikeSimulationParameterset(float grade, int crr);
  void SetIndoorBikeSimulationParametersetTargetPower(float grade);
  void SetTargetInclination(float grade) { SetTargetInclinationAction(grade); }
  void SetSmartTrainerGradeInit() { SetSmartTrainerGradeInitAction(); }
  void StartControlAction();
  void SetControlTimer(float seconds) { ControlTimer = seconds; }

  // ---- Remembered devices
  /// A member has signed in. When it's another one than before, his own devices take the place of the others.
  void SetMember(int id);
  void SetBleRecordInfo(Id id, Id name, DeviceSource source, Id model) {
    bleRecord.SetBleRecordInfo(id, name, source, model);
  }
  void SetBleRecord(BleRecord::Type type) { bleRecord.SetBleRecord(type); }
  void SetBleRecord(Id id, BleRecord::Type type);
  Ids GetBleRecordList() const { return bleRecord.GetRecordBleList(); }
  bool CheckBleRecord() const { return bleRecord.CheckBleRecord(); }
  Text GetRecordBleName(BleRecord::Type type) const { return bleRecord.GetBleName(type); }
  DeviceSource GetRecordBleSource(BleRecord::Type type) const { return bleRecord.GetBleSource(type); }
  bool isBleRecord(Id id) const { return bleRecord.CheckBleID(id); }
  Text isBleModelUrl(Id id) const { return bleRecord.GetBleModelNumber(bleRecord.GetBleType(id)); }
  void UseRecordConnect(Id id, Id name, DeviceSource source);
  void LoadConfig();
  void SaveConfig();

  // ---- What a peripheral advertises, before it's connected
  void SetPairingDataType(Id id, Id service);
  std::vector<int> GetPairingDataType(Id id) const;  // 1 for each role that it could fill
  void InitPairingDataType() { m_pairingKinds.clear(), m_pairingMakers.clear(), m_bootLoaders.clear(); }
  /// Whose own language it speaks, in capitals; empty for all that speak the common one.
  Text GetPairingMaker(Id id) const;
  /// It takes new firmware and does nothing else.
  bool IsInBootLoader(Id id) const;
  static bool isBasicUUID(Id uuid) { return IsBasicUUID(uuid); }
  /// A service that the app knows in its 128-bit form, else empty.
  static Text GetPlatformUUID(Id uuid);

  // ---- Makers
  Ids FitnessCompanyList, CooperationBle{"Vorlix", "VORLIX"};
  void SetFitnessCompany(Id maker, Id model);
  bool GetConnectedManufacturer(Id maker) const;
  bool isCooperation(Id bleName) const;

  // ---- The device that a page shows
  Ref<Object> DeviceCamera, OBModel;
  std::shared_ptr<RenderTarget> m_BleModelTex;
  /// Films the model of that name while it turns. Without one there's no picture.
  void CreateBleModel(Id ModelUrl);
  void CreateAvatarTexture();
  Sprite GetBleModelPicture() const;
  void DestroyBleModel();
  /// While firmware is written it stands still.
  void SetModelDFU(bool isDFU);

  void OnCreated() override;
  void OnStarted() override;
  static void Describe(Description<BleManager>& type);

 private:
  struct RoleSlots;
  static const RoleSlots* SlotsOf(Role type);
  /// Of the role's device. One that has just come back says nothing for a moment: until then another one counts that
  /// measures the same.
  std::shared_ptr<ChannelDataBase> GetReadings(Role type) const;
  void TellTrainer();
  void ForgetTrainer();
  void TellRoles();

  std::map<std::string, std::vector<int>> m_pairingKinds;
  std::map<std::string, std::string> m_pairingMakers;
  std::set<std::string> m_bootLoaders;
};

}  // namespace vorlix
