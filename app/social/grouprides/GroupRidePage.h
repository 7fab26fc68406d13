// What a group ride's pages have in common, the one that plans it and the one that tells of it: the way back, and a
// preview of what will be ridden.
#pragma once
#include "app/training/WorkoutDrawing.h"
#include "app/world/routes/RouteFetcher.h"
#include "app/world/routes/RouteHill.h"

namespace vorlix {

#define PREVIEW "Scroll View/Viewport/Content/Mask/"

/// Its preview is a route's profile beside its map, or a workout's chart.
class GroupRidePage : public Component {
 public:
  void InitBtnBack(Action<> action) { btn_Back->Clicked.Add(std::move(action)); }
  float GetScrollViewHeight() const { return m_scrollView->GetHeight(); }
  void Close() { GetObject().Destroy(); }

  // ---- A route by its id: its profile is drawn, its files are fetched if the rider likes, then its map comes
  void PreviewRoute(const std::string& id, DisplayMode display);
  /// The route of last, or none is needed.
  bool IsRouteHere() const { return !m_ImgMapView->IsActive() || m_fetcher->IsHere(); }
  bool IsDownloading() const { return m_fetcher->IsDownloading(); }
  /// Once the route has come.
  void SetHereEvent(Action<> action) { m_fetcher->OnHere = std::move(action); }
  /// Runs the action at once, or when the rider agrees to end a running download.
  void LeavePreview(Action<> action) { m_fetcher->Leave(std::move(action)); }

  // ---- The profile
  void SetHillImage(TexturePtr hill) { m_hillImage->SetHillImage(std::move(hill)); }
  void SetSectionDataToUI(int entry, const std::string& /*route*/, const RouteV2& route,
                          const Utility::RoadDatas& profile) {
    m_hillImage->SetSectionDataToUI(entry, route, profile);
  }
  void SetFinalSectionDataToUI(int entry, const RouteV2& route, const Utility::RoadDatas& profile) {
    m_hillImage->SetFinalSectionDataToUI(entry, route, profile);
  }
  void SetItemIcon(const std::string& text, float x, float y) { m_hillImage->SetItemIcon(text, x, y); }
  void SetFinalIcon(float y) { m_hillImage->SetFinalIcon(y); }
  /// For a mark of one's own.
  void CreateDot(Rectangle& mark, float x, float y) const { RouteHill::CreateDot(mark, x, y); }
  void CleanSgIcon() { m_hillImage->CleanSgIcon(); }

  // ---- The map
  /// For those who fetch a picture of it.
  Vec2 GetMapViewSize() const { return m_ImgMapView->GetMapViewSize(); }
  /// Any picture keeps its shape.
  void SetMapBoxTexture(TexturePtr map, bool isMatch);
  /// What's there before the map comes.
  void ShowInitMap() { m_ImgMapView->SetMapActive(false); }

  // ---- Over the map, for those who fetch a route by themselves
  void SetDownloadMsg(const std::string& text);
  void OpenDownloadProgress(bool isOpen, float share);
  void SetDownloadProgress(float share) { m_ImgMapView->SetResourceProgress(share); }
  void SetBtnDownloadEven(bool isOpen, Action<> action);
  void OpenBtnDownload(bool isOpen);
  void SetBtnDownloadText(const std::string& text) { m_ImgMapView->SetResourceBtn(text, TextScale()); }
  void ShowBlackImage(bool isShown);

  // ---- The workout
  void SetChart(const LessonInfo& lesson);
  /// For a group with that FTP.
  void SetChart(const LessonInfo& lesson, int ftp) { m_ChartTool->SetLesson(lesson, ftp); }
  static void Describe(Description<GroupRidePage>& type);

 protected:
  Child<WorkoutDrawing> m_ChartTool{this, PREVIEW "ERGLesson"};
  Child<RouteMapArea> m_ImgMapView{this, PREVIEW "UI_Route_Map"};

 private:
  Child<Button> btn_Back{this, "Btn_Back"};
  Child<Rectangle> m_scrollView{this, "Scroll View"};
  Child<RouteHill> m_hillImage{this, PREVIEW "SlopeImage"};
  Child<RouteFetcher> m_fetcher{this, PREVIEW "UI_Route_Map"};
  Child<Image> m_downloadArea{this, PREVIEW "UI_Route_Map/obj_ResourceInfo"};
};

#undef PREVIEW

}  // namespace vorlix
