// An ANT stick on its serial line: bytes in and out, as messages.
#pragma once
#include <deque>
#include <memory>

#include "app/devices/SerialLine.h"

namespace vorlix {

/// One message of the stick, or to it. The first byte of most contents is the channel.
struct ANT_Response {
  // What messages are for.
  enum Id : uint8_t {
    ChannelEvent = 0x40,  // also the answer to a command: channel, the command's id, how it went
    UnassignChannel,
    AssignChannel,
    ChannelPeriod,
    SearchTimeout,
    RadioFrequency,
    NetworkKey,
    ResetSystem = 0x4a,
    OpenChannel,
    CloseChannel,
    BroadcastData = 0x4e,
    AcknowledgedData,
    BurstData,
    ChannelId,
    OpenScanMode = 0x5b,
    LowPriorityTimeout = 0x63,
    ExtendedMessages = 0x66,
    StartUp = 0x6f
  };
  // What happens on a channel.
  enum Event : uint8_t {
    SearchEnded = 1,
    ReceiveFailed,
    Transmitted,
    TransferCompleted = 5,
    TransferFailed,
    ChannelClosed
  };

  uint8_t responseID = 0;
  Bytes messageContents;

  uint8_t antChannel() const { return messageContents.empty() ? 0 : messageContents[0]; }
  bool IsData() const { return responseID >= BroadcastData && responseID <= BurstData; }
  /// Something happened, and isn't the answer to a command; 0 for anything else.
  uint8_t GetEvent() const;
};

/// What went wrong between a stick and the app.
struct SerialError {
  enum Kind { DeviceConnectionLost = 2, MessageLost_CrcError, MessageLost_QueueOverflow };
  int sender = 0;  // the stick's number
  Kind error = DeviceConnectionLost;
  bool isCritical = false;
};

namespace AntFrames {

Bytes Make(uint8_t id, ByteView content);
/// The next whole message; what was read of the buffer is taken from it. Garbage before a message is skipped, and
/// messages that arrived damaged are counted.
std::optional<ANT_Response> Take(Bytes& buffer, int* damaged = nullptr);

}  // namespace AntFrames

class AntStick {
 public:
  /// The lines on which sticks are plugged in.
  static std::vector<std::string> FindPorts();

  explicit AntStick(std::string port) : m_port(std::move(port)), m_line(m_port) {}

  const std::string& GetPort() const { return m_port; }
  /// False once it's pulled out, or when it could never be opened.
  bool IsThere() const { return m_line.IsOpen(); }
  const std::string& GetProblem() const { return m_line.GetProblem(); }

  /// Commands go one after another: each waits for the stick's answer to the one before, at most half a second.
  void Command(uint8_t id, Bytes content);
  /// Data for the radio goes at once.
  void Send(uint8_t id, ByteView content);
  /// All that has come since, without the answers to commands.
  std::vector<ANT_Response> Poll(double now);
  /// How many messages have come damaged since this was asked last.
  int TakeDamaged() { return std::exchange(m_damaged, 0); }

 private:
  std::string m_port;
  SerialLine m_line;
  Bytes m_buffer;
  int m_damaged = 0;
  std::deque<ANT_Response> m_commands;
  double m_waitsUntil = 0;  // for an answer to the first of them
};

}  // namespace vorlix
