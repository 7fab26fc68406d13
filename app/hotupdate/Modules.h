// The typed fronts of the script libraries: the rest of the app calls `LoginModule::Instance().OpenSignInPage()` and
// needs to know nothing of scripts.
#pragma once
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <string_view>

#include "engine/base/Guard.h"
#include "engine/base/values/Bytes.h"
#include "engine/script/Interpreter.h"
#include "sport/speed/RidePowerSpeed.h"

namespace vorlix {

class IHotfixModule {
 public:
  virtual ~IHotfixModule() = default;
  virtual std::string LibraryName() const = 0;
  std::string SymbolName() const { return LibraryName() + ".mdb"; }
  virtual void Init(Interpreter* domain) = 0;
  virtual void Instantiate() {}
};

/// One module: the class `hotType` of a library, with at most one object of it.
class HotModule : public IHotfixModule {
 public:
  HotModule(std::string_view name, std::string_view library, std::string_view hotType)
      : m_name(name), m_library(library), m_hotType(hotType) {}
  std::string LibraryName() const override { return m_library + ".dll"; }
  void Init(Interpreter* domain) override;
  bool IsInitialized() const { return m_domain; }

 protected:
  using Id = const std::string&;

  template <class... A>
  Value CallStatic(std::string_view method, const A&... arguments) const {
    return Call(method, {ToValue(arguments)...}, true);
  }
  template <class... A>
  Value CallObject(std::string_view method, const A&... arguments) const {
    return Call(method, {ToValue(arguments)...}, false);
  }
  /// A new object in place of the last one.
  void MakeObject();
  bool Has(std::string_view method) const { return m_class && m_class->Has(method); }
  /// A text or nothing; anything else is an error.
  static std::string Text(const Value& result);

 private:
  /// A missing library leaves calls without effect or result.
  Value Call(std::string_view method, std::initializer_list<Value> arguments, bool isStatic) const;

  std::string m_name, m_library, m_hotType;
  Interpreter* m_domain = nullptr;
  std::shared_ptr<ScriptObject> m_class, m_object;
};

template <class T>
class ModuleBase : public HotModule {
 public:
  using HotModule::HotModule;
  static T& Instance() {
    static T instance;
    return instance;
  }
};

// ---- Devices

struct BleActionModule : ModuleBase<BleActionModule> {
  BleActionModule() : ModuleBase("BleActionModule", "BleDevice", "BleManagerAction") {}
  void BleManagerActionInit() { CallStatic("BleManagerActionInit"); }
  // The registry's commands, for whoever steers a device past it.
  void BuildConnectChannelAction(Id id, bool isBle) { CallStatic("BuildConnectChannelAction", id, isBle); }
  void CloseConnectChannelAction(Id id) { CallStatic("CloseConnectChannelAction", id); }
  void RemoveConnectBleAction(Id id) { CallStatic("RemoveConnectBleAction", id); }
  void SetSmartTrainerGradeInitAction() { CallStatic("SetSmartTrainerGradeInitAction"); }
  void SetTargetPowerAction(int watts) { CallStatic("SetTargetPowerAction", watts); }
  void SetIndoorBikeSimulationParametersetTargetPowerAction(float grade) {
    CallStatic("SetIndoorBikeSimulationParametersetTargetPowerAction", grade);
  }
  void SetIndoorBikeSimulationParametersetAction(float grade, int crr) {
    CallStatic("SetIndoorBikeSimulationParametersetAction", grade, crr);
  }
};
struct BleDeviceModule : ModuleBase<BleDeviceModule> {
  BleDeviceModule() : ModuleBase("BleDeviceModule", "BleDevice", "BleDevice") {}
  void Instantiate() override { MakeObject(); }
  using HotModule::Init;
  /// What the device hears of: connected, gone, a reading (id, characteristic, text), what it measures, and the start
  /// of control.
  template <class DataType>
  void Init(Id id, Action<std::string> connected, Action<std::string> disconnected,
            Action<std::string, std::string, std::string> read, Action<DataType, std::string> measures,
            Action<> control, bool isBle) {
    CallObject("Init", id, connected, disconnected, read, measures, control, isBle);
  }
  void SetTargetPower(int watts) { CallObject("SetTargetPower", watts); }
  void SetIndoorBikeSimulationParameterset(int windSpeed, float grade, int rolling, int windResistance) {
    CallObject("SetIndoorBikeSimulationParameterset", windSpeed, grade, rolling, windResistance);
  }
  void ConnectAction(Id id, Id name) { CallObject("ConnectAction", id, name); }
  void DisConnectAction(Id id, Id name) { CallObject("DisConnectAction", id, name); }
  void ValueChanged(Id id, Id characteristic, ByteView data) {
    CallObject("ValueChanged", id, characteristic, AsText(data));
  }
  void GetBleCharacteristicAction(Id id, const std::vector<std::string>& all, Id characteristic) {
    CallObject("GetBleCharacteristicAction", id, all, characteristic);
  }
  void ConnectAction() { CallObject("vConnectAction"); }
  void DisConnectAction() { CallObject("vDisConnectAction"); }
  void ValueChanged(Id characteristic, ByteView data) { CallObject("vValueChanged", characteristic, AsText(data)); }
  void UseCharacteristicAction(Id uuid) { CallObject("vUseCharacteristicAction", uuid); }
  // The bytes of one reading.
  void GetIndoorBikeData(Id id, ByteView data) { CallObject("GetIndoorBikeData", id, AsText(data)); }
  void GetFitnessMachineFeature(Id id, ByteView data) { CallObject("GetFitnessMachineFeature", id, AsText(data)); }
  void GetFitnessMachineStatus(Id id, ByteView data) { CallObject("GetFitnessMachineStatus", id, AsText(data)); }
  void GetCyclingPowerMeasurement(Id id, ByteView data) { CallObject("GetCyclingPowerMeasurement", id, AsText(data)); }
  void GetCscMeasurement(Id id, ByteView data) { CallObject("GetCscMeasurement", id, AsText(data)); }
  void GetHeartRateMeasurement(Id id, ByteView data) { CallObject("GetHeartRateMeasurement", id, AsText(data)); }
  void GetAntFEC(Id id, ByteView data) { CallObject("GetAntFEC", id, AsText(data)); }
  void GetAntPower(Id id, ByteView data) { CallObject("GetAntPower", id, AsText(data)); }
  void GetAntCadence(Id id, ByteView data) { CallObject("GetAntCadence", id, AsText(data)); }
  void GetAntHeartRate(Id id, ByteView data) { CallObject("GetAntHeartRate", id, AsText(data)); }
  void GetAntManufacturer(Id id, ByteView data) { CallObject("GetAntManufacturer", id, AsText(data)); }
  void GetAndroidAntPower(Id id, ByteView data) { CallObject("GetAndroidAntPower", id, AsText(data)); }
  void GetAndroidAntCadence(Id id, ByteView data) { CallObject("GetAndroidAntCadence", id, AsText(data)); }
  void GetAndroidAntHeartRate(Id id, ByteView data) { CallObject("GetAndroidAntHeartRate", id, AsText(data)); }
  std::string GetManufacturer(int id) { return Text(CallStatic("GetManufacturer", id)); }
  std::string GetModel(int manufacturer, int id) { return Text(CallStatic("GetModel", manufacturer, id)); }
  std::string VorlixUseCharacteristic(Id uuid) { return Text(CallObject("VorlixUseCharacteristic", uuid)); }
  std::string FullUUID(Id uuid) { return Text(CallObject("FullUUID", uuid)); }
  std::string RemoveUUID(Id uuid) { return Text(CallObject("RemoveUUID", uuid)); }
};
struct DeviceConnectionModule : ModuleBase<DeviceConnectionModule> {
  DeviceConnectionModule() : ModuleBase("DeviceConnectionModule", "BleDevice", "DeviceConnection") {}
  void DeviceConnectionActionInit() { CallStatic("DeviceConnectionActionInit"); }
  void DeviceConnectionInit() { CallStatic("DeviceConnectionInit"); }
  // What the registry and the devices pages may tell of.
  template <class Record>
  void SetDeviceRecord(const Record& record, bool isOnlyChangeData) {
    CallStatic("SetDeviceRecord", record, isOnlyChangeData);
  }
  template <class Record>
  void SetBleRecordInfo(const Record& record) {
    CallStatic("SetBleRecordInfo", record);
  }
  void ScanAction() { CallStatic("ScanAction"); }
  void ScanAction(Id id, Id name, int source) { CallStatic("ScanAction", id, name, source); }
  void ScanEndAction() { CallStatic("ScanEndAction"); }
  void ConnectAction(Id id, Id name) { CallStatic("ConnectAction", id, name); }
  void ConnectNoRequestAction(Id id) { CallStatic("ConnectNoRequestAction", id); }
  void DisConnectAction(Id id, Id name) { CallStatic("DisConnectAction", id, name); }
  void DisConnectEndAction() { CallStatic("DisConnectEndAction"); }
  void BleReadAction(Id id, Id uuid, Id data) { CallStatic("BleReadAction", id, uuid, data); }
  template <class Device>
  void ConnectBtnAction(Id id, const Device& device) {
    CallStatic("ConnectBtnAction", id, device);
  }
  void OnOpenDevicePage() { CallStatic("OnOpenDevicePage"); }
  void OnCloseDevicePage() { CallStatic("OnCloseDevicePage"); }
  void OnOpenDeviceConnection() { CallStatic("OnOpenDeviceConnection"); }
  void OnCloseDeviceConnection() { CallStatic("OnCloseDeviceConnection"); }
  void OnOpenSelectYourSmartTrianer() { CallStatic("OnOpenSelectYourSmartTrianer"); }
  void OnCloseSelectYourSmartTrianer() { CallStatic("OnCloseSelectYourSmartTrianer"); }
  void OnOpenDeviceList() { CallStatic("OnOpenDeviceList"); }
  void OnCloseDeviceList() { CallStatic("OnCloseDeviceList"); }
  void OnOpenActivateSmartGrade() { CallStatic("OnOpenActivateSmartGrade"); }
  void OnCloseActivateSmartGrade() { CallStatic("OnCloseActivateSmartGrade"); }
  void OnOpenDeviceDetail() { CallStatic("OnOpenDeviceDetail"); }
  void OnCloseDeviceDetail() { CallStatic("OnCloseDeviceDetail"); }
};

// ---- Speed: km/h, W, kg, percent, rpm

/// Every ride goes on: from the library's first failure to the next ride, the app's own model answers.
struct PowerSpeedModule : ModuleBase<PowerSpeedModule> {
  PowerSpeedModule() : ModuleBase("PowerSpeedModule", "HotfixPowerSpeed", "HotfixPowerSpeed") {}
  void Instantiate() override;
  void SetCrr(float value) { Set("SetCrr", value); }
  void SetRiderWeight(float value) { Set("SetRiderWeight", value); }
  void SetBikeWeight(float value) { Set("SetBikeWeight", value); }
  void SetWind(float value) { Set("SetWind", value); }
  void SetAirDiscount(float value) { Set("SetAirDiscount", value); }
  void SetEle(float value) { Set("SetEle", value); }
  void SetTemp(float value) { Set("SetTemp", value); }
  void SetGrade(float value) { Set("SetGrade", value); }
  float GetInertiaSpeed(float speed, float power, float seconds) {
    return Number("GetInertiaSpeed", speed, power, seconds);
  }
  float GetSteadySpeed(float power) { return Number("GetSteadySpeed", power); }
  float JetWeightToFrontalArea() { return Number("JetWeightToFrontalArea"); }
  float JetWeightToFrontalArea(float rider, float grade, float bike) {
    return AsNumber("JetWeightToFrontalArea", CallStatic("JetWeightToFrontalArea", rider, grade, bike));
  }
  float EleToAirDes() { return Number("EleToAirDes"); }
  float EleToAirDes(float elevation, float temperature) {
    return AsNumber("EleToAirDes", CallStatic("EleToAirDes", elevation, temperature));
  }
  float CalculateGearRatio(float weight, float slope) { return Number("CalculateGearRatio", weight, slope); }
  float CalculateSpeed(float weight, float slope, float cadence, float seconds) {
    return Number("CalculateSpeed", weight, slope, cadence, seconds);
  }
  float CalculateCadence(float speed, float weight, float slope) {
    return Number("CalculateCadence", speed, weight, slope);
  }
  float AdjustSpeed(float speed, float slope) { return Number("AdjustSpeed", speed, slope); }
  /// Height in cm; steps a minute.
  float CalculateRunningCadence(float height, float weight, float speed, float grade) {
    return Number("CalculateRunningCadence", height, weight, speed, grade);
  }
  /// Height in m, grade as a fraction; metres a second.
  float CalculateRunningSpeed(float height, float weight, float cadence, float grade) {
    return Number("CalculateRunningSpeed", height, weight, cadence, grade);
  }

 private:
  template <class F>
  bool Try(std::string_view what, F&& call) {
    m_hasFailed = m_hasFailed || !Guard(what, call);
    return !m_hasFailed;
  }
  void Set(std::string_view method, float value) {
    AskOwn(method, {value});  // it must know all, should it take over
    Try(method, [&] { CallObject(method, value); });
  }
  template <class... A>
  float Number(std::string_view method, A... arguments) {
    float number = 0;
    const bool isAnswered = Try(method, [&] { number = AsNumber(method, CallObject(method, arguments...)); });
    return isAnswered ? number : float(AskOwn(method, {arguments...}).ToNumber());
  }
  Value AskOwn(std::string_view method, std::initializer_list<Value> arguments);
  static float AsNumber(std::string_view method, const Value& result);

  RidePowerSpeed m_own;
  bool m_hasFailed = false;
};

// ---- Sign-in, mail, mileage, shop, profile, plans

struct LoginModule : ModuleBase<LoginModule> {
  LoginModule() : ModuleBase("LoginModule", "LogicLogin", "LogicLogin") {}
  void OpenSignInPage() { CallStatic("OpenSignInPage"); }
  void CheckQuickLogin() { CallStatic("CheckQuickLogin"); }
  void ClearQuickLoginData() { CallStatic("ClearQuickLoginData"); }
  void OpenProfileAvatarPage() { CallStatic("OpenProfileAvatarPage"); }
  void SetSignInFinish() { CallStatic("SetSignInFinish"); }
  void ClearSigninAcc() { CallStatic("ClearSigninAcc"); }
  void ShowSigninErr() { CallStatic("ShowSigninErr"); }
  void OpenSelectServerPage() { CallStatic("OpenSelectServerPage"); }
};
struct MailBoxModule : ModuleBase<MailBoxModule> {
  MailBoxModule() : ModuleBase("MailBoxModule", "MailBox", "MailBox") {}
  void MailBoxInit() { CallStatic("MailBoxInit"); }
};
struct LogicMileageModule : ModuleBase<LogicMileageModule> {
  LogicMileageModule() : ModuleBase("LogicMileageModule", "LogicMileage", "LogicMileage") {}
  void Open() { CallStatic("INIT"); }
};
struct StoreModule : ModuleBase<StoreModule> {
  StoreModule() : ModuleBase("StoreModule", "Store", "StoreSystem") {}
  void Setup() { CallStatic("Setup"); }
};
struct PersonalProfileModule : ModuleBase<PersonalProfileModule> {
  PersonalProfileModule() : ModuleBase("PersonalProfileModule", "PersonalProfile", "PersonalProfile") {}
  void ProfileInit() { CallStatic("ProfileInit"); }
  void OpenRunningActDetail(const std::string& id) { CallStatic("OpenRunningActDetail", id); }
  void OnlyOpenGroupRideRankUI(const std::string& json) { CallStatic("OnlyOpenGroupRideRankUI", json); }
  template <class Ride>
  void OnGetOneActivityData(const Ride& ride) {
    CallStatic("OnGetOneActivityData", ride);
  }
  void ConfirmUnlinkSns(int provider) { CallStatic("ConfirmUnlinkSns", provider); }
  void ResetLinkedAccountPage() { CallStatic("ResetLinkedAccountPage"); }
  void ClickUIProfile() { CallStatic("Click_UI_Profile"); }
  void LeaveUIProfile() { CallStatic("Leave_UI_Profile"); }
  void ClickUIActivity() { CallStatic("Click_UI_Activity"); }
  void LeaveUIActivity() { CallStatic("Leave_UI_Activity"); }
  void ClickUIFriends() { CallStatic("Click_UI_Friends"); }
  void LeaveUIFriends() { CallStatic("Leave_UI_Friends"); }
};
struct MyPlansModule : ModuleBase<MyPlansModule> {
  MyPlansModule() : ModuleBase("MyPlansModule", "MyPlans", "MyPlans") {}
  void MyPlansInit() { CallStatic("MyPlansInit"); }
  void OnEnterMyPlans() { CallStatic("OnEnterMyPlans"); }
  void ClickBack() { CallStatic("Click_Back"); }
  void ClickMyPlansWorkout() { CallStatic("Click_MyPlans_Workout"); }
  void ClickMyPlansPlans() { CallStatic("Click_MyPlans_Plans"); }
  Value WaitHaveRecommendPlan() { return CallStatic("WaitHaveRecommendPlan"); }  // a step
};
/// Pages, workouts and steps come and go as values: their classes stand in rooms above.
struct ERGModule : ModuleBase<ERGModule> {
  ERGModule() : ModuleBase("ERGModule", "MyPlans", "ERG") {}
  Value GetERGUI() { return CallStatic("get_ERGUI"); }
  int GetCurrentERGFilter() { return int(CallStatic("get_CurrentERGFilter").ToInteger()); }
  void SetCurrentERGFilter(int value) { CallStatic("set_CurrentERGFilter", value); }
  float GetCurrentIntensity() { return float(CallStatic("get_CurrentIntensity").ToNumber()); }
  void SetCurrentIntensity(float value) { CallStatic("set_CurrentIntensity", value); }
  Value ERGUISetLessonAndSetUI(bool isForceRead) { return CallStatic("ERGUI_SetLessonAndSetUI", isForceRead); }
  Value ERGUISetLesson(const std::string& path, bool isCustom, const Value& action) {
    return CallStatic("ERGUI_SetLesson", path, isCustom, action);
  }
  void ERGUICreateLessonSetIntervalInfo(int count, int previousTime, const Value& interval, const Value& block) {
    CallStatic("ERGUI_CreateLesson_SetIntervalInfo", count, previousTime, interval, block);
  }
  Value ERGIUIOpenLessonDetailPage(const Value& lesson) { return CallStatic("ERGIUI_OpenLessonDetailPage", lesson); }
  void ClickERGDetailPageStart(const Value& lesson, int id, bool canChangeIntensity, bool canSetComRate) {
    CallStatic("Click_ERG_DetailPage_Start", lesson, id, canChangeIntensity, canSetComRate);
  }
  void ClickERGDetailPageMore(const Value& lesson) { CallStatic("Click_ERG_DetailPage_More", lesson); }
  void ClickERGCreateLessonClose(bool isForceRead) { CallStatic("Click_ERG_CreateLesson_Close", isForceRead); }
  Value CreateERGLEssonZone(const Value& intervals, int lesson) {
    return CallStatic("CreateERGLEssonZone", intervals, lesson);
  }
  void ERGInit() { CallStatic("ERGInit"); }
  void SetLessonAndSetUI() { CallStatic("SetLessonAndSetUI"); }
  void ERGUICreateLessonSetIntervalList() { CallStatic("ERGUI_CreateLesson_SetIntervalList"); }
  void ERGUIIntervalEditSaveCurrentIntervalInfo() { CallStatic("ERGUI_IntervalEdit_SaveCurrentIntervalInfo"); }
  void ERGUIIntervalEditSetIntervalInfo() { CallStatic("ERGUI_IntervalEdit_SetIntervalInfo"); }
  void ERGUILessonListCreateLessonUIList() { CallStatic("ERGUI_LessonList_CreateLessonUIList"); }
  void ERGUIIntervalsEditCheckValue() { CallStatic("ERGUI_IntervalsEdit_CheckValue"); }
  void ERGUITextEventEditCheckValue() { CallStatic("ERGUI_TextEventEdit_CheckValue"); }
  void ERGUICreateLessonOver() { CallStatic("ERGUI_CreateLesson_Over"); }
  void ERGUIEditLessonOver() { CallStatic("ERGUI_EditLesson_Over"); }
  void ClickERGLessonListFilter() { CallStatic("Click_ERG_LessonList_Filter"); }
  void ClickERGLessonListCreateWorkout() { CallStatic("Click_ERGLessonList_CreateWorkout"); }
  void ClickERGDetailPageBack() { CallStatic("Click_ERG_DetailPage_Back"); }
  void ClickERGSelectWorkoutCancel() { CallStatic("Click_ERG_SelectWorkout_Cancel"); }
  void ClickERGSelectWorkoutBasic() { CallStatic("Click_ERG_SelectWorkout_Basic"); }
  void ClickERGSelectWorkoutBlank() { CallStatic("Click_ERG_SelectWorkout_Blank"); }
  void ClickERGCreateLessonAddInterval() { CallStatic("Click_ERG_CreateLesson_AddInterval"); }
  void ClickERGCreateLessonCreate() { CallStatic("Click_ERG_CreateLesson_Create"); }
  void ClickERGCreateLessonDescriptionEdit() { CallStatic("Click_ERG_CreateLesson_DescriptionEdit"); }
  void ClickERGCreateLessonPreview() { CallStatic("Click_ERG_CreateLesson_Preview"); }
  void ClickERGDescriptionEditCancel() { CallStatic("Click_ERG_DescriptionEdit_Cancel"); }
  void ClickERGDescriptionEditOK() { CallStatic("Click_ERG_DescriptionEdit_OK"); }
  void ClickERGIntervalEditCancel() { CallStatic("Click_ERG_IntervalEdit_Cancel"); }
  void ClickERGIntervalEditDelete() { CallStatic("Click_ERG_IntervalEdit_Delete"); }
  void ClickERGIntervalEditOK() { CallStatic("Click_ERG_IntervalEdit_OK"); }
  void ClickERGIntervalEditType() { CallStatic("Click_ERG_IntervalEdit_Type"); }
  void ClickERGIntervalEditTextEventAddText() { CallStatic("Click_ERG_IntervalEdit_TextEvent_AddText"); }
  void ClickERGTextEventEditSave() { CallStatic("Click_ERG_TextEventEdit_Save"); }
  void RecheckTextEvent() { CallStatic("RecheckTextEvent"); }
  void ClickERGTextEventEditCancel() { CallStatic("Click_ERG_TextEventEdit_Cancel"); }
  void ClickERGPreviewBack() { CallStatic("Click_ERG_Preview_Back"); }
  void SetFilterText() { CallStatic("SetFilterText"); }
};
struct PlansModule : ModuleBase<PlansModule> {
  PlansModule() : ModuleBase("PlansModule", "MyPlans", "Plans") {}
  Value GetPlansUI() { return CallStatic("get_PlansUI"); }
  Value GetUIDetailPage() { return CallStatic("get_UI_DetailPage"); }
  Value GetEnrollmentUI() { return CallStatic("get_EnrollmentUI"); }
  Value GetCalendarUI() { return CallStatic("get_CalendarUI"); }
  void GetReserveWorkout(const Value& action) { CallStatic("GetReserveWorkout", action); }
  void PlansInit() { CallStatic("PlansInit"); }
  void GetCourseRecomPlanAndSetUI() { CallStatic("GetCourseRecomPlanAndSetUI"); }
  void SetPlanAndSetUI() { CallStatic("SetPlanAndSetUI"); }
  /// The first such day from a date on: 0 is a Sunday.
  DateTime GetNextWeekday(DateTime start, int day) {
    return FromValue<DateTime>(CallStatic("GetNextWeekday", start, day));
  }
  void SetComRate(int workoutId, float rate, Action<> updated = {}) {
    CallStatic("SetComRate", workoutId, rate, updated);
  }
};

// ---- Group rides

struct GroupRideModule : ModuleBase<GroupRideModule> {
  GroupRideModule() : ModuleBase("GroupRideModule", "LogicGroupRide", "LogicGroupRide") {}
  void EnterGroupRide() { CallStatic("EnterGroupRide"); }
  void OpenGroupRideHome() { CallStatic("OpenGroupRideHome"); }
  /// One of them, in front of the others.
  void OpenGroupRide(int id, bool isWorkout) { CallStatic("OpenGroupRide", id, isWorkout); }
  void CheckSettingUIInputeValue(const Value& field) { CallStatic("CheckSettingUIInputeValue", field); }
  /// Empty while no ride is open.
  std::string GetGroupRoomCode() { return CallStatic("GetGroupRoomCode").ToText(); }
  float SpeedBoost(float speed, float speedAhead, float distance) {
    return float(CallStatic("SpeedBoost", speed, speedAhead, distance).ToNumber());
  }
};

/// The rules of one kind of challenge ride. A library says only what's special about it: an operation here answers
/// whether the library does this, and what it leaves out the ride does by itself. So it does with what fails: that's
/// logged once, and not tried again in this ride.
class GroupRideRules : public HotModule {
 public:
  using HotModule::HotModule;
  template <class Info, class Mode>
  void InitMode(const Info& info, const Mode& mode) {
    m_failed.clear();
    if (!Guard("the rules of this ride", [&] { MakeObject(); })) return;
    Does("InitMode", info, mode);
  }
  bool OnRiderUpdate(bool isPaused) { return Does("OnRiderUpdate", isPaused); }
  template <class Status>
  bool OnSceneStatusChange(Status status) {
    return Does("OnSceneStatusChange", status);
  }
  template <class Record>
  bool OnSegmentChange(const Record& record) {
    return Does("OnSegmentChange", record);
  }
  template <class Record>
  bool OnLapEnd(const Record& record) {
    return Does("OnLapEnd", record);
  }
  template <class Riders>
  bool OnGetAllRiders(const Riders& riders) {
    return Does("OnGetAllRiders", riders);
  }
  template <class Announce>
  bool OnGetAnnounce(const Announce& announce) {
    return Does("OnGetAnnounce", announce);
  }
  template <class Road, class Setting>
  bool OnDrawGradeLine(const Road& road, const Setting& setting, float gradeScale) {
    return Does("OnDrawGradeLine", road, setting, gradeScale);
  }
  bool OnGetRoomInfo(const Value& info) { return Does("OnGetRoomInfo", info); }
  bool OnClickExitBtn() { return AllDo("OnClickExitBtn"); }
  bool OnExitScene() { return AllDo("OnExitScene"); }
  bool OnUIUpdate() { return AllDo("OnUIUpdate"); }
  bool OnUIReady() { return AllDo("OnUIReady"); }
  bool OnRideEnd() { return AllDo("OnRideEnd"); }
  bool OnPassStart() { return AllDo("OnPassStart"); }
  bool Test() { return AllDo("Test"); }
  bool JoinVoiceRoom() { return AllDo("JoinVoiceRoom"); }
  bool ClickMuteVoiceChatBtn() { return AllDo("ClickMuteVoiceChatBtn"); }
  bool StartTimer() { return AllDo("StartTimer"); }
  /// Null when the ride decides.
  Value IsAddGatherSpeed() { return Ask("IsAddGatherSpeed"); }
  Value IsSaveRecord() { return Ask("IsSaveRecord"); }

 private:
  template <class... A>
  bool Does(std::string_view event, const A&... arguments) {
    return Try(event, [&] { CallObject(event, arguments...); });
  }
  bool AllDo(std::string_view event) {
    return Try(event, [&] { CallStatic(event); });
  }
  Value Ask(std::string_view question) {
    Value answer;
    Try(question, [&] { answer = CallStatic(question); });
    return answer;
  }
  bool Try(std::string_view event, const std::function<void()>& call) {
    if (!Has(event) || m_failed.contains(event)) return false;
    if (Guard(event, call)) return true;
    m_failed.emplace(event);
    return false;
  }

  std::set<std::string, std::less<>> m_failed;
};

enum class ChallengeKind { RR, TT, RunningRR, RunningTT };
template <ChallengeKind Kind>
struct GroupRideRulesModule : GroupRideRules {
  static constexpr std::string_view Names[] = {"GRChallengeRRMode", "GRChallengeTTMode", "GRRunningRRMode",
                                               "GRRunningTTMode"};
  static constexpr std::string_view Name = Names[int(Kind)];
  GroupRideRulesModule() : GroupRideRules(std::string(Name) + "Module", Name, Name) {}
  static GroupRideRulesModule& Instance() {
    static GroupRideRulesModule instance;
    return instance;
  }
};
using GRChallengeRRModeModule = GroupRideRulesModule<ChallengeKind::RR>;
using GRChallengeTTModeModule = GroupRideRulesModule<ChallengeKind::TT>;
using GRRunningRRModeModule = GroupRideRulesModule<ChallengeKind::RunningRR>;
using GRRunningTTModeModule = GroupRideRulesModule<ChallengeKind::RunningTT>;

/// All modules, in the order in which they're initialised.
std::vector<HotModule*> AllModules();

}  // namespace vorlix
