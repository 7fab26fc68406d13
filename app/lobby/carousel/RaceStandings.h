// Who leads a race that is under way, for those who only look on.
#pragma once
#include <map>

#include "app/lobby/carousel/RouteCarousel.h"
#include "sport/service/Activities.h"
#include "sport/service/Riders.h"

namespace vorlix {

class RaceStandings : public Component {
 public:
  /// From its start on, the first places stand where the results will, and a press on them runs the action. The last
  /// race is no longer followed.
  void Follow(const CompetitionWithAccess& race, UI_Slider_RouteInfoObj& page, Action<> onClick);
  void Leave();
  void OnDisabled() override { Leave(); }
  Action<DateTime> OnCloseTime;  // told by the room
  static void Describe(Description<RaceStandings>& type);

 private:
  Step Watch(DateTime start);
  void Show(const std::vector<RideSyncData>& riders);

  std::string m_race;
  int m_section = 0;
  bool m_isWatching = false;
  Ref<UI_Slider_RouteInfoObj> m_page;
  Action<> m_onClick;
  std::map<int, std::string> m_names;
  Step m_waiting;
};

}  // namespace vorlix
