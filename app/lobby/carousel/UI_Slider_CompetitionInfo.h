// Races side by side, each with its route. Who may start is checked here.
#pragma once
#include "app/lobby/carousel/RouteCarousel.h"
#include "sport/service/Routes.h"

namespace vorlix {

struct RideSnapshot;

struct CompetitionCard : RideCard {
  CompetitionWithAccess Competition;
};

/// A route's card with what a race adds.
class UI_Slider_CompetitionInfoObj : public RouteCard {
 public:
  /// Without a distance the line isn't there.
  void SetCompetitionInfo(int laps, float km);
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
  static void Describe(Description<UI_Slider_CompetitionInfo>& type);

 private:
  void FillMore(const RideCard& card, RouteCard& page) override;
  void ShowStart(const RideCard& card, bool isOpen, bool isHere) override;
  void OpenRanking(const RideCard& card, int section, Action<> onBack) override;
  const CompetitionWithAccess& Chosen() const { return static_cast<const CompetitionCard&>(Current()).Competition; }

  Step AwaitDoors(DateTime change);
  void OnStartClick();
  Step CheckEntry();
  bool IsVorlixControlOk(bool isNeeded) const;
  void ShowVorlixSpeedError(int speedInput) const;
  void OnWeightAnswer(int answer);
  void CompetitionEvent();

  DateTime m_awaited;  // the doors' hour, while somebody waits for it here
  Child<Button> btn_Start{this, "obj_btnMode/BTN_LABEL_GORIDE"};
  ScaledText m_startCaption{this, "obj_btnMode/BTN_LABEL_GORIDE/Text"}, m_startTime{this, "obj_btnMode/StartTime"};
};

/// The race of that name that he has left in the middle, while the others are still under way; else none.
std::shared_ptr<const RideSnapshot> FindLeft(const Competition& race);
/// Whether the rider's sensors give what a race counts: 0 power, 1 cadence, 2 speed.
bool IsVorlixSpeedOk(int speedInput);

}  // namespace vorlix
