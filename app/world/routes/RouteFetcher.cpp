#include "app/world/routes/RouteFetcher.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/world/routes/C_GetMapBoxTex.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"

namespace vorlix {

constexpr float NearlyDone = 0.95f;

static std::string SizeOf(uint64_t bytes) { return VorlixRoute::FormatFileSize(bytes); }

RouteFetcher& RouteFetcher::Take(const std::string& routeId, DisplayMode display) {
  Stop();
  m_route = VorlixSystem::Route->GetRoute(routeId, display);
  m_display = display;
  return *this;
}

void RouteFetcher::Show(const std::string& routeId, DisplayMode display) {
  if (m_isDownloading && m_route && m_route->ID == routeId && m_display == display) return;
  Take(routeId, display);
  if (display != DisplayMode::Dashboard)
    Area().SetImageMapView(VorlixSystem::Resource->GetTexture(display == DisplayMode::Video ? "img-videoview-initial"
                                                                                            : "img-mapview-initial"));
  if (!m_route) {  // there's nothing to fetch for the dashboard
    Area().SetResourceInfoActive(false);
    Area().SetMapActive(false);
  } else if (m_route->Info.Route.Status != "ON") {
    SetLockStatus();
  } else if (IsHere() && HasRoad()) {
    SetMap();
  } else {
    CheckRouteResource();
  }
}

void RouteFetcher::SetLockStatus() {
  Log::Info("[Route Info] {} Not Open", m_route->ID);
  Say(TextOf("TOAST_MSG_LIMITED_CLOSED"));
  Area().SetResourceInfoActive(false);
  Area().SetMapActive(false);
}

bool RouteFetcher::IsHere() const {
  return m_route &&
         (m_route->ResourceStatus == RouteStatus::Latest || m_route->ResourceStatus == RouteStatus::NeedUpdate);
}

/// A damaged road is one that isn't here.
bool RouteFetcher::HasRoad() {
  if (!m_route->GetJsonText().empty()) return true;
  m_route->SetDamaged();
  return false;
}

void RouteFetcher::Stop() {
  m_work.Stop();
  m_maps.reset();  // a map that is still on its way is another route's
  if (std::exchange(m_isDownloading, false)) VorlixSystem::Route->StopDownload();
  if (VorlixSystem::Route) VorlixSystem::Route->ResetCheckID();
}

void RouteFetcher::Leave(Action<> action) {
  if (!m_isDownloading) return action();
  VorlixSystem::System->PopupUI->ShowDialog(TextOf("ALERT_MSG_EXIT_ROUTE_DATA_PROCESS"), TextOf("BTN_LABEL_YES"),
                                            TextOf("BTN_LABEL_NO"), TextScale(), {this, [this, action](int answer) {
                                                                                    if (answer != 0) return;
                                                                                    Stop();
                                                                                    action();
                                                                                  }});
}

// ---- The map

void RouteFetcher::SetMap() {
  Area().SetResourceInfoActive(false);
  if (!m_maps) {
    m_maps =
        std::make_shared<C_GetMapBoxTex>(FromJson<C_GetMapBoxTex::Views>(VorlixSystem::Resource->GetConfig("MapURL")));
    m_maps->GetTextureFinishedEven = {this, &RouteFetcher::OnMap};
  }
  const Vec2 size = Area().GetMapViewSize();
  m_maps->GetTexture(m_route->ID, size.x, size.y);
}

void RouteFetcher::OnMap(TexturePtr picture, bool isOwnDrawing) {
  if (!IsHere()) return;
  Area().SetMapActive(true);
  Area().SetMapView(std::move(picture), isOwnDrawing);
}

// ---- What is missing

void RouteFetcher::OfferButton(const char* key, void (RouteFetcher::*action)(), bool isMain) {
  auto& area = Area();
  area.SetResourceBtn(TextOf(key), TextScale());
  area.SetResourceBtnMain(isMain);
  area.SetResourceBtnEvent({this, action});
  area.ShowResourceBtn(true);
}

void RouteFetcher::CheckRouteResource() {
  Log::Info("[Route Info] {} Check Resource", m_route ? m_route->ID : "");
  Area().SetMapActive(false);
  Area().SetResourceInfoActive(true);
  Area().SetResourceProgressActive(false);
  Area().ShowResourceBtn(false);
  Say(TextOf("ROUTE_STATE_RES_CALCULATING"));
  m_work = StartOn(*this, VorlixSystem::Route->GetDownloadSize(m_route, {this, &RouteFetcher::OnSize},
                                                               {this, &RouteFetcher::OnFailed}, m_display));
}

void RouteFetcher::OnSize(uint64_t, uint64_t missing, const VorlixRoute::Files& files, const VorlixRoute::Names& old) {
  if (files.empty() && old.empty()) return OnDownloaded();
  m_missing = missing, m_files = files, m_old = old;
  Say(TextOf("ROUTE_STATE_NOT_DOWNLOADED") + "\n(" + SizeOf(missing) + ")");
  // A film comes along by itself: its table is small, and the pictures are streamed.
  if (m_display == DisplayMode::Video && !VorlixSystem::Route->isVideoDownload) return DownloadMissing();
  OfferButton("BTN_LABEL_DOWNLOAD", &RouteFetcher::DownloadMissing, true);
}

void RouteFetcher::OnFailed() {
  m_isDownloading = false;
  Say(TextOf("ALERT_MSG_INTERNET_UNSTABLE"));
  Area().SetResourceProgressActive(false);
  OfferButton("BTN_LABEL_RETRY", &RouteFetcher::CheckRouteResource, true);
}

// ---- Fetching it

void RouteFetcher::DownloadRoute(uint64_t totalSize, VorlixRoute::Files downloadList, VorlixRoute::Names deleteList) {
  Log::Info("Download {}", m_route->ID);
  m_isDownloading = true;
  m_beginning = Clock::GameTime();
  m_missing = totalSize;
  Area().SetResourceProgressActive(true);
  Area().SetResourceProgress(0);
  Say(TextOf("ROUTE_STATE_DOWNLOADING"));
  OfferButton("BTN_LABEL_CANCEL", &RouteFetcher::OnCancel, false);
  m_work =
      StartOn(*this, VorlixSystem::Route->Download(m_route, std::move(downloadList), std::move(deleteList),
                                                   {this, &RouteFetcher::OnProgress}, {this, &RouteFetcher::OnFailed},
                                                   {this, &RouteFetcher::OnDownloaded}, m_display));
}

/// The button that began it stands in the same place: the second of two quick taps isn't meant for this one.
void RouteFetcher::OnCancel() {
  constexpr double SecondTap = 0.5;
  if (Clock::GameTime() - m_beginning > SecondTap) Leave({this, &RouteFetcher::CheckRouteResource});
}

void RouteFetcher::OnProgress(float share, uint64_t received) {
  if (!m_isDownloading) return;
  Area().SetResourceProgress(share);
  Say(share > NearlyDone ? TextOf("ROUTE_STATE_ALMOST_FINISHED")
                         : TextOf("ROUTE_STATE_DOWNLOADING") + "\n" + SizeOf(received) + "/" + SizeOf(m_missing));
}

void RouteFetcher::OnDownloaded() {
  if (std::exchange(m_isDownloading, false))  // there's nothing left to stop
    VorlixSystem::System->PopupUI->Withdraw(TextOf("ALERT_MSG_EXIT_ROUTE_DATA_PROCESS"));
  m_route = VorlixSystem::Route->GetRoute(m_route->ID, m_display);
  if (!IsHere()) return OnFailed();
  SetMap();
  OnHere();
}

void RouteFetcher::Describe(Description<RouteFetcher>& type) { type.Needs<RouteMapArea>(); }
static const Registered<RouteFetcher> registered;

}  // namespace vorlix
