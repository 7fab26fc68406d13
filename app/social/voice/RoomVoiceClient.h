// Voice chat over the rooms of the app's own service: who is there, who is muted, and what each says.
#pragma once
#include <map>

#include "app/social/voice/VoiceClient.h"
#include "engine/audio/Microphone.h"
#include "engine/audio/Speech.h"
#include "engine/scene/Component.h"
#include "sport/rooms/RoomConnection.h"

namespace vorlix {

class RoomVoiceClient : public VoiceClient, private RoomListener {
 public:
  RoomVoiceClient();
  ~RoomVoiceClient() override;

  void Login(const std::string& displayName) override;
  void Logout() override;
  bool IsLoggedIn() const override { return !m_displayName.empty(); }
  void JoinGroupChannel(const std::string& name) override;
  void LeaveAllChannels() override;
  void MuteInputDevice() override { SetMuted(true); }
  void UnmuteInputDevice() override { SetMuted(false); }

 private:
  class Server;  // calls `Service` once a frame
  void Service();
  void Connect();
  void Listen();
  void TellLevel();
  void Say();
  void SetMuted(bool isMuted);
  void Tell();
  void TakeVoices(const Value& voices);
  void Hear(const std::string& who, const Value& frames);
  void ForgetParticipants();

  void DebugReturn(Log::Level level, const std::string& text) override { Log::Write(level, "Voice " + text); }
  void OnOperationResponse(const RoomMessage& reply) override;
  void OnStatusChanged(RoomStatus status) override;
  void OnEvent(const RoomMessage& event) override;

  RoomConnection m_connection;
  Ref<Component> m_server;
  std::string m_displayName, m_channel;
  bool m_isMuted = true, m_isConnectDue = false, m_isInChannel = false;
  double m_energy = 0, m_listenAt = 0;
  Microphone m_microphone;  // open while the member is in a channel and not muted
  std::vector<int16_t> m_said;
  float m_loudest = 0;  // since the others were told
  int m_silence = 0;    // messages
  std::unique_ptr<SpeechEncoder> m_encoder;
  std::map<std::string, std::unique_ptr<VoiceParticipant>> m_participants;  // by player id
  std::map<std::string, SpeechPlayer> m_players;                            // of those who have said something
};

}  // namespace vorlix
