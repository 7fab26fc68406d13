#include "app/social/grouprides/GroupVoice.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RideUI_CompetitionRiderList.h"
#include "app/hud/riders/RiderLists.h"
#include "app/social/voice/VoiceChatManager.h"
#include "engine/net/Settings.h"

namespace vorlix {

GroupVoice::GroupVoice(Referable& mode)
    : m_onEnergy(&mode, [this](const std::string& member, double energy) { OnAudioEnergyChanged(member, energy); }),
      m_onButton(&mode, [this] { ClickMuteVoiceChatBtn(); }) {}

void GroupVoice::JoinVoiceRoom(RideMainUI& panels, const std::string& channel, Action<> onButton) {
  if (!panels.VoiceChatUI || channel.empty()) return;
  m_panels = panels;
  m_channel = channel;
  m_AudioEnergy.clear();
  auto& voice = VoiceChatManager::Instance();
  voice.OnAudioEnergyChangedEvent.Add(m_onEnergy);
  panels.VoiceChatUI->InitBtn_VoiceChat(onButton ? onButton : m_onButton);
  panels.VoiceChatUI->MuteVoiceChat();
  voice.SetMyMuteState(true);
  voice.JoinChannel(channel);
}

void GroupVoice::LeaveVoiceRoom() {
  if (std::exchange(m_channel, "").empty()) return;
  auto& voice = VoiceChatManager::Instance();
  voice.OnAudioEnergyChangedEvent.Remove(m_onEnergy);
  voice.DisconnectAllChannels();
}

double GroupVoice::GetAudioEnergy(int member) const {
  const auto found = m_AudioEnergy.find(std::to_string(member));
  return found == m_AudioEnergy.end() ? 0 : found->second;
}

void GroupVoice::Update() {
  if (!m_panels || !m_panels->CompetitionRiderList) return;  // the other lists do it by themselves
  auto& leaders = *m_panels->CompetitionRiderList;
  for (int i = 0; i < leaders.GetUITotalCount(); ++i) leaders.UpdateVoice(i);
}

/// The line was lost.
void GroupVoice::CheckIsLogOutThenLogIN() {
  auto& voice = VoiceChatManager::Instance();
  if (!voice.IsLoginIN()) voice.JoinChannel(m_channel);
}

void GroupVoice::ClickMuteVoiceChatBtn() {
  if (!m_panels || m_channel.empty()) return;
  CheckIsLogOutThenLogIN();
  auto& button = *m_panels->VoiceChatUI;
  const bool isToMute = !button.IsNowMute();
  isToMute ? button.MuteVoiceChat() : button.OpenVoiceChat();
  VoiceChatManager::Instance().SetMyMuteState(isToMute);
  if (!isToMute) TellOfHeadphones();
}

/// What comes out of loudspeakers would go back to the others. Once is enough to know it.
void GroupVoice::TellOfHeadphones() {
  constexpr const char* Told = "Vorlix2_Voice_Headphones";
  if (Settings::Has(Told) || !VorlixSystem::System) return;
  Settings::SetInt(Told, 1);
  VorlixSystem::System->ShowToast("TOAST_MSG_HEADPHONES", 5);
}

void GroupVoice::OnAudioEnergyChanged(const std::string& member, double energy) {
  m_AudioEnergy[member] = energy;
  if (!m_panels) return;
  const bool isOwn = member == std::to_string(MemberInfo::ID());
  for (RideUI_GRRiderList* list :
       {m_panels->GRRiderList.Get(), static_cast<RideUI_GRRiderList*>(m_panels->GRRunnerList.Get())})
    if (list) isOwn ? list->SetMyVoice(float(energy)) : list->SetOtherPlayerAudioEnergy(member, energy);
  if (m_panels->CompetitionRiderList) m_panels->CompetitionRiderList->SetVoice(member, energy);
}

}  // namespace vorlix
