// The things of a scene: a tree of named objects, each with a place in the world and components.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/values/Maths.h"
#include "engine/scene/Component.h"

namespace vorlix {

struct Scene;

class Object final : public Referable {
 public:
  /// A new object below a parent, or at the root of the current scene.
  static Object& Make(std::string name, Object* parent = nullptr);
  /// Takes the object and all below it out of the tree: references test as none at once. It can still be read until
  /// the frame ends.
  void Destroy();
  /// A copy with its whole tree; references, declared children and template bindings inside it point into the copy.
  Object& Copy(Object* parent) const;

  const std::string& GetName() const { return m_name; }
  void SetName(std::string name) { m_name = std::move(name); }
  int layer = 0;  // what cameras choose by
  void SetLayerOfAll(int newLayer);

  // The tree. Siblings are drawn in their order, the last one on top.
  Object* GetParent() const { return m_parent; }
  /// Keeps its local placement, or where it stands in the world.
  void SetParent(Object* parent, bool keepWorldPlace = false);
  const std::vector<Object*>& GetChildren() const { return m_children; }
  Object* GetChild(size_t index) const { return index < m_children.size() ? m_children[index] : nullptr; }
  int GetSiblingIndex() const;
  void SetSiblingIndex(int index);  // beyond the end means last
  void SetLast() { SetSiblingIndex(1 << 30); }
  void DestroyChildren();
  Scene* GetScene() const;
  std::string GetPath() const;  // for messages

  void SetActive(bool active);
  bool IsActive() const { return m_isActive; }
  bool IsActiveInHierarchy() const { return m_isShown; }

  // Searches. Names are compared to the letter; blanks count.
  /// By "/" path from here, hidden ones too.
  Object* Find(std::string_view path) const;
  /// The first active one of that name, depth first, itself included.
  Object* FindByName(std::string_view name);

  template <class T>
  T& Add() {
    return static_cast<T&>(Add(ClassOf<T>()));
  }
  Component& Add(const ClassInfo& type);
  const std::vector<Component*>& GetComponents() const { return m_components; }
  template <class T>
  T* Get() const;
  template <class T>
  T& GetOrAdd() {
    auto* found = Get<T>();
    return found ? *found : Add<T>();
  }
  // In hierarchy order, itself included; hidden ones only when asked for.
  template <class T>
  T* GetBelow(bool hiddenToo = false) const;
  template <class T>
  std::vector<T*> GetAllBelow(bool hiddenToo = false) const;
  template <class T>
  T* GetAbove() const;  // itself included

  // The place, relative to the parent.
  Vec3 GetPosition() const { return m_position; }
  Quat GetRotation() const { return m_rotation; }
  Vec3 GetAngles() const { return ToEuler(m_rotation); }
  Vec3 GetScale() const { return m_scale; }
  void SetPosition(Vec3 position) {
    if (Stepping::now || m_steps) KeepPosition();
    m_position = position, ForgetWorld();
  }
  void SetRotation(Quat rotation) {
    if (Stepping::now || m_steps) KeepRotation();
    m_rotation = rotation, ForgetWorld();
  }
  void SetAngles(Vec3 degrees) { SetRotation(FromEuler(degrees)); }
  void SetScale(Vec3 scale) { m_scale = scale, ForgetWorld(); }
  // And in the world.
  const Mat4& GetWorld() const;
  Vec3 GetWorldPosition() const { return Vec3(GetWorld()[3]); }
  Quat GetWorldRotation() const;
  void SetWorldPosition(Vec3 position);
  void SetWorldRotation(Quat rotation);
  Vec3 GetForward() const { return GetWorldRotation() * Forward; }
  /// Where it's drawn: what moves in fixed steps, or stands on something that does, is between its last two places
  /// then, as far as `World::StepShare` says. What goes further than anybody rides in a step has jumped: it isn't
  /// dragged along. Everything that follows such a thing once a frame follows this.
  Mat4 GetShownWorld() const;
  Vec3 GetShownPosition() const { return Vec3(GetShownWorld()[3]); }
  Quat GetShownRotation() const;

  static void Describe(Description<Object>& type);

 private:
  friend class Component;
  friend struct Loop;
  friend struct Assembly;
  explicit Object(std::string name) : m_name(std::move(name)), m_madeInStep(Stepping::now) {}
  ~Object() override;
  void Attach(Object* parent);  // as the last child, or the last root
  void Detach();
  void Refresh();  // after a change of flags or parents: who is shown, and the hooks that tell it
  bool UpdateShown();
  void UpdateHooks();
  void ForgetWorld();
  void End();
  template <class Use>
  bool Visit(bool hiddenToo, const Use& use) const;  // until `use` returns true

  /// Where it stood before the last fixed step that moved it.
  struct Stepping {
    static inline int now = 0, last = 0;  // the running step and the last one, counted from 1; 0 is none
    Vec3 position{0}, way{0};             // the way that it went in the step before
    Quat rotation{1, 0, 0, 0};
    int moved = 0, turned = 0;  // in which step
  };
  void KeepPosition();
  void KeepRotation();
  bool HasJustStepped() const;
  Vec3 ShownLocalPosition() const;
  Quat ShownLocalRotation() const;

  std::string m_name;
  Object* m_parent = nullptr;
  Scene* m_scene = nullptr;  // of a root
  std::vector<Object*> m_children;
  std::vector<Component*> m_components;
  Vec3 m_position{0}, m_scale{1};
  Quat m_rotation{1, 0, 0, 0};
  mutable Mat4 m_world{1};
  mutable bool m_isWorldKnown = false;
  bool m_isActive = true, m_isShown = false, m_isEnding = false;
  Object* m_copy = nullptr;  // its counterpart while a tree is being copied
  int m_madeInStep;
  std::unique_ptr<Stepping> m_steps;  // only of what has moved in one
};

template <class Use>
bool Object::Visit(bool hiddenToo, const Use& use) const {
  if (!hiddenToo && !m_isShown) return false;
  for (auto* component : m_components)
    if (use(component)) return true;
  for (auto* child : m_children)
    if (child->Visit(hiddenToo, use)) return true;
  return false;
}

template <class T>
T* Object::Get() const {
  for (auto* component : m_components)
    if (auto* found = dynamic_cast<T*>(component)) return found;
  return nullptr;
}

template <class T>
T* Object::GetBelow(bool hiddenToo) const {
  T* found = nullptr;
  Visit(hiddenToo, [&](Component* component) { return (found = dynamic_cast<T*>(component)) != nullptr; });
  return found;
}

template <class T>
std::vector<T*> Object::GetAllBelow(bool hiddenToo) const {
  std::vector<T*> all;
  Visit(hiddenToo, [&](Component* component) {
    if (auto* found = dynamic_cast<T*>(component)) all.push_back(found);
    return false;
  });
  return all;
}

template <class T>
T* Object::GetAbove() const {
  for (auto* object = this; object; object = object->m_parent)
    if (auto* found = object->Get<T>()) return found;
  return nullptr;
}

template <class T>
T* Component::Get() const {
  return m_object->Get<T>();
}

}  // namespace vorlix
