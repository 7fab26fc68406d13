#include "app/social/grouprides/GroupVoice.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/hud/SmallPanels.h"
#include "app/hud/riders/RideUI_CompetitionRiderList.h"
#include "app/hud/riders/RiderLists.h"
#include "app/social/voice/VoiceChatManager.h"
#include "engine/net/Settings.h"

namespace vorlix {

void GroupVoice::Join(RideMainUI& panels, const std::string& channel, Action<> onButton) {
  if (!panels.VoiceChatUI || channel.empty()) return;
  m_panels = panels;
  m_channel = channel;
  auto& voice = VoiceChatManager::Instance();
  voice.OnAudioEnergyChangedEvent.Add({this, &GroupVoice::OnEnergy});
  panels.VoiceChatUI->InitBtn_VoiceChat(onButton ? onButton : Action<>(this, &GroupVoice::Switch));
  panels.VoiceChatUI->MuteVoiceChat();
  voice.SetMyMuteState(true);
  voice.JoinChannel(channel);
}

void GroupVoice::Leave() {
  if (std::exchange(m_channel, "").empty()) return;
  auto& voice = VoiceChatManager::Instance();
  voice.OnAudioEnergyChangedEvent.Remove({this, &GroupVoice::OnEnergy});
  voice.DisconnectAllChannels();
}

void GroupVoice::Update() {
  if (!m_panels || !m_panels->CompetitionRiderList) return;  // the other lists do it by themselves
  auto& leaders = *m_panels->CompetitionRiderList;
  for (int i = 0; i < leaders.GetUITotalCount(); ++i) leaders.UpdateVoice(i);
}

void GroupVoice::Switch() {
  if (!m_panels || m_channel.empty()) return;
  auto& voice = VoiceChatManager::Instance();
  auto& button = *m_panels->VoiceChatUI;
  if (!voice.IsLoginIN()) voice.JoinChannel(m_channel);  // the line was lost
  const bool isToMute = !button.IsNowMute();
  isToMute ? button.MuteVoiceChat() : button.OpenVoiceChat();
  voice.SetMyMuteState(isToMute);
  if (!isToMute) TellOfHeadphones();
}

/// What comes out of loudspeakers would go back to the others. Once is enough to know it.
void GroupVoice::TellOfHeadphones() {
  constexpr const char* Told = "Vorlix2_Voice_Headphones";
  if (Settings::Has(Told) || !VorlixSystem::System) return;
  Settings::SetInt(Told, 1);
  VorlixSystem::System->ShowToast("TOAST_MSG_HEADPHONES", 5);
}

void GroupVoice::OnEnergy(const std::string& member, double energy) {
  if (!m_panels) return;
  const bool isOwn = member == std::to_string(MemberInfo::ID());
  for (RideUI_GRRiderList* list :
       {m_panels->GRRiderList.Get(), static_cast<RideUI_GRRiderList*>(m_panels->GRRunnerList.Get())})
    if (list) isOwn ? list->SetMyVoice(float(energy)) : list->SetOtherPlayerAudioEnergy(member, energy);
  if (m_panels->CompetitionRiderList) m_panels->CompetitionRiderList->SetVoice(member, energy);
}

}  // namespace vorlix
