#include "app/core/helpers/M_DateTimeFormate.h"

#include "app/core/helpers/Utility.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"
#include "engine/journey/NewApp.h"

namespace vorlix {
namespace {

const int64_t firstFileTime = DateTime::Of(1601, 1, 1).ticks, lastFileTime = DateTime::Of(9999, 12, 31).ticks;

DateTime Parsed(std::string_view text) {
  if (auto date = ParseDate(text)) return *date;
  throw std::invalid_argument("no date: " + std::string(text));
}

}  // namespace

int64_t M_DateTimeFormate::GetTimeStamp(bool inSeconds) {
  return std::llrint(UtcOffsetHours() * (inSeconds ? 3600 : 3'600'000));
}

std::string M_DateTimeFormate::DateTimeToLongString(std::string_view text) {
  return std::to_string(Parsed(text).ticks - firstFileTime);
}
DateTime M_DateTimeFormate::StringUTCtoDateTime(std::string_view text) { return ToLocal(Parsed(text)); }
DateTime M_DateTimeFormate::LongUTCtoDateTime(int64_t fileTime) { return ToLocal({fileTime + firstFileTime}); }

std::string M_DateTimeFormate::GetUTCDateTimeString(const std::string& fileTime) {
  auto ticks = ParseInteger(fileTime);
  if (!ticks || *ticks < 0 || *ticks > lastFileTime - firstFileTime) return fileTime;
  return Format(DateTime{*ticks + firstFileTime}, "MM/dd/yyyy HH:mm:ss");
}

int64_t M_DateTimeFormate::DateTimeUTCToLong(DateTime local) { return ToUtc(local).ticks - firstFileTime; }
std::string M_DateTimeFormate::DateTimeToUTCString(DateTime local) {
  return Format(ToUtc(local), "MM/dd/yyyy HH:mm:ss");
}

std::string M_DateTimeFormate::Formate1(DateTime date) {
  MyDateTime = date;
  return Format(date, "MM/d/yyyy\n") + "<size=35>" + Format(date, "hh:mm tt") + "</size>";
}
std::string M_DateTimeFormate::Formate2(DateTime date) {
  static constexpr const char* months[] = {"JAN", "FEB", "MAR", "APR", "MAY", "JUN",
                                           "JUL", "AUG", "SEP", "OCT", "NOV", "DEC"};
  MyDateTime = date;
  auto parts = date.Split();
  return fmt::format("{}\n{}", months[parts.month - 1], parts.day);
}

std::string M_DateTimeFormate::TotalTimeToUIText(float seconds) {
  return Utility::VorlixTotalTimeFormat(int(std::ceil(seconds)));
}

float M_DateTimeFormate::DurationConvertTotalTime(std::string_view text) {
  if (text.empty()) return 0;
  auto parts = Split(text, ":");
  if (parts.size() != 2 && parts.size() != 3) return -1;
  double seconds = 0;
  for (auto& part : parts) {
    auto number = ParseNumber(part);
    if (!number) throw std::invalid_argument("no duration: " + std::string(text));
    seconds = seconds * 60 + *number;
  }
  return float(seconds);
}

void M_DateTimeFormate::Describe(Description<M_DateTimeFormate>& type) {
  type.Offers<&M_DateTimeFormate::GetTimeStamp, &M_DateTimeFormate::DateTimeToLongString,
              &M_DateTimeFormate::StringUTCtoDateTime, &M_DateTimeFormate::LongUTCtoDateTime,
              &M_DateTimeFormate::GetUTCDateTimeString, &M_DateTimeFormate::DateTimeUTCToLong,
              &M_DateTimeFormate::DateTimeToUTCString, &M_DateTimeFormate::Formate1, &M_DateTimeFormate::Formate2,
              &M_DateTimeFormate::TotalTimeToUIText, &M_DateTimeFormate::DurationConvertTotalTime>();
}
static const Registered<M_DateTimeFormate> registered;
static const ResetByNewApp reset([] { M_DateTimeFormate::MyDateTime = {}; });

}  // namespace vorlix
