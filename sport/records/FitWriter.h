// Writes FIT files, the form in which training software exchanges activities: each message is laid out once and then
// carries its values.
#pragma once
#include <map>
#include <span>
#include <string_view>

#include "engine/base/values/Bytes.h"
#include "engine/base/values/DateTime.h"

namespace vorlix {

enum class FitType : uint8_t {
  Enum = 0x00,
  UInt8 = 0x02,
  Text = 0x07,
  Byte = 0x0D,
  UInt16 = 0x84,
  SInt32 = 0x85,
  UInt32 = 0x86,
};

struct FitField {
  uint8_t number;
  FitType type;
  double value = 0;  // in plain units; one that doesn't fit is written as "none"
  double scale = 1, offset = 0;
  std::string_view text = {};  // of Text and Byte
};

class FitWriter {
 public:
  FitWriter();
  void Message(uint16_t number, std::span<const FitField> fields);
  void Message(uint16_t number, std::initializer_list<FitField> fields) {
    Message(number, std::span(fields.begin(), fields.size()));
  }
  /// Header and check sums; nothing may follow.
  Bytes Finish();

  /// Seconds since the last day of 1989 began, as FIT counts.
  static double Time(DateTime utc);

 private:
  struct Kind {
    uint8_t local;  // 0 to 15: its number inside this file
    Bytes layout;   // the last one written
  };

  ByteWriter m_out;
  ByteWriter m_values;  // of the message at hand
  Bytes m_layout;       // number, size and type of each
  std::map<uint16_t, Kind> m_kinds;
};

}  // namespace vorlix
