// The catalogue of routes: which there are, which are here, and how their files come and go.
#pragma once
#include "app/core/resources/ResourceDownload.h"
#include "app/world/routes/RouteData.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// It's on the app's central object and lives as long as the app. What takes time belongs to whoever starts it with
/// `StartOn`: when that page goes, its check or download ends too.
class VorlixRoute : public Component {
 public:
  using Files = std::vector<DataInfo>;
  using Names = std::vector<std::string>;
  static constexpr std::string_view ResourceDataName = RouteData::FileName, Downloadm3u8 = RouteData::FilmList;
  // Keys of a route's slope distribution, and what the name of its sponsor's picture begins with.
  static constexpr std::string_view grade_0 = "0_less", grade_5 = "0_5", grade_10 = "5_10", grade_15 = "10_15",
                                    grade_more = "15_more";
  static constexpr std::string_view sponsor_head = "logo_sponsor_";

  bool isVideoDownload = false;  // films are fetched with their routes: while the storage page is open
  Event<> OnTotalSizeChanged;    // of all routes on the disk
  Event<> OnFinishCalculatingLocalSize;

  // ---- The catalogue
  /// What's on the disk.
  void Init();
  bool IsGetRoute() const { return m_isGetRoute; }
  /// Asks the service; the action hears whether it answered.
  Step UpdateRoutes(Action<bool> action);

  /// `All` stands for any display. Null when there's none.
  RouteDataPtr GetRoute(const std::string& id, DisplayMode display = DisplayMode::All) const;
  bool TryGetRoute(const std::string& key, RouteDataPtr& route) const { return bool(route = GetRoute(key)); }
  bool TryGetRouteForDisplay(const std::string& key, RouteDataPtr& route, DisplayMode displayMode) const {
    return bool(route = GetRoute(key, displayMode));
  }
  // Those that the service has opened, in its order.
  std::vector<RouteDataPtr> GetRoutes() const { return GetRoutesForDisplay(DisplayMode::All); }
  std::vector<RouteDataPtr> GetRoutesForDisplay(DisplayMode display) const;
  std::vector<RouteDataPtr> GetDefaultRoutes() const;
  /// The ids of a group of the lobby. Each begins with all routes for workouts and all with an event. Without a name
  /// it's of all.
  Names GetRoutesBySort(const std::string& sort, bool isOnlyFreeride) const;
  /// How many cards the lobby shows of it.
  int GetRouteCountBySort(const std::string& sort) const;
  /// The first one for workouts, or null.
  RouteDataPtr GetFirstERGRoute() const;
  bool CheckVideoExists(RouteDataPtr route) const { return route && route->HasFilm(); }
  /// The playlist on the disk, and the one on the network; empty when there's none.
  std::string GetRouteVideoURL(const std::string& id) const;
  std::string GetRouteStreamingURL(const std::string& id) const;
  static StreamingInfo ParseUrl(const std::string& address) { return vorlix::ParseUrl(address); }

  // ---- Downloads
  /// `onGetSize` hears the bytes of all its files, the bytes to fetch, these files and the names of old ones.
  Step GetDownloadSize(RouteDataPtr route, Action<uint64_t, uint64_t, const Files&, const Names&> onGetSize,
                       Action<> onFailed, DisplayMode display);
  /// Fetches what the check found. One of the last two actions is always called, unless the step is stopped; another
  /// download that's still running fails.
  Step Download(RouteDataPtr route, Files downloadList, Names deleteList, Action<float, uint64_t> onGetProgress,
                Action<> onFailed, Action<> onComplete, DisplayMode display);
  /// Whole files stay, so that a later download goes on from there.
  void StopDownload();
  void ResetCheckID() { m_checking.reset(); }
  /// -1 when the server doesn't tell.
  Step GetFileSize(std::string address, Action<int64_t> result);

  static void DeleteFilesWithExtension(const fs::path& folderPath, const std::string& targetExtension);
  /// The folders of `basePath` are called by their versions.
  static void DeleteFoldersBelowVersion(const fs::path& basePath, int64_t targetVersion);

  // ---- Storage
  Step CalculateLocalRouteResourceSize(DisplayMode display, std::string id, Action<uint64_t> onGetSize);
  /// All whose size may have changed; the action hears the total.
  Step CalculateAllLocalRouteResourceSize(Action<uint64_t> onComplete);
  uint64_t GetSavedTotalLocalRouteResourceSize() const;
  static uint64_t SizeOnDiskTob(float megabytes);
  static std::string FormatFileSize(uint64_t bytes);  // "1.5KB"
  /// The route leaves the catalogue until the service is asked again.
  Step DeleteDirectoryForDisplay(std::string id, DisplayMode display);
  Step DeleteDirectory(std::string id) { return DeleteDirectoryForDisplay(std::move(id), DisplayMode::World); }

  // ---- Only one of these should run at a time: pages wait while it's busy.
  bool IsChecking() const { return !m_checking.expired(); }
  bool IsDownloading() const { return bool(m_download); }
  bool IsDeleting() const { return !m_deleting.expired(); }
  bool IsCalculatingLocalSize() const { return !m_calculating.expired(); }
  bool IsBusy() const { return IsDeleting() || IsDownloading() || IsChecking() || IsCalculatingLocalSize(); }

  static void Describe(Description<VorlixRoute>& type);

 private:
  /// Held by the step that does the work, so it ends with it, however that is.
  using Marker = std::shared_ptr<char>;
  static Marker Mark(std::weak_ptr<char>& as);

  void Merge(const std::vector<RouteResponse>& routes);
  void Put(const RouteDataPtr& route, DisplayMode display);
  Step ListFilm(RouteDataPtr route, std::shared_ptr<Files> files);

  std::vector<RouteDataPtr> m_Routes;
  bool m_isGetRoute = false;
  std::weak_ptr<char> m_checking, m_deleting, m_calculating;
  Ref<ResourceDownload> m_download;  // the running one
  RouteDataPtr m_downloading;        // what it fetches
};

}  // namespace vorlix
