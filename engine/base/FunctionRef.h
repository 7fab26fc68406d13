// A function handed down for the length of a call: no copy, no allocation.
#pragma once
#include <memory>
#include <type_traits>
#include <utility>

namespace vorlix {

template <class>
class FunctionRef;

template <class R, class... Args>
class FunctionRef<R(Args...)> {
 public:
  template <class F>
  requires(!std::is_same_v<std::remove_cvref_t<F>, FunctionRef>) FunctionRef(F&& function)
      : m_function((void*)std::addressof(function)), m_call([](void* f, Args... args) -> R {
          return (*static_cast<std::remove_reference_t<F>*>(f))(std::forward<Args>(args)...);
        }) {}
  R operator()(Args... args) const { return m_call(m_function, std::forward<Args>(args)...); }

 private:
  void* m_function;
  R (*m_call)(void*, Args...);
};

}  // namespace vorlix
