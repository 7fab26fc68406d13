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

  /// Shows how a route stands. What was still running for another one ends.
  void Show(const std::string& routeId, DisplayMode display);
  bool IsHere() const;
  bool IsDownloading() const { return m_isDownloading; }
  /// Runs the action at once, or when the rider agrees to end a running download.
  void Leave(Action<> action);
  void Stop();

  void OnDisabled() override { Stop(); }
  static void Describe(Description<RouteFetcher>& type);

 private:
  RouteMapArea& Area() const { return *Get<RouteMapArea>(); }
  bool HasRoad();
  void ShowMap();
  void OnMap(TexturePtr picture, bool isOwnDrawing);
  void Check();
  void OnSize(uint64_t total, uint64_t missing, const VorlixRoute::Files& files, const VorlixRoute::Names& old);
  void Download();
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
