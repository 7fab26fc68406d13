#include "engine/stage/Animator.h"

#include "engine/base/Clock.h"
#include "engine/reflect/Names.h"
#include "engine/scene/World.h"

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

void Animator::AddState(std::string name, std::vector<std::shared_ptr<StateBehaviour>> behaviours, float seconds,
                        int layer) {
  m_states[std::move(name)] = {std::move(behaviours), seconds, layer};
}

std::vector<std::string> Animator::GetStates(int layer) const {
  std::vector<std::string> names;
  for (auto& [name, state] : m_states)
    if (state.layer == layer) names.push_back(name);
  return names;
}

bool Animator::Play(std::string_view state, float time) {
  auto found = m_states.find(state);
  if (found == m_states.end()) return false;
  Layer& layer = m_layers.at(size_t(found->second.layer));
  const auto last = m_states.find(layer.state);
  layer = {std::string(state), Clock::GameTime(), double(time)};
  if (last != m_states.end() && last != found)
    for (auto& behaviour : last->second.behaviours) behaviour->OnStateExit(*this);
  for (auto& behaviour : found->second.behaviours) behaviour->OnStateEnter(*this);
  return true;
}

float Animator::GetStateTime(int layer) const {
  const Layer& played = m_layers.at(size_t(layer));
  return float(played.before + (Clock::GameTime() - played.since) * double(m_speed));
}

float Animator::GetStateShare(int layer) const {
  const auto state = m_states.find(GetState(layer));
  return state == m_states.end() || state->second.seconds <= 0 ? 0 : GetStateTime(layer) / state->second.seconds;
}

void Animator::SetSpeed(float speed) {
  for (int layer = 0; layer < int(m_layers.size()); ++layer)
    m_layers[size_t(layer)].before = double(GetStateTime(layer)), m_layers[size_t(layer)].since = Clock::GameTime();
  m_speed = speed;
}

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

void StateEvents::OnFrame() {
  auto* animator = Get<Animator>();
  for (int layer = 0; animator && layer < int(m_seen.size()); ++layer) {
    const Seen now{animator->GetState(layer), animator->GetStateShare(layer)};
    if (now.state.empty()) continue;
    const Seen last = std::exchange(m_seen[size_t(layer)], now);
    const bool isNew = now.state != last.state || now.share < last.share;
    const bool hasEnded = !isNew && std::floor(now.share) > std::floor(last.share);
    const Value name = now.state;
    if (hasEnded) World::Tell(GetObject(), "f_StopAnim", {&name, 1});
    if (isNew || hasEnded) World::Tell(GetObject(), "f_FadeAnim", {&name, 1});
  }
}

void Animator::Describe(Description<Animator>& type) { type.Field("skeleton", &Animator::m_skeleton); }
static const Registered<Animator, StateEvents> registered;

}  // namespace vorlix
