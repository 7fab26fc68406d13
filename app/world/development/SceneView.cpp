/*
 * Small per-object behaviours, which the engine drives by calls at creation, at start and on its
 * steps and frames. Visibility is judged by a sphere around an object's bounds, and what isn't
 * seen is hidden by a scale of zero, so the object stays active and can find out when it's seen
 * again. Sizes and the cyclist's animation are worked out from plain fields that others set. The
 * vehicle keeps its own speed and moves its object along its forward direction, without asking
 * about obstacles. The label places itself late in the frame.
 */
#include "app/world/development/SceneView.h"

#include "app/ui/SceneHelpers.h"
#include "engine/base/Clock.h"
#include "engine/scene/World.h"
#include "engine/stage/Sight.h"
#include "engine/ui/Canvas.h"

namespace vorlix {

// ---- Seen or not

bool M_RendererExtensions::IsVisibleFrom(const Object& renderer, const Camera& camera) {
  // The sphere reaches the corners of the bounds, so an object just outside the picture may still
  // count as seen.
  const auto [low, high] = Sight::BoundsOf(renderer);
  return Sight::IsSeenBy(camera, (low + high) / 2.f, glm::distance(low, high) / 2);
}

void M_RenderOrNotProcess::OnCreated() { InitScale = GetObject().GetScale(); }

void M_RenderOrNotProcess::OnFrame() {
  // A negative radius means not measured yet. It has to happen once, before the first shrinking:
  // at a scale of zero there would be no extent left to measure.
  if (m_radius < 0) {
    const auto [low, high] = Sight::BoundsOf(GetObject());
    // Kept relative to the object's place, so that the sphere goes along when the object moves.
    m_middle = (low + high) / 2.f - GetObject().GetShownPosition(), m_radius = glm::distance(low, high) / 2;
  }
  const bool isSeen = Sight::IsSeen(GetObject().GetShownPosition() + m_middle, m_radius, GetObject().layer);
  GetObject().SetScale(isSeen ? InitScale : Vec3(0));
}

void M_SceneObjectVisible::OnCreated() {
  M_RenderOrNotProcess::OnCreated();
  // The width counts for all three axes: a scale of (2, 3, 4) comes back as (2, 2, 2).
  InitScale = Vec3(InitScale.x);
}

// ---- Sizes

void C_ScaleToolProcess::OnCreated() {
  // With 0 the object keeps the scale that it was made with.
  if (RealHight > 0) SetScale(RealHight);
}
void C_ScaleToolProcess::SetScale(float iRealScale) {
  RealHight = iRealScale;
  // A height of 3.54 m gives 3.54 / 1.77, a scale of 2.
  GetObject().SetScale(Vec3(M_scaleTool::GetGameScale(iRealScale)));
}

// ---- What moves

void C_BikeAnimatorControl::OnCreated() {
  if (!BikeAni) BikeAni = Get<Animator>();
}

void C_BikeAnimatorControl::PlayAni() {
  constexpr float Minute = 60, Turn = 0.02068f;
  if (!BikeAni) return;
  // Comes before the pause is looked at, so a standing bicycle reports its stop even while paused.
  if (BikeSpeed == 0) BikeAni->SetFloat("stop", 1);
  if (isPause) return;
  // A BikeSpeed of 20 gives 20 / 60 / 0.02068 * 3, about 48.4.
  BikeAni->SetFloat("speed", BikeSpeed / Minute / Turn * 3);
  BikeAni->SetFloat("slope", CurrentSlope);
}

void M_BycycleVehicle::OnStarted() {
  spawnPosition = GetObject().GetPosition(), spawnRotation = GetObject().GetRotation();
  SetBoost(MaxBoost);
}

void M_BycycleVehicle::Respawn() {
  m_speed = 0, boosting = false;
  SetBoost(MaxBoost);
  GetObject().SetPosition(spawnPosition), GetObject().SetRotation(spawnRotation);
}

void M_BycycleVehicle::OnFixedStep() {
  constexpr float Least = 0.1f, Gravity = 9.81f, Rolling = 0.004f;
  float force = 0;
  // A second of boosting costs one second of m_boost, and the push ends once no more than 0.1 is
  // left.
  if (boosting && allowBoost && m_boost > Least) {
    force = BoostForce;
    SetBoost(m_boost - Clock::FixedStep);
  }
  // At 36 km/h and a Downforce of 1 this is 85 * 9.81 + 36, about 870 newtons.
  const float pressed =
      mass * Gravity + std::abs(GetSpeed()) * std::clamp(Downforce, 0.f, 5.f);  // the harder, the slower
  m_speed += force / mass * Clock::FixedStep;
  // Drag takes a share of the speed, rolling a fixed amount. MoveTowards ends at 0, so rolling
  // can't push a slow vehicle backwards.
  m_speed = MoveTowards(m_speed * (1 - drag * Clock::FixedStep), 0, pressed * Rolling / mass * Clock::FixedStep);
  GetObject().SetPosition(GetObject().GetPosition() +
                          GetObject().GetRotation() * Forward * (m_speed * Clock::FixedStep));
}

void UI_Follow::Init() {
  if (auto* canvas = GetObject().GetBelow<Canvas>(true)) canvas->SetInWorld(true);
  _playerCamera = World::Find("PlayCamera");
}

void UI_Follow::OnLateFrame() {
  // Looked for again on later frames until the rider's model is there.
  if (!Target) Target = World::Find("Player/PlayerModel");
  if (!Target) return;
  const Vec3 place = Target->GetShownPosition();
  const Quat turn = Target->GetShownRotation();
  GetObject().SetWorldPosition(place + turn * Vec3(TargetPosX, TargetPosY, 0));
  const auto* main = Camera::GetMain();
  const Object* eye = _playerCamera ? _playerCamera.Get() : main ? &main->GetObject() : nullptr;
  // Without its height the direction is level, which keeps the label upright. Straight above or
  // below the target nothing remains of it, and the label keeps its last rotation.
  const Vec3 way = eye ? (place - eye->GetShownPosition()) * Vec3(1, 0, 1) : Vec3(0);
  if (way != Vec3(0)) GetObject().SetWorldRotation(LookRotation(way));
}

void ActiveDeactiveObject::UpdateRegister(bool isTrue) {
  if (!target) return;
  // Has to come before the object is switched off, while its figures are still active.
  if (!isTrue) ResumeAnimator::RestoreAnimator(*target);
  target->SetActive(isTrue);
}

// ---- For templates

void M_SceneObjectVisible::Describe(Description<M_SceneObjectVisible>& type) { type.Base<M_RenderOrNotProcess>(); }
void C_ScaleToolProcess::Describe(Description<C_ScaleToolProcess>& type) {
  type.Offers<&C_ScaleToolProcess::RealHight, &C_ScaleToolProcess::SetScale>();
}
void C_BikeAnimatorControl::Describe(Description<C_BikeAnimatorControl>& type) {
  using T = C_BikeAnimatorControl;
  type.Offers<&T::BikeAni, &T::BikeSpeed, &T::CurrentSlope, &T::isPause, &T::Power, &T::RotDegree, &T::PlayAni>();
}
void M_BycycleVehicle::Describe(Description<M_BycycleVehicle>& type) {
  using T = M_BycycleVehicle;
  type.Offers<&T::BoostForce, &T::MaxBoost, &T::Downforce, &T::mass, &T::drag, &T::boosting, &T::allowBoost,
              &T::DiffGearing, &T::BrakeForce, &T::IsPlayer, &T::GetSteerAngle, &T::SetSteerAngle, &T::GetSteerSpeed,
              &T::SetSteerSpeed, &T::GetDriftIntensity, &T::SetDriftIntensity, &T::GetSpeed, &T::GetBoost, &T::SetBoost,
              &T::SetBoosting, &T::Respawn>();
}
void UI_Follow::Describe(Description<UI_Follow>& type) {
  type.Offers<&UI_Follow::Target, &UI_Follow::TargetPosX, &UI_Follow::TargetPosY, &UI_Follow::Init>();
}
void ActiveDeactiveObject::Describe(Description<ActiveDeactiveObject>& type) {
  type.Offers<&ActiveDeactiveObject::target, &ActiveDeactiveObject::UpdateRegister, &ActiveDeactiveObject::Switch>();
}
static const Registered<M_RenderOrNotProcess, M_SceneObjectVisible, C_ScaleToolProcess, C_BikeAnimatorControl,
                        M_BycycleVehicle, UI_Follow, ActiveDeactiveObject>
    registered;

}  // namespace vorlix
