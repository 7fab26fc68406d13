#include "app/world/crowd/PersonFigure.h"

#include "app/world/crowd/PersonBody.h"
#include "app/world/ground/OriginShifterManager.h"
#include "engine/base/Clock.h"
#include "engine/scene/Watched.h"
#include "engine/stage/GroundShadow.h"
#include "engine/stage/Sight.h"
#include "sport/roads/Noise.h"

namespace vorlix {
namespace {

constexpr float PI = 3.14159265f;
constexpr float Farthest = 160;   // metres: beyond that nobody sees what they do
constexpr float TurnSpeed = 220;  // degrees a second

constexpr Colour CLOTHES[] = {
    {0.78f, 0.20f, 0.17f}, {0.93f, 0.74f, 0.20f}, {0.20f, 0.42f, 0.66f}, {0.90f, 0.89f, 0.85f}, {0.20f, 0.50f, 0.38f},
    {0.86f, 0.45f, 0.18f}, {0.42f, 0.28f, 0.50f}, {0.24f, 0.27f, 0.33f}, {0.55f, 0.72f, 0.80f}, {0.85f, 0.52f, 0.58f}};

}  // namespace

Object& PersonFigure::Make(const std::string& look, Object& parent, Vec3 place) {
  Object& person = Object::Make(look, &parent);
  person.SetPosition(place);
  person.Add<GroundShadow>().Size = {0.75f, 0.7f};
  auto& animator = person.Add<Animator>();
  for (auto* state : {"Stand", "Clap", "Wave", "Cheer", "Jump", "Walk"}) animator.AddState(state);
  animator.Play("Stand");
  auto& figure = person.Add<PersonFigure>();
  figure.m_animator = animator;
  figure.m_body = PersonBody(look);
  const int x = int(place.x * 100), z = int(place.z * 100);
  figure.m_clothes = CLOTHES[size_t(Random(x, z, 1) * float(std::size(CLOTHES)))];
  figure.m_clothes.a = Random(x, z, 2);
  person.SetScale(Vec3(look.find("Man") != look.npos ? 0.97f : 0.90f) + 0.08f * Random(x, z, 3));
  return person;
}

float PersonFigure::GetWantedHeading() const {
  const Vec3 ahead = GetObject().GetForward();
  return glm::degrees(std::atan2(ahead.x, ahead.z));
}

void PersonFigure::OnEnabled() {
  Visible::OnEnabled();
  m_heading.reset();
}

void PersonFigure::OnFrame() {
  const Vec3 place = GetObject().GetWorldPosition();
  if (!isWatched || glm::distance(place, OriginShifterManager::RiderPosition()) > Farthest) return;
  const float seconds = Clock::FrameTime();
  const float wanted = GetWantedHeading(), left = std::remainder(wanted - m_heading.value_or(wanted), 360.f);
  m_heading = wanted - MoveTowards(left, 0, TurnSpeed * seconds);

  if (m_animator->GetState() == "Walk") {
    m_walk.speed = m_animator->GetFloat("speed") / 3.6f;
    m_walk.cadence = 0.75f + 0.3f * m_walk.speed;
    m_walk.stride = std::fmod(m_walk.stride + m_walk.cadence * 2 * PI * seconds, 2 * PI);
    return;
  }
  if (!m_isAlike) m_gesture.Follow(*m_animator, seconds);
}

/// Three seconds of a state, which then begins anew.
static const Pose& SharedPose(const std::string& state, float time) {
  constexpr int Pictures = 48;
  constexpr float Length = 3;  // seconds
  static std::map<std::string, std::vector<Pose>> known;
  auto& poses = known[state];
  for (int i = int(poses.size()); i < Pictures; ++i)
    poses.push_back(StandingPose(PersonRig(), PostureIn(state, Length * float(i) / Pictures)));
  return poses[size_t(time / Length * Pictures) % Pictures];
}

Pose PersonFigure::GetPose() const {
  if (m_animator->GetState() == "Walk") return RunningPose(PersonRig(), m_walk);
  return m_isAlike ? SharedPose(m_animator->GetState(), m_animator->GetStateTime())
                   : StandingPose(PersonRig(), m_gesture.Now());
}

void PersonFigure::AddTo(World3D& world) const {
  const Vec3 place = GetObject().GetShownPosition();
  if (!m_animator || glm::distance(place, OriginShifterManager::RiderPosition()) > Farthest) return;
  const Pose pose = GetPose();
  std::array<Mat4, HumanBones> bones;
  for (size_t i = 0; i < HumanBones; ++i) bones[i] = Mat4(pose[i].turn), bones[i][3] = Vec4(pose[i].shift, 1);
  Mat4 ground;
  Particulars own = GetParticulars(m_clothes, ground);
  own.Bones = bones;
  world.Add(m_body, PersonPaint(),
            PlaceAt(place, AngleAxis(m_heading.value_or(GetWantedHeading()), Up), GetObject().GetScale()), own);
}

// ---- Whether anybody looks

void M_CheckCameraProcess::AddTo(Object& people) {
  for (auto* figure : people.GetAllBelow<CrowdFigure>(true)) figure->GetObject().GetOrAdd<M_CheckCameraProcess>();
}

void M_CheckCameraProcess::SetAlwaysClose() {
  AlwaysClose = true;
  if (auto* figure = Get<CrowdFigure>()) figure->SetEnabled(false);
}

void M_CheckCameraProcess::OnLateFrame() {
  constexpr float LongestShadow = 9;  // metres
  if (!isWatched || AlwaysClose) return;
  if (auto* figure = Get<CrowdFigure>())
    figure->SetEnabled(Sight::IsSeen(GetObject().GetWorldPosition(), LongestShadow, GetObject().layer));
}

void M_CheckCameraProcess::Describe(Description<M_CheckCameraProcess>& type) {
  using T = M_CheckCameraProcess;
  type.Offers<&T::AlwaysClose, &T::SetAlwaysClose, &T::DisableAlwaysClose>();
}
static const Registered<PersonFigure, M_CheckCameraProcess> registered;

}  // namespace vorlix
