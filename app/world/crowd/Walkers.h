// Somebody who goes for a walk beside the road.
#pragma once
#include "app/world/scenery/SceneObjectMove.h"

namespace vorlix {

/// Goes to the end of his way, turns, and comes back, for as long as he's there. All places are relative to his parent.
class C_WalkPeopleControl : public Component {
 public:
  float moveSpeed = 50;  // km/h
  bool IsReversedPath = false;
  std::vector<Vec3> Waypoints;

  void StartMove();
  void AddM_CheckCameraProcess();
  void Move(float speed);
  /// At the end of the way; it changes nothing before the first point is reached.
  void StopMove();
  void ReverseMove();
  /// Of the way as it's being walked; behind its end the last point.
  Vec3 GetPosAfterOffset(int i) const;

  void OnStarted() override { StartMove(); }
  static void Describe(Description<C_WalkPeopleControl>& type);

 private:
  void OnOverTarget();

  std::vector<Vec3> RunTimeWaypoints;
  Ref<SceneObjectMove> _SceneObjectMove;
  int m_currentIndex = 0;  // points reached since he turned
};

}  // namespace vorlix
