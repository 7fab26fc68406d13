// The lobby's page of routes.
#include "app/core/LanguageManager.h"
#include "app/core/VorlixResource.h"
#include "app/core/VorlixSystem.h"
#include "app/devices/UI_BleToast.h"
#include "app/ui/UI_FunBtn.h"
#include "app/lobby/carousel/UI_Slider_RouteInfo.h"
#include "app/lobby/hall/UI_Lobby.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/lobby/hall/UI_SimpleInfo.h"
#include "app/service/VorlixDomain.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"

namespace vorlix {

void VorlixSystem::OnLobbyIndoorClick() {
  SimpleInfoUI->Close();
  NewLobby->VideoOpen(false);
  FunBtnUI->Close();
  BleToast->CloseAction();
  LobbyUI->OpenPageIndoor();
  ShowRoutes("TWN");
}

void VorlixSystem::ShowRoutes(std::string sort) {
  m_showingRoutes.Stop();
  m_showingRoutes = RunSetRouteDataToUI(sort);
}

Step VorlixSystem::RunSetRouteDataToUI(std::string sort) {
  auto& page = *LobbyUI->Indoor;
  page.ResetPage();
  page.GetScroll().ChangeToPageDirectly(1);
  page.SetBtnFocus(VorlixDomain::Instance()->Location == AppLocation::cn ? "" : sort);
  OpenLightLoading();
  co_await Route->UpdateRoutes({}).Outcome();
  CloseLightLoading();
  for (auto* area : {"TWN", "EU", "OTHER"}) page.SetTagNumber(area, Route->GetRouteCountBySort(area));

  auto& texts = LanguageManager::Instance();
  float scale = texts.GetNowTextScale();
  int index = 0;
  m_shownRoutes = Route->GetRoutesBySort(sort, true);
  for (auto& key : m_shownRoutes) {
    auto route = Route->GetRoute(key);
    if (!route) continue;
    auto& info = route->Info.Route;
    page.CreateRouteItem(index++);
    page.SetCallbackData(key, sort);
    page.SetItemTitle(texts.GetRouteTitle(info.ID), scale);
    page.SetItemDesc(texts.GetRouteSubtitle(info.ID), scale);
    page.SetItemModes(info.Mode);
    page.SetDisplayModes(info.Display);
    page.SetItemImage(Resource->GetTexture("img_routebg_" + key));
    page.SetRouteFigures(info, Resource->GetTexture("white_low_slopeLine_" + key));
    if (info.Sponsor.empty() || info.Sponsor == "VORLIX")
      page.CloseSponsorIcon();
    else
      page.SetSponsorIcon(Resource->GetTexture("logo_sponsor_" + ToLower(info.Sponsor)));
    page.InitBtnItems({this, &VorlixSystem::OnRoutsItemClick});
    co_await NextFrame();
  }
}

void VorlixSystem::OnRoutsItemClick(std::string key) {
  Log::Info("Route Click {}", key);
  UI_Slider_RouteInfo::Show(key, m_shownRoutes);
}

}  // namespace vorlix
