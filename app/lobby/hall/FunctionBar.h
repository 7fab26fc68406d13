// Drives the icons over the lobby and the ride: what they open, and what they tell of line, mail and devices.
#pragma once
#include "engine/scene/Component.h"

namespace vorlix {

class UI_FunBtn;

class FunctionBar : public Component {
 public:
  /// As long as somebody is signed in, rides included: it's how a kick-out is heard of.
  void RegularCheckPing();
  void UpdateNetUI();
  void RegularCheckMail();
  void StopMail() { m_checkingMail.Stop(); }
  /// Reminds the rider while nothing drives the speed, or his trainer has gone in the middle of a ride.
  void ShowDevices();

  void OnCreated() override;
  void OnFrame() override;
  static void Describe(Description<FunctionBar>& type);

 private:
  UI_FunBtn& View() const;
  /// The key of the text that asks for it; empty when nothing is.
  std::string FindMissing();
  Step CheckLine();
  Step CheckMail();
  void OpenNetwork();

  std::optional<std::string> m_missing;  // as shown
  bool m_hadTrainer = false;             // in this ride
  double m_settledAt = 0;                // the devices were as shown
  bool m_isLineLost = false;
  Step m_checkingLine, m_checkingMail;
};

}  // namespace vorlix
