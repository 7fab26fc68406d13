#include "app/devices/ant/AntStick.h"

#include <filesystem>
#include <fstream>

namespace vorlix {

constexpr uint8_t Sync = 0xa4;
constexpr double LongestAnswer = 0.5;

uint8_t ANT_Response::GetEvent() const {
  constexpr uint8_t Radio = 1;
  const bool isEvent = responseID == ChannelEvent && messageContents.size() >= 3 && messageContents[1] == Radio;
  return isEvent ? messageContents[2] : 0;
}

// ---- Frames: sync, length of the content, id, content, and all of these combined by XOR

static uint8_t Checksum(ByteView bytes) {
  uint8_t sum = 0;
  for (uint8_t byte : bytes) sum ^= byte;
  return sum;
}

Bytes AntFrames::Make(uint8_t id, ByteView content) {
  Bytes frame{Sync, uint8_t(content.size()), id};
  frame.insert(frame.end(), content.begin(), content.end());
  frame.push_back(Checksum(frame));
  return frame;
}

std::optional<ANT_Response> AntFrames::Take(Bytes& buffer, int* damaged) {
  constexpr size_t Around = 4, Longest = 41;
  while (true) {
    buffer.erase(buffer.begin(), std::ranges::find(buffer, Sync));
    if (buffer.size() < 2) return std::nullopt;
    const size_t size = buffer[1] + Around;
    if (size <= Longest && buffer.size() < size) return std::nullopt;
    if (size <= Longest && Checksum(ByteView(buffer).first(size)) == 0) {
      ANT_Response message{buffer[2], Bytes(buffer.begin() + 3, buffer.begin() + long(size) - 1)};
      buffer.erase(buffer.begin(), buffer.begin() + long(size));
      return message;
    }
    if (damaged && size <= Longest) ++*damaged;
    buffer.erase(buffer.begin());  // that was no beginning
  }
}

// ---- The line

/// The kernel drives these sticks as serial ports.
std::vector<std::string> AntStick::FindPorts() {
  namespace fs = std::filesystem;
  std::vector<std::string> ports;
  std::error_code error;
  for (auto& entry : fs::directory_iterator("/sys/class/tty", error)) {
    const std::string name = entry.path().filename();
    if (!name.starts_with("ttyUSB")) continue;
    // The line belongs to an interface of the plugged-in device, which says who made it.
    const fs::path device = fs::canonical(entry.path() / "device", error).parent_path().parent_path();
    std::string maker, product;
    std::ifstream(device / "idVendor") >> maker;
    std::ifstream(device / "idProduct") >> product;
    if (maker == "0fcf" && (product == "1008" || product == "1009")) ports.push_back("/dev/" + name);
  }
  std::ranges::sort(ports);
  return ports;
}

void AntStick::Send(uint8_t id, ByteView content) { m_line.Write(AntFrames::Make(id, content)); }

void AntStick::Command(uint8_t id, Bytes content) {
  if (IsThere()) m_commands.push_back({id, std::move(content)});
}

/// A reset ends with the stick's start, and a channel is closed when it says so: the next command would come too early.
static bool Answers(const ANT_Response& message, const ANT_Response& command) {
  constexpr uint8_t Done = 0;
  if (command.responseID == ANT_Response::ResetSystem) return message.responseID == ANT_Response::StartUp;
  if (message.responseID != ANT_Response::ChannelEvent || message.messageContents.size() < 3) return false;
  const bool isClosing = command.responseID == ANT_Response::CloseChannel;
  if (isClosing && message.antChannel() == command.antChannel() && message.GetEvent() == ANT_Response::ChannelClosed)
    return true;
  return message.messageContents[1] == command.responseID && (!isClosing || message.messageContents[2] != Done);
}

std::vector<ANT_Response> AntStick::Poll(double now) {
  std::vector<ANT_Response> messages;
  m_line.Read(m_buffer);
  if (!IsThere()) m_buffer.clear(), m_commands.clear(), m_waitsUntil = 0;
  while (auto message = AntFrames::Take(m_buffer, &m_damaged)) {
    if (m_waitsUntil > 0 && !m_commands.empty() && Answers(*message, m_commands.front()))
      m_commands.pop_front(), m_waitsUntil = 0;
    else
      messages.push_back(std::move(*message));
  }
  if (m_waitsUntil > 0 && now >= m_waitsUntil && !m_commands.empty()) m_commands.pop_front(), m_waitsUntil = 0;
  if (m_waitsUntil == 0 && !m_commands.empty()) {
    m_waitsUntil = now + LongestAnswer;
    const ANT_Response command = m_commands.front();  // losing the line clears the list
    Send(command.responseID, command.messageContents);
  }
  return messages;
}

}  // namespace vorlix
