// How pages notice changes: all that a picture or a layout depends on, boiled down to one number each.
#pragma once
#include <cstring>
#include <string_view>

#include "engine/base/values/Maths.h"

namespace vorlix {

/// Two equal ones mean that nothing has changed in between.
class Fingerprint {
 public:
  template <class... T>
  void Add(const T&... values) {
    (AddOne(values), ...);
  }
  uint64_t Get() const { return m_value; }
  bool operator==(const Fingerprint&) const = default;

 private:
  void Mix(uint64_t word) {
    m_value = (m_value ^ word) * 0x9fb21c651e98df25ull;
    m_value ^= m_value >> 32;
  }
  void AddOne(std::string_view text) {
    Mix(text.size());
    while (text.size() >= 8) {
      uint64_t word;
      std::memcpy(&word, text.data(), 8);
      Mix(word), text.remove_prefix(8);
    }
    uint64_t rest = 0;
    std::memcpy(&rest, text.data(), text.size());
    Mix(rest);
  }
  void AddOne(const std::string& text) { AddOne(std::string_view(text)); }
  void AddOne(const Vec2& v) { AddOne(std::string_view(reinterpret_cast<const char*>(&v), sizeof v)); }
  void AddOne(const Vec3& v) { AddOne(std::string_view(reinterpret_cast<const char*>(&v), sizeof v)); }
  void AddOne(const Quat& v) { AddOne(std::string_view(reinterpret_cast<const char*>(&v), sizeof v)); }
  void AddOne(const Colour& v) { AddOne(std::string_view(reinterpret_cast<const char*>(&v), sizeof v)); }
  template <class T>
  requires(std::is_scalar_v<T>) void AddOne(T value) {
    uint64_t word = 0;
    std::memcpy(&word, &value, sizeof value);
    Mix(word);
  }

  uint64_t m_value = 0x2545f4914f6cdd1d;
};

/// What a page's layout depends on, and what else its picture does.
struct Signature {
  Fingerprint layout, look;
};

}  // namespace vorlix
