#include "app/ride/RiderMove.h"

#include "app/avatar/EquipmentManager.h"
#include "app/avatar/figure/PetFigure.h"
#include "app/ride/WheelEffects.h"
#include "engine/base/Clock.h"
#include "engine/stage/GroundShadow.h"

namespace vorlix {

constexpr float Standing = 0.001f;  // m/s
constexpr Vec3 BesideOwner{0.64f, 0, 0.2f};

RiderMove& RiderMove::Make(Object& object, bool isRunner, int race, int gender, int morph,
                           const MemberAppearance& wear) {
  Guard("rider's figure", [&] {
    if (isRunner)
      EquipmentManager::CreateRunnerModel(race, gender, morph, wear, false, &object);
    else
      EquipmentManager::CreateRiderModel(race, gender, morph, wear, false, &object, true);
  });
  auto& rider = object.Add<RiderMove>();
  rider.Init();
  rider.TakePet(race, gender);
  return rider;
}

void RiderMove::Init() {
  m_ani = GetObject().GetBelow<Animator>(true);
  m_model = m_ani ? &m_ani->GetObject() : GetObject().GetChild(0);
  if (m_model) m_model->GetOrAdd<GroundShadow>();
  if (auto* figure = m_model ? m_model->Get<DressedFigure>() : nullptr) figure->FadesNearEye = true;
  if (m_ani && m_ani->Get<DressedFigure>()) m_ani->GetObject().GetOrAdd<C_RingSpeed>();
  m_videoFollow = Object::Make("VideoRoadCenter", &GetObject());
  m_place = {};
}

/// It runs beside him, and doesn't lean with him.
void RiderMove::TakePet(int race, int gender) {
  Guard("rider's pet", [&] { m_pet = EquipmentManager::CreatePet(race, gender, GetObject()); });
  if (!m_pet) return;
  m_pet->FadesNearEye = true;
  m_pet->GetObject().Add<GroundShadow>().Size = {0.4f, 0.9f};
}

void RiderMove::SetStart(Vec3 from, Vec3 target, Vec3 far, float offset, float distance) {
  m_follower.Start(from, target, far);
  m_place.Offset = offset;
  m_MoveDistanceFormEditor = distance;
  SetAni("slope", m_follower.GetSlope());
  GetObject().SetRotation(LookRotation(target - from));
  previousDirection = Normalized(target - from);
  Reposition(OriginShifterManager::WorldOffset());
}

void RiderMove::StandAhead(float metres) {
  if (metres <= 0) return;
  m_follower.Move(metres);
  Reposition(OriginShifterManager::WorldOffset());
}

void RiderMove::SetTarget(Vec3 point, float right, float left) {
  m_follower.SetTarget(point);
  constexpr float Margin = 0.8f;  // half a rider, who keeps inside the white line
  m_place.RightBound = std::max(right - Margin, 0.f), m_place.LeftBound = std::min(left + Margin, 0.f);
  SetAni("slope", m_follower.GetSlope());
}

void RiderMove::SetAni(std::string_view name, float value) {
  if (m_ani) m_ani->SetFloat(name, value);
}

void RiderMove::SetAniSpeed(float metresPerSecond) {
  SetAni("speed", 3.6f * metresPerSecond);
  if (m_pet) m_pet->GoAlong(metresPerSecond);
}

void RiderMove::SetSpeed(float metresPerSecond) {
  m_speed = metresPerSecond;
  SetAniSpeed(m_speed);
}

void RiderMove::SetRot(const Quat& rotation, float angle) {
  GetObject().SetRotation(rotation);
  SetAni("turn_axis", angle);
}

void RiderMove::SetAvatarVisible(bool isVisible) {
  if (m_model) m_model->SetActive(isVisible);
  if (m_pet) m_pet->SetActive(isVisible);
}

Vec3 RiderMove::GetForward() const { return GetObject().GetForward(); }

Vec3 RiderMove::GetModelPos() const {
  return (m_model ? *m_model : GetObject()).GetWorldPosition() + OriginShifterManager::WorldOffset();
}

void RiderMove::CheckCollide(std::span<const Vec3> others, float seconds) {
  if (m_speed < Standing) return;
  const Vec3 place = GetModelPos(), ahead = GetForward(), right = GetObject().GetWorldRotation() * Right;
  std::vector<Neighbour> neighbours;
  const auto see = [&](Vec3 other) {
    neighbours.push_back({glm::dot(ahead, other - place), glm::dot(right, other - place)});
  };
  for (auto& other : others) see(other);
  if (PassingBy.empty()) return void(m_winBonus = SteerAndDraft(neighbours, m_speed, seconds, m_place));
  LanePlace kept = m_place;
  m_winBonus = SteerAndDraft(neighbours, m_speed, seconds, kept);
  for (auto& other : PassingBy) see(other);
  SteerAndDraft(neighbours, m_speed, seconds, m_place);
}

void RiderMove::Reposition(Vec3 worldOffset) {
  GetObject().SetWorldPosition(GetNowPos() - worldOffset);
  if (m_model) m_model->SetPosition({m_place.Offset, 0, 0});
  if (m_pet) m_pet->GetObject().SetPosition(Vec3(m_place.Offset, 0, 0) + BesideOwner);
}

void RiderMove::OnFixedStep() {
  bool isOver = false;
  if (m_speed > Standing) {
    const float way = m_speed * Clock::FixedStep;
    m_MoveDistance += way, m_MoveDistanceFormEditor += way;
    isOver = m_follower.Move(way);
  }
  Reposition(OriginShifterManager::WorldOffset());
  if (isOver) OnOverTarget.Raise();
  if (m_speed > Standing) OnFixedUpdate.Raise();
  AimLean();
}

void RiderMove::AimLean() {
  const Vec3 direction = GetForward();
  if (glm::dot(previousDirection, previousDirection) < 1e-10f) previousDirection = direction;
  const auto lean = LeanIn(SignedAngle(previousDirection, direction, Up), m_speed);
  targetTilt = lean.value_or(Lerp(targetTilt, 0, 2 * Clock::FrameTime()));
  previousDirection = direction;
}

void RiderMove::OnLateFrame() {
  if (!m_model) return;
  currentTilt = Lerp(currentTilt, targetTilt, 2 * Clock::FrameTime());
  const Vec3 angles = m_model->GetAngles();
  m_model->SetAngles({angles.x, angles.y, currentTilt});
}

void RiderMove::Describe(Description<RiderMove>& type) {
  using T = RiderMove;
  type.Needs<OriginShifter_RiderMove>()
      .Offers<&T::GetSpeed, &T::GetMoveDistance, &T::GetStep, &T::GetWindBonus, &T::GetCatmullRomPosition,
              &T::IsForward, &T::GetSlop>();
}
static const Registered<RiderMove> registered;

}  // namespace vorlix
