#include "engine/stage/Animator.h"

#include "engine/base/Clock.h"
#include "engine/reflect/Names.h"

namespace vorlix {

void Animator::SetFloat(std::string_view name, float value) {
  for (auto& [known, old] : m_values)
    if (known == name) return void(old = value);
  m_values.emplace_back(name, value);
}

float Animator::GetFloat(std::string_view name) const {
  for (auto& [known, value] : m_values)
    if (known == name) return value;
  return 0;
}

void Animator::AddState(std::string name, std::vector<std::shared_ptr<StateBehaviour>> behaviours) {
  m_states[std::move(name)] = std::move(behaviours);
}

bool Animator::Play(std::string_view state, float time) {
  auto found = m_states.find(state);
  if (found == m_states.end()) return false;
  const auto last = m_states.find(m_state);
  m_state = state;
  m_enteredAt = Clock::GameTime() - double(time);
  if (last != m_states.end() && last != found)
    for (auto& behaviour : last->second) behaviour->OnStateExit(*this);
  for (auto& behaviour : found->second) behaviour->OnStateEnter(*this);
  return true;
}

float Animator::GetStateTime() const { return float(Clock::GameTime() - m_enteredAt); }

Object* Animator::GetBone(HumanBone bone) {
  if (!GetSkeleton(bone)) return nullptr;
  for (auto& followed : m_followed)
    if (followed.bone == bone && followed.place) return followed.place.Get();
  // A place of its own beside the skeleton, which stays at rest.
  auto& place = Object::Make(NameOf(bone), &GetObject());
  place.SetPosition(Vec3(glm::inverse(GetObject().GetWorld()) * Vec4(GetSkeleton(bone)->GetWorldPosition(), 1)));
  m_followed.push_back({bone, place});
  return &place;
}

void Animator::Describe(Description<Animator>& type) { type.Field("skeleton", &Animator::m_skeleton); }
static const Registered<Animator> registered;

}  // namespace vorlix
