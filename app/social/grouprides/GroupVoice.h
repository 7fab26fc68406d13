// The voices of a group on the road: who speaks shows in the list of riders, and a button opens the microphone.
#pragma once
#include "app/hud/RideMainUI.h"

namespace vorlix {

class GroupVoice : public StepOwner {
 public:
  ~GroupVoice() override { Leave(); }
  /// Into the channel of that name. The rider is muted until he wants to be heard. Whoever has a say in the button
  /// calls `Switch` himself.
  void Join(RideMainUI& panels, const std::string& channel, Action<> onButton = {});
  void Leave();
  /// The microphone's button: open, or muted again.
  void Switch();
  /// Each frame: voices fade.
  void Update();

 private:
  void TellOfHeadphones();
  void OnEnergy(const std::string& member, double energy);

  Ref<RideMainUI> m_panels;
  std::string m_channel;  // empty for none
};

}  // namespace vorlix
