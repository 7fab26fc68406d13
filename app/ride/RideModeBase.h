// A kind of ride: what its panels show, which questions it asks, when it's recorded, and where the rider's values come
// from when it isn't the devices. The ride binds the mode to itself once and then drives it; the mode doesn't know it.
//
//   class WorkoutMode : public RoadRideMode { … };
//   static const RegisteredRide workout(ControllerType::Workout, {
//       .Make = [](RideSetting& setting) { return std::make_shared<WorkoutMode>(setting.InitialData); },
//       .Devices = RideKind::Locked});
#pragma once
#include "app/hud/RideMainUI.h"
#include "app/records/Recording.h"
#include "app/ui/Entrance.h"
#include "sport/ride/RideFrame.h"
#include "sport/ride/RideSetting.h"
#include "sport/service/Riders.h"

namespace vorlix {

class ErSmoothRoad;
struct Announce;
struct Sprite;

class RideModeBase : public StepOwner, public std::enable_shared_from_this<RideModeBase> {
 public:
  explicit RideModeBase(ControllerType mode) : Mode(mode) {}

  ControllerType Mode;
  Ref<RideMainUI> MainUI;
  RideFilter m_currentRideFilter = RideFilter::WKG;
  int PlayerConnectionID = 0;  // in the riders' room; 0 until it's known
  bool m_IsGetPlayerID = false;
  int m_offsetMillisecond = 0;  // that the service's clock is ahead

  // ---- The ride as it is now, from the status Build on.
  std::shared_ptr<const RideSetting> Setting;
  std::shared_ptr<const RideFrame> Now;
  float CurrentDistance() const { return Now->DistanceMetres; }
  float RemainingDistance() const { return Now->RemainingMetres; }
  float CumulativeElevationGain() const { return Now->ClimbMetres; }
  float CurrentElevationGain() const { return Now->ElevationMetres; }  // the height itself
  float CurrentSpeed() const { return Now->ShownKmh(); }
  int CurrentPower() const { return Now->PowerWatts; }
  bool IsUseCadence() const { return Setting->Sport == SportMode::Running ? CurrentCadence() > 0 : Now->HasCadence; }
  int CurrentCadence() const { return Setting->Sport == SportMode::Running ? Now->StepsPerMinute : Now->CadenceRpm; }
  bool IsUseHeartRate() const { return Now->HasHeartRate; }
  int CurrentHeartRate() const { return Now->HeartRateBpm; }
  bool IsUseLevel() const { return Now->HasLevel; }
  int CurrentLevel() const { return Now->Level; }
  float RecordTime() const { return Now->RecordSeconds; }
  bool IsStartRecord() const { return Now->IsRecording; }
  float CurrentSlope() const { return Now->GradePercent; }
  int CurrentTargetPower() const { return Now->TargetWatts; }
  SegmentRecordPtr CurrentSegmentRecord() const { return Now->Segment; }  // null when none is running
  SegmentRecordPtr CurrentLapRecord() const { return Now->Lap; }
  int GetLoopCount() const { return Now->Laps; }
  int StartPathIndex() const { return Now->StartPathIndex; }
  bool IsPassStart() const { return Now->IsPastStart; }
  bool IsHadSegment() const { return Now->HasSegments; }
  bool IsStartMove() const { return Now->MayMove; }
  bool IsFinish() const { return Now->Status == RideStatus::Over; }
  RideStatus CurrentStatus() const { return Now->Status; }
  RouteMode CurrentMode() const { return Setting->Mode; }
  DisplayMode CurrentDisplayer() const { return Setting->DisplayMode; }
  std::string RideID() const { return Setting->RideID; }
  std::string Route() const { return Setting->Route; }
  int TargetLoopCount() const { return Setting->TargetLoopCount; }
  ActivityType GetActivity() const;
  bool IsLoopRoute() const { return Setting->Mode == RouteMode::Loop; }

  // ---- What a mode may ask of the ride
  Action<> StartMove;                                   // the rider goes off: Start, then Riding
  Action<> StartInputBLE;                               // the trainer follows the road
  Action<int> CreateRider;                              // with his place on the grid; -1 for none
  Action<std::string, ActivityType, bool> StartRecord;  // title, and whether with places
  Action<> PauseRecord, ContinueRecord;
  Action<bool, bool, Recording::Stopped> StopRecord;  // whether to save it, whether it was ridden to the end
  Action<> PauseRide, ContinueRide;
  Action<> SlowStop;  // within three seconds, then `OnRideSlowStop`
  Action<> InstanceStop, CancelStop;
  Action<bool> LeaveScene;  // true: the ride can be taken up again
  Action<> Restart;
  Delegate<float(float)> getCaculateSpeed;  // km/h after so many seconds, by the model of speed
  Delegate<bool()> SendGetPlayerIDRequest;
  Delegate<std::vector<RideData>(RideFilter)> GetFilterRiders;
  Delegate<std::vector<RideData>()> GetRankRiders;

  // ---- Where values come from, each frame, when the setting leaves it to the mode
  virtual float GetCustomSpeed(float /*seconds*/) { return 0; }  // km/h
  virtual bool IsAddGatherSpeed() { return false; }              // faster close behind others
  virtual int GetCustomPower() { return 0; }
  using Reading = std::pair<bool, int>;  // whether there's such a device, and what it says
  virtual Reading GetCustomCadence() { return {Now->Devices.HasCadence, Now->Devices.CadenceRpm}; }
  virtual Reading GetCustomHeartRate() { return {Now->Devices.HasHeartRate, Now->Devices.HeartRateBpm}; }
  virtual Reading GetCustomResistanceLevel() { return {Now->Devices.HasLevel, Now->Devices.Level}; }
  /// What the trainer shall do so many seconds ahead: a grade in percent, or a power.
  virtual float GetCustomDampingParameter(bool /*isPause*/, float /*presetTime*/, bool& isSlope) {
    return isSlope = true, 0;
  }

  // ---- What the ride tells
  virtual void OnSceneStatusChange(RideStatus) {}
  virtual void OnDisplayModeSetting(DisplayMode) {}  // once, before all else
  virtual void OnUIReady() {}
  virtual void OnDrawGradeLine(const ErSmoothRoad&, const RideSetting&, float /*gradeScale*/) {}  // once
  /// Whether the record is to be held, not broken, and how long it took: -1 for none.
  virtual void SetHoldPr(bool /*isHold*/) {}
  virtual void SetPrTime(float /*seconds*/) {}
  virtual void KeepPr(RideSnapshot& /*ride*/) const {}
  virtual void UpdateRiders() {}
  virtual void OnRiderUpdate(bool /*isPause*/) {}
  virtual void OnGradeLineUpdateMine(float /*distance*/, float /*elevation*/) {}
  virtual void OnUIUpdate() {}
  virtual void OnPassStart() {}
  virtual void OnSegmentChange(SegmentRecordPtr /*ended*/) {}
  virtual void OnLapEnd(SegmentRecordPtr /*ended*/) {}
  virtual void OnRoadTypeChange(int /*index*/) {}
  virtual void OnTouchDoor(const std::string& /*name*/) {}  // roads of today have none
  virtual void OnClickExitBtn() {}
  virtual void OnRideEnd() {}
  virtual void OnRideSlowStop() {}
  virtual void OnExitScene() {}
  virtual bool IsSaveRecord() { return true; }
  virtual bool IsTempRideInfo() { return true; }  // whether it can be taken up again
  virtual float GetDuration() { return RecordTime(); }
  virtual DateTime GetCloseTime() const { return Setting->EndTime; }  // for everybody; zero when there's none
  // From the riders' room.
  virtual void OnGetAllRiders(const std::vector<RideSyncData>&) {}
  virtual void OnGetRoomInfo(const Value&) {}
  virtual void OnGetAnnounce(const Announce&) {}
  virtual void OnKnockedOut();
  /// Whoever planned the ride decides who stays.
  virtual bool MayRemoveRiders() const { return false; }
  virtual void AskToRemove(const RideData& /*rider*/) {}
  void OnGetPlayerID(int id) { PlayerConnectionID = id, m_IsGetPlayerID = true; }
  void SetServerOffset(int milliseconds) { m_offsetMillisecond = milliseconds; }

  // ---- Helpers
  /// Opens the start button once the room has told the rider's place, or after four requests.
  virtual Step CheckPlayerOrder();
  DateTime ServerUTCNow() const;
  /// It ends with the mode.
  void StartRoutine(Step routine) { StartOn(*this, std::move(routine)); }
  std::string GetNowTimeText() { return GetTimeText(GetDuration()); }
  void SetDefaultFilter(RideFilter filter) { m_currentRideFilter = filter; }
  struct Output {
    std::string value, unit;
  };
  /// What the list of riders shows: of the rider himself without an argument.
  Output GetRiderOutputInfo(const RideData* other = nullptr) const;
  static std::string GetFilterLang(RideFilter filter);
  /// In the rider's language; the record itself keeps the same name everywhere.
  static std::string GetLapTitle(const SegmentRecordPtr& lap);
  /// An empty one for a country without a flag, or where flags aren't shown.
  static Sprite GetCountrySprite(const std::string& country);
  static std::string GetTimeText(float seconds);       // "01:02:03"
  static std::string GetShortTimeText(float seconds);  // the same without hours that are 0

  static void Describe(Description<RideModeBase>& type);
};
using RideModePtr = std::shared_ptr<RideModeBase>;

/// What sets a kind of ride apart for those around its mode.
struct RideKind {
  /// It may still change the setting. Null when this ride can't be ridden: the rider is told.
  std::function<RideModePtr(RideSetting& setting)> Make;
  ActivityType Activity = ActivityType::NULL_;  // as it's recorded
  /// Locked: and power drives the rider.
  enum DeviceRule { AsTheyAre, MayChange, Locked } Devices = AsTheyAre;
  bool HasBoards = false;           // beside the road, and all else that stands there
  bool IsOpenRoad = false;          // groups of others go round the route
  bool IsEndless = false;           // on a loop: the rider stops when he likes
  bool HasFreeGrade = false;        // he may halve it
  bool StartsTogether = false;      // it begins once he's in the others' room
  bool MarksOthers = true;          // on the route's profile
  std::optional<LobbyButton> Next;  // where the rider goes on afterwards; none: he stays in the lobby
  /// The authored setting of one that goes on after the app's end. None: it can't.
  std::function<std::string(const RideSnapshot& ride)> SettingOf;

  /// Null for one that no room has added.
  static const RideKind* Find(ControllerType type);
};
/// Adds a kind. It stands in the file of its mode.
struct RegisteredRide {
  RegisteredRide(ControllerType type, RideKind kind);
};

}  // namespace vorlix
