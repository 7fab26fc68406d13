#include "app/core/ThisComputer.h"

#include <unistd.h>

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

}  // namespace vorlix
