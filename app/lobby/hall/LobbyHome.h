// Drives the lobby's home page: who stands there, what their corner says of them, and what comes and goes with it.
#pragma once
#include "engine/scene/Component.h"

namespace vorlix {

class LobbyHome : public Component {
 public:
  /// From wherever the rider was, without a change of scenes.
  void Enter();
  void ShowRider();
  void ShowProfile();
  /// Asks the service for what has changed.
  void RefreshProfile();

  void OnCreated() override;
  static void Describe(Description<LobbyHome>& type);

 private:
  void OnEntered();
  void OnLeft();
  void OnLevelUpgrade(int from, int to);
  void ReadMailMarks();

  int m_mailOwner = 0;  // whose marks these are
};

}  // namespace vorlix
