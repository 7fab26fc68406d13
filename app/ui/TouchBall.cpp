#include "app/ui/TouchBall.h"

#include "engine/scene/World.h"

namespace vorlix {

static std::vector<TouchBall*> all;

void TouchBall::OnEnabled() { all.push_back(this); }
void TouchBall::OnDisabled() {
  std::erase(all, this);
  m_touched.clear();
}

void TouchBall::OnFixedStep() {
  const Vec3 place = GetObject().GetWorldPosition();
  std::vector<Ref<TouchBall>> touched;
  for (TouchBall* other : all)
    if (other != this && glm::distance(place, other->GetObject().GetWorldPosition()) < Radius + other->Radius)
      touched.emplace_back(other);
  const auto before = std::exchange(m_touched, touched);
  const auto isIn = [](auto& list, auto& one) { return std::ranges::any_of(list, [&](auto& o) { return o == one; }); };
  for (auto& one : before)
    if (one && !isIn(touched, one)) World::Tell(GetObject(), "OnTriggerExit", {}), Left.Raise(&one->GetObject());
  for (auto& one : touched)
    if (one && !isIn(before, one)) World::Tell(GetObject(), "OnTriggerEnter", {}), Entered.Raise(&one->GetObject());
}

void TouchBall::Describe(Description<TouchBall>& type) { type.Offers<&TouchBall::Radius>(); }
static const Registered<TouchBall> registered;

}  // namespace vorlix
