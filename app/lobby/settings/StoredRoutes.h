// The routes on this computer: what each takes up, what's missing, and what may go. The catalogue does one thing at a
// time, so rows wait for their turn; a row that goes takes its waiting with it.
#pragma once
#include "app/lobby/settings/UI_RouteResourceStorage.h"
#include "app/world/routes/VorlixRoute.h"

namespace vorlix {

class StoredRoutes : public Component {
 public:
  static void Open();
  void OnDisabled() override;
  static void Describe(Description<StoredRoutes>& type);

 private:
  using Icon = UI_RouteResourceStorageItem::Icon;
  struct Info {
    Ref<UI_RouteResourceStorageItem> row;
    RouteDataPtr route;
    DateTime lastRide;
    uint64_t size = 0, missing = 0;  // bytes of all files, and of those to fetch
    VorlixRoute::Files files;
    VorlixRoute::Names old;
  };
  using InfoPtr = std::shared_ptr<Info>;

  UI_RouteResourceStorage& Page() const { return *Get<UI_RouteResourceStorage>(); }
  void Build(DisplayMode display) { m_building.Stop(), m_building = CreateUiItems(display); }
  Step CreateUiItems(DisplayMode display);
  Step Check(InfoPtr info);
  void ShowHere(InfoPtr info);
  void ShowMissing(InfoPtr info);
  Step Download(InfoPtr info);
  void AskToRemove(InfoPtr info);
  Step Remove(InfoPtr info);
  void Sort();
  void ShowTotal();
  void OnDisplay(DisplayMode display);
  void OnHomeButtonClick();
  bool IsDownloading() const;
  void LeaveDownload(Action<> leave, Action<> stay);

  std::vector<InfoPtr> m_infos;
  Ref<UI_RouteResourceStorageItem> m_unanswered;  // it asks again until there's an answer, and the others wait for it
  Ref<UI_RouteResourceStorageItem> m_wanted;      // its download is the next thing to do
  DisplayMode m_display = DisplayMode::World;
  Step m_building;
};

}  // namespace vorlix
