// Rides along a route at an even speed, for those who make its film: with the land around him, from any point of the
// road, and with a note of when he passed each point.
//
//   auto& rider = MoveRoderProcess::Begin("route_harbour");
//   rider.Speed = 25;
//   rider.SetPlayerPos(402);
#pragma once
#include "app/ride/RiderMove.h"
#include "sport/roads/ErSmoothRoad.h"
#include "tools/authoring/route/CameraKeys.h"

namespace vorlix {

class C_GradeLineManager;

class MoveRoderProcess : public Component {
 public:
  /// Opens a scene with the route around an object "Player" that he's on, and a camera behind him.
  /// `prepare` may set its fields before the road is read.
  static MoveRoderProcess& Begin(const std::string& routeId,
                                 const std::function<void(MoveRoderProcess&)>& prepare = {});
  static void End();

  struct RoadText {
    std::string Name, Text;  // "DUZ_route_harbour", as `ErRoadInfo::Parse` reads it
  };
  RoadText _DuZData;
  DisplayMode displayMode = DisplayMode::Video;  // whose line on the road he takes
  float Speed = 0;                               // km/h
  int m_currentIndex = 0;                        // of the road point that he passed last
  bool IsLoop = false;
  bool IsLoopStop = true;     // after one lap
  int OverPointThenStop = 0;  // so many points later
  bool IsStopInNext = false;
  float NowDistance = 0;  // along the route, at that point
  bool IsShowMale = false;
  bool IsVideoMode = false;          // without a camera that follows him
  std::vector<float> OverTimeDatas;  // seconds from point to point; the first counts from the program's start
  float OverTime = 0;                // when he passed the last one
  Quat _Qs{1, 0, 0, 0};
  ErSmoothRoad _ErSmoothRoad;
  Ref<RiderMove> _RiderMove;
  Ref<BikeSmoothFollow> m_camera;
  Ref<C_GradeLineManager> m_C_GradeLineManager;

  /// He stands there then, or rides on from there. The index may be in a later lap of a loop.
  void SetPlayerPos(int index);
  void SetVideoRoadCenter(Object*) {}
  std::string GetRouteID() const;
  int GetNowCurrentIndex() const { return m_currentIndex; }
  Vec3 GetNowPosition() const { return PointAt(m_currentIndex); }
  /// When he passed each point, into a file of the route.
  void SaveDuzToVideo(const std::string& duzName) const;
  Vec3 NextTarget(int index) const;
  void OnOverPoint();
  void SetCamera_Input();
  void SetPlayer() {}
  void SetSpeed() {}
  bool IsReady() const;

  void OnStarted() override;
  void OnFixedStep() override;
  void OnDisabled() override;
  static void Describe(Description<MoveRoderProcess>& type);

 private:
  void Init();
  Vec3 PointAt(int index) const;
  void Place(int index);
  void Stop();
  float GetSlope(int point) const { return _ErSmoothRoad.GetSlop(point) * 100; }

  CameraKeys m_keys;
};

}  // namespace vorlix
