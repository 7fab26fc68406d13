// Somebody who goes for a walk beside the road.
#pragma once
#include "app/world/ground/SceneObjectMove.h"

namespace vorlix {

/// Goes to the end of his way, turns, and comes back, for as long as he's there. All places are relative to his parent.
class C_WalkPeopleControl : public Component {
 public:
  float moveSpeed = 50;  // km/h
  bool IsReversedPath = false, IsStayOnGround = false;
  bool IsAutoMove = true;  // else he waits for `CanMoveByEven`
  std::vector<Vec3> Waypoints;
  Vec3 finishPos{0};  // in the world, as it's drawn

  void StartMove();
  /// The message of the road's events.
  void CanMoveByEven();
  void AddM_CheckCameraProcess();
  void Move(float speed);
  /// At the end of the way; it changes nothing before the first point is reached.
  void StopMove();
  void ReverseMove();
  /// Of the way as it's being walked; behind its end the last point.
  Vec3 GetPosAfterOffset(int i) const;
  // The way that he walks next, from its first point or from its last.
  void SetWayPointBeforeMove() { RunTimeWaypoints = Waypoints; }
  void StayPos_0() { SetWayPointBeforeMove(); }
  void ReverseWay() { RunTimeWaypoints.assign(Waypoints.rbegin(), Waypoints.rend()); }
  void RoadPointsStayOnGround();
  /// Faces `finishPos`.
  void SetLookPosition();
  /// How fast his legs go, as a share of what his speed asks for.
  void InitializeAnimation(bool isOverride, float walk, float run);

  void OnStarted() override;
  static void Describe(Description<C_WalkPeopleControl>& type);

 private:
  void OnOverTarget();

  std::vector<Vec3> RunTimeWaypoints;
  Ref<SceneObjectMove> _SceneObjectMove;
  int m_currentIndex = 0;  // points reached since he turned
  bool _overrideDefaultAnimationMultiplier = false;
  float _customWalkAnimationMultiplier = 1, _customRunAnimationMultiplier = 1;
};

}  // namespace vorlix
