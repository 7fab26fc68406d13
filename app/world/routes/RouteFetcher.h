// Sees to it that a route's files are on this computer before it's ridden.
#pragma once
#include "app/world/routes/RouteMapArea.h"
#include "app/world/routes/VorlixRoute.h"

namespace vorlix {

class C_GetMapBoxTex;

/// Beside a page's map area, where it says what is missing, fetches it and shows the map once all is there.
class RouteFetcher : public Component {
 public:
  /// A check or a download has ended, and the route can be ridden this way.
  Action<> OnHere;

  /// Shows how a route stands, and does what comes next.
  void Show(const std::string& routeId, DisplayMode display);

  // ---- Its steps
  /// From now on it's about this route. What was still running ends.
  RouteFetcher& Take(const std::string& routeId, DisplayMode display);
  /// It isn't open.
  void SetLockStatus();
  void SetMap();
  /// Asks what is missing, and offers to fetch it.
  void CheckRouteResource();
  void DownloadRoute(uint64_t totalSize, VorlixRoute::Files downloadList, VorlixRoute::Names deleteList);

  bool IsHere() const;
  bool IsDownloading() const { return m_isDownloading; }
  /// Runs the action at once, or when the rider agrees to end a running download.
  void Leave(Action<> action);
  void Stop();

  void OnDisabled() override { Stop(); }
  static void Describe(Description<RouteFetcher>& type);

 private:
  RouteMapArea& Area() const { return *Get<RouteMapArea>(); }
  void Say(const std::string& message) const { Area().SetResourceMessage(message, TextScale()); }
  void OfferButton(const char* key, void (RouteFetcher::*action)(), bool isMain);
  bool HasRoad();
  void OnMap(TexturePtr picture, bool isOwnDrawing);
  void OnSize(uint64_t total, uint64_t missing, const VorlixRoute::Files& files, const VorlixRoute::Names& old);
  void DownloadMissing() { DownloadRoute(m_missing, m_files, m_old); }
  void OnProgress(float share, uint64_t received);
  void OnCancel();
  void OnDownloaded();
  void OnFailed();

  RouteDataPtr m_route;
  DisplayMode m_display = DisplayMode::World;
  uint64_t m_missing = 0;
  VorlixRoute::Files m_files;
  VorlixRoute::Names m_old;
  Step m_work;
  bool m_isDownloading = false;
  double m_beginning = 0;  // of the download, in game time
  std::shared_ptr<C_GetMapBoxTex> m_maps;
};

}  // namespace vorlix
