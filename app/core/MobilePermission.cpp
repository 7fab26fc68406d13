#include "app/core/MobilePermission.h"

#include "engine/base/Log.h"
#include "engine/journey/NewApp.h"

namespace vorlix {

void MobilePermission::OnStarted() {
  AndroidAPINnm = System.ApiLevel;
  Log::Info("權限: API {}", AndroidAPINnm);
  constexpr std::string_view location = "android.permission.ACCESS_FINE_LOCATION";
  System.Request(location);
  if (!System.IsGranted(location)) System.Request(location);
  AskUntilGranted();
}

/// False when it has to be asked for.
bool MobilePermission::Ask(std::string_view permission, std::string_view note) {
  if (System.IsGranted(permission)) return true;
  System.Request(permission);
  if (!note.empty()) Log::Info("{}", note);
  return false;
}

Step MobilePermission::AskUntilGranted() {
  constexpr int FirstWithBluetooth = 31;
  while (startPermission) {
    co_await Seconds(0.1);
    bool isGranted = Ask("android.permission.RECORD_AUDIO");
    if (AndroidAPINnm >= FirstWithBluetooth) {
      isGranted &= Ask("android.permission.BLUETOOTH_SCAN", "權限:搜尋");
      isGranted &= Ask("android.permission.BLUETOOTH_CONNECT", "權限:連線");
    }
    if (isGranted) startPermission = false;
  }
}

void MobilePermission::Describe(Description<MobilePermission>& type) {
  type.Field("startPermission", &MobilePermission::startPermission);
}
static const Registered<MobilePermission> registered;
static const ResetByNewApp reset([] { MobilePermission::System = {}; });

}  // namespace vorlix
