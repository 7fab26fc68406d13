// This computer, as the service and logs name it.
#pragma once
#include <string>

#include "sport/service/Devices.h"

namespace vorlix {

/// The same at every start, and nothing that other programs could recognise the computer by.
std::string GetDeviceId();
/// What it's sold as. Others read it beside the member's rides, so it isn't the name that somebody gave it.
std::string GetDeviceModel();
MemberDeviceInfo GetRunningDevice();
/// Raise it when content says what an older app can't read: the service then tells those to update.
std::string GetAppVersion();

/// Seconds since this computer was started. They go on whatever its clock is set to.
double GetUpTime();
/// When it was started, in Unix milliseconds, as its clock sees that now: it moves when somebody sets the clock.
int64_t GetBootTime();
/// Those of them in which it slept.
double GetSleptTime();

}  // namespace vorlix
