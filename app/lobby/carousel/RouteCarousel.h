// Routes side by side: a swipe leads to the next one. What is offered there differs: free rides and events, or races.
#pragma once
#include "app/lobby/carousel/UI_Slider_RouteInfoObj.h"
#include "app/ui/UI_DisplayMode.h"
#include "app/ui/dialogs/DialogWindow.h"
#include "engine/ui/ScrollView.h"
#include "sport/roads/RoadStretch.h"
#include "sport/service/Rankings.h"
#include "sport/service/Routes.h"

namespace vorlix {

struct RideSetting;

enum class routeStartMode { GoRide, ERG, Challenge, Running };

/// What a page shows: a route, an event that takes place on it, or a race.
struct routeInfo {
  int ID = 0;  // its place in the list that the carousel was made from
  std::string Title, SubTitle, Description;
  std::string RouteID, Sponsor;
  std::string RankRideID, RankWord;  // of its ranking: "Full" for a whole route, "ExFull" for an event or a race
  int Section = 0;                   // of that ranking; 0 for the season
  std::string Status;                // its days
  DateTime StartTime, EndTime;
  RouteDataPtr RouteInfo;
  std::vector<routeStartMode> StartMode;
  bool IsEvent = false;
  ScheduledEvent SelectEvent;
  CompetitionWithAccess Competition;
  static void Describe(vorlix::Description<routeInfo>& type);
};

/// All of a description that was too long for its page.
class RouteDetailWindow : public DialogWindow {
 public:
  Event<> OnClosed;
  void Fill(const routeInfo& info);
  void Open();
  void Close();
  void OnCreated() override { btn_Close->Clicked.Add({this, &RouteDetailWindow::Close}); }
  static void Describe(Description<RouteDetailWindow>& type);

 private:
  Object& GetWindow() const override { return *m_window; }

  Child<> m_window{this, "Bg"};
  Child<Button> btn_Close{this, "Bg/Close"};
  Child<ScrollView> scrollRect{this, "Bg/Scroll View"};
  ScaledText m_title{this, "Bg/Scroll View/Viewport/Content/Route name"},
      m_subtitle{this, "Bg/Scroll View/Viewport/Content/Route subtitle"},
      m_description{this, "Bg/Scroll View/Viewport/Content/Route Description"};
};

class RouteCarousel : public UI_Slider<UI_Slider_RouteInfoObj> {
 public:
  using Page = UI_Slider_RouteInfoObj;

  /// As large as its place.
  void Init() { Init(GetRectangle().GetWidth(), GetRectangle().GetHeight()); }
  void Init(float width, float height) override;
  /// These, with one of them in the middle. The action runs once it's seen.
  void SetSlider(int startIndex, std::vector<routeInfo> infos, Action<> onComplete);
  /// While files are fetched the rider is asked first.
  void SetBackEvent(Action<> action);

  // ---- What a page shows
  /// A page that shows it already stays as it is.
  void SetRouteInfoUI(const routeInfo& info, Page& ui, Action<> onComplete);
  /// The profile.
  void SetMapBoxTextture(const std::string& routeID, Page& ui, DisplayMode display);
  /// What riders call one of the catalogue's difficulties.
  static std::string DifficultyText(std::string_view difficulty);

  // ---- Ways to ride it
  void SetBtnMode(Page& ui, const routeInfo& info);
  /// For the way that's chosen: what is here, and which buttons can be pressed.
  void SetBtnDisplayDownload(Page& ui);
  /// Shows the tags of these, and takes the last one.
  void SetDisplayMode(const std::vector<std::string>& displays);
  bool IsRouteNeedDownload(const routeInfo& info, DisplayMode display) const;
  // What the page's `RouteFetcher` does by itself, for libraries.
  void SetLockStatus(Page& ui, const routeInfo& info) { Fetch(ui, info, m_displayType).SetLockStatus(); }
  void SetMap(Page& ui, const routeInfo& info) { Fetch(ui, info, m_displayType).SetMap(); }
  void CheckRouteResource(Page& ui, const routeInfo& info, DisplayMode display) {
    Fetch(ui, info, display).CheckRouteResource();
  }
  void DownloadRoute(Page& ui, const routeInfo& info, uint64_t totalSize, VorlixRoute::Files downloadList,
                     VorlixRoute::Names deleteList, DisplayMode display) {
    Fetch(ui, info, display).DownloadRoute(totalSize, std::move(downloadList), std::move(deleteList));
  }

  // ---- The ranking
  enum class Ranking { Loading, Rows, Nobody, Fault };
  static void ShowRanking(Page& ui, Ranking what);
  static void SetFinishers(Page& ui, int count);
  /// The answer doesn't reach a page that has moved on.
  void GetRankInfoInRouteInfo(const routeInfo& info, Page& ui) { StartOn(ui, FillRanking(info, ui)); }
  /// All of it, and the way back to this carousel.
  virtual void SetRankingUI(const routeInfo& info, const SectionData& section) = 0;

  // ---- All of the description
  void SetSeeMoreInfo(const routeInfo& info) { m_detail->Fill(info); }
  void Click_Route_SeeMore();
  void RunShowOpen() { m_detail->RunShowOpen(); }
  static void Describe(Description<RouteCarousel>& type);

 protected:
  /// The record with that place in the middle, or the next one: some have no page.
  void ShowFrom(int id, std::vector<routeInfo> infos, Action<> onComplete);
  RouteDataPtr GetRoute(const routeInfo& info) const;  // as it is for the chosen display

  /// The buttons follow what is in the middle, and whether its files are there.
  void ShowState();
  virtual void ShowStart(bool isOpen, bool isHere) = 0;
  /// A button that's ready has the accent colour; one that isn't can be pressed and says why.
  void PaintStart(Button& button, bool isReady) const;
  void OnNotReady(bool isHere);
  /// Leaves the lobby for the ride's scene.
  void EnterRide(std::shared_ptr<RideSetting> setting, const RouteV2& route);

  /// What isn't the route's: a race is ridden on a part of it, or for some laps.
  virtual void FillMore(const routeInfo&, Page&) {}
  /// The figures of all that's ridden.
  static void ShowWay(Page& ui, const RoadStretch& way);
  /// Whoever comes back from the whole ranking finds the newest here too.
  void AskForRanking() { GetRankInfoInRouteInfo(m_routeInfo, MiddlePage()); }

  routeInfo m_routeInfo;  // in the middle
  DisplayMode m_displayType = DisplayMode::World;

 private:
  bool CheckBeforeChangePage(int mode) override;
  void OnNextLeftObj(Page& ui) override { FillSide(ui, m_CurrentInfoIndex - 1); }
  void OnNextRightObj(Page& ui) override { FillSide(ui, m_CurrentInfoIndex + 1); }
  void OnNextMiddleObj(int mode, Page& ui) override;
  void OnLeftInPlace(Page& ui) override { ui.ClearRankingInfo(); }
  void OnRightInPlace(Page& ui) override { ui.ClearRankingInfo(); }
  void OnMiddleInPlace(Page& ui) override;
  void OnLeftObjLeave(Page& ui) override { ui.StopSteps(); }
  void OnRightObjLeave(Page& ui) override { ui.StopSteps(); }
  void OnMiddleObjLeave(Page& ui) override { ui.Fetcher().Stop(), ui.StopSteps(); }

  void FillSide(Page& ui, int index);
  Step FillRanking(routeInfo info, Page& ui);
  void OnDisplay(DisplayMode mode);
  void ShowDisplay(DisplayMode mode);
  static RouteFetcher& Fetch(Page& ui, const routeInfo& info, DisplayMode display) {
    return ui.Fetcher().Take(info.RouteID, display);
  }
  void OnFetched();
  void OnDetailClosed() { SetDragLock(false); }

  Child<Button> btn_Back{this, "BTN_LABEL_BACK"};
  Child<UI_DisplayMode> ui_displayMode{this, "obj_btnMode/obj_btnDisplayMode "};
  Child<RouteDetailWindow> m_detail{this, "obj_route_detail"};

  std::vector<routeInfo> m_InfoList;
  int m_CurrentInfoIndex = -1;
  bool m_isChange = false;
};

}  // namespace vorlix
