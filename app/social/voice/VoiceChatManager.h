// The app's front to voice chat: signs the member in, joins a group ride's channel and tells who speaks.
#pragma once
#include "app/social/voice/VoiceClient.h"
#include "engine/scene/Component.h"

namespace vorlix {

/// One participant of the joined channel. It hears of him as long as it lives.
class RosterItem : public Referable {
 public:
  void SetupRosterItem(VoiceParticipant& participant);
  void OnMuteStateChanged();
  void OnAudioEnergyChange();
  Ref<VoiceParticipant> Participant;
};

class VoiceChatManager : public Component {
 public:
  /// Made when it's first asked for.
  static VoiceChatManager& Instance();

  /// Display name, which is the member's id, and energy.
  Event<const std::string&, double> OnAudioEnergyChangedEvent;

  Event<> LoggingINSuccess, LoggingOutSuccess;

  void Login(const std::string& displayName);
  /// Only for three minutes from the start on.
  void ReLogin();
  void Logout();
  bool IsLoginIN() const { return m_client && m_client->IsLoggedIn(); }
  /// Signs in first, if need be; and when the line was lost, the next sign-in leads there again.
  void JoinChannel(const std::string& channelName);
  void JoinEchoChannelAsync(const std::string& channelName);
  void LeaveEchoChannelAsync();
  void DisconnectAllChannels() { LeaveEchoChannelAsync(); }  // nobody is in two
  /// Whether the roster follows who comes and goes.
  void BindSessionEvents(bool doBind);
  void SetMyMuteState(bool isMuted);
  const std::vector<std::unique_ptr<RosterItem>>& GetRoster() const { return rosterList; }
  VoiceClient* GetClient() const { return m_client.get(); }

  void OnCreated() override;
  void OnDestroyed() override;
  void OnAppQuitting() override;
  static void Describe(Description<VoiceChatManager>& type);

 private:
  bool MakeClient();
  void OnChannelJoined(const std::string& channelName);
  void OnChannelLeft(const std::string& channelName);
  void OnUserLoggedIn();
  void OnUserLoggedOut();
  void ConnectionFailedToRecover();
  Step ReLoginLater();
  void onParticipantAddedToChannel(VoiceParticipant& participant);
  void onParticipantRemovedFromChannel(VoiceParticipant& participant);

  std::unique_ptr<VoiceClient> m_client;
  std::vector<std::unique_ptr<RosterItem>> rosterList;
  std::string m_DisplayName, JoinedChanel;
  bool m_isMuted = false;
  double StartTime = 0;  // real time; for three minutes from then on a lost sign-in is tried again
  Step m_waiting;
  static inline Ref<VoiceChatManager> m_Instance;
};

}  // namespace vorlix
