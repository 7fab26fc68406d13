#include "app/social/voice/VoiceChatManager.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/World.h"

namespace vorlix {

// ---- A participant

void RosterItem::SetupRosterItem(VoiceParticipant& participant) {
  Participant = &participant;
  Log::Info("<color=green>Voice</color> {} {}", participant.PlayerId, participant.DisplayName);
  participant.MuteStateChanged.Add({this, &RosterItem::OnMuteStateChanged});
  participant.AudioEnergyChanged.Add({this, &RosterItem::OnAudioEnergyChange});
}

void RosterItem::OnMuteStateChanged() {
  Log::Info("<color=green>Voice</color> {} is muted: {}", Participant->DisplayName, Participant->IsMuted);
}

void RosterItem::OnAudioEnergyChange() {
  Log::Trace("<color=green>Voice</color> {} {}", Participant->AudioEnergy, Participant->DisplayName);
  VoiceChatManager::Instance().OnAudioEnergyChangedEvent.Raise(Participant->DisplayName, Participant->AudioEnergy);
}

// ---- The manager

VoiceChatManager& VoiceChatManager::Instance() {
  if (!m_Instance) m_Instance = World::FindFirst<VoiceChatManager>();
  if (!m_Instance) {
    Object& object = Object::Make("VoiceChatManager (Singleton)");
    m_Instance = &object.Add<VoiceChatManager>();
    World::KeepAcrossScenes(object);
  }
  return *m_Instance;
}

void VoiceChatManager::OnCreated() {
  if (m_Instance && m_Instance != this) {
    Log::Warning("there's a VoiceChatManager already; this one goes");
    return Destroy();
  }
  m_Instance = this;
  StartTime = Clock::RealTime();
}

void VoiceChatManager::OnDestroyed() { m_client.reset(); }

/// Its events are heard from the beginning, and once, however often somebody signs in.
bool VoiceChatManager::MakeClient() {
  if (m_client) return true;
  m_client = VoiceClient::Make();
  if (!m_client) {
    if (VorlixSystem::System) VorlixSystem::System->ShowMessage("ALERT_MSG_NO_VOICE", "BTN_LABEL_OK");
    return false;
  }
  m_client->ConnectionFailedToRecover.Add({this, &VoiceChatManager::ConnectionFailedToRecover});
  m_client->LoggedIn.Add({this, &VoiceChatManager::OnUserLoggedIn});
  m_client->LoggedOut.Add({this, &VoiceChatManager::OnUserLoggedOut});
  m_client->ChannelJoined.Add({this, &VoiceChatManager::OnChannelJoined});
  m_client->ChannelLeft.Add({this, &VoiceChatManager::OnChannelLeft});
  return true;
}

void VoiceChatManager::Login(const std::string& displayName) {
  m_DisplayName = displayName;
  if (MakeClient()) m_client->Login(displayName);
}

void VoiceChatManager::Logout() {
  if (m_client) m_client->Logout();
  LoggingOutSuccess.Raise();
}

void VoiceChatManager::ReLogin() {
  constexpr double ReLoginSeconds = 180;
  if (Clock::RealTime() - StartTime < ReLoginSeconds && MemberInfo::IsSetMyInfo())
    Login(std::to_string(MemberInfo::ID()));
}

void VoiceChatManager::ConnectionFailedToRecover() {
  Log::Warning("<color=green>Voice</color> the connection is lost");
  if (!m_waiting.IsRunning()) m_waiting = ReLoginLater();
}

Step VoiceChatManager::ReLoginLater() {
  co_await RealSeconds(0.1);
  ReLogin();
}

void VoiceChatManager::OnUserLoggedIn() {
  Log::Info("<color=green>Voice</color> {} has logged in", m_DisplayName);
  if (!JoinedChanel.empty()) JoinEchoChannelAsync(JoinedChanel);
  LoggingINSuccess.Raise();
}
void VoiceChatManager::OnUserLoggedOut() { Log::Info("<color=green>Voice</color> {} has logged out", m_DisplayName); }

// ---- The channel

void VoiceChatManager::JoinChannel(const std::string& channelName) {
  Log::Info("<color=green>Voice</color> is logged in: {}", IsLoginIN());
  if (IsLoginIN()) return JoinEchoChannelAsync(channelName);
  JoinedChanel = channelName;
  if (MemberInfo::IsSetMyInfo()) Login(std::to_string(MemberInfo::ID()));
}

/// Out of the one before, whose end must not stop the roster.
void VoiceChatManager::JoinEchoChannelAsync(const std::string& channelName) {
  if (!MakeClient()) return;
  JoinedChanel = channelName;
  m_client->JoinGroupChannel(channelName);
  BindSessionEvents(true);
}
void VoiceChatManager::LeaveEchoChannelAsync() {
  JoinedChanel.clear();
  if (m_client) m_client->LeaveAllChannels();
}

void VoiceChatManager::BindSessionEvents(bool doBind) {
  if (!m_client) return;
  const Action<VoiceParticipant&> onAdded{this, &VoiceChatManager::onParticipantAddedToChannel},
      onRemoved{this, &VoiceChatManager::onParticipantRemovedFromChannel};
  m_client->ParticipantAddedToChannel.Remove(onAdded);
  m_client->ParticipantRemovedFromChannel.Remove(onRemoved);
  if (!doBind) return;
  m_client->ParticipantAddedToChannel.Add(onAdded);
  m_client->ParticipantRemovedFromChannel.Add(onRemoved);
}

void VoiceChatManager::SetMyMuteState(bool isMuted) {
  m_isMuted = isMuted;
  if (m_client) isMuted ? m_client->MuteInputDevice() : m_client->UnmuteInputDevice();
}

/// Whoever was muted when the connection broke still is.
void VoiceChatManager::OnChannelJoined(const std::string& channelName) {
  Log::Info("<color=green>Voice</color> in {}", channelName);
  SetMyMuteState(m_isMuted);
}

void VoiceChatManager::OnChannelLeft(const std::string& channelName) {
  Log::Info("<color=green>Voice</color> left {}", channelName);
  BindSessionEvents(false);
}

void VoiceChatManager::onParticipantAddedToChannel(VoiceParticipant& participant) {
  rosterList.push_back(std::make_unique<RosterItem>());
  rosterList.back()->SetupRosterItem(participant);
}

void VoiceChatManager::onParticipantRemovedFromChannel(VoiceParticipant& participant) {
  auto isIt = [&](auto& item) { return item->Participant && item->Participant->PlayerId == participant.PlayerId; };
  auto item = std::find_if(rosterList.begin(), rosterList.end(), isIt);
  if (item == rosterList.end()) return;
  Log::Info("<color=green>Voice</color> {} has left", participant.PlayerId);
  rosterList.erase(item);
}

void VoiceChatManager::OnAppQuitting() {
  m_waiting.Stop();
  Logout();
}

void VoiceChatManager::Describe(Description<VoiceChatManager>& type) {
  using T = VoiceChatManager;
  type.Offers<&T::Instance, &T::Login, &T::ReLogin, &T::Logout, &T::IsLoginIN, &T::JoinChannel,
              &T::JoinEchoChannelAsync, &T::LeaveEchoChannelAsync, &T::DisconnectAllChannels, &T::SetMyMuteState,
              &T::BindSessionEvents>();
}
static const Registered<VoiceChatManager> registered;

}  // namespace vorlix
