#include "app/lobby/hall/RouteList.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/Catalogues.h"
#include "app/core/resources/VorlixResource.h"
#include "app/lobby/carousel/UI_Slider_RouteInfo.h"
#include "app/lobby/hall/Page_Routes.h"
#include "app/world/routes/RoutePictures.h"
#include "app/world/routes/VorlixRoute.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

Page_Routes& RouteList::View() const { return *Get<Page_Routes>(); }

void RouteList::OnCreated() {
  auto& page = View();
  page.Init();
  page.InitBtnBack({&page, &Page_Routes::Close});
  page.InitBtnFind({this, [this] {  // the glass begins anew when there's a text
                      View().SearchField().SetText("");
                      View().SearchField().Focus();
                    }});
  page.SearchField().Changed.Add({this, &RouteList::Filter});
}

void RouteList::Open() {
  auto& page = View();
  page.Open();
  m_words.clear();
  std::vector<std::string> known;
  for (auto& route : VorlixSystem::Route->GetRoutes())  // a film is a route's other display
    if (std::ranges::count(known, route->ID) == 0) {
      known.push_back(route->ID);
      AddRow(*route);
    }
  page.SearchField().SetText("");
  Filter("");
}

void RouteList::AddRow(const RouteData& data) {
  auto& page = View();
  auto& texts = LanguageManager::Instance();
  auto& resource = *VorlixSystem::Resource;
  const RouteV2& route = data.Info.Route;
  const int row = int(m_words.size());
  page.MakeRows(row + 1);
  page.InitBtnItems(row, route.ID, {this, &RouteList::OnRouteClick});

  const std::string title = texts.GetRouteTitle(route.ID), region = TextOf("LOBBY_AREA_" + std::string(route.Sort));
  const auto country = FlagManager::Instance().GetFlagByID(route.Country);
  const std::string place = country ? country->Display : region;
  page.SetItemTitle(row, title, TextScale());
  const std::string subtitle = texts.GetRouteSubtitle(route.ID);  // an author needn't write one
  page.SetItemDesc(row, subtitle.empty() ? place : place + " · " + subtitle, TextScale());
  page.SetItemLevel(row, std::string_view(route.Level));
  page.SetItemDiff(row, RouteCarousel::DifficultyText(route.Difficulty), TextScale());
  page.SetItemDist(row, Format(route.Distance, "0.0") + " km");
  page.SetItemGrade(row, Format(route.AvgPositiveSlope, "0.0") + " %");
  page.SetItemEL(row, Format(route.ElevationGain, "#,##0") + " m");
  page.SetItemImage(row, resource.GetTexture("img_routebg_" + data.ID));
  page.SetItemPath(row, resource.GetTexture("white_low_slopeLine_" + data.ID));
  if (data.ResourceStatus == RouteStatus::NotOpen)
    page.SetSponsorLock(row);
  else if (auto logo = RoutePictures::GetSponsorLogo(route.Sponsor))
    page.SetSponsorIcon(row, logo);
  else
    page.CloseSponsorIcon(row);
  m_words.push_back(ToLower(title + "\n" + region + "\n" + place + "\n" + std::string(route.Location)));
}

void RouteList::Filter(const std::string& text) {
  const std::string wanted = ToLower(Trim(text));
  bool isAny = false;
  for (int row = 0; row < View().GetItemCount(); ++row) {
    const bool isFound = row < int(m_words.size()) && m_words[size_t(row)].find(wanted) != std::string::npos;
    View().SetItemActive(row, isFound);
    isAny |= isFound;
  }
  View().SetNothingFound(!isAny);
}

/// The pages beside it are those that the list shows, in its order.
void RouteList::OnRouteClick(std::string key) {
  std::vector<std::string> shown;
  for (int row = 0; row < int(m_words.size()); ++row)
    if (View().IsItemActive(row)) shown.push_back(View().GetButtonKey(row));
  VorlixSystem::System->OnRoutsItemClick(key, shown);
}

void RouteList::Describe(Description<RouteList>& type) { type.Needs<Page_Routes>(); }
static const Registered<RouteList> registered;

}  // namespace vorlix
