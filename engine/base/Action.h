// Callbacks that end with their owner, and events that raise them.
#pragma once
#include <concepts>
#include <functional>
#include <memory>
#include <tuple>
#include <vector>

#include "engine/base/Guard.h"
#include "engine/base/Ref.h"

namespace vorlix {

/// Finds the copy's counterpart of an object inside a copied tree; others stay themselves.
using Twin = std::function<Referable*(Referable*)>;

template <class>
class Delegate;

/// An owner, an operation and bound values: {this, &Page::OnRow, row}. After the owner's end it does nothing and
/// gives a default result. Two are equal when owner, operation and values are.
template <class R, class... Args>
class Delegate<R(Args...)> {
 public:
  /// What a delegate of another room is made of; see `Callable` for scripts.
  struct Call {
    virtual ~Call() = default;
    virtual bool IsLive() const { return true; }
    virtual R Run(Args... args) const = 0;
    virtual bool Equals(const Call& other) const { return this == &other; }
    virtual std::shared_ptr<const Call> InCopy(const Twin&) const { return nullptr; }  // null: as it is
  };

  Delegate() = default;
  Delegate(std::nullptr_t) {}
  Delegate(std::shared_ptr<const Call> call) : m_call(std::move(call)) {}

  /// The operation gets the bound values and then what the event hands over; it may leave the latter out.
  template <class Owner, class Class, class Result, class... Parameters, class... Bound>
  requires std::derived_from<Owner, Class> Delegate(Owner* owner, Result (Class::*operation)(Parameters...),
                                                    Bound... bound)
      : m_call(std::make_shared<Member<Class, Result (Class::*)(Parameters...), std::decay_t<Bound>...>>(
            owner, operation, bound...)) {}
  template <class Owner, class Class, class Result, class... Parameters, class... Bound>
  requires std::derived_from<Owner, Class> Delegate(Owner* owner, Result (Class::*operation)(Parameters...) const,
                                                    Bound... bound)
      : m_call(std::make_shared<Member<Class, Result (Class::*)(Parameters...) const, std::decay_t<Bound>...>>(
            owner, operation, bound...)) {}

  /// A function that ends with its owner.
  template <std::derived_from<Referable> Owner, class F>
  requires std::invocable<F&, Args...> Delegate(Owner* owner, F function)
      : m_call(std::make_shared<Function<F>>(owner, true, std::move(function))) {}
  /// A function that holds nothing that can die.
  template <class F>
  requires(std::invocable<F&, Args...> && !std::same_as<std::decay_t<F>, Delegate>) Delegate(F function)
      : m_call(std::make_shared<Function<F>>(nullptr, false, std::move(function))) {}

  R operator()(Args... args) const {
    if (!*this) return R();
    auto call = m_call;  // the callback may replace the field that it was called through
    return call->Run(std::forward<Args>(args)...);
  }
  explicit operator bool() const { return m_call && m_call->IsLive(); }
  friend bool operator==(const Delegate& a, const Delegate& b) {
    return a.m_call == b.m_call || (a.m_call && b.m_call && a.m_call->Equals(*b.m_call));
  }
  friend bool operator==(const Delegate& a, std::nullptr_t) { return !a; }

  Delegate InCopy(const Twin& twin) const {
    auto moved = m_call ? m_call->InCopy(twin) : nullptr;
    return moved ? Delegate(std::move(moved)) : *this;
  }

 private:
  template <class Class, class Operation, class... Bound>
  struct Member final : Call {
    Ref<Class> owner;
    Operation operation;
    std::tuple<Bound...> bound;

    Member(Class* o, Operation op, Bound... b) : owner(o), operation(op), bound(std::move(b)...) {}
    bool IsLive() const override { return bool(owner); }
    R Run(Args... args) const override {
      return std::apply(
          [&](const Bound&... values) -> R {
            if constexpr (std::invocable<Operation, Class&, const Bound&..., Args...>)
              return R(std::invoke(operation, *owner, values..., std::forward<Args>(args)...));
            else
              return R(std::invoke(operation, *owner, values...));
          },
          bound);
    }
    bool Equals(const Call& other) const override {
      if constexpr ((std::equality_comparable<Bound> && ...)) {
        auto* same = dynamic_cast<const Member*>(&other);
        return same && owner == same->owner && operation == same->operation && bound == same->bound;
      }
      return this == &other;
    }
    std::shared_ptr<const Call> InCopy(const Twin& twin) const override {
      auto copy = std::make_shared<Member>(*this);
      copy->owner = static_cast<Class*>(twin(owner.Get()));
      return copy;
    }
  };

  template <class F>
  struct Function final : Call {
    Ref<Referable> owner;
    bool isOwned;
    mutable F function;

    Function(Referable* o, bool owned, F f) : owner(o), isOwned(owned), function(std::move(f)) {}
    bool IsLive() const override { return !isOwned || owner; }
    R Run(Args... args) const override { return R(function(std::forward<Args>(args)...)); }
  };

  std::shared_ptr<const Call> m_call;
};

template <class... Args>
using Action = Delegate<void(Args...)>;

/// Raises its listeners in the order in which they came, each inside a guard. It calls a copy of the list, so a
/// listener may remove itself, clear the event or destroy its own page.
template <class... Args>
class Event {
 public:
  void Add(Action<Args...> listener) { Change().push_back(std::move(listener)); }
  /// Removes the newest listener that's equal.
  void Remove(const Action<Args...>& listener) {
    auto& list = Change();
    for (size_t i = list.size(); i-- > 0;)
      if (list[i] == listener) return void(list.erase(list.begin() + i));
  }
  /// Removes all that code added; what the template bound stays.
  void Clear() { m_added.reset(); }
  /// Makes this the only one that code added.
  void Set(Action<Args...> listener) {
    Clear();
    Add(std::move(listener));
  }
  /// Binds for good, as templates do: copies of the object have the binding too.
  void Bind(Action<Args...> listener) { m_bound.push_back(std::move(listener)); }

  bool IsEmpty() const { return m_bound.empty() && (!m_added || m_added->empty()); }
  void Raise(Args... args) const {
    auto added = m_added;
    if (!m_bound.empty())
      for (auto& listener : std::vector(m_bound)) Run(listener, args...);
    if (added)
      for (auto& listener : *added) Run(listener, args...);
  }

  void CopyBindings(const Event& from, const Twin& twin) {
    m_bound.clear();
    for (auto& listener : from.m_bound) m_bound.push_back(listener.InCopy(twin));
  }

 private:
  using List = std::vector<Action<Args...>>;

  List& Change() {
    if (!m_added)
      m_added = std::make_shared<List>();
    else if (m_added.use_count() > 1)
      m_added = std::make_shared<List>(*m_added);
    std::erase_if(*m_added, [](auto& listener) { return !listener; });
    return *m_added;
  }
  static void Run(const Action<Args...>& listener, const Args&... args) {
    Guard("event", [&] { listener(args...); });
  }

  List m_bound;
  std::shared_ptr<List> m_added;
};

}  // namespace vorlix
