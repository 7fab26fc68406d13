#include "sport/records/FitWriter.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace vorlix {
namespace {

constexpr size_t HeaderSize = 14;
constexpr uint8_t ProtocolVersion = 0x20;
constexpr uint16_t ProfileVersion = 2132;
constexpr uint8_t LayoutFlag = 0x40;
constexpr size_t LongestText = 254;

uint16_t CheckSum(ByteView bytes) {
  static constexpr uint16_t table[16] = {0x0000, 0xCC01, 0xD801, 0x1400, 0xF001, 0x3C00, 0x2800, 0xE401,
                                         0xA001, 0x6C00, 0x7800, 0xB401, 0x5000, 0x9C01, 0x8801, 0x4400};
  uint16_t sum = 0;
  for (uint8_t byte : bytes) {
    sum = uint16_t((sum >> 4) ^ table[sum & 15] ^ table[byte & 15]);
    sum = uint16_t((sum >> 4) ^ table[sum & 15] ^ table[byte >> 4]);
  }
  return sum;
}

/// The largest value of a type stands for "none".
template <class T>
void PutNumber(ByteWriter& out, const FitField& field) {
  double value = std::nearbyint((field.value + field.offset) * field.scale);
  bool fits = value >= double(std::numeric_limits<T>::min()) && value < double(std::numeric_limits<T>::max());
  out.Put(fits ? T(value) : std::numeric_limits<T>::max());
}

std::string_view Cut(std::string_view text) {
  if (text.size() <= LongestText) return text;
  size_t end = LongestText;
  while (end > 0 && (text[end] & 0xC0) == 0x80) --end;  // not inside a character
  return text.substr(0, end);
}

void PutValue(ByteWriter& out, const FitField& field) {
  switch (field.type) {
    case FitType::Enum:
    case FitType::UInt8:
      return PutNumber<uint8_t>(out, field);
    case FitType::UInt16:
      return PutNumber<uint16_t>(out, field);
    case FitType::SInt32:
      return PutNumber<int32_t>(out, field);
    case FitType::UInt32:
      return PutNumber<uint32_t>(out, field);
    case FitType::Text:
      out.PutBytes(AsBytes(Cut(field.text)));
      return out.Put('\0');
    case FitType::Byte:
      return out.PutBytes(AsBytes(field.text));
  }
}

}  // namespace

FitWriter::FitWriter() { m_out.data.resize(HeaderSize); }

double FitWriter::Time(DateTime utc) { return std::floor(utc.SecondsSince(DateTime::Of(1989, 12, 31))); }

void FitWriter::Message(uint16_t number, std::span<const FitField> fields) {
  m_values.data.clear();
  m_layout.clear();
  for (auto& field : fields) {
    size_t before = m_values.data.size();
    PutValue(m_values, field);
    m_layout.insert(m_layout.end(), {field.number, uint8_t(m_values.data.size() - before), uint8_t(field.type)});
  }
  auto& kind = m_kinds.try_emplace(number, Kind{uint8_t(m_kinds.size()), {}}).first->second;
  if (kind.layout != m_layout) {
    m_out.Put(uint8_t(LayoutFlag | kind.local));
    m_out.Put(uint16_t(0));  // reserved; little-endian
    m_out.Put(number);
    m_out.Put(uint8_t(fields.size()));
    m_out.PutBytes(m_layout);
    kind.layout = m_layout;
  }
  m_out.Put(kind.local);
  m_out.PutBytes(m_values.data);
}

Bytes FitWriter::Finish() {
  ByteWriter header;
  header.Put(uint8_t(HeaderSize));
  header.Put(ProtocolVersion);
  header.Put(ProfileVersion);
  header.Put(uint32_t(m_out.data.size() - HeaderSize));
  header.PutBytes(AsBytes(".FIT"));
  header.Put(CheckSum(header.data));
  std::copy(header.data.begin(), header.data.end(), m_out.data.begin());
  m_out.Put(CheckSum(m_out.data));
  return std::move(m_out.data);
}

}  // namespace vorlix
