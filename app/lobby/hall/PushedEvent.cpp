#include "app/lobby/hall/PushedEvent.h"

#include "app/core/LanguageManager.h"
#include "app/core/VorlixResource.h"
#include "app/core/VorlixSystem.h"
#include "app/lobby/hall/UI_Menu.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/UI_EventPopup.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Log.h"

namespace vorlix {

static void ShowEvent(const ScheduledEvent& event) {
  if (!VorlixSystem::System->MenuUI->IsActiveInHierarchy()) return;  // the rider has gone on
  auto& texts = LanguageManager::Instance();
  auto& popup = VorlixSystem::System->EventPopup();
  const auto data = VorlixSystem::Route->GetRoute(event.Route);
  const RouteV2 route = data ? data->Info.Route : RouteV2();
  popup.Init();
  popup.SetTitle(texts.GetEventTitle(event.ID));
  popup.SetSubtitle(texts.GetEventSubtitle(event.ID));
  popup.SetDescription(
      texts.GetEventDescription(event.ID, route.AvgSlope, route.AvgPositiveSlope, route.ElevationGain, route.Distance));
  popup.SetBtnCloseEvent({&popup, &UI_EventPopup::Close});
  popup.SetBtnLeftEvent(TextOf("BTN_LABEL_GO"), {&popup, [&popup] {
                                                   popup.Close();
                                                   VorlixSystem::System->OnLobbyIndoorClick();
                                                 }});
  popup.OpenBtnLeft(true);
  popup.SetCover(VorlixSystem::Resource->GetTexture("img_eventbg_" + std::string(event.Route)));
  if (const std::string address = event.CoverURL; !address.empty())
    VorlixSystem::Resource->GetNetTexture(address, {&popup, [&popup](const TexturePtr& picture) {
                                                      if (picture) popup.SetCover(picture);
                                                    }});
  popup.Open();
}

void ShowPushedEvent() {
  VorlixDomain::GetPushingEvent({VorlixSystem::System.Get(), [](const ScheduledEvent& event) { ShowEvent(event); }}, {},
                                [](int code) { Log::Warning("{} 取得推播活動失敗", code); });
}

}  // namespace vorlix
