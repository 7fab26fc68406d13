#include "app/world/crowd/Sheep.h"

#include "app/world/crowd/PersonBody.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/ground/PopulationMove.h"
#include "engine/base/Clock.h"
#include "engine/scene/Watched.h"
#include "engine/stage/GroundShadow.h"
#include "sport/roads/Noise.h"

namespace vorlix {
namespace {

constexpr float Farthest = 320;  // metres: a white spot by then
constexpr Vec3 Neck{0, 0.80f, 0.42f};
constexpr Vec3 Hips[] = {{-0.16f, 0.5f, 0.32f}, {0.16f, 0.5f, 0.32f}, {-0.16f, 0.5f, -0.34f}, {0.16f, 0.5f, -0.34f}};
enum Bone : uint8_t { Body, Head, FirstLeg, Bones = FirstLeg + 4 };

/// Corners of simple bodies, each held by one bone.
struct Flock {
  std::vector<Mesh::Vertex> corners;
  std::vector<uint32_t> indices;
  void Add(MeshBuilder& part, uint8_t bone) {
    const auto made = part.Finish();
    const auto first = uint32_t(corners.size());
    for (auto corner : made->Vertices()) {
      corner.Uv = {0, 0}, corner.Bones[0] = corner.Bones[1] = bone;
      corners.push_back(corner);
    }
    for (uint32_t index : made->Indices()) indices.push_back(first + index);
  }
};

MeshPtr MakeSheep(int version) {
  const Colour wool{0.90f, 0.88f, 0.82f, 1}, dark{0.20f, 0.18f, 0.17f, 1};
  const int sides = version == 0 ? 12 : version == 1 ? 8 : 7;
  Flock sheep;
  const auto ball = [&](uint8_t bone, Vec3 at, Vec3 radii, Vec3 angles, Colour colour) {
    MeshBuilder part;
    part.Paint(colour).At(at, angles, radii).Ball(1, sides);
    sheep.Add(part, bone);
  };
  ball(Body, {0, 0.74f, -0.02f}, {0.33f, 0.33f, 0.55f}, Vec3(0), wool);
  ball(Head, {0, 0.95f, 0.60f}, {0.115f, 0.13f, 0.2f}, {28, 0, 0}, dark);
  if (version == 2) return std::make_shared<Mesh>(std::move(sheep.corners), std::move(sheep.indices));
  ball(Head, {0, 0.88f, 0.46f}, {0.17f, 0.19f, 0.2f}, {-35, 0, 0}, wool);
  ball(Head, {0, 1.05f, 0.53f}, {0.11f, 0.07f, 0.1f}, Vec3(0), wool);
  for (float side : {-1.f, 1.f})
    ball(Head, {side * 0.15f, 0.99f, 0.53f}, {0.09f, 0.03f, 0.04f}, {0, 0, side * -20}, dark);
  for (uint8_t i = 0; i < 4; ++i) {
    MeshBuilder leg;
    leg.Paint(dark).Tube(Hips[i], {Hips[i].x, 0, Hips[i].z}, 0.045f, version ? 3 : 6);
    sheep.Add(leg, uint8_t(FirstLeg + i));
  }
  return std::make_shared<Mesh>(std::move(sheep.corners), std::move(sheep.indices));
}

const MeshPtr& Shape() {
  static const MeshPtr shape = [] {
    const auto made = MakeSheep(0);
    made->Simpler = {{0.16f, MakeSheep(1)}, {0.025f, MakeSheep(2)}};
    return made;
  }();
  return shape;
}

Mat4 TurnedAround(Vec3 joint, Quat turn) { return PlaceAt(joint - turn * joint, turn, Vec3(1)); }

}  // namespace

Object& SheepFigure::Make(Object& parent, Vec3 place) {
  Object& sheep = Object::Make("Sheep", &parent);
  sheep.SetPosition(place);
  sheep.Add<GroundShadow>().Size = {0.7f, 1.2f};
  auto& animator = sheep.Add<Animator>();
  for (auto* state : {"walk", "eat", "idle2", "run", "idle"}) animator.AddState(std::string("Domestic_sheep_") + state);
  animator.Play("Domestic_sheep_eat");
  auto& figure = sheep.Add<SheepFigure>();
  figure.m_animator = animator;
  figure.m_time = 20 * Random(int(place.x * 10), int(place.z * 10), 4);
  return sheep;
}

int SheepFigure::GetSheepAniIndex(std::string_view name) {
  constexpr std::string_view Known[] = {"walk", "eat", "idle2", "run", "idle", "die", "attack"};
  constexpr std::string_view Whose = "Domestic_sheep_";
  constexpr int Standing = 4;
  if (!name.starts_with(Whose)) return Standing;
  const auto found = std::find(std::begin(Known), std::end(Known), name.substr(Whose.size()));
  return found == std::end(Known) ? Standing : int(found - std::begin(Known));
}

/// Not far from where it began, and back when it has come too far.
void SheepFigure::Walk(float speed, float seconds) {
  constexpr float Reach = 3, TurnSpeed = 40;  // metres, degrees a second
  Object& own = GetObject();
  if (!m_home) m_home = own.GetPosition();
  if (speed <= 0) return;
  const Vec3 back = (*m_home - own.GetPosition()) * Vec3(1, 0, 1);
  const Vec3 ahead = own.GetRotation() * Forward;
  const float turn =
      glm::length(back) > Reach ? SignedAngle(ahead, Normalized(back), Up) : 12 * std::sin(m_time * 0.4f);
  own.SetRotation(AngleAxis(std::clamp(turn, -TurnSpeed, TurnSpeed) * seconds, Up) * own.GetRotation());
  own.SetPosition(own.GetPosition() + own.GetRotation() * Forward * (speed * seconds));
  M_PopulationMove::StayOnGround(own);
}

void SheepFigure::OnFrame() {
  enum { Walking, Eating, Looking, Running };
  if (!isWatched || glm::distance(GetObject().GetWorldPosition(), OriginShifterManager::RiderPosition()) > Farthest)
    return;
  const float seconds = Clock::FrameTime();
  m_time += seconds;
  const int does = GetSheepAniIndex(m_animator->GetState());
  const float speed = does == Walking ? 0.45f : does == Running ? 2.2f : 0;
  Walk(speed, seconds);
  const auto follow = [&](float& value, float wanted, float rate) {
    value += (wanted - value) * std::min(1.f, rate * seconds);
  };
  follow(m_neck, does == Eating ? 88 + 5 * std::sin(m_time * 5) : does == Walking ? 25 : 0, 2.5f);
  follow(m_aside, does == Looking ? 50 * std::sin(m_time * 0.9f) : 0, 3);
  follow(m_legs, speed > 1 ? 34 : speed > 0 ? 20 : 0, 4);
  m_stride = std::fmod(m_stride + (2.5f + speed * 4) * seconds, 6.2831853f);
}

void SheepFigure::AddTo(World3D& world) const {
  if (glm::distance(GetObject().GetShownPosition(), OriginShifterManager::RiderPosition()) > Farthest) return;
  std::array<Mat4, Bones> bones;
  bones[Body] = Mat4(1);
  bones[Head] = TurnedAround(Neck, AngleAxis(m_aside, Up) * AngleAxis(m_neck, Right));
  for (size_t i = 0; i < 4; ++i) {
    const float swing = std::sin(m_stride + (i == 1 || i == 2 ? 3.14159265f : 0)) * m_legs;
    bones[FirstLeg + i] = TurnedAround(Hips[i], AngleAxis(swing, Right));
  }
  Mat4 ground;
  Particulars own = GetParticulars({}, ground);
  own.Bones = bones;
  world.Add(Shape(), PersonPaint(), GetObject().GetShownWorld(), own);
}

static const Registered<SheepFigure> registered;

}  // namespace vorlix
