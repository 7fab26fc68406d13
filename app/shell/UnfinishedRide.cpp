// A ride that ended with the app: it's offered again for an hour.
#include "app/core/GraphicsQuality.h"
#include "app/core/Options.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/records/C_PlayerRecord.h"
#include "app/ride/RideModeBase.h"
#include "app/ride/RideStart.h"
#include "app/service/VorlixGaming.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Log.h"
#include "engine/net/Settings.h"
#include "sport/ride/RideSnapshot.h"

namespace vorlix {

constexpr double MostMinutes = 60;

/// None when there's none any more. One that can't be read is empty.
static std::shared_ptr<RideSnapshot> ReadUnfinishedRide() {
  auto ride = std::make_shared<RideSnapshot>();
  if (!Settings::Has(UnfinishedRideKey())) return nullptr;
  Guard("unfinished ride", [&] { *ride = FromJson<RideSnapshot>(Settings::GetText(UnfinishedRideKey())); });
  // On a full disk the end of a ride can't be noted here, but its recording tells.
  if (ride->ActivityPath.empty() || !C_PlayerRecord::IsOver(ride->ActivityPath)) return ride;
  Settings::Delete(UnfinishedRideKey());
  return nullptr;
}

static double MinutesSince(const RideSnapshot& ride) {
  return VorlixGaming::ServerUTCNow().SecondsSince(ride.LastTime) / 60;
}
static bool HasEnded(const RideSnapshot& ride) { return ride.EndTime && VorlixGaming::ServerUTCNow() >= *ride.EndTime; }

std::shared_ptr<const RideSnapshot> VorlixSystem::GetUnfinishedRide(const std::string& rideID) const {
  const auto ride = ReadUnfinishedRide();
  return ride && ride->RideID == rideID && MinutesSince(*ride) < MostMinutes && !HasEnded(*ride) ? ride : nullptr;
}

bool VorlixSystem::ShortenUnfinishedRide(const std::string& rideID, DateTime end) {
  const auto ride = ReadUnfinishedRide();
  if (!ride || ride->RideID != rideID || (ride->EndTime && *ride->EndTime <= end)) return false;
  ride->EndTime = end;
  Settings::SetText(UnfinishedRideKey(), ToJson(*ride, JsonStyle::Plain));
  return true;
}

bool VorlixSystem::CheckReRide(Action<> onAccept, Action<> onCancel, const std::string& checkId) {
  std::string key = UnfinishedRideKey();
  auto ride = ReadUnfinishedRide();
  if (!ride) return false;
  auto discard = [this, key, onCancel] {
    Settings::Delete(key);
    onCancel();
  };
  const double minutes = MinutesSince(*ride);
  if (minutes >= MostMinutes) {
    Log::Info("最後時間超過60,={}", minutes);
    discard();
    return true;
  }
  if (!checkId.empty() && checkId != ride->RideID) return false;

  auto goOn = [=, this] {
    if (HasEnded(*ride)) return ShowMessage("ALERT_MSG_LASTRIDE_ENDED", "BTN_LABEL_OK", {this, discard});
    onAccept();
    OnReRideVorlixMap(key, ride);
  };
  float scale = TextScale();
  auto askAgain = [=, this] {
    PopupUI->SetButtonColor_Dangerious(1);
    PopupUI->ShowDialog(
        TextOf("ALERT_MSG_LASTRIDE_WARNING"), TextOf("BTN_LABEL_NO"), TextOf("BTN_LABEL_DISCARD"), scale,
        {this, [=, this](int button) { button == 1 ? discard() : void(CheckReRide(onAccept, onCancel, checkId)); }});
  };
  PopupUI->SetButtonColor_Dangerious(0);
  PopupUI->ShowDialog(TextOf("ALERT_MSG_LASTRIDE_TITLE"), TextOf("BTN_LABEL_DISCARD"),
                      TextOf("BTN_LABEL_CONT_LASTRIDE"), scale,
                      {this, [=](int button) { button == 1 ? goOn() : askAgain(); }});
  return true;
}

void VorlixSystem::OnReRideVorlixMap(const std::string& key, std::shared_ptr<RideSnapshot> last) {
  const RideSnapshot& ride = *last;
  const auto* kind = RideKind::Find(ride.ControlType);
  const auto route = Route->GetRoute(ride.Route, ride.DisplayMode);
  auto setting =
      kind && kind->SettingOf && route ? MakeRideSetting(kind->SettingOf(ride), *route, ride.DisplayMode) : nullptr;
  if (!setting) {
    Settings::Delete(key);
    ChangeToLobby();
    throw std::runtime_error(NameOf(ride.ControlType) + "模式無法重新騎行");
  }
  if (!ride.InitialData.empty()) Guard("unfinished ride", [&] { setting->InitialData = FromJson(ride.InitialData); });
  setting->LastRideData = last;
  setting->Sport = ride.Sport;
  setting->RideID = ride.RideID;
  setting->Mode = ride.Mode;
  setting->IsSetGradeLine = ride.IsSetGradeLine;
  setting->ConnectGamingID = ride.ConnectGamingID;
  setting->SegmentStartIndex = ride.SegmentStartIndex;
  setting->SegmentEndIndex = ride.SegmentEndIndex;
  setting->TargetLoopCount = ride.TargetLoopCount;
  if (ride.EndTime) setting->EndTime = *ride.EndTime;
  // Perhaps it was too much for this computer. The rider may choose more again.
  if (GraphicsQuality::NowQulityLevel > QualityLevel::Low) ShowToast("ALERT_MSG_LASTRIDE_SIMPLY", 5);
  GraphicsQuality::Choose(QualityLevel::Low);
  Settings::SetInt(Options::Light, 1);
  if (EnterRide(setting, nullptr)) return;
  ShowToast("TOAST_MSG_NOT_YET");
  ChangeToLobby();
}

}  // namespace vorlix
