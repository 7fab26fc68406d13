#include "app/world/crowd/PersonFigure.h"

#include "app/world/crowd/PersonBody.h"
#include "app/world/scenery/OriginShifterManager.h"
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
constexpr float Glide = 0.3f;     // seconds from one posture into the next

constexpr Colour CLOTHES[] = {
    {0.78f, 0.20f, 0.17f}, {0.93f, 0.74f, 0.20f}, {0.20f, 0.42f, 0.66f}, {0.90f, 0.89f, 0.85f}, {0.20f, 0.50f, 0.38f},
    {0.86f, 0.45f, 0.18f}, {0.42f, 0.28f, 0.50f}, {0.24f, 0.27f, 0.33f}, {0.55f, 0.72f, 0.80f}, {0.85f, 0.52f, 0.58f}};

Posture Mix(const Posture& from, const Posture& to, float part) {
  const float t = part * part * (3 - 2 * part);
  Posture mixed;
  for (size_t i = 0; i < 2; ++i) mixed.hands[i] = glm::mix(from.hands[i], to.hands[i], t);
  mixed.bend = glm::mix(from.bend, to.bend, t), mixed.hop = glm::mix(from.hop, to.hop, t);
  mixed.lean = glm::mix(from.lean, to.lean, t), mixed.twist = glm::mix(from.twist, to.twist, t);
  return mixed;
}

}  // namespace

Posture PostureIn(std::string_view state, float time) {
  Posture now;
  const float sway = std::sin(time * 1.7f);
  now.twist = 3 * sway;
  if (state == "Clap") {
    const float apart = 0.5f + 0.5f * std::cos(time * 2 * PI * 2.7f);
    for (Vec3& hand : now.hands) hand = {-0.165f + 0.13f * apart, -0.10f, 0.36f};
    now.hands[0].y -= 0.03f;
    now.lean = 4;
  } else if (state == "Wave") {
    const float swing = std::sin(time * 2 * PI * 1.3f);
    now.hands[1] = {0.17f + 0.17f * swing, 0.42f - 0.05f * swing * swing, 0.10f};
    now.twist = 6 + 3 * swing;
  } else if (state == "Cheer") {
    const float beat = std::sin(time * 2 * PI * 1.6f);
    now.hands[0] = {0.13f, 0.36f + 0.10f * beat, 0.10f}, now.hands[1] = {0.13f, 0.36f - 0.10f * beat, 0.10f};
    now.bend = 0.02f * (1 - std::cos(time * 2 * PI * 3.2f));
    now.lean = -3;
  } else if (state == "Jump") {
    constexpr float Period = 0.72f, InAir = 0.46f;
    const float t = std::fmod(time, Period);
    if (t < InAir) {
      now.hop = 4.9f * t * (InAir - t);
      for (Vec3& hand : now.hands) hand = {0.16f, 0.44f, 0.06f};
    } else {
      const float down = std::sin((t - InAir) / (Period - InAir) * PI);
      now.bend = 0.14f * down;
      for (Vec3& hand : now.hands) hand = glm::mix(Vec3(0.16f, 0.44f, 0.06f), Vec3(0.20f, 0.10f, 0.24f), down);
    }
  } else {
    now.bend = 0.004f * (1 + sway);
  }
  return now;
}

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
    m_walk.cadence = 0.55f + 0.3f * m_walk.speed;
    m_walk.stride = std::fmod(m_walk.stride + m_walk.cadence * 2 * PI * seconds, 2 * PI);
    return;
  }
  if (m_state != m_animator->GetState()) m_state = m_animator->GetState(), m_last = m_now, m_fade = 0;
  m_fade = std::min(m_fade + seconds / Glide, 1.f);
  m_now = Mix(m_last, PostureIn(m_state, m_animator->GetStateTime()), m_fade);
}

void PersonFigure::AddTo(World3D& world) const {
  const Vec3 place = GetObject().GetShownPosition();
  if (!m_animator || glm::distance(place, OriginShifterManager::RiderPosition()) > Farthest) return;
  const Pose pose =
      m_animator->GetState() == "Walk" ? RunningPose(PersonRig(), m_walk) : StandingPose(PersonRig(), m_now);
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
