#include <fmt/format.h>

#include <bit>
#include <charconv>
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
  void Single(float value) override {
    char text[32];
    double number = 0;
    if (std::isfinite(value)) std::from_chars(text, std::to_chars(text, std::end(text), value).ptr, number);
    Number(number);
  }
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
    uint8_t bytes[sizeof value];
    for (size_t i = 0; i < sizeof value; ++i) bytes[i] = uint8_t(uint64_t(value) >> (sizeof value - 1 - i) * 8);
    out.insert(out.end(), bytes, std::end(bytes));
  }
  void Length(uint8_t tag16, size_t length) {
    if (length <= 0xffff)
      Byte(tag16), Big(uint16_t(length));
    else
      Byte(uint8_t(tag16 + 1)), Big(uint32_t(length));
  }
};

/// Reads in place: a value that nobody wants is only skipped.
class PackReader final : public Reader {
 public:
  explicit PackReader(ByteReader in, int depth = 0) : m_in(in), m_depth(depth) {
    if (depth > 200) throw std::runtime_error("MessagePack is nested too deeply");
    ReadHead(m_in.Get<uint8_t>());
  }
  Kind GetKind() const override { return m_kind; }
  void ForEachItem(FunctionRef<void(Reader&)> use) override {
    if (m_kind != Kind::List) return;
    ByteReader at = m_in;
    for (size_t i = 0; i < m_count; ++i) {
      PackReader item(at, m_depth + 1);
      use(item);
      at = item.GetEnd();
    }
    m_end = at;
  }
  void ForEachMember(FunctionRef<void(std::string_view, Reader&)> use) override {
    if (m_kind != Kind::Map) return;
    ByteReader at = m_in;
    for (size_t i = 0; i < m_count; ++i) {
      PackReader name(at, m_depth + 1);
      PackReader member(name.GetEnd(), m_depth + 1);
      name.m_kind == Kind::Text ? use(name.m_text, member) : use(name.ToText(), member);
      at = member.GetEnd();
    }
    m_end = at;
  }

 protected:
  bool Bool() override { return m_integer != 0; }
  int64_t Integer() override { return m_integer; }
  double Number() override { return m_number; }
  std::string_view Text() override { return m_text; }

 private:
  void ReadHead(uint8_t tag) {
    if (tag < 0x80) return Whole(tag);
    if (tag >= 0xe0) return Whole(int8_t(tag));
    if (tag < 0x90) return Many(Kind::Map, tag & 15);
    if (tag < 0xa0) return Many(Kind::List, tag & 15);
    if (tag < 0xc0) return Word(tag & 31);
    switch (tag) {
      case 0xc0:
        return;
      case 0xc2:
      case 0xc3:
        m_kind = Kind::Bool;
        m_integer = tag & 1;
        return;
      case 0xc4:
        return Binary(Big<uint8_t>());
      case 0xc5:
        return Binary(Big<uint16_t>());
      case 0xc6:
        return Binary(Big<uint32_t>());
      case 0xca:
        return Fraction(std::bit_cast<float>(Big<uint32_t>()));
      case 0xcb:
        return Fraction(std::bit_cast<double>(Big<uint64_t>()));
      case 0xcc:
        return Whole(Big<uint8_t>());
      case 0xcd:
        return Whole(Big<uint16_t>());
      case 0xce:
        return Whole(Big<uint32_t>());
      case 0xcf:
      case 0xd3:
        return Whole(int64_t(Big<uint64_t>()));
      case 0xd0:
        return Whole(int8_t(Big<uint8_t>()));
      case 0xd1:
        return Whole(int16_t(Big<uint16_t>()));
      case 0xd2:
        return Whole(int32_t(Big<uint32_t>()));
      case 0xd9:
        return Word(Big<uint8_t>());
      case 0xda:
        return Word(Big<uint16_t>());
      case 0xdb:
        return Word(Big<uint32_t>());
      case 0xdc:
        return Many(Kind::List, Big<uint16_t>());
      case 0xdd:
        return Many(Kind::List, Big<uint32_t>());
      case 0xde:
        return Many(Kind::Map, Big<uint16_t>());
      case 0xdf:
        return Many(Kind::Map, Big<uint32_t>());
      default:
        throw std::runtime_error(
            fmt::format("MessagePack has an unknown tag {:02x} at byte {}", tag, m_in.position - 1));
    }
  }
  template <class T>
  T Big() {
    T value = 0;
    for (uint8_t byte : m_in.Take(sizeof(T))) value = T(uint64_t(value) << 8 | byte);
    return value;
  }
  void Whole(int64_t value) { m_kind = Kind::Integer, m_integer = value; }
  void Fraction(double value) { m_kind = Kind::Number, m_number = value; }
  void Word(size_t length) { m_kind = Kind::Text, m_text = AsText(m_in.Take(length)); }
  void Binary(size_t length) { m_kind = Kind::Text, m_text = m_base64 = ToBase64(m_in.Take(length)); }
  void Many(Kind kind, size_t count) { m_kind = kind, m_count = count; }

  /// Where the next value begins.
  ByteReader GetEnd() {
    if (m_kind != Kind::List && m_kind != Kind::Map) return m_in;
    if (!m_end) {
      ForEachItem([](Reader&) {});
      ForEachMember([](std::string_view, Reader&) {});
    }
    return *m_end;
  }

  ByteReader m_in;  // behind the head
  int m_depth;
  Kind m_kind = Kind::Null;
  int64_t m_integer = 0;
  double m_number = 0;
  std::string_view m_text;
  std::string m_base64;
  size_t m_count = 0;
  std::optional<ByteReader> m_end;  // once a list or map was gone through
};

}  // namespace

Bytes ToMessagePack(const Type& type, const void* value) {
  PackWriter writer;
  type.write(writer, value);
  return std::move(writer.out);
}

void FromMessagePack(ByteView bytes, const Type& type, void* value) {
  PackReader reader(ByteReader{bytes});
  type.read(reader, value);
}

}  // namespace vorlix
