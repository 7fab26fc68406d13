#include "engine/stage/Particles.h"

#include "engine/base/Clock.h"
#include "engine/scene/Watched.h"
#include "engine/ui/Signature.h"

namespace vorlix {
namespace {

/// Triangles around circles of 1, all in one ball: where each is, its rows among the bones say.
MeshPtr MakeCards(int count) {
  std::vector<Mesh::Vertex> corners;
  std::vector<uint32_t> indices;
  for (int i = 0; i < count; ++i)
    for (Vec2 corner : {Vec2(-1.74f, -1), Vec2(0, 2), Vec2(1.74f, -1)}) {
      indices.push_back(uint32_t(corners.size()));
      corners.push_back({.Position = {0, i & 1 ? 1.f : -1.f, 0}, .Normal = Up, .Uv = corner});
    }
  return std::make_shared<Mesh>(std::move(corners), std::move(indices));
}

/// With no more cards than needed: those without a particle would cost time too.
const MeshPtr& CardsFor(size_t count) {
  static const MeshPtr few = MakeCards(32), some = MakeCards(128), all = MakeCards(int(Particles::Most));
  return count <= 32 ? few : count <= 128 ? some : all;
}

const MaterialPtr& Paint() {
  static const MaterialPtr paint = [] {
    Shaders::Register("Particles", R"(
vec4 Paint() {
  float inside = max(1.0 - dot(uv, uv), 0.0);
  if (normal.y > 0.5) {  // light of its own, brightest in the middle
    isBare = 0.0;
    float glow = inside * inside * tint.a * (1.0 - air.a);
    return vec4(mix(tint.rgb, vec3(1), 0.15 * inside * inside) * (glow * 0.75), 0);
  }
  return LitBy(vec4(tint.rgb, 1) * (tint.a * inside), Ambient(0.6) + sun * (sunHere * 0.45) + Lamps(vec3(0, 1, 0)));
}
)",
                      R"(
void Place() {
#ifdef HAS_BONES
  int first = int(own.x) + gl_VertexID / 3 * 3;
  vec4 at = texelFetch(bones, first), trail = texelFetch(bones, first + 2);
  vec3 ahead = normalize(at.xyz - eye), up = vec3(0, 1, 0);
  float length_ = length(trail.xyz);
  if (length_ > 0.001) up = trail.xyz / length_;
  vec3 side = normalize(cross(up, ahead) + vec3(0.0001, 0, 0));
  up = cross(ahead, side);
  position = at.xyz - trail.xyz * 0.5 + (side * uv.x + up * uv.y) * at.w + up * (uv.y * length_ * 0.5);
  tint = texelFetch(bones, first + 1);
  normal = vec3(0, trail.w, 0);
#endif
}
)");
    auto material = std::make_shared<Material>("Particles");
    material->SetKeyword("TRANSPARENT_ON"), material->SetKeyword("TWO_SIDED_ON");
    return material;
  }();
  return paint;
}

/// A row each, as the device reads them.
Mat4 Rows(Vec4 x, Vec4 y, Vec4 z) { return glm::transpose(Mat4(x, y, z, Vec4(0, 0, 0, 1))); }

}  // namespace

Particles::Particles() {
  static unsigned number = 0;
  m_dice.seed(++number);  // no two look alike
}

void Particles::OnEnabled() {
  Visible::OnEnabled();
  if (StartsPlaying) Play();
}

void Particles::Play() {
  const bool isNew = m_state == Stopped;
  m_state = Playing;
  m_lastPlace = GetObject().GetShownPosition();
  if (isNew) BurstAt(m_lastPlace);
}

void Particles::SetParticles(std::vector<Particle> particles) {
  m_live = std::move(particles);
  if (m_live.size() > Most) m_live.resize(Most);
  ++m_edition;
}

void Particles::Emit(int count) {
  for (int i = 0; i < count; ++i) EmitAt(GetObject().GetShownPosition(), 0);
}

void Particles::BurstAt(Vec3 place) {
  const Colour usual = StartColour;
  if (!Colours.empty()) StartColour = Colours[m_dice() % Colours.size()];
  for (int i = 0; i < Burst; ++i) EmitAt(place, 0);
  StartColour = usual;
}

void Particles::EmitAt(Vec3 place, float age) {
  if (m_live.size() >= Most) return;
  const auto random = [&](float from, float to) { return std::uniform_real_distribution<float>(from, to)(m_dice); };
  const auto anywhere = [&] {
    const float z = random(-1, 1), turn = random(0, 6.2831853f), wide = std::sqrt(1 - z * z);
    return Vec3(wide * std::cos(turn), wide * std::sin(turn), z);
  };
  Vec3 way = anywhere();
  if (Angle < 360) {
    const float aside = glm::radians(Angle / 2) * std::sqrt(random(0, 1)), turn = random(0, 6.2831853f);
    way = {std::sin(aside) * std::cos(turn), std::sin(aside) * std::sin(turn), std::cos(aside)};
  }
  Particle one;
  one.Velocity = GetObject().GetShownRotation() * way * (Speed * random(0.75f, 1.25f)) + m_push;
  one.Position = place + one.Velocity * age;
  if (Radius > 0) one.Position += anywhere() * (Radius * std::cbrt(random(0, 1)));
  one.Age = age, one.Life = std::max(Life * random(0.75f, 1.25f), 0.01f);
  one.Size = Size * random(0.75f, 1.25f), one.Tint = StartColour;
  m_live.push_back(one);
}

/// Along the way that the object has gone, so that fast ones leave no clumps.
void Particles::EmitOverTime(float seconds) {
  constexpr float Jump = 30;  // metres that nothing goes in a frame
  const Vec3 place = GetObject().GetShownPosition();
  const float way = glm::distance(place, m_lastPlace);
  if (way > Jump) m_lastPlace = place;
  const float more = Rate * seconds + (way > Jump ? 0 : RateOverDistance * way);
  m_due = std::min(m_due + more, float(Most));
  m_push = way > Jump ? Vec3(0) : (place - m_lastPlace) * Ratio(Carried, seconds);
  const int count = int(m_due);
  for (int i = 0; i < count; ++i) {
    const float ago = (float(i) + 0.5f) / float(count);
    EmitAt(glm::mix(place, m_lastPlace, ago), ago * seconds);
  }
  m_due -= float(count);
  m_lastPlace = place;
}

void Particles::Move(float seconds) {
  const float keeps = std::pow(std::clamp(1 - Drag, 0.f, 1.f), seconds);
  const bool meetsGround = GroundBelow && (EndsOnGround || !MetGround.IsEmpty());
  std::vector<Vec3> met, ended;
  std::erase_if(m_live, [&](Particle& one) {
    one.Age += seconds;
    one.Velocity = one.Velocity * keeps - Up * (Gravity * seconds);
    one.Position += one.Velocity * seconds;
    if (one.Age >= one.Life) {
      if (Then) ended.push_back(one.Position);
      return true;
    }
    if (!meetsGround || one.Velocity.y >= 0) return false;
    const auto ground = GroundBelow(one.Position);
    if (!ground || one.Position.y > *ground) return false;
    met.emplace_back(one.Position.x, *ground, one.Position.z);
    return true;
  });
  for (Vec3 place : ended) Then->BurstAt(place);
  for (Vec3 place : met) MetGround.Raise(place);
}

void Particles::OnFrame() {
  if (!isWatched || m_state == Paused) return;
  const float seconds = std::min(Clock::FrameTime(), 0.25f);
  if (!m_live.empty()) ++m_edition, Move(seconds);
  if (m_state == Playing) EmitOverTime(seconds);
}

void Particles::AddTo(World3D& world) const {
  if (m_live.empty()) return;
  static std::vector<Mat4> rows;
  const MeshPtr& cards = CardsFor(m_live.size());
  rows.clear();
  Vec3 low(1e9f), high(-1e9f);
  for (const Particle& one : m_live) {
    const float gone = one.Age / one.Life;
    const float size = one.Size * glm::mix(1.f, Growth, gone), shown = std::min({gone * 10, (1 - gone) * 1.6f, 1.f});
    const Vec3 reach(size * 2);
    low = glm::min(low, one.Position - reach), high = glm::max(high, one.Position + reach);
    rows.push_back(Rows(Vec4(one.Position, size), {one.Tint.r, one.Tint.g, one.Tint.b, one.Tint.a * shown},
                        Vec4(one.Velocity * Trail, Glows ? 1 : 0)));
  }
  rows.resize(cards->Vertices().size() / 3, Mat4(0));
  const float radius = glm::distance(low, high) / 2;
  world.Add(cards, Paint(), PlaceAt((low + high) / 2.f, {1, 0, 0, 0}, Vec3(std::max(radius, 0.01f))),
            {.Layer = GetObject().layer, .Bones = rows});
}

void Particles::AddSample(World3D& world) {
  const std::vector<Mat4> rows(CardsFor(1)->Vertices().size() / 3, Mat4(0));
  world.Add(CardsFor(1), Paint(), Mat4(0), {.Bones = rows});
}

void Particles::Sign(Fingerprint& look) const {
  Visible::Sign(look);
  look.Add(m_edition);
}

void Particles::Describe(Description<Particles>& type) {
  using T = Particles;
  type.Offers<&T::Rate, &T::RateOverDistance, &T::Burst, &T::Radius, &T::StartColour, &T::Colours, &T::Then, &T::Life,
              &T::Speed, &T::Angle, &T::Gravity, &T::Carried, &T::Drag, &T::Size, &T::Growth, &T::Trail, &T::Glows,
              &T::StartsPlaying, &T::EndsOnGround, &T::MetGround, &T::Play, &T::Pause, &T::Stop, &T::Clear, &T::Count,
              &T::IsPlaying, &T::Emit>();
}
static const Registered<Particles> registered;

}  // namespace vorlix
