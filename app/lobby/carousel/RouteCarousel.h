// Routes side by side: a swipe leads to the next one. What is offered there differs: free rides and events, or races.
#pragma once
#include "app/lobby/carousel/RouteCard.h"
#include "app/ui/UI_DisplayMode.h"
#include "app/ui/dialogs/DialogWindow.h"
#include "engine/ui/ScrollView.h"
#include "sport/roads/RoadStretch.h"

namespace vorlix {

struct RideSetting;

/// What a card shows. Those of one kind of carousel know more.
struct RideCard {
  std::string Title, SubTitle, Description;
  std::string RouteID, Sponsor;
  std::string RankRideID, RankWord;  // of its ranking: "Full" for a whole route, "ExFull" for an event or a race
  int Section = 0;                   // of that ranking; 0 for the season
  virtual ~RideCard() = default;
};
using RideCardPtr = std::shared_ptr<const RideCard>;

/// All of a description that was too long for its card.
class RouteDetailWindow : public DialogWindow {
 public:
  Event<> OnClosed;
  void Show(const RideCard& card);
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

class RouteCarousel : public UI_Slider<RouteCard> {
 public:
  void Init(float width, float height) override;
  /// The whole page shows these, with one of them in the middle. The action runs when the rider goes back; while files
  /// are fetched that's asked about first.
  void SetSlider(int startIndex, std::vector<RideCardPtr> infos, Action<> onBack);
  /// What riders call one of the catalogue's difficulties.
  static std::string DifficultyText(std::string_view difficulty);
  static void Describe(Description<RouteCarousel>& type);

 protected:
  void ShowState();
  const RideCardPtr& CurrentCard() const { return m_InfoList.at(size_t(m_CurrentInfoIndex)); }
  const RideCard& Current() const { return *CurrentCard(); }
  DisplayMode GetDisplay() const { return m_displayType; }
  RouteDataPtr GetRoute() const;  // as it is for the chosen display

  /// The card is in the middle and its route's files are there or not: the buttons follow.
  virtual void ShowStart(const RideCard& card, bool isOpen, bool isHere) = 0;
  /// Leaves the lobby for the ride's scene.
  void EnterRide(std::shared_ptr<RideSetting> setting, const RouteV2& route);
  /// What isn't the route's: a race is ridden on a part of it, or for some laps.
  virtual void FillMore(const RideCard&, RouteCard&) {}
  /// The figures of all that's ridden.
  static void ShowWay(RouteCard& card, const RoadStretch& way);
  /// The whole ranking of a card, and the way back to this carousel.
  virtual void OpenRanking(const RideCard& card, int section, Action<> onBack) = 0;
  /// A button that's ready has the accent colour; one that isn't can be pressed and says why.
  void PaintStart(Button& button, bool isReady) const;
  void OnNotReady(bool isHere);

 private:
  bool CheckBeforeChangePage(int mode) override;
  void OnNextLeftObj(RouteCard& card) override { FillSide(card, m_CurrentInfoIndex - 1); }
  void OnNextRightObj(RouteCard& card) override { FillSide(card, m_CurrentInfoIndex + 1); }
  void OnNextMiddleObj(int mode, RouteCard& card) override;
  void OnLeftInPlace(RouteCard& card) override { card.Ranking().ClearRankingInfo(); }
  void OnRightInPlace(RouteCard& card) override { card.Ranking().ClearRankingInfo(); }
  void OnMiddleInPlace(RouteCard& card) override;
  void OnLeftObjLeave(RouteCard& card) override { card.StopSteps(); }
  void OnRightObjLeave(RouteCard& card) override { card.StopSteps(); }
  void OnMiddleObjLeave(RouteCard& card) override { card.Fetcher().Stop(), card.StopSteps(); }

  void FillSide(RouteCard& card, int index);
  void Fill(RouteCard& card, int index);
  void FillRoute(RouteCard& card, const RouteData& data);
  void FillProfile(RouteCard& card, const RouteData& route);
  void OnDisplay(DisplayMode mode);
  void ShowDisplay(DisplayMode mode);
  void OnFetched();
  void OnBack();
  Step ShowRanking(RouteCard& card, RideCardPtr info);
  void OpenCurrentRanking(int section);
  void AskForRanking(RouteCard& card);

  void Click_Route_SeeMore();
  void OnDetailClosed() { SetDragLock(false); }

  Child<Button> btn_Back{this, "BTN_LABEL_BACK"};
  Child<UI_DisplayMode> ui_displayMode{this, "obj_btnMode/obj_btnDisplayMode "};
  Child<RouteDetailWindow> m_detail{this, "obj_route_detail"};

  std::vector<RideCardPtr> m_InfoList;
  int m_CurrentInfoIndex = -1;
  bool m_isChange = false;
  DisplayMode m_displayType = DisplayMode::World;
  Action<> m_back;
};

}  // namespace vorlix
