// Callbacks that hand over one value of any type: the editor's timers, messages and clicks share them.
#pragma once
#include <any>

#include "engine/base/Action.h"

namespace vorlix {

/// A value whose type only sender and receiver know. An object is handed over as a `Ref`.
class ccData {
 public:
  ccData() = default;
  ccData(std::nullptr_t) {}
  template <class T>
  requires(!std::same_as<T, ccData>) ccData(T value)
      : m_value(std::move(value)), m_areEqual([](const std::any& a, const std::any& b) {
          return std::any_cast<const T&>(a) == std::any_cast<const T&>(b);
        }) {}

  /// Null when it's of another type.
  template <class T>
  const T* As() const {
    return std::any_cast<T>(&m_value);
  }
  explicit operator bool() const { return m_value.has_value(); }
  friend bool operator==(const ccData& a, const ccData& b) {
    return a.m_value.type() == b.m_value.type() && (!a || a.m_areEqual(a.m_value, b.m_value));
  }

 private:
  std::any m_value;
  bool (*m_areEqual)(const std::any&, const std::any&) = nullptr;
};

using ccCallback = Action<const ccData&>;

}  // namespace vorlix
