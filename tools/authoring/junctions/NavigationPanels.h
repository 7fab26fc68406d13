// Buttons over a ride through a network of roads: the ways out of the next junction, and the way back.
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"
#include "tools/authoring/junctions/NewMoveRoderProcess.h"

namespace vorlix {

class V_TestProcess : public Component {
 public:
  void Begin(NewMoveRoderProcess& rider);

  void OpenChoiseUI(const RouteConnectProcess::Ways& ways);
  void CloseChoiseUI();
  int SendChoiseRoad() const { return ChoiseRoadIndex; }
  void CloseTurnAroundUI() { m_turnAround->SetActive(false); }
  void OpenTurnAroundUI() { m_turnAround->SetActive(true); }
  static std::string GetChoiseDirName(const RouteConnectData& way);
  static void Describe(Description<V_TestProcess>&) {}

 private:
  int ChoiseRoadIndex = -1;
  Child<Button> m_turnAround{this, "TurnAround"};
  Child<Object> m_ways{this, "Ways"};
  Children<Button> m_buttons{this, "Ways/Way{0}", 0, 3};
  Children<Text> m_names{this, "Ways/Way{0}/Text", 0, 3};
};

/// Only turns him round.
class V_BigMapTest : public Component {
 public:
  void Begin(NewMoveRoderProcess& rider);
  static void Describe(Description<V_BigMapTest>&) {}

 private:
  Child<Button> m_turn{this, "Turn"};
};

}  // namespace vorlix
