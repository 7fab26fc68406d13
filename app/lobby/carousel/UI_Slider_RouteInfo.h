// The routes that a rider picks from: with all about each, its files, and the ways to ride it.
#pragma once
#include "app/lobby/carousel/RouteCarousel.h"
#include "sport/service/Routes.h"

namespace vorlix {

enum class routeStartMode { GoRide, ERG, Challenge, Running };

/// A route, or an event that takes place on it.
struct RouteInfoCard : RideCard {
  std::optional<ScheduledEvent> SelectEvent;
  std::vector<routeStartMode> StartMode;
};

class UI_Slider_RouteInfo : public RouteCarousel {
 public:
  /// The page, in front of the lobby: these routes, with one of them in the middle.
  static void Show(const std::string& routeKey, const std::vector<std::string>& routeKeys);
  void Init(float width, float height) override;
  static void Describe(Description<UI_Slider_RouteInfo>& type);

 private:
  void ShowStart(const RideCard& card, bool isOpen, bool isHere) override;
  void OpenRanking(const RideCard& card, int section, Action<> onBack) override;
  const RouteInfoCard& Chosen() const { return static_cast<const RouteInfoCard&>(Current()); }

  void Start(routeStartMode mode);
  void ChallengeEvent();
  void CheckWeight();
  void StartChallenge(SportMode sport);
  void ChooseEntrance(std::shared_ptr<RideSetting> setting, const RouteData& route);
  void CampaignEvent();
  void ERGEvent();

  Step CheckRouteRankingInfoAndShowSelection();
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
