// What a member gets without asking: an event that's on right now, and presents from partners.
#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/lobby/hall/RoutesPage.h"
#include "app/lobby/hall/UI_Lobby.h"
#include "app/service/VorlixDomain.h"
#include "app/service/VorlixGaming.h"
#include "app/ui/Entrance.h"
#include "app/ui/dialogs/UI_EventPopup.h"
#include "app/world/routes/RoutePictures.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Log.h"

namespace vorlix {

void VorlixSystem::AskForCampaign() {
  VorlixDomain::GetPushingEvent(
      {this, &VorlixSystem::OnGetPushCampaignData}, [] {}, [](int code) { Log::Info("{} 取得推播活動失敗", code); });
}

void VorlixSystem::OnGetPushCampaignData(const ScheduledEvent& event) { StartOn(*this, ShowCampaign(event)); }

Step VorlixSystem::ShowCampaign(ScheduledEvent event) {
  if (!Route->IsGetRoute()) co_await Route->UpdateRoutes({}).Outcome();  // the text tells of the road
  if (!MemberInfo::IsSetMyInfo() || CurrentScene() != "Lobby") co_return;
  const auto& texts = LanguageManager::Instance();
  const std::string id = event.ID, key = event.Route;
  const auto route = Route->GetRoute(key);
  const RouteV2 road = route ? route->Info.Route : RouteV2();
  auto& popup = EventPopup();
  popup.SetTitle(texts.GetEventTitle(id));
  popup.SetSubtitle(texts.GetEventSubtitle(id));
  popup.SetDescription(
      texts.GetEventDescription(id, road.AvgSlope, road.AvgPositiveSlope, road.ElevationGain, road.Distance));
  popup.SetBtnCloseEvent({&popup, &UI_EventPopup::Close});
  popup.SetBtnLeftEvent(TextOf("BTN_LABEL_GO"), {&popup, [this, &popup, key] {
                                                   LobbyUI->Indoor->Get<RoutesPage>()->Open(key);
                                                   popup.Close();
                                                 }});
  popup.OpenBtnLeft(true);
  RoutePictures::ShowEventCover(key, event.CoverURL, {&popup, &UI_EventPopup::SetCover});
  popup.Open();
}

void VorlixSystem::GoToArenaAction() {
  EventPopup().Close();
  Entrance::Open(LobbyButton::Race);
}

void VorlixSystem::BackToCycleArena(bool isViewRank) {
  Log::Info("是否確認排行 {}", isViewRank);
  VorlixGaming::Instance()->Leave();
  if (!isViewRank) Entrance::Open(LobbyButton::Race);
  CloseLoading();
}

void VorlixSystem::OnDeviceChange(bool isConnected, const std::string& maker, const std::string& /*model*/) {
  if (isConnected) SetVendorRewards(maker);
}

/// Asked for at each connection: the service knows what the member has already.
void VorlixSystem::SetVendorRewards(const std::string& vendor) {
  if (vendor != "zorvet" || !MemberInfo::IsSetMyInfo()) return;
  VorlixDomain::AddMemberEquipment(
      {"sp_2020_tamric_team_jersey_short_[gender]_001", "sp_2020_tamric_team_pants_short_[gender]_001"},
      [] { Log::Info("新增ZORVET裝備成功"); }, [](int code) { Log::Error("{} 新增ZORVET裝備失敗", code); });
}

}  // namespace vorlix
