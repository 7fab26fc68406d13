#include "app/world/crowd/Walkers.h"

#include "app/world/crowd/Audience.h"
#include "app/world/crowd/PersonFigure.h"
#include "app/world/ground/Terrain.h"
#include "engine/stage/Animator.h"

namespace vorlix {

Vec3 C_WalkPeopleControl::GetPosAfterOffset(int i) const {
  return RunTimeWaypoints[std::min(size_t(std::max(i, 0)), RunTimeWaypoints.size() - 1)];
}

void C_WalkPeopleControl::OnStarted() {
  if (IsStayOnGround) RoadPointsStayOnGround();
  if (IsAutoMove) StartMove();
}

void C_WalkPeopleControl::CanMoveByEven() {
  if (!_SceneObjectMove) StartMove();
}

void C_WalkPeopleControl::StartMove() {
  if (auto* watcher = Get<C_Audience_PeopleController>()) watcher->SetEnabled(false);
  SetWayPointBeforeMove();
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
  constexpr float Running = 8;  // km/h
  const float own = speed < Running ? _customWalkAnimationMultiplier : _customRunAnimationMultiplier;
  if (auto* animator = Get<Animator>()) {
    animator->SetFloat("speed", speed * (_overrideDefaultAnimationMultiplier ? own : 1));
    animator->Play("Walk");
  }
}

void C_WalkPeopleControl::RoadPointsStayOnGround() {
  const Vec3 parent = GetObject().GetParent() ? GetObject().GetParent()->GetWorldPosition() : Vec3(0);
  for (Vec3& point : Waypoints)
    if (const auto ground = Terrain::Under(parent + point)) point = *ground - parent;
}

void C_WalkPeopleControl::SetLookPosition() {
  const Vec3 way = (finishPos - GetObject().GetWorldPosition()) * Vec3(1, 0, 1);
  if (way != Vec3(0)) GetObject().SetWorldRotation(LookRotation(way));
}

void C_WalkPeopleControl::InitializeAnimation(bool isOverride, float walk, float run) {
  _overrideDefaultAnimationMultiplier = isOverride;
  _customWalkAnimationMultiplier = walk, _customRunAnimationMultiplier = run;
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
  SetWayPointBeforeMove();
  Move(moveSpeed);
}

void C_WalkPeopleControl::ReverseMove() {
  IsReversedPath = true;
  ReverseWay();
  Move(moveSpeed);
}

void C_WalkPeopleControl::Describe(Description<C_WalkPeopleControl>& type) {
  using T = C_WalkPeopleControl;
  type.Offers<&T::moveSpeed, &T::IsReversedPath, &T::IsStayOnGround, &T::IsAutoMove, &T::Waypoints, &T::finishPos,
              &T::StartMove, &T::CanMoveByEven, &T::StopMove, &T::ReverseMove, &T::SetWayPointBeforeMove, &T::StayPos_0,
              &T::ReverseWay, &T::RoadPointsStayOnGround, &T::SetLookPosition, &T::InitializeAnimation,
              &T::AddM_CheckCameraProcess>();
}
static const Registered<C_WalkPeopleControl> registered;

}  // namespace vorlix
