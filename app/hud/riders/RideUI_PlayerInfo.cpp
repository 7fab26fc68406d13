#include "app/hud/riders/RideUI_PlayerInfo.h"

#include "engine/base/Clock.h"
#include "engine/stage/Animator.h"
#include "engine/stage/Camera.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

// A dark pill with a ring at its left end, and behind that a flag when there's one.
static const bool hasSurface = [] {
  Shaders::Register("RiderTag", R"(
uniform float _IsCompetition;
uniform float _HasFlag;
uniform float _HasTeam;
uniform float _FTP;
uniform vec4 _TeamColor;
uniform vec4 _RingColor = vec4(1);
uniform sampler2D _Icon;
uniform sampler2D _Flag;
vec4 In(sampler2D picture, vec2 at, vec2 half_) {
  vec2 p = at / half_ * 0.5 + 0.5;
  return clamp(p, 0.0, 1.0) == p ? texture(picture, p) : vec4(0);
}
vec4 Paint() {
  float r = size.y * 0.5, end = size.x - (_HasFlag > 0.5 ? 0.0 : 172.0);
  vec2 at = place * size;
  float pill = clamp((r - length(at - vec2(clamp(at.x, r, end - r), r))) / pixel + 0.5, 0.0, 1.0);
  vec4 colour = Solid(vec4(tint.rgb, tint.a * pill));
  vec2 q = at - vec2(r);
  float d = length(q), ring = clamp((11.0 - abs(d - r + 27.0)) / pixel + 0.5, 0.0, 1.0);
  bool isFull = fract(atan(-q.x, -q.y) / 6.2831853) < _FTP;
  if (_HasTeam > 0.5) colour = Over(Solid(vec4(_TeamColor.rgb, clamp((r - 40.0 - d) / pixel + 0.5, 0.0, 1.0))), colour);
  colour = Over(Solid(isFull ? vec4(_RingColor.rgb, ring) : vec4(1.0, 1.0, 1.0, 0.25 * ring)), colour);
  if (_IsCompetition < 0.5) colour = Over(In(_Icon, q, vec2(62.0)), colour);
  if (_HasFlag > 0.5) colour = Over(In(_Flag, at - vec2(2.0 * r + 76.0, r), vec2(72.0, 48.0)), colour);
  return colour;
}
)");
  return true;
}();

void RideUI_PlayerInfo::Init(PlayerInfoType type, Object& model, int gender) {
  m_isCompetition = type == PlayerInfoType::Competition;
  m_gender = gender == 1 ? "Male" : "Female";
  m_model = model;
  m_animator = model.GetBelow<Animator>(true);
  m_bones->onUpdated.Add({this, [this](String, Object* bone) { m_head = bone; }});
  if (m_animator) m_bones->SetModel(m_animator->GetObject());
  SuitDistance(Nearest);
  if (m_head) Place(GetCurrentTargetPos());
  Look().SetShader("RiderTag");
  Look().SetInt("_IsCompetition", m_isCompetition);
  text_Rank->SetActive(m_isCompetition);
  SetWind(false, "");
  RemoveFlag();
  UpdateForward(1);
  m_fade->FadeIn();
}

// ---- What it shows

void RideUI_PlayerInfo::SetWKGRatio(float ratio) {
  Look().SetFloat("_FTP", ratio);
  Look().SetColour("_RingColor", Style::GetColour("zone" + std::to_string(LessonInfo::SetZoneNum(ratio * 1.5f))));
}

void RideUI_PlayerInfo::AddFlag(const Sprite& sprite) {
  Look().SetTexture("_Flag", sprite.Picture);
  if (std::exchange(m_hasFlag, true)) return;
  Look().SetInt("_HasFlag", 1);
  ShiftForFlag(flagOffset_x);
}
void RideUI_PlayerInfo::RemoveFlag() {
  if (!std::exchange(m_hasFlag, false)) return;
  Look().SetInt("_HasFlag", 0);
  ShiftForFlag(-flagOffset_x);
}
/// Ring and texts make room for it.
void RideUI_PlayerInfo::ShiftForFlag(float by) {
  for (auto* part : {&image->GetRectangle(), &text_Rank->GetRectangle()}) part->SetX(part->GetPosition().x - by);
  textGroup->SetX(textGroup->GetPosition().x + by);
}

void RideUI_PlayerInfo::SetWind(bool isActive, String value) {
  text_Wind->SetActive(isActive);
  text_Wind->SetText(value);
  text_DATA_HEAD_WIND->SetActive(isActive);
  text_Wind_Percentage->SetActive(isActive);
}

void RideUI_PlayerInfo::SetType(const Sprite& sprite) {
  if (!m_isCompetition) Look().SetTexture("_Icon", sprite.Picture);
}
void RideUI_PlayerInfo::SetRank(String value) {
  if (m_isCompetition) text_Rank->SetText(value);
}
void RideUI_PlayerInfo::SetTeam(Colour colour) {
  if (!m_isCompetition) return;
  Look().SetInt("_HasTeam", 1);
  Look().SetColour("_TeamColor", colour);
}
void RideUI_PlayerInfo::RemoveTeam() {
  if (m_isCompetition) Look().SetInt("_HasTeam", 0);
}

void RideUI_PlayerInfo::IsShowOrNot(bool isShown) {
  SetActive(isShown);
  if (!isShown) m_moving.Stop();
}

// ---- Where it is

void RideUI_PlayerInfo::Place(Vec3 place) {
  m_place = place;
  GetObject().SetPosition(place + Up * m_lift);
}

/// Near the camera it's smaller, so that it looks no larger than from a few metres away.
void RideUI_PlayerInfo::SuitDistance(float metres) {
  constexpr float Unit = 0.00085f;  // metres
  const float size = Unit * std::min(metres / Nearest, 1.f);
  GetObject().SetScale({size, size, 1});
}

void RideUI_PlayerInfo::UpdateTransform() {
  constexpr float Rise = 1;  // m/s
  if (!IsActiveInHierarchy()) return;
  m_lift = MoveTowards(m_lift, m_wantedLift, Rise * Clock::FrameTime());
  Place(m_place);
  if (auto* camera = Camera::GetMain()) {
    const float distance = glm::length(camera->GetObject().GetShownPosition() - GetObject().GetShownPosition());
    SuitDistance(distance);
    UpdateForward((std::min(distance / 10, 1.f) * 22 + 8) * Clock::FrameTime());
  }
  if (m_animator && m_head && m_animator->IsActiveInHierarchy() && m_animator->IsEnabled()) TryUpdatePosition();
}

/// A part of the way to facing the camera. It stays upright.
void RideUI_PlayerInfo::UpdateForward(float part) {
  auto* camera = Camera::GetMain();
  if (!camera) return;
  Vec3 toCamera = camera->GetObject().GetShownPosition() - GetObject().GetShownPosition();
  toCamera.y = 0;
  toCamera = Normalized(toCamera);
  if (toCamera == Vec3(0)) return;
  GetObject().SetWorldRotation(
      glm::slerp(GetObject().GetWorldRotation(), LookRotation(-toCamera), std::clamp(part, 0.f, 1.f)));
}

RideUI_PlayerInfo::AniState RideUI_PlayerInfo::GetAniState() const {
  const std::string& state = m_animator->GetState();
  if (state == m_gender + "_OnBike") return AniState::OnBike;
  if (state == "Off Bike") return AniState::OffBike;
  if (state == "ClimbDance3p" || state == "ClimbDance10p") return AniState::ClimbDance;
  if (state == "Dance") return AniState::Dance;
  return state == "Ride" ? AniState::Ride : AniState::Other;
}

/// Over the head. While the body sways, the tag stays over the bike.
Vec3 RideUI_PlayerInfo::GetCurrentTargetPos() const {
  const Mat4 toParent = glm::inverse(GetObject().GetParent()->GetWorld());
  auto place = [&](const Object& object) { return Vec3(toParent * Vec4(object.GetWorldPosition(), 1)); };
  const Vec3 head = place(*m_head);
  const AniState state = GetAniState();
  const bool isSwaying = state == AniState::ClimbDance || state == AniState::Dance || state == AniState::Ride;
  return {(isSwaying ? place(*m_model).x : head.x) + m_aside, head.y + m_height, 0};
}

/// A head that sinks a little leaves it where it is: it shouldn't nod with every turn of the pedals.
void RideUI_PlayerInfo::TryUpdatePosition() {
  const AniState state = GetAniState();
  if (state == m_animationState_prev) {
    if (m_moving.IsRunning()) return;
    const Vec3 target = GetCurrentTargetPos();
    if (std::abs(m_place.x - target.x) <= 0.03f && m_place.y >= target.y) return;
  }
  m_moving.Stop();
  m_animationState_prev = state;
  m_moving = Transition();
}

Step RideUI_PlayerInfo::Transition() {
  Vec3 velocity(0), target = GetCurrentTargetPos();
  while (glm::length(target - m_place) > 0.01f) {
    target = GetCurrentTargetPos();
    Place(SmoothDamp(m_place, target, velocity, 0.3f, Clock::FrameTime()));
    co_await EndOfFrame();
  }
  Place(target);
}

void RideUI_PlayerInfo::Describe(Description<RideUI_PlayerInfo>& type) {
  using T = RideUI_PlayerInfo;
  type.Needs<CanvasGroup>()
      .Operation("SetType", static_cast<void (T::*)(const Sprite&)>(&T::SetType))
      .Offers<&T::SetName, &T::SetWKG, &T::SetUnit, &T::SetWKGRatio, &T::AddFlag, &T::RemoveFlag, &T::SetWind,
              &T::SetAlpha, &T::SetRank, &T::SetTeam, &T::RemoveTeam, &T::IsShowOrNot>();
}
static const Registered<RideUI_PlayerInfo> registered;

}  // namespace vorlix
