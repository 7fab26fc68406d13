// FIT files as tests read them.
#pragma once
#include <map>

#include "engine/base/values/Bytes.h"
#include "engine/base/values/Digest.h"

namespace vorlix {

/// Each message as "number: field=value ...", numbers as they stand in the file.
inline std::vector<std::string> FitMessages(const Bytes& fit) {
  struct Field {
    uint8_t number, size, type;
  };
  struct Layout {
    int message;
    std::vector<Field> fields;
  };
  std::map<int, Layout> layouts;
  std::vector<std::string> messages;
  ByteReader in{ByteView(fit).first(fit.size() - 2), 14};
  while (in.Left() > 0) {
    int head = in.Get<uint8_t>();
    Layout& layout = layouts[head & 15];
    if (head & 0x40) {
      in.Take(2);
      layout = {in.Get<uint16_t>(), {}};
      for (int count = in.Get<uint8_t>(); count > 0; --count) layout.fields.push_back(in.Get<Field>());
      continue;
    }
    std::string text = fmt::format("{}:", layout.message);
    for (auto field : layout.fields) {
      ByteReader value{in.Take(field.size)};
      text += fmt::format(" {}=", field.number);
      if (field.type == 0x07)
        text += reinterpret_cast<const char*>(value.data.data());
      else if (field.type == 0x0D)
        text += ToHex(value.data);
      else if (field.size == 1)
        text += std::to_string(value.Get<uint8_t>());
      else if (field.size == 2)
        text += std::to_string(value.Get<uint16_t>());
      else
        text += std::to_string(field.type == 0x85 ? value.Get<int32_t>() : int64_t(value.Get<uint32_t>()));
    }
    messages.push_back(text);
  }
  return messages;
}

}  // namespace vorlix
