// What the app asks of a voice-chat service. All events come on the main thread.
#pragma once
#include <memory>
#include <string>

#include "engine/base/Action.h"

namespace vorlix {

/// Somebody in the joined channel. The display name is the name that was logged in with: the member's id.
struct VoiceParticipant : Referable {
  std::string PlayerId, DisplayName;
  bool IsMuted = false;
  double AudioEnergy = 0;  // 0 to 1
  Event<> MuteStateChanged, AudioEnergyChanged;
};

class VoiceClient {
 public:
  virtual ~VoiceClient() = default;
  virtual void Login(const std::string& displayName) = 0;
  virtual void Logout() = 0;
  virtual bool IsLoggedIn() const = 0;
  /// Out of the one before.
  virtual void JoinGroupChannel(const std::string& name) = 0;
  virtual void LeaveAllChannels() = 0;
  virtual void MuteInputDevice() = 0;
  virtual void UnmuteInputDevice() = 0;

  Event<> ConnectionFailedToRecover, LoggedIn, LoggedOut;
  Event<const std::string&> ChannelJoined, ChannelLeft;
  Event<VoiceParticipant&> ParticipantAddedToChannel, ParticipantRemovedFromChannel;

  /// "voice.client" of the configuration chooses it: "rooms", or "none" for nothing at all.
  static std::unique_ptr<VoiceClient> Make();
};

}  // namespace vorlix
