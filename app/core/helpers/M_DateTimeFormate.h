// Dates as the service and its tables write them. A file time counts 100 ns since 1601, in UTC.
#pragma once
#include "engine/reflect/Description.h"

namespace vorlix {

class M_DateTimeFormate {
 public:
  explicit M_DateTimeFormate(DateTime date) { MyDateTime = date; }
  static inline DateTime MyDateTime;  // the last one that `Formate1` or `Formate2` wrote

  /// How far local time is ahead of UTC now, in whole seconds or milliseconds.
  static int64_t GetTimeStamp(bool inSeconds);

  // The texts given are in UTC unless they name a zone; std::invalid_argument for a text that's no date.
  static std::string DateTimeToLongString(std::string_view text);
  static DateTime StringUTCtoDateTime(std::string_view text);
  static DateTime LongUTCtoDateTime(int64_t fileTime);
  /// "MM/dd/yyyy HH:mm:ss" in UTC; a text that's no file time stays as it is.
  static std::string GetUTCDateTimeString(const std::string& fileTime);
  static int64_t DateTimeUTCToLong(DateTime local);
  static std::string DateTimeToUTCString(DateTime local);

  /// Two lines for a label: the date and a smaller time; the month's name and the day.
  static std::string Formate1(DateTime date);
  static std::string Formate2(DateTime date);

  /// Begun seconds count.
  static std::string TotalTimeToUIText(float seconds);
  /// "1:02:03" or "2:30" in seconds; 0 for nothing, -1 for another count of parts.
  static float DurationConvertTotalTime(std::string_view text);

  static void Describe(Description<M_DateTimeFormate>& type);
};

}  // namespace vorlix
