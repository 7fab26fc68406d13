// The routes that a rider picks from: with all about each, its files, and the ways to ride it.
#pragma once
#include "app/lobby/carousel/RouteCarousel.h"

namespace vorlix {

class UI_Slider_RouteInfo : public RouteCarousel {
 public:
  /// The page, in front of the lobby: these routes, with one of them in the middle.
  static void Show(const std::string& routeKey, const std::vector<std::string>& routeKeys);
  void Init(float width, float height) override;
  /// While an event takes place on a route, its page is the event's.
  void CreateSlider(int startIndex, const std::vector<std::string>& routeKeys, Action<> onComplete);
  static routeInfo GetRouteSliderInfo(int ID, RouteDataPtr routeData);
  static routeInfo GetEventSliderInfo(int ID, RouteDataPtr routeData, const ScheduledEvent& event);
  /// For texts that don't follow the language by themselves.
  static void SetTextScale(Text& title, Text& subtitle, Text& description);

  // With other ways to ride it than the route's own.
  using RouteCarousel::SetBtnMode, RouteCarousel::SetBtnDisplayDownload;
  void SetBtnMode(Page& ui, routeInfo info, std::vector<routeStartMode> modeList);
  void SetBtnDisplayDownload(Page& ui, std::vector<routeStartMode> modeList);

  // ---- Ways to ride
  void ChallengeEvent(const routeInfo& info);
  void StartChallenge(const routeInfo& info) { StartFreeRide(info, SportMode::Cycling); }
  void StartRunning(const routeInfo& info) { StartFreeRide(info, SportMode::Running); }
  void CampaignEvent(const routeInfo& info);
  void ERGEvent(const routeInfo& info);
  /// The route itself or the event on it, with the rider's place in either.
  Step CheckRouteRankingInfoAndShowSelection(routeInfo info);
  void SetRankingUI(const routeInfo& info, const SectionData& section) override;
  static void Describe(Description<UI_Slider_RouteInfo>& type);

 private:
  void ShowStart(bool isOpen, bool isHere) override;
  void Start(routeStartMode mode);
  void CheckWeight(const routeInfo& info);
  void StartFreeRide(const routeInfo& info, SportMode sport);
  void ChooseEntrance(std::shared_ptr<RideSetting> setting, const RouteData& route);
  void CloseChoice();

  Child<Button> btn_StartItems[4]{{this, "obj_btnMode/GoRide"},
                                  {this, "obj_btnMode/ERG"},
                                  {this, "obj_btnMode/Challenge"},
                                  {this, "obj_btnMode/Running"}};
  Child<> obj_EnterMode{this, "obj_enterMode"};
  Child<Button> btn_EnterMode_Route{this, "obj_enterMode/btn_EnterMode_Route"},
      btn_EnterMode_Event{this, "obj_enterMode/btn_EnterMode_Event"},
      btn_EnterMode_Close{this, "obj_enterMode/btn_Close"};
};

}  // namespace vorlix
