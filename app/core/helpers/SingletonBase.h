// A component of which there is exactly one: placed in a scene, or made when it's first asked for.
#pragma once
#include "engine/scene/World.h"

namespace vorlix {

/// class GlucoseMonitor : public SingletonBase<GlucoseMonitor>. A second one destroys its own object.
/// Whoever overrides `OnCreated` or `OnDestroyed` calls the base's first.
template <class T>
class SingletonBase : public Component {
 public:
  /// One that had to be made outlives its scene; one that a scene brought goes with it.
  static T& Instance() {
    if (!_instance) _instance = World::FindFirst<T>();
    if (!_instance) {
      Object& object = Object::Make("[Singleton] " + ClassOf<T>().name);
      _instance = object.Add<T>();
      World::KeepAcrossScenes(object);
    }
    return *_instance;
  }
  static bool IsExist() { return bool(_instance); }

  void OnCreated() override {
    if (_instance && _instance != static_cast<T*>(this))
      GetObject().Destroy();
    else
      _instance = static_cast<T*>(this);
  }
  void OnDestroyed() override {
    if (_instance == static_cast<T*>(this)) _instance = nullptr;
  }
  virtual void Dispose() { GetObject().Destroy(); }

 private:
  static inline Ref<T> _instance;
};

}  // namespace vorlix
