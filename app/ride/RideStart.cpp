#include "app/ride/RideStart.h"

#include <cmath>

#include "app/core/MemberInfo.h"
#include "app/core/Options.h"
#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/Readings.h"
#include "app/hud/warmup/UI_Loading_WarmUp.h"
#include "app/service/VorlixGaming.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "engine/base/values/Text.h"
#include "sport/roads/TerrainScenes.h"

namespace vorlix {

std::shared_ptr<RideSetting> MakeRideSetting(const std::string& kind, const RouteData& route, DisplayMode display) {
  auto authored = VorlixSystem::Resource->GetScriptObject<RideSetting>(kind);
  if (!authored) return nullptr;
  auto setting = std::make_shared<RideSetting>(*authored);
  const std::string id = route.Info.Route.ID;
  setting->Title = LanguageManager::Instance().GetRouteTitle(id);
  setting->Route = setting->RideID = setting->ConnectGamingID = id;
  setting->Mode = route.Info.Route.IsLoop ? RouteMode::Loop : RouteMode::General;
  setting->DisplayMode = display;
  setting->Offset = route.GetSource(display).offset;
  setting->SceneData = VorlixSystem::Resource->GetScriptObject<TerrainSceneStorage>("TerrainScenes_" + id);
  setting->IsSetGradeLine = route.Info.Route.IsShowSlopeLine;
  setting->IsAvatarVisible = Options::IsAvatarVisible();
  setting->HasWarmUp = true;
  return setting;
}

bool EnterRide(std::shared_ptr<RideSetting> setting, const RouteV2* route) {
  if (!MemberInfo::IsSetMyInfo()) return false;  // signed out while its route was being checked
  return VorlixSystem::System->ChangeScene(Location::VorlixMap, false, {}, std::move(setting), route);
}

std::string GetStartText(DateTime start) {
  const char* key = VorlixGaming::ServerUTCNow() < start ? "GROUPRIDE_STARTS_AT" : "GROUPRIDE_HAS_STARTED";
  return Replace(TextOf(key), "[TIME]", Utility::VorlixNoDateFormat(start, true));
}

/// With the time that's left: a rider who fills the screen with the app sees no clock.
static Step KeepSayingStart(UI_Loading_WarmUp& page, DateTime start) {
  for (double left; (left = start.SecondsSince(VorlixGaming::ServerUTCNow())) > 0; co_await Seconds(0.25)) {
    const std::string time = Utility::VorlixTotalTimeFormat(int(std::ceil(left)));
    page.SetSubtitle(GetStartText(start) + "\n" + Replace(TextOf("BTN_LABEL_STARTIN"), "[DATETIME]", time),
                     TextScale());
  }
  page.SetSubtitle(GetStartText(start), TextScale());
}

void SayStart(DateTime start) {
  if (auto* page = VorlixSystem::System->WarmupLoading()) StartOn(*page, KeepSayingStart(*page, start));
}

void AskForSport(SportMode sport, Action<> go, Action<> run) {
  const auto own = GetOwnSport();
  if (!own || own == sport) return go();
  const bool isRun = sport == SportMode::Running;
  VorlixSystem::System->PopupUI->ShowDialog(TextOf(isRun ? "ALERT_MSG_NEEDS_TREADMILL" : "ALERT_MSG_NEEDS_BIKE"),
                                            TextOf(run ? "BTN_LABEL_GORUN" : "BTN_LABEL_CANCEL"),
                                            TextOf(isRun ? "BTN_LABEL_GORUN" : "BTN_LABEL_RIDENOW"), TextScale(),
                                            [go, run](int button) { button == 1 ? go() : run(); });
}

std::string UnfinishedRideKey() { return "TempLastRideInfo_" + std::to_string(MemberInfo::ID()); }

}  // namespace vorlix
