// Takes things along a way once somebody says so: a ferry from pier to pier, a tractor to its barn.
#pragma once
#include "engine/scene/Object.h"

namespace vorlix {

/// A way drawn beside the things that follow it: `points[0]` is the first one. Its first and last point only say where
/// it comes from and leads to. Places are relative to the object that has it.
class WalkPath : public Component {
 public:
  std::vector<std::vector<Vec3>> points;
  static void Describe(Description<WalkPath>& type);
};

/// Moves an object along way points, relative to its parent. It sets off gently and comes to rest gently.
class M_PopulationMove : public Component {
 public:
  float Speed = 0;  // m/s on average
  bool Loop = false, DestoryOnFinished = false, IsStayOnGround = false, IsReversedPath = false;
  Ref<Object> CallFinishedTarget;  // hears "MoveFinished"
  std::vector<Vec3> Waypoints;

  void Move(Object* target, float speed, bool loop, bool destoryOnFinished, bool isOrienttopath);
  void StopMove() { m_seconds = 0; }
  /// At a share of its way. At its end the move is over.
  void AnimationUpdate(float percent);
  void AnimationEnd();
  static std::vector<Vec3> ReversedWay(const std::vector<Vec3>& points) { return {points.rbegin(), points.rend()}; }
  /// Puts an object onto the road or the ground below it, or above.
  static void StayOnGround(Object& object);
  bool IsMoving() const { return m_seconds > 0; }

  void OnFixedStep() override;
  static void Describe(Description<M_PopulationMove>& type);

 private:
  Ref<Object> MoveOb;
  std::vector<Vec3> m_way;
  std::vector<float> m_distances;  // from its start
  float m_seconds = 0, m_now = 0;  // that it takes, and that have passed
  bool m_isTurning = true;
};
/// The same under its other name.
class M_iTweenPopulationMove : public M_PopulationMove {
 public:
  static void Describe(Description<M_iTweenPopulationMove>& type) { type.Base<M_PopulationMove>(); }
};

struct C_iTweenMove_SettingClass {
  Ref<WalkPath> Paths;          // gives the way points, or
  std::vector<Vec3> Waypoints;  // they stand here
  float DelayTime = 0, MoveSpeed = 0;
  bool IsReversedPath = false, IsStayOnGround = false, IsOrienttopath = true;
  static void Describe(Description<C_iTweenMove_SettingClass>& type);
};

/// Leads an object through one move after the other and begins anew after the last. The first one waits for
/// "StartMove", as from an event of the road.
class C_iTweenMove_Setting : public Component {
 public:
  std::vector<C_iTweenMove_SettingClass> Settings;
  int NowSettingIndex = 0;
  Ref<Object> MoveTarget;

  void InitWayPoint(C_iTweenMove_SettingClass& setting) const;
  /// Of all settings, for whoever draws their ways.
  void GetWayPoints_in_Editor();
  /// While it's under way another start changes nothing.
  void StartMove();
  void MoveFinished();
  static void Describe(Description<C_iTweenMove_Setting>& type);

 private:
  void BeginMove();
  Step StartLater(float seconds);
  Ref<M_PopulationMove> _M_PopulationMove;
  Step m_wait;  // for the next move; it ends when its time comes while the object is hidden
};

}  // namespace vorlix
