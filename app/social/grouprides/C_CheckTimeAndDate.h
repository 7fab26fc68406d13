// Whether a day or the times of a group ride can be, by the clock of the service.
#pragma once
#include "engine/base/values/DateTime.h"
#include "engine/reflect/Description.h"

namespace vorlix {

/// What's to be checked stays here from one call to the next.
struct C_CheckTimeAndDate {
  // ---- The times of a ride
  static inline DateTime JoinTime, StartTime, EndTime;
  static void InitGroupRide(DateTime join, DateTime start, DateTime end);
  /// They're all still to come, one after the other.
  static bool IsGroupRideReasonable();
  /// Also for a time that isn't set.
  static bool IsNowOverSomeTime(DateTime time);
  /// For a whole day.
  static bool IsYesterdayOverSomeTime(DateTime time);

  // ---- A day as it was typed
  static inline std::string Input_Year_Text, Input_Month_Text, Input_Day_Text;
  static void SetDate(const std::string& year, const std::string& month, const std::string& day);
  /// "2026-06-03".
  static std::string GetDateStr();
  static bool IsDateNull();
  static bool IsDateReasonable() { return true; }

  static void Describe(Description<C_CheckTimeAndDate>& type);
};

}  // namespace vorlix
