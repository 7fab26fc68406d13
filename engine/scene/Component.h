// What an object can do. A component lives on one object and has hooks that the frame loop calls.
#pragma once
#include <string_view>
#include <vector>

#include "engine/base/Step.h"
#include "engine/reflect/Description.h"

namespace vorlix {

class Object;
class ChildBase;

class Component : public StepOwner {
 public:
  Object& GetObject() const { return *m_object; }
  const ClassInfo& GetClass() const { return *m_class; }
  // Shorthands for the object's own operations.
  const std::string& GetName() const;
  void SetActive(bool active) const;
  bool IsActive() const;             // the object's own flag
  bool IsActiveInHierarchy() const;  // no ancestor is hidden either
  Object* Find(std::string_view path) const;
  template <class T>
  T* Get() const;  // a component beside this one

  void SetEnabled(bool enabled);
  bool IsEnabled() const { return m_isEnabled; }
  bool MayRunSteps() const override { return IsLive() && (!m_object || IsActiveInHierarchy()); }
  /// Takes this component off its object; the object stays.
  void Destroy();

  // Hooks, in this order. Leave them public when overriding.
  virtual void OnCreated() {}  // inside the call that makes the component; its declared children are bound
  virtual void OnEnabled() {}  // each time it becomes active in the hierarchy
  virtual void OnStarted() {}  // once, before its first fixed step or frame
  virtual void OnFixedStep() {}
  virtual void OnFrame() {}
  virtual void OnLateFrame() {}
  virtual void OnDisabled() {}
  virtual void OnDestroyed() {}
  virtual void OnParentChanged() {}
  virtual void OnAppPaused(bool) {}
  virtual void OnAppQuitting() {}

  /// Paths among the declared children that don't exist or lead to another kind of component.
  std::vector<std::string> MissingChildren() const;
  /// Empties the texts among them.
  void ForgetSamples() const;

  /// Which of the loop's hooks a class has; the others are never called.
  template <class T>
  static constexpr uint8_t HooksOf() {
    using None = void (Component::*)();
    return (std::same_as<decltype(&T::OnFixedStep), None> ? 0 : Fixed) |
           (std::same_as<decltype(&T::OnFrame), None> ? 0 : Frame) |
           (std::same_as<decltype(&T::OnLateFrame), None> ? 0 : Late);
  }

 private:
  friend class Object;
  friend class ChildBase;
  friend struct Loop;
  friend struct Assembly;
  enum : uint8_t { Fixed = 1, Frame = 2, Late = 4, Start = 8 };

  Object* m_object = nullptr;
  const ClassInfo* m_class = nullptr;
  ChildBase* m_children = nullptr;  // declared with `Child`, newest first
  Component* m_copy = nullptr;      // its counterpart while a tree is being copied
  bool m_isEnabled = true, m_isCreated = false, m_isOn = false, m_isStarted = false;
  uint8_t m_listed = 0;  // lists of the loop that hold it
};

}  // namespace vorlix
