// A text that can also be absent, as the service has them: an absent one isn't written.
#pragma once
#include "engine/reflect/Codec.h"

namespace vorlix {

class NullableText : public std::string {
 public:
  NullableText() = default;
  template <class T>
  requires std::constructible_from<std::string, T> NullableText(T&& text)
      : std::string(std::forward<T>(text)), m_hasValue(true) {}
  bool HasValue() const { return m_hasValue || !empty(); }

 private:
  bool m_hasValue = false;
};

template <>
struct Codec<NullableText> {
  static void Read(Reader& from, NullableText& value) {
    value = from.GetKind() == Reader::Kind::Null ? NullableText() : NullableText(from.ToText());
  }
  static void Write(Writer& to, const NullableText& value) { value.HasValue() ? to.Text(value) : to.Null(); }
  static bool IsNull(const NullableText& value) { return !value.HasValue(); }
};

}  // namespace vorlix
