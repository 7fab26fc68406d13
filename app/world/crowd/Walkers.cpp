#include "app/world/crowd/Walkers.h"

#include "app/world/crowd/PersonFigure.h"
#include "engine/stage/Animator.h"

namespace vorlix {

Vec3 C_WalkPeopleControl::GetPosAfterOffset(int i) const {
  return RunTimeWaypoints[std::min(size_t(std::max(i, 0)), RunTimeWaypoints.size() - 1)];
}

void C_WalkPeopleControl::StartMove() {
  RunTimeWaypoints = Waypoints;
  if (moveSpeed == 0) moveSpeed = 50;
  Move(moveSpeed);
}

void C_WalkPeopleControl::AddM_CheckCameraProcess() { M_CheckCameraProcess::AddTo(GetObject()); }

void C_WalkPeopleControl::Move(float speed) {
  if (_SceneObjectMove) _SceneObjectMove->Destroy();
  m_currentIndex = 0;
  if (RunTimeWaypoints.size() < 2) return;
  auto& mover = GetObject().Add<SceneObjectMove>();
  _SceneObjectMove = mover;
  mover.SetSpeed(speed / 3.6f);
  mover.SetStart(GetPosAfterOffset(0), GetPosAfterOffset(1), GetPosAfterOffset(2));
  mover.OnOverTarget.Add({this, &C_WalkPeopleControl::OnOverTarget});
  if (auto* animator = Get<Animator>()) animator->SetFloat("speed", speed), animator->Play("Walk");
}

void C_WalkPeopleControl::OnOverTarget() {
  const int reached = m_currentIndex++;
  if (m_currentIndex > int(RunTimeWaypoints.size()))
    StopMove();
  else
    _SceneObjectMove->SetTarget(GetPosAfterOffset(reached + 3));
}

void C_WalkPeopleControl::StopMove() {
  if (m_currentIndex == 0) return;
  if (_SceneObjectMove) _SceneObjectMove->SetSpeed(0);
  if (!IsReversedPath) return ReverseMove();
  IsReversedPath = false;
  RunTimeWaypoints = Waypoints;
  Move(moveSpeed);
}

void C_WalkPeopleControl::ReverseMove() {
  IsReversedPath = true;
  RunTimeWaypoints.assign(Waypoints.rbegin(), Waypoints.rend());
  Move(moveSpeed);
}

void C_WalkPeopleControl::Describe(Description<C_WalkPeopleControl>& type) {
  using T = C_WalkPeopleControl;
  type.Offers<&T::moveSpeed, &T::IsReversedPath, &T::Waypoints, &T::StartMove, &T::StopMove, &T::ReverseMove,
              &T::AddM_CheckCameraProcess>();
}
static const Registered<C_WalkPeopleControl> registered;

}  // namespace vorlix
