// The names of an enumeration's values, taken from its own source text.
#pragma once
#include <array>
#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

namespace vorlix {

struct EnumName {
  std::string_view name;
  int64_t value;
};

template <auto V>
consteval std::string_view SourceNameOf() {
  std::string_view text = __PRETTY_FUNCTION__;
  text = text.substr(text.find("V = ") + 4);
  text = text.substr(0, text.find_first_of(";]"));
  if (text.front() == '(') return {};  // a value without a name shows as a cast
  text = text.substr(text.rfind(':') + 1);
  // A name that C++ keeps for itself is written with an underscore behind it: NULL_ is "NULL".
  return text.back() == '_' ? text.substr(0, text.size() - 1) : text;
}

std::vector<EnumName> WithNames(std::span<const EnumName> all);

/// Values from -1 to 62 are found by themselves. An enumeration that goes further, or whose names aren't C++ names,
/// has a function beside it: `inline std::vector<EnumName> NamesOf(ErrorCode) { return {{"NotFound", 404}, …}; }`
template <class E>
requires std::is_enum_v<E>
const std::vector<EnumName>& EnumNames() {
  static const std::vector<EnumName> names = [] {
    if constexpr (requires { NamesOf(E{}); }) {
      return NamesOf(E{});
    } else {
      return []<size_t... I>(std::index_sequence<I...>) {
        static constexpr std::array all{EnumName{SourceNameOf<static_cast<E>(int(I) - 1)>(), int64_t(I) - 1}...};
        return WithNames(all);
      }
      (std::make_index_sequence<64>());
    }
  }();
  return names;
}

/// A value that has no name of its own is shown as its flags ("Power, Cadence"), else as a number.
std::string NameIn(const std::vector<EnumName>& names, int64_t value);
/// 0 for an unknown name.
int64_t ValueIn(const std::vector<EnumName>& names, std::string_view name);

template <class E>
std::string NameOf(E value) {
  return NameIn(EnumNames<E>(), int64_t(value));
}
template <class E>
E EnumOf(std::string_view name) {
  return E(ValueIn(EnumNames<E>(), name));
}

}  // namespace vorlix
