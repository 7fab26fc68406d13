#include "app/ride/WheelEffects.h"

#include "app/avatar/figure/DressedFigure.h"
#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/ride/RiderMove.h"
#include "app/world/sky/VorlixSnow.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/scene/Watched.h"
#include "sport/roads/ErSmoothRoad.h"

namespace vorlix {

// ---- Particles by speed

void BikeSetParticleOverDistance::OnStarted() {
  m_lastPos = GetObject().GetWorldPosition();
  if (!m_ps) m_ps = Get<Particles>();
}

void BikeSetParticleOverDistance::OnFrame() {
  constexpr int Sample = 6;  // pictures
  if (count >= Sample && m_ps) {
    const Vec3 now = GetObject().GetWorldPosition();
    const float share = Ratio(std::min(glm::distance(now, std::exchange(m_lastPos, now)), m_maxDist), m_maxDist);
    m_ps->Rate = m_rateOverDistance.At(share);
    m_ps->StartColour = m_colorOverDistance.At(share);
    count = 0;
  }
  ++count;
}

// ---- The ring

static const bool isRingKnown = [] {
  // Three tails of fire chase each other round.
  Shaders::Register("SpeedRing", R"(
vec4 Paint() {
  isBare = 0.0;
  float tail = fract(uv.x * 3.0), fire = tail * tail * tail;
  float shown = (0.35 + 0.65 * fire) * tint.a * (1.0 - air.a);
  return vec4(mix(vec3(0.0, 0.45, 0.95), vec3(0.45, 0.95, 1.0), fire) * shown, shown * 0.85);
}
)");
  return true;
}();

static const MaterialPtr& RingPaint() {
  static const MaterialPtr paint = [] {
    auto material = std::make_shared<Material>("SpeedRing");
    material->SetKeyword("TRANSPARENT_ON"), material->SetKeyword("TWO_SIDED_ON");
    return material;
  }();
  return paint;
}

/// A tube around x; `uv.x` goes once round.
static MeshPtr MakeRingShape() {
  constexpr uint32_t Sides = 40, Around = 5;
  constexpr float Radius = 0.25f, Thick = 0.014f, Turn = 6.2831853f;
  std::vector<Mesh::Vertex> corners;
  std::vector<uint32_t> indices;
  for (uint32_t i = 0; i <= Sides; ++i)
    for (uint32_t k = 0; k < Around; ++k) {
      const float part = float(i) / Sides, angle = part * Turn, tube = float(k) / Around * Turn;
      const Vec3 out(0, std::cos(angle), std::sin(angle)), normal = out * std::cos(tube) + Right * std::sin(tube);
      corners.push_back({.Position = out * Radius + normal * Thick, .Normal = normal, .Uv = {part, 0}});
      if (i == 0) continue;
      const uint32_t next = (k + 1) % Around, before = (i - 1) * Around, now = i * Around;
      for (uint32_t corner : {before + k, now + k, now + next, before + k, now + next, before + next})
        indices.push_back(corner);
    }
  return std::make_shared<Mesh>(std::move(corners), std::move(indices));
}

void C_RingSpeed::MakeRing() {
  static const MeshPtr shape = MakeRingShape();
  const auto* figure = Get<DressedFigure>();
  m_ring = Object::Make("ring_speed", &GetObject());
  m_ring->SetPosition(figure ? figure->GetRig().backHub : Vec3(0));
  m_ring->SetScale(Vec3(0.83f));
  auto& model = m_ring->Add<Model>();
  model.Body = shape, model.Materials = {RingPaint()};
}

void C_RingSpeed::SetRingSpeed(float speed) {
  constexpr float Least = 0.83f, More = 1.17f, Fastest = 50;
  if (!m_ring) MakeRing();
  const float share = std::clamp(speed / Fastest, 0.f, 1.f), size = Least + More * share;
  m_ring->SetScale({m_ring->GetScale().x, size, size});
  m_turning = 1 + 2 * share;
}

Step C_RingSpeed::SetSpeed() {
  constexpr float Last = 70;
  while (velocity < Last) {
    co_await Seconds(1);
    SetRingSpeed(++velocity);
  }
}

void C_RingSpeed::OnFrame() {
  constexpr float Threshold = 100, Given = 90;   // per cent of what he can hold for an hour
  constexpr float OpenTime = 0.6f, Turns = 300;  // seconds; degrees a second
  if (!isWatched) return;
  if (!m_animator) m_animator = Get<Animator>();
  if (!m_animator) return;
  const float seconds = Clock::FrameTime(), power = m_animator->GetFloat("power"),
              speed = m_animator->GetFloat("speed");
  if (power > Threshold)
    m_effort = std::min(m_effort + seconds, Earned + Earned / 2);
  else if (power < Given)
    m_effort = std::max(m_effort - seconds, 0.f);
  const bool isOpen = IsEarned() && speed > 1;
  if (!isOpen && m_shown <= 0) return;
  SetRingSpeed(speed);
  m_shown = MoveTowards(m_shown, isOpen ? 1 : 0, seconds / OpenTime);
  m_ring->SetActive(m_shown > 0);
  m_ring->Get<Model>()->Tint.a = m_shown;
  m_ring->SetRotation(AngleAxis(m_turning * Turns * seconds, Right) * m_ring->GetRotation());
}

// ---- On riders

bool WheelEffects::IsWet(const ErSmoothRoad& road, int point) {
  constexpr float Downhill = 60;  // metres that the water runs
  return road.GetSurface(point) == RoadSurfaceType::Wood || VorlixSnow::IsWhite(road.GetPoint(point).y + Downhill);
}

void WheelEffects::Show(Ref<Particles>& effect, const char* name, Object& model, bool isOn) {
  if (isOn && !effect)
    if (const auto look = VorlixSystem::Resource->GetPrefab(name, "Prefab", false))
      effect = look->Make(&model).GetBelow<Particles>(true);
  if (effect && effect->IsPlaying() != isOn) isOn ? effect->Play() : effect->Stop();
}

void WheelEffects::SetSurface(RiderMove& rider, const ErSmoothRoad& road, int point) {
  Object* model = rider.GetModel();
  const auto* figure = model ? model->Get<DressedFigure>() : nullptr;
  if (!figure || !figure->GetRig().hasBike) return;  // he runs
  auto& own = rider.GetObject().GetOrAdd<WheelEffects>();
  const bool isRolling = rider.GetSpeed() > 1, isGravel = road.GetSurface(point) == RoadSurfaceType::Gravel;
  Show(own.m_dust, "WheelDust", *model, isRolling && isGravel);
  Show(own.m_spray, "WheelSpray", *model, isRolling && !isGravel && IsWet(road, point));
}

void BikeSetParticleOverDistance::Describe(Description<BikeSetParticleOverDistance>& type) {
  using T = BikeSetParticleOverDistance;
  type.Needs<Particles>().Offers<&T::m_ps, &T::m_maxDist, &T::m_rateOverDistance, &T::m_colorOverDistance>();
}
void C_RingSpeed::Describe(Description<C_RingSpeed>& type) {
  using T = C_RingSpeed;
  type.Offers<&T::velocity, &T::SetRingSpeed, &T::SetSpeed, &T::IsEarned, &T::GetSize>();
}
static const Registered<BikeSetParticleOverDistance, C_RingSpeed, WheelEffects> registered;

}  // namespace vorlix
