#include "tools/authoring/junctions/NavigationPanels.h"

namespace vorlix {

void V_TestProcess::Begin(NewMoveRoderProcess& rider) {
  auto& process = rider.GetProcess();
  process.RemindChoiseEven.Add({this, &V_TestProcess::OpenChoiseUI});
  process.CloseRemindChoiseEven.Add({this, &V_TestProcess::CloseChoiseUI});
  process.AfterCatmullRomPath5IndexEven.Add({this, &V_TestProcess::OpenTurnAroundUI});
  process.AfterTurnAroundEven.Add({this, &V_TestProcess::OpenTurnAroundUI});
  process.StartTurnAroundEven.Add({this, &V_TestProcess::CloseTurnAroundUI});
  process.GetChoiseValue = {this, &V_TestProcess::SendChoiseRoad};
  m_turnAround->Clicked.Add({&rider, &NewMoveRoderProcess::StartTurnAround});
  for (int i = 0; i < int(m_buttons.size()); ++i)
    m_buttons[size_t(i)].Clicked.Add({this, [this, i] { ChoiseRoadIndex = i; }});
  m_ways->SetActive(false);
}

void V_TestProcess::OpenChoiseUI(const RouteConnectProcess::Ways& ways) {
  for (size_t i = 0; i < m_buttons.size(); ++i) {
    m_buttons[i].SetActive(i < ways.size());
    if (i < ways.size()) m_names[i].SetText(GetChoiseDirName(ways[i]));
  }
  m_ways->SetActive(true);
  CloseTurnAroundUI();
}

void V_TestProcess::CloseChoiseUI() {
  m_ways->SetActive(false);
  ChoiseRoadIndex = -1;
  CloseTurnAroundUI();
}

std::string V_TestProcess::GetChoiseDirName(const RouteConnectData& way) {
  const std::string name = way.TargetDir == 0 ? "左" : way.TargetDir == 1 ? "前方" : "右";
  return way.IsDefault ? name + "(預設)" : name;
}

void V_BigMapTest::Begin(NewMoveRoderProcess& rider) {
  m_turn->Clicked.Add({&rider, &NewMoveRoderProcess::StartTurnAround});
}

static const Registered<V_TestProcess, V_BigMapTest> registered;

}  // namespace vorlix
