#include "app/devices/BleManager.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/DeviceConnections.h"
#include "app/devices/UI_BleToast.h"
#include "app/devices/firmware/DFUManager.h"
#include "app/devices/platforms/TabletBike.h"
#include "engine/assets/Template.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"
#include "engine/stage/Camera.h"
#include "engine/stage/Light.h"
#include "engine/stage/Screen.h"

namespace vorlix {

Ref<BleManager> BleManager::Instance;

void BleManager::OnCreated() {
  if (Instance) return GetObject().Destroy();
  Instance = this;
  World::KeepAcrossScenes(GetObject());
  LoadConfig();
  BleAction = &GetObject().GetOrAdd<vorlix::BleAction>();
  Connections = &GetObject().GetOrAdd<DeviceConnections>();
  GetObject().GetOrAdd<DFUManager>();
}

void BleManager::OnStarted() {
  DeviceCamera = World::Find("DeviceCamera");
  if (!DeviceCamera) return;
  DeviceCamera->SetPosition({502.862f, 0.104f, 512.57f});
  DeviceCamera->SetAngles({10.427f, 252.702f, 0});
  DeviceCamera->SetActive(false);
}

// ---- Connections

static void AddOnce(std::vector<std::string>& ids, const std::string& id) {
  if (std::ranges::count(ids, id) == 0) ids.push_back(id);
}

void BleManager::PressUIToConnectAction(Id id, Role type, DeviceSource source) {
  Log::Trace("PressUIToConnectAction {} {}", id, NameOf(type));
  NowConnectType = type;
  RiderChose.Raise(id, type);
  if (IsConnectedDevice(id)) {
    isOnlyChangeData = true;
    return ChangeBleDataSource(type, id);
  }
  BuildConnectChannel(id, source);
  BleAction->Connect(id);
}

void BleManager::PressUIToDisConnect(Id id) {
  if (BleInfoData.GetData(id)) CloseConnectChannelAction(id);
}

void BleManager::AntAndroidPressUIToConnect(Id id, Object& Bleitem) {
  ConnectFinish(true, id);
  BuildConnectChannel(id, DeviceSource::AntPhone);  // else nobody would listen to it
  BleAction->AntConnect(id);
  ConnectObject.try_emplace(id, Bleitem);
}

void BleManager::ChangeUIConnectedStatus() const { Log::Trace("ChangeUIConnectedStatus"); }
void BleManager::TestGetBikeData() const { Log::Trace("{} W", GetBleData().Watt); }

void BleManager::DFUAction(Id id, Action<> dfuStart, Action<> dfuFinish, Action<Text> dfuError,
                           Action<float> dfuProgress) {
  Get<DFUManager>()->DFU_Click(id, std::move(dfuStart), std::move(dfuFinish), std::move(dfuError),
                               std::move(dfuProgress));
}

void BleManager::BuildConnectChannel(Id id, DeviceSource source) {
  Log::Trace("BuildConnectChannel:{}", id);
  BuildConnectChannelAction(id, source);
}

void BleManager::StartPeloton() {
  const Text id = PelotonBleApi::DeviceId;
  if (IsConnectedDevice(id) || !BleAction->GetBridge(DeviceSource::Tablet)) return;
  if (!BleInfoData.GetData(id)) {
    auto bike = std::make_shared<BleBase>();
    bike->Peripheral_name = bike->Peripheral_ID = id;
    bike->Source = DeviceSource::Tablet;
    BleInfoData.SetData(id, bike);
  }
  BuildConnectChannel(id, DeviceSource::Tablet);
  BleAction->Connect(id);
}

void BleManager::AddBleDevice(Id id) { AddOnce(deviceId, id); }
void BleManager::AddDisconnectDevice(Id id) { AddOnce(DontAutoDeviceID, id); }

void BleManager::DisConnectAction(Id peripheral) {
  std::string id = peripheral;  // the lists below may hold what was passed
  if (isDFUmode) return;
  std::erase(deviceId, id);
  SetControlPointDeviceID(id, false);
  RemoveConnectBleAction(id);
  RemoveDeviceInfo(id);
  BleTypeChange("00000000", id);
  RemoveBleTypeRecord(id);
  BleInfoData.RemoveData(id);
  DisConnectEndAction();
}

void BleManager::SetControlPointDeviceID(Id id, bool isAdd) {
  Log::Trace("SetControlPointDeviceID {} {}", id, isAdd);
  const auto source = BleAction->GetDeviceConnectType(id);
  auto& list = source && IsAnt(*source) ? AntControlPointDeviceId : ControlPointDeviceId;
  bool isIn = std::ranges::count(list, id) > 0;
  if (isIn == isAdd) return;
  isAdd ? list.push_back(id) : void(std::erase(list, id));
  auto* toast = World::FindFirst<UI_BleToast>(true);
  if (!toast) return;
  toast->HavePowerDevice = isAdd;
  if (isAdd) toast->CloseAction();
}

void BleManager::DeviceReadAction(Id id, Id uuid, Id data) {
  BleReadAction(id, uuid, data);
  if (id == VorlixBleTypeRecord->ControlDeviceId) TellTrainer();
}

// ---- Readings

std::shared_ptr<ChannelDataBase> BleManager::GetReadings(Role type) const {
  auto hasSpoken = [](auto& readings) { return readings && readings->GetDataTime.ticks > 0; };
  auto own = BleRowData.GetData(GetChosen(type));
  if (!GetBleDataNotify(type) || hasSpoken(own)) return own;
  for (auto& id : GetConnectedListForType(type))
    if (auto other = BleRowData.GetData(id); hasSpoken(other)) return other;
  return own;
}

ChannelDataBase BleManager::GetBleData() const {
  ChannelDataBase data;
  if (auto power = GetReadings(Role::Power)) data.Watt = power->Watt;
  if (auto cadence = GetReadings(Role::Cadence)) data.RPM = cadence->RPM;
  if (auto speed = GetReadings(Role::Speed)) data.Speed = speed->Speed;
  if (auto heart = GetReadings(Role::HeartRate)) data.BPM = heart->BPM;
  return data;
}

ChannelDataBase BleManager::GetRunningBleData() const {
  ChannelDataBase data;
  if (auto cadence = GetReadings(Role::RunningCadence)) data.SPM = cadence->SPM;
  if (auto speed = GetReadings(Role::RunningSpeed)) data.RunningSpeed = speed->RunningSpeed;
  if (auto heart = GetReadings(Role::HeartRate)) data.BPM = heart->BPM;
  return data;
}

// ---- The ride and the trainer

void BleManager::SetSpeedMode(SpeedMode mode) {
  Log::Info("229,SetSpeedMode={}", NameOf(mode));
  m_SpeedOutputMode = mode;
}
void BleManager::SetRunningSpeedMode(RunningSpeedMode mode) {
  Log::Info("259,SetRunningSpeedMode={}", NameOf(mode));
  m_RunningSpeedOutputMode = mode;
}

void BleManager::StopSport() {
  sportStatus = SportStatus::Stop;
  BikeBleData.Init();
  SetIndoorBikeSimulationParametersetTargetPowerAction(0);
  SetTargetInclinationAction(0);
  RolesTouched.Raise();  // what was missing in the ride has gone now
}

void BleManager::SetIndoorBikeSimulationParameterset(float grade, int crr) {
  SetIndoorBikeSimulationParametersetAction(grade, crr);
}
void BleManager::SetIndoorBikeSimulationParametersetTargetPower(float grade) {
  SetIndoorBikeSimulationParametersetTargetPowerAction(grade);
}
void BleManager::StartControlAction() {
  Log::Trace("StartControlAction");
  SetIndoorBikeSimulationParametersetTargetPowerAction(1);
}

// ---- Remembered devices

void BleManager::SetMember(int id) {
  if (!bleRecord.SetMember(id)) return;
  LoadConfig();
  Connections->ChangeRider();
}

void BleManager::SetBleRecord(Id id, BleRecord::Type type) {
  auto device = BleInfoData.GetData(id);
  if (!device) return;
  SetBleRecordInfo(id, device->Peripheral_name, device->Source, device->Model_number);
  SetBleRecord(type);
}

void BleManager::UseRecordConnect(Id id, Id, DeviceSource source) {
  BuildConnectChannel(id, source);
  BleAction->Connect(id);
}

static constexpr const char* AutoConnectKey = "Vorlix2_AutoConnect";
void BleManager::LoadConfig() { SettingsAutoConnect = Settings::GetInt(BleRecord::OwnKey(AutoConnectKey), 1); }
void BleManager::SaveConfig() { Settings::SetInt(BleRecord::OwnKey(AutoConnectKey), SettingsAutoConnect); }

// ---- What a peripheral advertises

std::string BleManager::GetPlatformUUID(Id uuid) {
  for (auto known : {BleUUID::Service_CyclingSpeedAndCadence, BleUUID::Service_RunningSpeedAndCadence,
                     BleUUID::Service_CyclingPower, BleUUID::Service_FitnessMachine, BleUUID::Service_HeartRate})
    if (uuid == known) return FullUUID(uuid);
  for (auto known :
       {BleUUID::TacxServiceUUID, BleUUID::CycleOpsServiceUUID, BleUUID::WahooAdvFitnessMachineServiceUUID})
    if (uuid == known) return uuid;
  return "";
}

void BleManager::SetPairingDataType(Id id, Id service) {
  auto& flags = m_pairingKinds.try_emplace(id, BleRecord::Roles, 0).first->second;
  for (Role role : DeviceConnections::RolesOf(ShortUUID(service))) flags[int(role)] = 1;
  if (ShortUUID(service) == BleUUID::TacxServiceUUID) m_pairingMakers[id] = "TACX";
  if (ShortUUID(service) == BleUUID::CycleOpsServiceUUID) m_pairingMakers[id] = "CYCLEOPS";
  if (ShortUUID(service) == ShortUUID(BleUUID::_DFUserviceUUID)) m_bootLoaders.insert(id);
}

bool BleManager::IsInBootLoader(Id id) const {
  return m_bootLoaders.contains(id) && std::ranges::count(GetPairingDataType(id), 1) == 0;
}

BleManager::Text BleManager::GetPairingMaker(Id id) const {
  const auto place = m_pairingMakers.find(id);
  return place == m_pairingMakers.end() ? "" : place->second;
}

std::vector<int> BleManager::GetPairingDataType(Id id) const {
  auto place = m_pairingKinds.find(id);
  return place == m_pairingKinds.end() ? std::vector<int>(BleRecord::Roles, 0) : place->second;
}

// ---- Makers

void BleManager::SetFitnessCompany(Id maker, Id model) {
  Log::Info("A trainer by {}: {}", maker, model);
  if (maker.empty()) return;
  FitnessCompany(true, maker, model);
  AddOnce(FitnessCompanyList, ToLower(maker));
}
bool BleManager::GetConnectedManufacturer(Id maker) const {
  return std::ranges::count(FitnessCompanyList, ToLower(maker)) > 0;
}
bool BleManager::isCooperation(Id bleName) const {
  return std::ranges::any_of(CooperationBle, [&](auto& word) { return bleName.find(word) != bleName.npos; });
}

// ---- The device that a page shows

void BleManager::CreateBleModel(Id ModelUrl) {
  DestroyBleModel();
  const Text name = "eqpt_" + ModelUrl;
  const auto look = VorlixSystem::Resource && !ModelUrl.empty() ? VorlixSystem::Resource->GetPrefab(name) : nullptr;
  auto* camera = DeviceCamera ? DeviceCamera->Get<Camera>() : nullptr;
  if (!look || !camera) return;
  constexpr int Layer = 19;  // neither sees the other's light
  OBModel = look->Make(VorlixSystem::System ? &VorlixSystem::System->GetObject() : nullptr);
  OBModel->SetName(name);
  OBModel->SetLayerOfAll(Layer);
  for (auto* light : OBModel->GetAllBelow<Light>()) light->Layers = 1u << Layer;
  CreateAvatarTexture();
  camera->Layers = 1u << Layer;
  camera->Background = Colour{0, 0, 0, 0};
  camera->Picture = m_BleModelTex;
  DeviceCamera->SetActive(true);
  Log::Trace("CreateBleModel");
}

void BleManager::CreateAvatarTexture() {
  constexpr int Width = 840, Height = 800, Samples = 2;
  m_BleModelTex = Screen::Get() ? std::make_shared<RenderTarget>(Width, Height, Samples) : nullptr;
}

Sprite BleManager::GetBleModelPicture() const { return Sprite(m_BleModelTex ? m_BleModelTex->Picture() : nullptr); }

void BleManager::DestroyBleModel() {
  if (OBModel) OBModel->Destroy();
  if (!DeviceCamera) return;
  DeviceCamera->SetActive(false);
  if (auto* camera = DeviceCamera->Get<Camera>()) camera->Picture = nullptr;
  m_BleModelTex = nullptr;
}

void BleManager::SetModelDFU(bool isDFU) {
  Log::Trace("DFUModelSpin");
  if (OBModel) World::Tell(*OBModel, "SetDFU", std::array{Value(isDFU)});
}

// ---- For scripts and templates

void BleTypeRecord::Describe(Description<BleTypeRecord>& type) {
  using T = BleTypeRecord;
  type.Offers<&T::PowerDeviceId, &T::SpeedDeviceId, &T::CadenceDeviceId, &T::HeartRateDeviceId, &T::ControlDeviceId,
              &T::RunningControlDeviceId, &T::RunningCadenceDeviceId, &T::RunningSpeedDeviceId,
              &T::BloodSugarDeviceId>();
}

void BleManager::Describe(Description<BleManager>& type) {
  using T = BleManager;
  type.Operation(
          "GetInstance", +[] { return Instance; })
      .Offers<&T::BleAction, &T::Connections, &T::BleInfoData, &T::BleRowData, &T::BikeBleData, &T::VorlixBleTypeRecord,
              &T::bleRecord, &T::sportStatus, &T::isUsedPeloton, &T::isUsedRun, &T::isUsedResistanceLevel,
              &T::ResistanceLevel, &T::ScanUUIDs, &T::deviceId, &T::SlopePreset, &T::ControlTimer,
              &T::isPairingToGetData, &T::isDFUmode, &T::DFUAction, &T::IsInSport, &T::isOpenDetailUI,
              &T::isOnlyChangeData, &T::IsNotChangeDevice, &T::SettingsAutoConnect, &T::DontAutoDeviceID,
              &T::NowConnectType, &T::NowScanType, &T::m_SpeedOutputMode, &T::m_RunningSpeedOutputMode, &T::VirtualRPM,
              &T::FitnessCompanyList, &T::CooperationBle>();
  type.Offers<&T::BuildConnectChannelAction, &T::CloseConnectChannelAction, &T::RemoveConnectBleAction,
              &T::SetSmartTrainerGradeInitAction, &T::SetTargetPowerAction>()
      .Field("SetIndoorBikeSimulationParametersetTargetPowerAction",
             &T::SetIndoorBikeSimulationParametersetTargetPowerAction)
      .Offers<&T::SetTargetInclinationAction, &T::SetIndoorBikeSimulationParametersetAction, &T::ChangeSpeedModeAction,
              &T::ChangeRunningSpeedModeAction, &T::SmartTrainerInfo, &T::ScanFinish, &T::DisConnectEndAction,
              &T::ConnectFinish, &T::DeviceData, &T::BleReadAction, &T::FitnessCompany, &T::SetDeviceRecord>();
  type.Offers<&T::PressUIToConnectAction, &T::PressUIToDisConnect, &T::AntAndroidPressUIToConnect,
              &T::AntAndroidPressUIToDisConnect, &T::PressUIToAntSwitch, &T::AutoToConnectSmartTrainer,
              &T::ChangeUIConnectedStatus, &T::TestGetBikeData, &T::BuildConnectChannel, &T::CloseConnectChannel,
              &T::ConnectFinishAction, &T::DisConnectFinishAction, &T::RemoveDeviceInfo, &T::SetControlPointDeviceID,
              &T::DeviceReadAction, &T::IsConnectedDevice, &T::AddDisconnectDevice, &T::CheckDontAuto,
              &T::GetDataTypeAction, &T::BleTypeChange, &T::ChangeBleTypeList, &T::ChangeBleDataSource, &T::GetChosen,
              &T::GetBleDataNotify, &T::GetConnectedListForType, &T::GetConnectedListCount, &T::GetBleTypeRecord,
              &T::IsSmartTrainerConnected, &T::GetCyclingData, &T::GetRunningData, &T::GetHealthData,
              &T::GetBleUseControl, &T::GetBleUsePower, &T::GetBleUseCadence, &T::GetBleUseSpeed,
              &T::GetBleUseHeartRate, &T::GetBleUseRunningCadence, &T::GetBleUseRunningSpeed, &T::HaveConnected,
              &T::GetBleData, &T::GetRunningBleData, &T::GetAnimRPM>();
  type.Offers<&T::SetSpeedMode, &T::SetRunningSpeedMode, &T::StartSport, &T::FTPStartSport, &T::PauseSport,
              &T::StopSport, &T::SetTargetPower, &T::SetIndoorBikeSimulationParameterset,
              &T::SetIndoorBikeSimulationParametersetTargetPower, &T::SetTargetInclination,
              &T::SetSmartTrainerGradeInit, &T::StartControlAction, &T::SetBleRecordInfo>()
      .Operation("SetBleRecord", static_cast<void (T::*)(BleRecord::Type)>(&T::SetBleRecord))
      .Operation("SetBleRecord", static_cast<void (T::*)(Id, BleRecord::Type)>(&T::SetBleRecord))
      .Offers<&T::GetBleRecordList, &T::CheckBleRecord, &T::GetRecordBleName, &T::GetRecordBleSource, &T::isBleRecord,
              &T::isBleModelUrl, &T::UseRecordConnect, &T::LoadConfig, &T::SaveConfig, &T::GetPairingDataType,
              &T::GetPairingMaker, &T::GetPlatformUUID, &T::FullUUID, &T::RemoveUUID, &T::SetFitnessCompany,
              &T::GetConnectedManufacturer, &T::isCooperation, &T::CreateBleModel, &T::GetBleModelPicture,
              &T::DestroyBleModel, &T::SetModelDFU>();
}
static const Registered<BleManager, BleTypeRecord> registered;

}  // namespace vorlix
