// When a group ride takes place: from what somebody has typed, by his own clock, to moments that are the same for
// everybody.
#pragma once
#include "engine/base/values/DateTime.h"
#include "engine/reflect/Description.h"

namespace vorlix {

/// As it stands in the fields. Times are minutes of the day, -1 for what's none.
struct TypedTimes {
  std::string StartDate, EndDate;  // "2026/6/3"
  int Enter = -1, Start = -1, Limit = -1;
  static void Describe(Description<TypedTimes>& type);
};

/// In UTC.
struct GroupRideTimes {
  DateTime Join, Start, End;
  bool IsJoinTyped = false, IsEndTyped = false;  // else they follow the start
  // The text that says what's wrong, and below which block it belongs. Both are empty when all is well.
  std::string Fault, Field;
  int Minutes = 0;  // from start to end, as it was suggested last

  /// Soon, and on one day.
  static GroupRideTimes Suggest();
  /// Meeting and end go along with the start until somebody sets them, and a longer ride has a later end: `seconds` is
  /// what it takes. Where something is wrong the times stay as before.
  static GroupRideTimes Read(const TypedTimes& typed, const GroupRideTimes& before, int seconds = 0);
  static void Describe(Description<GroupRideTimes>& type);
};

}  // namespace vorlix
