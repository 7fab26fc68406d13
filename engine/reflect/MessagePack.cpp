#include <fmt/format.h>

#include <bit>
#include <cmath>

#include "engine/reflect/Json.h"

namespace vorlix {
namespace {

class PackWriter final : public Writer {
 public:
  Bytes out;

  void Null() override { Byte(0xc0); }
  void Bool(bool value) override { Byte(value ? 0xc3 : 0xc2); }
  void Integer(int64_t value) override {
    if (value >= 0) {
      if (value < 0x80)
        Byte(uint8_t(value));
      else if (value <= 0xff)
        Byte(0xcc), Big(uint8_t(value));
      else if (value <= 0xffff)
        Byte(0xcd), Big(uint16_t(value));
      else if (value <= 0xffffffff)
        Byte(0xce), Big(uint32_t(value));
      else
        Byte(0xcf), Big(uint64_t(value));
    } else if (value >= -32)
      Byte(uint8_t(value));
    else if (value >= INT8_MIN)
      Byte(0xd0), Big(uint8_t(value));
    else if (value >= INT16_MIN)
      Byte(0xd1), Big(uint16_t(value));
    else if (value >= INT32_MIN)
      Byte(0xd2), Big(uint32_t(value));
    else
      Byte(0xd3), Big(uint64_t(value));
  }
  // Fractions always take 64 bits: that's what the service reads. A float goes through its shortest text, so that
  // 70.3f arrives as 70.3.
  void Single(float value) override { Number(std::isfinite(value) ? std::stod(fmt::format("{}", value)) : 0); }
  void Number(double value) override { Byte(0xcb), Big(std::bit_cast<uint64_t>(std::isfinite(value) ? value : 0)); }
  void Text(std::string_view value) override {
    if (value.size() < 32)
      Byte(uint8_t(0xa0 | value.size()));
    else if (value.size() <= 0xff)
      Byte(0xd9), Big(uint8_t(value.size()));
    else
      Length(0xda, value.size());
    out.insert(out.end(), value.begin(), value.end());
  }
  void BeginList(size_t count) override { count < 16 ? Byte(uint8_t(0x90 | count)) : Length(0xdc, count); }
  void EndList() override {}
  void BeginMap(size_t count) override { count < 16 ? Byte(uint8_t(0x80 | count)) : Length(0xde, count); }
  void Name(std::string_view name) override { Text(name); }
  void EndMap() override {}

 private:
  void Byte(uint8_t byte) { out.push_back(byte); }
  template <class T>
  void Big(T value) {
    for (int shift = int(sizeof value) * 8 - 8; shift >= 0; shift -= 8) Byte(uint8_t(value >> shift));
  }
  void Length(uint8_t tag16, size_t length) {
    if (length <= 0xffff)
      Byte(tag16), Big(uint16_t(length));
    else
      Byte(uint8_t(tag16 + 1)), Big(uint32_t(length));
  }
};

class PackParser {
 public:
  explicit PackParser(ByteView bytes) : m_in{bytes} {}

  Value Parse(int depth = 0) {
    if (depth > 200) throw std::runtime_error("MessagePack is nested too deeply");
    uint8_t tag = m_in.Get<uint8_t>();
    if (tag < 0x80) return tag;
    if (tag >= 0xe0) return int8_t(tag);
    if (tag < 0x90) return Map(tag & 15, depth);
    if (tag < 0xa0) return List(tag & 15, depth);
    if (tag < 0xc0) return Text(tag & 31);
    switch (tag) {
      case 0xc0:
        return {};
      case 0xc2:
        return false;
      case 0xc3:
        return true;
      case 0xc4:
        return Binary(Big<uint8_t>());
      case 0xc5:
        return Binary(Big<uint16_t>());
      case 0xc6:
        return Binary(Big<uint32_t>());
      case 0xca:
        return std::bit_cast<float>(Big<uint32_t>());
      case 0xcb:
        return std::bit_cast<double>(Big<uint64_t>());
      case 0xcc:
        return Big<uint8_t>();
      case 0xcd:
        return Big<uint16_t>();
      case 0xce:
        return Big<uint32_t>();
      case 0xcf:
        return Big<uint64_t>();
      case 0xd0:
        return int8_t(Big<uint8_t>());
      case 0xd1:
        return int16_t(Big<uint16_t>());
      case 0xd2:
        return int32_t(Big<uint32_t>());
      case 0xd3:
        return int64_t(Big<uint64_t>());
      case 0xd9:
        return Text(Big<uint8_t>());
      case 0xda:
        return Text(Big<uint16_t>());
      case 0xdb:
        return Text(Big<uint32_t>());
      case 0xdc:
        return List(Big<uint16_t>(), depth);
      case 0xdd:
        return List(Big<uint32_t>(), depth);
      case 0xde:
        return Map(Big<uint16_t>(), depth);
      case 0xdf:
        return Map(Big<uint32_t>(), depth);
      default:
        throw std::runtime_error(
            fmt::format("MessagePack has an unknown tag {:02x} at byte {}", tag, m_in.position - 1));
    }
  }

 private:
  template <class T>
  T Big() {
    T value = 0;
    for (uint8_t byte : m_in.Take(sizeof(T))) value = T(uint64_t(value) << 8 | byte);
    return value;
  }
  Value Text(size_t length) { return AsText(m_in.Take(length)); }
  Value Binary(size_t length) { return ToBase64(m_in.Take(length)); }
  Value List(size_t count, int depth) {
    Value::List list;
    while (count-- > 0) list.push_back(Parse(depth + 1));
    return list;
  }
  Value Map(size_t count, int depth) {
    Value map = Value::Object();
    while (count-- > 0) {
      std::string name = Parse(depth + 1).ToText();
      map.Set(name, Parse(depth + 1));
    }
    return map;
  }
  ByteReader m_in;
};

}  // namespace

Bytes ToMessagePack(const Type& type, const void* value) {
  PackWriter writer;
  type.write(writer, value);
  return std::move(writer.out);
}

void FromMessagePack(ByteView bytes, const Type& type, void* value) {
  type.read(*ReadFrom(PackParser(bytes).Parse()), value);
}

}  // namespace vorlix
