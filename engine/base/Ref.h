// Weak references: nothing in the app keeps an object alive by pointing at it, and nothing calls the dead.
#pragma once
#include <cstddef>
#include <stdexcept>
#include <type_traits>
#include <utility>

namespace vorlix {

struct DeadReference : std::runtime_error {
  DeadReference() : std::runtime_error("a reference to nothing was used") {}
};

/// What a `Ref` can point at. References are counted without locks: they belong to the main thread.
class Referable {
 public:
  Referable() = default;
  Referable(const Referable&) {}  // a copy starts without references
  Referable& operator=(const Referable&) { return *this; }
  virtual ~Referable() {
    if (!m_link) return;
    m_link->target = nullptr;
    m_link->Release();
  }
  bool IsLive() const { return m_live; }

 protected:
  /// From now on references test as none. They can still be read until the object is freed.
  void Retire() { m_live = false; }

 private:
  template <class>
  friend class Ref;

  struct Link {
    Referable* target;
    int holders;
    void Release() {
      if (--holders == 0) delete this;
    }
  };
  Link* GetLink() {
    if (!m_link) m_link = new Link{this, 1};
    return m_link;
  }

  Link* m_link = nullptr;
  bool m_live = true;
};

/// Points at an object without owning it; tests as none from the moment the object is destroyed.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(std::nullptr_t) {}
  Ref(T* target)
      : m_link(target ? static_cast<Referable*>(const_cast<std::remove_const_t<T>*>(target))->GetLink() : nullptr) {
    Hold();
  }
  Ref(T& target) : Ref(&target) {}
  Ref(const Ref& other) : m_link(other.m_link) { Hold(); }
  Ref(Ref&& other) noexcept : m_link(std::exchange(other.m_link, nullptr)) {}
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : m_link(other.m_link) { Hold(); }
  ~Ref() {
    if (m_link) m_link->Release();
  }
  Ref& operator=(Ref other) noexcept {
    std::swap(m_link, other.m_link);
    return *this;
  }

  /// The target while it lives, else null.
  T* Get() const {
    return m_link && m_link->target && m_link->target->IsLive() ? static_cast<T*>(m_link->target) : nullptr;
  }
  explicit operator bool() const { return m_link && m_link->target && m_link->target->IsLive(); }
  /// Also works on a target that was destroyed in this frame; raises `DeadReference` for anything that's gone.
  T* operator->() const {
    if (!m_link || !m_link->target) throw DeadReference();
    return static_cast<T*>(m_link->target);
  }
  T& operator*() const { return *operator->(); }

  friend bool operator==(const Ref& a, const Ref& b) { return a.Get() == b.Get(); }
  friend bool operator==(const Ref& a, const T* b) { return a.Get() == b; }
  friend bool operator==(const Ref& a, std::nullptr_t) { return !a; }

 private:
  template <class>
  friend class Ref;
  void Hold() {
    if (m_link) ++m_link->holders;
  }

  Referable::Link* m_link = nullptr;
};

}  // namespace vorlix
