// Values that a ride shares with whoever needs them, and the kinds that road points can be of.
#pragma once
#include <string>
#include <vector>

#include "engine/base/Ref.h"
#include "engine/journey/NewApp.h"

namespace vorlix {

enum class ActivityType;
class Object;
template <class T>
class Description;

struct GameData {
  static inline float SpeedKM = 0;                    // km/h; the avatar's legs follow it
  static inline float SlopePreset = 0;                // set by the device layer
  static inline double CenterLat = 0, CenterLng = 0;  // the map tile that routes are built on
  static inline int ZoomLevel = 0;
  static inline float TitleSize = 0;
  static inline bool isFreezingPower = false;
  static inline std::string WantStartID, PathTitle;
  static inline std::vector<std::string> SectionRoads;
  static ActivityType NowActivityType();  // of the ride that's prepared or ridden; `NULL_` without one

  static void Reset() {
    SpeedKM = SlopePreset = TitleSize = 0;
    CenterLat = CenterLng = 0;
    ZoomLevel = 0;
    isFreezingPower = false;
    WantStartID = PathTitle = "";
    SectionRoads.clear();
  }
  static void Describe(Description<GameData>& type);
};
inline const ResetByNewApp resetGameData(&GameData::Reset);

/// The averages of a ride.
struct AvgData {
  float power_Avg = 0, power_front_half = 0, power_behind_half = 0, power_Max = 0;
  std::vector<float> power_NP;  // samples of normalised power
  float power_NP_last = 0, power_NP_last_time = 0;
  int cadence_Avg = 0, cadence_Max = 0;
  float speed_Avg = 0, speed_Max = 0;
  float heartrate_front_half = 0, heartrate_behind_half = 0;
  int heartrate_Avg = 0, heartrate_Max = 0;
};

namespace EnumClass {
enum class RoadPointType {
  Default,
  MainRoad,
  MainRoadEnd,
  GameStartPoint,
  GameEndPoint,
  OtherRoad,
  TurnPointT,
  TurnPoint10
};
enum class RoadPointSaveType { DT, MR, MD, GS, GE, OR, TPT, TP10 };  // the same as they are stored
enum class GameState { Game_Ready, Playing, GameOver };
enum class RiderStateEven { Even1, Even2 };
enum class TrainRiderState { State1, State2, State3 };
enum class RoadPointEditType {
  不做事,
  清除一點,
  清除道路,
  設定一點為賽道,
  設定道路為賽道,
  反向設定道路為賽道,
  設定一點為非賽道,
  設定道路為非賽道,
  設定一點為路口,
  清除路口,
  設定一點為賽道終點,
  設定非賽道路點為連接道路
};
}  // namespace EnumClass

// ---- Records for route tools

struct EditorPointClass {
  std::string _TileName;
  int _PathIndex = 0;
};
struct GameRoadType {
  int Start = 0, End = 0;
  std::string Type;
};
/// Fences along a road.
struct GameFrenchType {
  int Start = 0, End = 0;
  std::string State;
  int Kind = 0;
  float DistanceCenter = 0, RandomStart = 0, RandomEnd = 0, Spacing = 0, OffsetY = 0;
  int layer = 0;
};
struct FrenchGroup {
  std::vector<Ref<Object>> Group;
};

}  // namespace vorlix
