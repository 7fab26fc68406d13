#include "engine/scene/World.h"

#include "engine/base/Clock.h"
#include "engine/base/Guard.h"
#include "engine/base/MainThread.h"
#include "engine/scene/Loop.h"

namespace vorlix {
namespace {

std::vector<Component*> starting, fixedSteps, frames, lateFrames;
std::vector<Object*> destroyedObjects;
std::vector<Component*> destroyedComponents;

// The first scene holds what stays when scenes change; the last is the current one.
std::vector<std::unique_ptr<Scene>> scenes;
std::array<std::vector<std::function<void()>>, 3> joined;
double fixedTimeLeft = 0;

void Run(World::Phase phase) {
  for (auto& callback : joined[size_t(phase)]) Guard("frame", callback);
}

}  // namespace

// ---- The lists

void Loop::Add(Component& component) {
  auto list = [&](std::vector<Component*>& components, uint8_t bit) {
    if (component.m_listed & bit || !((component.m_class->hooks | Component::Start) & bit)) return;
    component.m_listed |= bit;
    components.push_back(&component);
  };
  if (!component.m_isStarted) list(starting, Component::Start);
  list(fixedSteps, Component::Fixed);
  list(frames, Component::Frame);
  list(lateFrames, Component::Late);
}

void Loop::BeginStep() {
  Object::Stepping::now = ++Object::Stepping::last;
  Clock::BeginFixedStep(true);
}
void Loop::EndStep() {
  Object::Stepping::now = 0;
  Clock::BeginFixedStep(false);
}

void Loop::RunStarts() {
  for (size_t i = 0; i < starting.size(); ++i) {
    auto* component = starting[i];
    component->m_listed &= ~Component::Start;
    if (!component->m_isOn || component->m_isStarted) continue;
    component->m_isStarted = true;
    Guard(component->m_class->name, [&] { component->OnStarted(); });
  }
  starting.clear();
}

/// Calls a hook of all that are on, and drops those that are off.
void Loop::RunAll(std::vector<Component*>& list, uint8_t bit, void (*hook)(Component&)) {
  size_t count = list.size(), kept = 0;
  for (size_t i = 0; i < count; ++i) {
    auto* component = list[i];
    if (component->m_isOn && component->m_isStarted) {
      Guard(component->m_class->name, [&] { hook(*component); });
    }
    if (component->m_isOn)
      list[kept++] = component;
    else
      component->m_listed &= ~bit;
  }
  list.erase(list.begin() + kept, list.begin() + count);
}

void Loop::RunFixedSteps() {
  RunAll(fixedSteps, Component::Fixed, [](Component& c) { c.OnFixedStep(); });
}
void Loop::RunFrames() {
  RunAll(frames, Component::Frame, [](Component& c) { c.OnFrame(); });
}
void Loop::RunLateFrames() {
  RunAll(lateFrames, Component::Late, [](Component& c) { c.OnLateFrame(); });
}

void Loop::FreeLater(Object& object) { destroyedObjects.push_back(&object); }
void Loop::FreeLater(Component& component) { destroyedComponents.push_back(&component); }

void Loop::FreeDestroyed() {
  while (!destroyedObjects.empty() || !destroyedComponents.empty()) {
    for (auto* list : {&starting, &fixedSteps, &frames, &lateFrames})
      std::erase_if(*list, [](auto* component) { return !component->IsLive(); });
    for (auto* component : std::exchange(destroyedComponents, {})) delete component;
    for (auto* object : std::exchange(destroyedObjects, {})) delete object;
  }
}

// ---- The frame

void World::RunFrame(double seconds) {
  constexpr int MostFixedSteps = 18;  // what a slow frame needs: after a hang the world slows down instead of racing
  Clock::Advance(seconds);
  RunPosted();
  Run(Phase::Input);

  fixedTimeLeft = std::min(fixedTimeLeft + Clock::FrameTime(), MostFixedSteps * double(Clock::FixedStep));
  for (; fixedTimeLeft > Clock::FixedStep - 1e-6; fixedTimeLeft -= Clock::FixedStep) {
    Loop::BeginStep();
    Loop::RunStarts();
    Loop::RunFixedSteps();
    Loop::EndStep();
  }

  Loop::RunStarts();
  Loop::RunFrames();
  Steps::RunFrame();
  Loop::RunLateFrames();
  Run(Phase::Layout);
  Run(Phase::Picture);
  Steps::RunEndOfFrame();
  Loop::FreeDestroyed();
}

float World::StepShare() { return float(std::clamp(fixedTimeLeft / double(Clock::FixedStep), 0.0, 1.0)); }

void World::Join(Phase phase, std::function<void()> callback) { joined[size_t(phase)].push_back(std::move(callback)); }

// ---- Scenes

const std::vector<std::unique_ptr<Scene>>& World::GetScenes() {
  if (scenes.empty()) scenes.push_back(std::make_unique<Scene>("Kept"));
  return scenes;
}

Scene& World::GetCurrentScene() { return *GetScenes().back(); }

Scene& World::OpenScene(std::string name) {
  GetScenes();
  scenes.push_back(std::make_unique<Scene>(std::move(name)));
  return *scenes.back();
}

void World::CloseScene(std::string_view name) {
  for (size_t i = 1; i < scenes.size(); ++i) {
    if (scenes[i]->name != name) continue;
    while (!scenes[i]->roots.empty()) scenes[i]->roots.back()->Destroy();
    scenes.erase(scenes.begin() + i);
    return;
  }
}

void World::KeepAcrossScenes(Object& root) { Loop::MoveToScene(root, *GetScenes().front()); }

void Loop::MoveToScene(Object& root, Scene& scene) {
  if (!root.m_scene) return;  // only a root can stay by itself
  std::erase(root.m_scene->roots, &root);
  root.m_scene = &scene;
  scene.roots.push_back(&root);
}

static Object* FindIn(Object& object, std::string_view name, std::string_view rest) {
  if (!object.IsActiveInHierarchy()) return nullptr;
  if (object.GetName() == name)
    if (auto* found = object.Find(rest); found && found->IsActiveInHierarchy()) return found;
  for (auto* child : object.GetChildren())
    if (auto* found = FindIn(*child, name, rest)) return found;
  return nullptr;
}

Object* World::Find(std::string_view path) {
  size_t slash = std::min(path.find('/'), path.size());
  for (auto& scene : GetScenes())
    for (auto* root : scene->roots)
      if (auto* found = FindIn(*root, path.substr(0, slash), path.substr(std::min(slash + 1, path.size()))))
        return found;
  return nullptr;
}

// ---- Messages and the app's own events

bool World::Tell(Object& object, std::string_view operation, Arguments arguments) {
  bool isHeard = false;
  for (auto* component : std::vector(object.GetComponents())) {
    auto* found = component->GetClass().FindOperation(operation, arguments.size());
    if (!found) continue;
    isHeard = true;
    Guard(operation, [&] { found->Call(Whole(component), arguments); });
  }
  return isHeard;
}

static void TellAll(FunctionRef<void(Component&)> hook) {
  for (auto* component : World::FindAll<Component>())
    if (component->IsLive()) Guard("app event", [&] { hook(*component); });
}

void World::PauseApp(bool isPaused) {
  TellAll([&](Component& component) { component.OnAppPaused(isPaused); });
}
void World::QuitApp() {
  TellAll([](Component& component) { component.OnAppQuitting(); });
}

void World::Reset() {
  for (auto& scene : scenes)
    while (!scene->roots.empty()) scene->roots.back()->Destroy();
  Steps::Reset();
  Loop::FreeDestroyed();
  scenes.clear();
  fixedTimeLeft = 0;
  Clock::Reset();
}

}  // namespace vorlix
