// Described values as JSON and MessagePack. Members keep their declared order; fractions their exact value.
#pragma once
#include "engine/base/values/Bytes.h"
#include "engine/reflect/Description.h"

namespace vorlix {

enum class JsonStyle {
  Usual,  // enumerations by name, members without a value left out
  Plain,  // enumerations as numbers, null for no value
  Ascii,  // as usual, all beyond ASCII escaped: for headers
};

std::string ToJson(const Type& type, const void* value, JsonStyle style);
Bytes ToMessagePack(const Type& type, const void* value);
/// Raise std::runtime_error with the place of the fault.
void FromJson(std::string_view text, const Type& type, void* value);
void FromMessagePack(ByteView bytes, const Type& type, void* value);

template <class T>
std::string ToJson(const T& value, JsonStyle style = JsonStyle::Usual) {
  return ToJson(TypeOf<T>(), &value, style);
}
template <class T>
T FromJson(std::string_view text) {
  T value{};
  FromJson(text, TypeOf<T>(), &value);
  return value;
}
template <class T>
Bytes ToMessagePack(const T& value) {
  return ToMessagePack(TypeOf<T>(), &value);
}
template <class T>
T FromMessagePack(ByteView bytes) {
  T value{};
  FromMessagePack(bytes, TypeOf<T>(), &value);
  return value;
}

}  // namespace vorlix
