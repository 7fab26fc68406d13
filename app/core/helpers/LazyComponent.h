// A component that is looked up when it's first used, and made when it's missing.
#pragma once
#include <functional>
#include <optional>

#include "engine/scene/World.h"

namespace vorlix {

/// Where to look, hidden objects included.
enum LazySearch { MODE_DIRECT, MODE_IN_CHILDREN, MODE_IN_PARENT, MODE_IN_SCENE };

/// LazyComponent<Image> m_icon{this, "Icon", MODE_DIRECT, true}. `LazyComponent<>` is the object itself.
template <class T = Object>
class LazyComponent {
 public:
  explicit LazyComponent(std::function<T*()> factory) : m_factory(std::move(factory)) {}
  LazyComponent(Component* start, int searchMode, bool isAddable) : LazyComponent(start, "", searchMode, isAddable) {}
  LazyComponent(Component* start, std::string hierarchyPath, int searchMode, bool isAddable)
      : m_factory([start = Ref<Component>(start), path = std::move(hierarchyPath), searchMode, isAddable] {
          return GetComponent(start.Get(), path, searchMode, isAddable);
        }) {}

  /// Null when there's none. What was found once is kept.
  T* Get() const {
    if (m_factory) m_value = std::exchange(m_factory, nullptr)();
    return m_value.Get();
  }
  operator T*() const { return Get(); }
  T* operator->() const { return Get() ? m_value.Get() : throw DeadReference(); }

  static T* GetComponent(Component* start, std::string_view path, int searchMode, bool isAddable) {
    Object* object = start && start->IsLive() ? &start->GetObject() : nullptr;
    if (object && !path.empty()) object = object->Find(path);
    if constexpr (std::is_same_v<T, Object>) {
      return object;
    } else {
      if (!object) return nullptr;
      T* found = object->Get<T>();
      if (!found && searchMode == MODE_IN_CHILDREN) found = object->GetBelow<T>(true);
      if (!found && searchMode == MODE_IN_PARENT) found = object->GetAbove<T>();
      if (!found && searchMode == MODE_IN_SCENE) found = World::FindFirst<T>(true);
      return found || !isAddable ? found : &object->Add<T>();
    }
  }

 private:
  mutable std::function<T*()> m_factory;  // until the first use
  mutable Ref<T> m_value;
};

}  // namespace vorlix
