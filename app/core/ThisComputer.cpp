#include "app/core/ThisComputer.h"

#include <time.h>
#include <unistd.h>

#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/DrivenClock.h"
#include "engine/base/Files.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"

namespace vorlix {

static std::string HostName() {
  char name[256] = "Linux";
  gethostname(name, sizeof name - 1);
  return name;
}

std::string GetDeviceId() {
  static const std::string id = [] {
    auto machine = ReadFile("/etc/machine-id").value_or(HostName());
    return ToHex(Sha256(AsBytes("vorlix " + machine))).substr(0, 32);
  }();
  return id;
}

/// Some makers leave the field as they got it.
static bool IsNoName(const std::string& model) {
  const std::string text = ToLower(model);
  return text.empty() || text.find("o.e.m.") != text.npos || text == "system product name" || text == "default string";
}

std::string GetDeviceModel() {
  static const std::string model = [] {
    for (auto* place : {"/sys/class/dmi/id/product_name", "/sys/firmware/devicetree/base/model"}) {
      const std::string text = ReadFile(place).value_or("");
      if (std::string name(Trim(text.c_str())); !IsNoName(name)) return name;
    }
    return std::string("Linux");
  }();
  return model;
}

MemberDeviceInfo GetRunningDevice() {
  MemberDeviceInfo device;
  device.ID = GetDeviceId();
  device.Model = GetDeviceModel();
  device.Platform = PlatformType::Linux;
  return device;
}

std::string GetAppVersion() { return Config::Get("app.version", "1.3.0"); }

static double SecondsOf(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

double GetUpTime() { return Clock::IsDriven() ? DrivenUpTime() : SecondsOf(CLOCK_BOOTTIME); }
int64_t GetBootTime() { return Clock::UtcNow().UnixMilliseconds() - int64_t(GetUpTime() * 1000); }
double GetSleptTime() { return SecondsOf(CLOCK_BOOTTIME) - SecondsOf(CLOCK_MONOTONIC); }

}  // namespace vorlix
