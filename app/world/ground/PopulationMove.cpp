#include "app/world/ground/PopulationMove.h"

#include "app/world/ground/Terrain.h"
#include "engine/base/Clock.h"
#include "engine/scene/Watched.h"
#include "engine/scene/World.h"
#include "sport/roads/PathFollower.h"

namespace vorlix {

// ---- One move

void M_PopulationMove::Move(Object* target, float speed, bool loop, bool destoryOnFinished, bool isOrienttopath) {
  MoveOb = target;
  Speed = speed, Loop = loop, DestoryOnFinished = destoryOnFinished;
  m_isTurning = isOrienttopath;
  m_way = IsReversedPath ? ReversedWay(Waypoints) : Waypoints;
  m_distances.assign(m_way.size(), 0);
  for (size_t i = 1; i < m_way.size(); ++i) m_distances[i] = m_distances[i - 1] + glm::distance(m_way[i - 1], m_way[i]);
  m_now = 0;
  m_seconds = m_way.size() < 2 ? 0 : Ratio(m_distances.back(), speed);
}

void M_PopulationMove::StayOnGround(Object& object) {
  if (const auto ground = Terrain::Under(object.GetWorldPosition())) object.SetWorldPosition(*ground);
}

void M_PopulationMove::AnimationUpdate(float percent) {
  if (!MoveOb || m_way.size() < 2) return;
  const float metres = percent * m_distances.back();
  const size_t next = size_t(
      std::clamp<ptrdiff_t>(std::upper_bound(m_distances.begin(), m_distances.end(), metres) - m_distances.begin(), 1,
                            ptrdiff_t(m_way.size()) - 1));
  const float part = Ratio(metres - m_distances[next - 1], m_distances[next] - m_distances[next - 1]);
  const Vec3 from = m_way[next - 1], to = m_way[next];  // it comes from and goes on straight at its ends
  const Vec3 before = next > 1 ? m_way[next - 2] : 2.f * from - to,
             after = next + 1 < m_way.size() ? m_way[next + 1] : 2.f * to - from;
  const Vec3 place = WayCurve::GetCatmullRomPosition(part, before, from, to, after);
  const Vec3 way = (place - MoveOb->GetPosition()) * Vec3(1, 0, 1);
  MoveOb->SetPosition(place);
  if (m_isTurning && glm::length(way) > 1e-4f) MoveOb->SetRotation(LookRotation(way));
  if (IsStayOnGround) StayOnGround(*MoveOb);
  if (percent < 1) return;
  if (Loop)
    m_now = 0;
  else
    AnimationEnd();
}

void M_PopulationMove::OnFixedStep() {
  if (m_seconds <= 0 || !MoveOb || !isWatched) return;
  m_now += Clock::FixedStep;
  const float t = std::min(m_now / m_seconds, 1.f);
  AnimationUpdate(t < 0.5f ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t));
}

void M_PopulationMove::AnimationEnd() {
  m_seconds = 0;
  if (CallFinishedTarget) World::Tell(*CallFinishedTarget.Get(), "MoveFinished", {});
  if (DestoryOnFinished) GetObject().Destroy();
}

// ---- One after the other

void C_iTweenMove_Setting::InitWayPoint(C_iTweenMove_SettingClass& setting) const {
  if (!setting.Paths || setting.Paths->points.empty()) return;
  const auto& way = setting.Paths->points[0];
  setting.Waypoints = way.size() < 3 ? std::vector<Vec3>() : std::vector<Vec3>(way.begin() + 1, way.end() - 1);
  const Mat4 own = GetObject().GetWorld(), back = glm::inverse(own);
  for (Vec3& point : setting.Waypoints)
    if (const auto ground = setting.IsStayOnGround ? Terrain::Under(Vec3(own * Vec4(point, 1))) : std::nullopt)
      point = Vec3(back * Vec4(*ground, 1));
}

void C_iTweenMove_Setting::GetWayPoints_in_Editor() {
  for (auto& setting : Settings) InitWayPoint(setting);
}

void C_iTweenMove_Setting::StartMove() {
  if (!m_wait.IsRunning()) BeginMove();
}

void C_iTweenMove_Setting::BeginMove() {
  if (Settings.empty()) return;
  if (!_M_PopulationMove) _M_PopulationMove = GetObject().GetOrAdd<M_PopulationMove>();
  auto& mover = *_M_PopulationMove.Get();
  if (mover.IsMoving()) return;
  auto& setting = Settings[size_t(NowSettingIndex)];
  InitWayPoint(setting);
  mover.CallFinishedTarget = GetObject();
  mover.IsStayOnGround = setting.IsStayOnGround, mover.IsReversedPath = setting.IsReversedPath;
  mover.Waypoints = setting.Waypoints;
  mover.Move(MoveTarget.Get(), setting.MoveSpeed, false, false, setting.IsOrienttopath);
}

void C_iTweenMove_Setting::MoveFinished() {
  NowSettingIndex = (NowSettingIndex + 1) % int(Settings.size());
  m_wait = StartLater(Settings[size_t(NowSettingIndex)].DelayTime);
}

Step C_iTweenMove_Setting::StartLater(float seconds) {
  co_await Seconds(seconds);
  BeginMove();
}

// ---- Descriptions

void WalkPath::Describe(Description<WalkPath>& type) { type.Offers<&WalkPath::points>(); }
void M_PopulationMove::Describe(Description<M_PopulationMove>& type) {
  using T = M_PopulationMove;
  type.Offers<&T::Speed, &T::Loop, &T::DestoryOnFinished, &T::IsStayOnGround, &T::IsReversedPath, &T::Waypoints,
              &T::CallFinishedTarget, &T::StopMove, &T::AnimationUpdate, &T::AnimationEnd, &T::IsMoving>();
}
void C_iTweenMove_SettingClass::Describe(Description<C_iTweenMove_SettingClass>& type) {
  using T = C_iTweenMove_SettingClass;
  type.Offers<&T::Paths, &T::Waypoints, &T::DelayTime, &T::MoveSpeed, &T::IsReversedPath, &T::IsStayOnGround,
              &T::IsOrienttopath>();
}
void C_iTweenMove_Setting::Describe(Description<C_iTweenMove_Setting>& type) {
  using T = C_iTweenMove_Setting;
  type.Offers<&T::Settings, &T::NowSettingIndex, &T::MoveTarget, &T::StartMove, &T::MoveFinished,
              &T::GetWayPoints_in_Editor>();
}
static const Registered<WalkPath, M_PopulationMove, M_iTweenPopulationMove, C_iTweenMove_SettingClass,
                        C_iTweenMove_Setting>
    registered;

}  // namespace vorlix
