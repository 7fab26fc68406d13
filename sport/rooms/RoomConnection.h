// A rider's connection to a room of the service. The app has one, each bot has one.
#pragma once
#include "engine/base/Log.h"
#include "sport/rooms/RoomLine.h"
#include "sport/rooms/RoomProtocol.h"

namespace vorlix {

enum class RoomStatus { Connect = 1024, Disconnect = 1025, EncryptionEstablished = 1048 };

/// Hears of a connection. All of it happens inside `RoomConnection::Service`.
class RoomListener {
 public:
  virtual ~RoomListener() = default;
  virtual void DebugReturn(Log::Level level, const std::string& text) = 0;
  virtual void OnOperationResponse(const RoomMessage& reply) = 0;
  virtual void OnStatusChanged(RoomStatus status) = 0;
  virtual void OnEvent(const RoomMessage& event) = 0;
};

class RoomConnection {
 public:
  explicit RoomConnection(RoomListener& listener) : m_listener(listener) {}

  /// Begins to connect, in place of what was there: "127.0.0.1:4534", what for, and a JSON text about the rider. False
  /// for an address that is none; whether somebody answers comes as a status.
  bool Connect(const std::string& address, const std::string& application, const std::string& customData);
  /// False for a second after an attempt that led into no room.
  bool MayTryAgain() const;
  /// Asked for when the status is Connect. The status EncryptionEstablished then says that the rider is in the room.
  void EstablishEncryption();
  /// Once a frame.
  void Service();
  /// An unreliable one may be dropped when the network is slow. False without a room.
  bool SendOperation(VorlixOperationCode code, Value parameters, bool isReliable);
  /// What was sent still goes out. The status Disconnect comes with the next `Service`, unless a new line has begun.
  void Disconnect();

 private:
  enum class State { None, Connecting, Connected, Joining, Joined };
  void SetStatus(RoomStatus status) { m_listener.OnStatusChanged(status); }
  void CheckConnected();
  void Handle(const RoomMessage& message);
  void Lose(const std::string& why);

  RoomListener& m_listener;
  std::unique_ptr<RoomLine> m_line;
  State m_state = State::None;
  bool m_hasLeft = false;
  double m_failed = -INFINITY;  // real time
  std::string m_application, m_customData;
};

}  // namespace vorlix
