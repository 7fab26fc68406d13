// All loaded scenes and the frame loop that drives them.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Object.h"

namespace vorlix {

/// A group of root objects that come and go together.
struct Scene {
  std::string name;
  std::vector<Object*> roots;
};

namespace World {

/// Opens an empty scene; new roots go to the newest one.
Scene& OpenScene(std::string name);
/// Destroys all that stands in it.
void CloseScene(std::string_view name);
Scene& GetCurrentScene();
const std::vector<std::unique_ptr<Scene>>& GetScenes();
/// A root that stays when its scene is closed.
void KeepAcrossScenes(Object& root);

/// The first active object of that name, or by a path that begins with one; null when there's none.
Object* Find(std::string_view path);
template <class T>
std::vector<T*> FindAll(bool hiddenToo = false) {
  std::vector<T*> all;
  for (auto& scene : GetScenes())
    for (auto* root : scene->roots)
      for (auto* found : root->GetAllBelow<T>(hiddenToo)) all.push_back(found);
  return all;
}
template <class T>
T* FindFirst(bool hiddenToo = false) {
  for (auto& scene : GetScenes())
    for (auto* root : scene->roots)
      if (auto* found = root->GetBelow<T>(hiddenToo)) return found;
  return nullptr;
}

/// One frame: input, fixed steps, frame hooks, steps, late hooks, layout, picture, steps that wait for the frame's end.
void RunFrame(double seconds);
/// How far this frame is into the next fixed step, 0 to 1: `Object::GetShownWorld` draws by it.
float StepShare();

/// Rooms above join the frame here.
enum class Phase { Input, Layout, Picture };
void Join(Phase phase, std::function<void()> callback);

/// Calls the operation of that name on every component of the object that has one; false when none has.
bool Tell(Object& object, std::string_view operation, Arguments arguments);

void PauseApp(bool isPaused);
void QuitApp();
/// Everything gone: tests and restarts begin here.
void Reset();

}  // namespace World
}  // namespace vorlix
