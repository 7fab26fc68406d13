// Fills the page of races from the service, and leads on to a race or its ranking.
#pragma once
#include "app/lobby/races/UI_Competition.h"
#include "sport/service/Routes.h"

namespace vorlix {

struct RideSnapshot;

class RaceList : public Component {
 public:
  /// In front of the lobby; the action runs when the rider goes back there.
  static void Open(Action<> onBack);
  void OnCreated() override;
  static void Describe(Description<RaceList>& type);

 private:
  UI_Competition& Page() const { return *Get<UI_Competition>(); }
  void LeaveArena();
  Step GetEventList();
  void Fill(UI_ArenaRoom& card, const CompetitionWithAccess& race);
  Step FollowTime(UI_ArenaRoom& card, CompetitionWithAccess race);
  Step OfferWayBack(UI_ArenaRoom& card, std::shared_ptr<const RideSnapshot> left);
  void EnterRace(std::string id);
  Step OnEnterEnded();

  std::vector<CompetitionWithAccess> m_races;
  Action<> m_onBack;
};

}  // namespace vorlix
