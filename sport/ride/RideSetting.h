// What one ride is like: its kind, route, sources of values, drafting and panels.
#pragma once
#include "engine/reflect/Description.h"
#include "sport/ride/RideEnums.h"

namespace vorlix {

struct RideSnapshot;
struct TerrainSceneStorage;

/// Which panels the ride shows.
struct UISwitch {
  bool LessonDetail = false, IntensityController = false, UI_Start = false, TextMessage = false;
  bool OutputInfo = false, WorkoutOutputInfo = false, RiderListSlider = false, LapRecord = false;
  bool TopInfo = false, RouteInfo = false, Map = false, CompetitionInfo = false;
  bool CompetitionRiderList = false, GRRiderList = false, GRRrunererList = false, VoiceChatUI = false;
  static void Describe(Description<UISwitch>&);
};

/// Where something stands that tells riders of the way, on a road with so many lanes. As its anchor sees it.
struct RideHintObject {
  int Lane = 0;
  Vec3 Position{0}, Euler{0}, Scale{1};
};

/// Each kind of ride has an authored one. Whoever starts a ride takes a copy and adds route, range and start data.
struct RideSetting {
  ControllerType ControlType = ControllerType::Dev;
  ControllerType DoorType = ControllerType::Dev;
  SportMode Sport = SportMode::Cycling;
  RouteMode Mode = RouteMode::General;
  SpeedMode VorlixSpeed = SpeedMode::NoDevice;  // NoDevice leaves the choice to the devices
  RunningSpeedMode RunningSpeed = RunningSpeedMode::NoDevice;
  RecordType RankType = RecordType::NULL_;  // NULL: no lap and segment records
  vorlix::PlayerInfoType PlayerInfoType = vorlix::PlayerInfoType::Default;
  UISwitch UI;
  bool IsAvatarVisible = false;
  RideFilter DefaultFilter = RideFilter::WKG;
  WindDragType WindDrag = WindDragType::None;
  bool Draft = false;
  int FixedWindDiscount = 100;  // percent
  bool IsGradeAssistSpeed = false;
  bool IsSetGradeLine = false;
  int TargetLoopCount = 0;
  std::string Title;
  bool HasWarmUp = false;
  float BuildingCreateDistance = 0, BuildingDestroyDistance = 0;
  std::string Route;
  std::string RideID;
  uint8_t Offset = 0;
  vorlix::DisplayMode DisplayMode = vorlix::DisplayMode::World;
  std::shared_ptr<TerrainSceneStorage> SceneData;
  int SegmentStartIndex = 0, SegmentEndIndex = 0;
  OutputValueSource OutputSource = OutputValueSource::Fixed;
  float FixedSpeed = 0;
  int FixedPower = 0, FixedCadence = 0, FixedRunCadence = 0, FixedHeartRate = 0, FixedLevel = 0, FixedBloodSugar = 0;
  InputValueSource InputSource = InputValueSource::Fixed;
  bool IsSetBLEData = false;
  int FixedTargetPower = 0;
  float FixedSlope = 0;
  bool IsConnect = false;
  std::string ConnectGamingID;
  Value InitialData, GRData;  // a record of the ride's kind
  DateTime EndTime;
  std::shared_ptr<RideSnapshot> LastRideData;  // of a ride that goes on; null for a fresh one
  static void Describe(Description<RideSetting>&);
};

}  // namespace vorlix
