#include "sport/rooms/RoomConnection.h"

#include <netdb.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>

#include <cerrno>
#include <utility>

#include "engine/base/Clock.h"
#include "engine/base/DrivenClock.h"

namespace vorlix {
namespace {

constexpr size_t LongestMessage = 4 << 20;
constexpr size_t MuchUnsent = 32 << 10;  // then what can be left out is

/// -1 when there's no such address. Only numbers: to look a name up would hold up the frame.
int BeginToConnect(const std::string& address) {
  const size_t colon = address.rfind(':');
  if (colon == address.npos) return -1;
  addrinfo wish{}, *place = nullptr;
  wish.ai_flags = AI_NUMERICHOST | AI_NUMERICSERV;
  wish.ai_socktype = SOCK_STREAM;
  if (getaddrinfo(address.substr(0, colon).c_str(), address.substr(colon + 1).c_str(), &wish, &place)) return -1;
  const int socket = ::socket(place->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  const int yes = 1;
  if (socket >= 0) {
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    // Its outcome is asked for later, in one place for all ways in which it can go.
    if (connect(socket, place->ai_addr, place->ai_addrlen) && errno != EINPROGRESS) shutdown(socket, SHUT_RDWR);
  }
  freeaddrinfo(place);
  return socket;
}

}  // namespace

bool RoomConnection::Connect(const std::string& address, const std::string& application,
                             const std::string& customData) {
  Disconnect();
  m_hasLeft = false;  // else the new line would seem to be lost
  const int socket = BeginToConnect(address);
  if (socket < 0) return false;
  m_line = std::make_unique<RoomLine>(socket, RoomLine::End::Client, LongestMessage);
  m_state = State::Connecting;
  m_application = application, m_customData = customData;
  return true;
}

bool RoomConnection::MayTryAgain() const {
  constexpr double Gap = 1;  // seconds
  return Clock::RealTime() - m_failed >= Gap;
}

void RoomConnection::EstablishEncryption() {
  if (m_state != State::Connected) return;
  m_line->SendKey();
  m_line->Flush();
  m_state = State::Joining;
}

void RoomConnection::Disconnect() {
  if (!m_line) return;
  m_line.reset();
  m_state = State::None;
  m_hasLeft = true;
}

void RoomConnection::Lose(const std::string& why) {
  m_listener.DebugReturn(Log::Level::Trace, why);
  if (m_state != State::Joined) m_failed = Clock::RealTime();
  m_line.reset();
  m_state = State::None;
  SetStatus(RoomStatus::Disconnect);
}

void RoomConnection::CheckConnected() {
  pollfd outcome{m_line->GetSocket(), POLLOUT, 0};
  if (poll(&outcome, 1, 0) <= 0) return;
  int error = 0;
  socklen_t size = sizeof error;
  getsockopt(m_line->GetSocket(), SOL_SOCKET, SO_ERROR, &error, &size);
  sockaddr_storage other;
  size = sizeof other;
  if (error || getpeername(m_line->GetSocket(), reinterpret_cast<sockaddr*>(&other), &size))
    return Lose("nobody answers");
  m_state = State::Connected;
  SetStatus(RoomStatus::Connect);
}

void RoomConnection::Service() {
  if (std::exchange(m_hasLeft, false)) SetStatus(RoomStatus::Disconnect);
  if (m_state == State::Connecting) CheckConnected();
  if (m_state < State::Joining) return;
  const bool wasSealed = m_line->IsSealed();
  if (!m_line->Service()) return Lose("the connection has ended");
  if (!wasSealed && m_line->IsSealed())
    m_line->Send(
        RoomMessage{RoomMessageKind::Join, 0, Value::Object({{"0", m_application}, {"1", m_customData}})}.Pack());
  // A listener may leave in the middle of it.
  while (m_line) {
    const auto bytes = m_line->Next();
    if (!bytes) break;
    try {
      Handle(RoomMessage::Unpack(*bytes));
    } catch (const std::exception& fault) {
      m_listener.DebugReturn(Log::Level::Error, fault.what());
    }
  }
  if (m_line) m_line->Flush();
}

void RoomConnection::Handle(const RoomMessage& message) {
  switch (message.Kind) {
    case RoomMessageKind::Joined:
      m_state = State::Joined;
      return SetStatus(RoomStatus::EncryptionEstablished);
    case RoomMessageKind::Reply:
      return m_listener.OnOperationResponse(message);
    case RoomMessageKind::Event:
      return m_listener.OnEvent(message);
    default:
      m_listener.DebugReturn(Log::Level::Warning, "a message that only the service gets");
  }
}

bool RoomConnection::SendOperation(VorlixOperationCode code, Value parameters, bool isReliable) {
  if (m_state != State::Joined || (!isReliable && m_line->CountUnsent() > MuchUnsent)) return false;
  if (Clock::IsDriven()) parameters.Set("255", DrivenTime().UnixMilliseconds());
  m_line->Send(RoomMessage{RoomMessageKind::Operation, uint8_t(code), std::move(parameters)}.Pack());
  m_line->Flush();
  return true;
}

}  // namespace vorlix
