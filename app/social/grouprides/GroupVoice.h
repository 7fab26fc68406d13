// The voices of a group on the road: who speaks shows in the list of riders, and a button opens the microphone.
#pragma once
#include "app/hud/RideMainUI.h"

namespace vorlix {

/// A part of a ride's mode.
class GroupVoice {
 public:
  explicit GroupVoice(Referable& mode);
  ~GroupVoice() { LeaveVoiceRoom(); }
  /// Into the channel of that name. The rider is muted until he wants to be heard. Whoever has a say in the button
  /// calls `ClickMuteVoiceChatBtn` himself.
  void JoinVoiceRoom(RideMainUI& panels, const std::string& channel, Action<> onButton = {});
  void LeaveVoiceRoom();
  /// The microphone's button: open, or muted again.
  void ClickMuteVoiceChatBtn();
  /// How loud somebody was last.
  double GetAudioEnergy(int member) const;
  /// Each frame: voices fade.
  void Update();

 private:
  void CheckIsLogOutThenLogIN();
  void TellOfHeadphones();
  void OnAudioEnergyChanged(const std::string& member, double energy);

  const Action<const std::string&, double> m_onEnergy;
  const Action<> m_onButton;
  Ref<RideMainUI> m_panels;
  std::string m_channel;  // empty for none
  std::map<std::string, double> m_AudioEnergy;
};

}  // namespace vorlix
