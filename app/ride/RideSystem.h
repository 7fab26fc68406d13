// One ride, from the warm-up to the saved recording. It stands in the ride's scene and ends with it.
//
// Each frame it fills its `RideFrame`: first what the rider gives, then what the road asks, then where he is. Everyone
// else reads that frame. What kind of ride it is, its `RideModeBase` knows.
#pragma once
#include "app/core/VorlixSystem.h"
#include "app/ride/FpsCounter.h"
#include "app/ride/RideCompany.h"
#include "app/ride/RideGates.h"
#include "app/ride/RideModeBase.h"
#include "app/ride/RiderMove.h"
#include "app/world/cameras/BikeSmoothFollow.h"
#include "engine/platform/Window.h"
#include "sport/ride/SimulatedRider.h"
#include "sport/roads/RouteProgress.h"
#include "sport/roads/StartGrid.h"

namespace vorlix {

class BleManager;
class RideFilm;
class RideRecorder;
class RideUI_PlayerInfo;
class UI_Loading_WarmUp;

class RideSystem : public Component {
 public:
  /// Null without a ride.
  static RideSystem* GetCurrent() { return s_current.Get(); }
  /// What the next ride will be like: its scene takes it over.
  static void Prepare(std::shared_ptr<RideSetting> setting) { s_prepared = std::move(setting); }
  /// Of the ride that's prepared, else of the one that's ridden; null without either.
  static std::shared_ptr<RideSetting> GetCurrentSetting() {
    return s_prepared || !s_current ? s_prepared : s_current->m_rideSetting;
  }
  static std::optional<SportMode> GetCurrentSport();

  // ---- For all who belong to the ride
  const RideFrame& GetFrame() const { return *m_now; }
  const RideSetting& GetSetting() const { return *m_rideSetting; }
  const RideKind& GetKind() const { return *RideKind::Find(m_rideSetting->ControlType); }
  /// Such a ride has no finish.
  bool IsLoopRide() const { return GetKind().IsEndless && IsLoop(); }
  RideModeBase* GetMode() const { return m_rideController.get(); }
  RideMainUI* GetMainUI() const { return m_MainUI.Get(); }
  RiderMove* GetRider() const { return m_rider.Get(); }
  RideUI_PlayerInfo* GetPlayerUI() const;  // the tag over the rider's head
  bool GetIsCreatePlayer() const { return bool(m_rider); }
  BikeSmoothFollow* GetCamera() const { return m_camera.Get(); }
  const ErSmoothRoad& GetRoad() const { return GetRoad(m_rideSetting->Sport); }
  const ErSmoothRoad& GetRoad(SportMode sport) const {
    return sport == SportMode::Running ? m_RunningRoad : m_SmoothRoad;
  }
  const FpsCounter& GetFpsCounter() const { return m_FpsCpunter; }
  /// Percent, as the ride scales it.
  float GetSlope(int pathIndex) const { return GetRoad().GetSlop(pathIndex) * 100 * m_gradeScale; }
  float GetGradeScale() const { return m_gradeScale; }
  float GetMemberWeight() const { return m_member_weight; }  // kg
  float GetMemberHeight() const { return m_member_height; }  // cm
  /// The road point that scenery is prepared for.
  int GetPathIndex() const;
  StartPlace GetStartOrderIndex(int order) const;
  /// For this rider or another one; null when the app has no such tag.
  RideUI_PlayerInfo* MakeTag(Object& model, const std::string& name, const std::string& country, int gender,
                             ControllerType type) const;

  // ---- Where the rider is, and what he rides
  float GetDistance() const { return m_now->DistanceMetres; }            // from the start line
  float GetRemainingDistance() const { return m_now->RemainingMetres; }  // to the finish, or to the end of the lap
  float GetCurrentELE() const { return m_now->ElevationMetres; }
  float GetELGain() const { return m_now->ClimbMetres; }
  bool GetIsPassStart() const { return m_now->IsPastStart; }
  int GetStartPathIndex() const { return m_now->StartPathIndex; }
  int GetLoopCount() const { return m_now->Laps; }
  int GetTargetLoopCount() const { return m_rideSetting->TargetLoopCount; }
  bool IsLoop() const { return m_rideSetting->Mode == RouteMode::Loop; }
  bool IsHadSegment() const { return m_now->HasSegments; }
  bool IsFinish() const { return m_now->Status == RideStatus::Over; }
  RouteMode GetRouteMode() const { return m_rideSetting->Mode; }
  std::string GetRideID() const { return m_rideSetting->RideID; }
  std::string GetRouteID() const { return m_rideSetting->Route; }
  SegmentRecordPtr GetCurrentSegmentRecord() const { return m_now->Segment; }  // null when none is running
  SegmentRecordPtr GetCurrentLapRecord() const { return m_now->Lap; }

  // ---- What the mode asks for
  void CreateRider(int order);
  void StartRide();
  void StartInputBLE() { m_isStartInputBLE = true; }
  float GetCaculateSpeed(float seconds);
  void CheckUsedProjector(int camera);
  // RideEnding.cpp
  void SetPause();
  void SetContinue();
  void SetSlowStop();
  void SetInstanceStop();
  void CancelStop() { m_slowing.Stop(), m_isStopping = false; }
  void LeaveScene(bool isKeepTemp);
  void Restart();

  void OnCreated() override;
  void OnStarted() override;
  void OnDestroyed() override;
  void OnFrame() override;
  void OnAppPaused(bool isPaused) override;
  static void Describe(Description<RideSystem>& type);

 private:
  // ---- The start: RideBeginning.cpp
  Step Run();
  Step Begin();
  void GiveUp();
  void PrepareWorld();
  void LoadRoad();
  void BindMode();
  void LockDevices(const RideKind& kind);
  void FindPlace();
  void StartScenery();
  Step WaitForGround();
  void PreparePanels();
  Step WarmUp();
  void OnWarmupClosed(UI_Loading_WarmUp* page);
  void TurnBack();
  void ShowRoute();

  // ---- Each frame
  void ReadHeart();
  void ReadOutputs(float seconds);
  void ReadInputs();
  float GetAddGatherBoostSpeed();
  void UpdateRider();
  void SendTrainerCommand();
  void SetStatus(RideStatus status);
  // RideDisplay.cpp
  void UpdateOverlay();
  void UpdateMap();
  void UpdateFigures(RideUI_Map& map);
  void UpdateTag();
  void OnKey(const InputEvent& key);

  // ---- The way: RideProgress.cpp
  void ReadPlace();
  void OnRiderOverTarget();
  void OnRiderUpdate();
  StartPlace TakePlace(int order);
  void FollowRider(Object& model);
  void AttachLight(Object& parent, Object* target);
  void OnPassed(RouteProgress::Passed passed);
  void BeginSegment();
  void BeginLap();
  SegmentRecordPtr MakeRecord(int segment, std::string name) const;
  void PlaceNextGate();
  bool IsAtFinish() const;
  void CheckFinish();

  // ---- The end: RideEnding.cpp
  Step SlowDown();
  void Leave();
  void OnInvalidResponse();

  static inline Ref<RideSystem> s_current;
  static inline std::shared_ptr<RideSetting> s_prepared;
  Ref<BleManager> m_devices;
  std::shared_ptr<RideSetting> m_rideSetting;
  std::shared_ptr<RideFrame> m_now = std::make_shared<RideFrame>();
  RideModePtr m_rideController;
  Ref<RideRecorder> m_recorder;
  Ref<RideFilm> m_film;                    // none in the world
  std::unique_ptr<RideCompany> m_company;  // null for who rides alone
  Ref<Object> m_main;
  Ref<RideMainUI> m_MainUI;
  Ref<RiderMove> m_rider;
  Ref<RideUI_PlayerInfo> m_riderUI;
  Ref<BikeSmoothFollow> m_camera;
  FpsCounter m_FpsCpunter;

  std::string m_roadText;
  ErSmoothRoad m_SmoothRoad, m_RunningRoad;
  std::optional<RouteProgress> m_progress;
  int m_FinishTotalIdx = 0;
  float m_lastElevation = 0;
  RideGates m_gates;

  float m_gradeScale = 1;
  float m_member_weight = 0, m_member_height = 0;  // kg, cm
  std::optional<SpeedMode> m_ownSpeedMode;         // the rider's, when this kind of ride has one of its own
  SimulatedRider m_simulated;
  float m_turns = 0;  // of the pedals, or steps, as others see them
  bool m_IsWarmupClose = false, m_isStartInputBLE = false, m_isStopping = false;
  bool m_hasHelpFailed = false;  // the script's, for who stays behind his group: it isn't asked again in this ride
  Step m_slowing;

  Vec3 m_currentMapForward{0};
  std::pair<int, int> m_shownFigures{-1, -1};  // frame rate, road point
};

/// Where riders go on their way. Behind the end of a road that isn't a loop it goes on straight: who has finished rolls
/// out there.
Vec3 PointOf(const ErSmoothRoad& road, int i);

/// A place as a navigator writes it: 23°30'00"N, 121°30'00"E.
std::string LatLngToGPS(double latitude, double longitude);

}  // namespace vorlix
