#include "app/world/ground/OriginShifterManager.h"

#include "engine/base/Log.h"
#include "engine/scene/World.h"
#include "engine/stage/Particles.h"
#include "sport/roads/SceneMesh.h"

namespace vorlix {

OriginShifterManager* OriginShifterManager::instance() {
  if (!_instance) _instance = World::FindFirst<OriginShifterManager>();
  return _instance.Get();
}

Vec3 OriginShifterManager::RiderPosition() {
  return m_mainRider ? m_mainRider->GetObject().GetWorldPosition() : Vec3(0);
}

Object* OriginShifterManager::FindRider(Vec3 place, float within) {
  Object* nearest = nullptr;
  const auto look = [&](const Ref<ShiftedRider>& rider) {
    if (!rider || !rider->IsActiveInHierarchy()) return;
    const float away = glm::distance(rider->GetObject().GetWorldPosition(), place);
    if (away < within) within = away, nearest = &rider->GetObject();
  };
  look(m_mainRider);
  if (auto* manager = instance())
    for (auto& rider : manager->m_EachRiders) look(rider);
  return nearest;
}

void OriginShifterManager::ShiftPlayerOrigin() {
  if (!m_mainRider) return;
  const Vec3 drawn = m_mainRider->GetObject().GetWorldPosition();
  if (glm::dot(drawn, drawn) <= CHECK_DISTANCE * CHECK_DISTANCE) return;
  Log::Info("執行偏移");
  const Vec3 old = m_worldOffset;
  m_worldOffset = Snapped(m_mainRider->GetNowPos());  // or hairlines open between tiles
  m_before.Raise(old);
  m_mainRider->Reposition(m_worldOffset);
  m_after.Raise(m_worldOffset);
  for (auto& rider : std::vector(m_EachRiders))
    if (rider) rider->Reposition(m_worldOffset);
  Log::Info("偏移完成");
}

void OriginShifterManager::RemoveListener_OnGetNewWorldOffset_EachRider(ShiftedRider* rider) {
  std::erase_if(m_EachRiders, [&](auto& known) { return !known || known.Get() == rider; });
}

void OriginShifterBase::OnStarted() {
  auto* manager = OriginShifterManager::instance();
  if (!manager) return;
  manager->AddListener_BeforeShiftOrigin_OnlyMainRider({this, &OriginShifterBase::BeforeShiftOrigin_OnlyMainRider});
  manager->AddListener_AfterShiftOrigin_OnlyMainRider({this, &OriginShifterBase::AfterShiftOrigin_OnlyMainRider});
}

void OriginShifterBase::OnDestroyed() {
  auto* manager = OriginShifterManager::instance();
  if (!manager) return;
  manager->RemoveListener_BeforeShiftOrigin_OnlyMainRider({this, &OriginShifterBase::BeforeShiftOrigin_OnlyMainRider});
  manager->RemoveListener_AfterShiftOrigin_OnlyMainRider({this, &OriginShifterBase::AfterShiftOrigin_OnlyMainRider});
}

void OriginShifter::OnStarted() {
  OriginShifterBase::OnStarted();
  originalPostion = GetObject().GetWorldPosition();
  AfterShiftOrigin_OnlyMainRider(OriginShifterManager::WorldOffset());
}

void OriginShifter::AfterShiftOrigin_OnlyMainRider(Vec3 worldOffset) {
  GetObject().SetWorldPosition(originalPostion - worldOffset);
}

void OriginShifter_Particle::OnStarted() {
  auto* manager = OriginShifterManager::instance();
  if (!manager) return;
  manager->AddListener_BeforeShiftOrigin_OnlyMainRider({this, &OriginShifterBase::BeforeShiftOrigin_EachRider});
  manager->AddListener_AfterShiftOrigin_OnlyMainRider({this, &OriginShifterBase::AfterShiftOrigin_EachRider});
}

void OriginShifter_Particle::OnDestroyed() {
  auto* manager = OriginShifterManager::instance();
  if (!manager) return;
  manager->RemoveListener_BeforeShiftOrigin_OnlyMainRider({this, &OriginShifterBase::BeforeShiftOrigin_EachRider});
  manager->RemoveListener_AfterShiftOrigin_OnlyMainRider({this, &OriginShifterBase::AfterShiftOrigin_EachRider});
}

void OriginShifter_Particle::BeforeShiftOrigin_EachRider(Vec3 worldOffset) {
  m_oldOffset = worldOffset;
  auto* particles = Get<Particles>();
  m_wasPlaying = particles && particles->IsPlaying();
  if (m_wasPlaying) particles->Pause();
}

void OriginShifter_Particle::AfterShiftOrigin_EachRider(Vec3 worldOffset) {
  auto* particles = Get<Particles>();
  if (!particles) return;
  auto live = particles->GetParticles();
  for (auto& one : live) one.Position += m_oldOffset - worldOffset;
  particles->SetParticles(std::move(live));
  if (m_wasPlaying) particles->Play();
}

void OriginShifter_RiderMove::OnStarted() {
  auto* manager = OriginShifterManager::instance();
  if (auto* rider = Get<ShiftedRider>(); manager && rider) manager->AddRider(rider);
}

void OriginShifter_RiderMove::OnDestroyed() {
  if (auto* manager = OriginShifterManager::instance())
    manager->RemoveListener_OnGetNewWorldOffset_EachRider(Get<ShiftedRider>());
}

void OriginShifterManager::Describe(Description<OriginShifterManager>& type) {
  type.Offers<&OriginShifterManager::ShiftPlayerOrigin, &OriginShifterManager::GetWorldOffset>();
}

static const Registered<OriginShifterManager, OriginShifter, OriginShifter_Particle, OriginShifter_RiderMove>
    registered;

}  // namespace vorlix
