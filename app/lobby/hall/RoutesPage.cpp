#include "app/lobby/hall/RoutesPage.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/Readings.h"
#include "app/lobby/hall/RouteList.h"
#include "app/lobby/hall/UI_Lobby.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/Entrance.h"
#include "app/world/routes/RoutePictures.h"
#include "app/world/routes/VorlixRoute.h"

namespace vorlix {

Page_Indoor& RoutesPage::View() const { return *Get<Page_Indoor>(); }

void RoutesPage::OnCreated() {
  auto& page = View();
  page.InitBtnHome([] { VorlixSystem::System->BackToLobby(); });
  page.InitBtnArena(Entrance::Of(LobbyButton::Race));
  page.InitBtnFTP(Entrance::Of(LobbyButton::FtpTest));
  page.InitBtnList([] { VorlixSystem::System->LobbyUI->Routes().Get<RouteList>()->Open(); });
  page.InitBtnTWN({this, &RoutesPage::SetRouteDataToUI, std::string("TWN")});
  page.InitBtnEU({this, &RoutesPage::SetRouteDataToUI, std::string("EU")});
  page.InitBtnOTHER({this, &RoutesPage::SetRouteDataToUI, std::string("OTHER")});
}

void RoutesPage::Open(const std::string& route) {
  auto& system = *VorlixSystem::System;
  system.Show(Place::Page);
  system.LobbyUI->OpenPageIndoor();
  m_wanted = route;
  SetRouteDataToUI("TWN");
}

/// In China all routes are one list.
static std::string SortOf(const std::string& region) {
  return VorlixDomain::Instance()->Location == AppLocation::cn ? "" : region;
}

void RoutesPage::SetRouteDataToUI(std::string region) {
  m_filling.Stop();
  m_filling = Update(std::move(region));
}

Step RoutesPage::Update(std::string region) {
  auto& system = *VorlixSystem::System;
  auto& page = View();
  if (!MemberInfo::IsSetMyInfo()) co_return;
  page.ResetPage();
  page.SetFTP(MemberInfo::Profile().FTP);
  page.GetScroll().ChangeToPageDirectly(1);
  page.SetBtnFocus(SortOf(region));
  system.OpenLightLoading();
  co_await VorlixSystem::Route->UpdateRoutes({}).Outcome();
  system.CloseLightLoading();
  if (MemberInfo::IsSetMyInfo()) m_filling = Fill(region, {});  // else signed out meanwhile
}

void RoutesPage::RunSetRouteDataToUI(std::string region, Action<> onDone) {
  if (!IsActiveInHierarchy()) return onDone();  // a hidden page fills no further than to its first wait
  m_filling.Stop();
  m_filling = Fill(std::move(region), std::move(onDone));
}

Step RoutesPage::Fill(std::string region, Action<> onDone) {
  auto& routes = *VorlixSystem::Route;
  auto& page = View();
  region = SortOf(region);
  page.SetBtnFocus(region);
  for (auto* area : {"TWN", "EU", "OTHER"}) page.SetTagNumber(area, routes.GetRouteCountBySort(area));

  int index = 0;
  m_shown = routes.GetRoutesBySort(region, true);
  if (const std::string wanted = std::exchange(m_wanted, ""); std::ranges::count(m_shown, wanted)) OnRouteClick(wanted);
  for (auto& key : std::vector(m_shown)) {
    if (auto route = routes.GetRoute(key)) AddCard(index++, *route);
    co_await NextFrame();
  }
  onDone();
}

/// While an event runs on a route, the card is the event's.
void RoutesPage::AddCard(int index, const RouteData& route) {
  auto& texts = LanguageManager::Instance();
  auto& resource = *VorlixSystem::Resource;
  auto& page = View();
  const RouteV2& info = route.Info.Route;
  const bool hasEvent = route.Info.IsEventInProgress && route.Info.Event;
  const std::string event = hasEvent ? std::string(route.Info.Event->ID) : "";
  auto modes = info.Mode;
  if (hasEvent && !std::ranges::count(modes, "EVENT")) modes.push_back("EVENT");

  page.CreateRouteItem(index);
  page.SetCallbackData(route.ID, info.Sort);
  page.SetItemTitle(hasEvent ? texts.GetEventTitle(event) : texts.GetRouteTitle(info.ID), TextScale());
  page.SetItemDesc(hasEvent ? texts.GetEventSubtitle(event) : texts.GetRouteSubtitle(info.ID), TextScale());
  page.SetItemModes(modes);
  if (GetOwnSport() == SportMode::Cycling)  // who only rides needn't read of running
    page.GetLastItem().SetFreeRideText("RIDE_HEAD_FREERIDE");
  page.SetDisplayModes(info.Display);
  if (hasEvent)
    RoutePictures::ShowEventCover(route.ID, route.Info.Event->CoverURL,
                                  {&page.GetLastItem(), &Item_Route::SetItemImage});
  else
    page.SetItemImage(resource.GetTexture("img_routebg_" + route.ID));
  page.SetRouteFigures(info, resource.GetTexture("white_low_slopeLine_" + route.ID));
  if (route.ResourceStatus == RouteStatus::NotOpen)
    page.SetSponsorLock();
  else if (auto logo = RoutePictures::GetSponsorLogo(info.Sponsor))
    page.SetSponsorIcon(logo);
  else
    page.CloseSponsorIcon();
  page.InitBtnItems({this, &RoutesPage::OnRouteClick});
}

void RoutesPage::OnRouteClick(std::string key) { VorlixSystem::System->OnRoutsItemClick(key, m_shown); }

void RoutesPage::Describe(Description<RoutesPage>& type) { type.Needs<Page_Indoor>(); }
static const Registered<RoutesPage> registered;
static const Entrance entrance(LobbyButton::FreeRide, [] { VorlixSystem::System->OnLobbyIndoorClick(); });

}  // namespace vorlix
