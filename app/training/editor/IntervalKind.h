// How the kinds of intervals look and what they're called.
#pragma once
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

struct IntervalKind {
  const char *Icon, *NameKey;

  static const IntervalKind& Of(IntervalType type) {
    static constexpr IntervalKind kinds[] = {{"icon_int_warmup", "ERG_TYPE_WARMUP"},
                                             {"icon_int_steady", "ERG_TYPE_STEADY"},
                                             {"icon_int_intervals", "ERG_TYPE_INTERVALS"},
                                             {"icon_int_ramp", "ERG_TYPE_RAMP"},
                                             {"icon_int_freeride", "ERG_TYPE_FREERIDE"},
                                             {"icon_int_cooldown", "ERG_TYPE_COOLDOWN"},
                                             {"", "BTN_LABEL_SELECT"}};
    return kinds[size_t(type)];
  }
};

}  // namespace vorlix
