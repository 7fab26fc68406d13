// The routes on this computer: what each takes up, what's missing, and what may go. The catalogue does one thing at a
// time, so rows wait for their turn; a row that goes takes its waiting with it.
#pragma once
#include "app/lobby/settings/UI_RouteResourceStorage.h"
#include "app/world/routes/VorlixRoute.h"

namespace vorlix {

class StoredRoutes : public Component {
 public:
  static void Open();
  void OnCreated() override;
  void OnDisabled() override;
  static void Describe(Description<StoredRoutes>& type);

 private:
  struct RouteResourceInfo {
    int Index = 0;
    Ref<UI_RouteResourceStorageItem> Row;
    RouteDataPtr Routedata;
    DateTime LastTime;
    uint64_t totalSize = 0, downloadSize = 0;  // bytes of all files, and of those to fetch
    VorlixRoute::Files downloadList;
    VorlixRoute::Names deleteList;
  };
  using Info = std::shared_ptr<RouteResourceInfo>;

  UI_RouteResourceStorage& Page() const { return *Get<UI_RouteResourceStorage>(); }
  void Build(DisplayMode display) { m_building.Stop(), m_building = CreateUiItems(display); }
  Step CreateUiItems(DisplayMode display);
  void Sort(bool (*isBefore)(const Info& a, const Info& b));
  void SortByLastRide();
  void SortByRouteName();
  void SortBySize();

  Step CheckRouteResources(Info info);
  Step CheckOnDiskSize(Info info);
  Step CalculateResources(Info info);
  void DestroyItem(Info info);
  void SetLatest(Info info);
  void SetAllowDownload(Info info);
  Step OnStartDownloading(Info info);
  void ShowConfirmationPopup(Info info);
  Step OnDeleteDirectory(Info info);

  void ShowTotal();
  void OnDisplayModeClick(DisplayMode display);
  void OnHomeButtonClick();
  bool IsDownloading() const;
  void LeaveDownload(Action<> leave, Action<> stay);

  std::vector<Info> m_infos;
  Ref<UI_RouteResourceStorageItem> m_unanswered;  // it asks again until there's an answer, and the others wait for it
  Ref<UI_RouteResourceStorageItem> m_wanted;      // its download is the next thing to do
  DisplayMode m_display = DisplayMode::World;
  Step m_building;
};

}  // namespace vorlix
