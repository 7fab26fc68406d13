// Hours, minutes and seconds in three fields.
#pragma once
#include "engine/base/values/Numbers.h"
#include "engine/ui/InputField.h"

namespace vorlix {

/// 0 for an empty field.
inline int NumberIn(const InputField& field) { return int(ParseInteger(field.GetText()).value_or(0)); }

struct TimeFields {
  InputField &hour, &minute, &second;

  /// "130" seconds are two minutes and ten.
  int Read() const { return NumberIn(hour) * 3600 + NumberIn(minute) * 60 + NumberIn(second); }
  void Write(int seconds) const {
    hour.SetText(Format(seconds / 3600, "00"));
    minute.SetText(Format(seconds / 60 % 60, "00"));
    second.SetText(Format(seconds % 60, "00"));
  }
};

}  // namespace vorlix
