#include "app/social/grouprides/C_CheckTimeAndDate.h"

#include "app/service/VorlixGaming.h"
#include "engine/journey/NewApp.h"

namespace vorlix {

void C_CheckTimeAndDate::InitGroupRide(DateTime join, DateTime start, DateTime end) {
  JoinTime = join, StartTime = start, EndTime = end;
}

bool C_CheckTimeAndDate::IsGroupRideReasonable() {
  for (const DateTime time : {JoinTime, StartTime, EndTime})
    if (IsNowOverSomeTime(time)) return false;
  return EndTime > StartTime && StartTime > JoinTime;
}

bool C_CheckTimeAndDate::IsNowOverSomeTime(DateTime time) {
  return time == DateTime() || VorlixGaming::ServerUTCNow() >= time;
}
bool C_CheckTimeAndDate::IsYesterdayOverSomeTime(DateTime time) {
  constexpr double Day = 86400;
  return VorlixGaming::ServerUTCNow().AddSeconds(-Day) >= time;
}

void C_CheckTimeAndDate::SetDate(const std::string& year, const std::string& month, const std::string& day) {
  Input_Year_Text = year, Input_Month_Text = month, Input_Day_Text = day;
}

std::string C_CheckTimeAndDate::GetDateStr() {
  for (auto* text : {&Input_Month_Text, &Input_Day_Text})
    if (text->size() == 1) text->insert(0, "0");
  return Input_Year_Text + "-" + Input_Month_Text + "-" + Input_Day_Text;
}

bool C_CheckTimeAndDate::IsDateNull() {
  return Input_Year_Text.empty() || Input_Month_Text.empty() || Input_Day_Text.empty();
}

void C_CheckTimeAndDate::Describe(Description<C_CheckTimeAndDate>& type) {
  using T = C_CheckTimeAndDate;
  type.Offers<&T::InitGroupRide, &T::IsGroupRideReasonable, &T::IsNowOverSomeTime, &T::IsYesterdayOverSomeTime,
              &T::SetDate, &T::GetDateStr, &T::IsDateNull, &T::IsDateReasonable>();
}
static const Registered<C_CheckTimeAndDate> registered;

static const ResetByNewApp reset([] {
  C_CheckTimeAndDate::InitGroupRide({}, {}, {});
  C_CheckTimeAndDate::SetDate("", "", "");
});

}  // namespace vorlix
