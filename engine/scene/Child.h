// Declared children: a view says in one line what it looks up and of which kind.
//
//   Child<Button> m_btnSetting{this, "BtnSetting"};
//   Child<Image> m_map{this, "Map", Optional};
//   Children<Text> m_distances{this, "Line/text_distance_{0}", 1, 5};
//
// They are bound when the component is created, hidden children included, and stay bound when the child moves away.
#pragma once
#include "engine/scene/Object.h"

namespace vorlix {

enum Need { Required, Optional };

class ChildBase {
 public:
  ChildBase(const ChildBase&) = delete;
  ChildBase& operator=(const ChildBase&) = delete;  // a copied view finds its own
  virtual ~ChildBase() = default;

 protected:
  ChildBase(Component* owner, std::string_view path, Need need)
      : m_path(path), m_need(need), m_next(owner->m_children) {
    owner->m_children = this;
  }
  virtual void Bind(const Object& from) = 0;
  virtual void AddMissing(const Object& from, std::vector<std::string>& missing) const = 0;
  virtual void ForgetSample(const Object& from) const = 0;
  [[noreturn]] void RaiseMissing() const;

  std::string_view m_path;  // a literal
  Need m_need;

 private:
  friend class Component;
  friend class Object;
  friend struct Assembly;
  ChildBase* m_next;
};

/// "" is the owner's own object.
template <class T>
T* FindChild(const Object& from, std::string_view path) {
  const Object* object = path.empty() ? &from : from.Find(path);
  if constexpr (std::same_as<T, Object>)
    return const_cast<Object*>(object);
  else
    return object ? object->Get<T>() : nullptr;
}

/// What a text or a line shows by itself is a sample of what the view will fill in.
template <class T>
void ForgetSampleOf(T* target) {
  if constexpr (requires { target->ForgetSample(); })
    if (target) target->ForgetSample();
}

template <class T = Object>
class Child final : public ChildBase {
 public:
  Child(Component* owner, std::string_view path, Need need = Required) : ChildBase(owner, path, need) {}
  T* Get() const { return m_target.Get(); }
  explicit operator bool() const { return bool(m_target); }
  /// Raises an error that names the path when the template has no such child.
  T* operator->() const {
    if (!m_wasFound) RaiseMissing();
    return m_target.operator->();
  }
  T& operator*() const { return *operator->(); }

 private:
  void Bind(const Object& from) override {
    m_target = FindChild<T>(from, m_path);
    m_wasFound = bool(m_target);
  }
  void AddMissing(const Object& from, std::vector<std::string>& missing) const override {
    if (m_need == Required && !FindChild<T>(from, m_path)) missing.emplace_back(m_path);
  }
  void ForgetSample(const Object& from) const override { ForgetSampleOf(FindChild<T>(from, m_path)); }
  Ref<T> m_target;
  bool m_wasFound = false;
};

/// Described like a field, so that scripts reach the child through its view: `page.BtnRide:SetInteractable(false)`.
template <class T>
struct Codec<Child<T>> {
  static void Read(Reader&, Child<T>&) { throw std::runtime_error("a declared child is found, not set"); }
  static void Write(Writer& to, const Child<T>& value) { Codec<Ref<T>>::Write(to, value.Get()); }
  static bool IsNull(const Child<T>& value) { return !value; }
};

/// Numbered children: "{0}" in the path counts from the first number on. With a count, so many are there; without
/// one, as many as the template has, but at least one when they're required.
template <class T = Object>
class Children final : public ChildBase {
 public:
  Children(Component* owner, std::string_view path, int first, int count = 0, Need need = Required)
      : ChildBase(owner, path, need), m_first(first), m_count(count) {}
  size_t size() const { return m_targets.size(); }
  T& operator[](size_t index) const {
    if (index >= m_targets.size()) RaiseMissing();
    return *m_targets[index];
  }
  auto begin() const { return m_targets.begin(); }
  auto end() const { return m_targets.end(); }

 private:
  std::string PathOf(int number) const {
    std::string path(m_path);
    size_t place = path.find("{0}");
    return place == path.npos ? path : path.replace(place, 3, std::to_string(number));
  }
  void Bind(const Object& from) override {
    m_targets.clear();
    for (int i = 0; m_count == 0 || i < m_count; ++i) {
      T* target = FindChild<T>(from, PathOf(m_first + i));
      if (!target) break;
      m_targets.push_back(target);
    }
  }
  void AddMissing(const Object& from, std::vector<std::string>& missing) const override {
    for (int i = 0; m_need == Required && i < std::max(m_count, 1); ++i)
      if (!FindChild<T>(from, PathOf(m_first + i))) missing.push_back(PathOf(m_first + i));
  }
  void ForgetSample(const Object& from) const override {
    for (int i = 0; m_count == 0 || i < m_count; ++i) {
      T* target = FindChild<T>(from, PathOf(m_first + i));
      if (!target) break;
      ForgetSampleOf(target);
    }
  }
  int m_first, m_count;
  std::vector<Ref<T>> m_targets;
};

}  // namespace vorlix
