// Bytes in and out, little-endian; a reader never goes past the end of its data.
#pragma once
#include <cstdint>
#include <cstring>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace vorlix {

using Bytes = std::vector<uint8_t>;
using ByteView = std::span<const uint8_t>;

inline ByteView AsBytes(std::string_view text) { return {reinterpret_cast<const uint8_t*>(text.data()), text.size()}; }
inline std::string_view AsText(ByteView bytes) { return {reinterpret_cast<const char*>(bytes.data()), bytes.size()}; }

struct ByteWriter {
  Bytes data;

  template <class T>
  void Put(T value) {
    static_assert(std::is_arithmetic_v<T> || std::is_enum_v<T>);
    auto* bytes = reinterpret_cast<const uint8_t*>(&value);
    data.insert(data.end(), bytes, bytes + sizeof value);
  }
  void PutBytes(ByteView bytes) { data.insert(data.end(), bytes.begin(), bytes.end()); }
  void PutVarint(uint64_t value);  // LEB128: 300 is ac 02
};

/// Reading past the end raises `EndOfData` and leaves the position where it was.
struct EndOfData : std::runtime_error {
  EndOfData() : std::runtime_error("data ends too early") {}
};

struct ByteReader {
  ByteView data;
  size_t position = 0;

  size_t Left() const { return data.size() - position; }
  template <class T>
  T Get() {
    T value;
    std::memcpy(&value, Take(sizeof value).data(), sizeof value);
    return value;
  }
  ByteView Take(size_t count) {
    if (count > Left()) throw EndOfData();
    position += count;
    return data.subspan(position - count, count);
  }
  uint64_t GetVarint();
};

std::string ToHex(ByteView bytes);  // lower case, without blanks
/// Blanks between the digits are skipped; raises std::invalid_argument for anything else.
Bytes FromHex(std::string_view text);
std::string ToBase64(ByteView bytes);
/// Empty result and false for a text that isn't strict Base64.
bool FromBase64(std::string_view text, Bytes& bytes);

}  // namespace vorlix
