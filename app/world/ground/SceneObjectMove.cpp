#include "app/world/ground/SceneObjectMove.h"

#include "engine/base/Clock.h"
#include "engine/scene/Object.h"
#include "engine/scene/Watched.h"

namespace vorlix {

void SceneObjectMove::SetStart(Vec3 from, Vec3 target, Vec3 far) {
  m_follower.Start(from, target, far);
  GetObject().SetPosition(from);
  Face(target - from);
}

void SceneObjectMove::SetTarget(Vec3 point) {
  const Vec3 behind = m_follower.GetPosition();
  m_follower.SetTarget(point);
  Face(m_follower.GetTarget() - behind);
}

void SceneObjectMove::SetRot(Vec3 angles) { GetObject().SetAngles(angles); }
Vec3 SceneObjectMove::GetForward() const { return GetObject().GetForward(); }
Vec3 SceneObjectMove::GetNowPos() const { return GetObject().GetPosition(); }

void SceneObjectMove::OnFixedStep() {
  if (m_speed == 0 || !isWatched) return;
  const float step = m_speed * Clock::FixedStep;
  m_MoveDistance += step;
  const bool isOver = m_follower.Move(step);
  GetObject().SetPosition(m_follower.GetPosition());
  if (isOver) OnOverTarget.Raise();
}

void SceneObjectMove::Face(Vec3 direction) {
  if (glm::length(direction) > 0) GetObject().SetRotation(LookRotation(direction));
}

void SceneObjectMove::Describe(Description<SceneObjectMove>& type) {
  using T = SceneObjectMove;
  type.Offers<&T::Init, &T::SetStart, &T::SetTarget, &T::SetSpeed, &T::AddSpeed, &T::SetRot, &T::ResetDistance,
              &T::GetMoveDistance, &T::GetSpeed, &T::GetStep, &T::GetRightOffset, &T::GetWindBonus, &T::GetForward,
              &T::GetNowPos, &T::GetCatmullRomPosition, &T::IsForward>();
}
static const Registered<SceneObjectMove> registered;

}  // namespace vorlix
