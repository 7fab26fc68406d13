#include "app/world/routes/VorlixRoute.h"

#include <algorithm>

#include "app/devices/BleManager.h"
#include "app/service/VorlixDomain.h"
#include "engine/base/Guard.h"
#include "engine/base/Log.h"
#include "engine/base/values/Text.h"

namespace vorlix {
namespace {

bool Is(const RouteData& route, DisplayMode display) {
  return display == DisplayMode::All || route.DisplayType == display;
}
bool Offers(const RouteData& route, std::string_view mode) {
  return std::ranges::count(route.Info.Route.Mode, mode) > 0;
}
bool IsOpen(const RouteData& route) { return route.ResourceStatus != RouteStatus::NotOpen; }

std::vector<RouteDataPtr> ByIndex(std::vector<RouteDataPtr> routes) {
  std::ranges::stable_sort(routes, {}, [](auto& route) { return route->Info.Route.Index; });
  return routes;
}

std::string TrainerMaker() {
  const auto trainer = BleManager::Instance ? BleManager::Instance->GetBleTypeRecord().at(4) : nullptr;
  return trainer ? std::string(trainer->Manufacturer_name) : "Unknown";
}

}  // namespace

void VorlixRoute::Init() {
  m_isGetRoute = false;
  for (auto display : {DisplayMode::World, DisplayMode::Video}) {
    std::error_code error;
    const fs::path root = RouteData::GetFolder("", display);
    if (display == DisplayMode::World) fs::create_directories(root, error);
    for (auto& folder : fs::directory_iterator(root, error)) {
      const fs::path file = folder.path() / ResourceDataName;
      // Without its record a route counts as not downloaded, and the next check finds its files again.
      if (!fs::exists(file, error) || GetRoute(folder.path().filename(), display)) continue;
      Guard(file.string(), [&] { m_Routes.push_back(RouteData::Read(file, display)); });
    }
  }
  m_Routes = ByIndex(std::move(m_Routes));  // folders are listed in any order
}

Step VorlixRoute::UpdateRoutes(Action<bool> action) {
  auto* service = VorlixDomain::Instance();
  auto isMerged = std::make_shared<bool>(false);
  if (service) {
    auto request = service->GetRoutes(TrainerMaker(),
                                      {this,
                                       [this, isMerged](const std::vector<RouteResponse>& routes) {
                                         Merge(routes);
                                         *isMerged = true;
                                       }},
                                      {});
    co_await request;
  }
  // Without a network nobody knows whether what's here is the latest, but it can be ridden.
  for (auto& route : m_Routes)
    if (!*isMerged && route->Branch >= 0 && route->ResourceStatus == RouteStatus::NotDownload)
      route->ResourceStatus = RouteStatus::NeedUpdate;
  action(*isMerged);
}

void VorlixRoute::Merge(const std::vector<RouteResponse>& routes) {
  m_isGetRoute = true;
  for (auto& info : routes) {
    const std::string& id = info.Route.ID;
    if (!IsPlainName(id)) {
      Log::Error("a route can't be called \"{}\"", id);
      continue;
    }
    for (auto& kind : info.Route.Display) {
      if (kind != "3D" && kind != "VIDEO") continue;
      const DisplayMode display = kind == "3D" ? DisplayMode::World : DisplayMode::Video;
      RouteDataPtr route = GetRoute(id, display);
      if (!route) m_Routes.push_back(route = std::make_shared<RouteData>(id));
      route->UpdateInfoForDisplay(info, display);
      route->Save(display);
    }
  }
  std::erase_if(m_Routes, [&](auto& route) {
    return std::ranges::none_of(routes, [&](auto& info) { return info.Route.ID == route->ID; });
  });
}

void VorlixRoute::Put(const RouteDataPtr& route, DisplayMode display) {
  for (auto& known : m_Routes)
    if (known->ID == route->ID && known->DisplayType == display) known = route;
}

RouteDataPtr VorlixRoute::GetRoute(const std::string& id, DisplayMode display) const {
  for (auto& route : m_Routes)
    if (route->ID == id && Is(*route, display)) return route;
  return nullptr;
}

std::vector<RouteDataPtr> VorlixRoute::GetRoutesForDisplay(DisplayMode display) const {
  auto routes = m_Routes;
  std::erase_if(routes,
                [&](auto& route) { return ToLower(route->Info.Route.Status) == "off" || !Is(*route, display); });
  return ByIndex(std::move(routes));
}

std::vector<RouteDataPtr> VorlixRoute::GetDefaultRoutes() const {
  auto routes = m_Routes;
  std::erase_if(routes, [](auto& route) { return !route->Info.Route.IsDefault; });
  return routes;
}

VorlixRoute::Names VorlixRoute::GetRoutesBySort(const std::string& sort, bool isOnlyFreeride) const {
  std::vector<RouteDataPtr> workouts, events, group;
  for (auto& route : m_Routes) {
    if (IsOpen(*route) && Offers(*route, "ERG")) workouts.push_back(route);
    if (route->Info.IsEventInProgress) events.push_back(route);
    const bool isOfGroup = sort.empty() || route->Info.Route.Sort == sort;
    if (IsOpen(*route) && isOfGroup && (!isOnlyFreeride || Offers(*route, "FREERIDE"))) group.push_back(route);
  }
  Names ids;
  for (auto& list : {workouts, events, ByIndex(std::move(group))})
    for (auto& route : list)  // a film needs no place of its own
      if (!std::ranges::count(ids, route->ID)) ids.push_back(route->ID);
  return ids;
}

int VorlixRoute::GetRouteCountBySort(const std::string& sort) const { return int(GetRoutesBySort(sort, true).size()); }

RouteDataPtr VorlixRoute::GetFirstERGRoute() const {
  for (auto& route : ByIndex(m_Routes))
    if (IsOpen(*route) && Offers(*route, "ERG")) return route;
  return nullptr;
}

std::string VorlixRoute::GetRouteVideoURL(const std::string& id) const {
  const RouteDataPtr film = GetRoute(id, DisplayMode::Video);
  return CheckVideoExists(film) ? (film->GetFilmFolder() / Downloadm3u8).string() : "";
}

std::string VorlixRoute::GetRouteStreamingURL(const std::string& id) const {
  const RouteDataPtr film = GetRoute(id, DisplayMode::Video);
  return film ? film->GetFilmAddress() : "";
}

void VorlixRoute::Describe(Description<VorlixRoute>& type) {
  using T = VorlixRoute;
  type.Offers<&T::isVideoDownload, &T::UpdateRoutes, &T::GetRoute, &T::GetRoutes, &T::GetRoutesForDisplay,
              &T::GetDefaultRoutes, &T::GetRoutesBySort, &T::GetRouteCountBySort, &T::GetFirstERGRoute,
              &T::CheckVideoExists, &T::GetRouteVideoURL, &T::GetRouteStreamingURL, &T::ParseUrl, &T::GetDownloadSize,
              &T::Download, &T::StopDownload, &T::ResetCheckID, &T::GetFileSize, &T::CalculateLocalRouteResourceSize,
              &T::CalculateAllLocalRouteResourceSize, &T::GetSavedTotalLocalRouteResourceSize, &T::FormatFileSize,
              &T::DeleteDirectoryForDisplay, &T::DeleteDirectory, &T::IsBusy, &T::IsDownloading, &T::IsDeleting>();
}
static const Registered<VorlixRoute> registered;

}  // namespace vorlix
