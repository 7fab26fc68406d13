#include "app/world/crowd/Audience.h"

#include <random>

#include "app/world/crowd/PersonFigure.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/ground/PopulationMove.h"
#include "engine/base/Clock.h"
#include "engine/scene/Watched.h"

namespace vorlix {

constexpr float Sight = 45;  // metres

static float Dice() {
  static std::minstd_rand dice;  // the same rides look the same
  return float(dice() - dice.min()) / float(dice.max() - dice.min());
}

void C_Audience_PeopleController::OnCreated() {
  SexType = GetName().find("Man") != std::string::npos ? "man_" : "girl_";
}

void C_Audience_PeopleController::Tick() {
  if (!animNames.empty())
    SetAnimClip(animNames[std::min(size_t(Dice() * float(animNames.size())), animNames.size() - 1)]);
}

void C_Audience_PeopleController::SetAnimClip(const std::string& name) {
  constexpr float Longest = 3;  // seconds; nobody claps in step with his neighbour
  if (auto* animator = Get<Animator>()) animator->CrossFade(name, Longest * Dice());
}

void C_Audience_PeopleController::SetTarget(Vec3 position) {
  const Vec3 way = (position - GetObject().GetWorldPosition()) * Vec3(1, 0, 1);
  if (glm::length(way) > 0.01f) GetObject().SetWorldRotation(LookRotation(way));
}

void C_Audience_PeopleController::StayOnGround() { M_PopulationMove::StayOnGround(GetObject()); }

void C_Audience_PeopleController::CheckPeopleHadLOD() {
  if (auto* figure = Get<PersonFigure>()) figure->MoveAlike();
}

void C_Audience_PeopleController::AddM_CheckCameraProcess() { M_CheckCameraProcess::AddTo(GetObject()); }

void C_Audience_PeopleController::OnFrame() {
  if (!isWatched) return;
  timer -= Clock::FrameTime();
  if (timer < 0) {
    timer = patience;
    Tick();
    if (auto* rider = OriginShifterManager::FindRider(GetObject().GetWorldPosition(), Sight); rider && isCurious)
      target = rider;
  }
  if (target) SetTarget(target->GetWorldPosition());
}

void C_Audience_PeopleController::Describe(Description<C_Audience_PeopleController>& type) {
  using T = C_Audience_PeopleController;
  type.Offers<&T::animNames, &T::timer, &T::target, &T::Tick, &T::SetAnimClip, &T::SetTarget, &T::SexType,
              &T::StayOnGround, &T::CheckPeopleHadLOD, &T::AddM_CheckCameraProcess>();
}
static const Registered<C_Audience_PeopleController> registered;

}  // namespace vorlix
