// One end of a connection to a room: whole messages, each sealed.
//
// Both ends first send a public key of 32 bytes that was made for this connection alone. A message is its length (32
// bits, little-endian), its enciphered bytes and a seal of 16 bytes.
#pragma once
#include <memory>
#include <optional>

#include "engine/base/values/Bytes.h"

namespace vorlix {

class RoomLine {
 public:
  enum class End { Client, Server };
  /// Takes over a socket that doesn't block. What is longer than `longest` ends the connection.
  RoomLine(int socket, End end, size_t longest);
  ~RoomLine();
  RoomLine(const RoomLine&) = delete;
  RoomLine& operator=(const RoomLine&) = delete;

  int GetSocket() const { return m_socket; }
  void SendKey();
  /// The other end's key has come: messages can be sent.
  bool IsSealed() const { return m_isSealed; }

  /// Sends what waits and takes in what has come. False when the other end has gone, or speaks otherwise.
  bool Service();
  /// The next message that has come, in its order.
  std::optional<Bytes> Next();
  void Send(ByteView message);
  /// Hands over as much as the network takes. False when the other end has gone.
  bool Flush();
  size_t CountUnsent() const { return m_out.size() - m_sent; }
  /// The other end has gone or spoke otherwise: `Service` is false from now on.
  bool IsBroken() const { return m_isBroken; }

 private:
  struct Cipher;
  bool TakeKey();

  int m_socket;
  const End m_end;
  const size_t m_longest;
  Bytes m_in, m_out;
  size_t m_taken = 0, m_sent = 0;
  bool m_isSealed = false, m_isBroken = false;
  std::unique_ptr<Cipher> m_cipher;
};

}  // namespace vorlix
