// Setters that tell whether anything changed, so that only then others hear of it.
#pragma once
#include "engine/base/Ref.h"
#include "engine/base/values/Maths.h"

namespace vorlix {

struct A_SetPropertyUtility {
  template <class T>
  static bool SetStruct(T& current, const T& value) {
    if (current == value) return false;
    current = value;
    return true;
  }
  static bool SetColor(Colour& current, const Colour& value) { return SetStruct(current, value); }
  /// For objects: the same one, or none again, is no change.
  template <class T>
  static bool SetClass(Ref<T>& current, T* value) {
    if (current == value) return false;
    current = value;
    return true;
  }
};

}  // namespace vorlix
