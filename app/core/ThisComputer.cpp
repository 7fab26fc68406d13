#include "app/core/ThisComputer.h"

#include <time.h>
#include <unistd.h>

#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Digest.h"
#include "engine/base/Files.h"

namespace vorlix {

std::string GetDeviceId() {
  static const std::string id = [] {
    auto machine = ReadFile("/etc/machine-id").value_or(GetDeviceModel());
    return ToHex(Sha256(AsBytes("vorlix " + machine))).substr(0, 32);
  }();
  return id;
}

std::string GetDeviceModel() {
  char name[256] = "Linux";
  gethostname(name, sizeof name - 1);
  return name;
}

MemberDeviceInfo GetRunningDevice() {
  MemberDeviceInfo device;
  device.ID = GetDeviceId();
  device.Model = GetDeviceModel();
  device.Platform = PlatformType::Linux;
  return device;
}

std::string GetAppVersion() { return Config::Get("app.version", "1.0.0"); }

static double SecondsOf(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

double GetUpTime() { return Clock::IsDriven() ? Clock::RealTime() : SecondsOf(CLOCK_BOOTTIME); }
double GetSleptTime() { return SecondsOf(CLOCK_BOOTTIME) - SecondsOf(CLOCK_MONOTONIC); }

}  // namespace vorlix
