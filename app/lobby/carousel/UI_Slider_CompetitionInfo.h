// Races side by side, each with its route. Who may start is checked here.
#pragma once
#include "app/lobby/carousel/RouteCarousel.h"

namespace vorlix {

struct RideSnapshot;

/// A route's page with what a race adds.
class UI_Slider_CompetitionInfoObj : public UI_Slider_RouteInfoObj {
 public:
  /// Without a distance the line isn't there.
  void SetCompetitionInfo(int laps, float km, float scale);
  void IsShowResourceBtn(bool isShown) { ShowResourceBtn(isShown); }
  static void Describe(Description<UI_Slider_CompetitionInfoObj>& type);

 private:
  Child<> m_info{this, "UI_Route_DetailInfo/Info"}, m_line{this, "UI_Route_DetailInfo/Image"};
  ScaledText text_CompetitionInfo{this, "UI_Route_DetailInfo/Info/Text"};
};

class UI_Slider_CompetitionInfo : public RouteCarousel {
 public:
  /// The page, with one race in the middle; the action is its way back.
  static void Show(const std::string& id, const std::vector<CompetitionWithAccess>& races, Action<> onBack);
  void Init(float width, float height) override;
  /// Races whose route nobody knows have no page.
  void CreateSlider(int startIndex, const std::vector<CompetitionWithAccess>& races, Action<> onComplete);
  static routeInfo GetCompetitionSliderInfo(int ID, RouteDataPtr routeData, const CompetitionWithAccess& race);
  /// In km, from one place of a route to another over all laps. 0 until the road is on this computer.
  static float GetFullDistance(const std::string& routeID, int start, int end, int laps);
  using RouteCarousel::CheckRouteResource;
  void CheckRouteResource(Page& ui, const routeInfo& info) { CheckRouteResource(ui, info, m_displayType); }
  void SetRankingUI(const routeInfo& info, const SectionData& section) override;

  // ---- Who may start. The sensors have to give what a race counts: 0 power, 1 cadence, 2 speed.
  static bool IsVorlixControlOk(bool isNeeded);
  static bool IsVorlixSpeedOk(int speedInput);
  /// Everybody in a race is moved by the same measure.
  static void SetVorlixSpeedOk(int speedInput);
  static void ShowVorlixSpeedError(int speedInput);
  void CompetitionEvent(const routeInfo& info);
  static void Describe(Description<UI_Slider_CompetitionInfo>& type);

 private:
  void FillMore(const routeInfo& info, Page& ui) override;
  void ShowStart(bool isOpen, bool isHere) override;
  Step AwaitDoors(DateTime change);
  void OnStartClick();
  Step CheckEntry(routeInfo info);

  DateTime m_awaited;  // the doors' hour, while somebody waits for it here
  Child<Button> btn_Start{this, "obj_btnMode/BTN_LABEL_GORIDE"};
  ScaledText m_startCaption{this, "obj_btnMode/BTN_LABEL_GORIDE/Text"}, m_startTime{this, "obj_btnMode/StartTime"};
};

/// The race of that name that he has left in the middle, while the others are still under way; else none.
std::shared_ptr<const RideSnapshot> FindLeft(const Competition& race);

}  // namespace vorlix
