// A ride that ended with the app: it's offered again for an hour.
#include "app/core/GraphicsQuality.h"
#include "app/core/LanguageManager.h"
#include "app/core/MemberInfo.h"
#include "app/core/VorlixResource.h"
#include "app/core/VorlixSystem.h"
#include "app/records/C_PlayerRecord.h"
#include "app/ride/RideStart.h"
#include "app/social/grouprides/GroupRideStart.h"
#include "app/ui/UI_Popup.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/net/Settings.h"
#include "sport/service/Routes.h"

namespace vorlix {
namespace {

constexpr double MostMinutes = 60;

DateTime DateIn(const Value& ride, std::string_view name) {
  return ParseDate(ride[name].ToText()).value_or(DateTime());
}
ControllerType KindOf(const Value& ride) { return ControllerType(ride["Control Type"].ToInteger()); }

/// The shared setting of the ride's kind.
std::string SettingOf(const Value& ride) {
  bool isRunning = ride["Sport"].ToText() == "1", isRace = ride["RaceType"].ToText() == "RR";
  switch (KindOf(ride)) {
    case ControllerType::FreeRide:
      return "FreeRide";
    case ControllerType::Event:
      return "Event";
    case ControllerType::Competition:
      return "Competition";
    case ControllerType::GroupRide:
      return GetGroupRideKind(isRunning, isRace);
    default:
      return "";
  }
}

}  // namespace

bool VorlixSystem::CheckReRide(Action<> onAccept, Action<> onCancel, const std::string& checkId) {
  std::string key = UnfinishedRideKey();
  if (!Settings::Has(key)) return false;
  Value ride;
  Guard("unfinished ride", [&] { ride = FromJson(Settings::GetText(key)); });
  // On a full disk the end of a ride can't be noted here, but its recording tells.
  if (const std::string path = ride["Activity Path"].ToText(); !path.empty() && C_PlayerRecord::IsOver(path)) {
    Settings::Delete(key);
    return false;
  }
  auto discard = [this, key, onCancel] {
    Settings::Delete(key);
    onCancel();
  };
  double minutes = Clock::UtcNow().SecondsSince(DateIn(ride, "Last Time")) / 60;
  if (minutes >= MostMinutes) {
    Log::Info("最後時間超過60,={}", minutes);
    discard();
    return true;
  }
  if (!checkId.empty() && checkId != ride["Ride ID"].ToText()) return false;

  auto goOn = [=, this] {
    DateTime end = DateIn(ride, "END Time");
    if (end.ticks != 0 && Clock::UtcNow() >= end)
      return ShowMessage("ALERT_MSG_LASTRIDE_ENDED", "BTN_LABEL_OK", {this, discard});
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

void VorlixSystem::OnReRideVorlixMap(const std::string& key, const Value& ride) {
  const std::string name = SettingOf(ride), id = ride["Ride ID"].ToText(), routeId = ride["Route"].ToText();
  const auto display = DisplayMode(ride["DisplayMode"].ToInteger());
  const auto route = Route->GetRoute(routeId, display);
  auto setting = name.empty() || !route ? nullptr : MakeRideSetting(name, *route, display);
  if (!setting) {
    Settings::Delete(key);
    ChangeToLobby();
    throw std::runtime_error(NameOf(KindOf(ride)) + "模式無法重新騎行");
  }
  auto& texts = LanguageManager::Instance();
  if (name == "Event")
    setting->Title = texts.GetEventTitle(id);
  else if (name == "Competition")
    setting->Title = texts.GetCompetitionTitle(id);
  if (name == "FreeRide")
    setting->Sport = ride["Sport"].ToText() == "1" ? SportMode::Running : SportMode::Cycling;
  else
    Guard("unfinished ride", [&] { setting->InitialData = FromJson(ride["Initial Data"].ToText()); });

  if (KindOf(ride) == ControllerType::GroupRide)
    TakeOverPlan(*setting, FromValue<ChallengeGroupRideInfo>(setting->InitialData));

  setting->LastRideData = ride;
  setting->RideID = id;
  setting->Mode = RouteMode(ride["Mode"].ToInteger());
  setting->IsSetGradeLine = ride["Is Set GradeLine"].ToBool();
  setting->ConnectGamingID = ride["Connect Gaming ID"].ToText();
  setting->SegmentStartIndex = int(ride["Start Segment"].ToInteger());
  setting->SegmentEndIndex = int(ride["End Segment"].ToInteger());
  setting->TargetLoopCount = int(ride["Target Loop"].ToInteger());
  if (auto end = DateIn(ride, "END Time"); end.ticks != 0) setting->EndTime = end;
  GraphicsQuality::Choose(QualityLevel::Low);  // perhaps it was too much for this computer
  Settings::SetInt("SettingLightValue", 1);
  ShowDeviceToast();
  if (EnterRide(setting, nullptr)) return;
  ShowToast("TOAST_MSG_NOT_YET");
  ChangeToLobby();
}

}  // namespace vorlix
