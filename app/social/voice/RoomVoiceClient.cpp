#include "app/social/voice/RoomVoiceClient.h"

#include "app/service/VorlixDomain.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/net/Settings.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"

namespace vorlix {

constexpr size_t MessageSamples = 3 * Speech::Frame;

/// The client is no component, so one serves it.
class RoomVoiceClient::Server : public Component {
 public:
  RoomVoiceClient* client = nullptr;
  void OnFrame() override {
    if (client) client->Service();
  }
};

std::unique_ptr<VoiceClient> VoiceClient::Make() {
  return Config::Get("voice.client", "rooms") == "rooms" ? std::make_unique<RoomVoiceClient>() : nullptr;
}

RoomVoiceClient::RoomVoiceClient() : m_connection(static_cast<RoomListener&>(*this)) {
  Object& object = Object::Make("VoiceClient");
  World::KeepAcrossScenes(object);
  auto& server = object.Add<Server>();
  server.client = this;
  m_server = &server;
}

RoomVoiceClient::~RoomVoiceClient() {
  if (!m_server) return;
  static_cast<Server&>(*m_server).client = nullptr;
  m_server->GetObject().Destroy();
}

void RoomVoiceClient::Login(const std::string& displayName) {
  m_displayName = displayName;
  LoggedIn.Raise();
}

void RoomVoiceClient::Logout() {
  if (!IsLoggedIn()) return;
  LeaveAllChannels();
  m_displayName.clear();
  LoggedOut.Raise();
}

// ---- The channel

void RoomVoiceClient::JoinGroupChannel(const std::string& name) {
  if (!IsLoggedIn() || name.empty() || name == m_channel) return;
  LeaveAllChannels();
  m_channel = name;
  m_isConnectDue = true;
}

void RoomVoiceClient::Connect() {
  m_isConnectDue = false;
  const auto* domain = VorlixDomain::Instance();
  if (!domain || !domain->CurrentServerInfo) return void(m_isConnectDue = true);
  const ServerInfo& server = *domain->CurrentServerInfo;
  const Value data = Value::Object({{"RideID", m_channel}, {"Mode", "Voice"}, {"Token", VorlixDomain::GetToken()}});
  const std::string address = fmt::format("{}:{}", std::string(server.GameIP), server.GamePort);
  if (m_connection.Connect(address, "Vorlix", ToJson(data))) return;
  LeaveAllChannels();
  m_displayName.clear();
  ConnectionFailedToRecover.Raise();
}

void RoomVoiceClient::LeaveAllChannels() {
  const std::string name = std::exchange(m_channel, "");
  if (name.empty()) return;
  m_isInChannel = m_isConnectDue = false;
  m_connection.Disconnect();
  ForgetParticipants();
  ChannelLeft.Raise(name);
}

/// Nobody seems to be heard any more, the member least of all.
void RoomVoiceClient::ForgetParticipants() {
  m_players.clear();
  for (auto& [id, participant] : std::exchange(m_participants, {})) {
    if (std::exchange(participant->AudioEnergy, 0) > 0) participant->AudioEnergyChanged.Raise();
    ParticipantRemovedFromChannel.Raise(*participant);
  }
}

void RoomVoiceClient::Service() {
  m_connection.Service();
  if (m_isConnectDue && m_connection.MayTryAgain()) Connect();
  Listen();
}

void RoomVoiceClient::OnStatusChanged(RoomStatus status) {
  if (m_channel.empty()) return;
  if (status == RoomStatus::Connect) m_connection.EstablishEncryption();
  if (status == RoomStatus::EncryptionEstablished) {
    m_isInChannel = true;
    Tell();
    ChannelJoined.Raise(std::string(m_channel));
  }
  if (status == RoomStatus::Disconnect) {
    m_isInChannel = false;
    ForgetParticipants();
    m_isConnectDue = true;
  }
}

void RoomVoiceClient::OnOperationResponse(const RoomMessage& reply) {
  if (reply.Code == uint8_t(VorlixOperationCode::PlayerKnockedOut)) LeaveAllChannels();
}

// ---- Who speaks

void RoomVoiceClient::SetMuted(bool isMuted) {
  m_isMuted = isMuted;
  m_energy = 0;
  Tell();
}

void RoomVoiceClient::Listen() {
  const bool isHeard = m_isInChannel && !m_isMuted;
  if (!isHeard) return m_microphone.Close();
  if (!m_microphone.IsOpen()) {
    constexpr double Later = 10;  // until it may have been plugged in
    if (Clock::RealTime() < m_listenAt) return;
    m_said.clear();
    m_encoder = std::make_unique<SpeechEncoder>();
    if (!m_microphone.Open()) m_listenAt = Clock::RealTime() + Later;
    return;
  }
  const auto samples = m_microphone.Take();
  m_loudest = std::max(m_loudest, Microphone::LevelOf(samples));
  m_said.insert(m_said.end(), samples.begin(), samples.end());
  while (m_said.size() >= MessageSamples) Say();
  if (Clock::RealTime() >= m_listenAt) TellLevel();
}

/// Several frames travel together, and none after half a second of silence.
void RoomVoiceClient::Say() {
  constexpr int LongSilence = 8;
  const std::span<const int16_t> samples(m_said.data(), MessageSamples);
  m_silence = Microphone::LevelOf(samples) > 0 ? 0 : m_silence + 1;
  if (m_silence <= LongSilence) {
    Value frames = Value::Array();
    for (size_t at = 0; at < samples.size(); at += Speech::Frame)
      frames.Add(m_encoder->Encode(samples.subspan(at, Speech::Frame)));
    m_connection.SendOperation(VorlixOperationCode::Say, Value::Object({{"0", std::move(frames)}}), false);
  }
  m_said.erase(m_said.begin(), m_said.begin() + MessageSamples);
}

void RoomVoiceClient::TellLevel() {
  constexpr double Gap = 0.25;  // seconds
  m_listenAt = Clock::RealTime() + Gap;
  if (const double level = std::exchange(m_loudest, 0.f); level != m_energy) m_energy = level, Tell();
}

void RoomVoiceClient::Tell() {
  if (m_isInChannel)
    m_connection.SendOperation(VorlixOperationCode::Speak,
                               Value::Object({{"0", m_isMuted ? 0 : m_energy}, {"1", m_isMuted}}), true);
}

void RoomVoiceClient::OnEvent(const RoomMessage& event) {
  if (event.Code == uint8_t(VorlixEventCode::Voices)) TakeVoices(event["1"]["Voices"]);
  if (event.Code == uint8_t(VorlixEventCode::Said)) Hear(event["2"].ToText(), event["1"]);
}

void RoomVoiceClient::Hear(const std::string& who, const Value& frames) {
  if (!m_participants.contains(who)) return;
  SpeechPlayer::SetVolume(Settings::GetFloat("Vorlix2_Sound_Volume", 1));
  for (const Value& frame : frames.Items()) m_players[who].Take(frame.ToText());
}

void RoomVoiceClient::TakeVoices(const Value& voices) {
  auto gone = std::exchange(m_participants, {});
  for (const Value& voice : voices.Items()) {
    const std::string id = voice["MemberID"].ToText();
    auto known = gone.extract(id);
    const bool isNew = known.empty();
    auto& participant = m_participants[id];
    participant = isNew ? std::make_unique<VoiceParticipant>() : std::move(known.mapped());
    participant->PlayerId = participant->DisplayName = id;
    const bool wasMuted = std::exchange(participant->IsMuted, voice["IsMuted"].ToBool());
    const double before = std::exchange(participant->AudioEnergy, voice["Energy"].ToNumber());
    Ref<VoiceParticipant> one = participant.get();  // a listener may leave the channel
    if (isNew) ParticipantAddedToChannel.Raise(*one);
    if (one && (isNew || wasMuted != one->IsMuted)) one->MuteStateChanged.Raise();
    // Each is heard of once on joining, so that its mark is right from the beginning.
    if (one && (isNew || before != one->AudioEnergy)) one->AudioEnergyChanged.Raise();
    if (m_channel.empty()) return;
  }
  for (auto& [id, participant] : gone) m_players.erase(id), ParticipantRemovedFromChannel.Raise(*participant);
}

}  // namespace vorlix
