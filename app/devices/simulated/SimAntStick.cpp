#include "app/devices/simulated/SimAntStick.h"

#include <fcntl.h>
#include <stdlib.h>
#include <termios.h>
#include <unistd.h>

#include <cmath>

#include "app/devices/ant/TrainerReplies.h"
#include "engine/base/Clock.h"

namespace vorlix {

using Message = ANT_Response;
constexpr double Period = 0.25;
constexpr float Circumference = 2.102f;
constexpr int SearchHears = 4;  // of so many messages one, as it listens on several channels in turn
constexpr uint8_t Power = 11, Strap = 120, SpeedCadence = 121, Cadence = 122, Speed = 123, Unknown = 0xff;

std::string SimAntStick::PlugIn(SimRider& rider) {
  PullOut();
  m_rider = &rider;
  m_line = posix_openpt(O_RDWR | O_NOCTTY | O_NONBLOCK | O_CLOEXEC);
  if (m_line < 0 || grantpt(m_line) != 0 || unlockpt(m_line) != 0) throw std::runtime_error("no pseudo-terminal");
  termios settings{};
  tcgetattr(m_line, &settings);
  cfmakeraw(&settings);
  tcsetattr(m_line, TCSANOW, &settings);
  return ptsname(m_line);
}

void SimAntStick::PullOut() {
  if (m_line >= 0) close(m_line);
  m_line = -1;
  m_buffer.clear();
  Forget();
}

void SimAntStick::Forget() {
  m_channels.clear();
  m_hasKey = false;
}

SimAntStick::Device* SimAntStick::Find(int number) {
  auto place = std::ranges::find(devices, number, [](auto& one) { return int(one.number); });
  return place == devices.end() ? nullptr : &*place;
}

void SimAntStick::Tell(uint8_t id, ByteView content) {
  const Bytes frame = AntFrames::Make(id, content);
  [[maybe_unused]] auto written = write(m_line, frame.data(), frame.size());  // nobody may listen
}

void SimAntStick::OnFrame() {
  if (m_line < 0) return;
  uint8_t bytes[512];
  for (ssize_t count; (count = read(m_line, bytes, sizeof bytes)) > 0;)
    m_buffer.insert(m_buffer.end(), bytes, bytes + count);
  while (auto command = AntFrames::Take(m_buffer)) Answer(*command);
  const double now = Clock::RealTime();
  if (now < m_nextAt) return;
  m_nextAt = now + Period;
  for (auto& [number, channel] : m_channels)
    if (channel.isOpen && channel.isMaster)
      Tell(Message::ChannelEvent, Bytes{uint8_t(number), 1, Message::Transmitted});
  for (auto& device : devices) {
    device.crank.Advance(Period, m_rider->Rpm());
    device.wheel.Advance(Period, m_rider->Speed() / 3.6f / Circumference * 60);
    device.heart.Advance(Period, m_rider->Bpm());
    if (!device.isThere || !m_hasKey) continue;
    const Bytes page = NextPage(device);
    for (auto& [number, channel] : m_channels) {
      if (!channel.isOpen || (channel.isSearch && !channel.isContinuous && device.page % SearchHears != 0)) continue;
      Bytes content{uint8_t(number)};
      content.insert(content.end(), page.begin(), page.end());
      if (channel.isSearch)
        for (int byte : {0x80, device.number & 0xff, device.number >> 8, int(device.type), int(device.transmission)})
          content.push_back(uint8_t(byte));
      else if (channel.number != device.number || channel.type != device.type)
        continue;
      Tell(Message::BroadcastData, content);
    }
  }
}

void SimAntStick::Answer(const ANT_Response& command) {
  const int number = command.antChannel();
  auto& content = command.messageContents;
  auto event = [&](uint8_t what) { Tell(Message::ChannelEvent, Bytes{uint8_t(number), 1, what}); };
  if (command.responseID == Message::ResetSystem) {
    Forget();
    return Tell(Message::StartUp, Bytes{0x20});
  }
  if (command.responseID == Message::AcknowledgedData) {
    constexpr uint8_t Busy = 0x1f;
    const bool fails = faults > 0;
    faults -= fails;
    if (fails && fault == Fault::Unanswered) return;
    if (fails && fault == Fault::Refused)
      return Tell(Message::ChannelEvent, Bytes{uint8_t(number), command.responseID, Busy});
    auto* device = Find(m_channels[number].number);
    const bool arrives = device && device->isThere && !fails;
    if (arrives) Take(*device, ByteView(content).subspan(1));
    return event(arrives ? Message::TransferCompleted : Message::TransferFailed);
  }
  if (command.responseID == Message::BroadcastData)
    return void(broadcasts.push_back(Bytes(content.begin() + 1, content.end())));
  constexpr uint8_t Done = 0, WrongState = 0x15, Master = 0x10;
  if (command.responseID == Message::NetworkKey) m_hasKey = ToHex(ByteView(content).subspan(1)) == NetworkKey;
  auto& channel = m_channels[number];
  const bool isWrong = command.responseID == Message::AssignChannel && channel.isAssigned;
  Tell(Message::ChannelEvent, Bytes{uint8_t(number), command.responseID, isWrong ? WrongState : Done});
  if (isWrong) return;
  if (command.responseID == Message::AssignChannel)
    channel = {.isAssigned = true, .isSearch = content.size() > 3, .isMaster = content[1] == Master};
  if (command.responseID == Message::OpenScanMode) channel.isContinuous = true;
  if (command.responseID == Message::ChannelId)
    channel.number = ByteReader{content, 1}.Get<uint16_t>(), channel.type = content[3];
  if (command.responseID == Message::OpenChannel) channel.isOpen = true;
  if (command.responseID == Message::CloseChannel && std::exchange(channel.isOpen, false))
    event(Message::ChannelClosed);
  if (command.responseID == Message::UnassignChannel) m_channels.erase(number);
}

void SimAntStick::Take(Device& device, ByteView page) {
  using Kind = TrainerTarget::Kind;
  constexpr uint8_t Request = 70, Identity = 80, Status = 71;
  const Bytes last = device.told.empty() ? Bytes(8, Unknown) : device.told.back();
  if (page[0] == Request) {
    if (page[6] == Identity) device.answer = {Identity, Unknown, Unknown, 1, 0xff, 0, 7, 0};
    if (page[6] == TrainerCapabilities::Page) device.answer = {page[6], Unknown, Unknown, Unknown, Unknown, 0xe8, 3, 6};
    if (page[6] == UserConfiguration::Page) device.answer = device.user;
    if (page[6] == Status) device.answer = {Status, last[0], 1, 0, last[4], last[5], last[6], last[7]};
    return;
  }
  if (page[0] == UserConfiguration::Page) return device.user.assign(page.begin(), page.end());
  device.told.emplace_back(page.begin(), page.end());
  const float value = ByteReader{page, page[0] == 51 ? 5u : 6u}.Get<uint16_t>();
  if (page[0] == 49) device.load = {Kind::Power, value / 4};
  if (page[0] == 51) device.load = {Kind::Grade, value / 100 - 200};
  m_rider->SetLoad(device.load);
}

/// A page ends with the last turn's time, and how many there were.
static Bytes CountPage(ByteView first, const SimTurns& turns) {
  ByteWriter page;
  page.PutBytes(first);
  page.Put(turns.LastAt(1024));
  page.Put(uint16_t(turns.Count()));
  return page.data;
}

Bytes SimAntStick::NextPage(Device& device) {
  if (!device.answer.empty()) return std::exchange(device.answer, {});
  const int watts = int(std::lround(m_rider->Watts()));
  const auto rpm = uint8_t(std::lround(m_rider->Rpm())), bpm = uint8_t(std::lround(m_rider->Bpm()));
  const uint8_t low = uint8_t(watts & 0xff), high = uint8_t(watts >> 8);
  const auto speed = uint16_t(std::lround(m_rider->Speed() / 0.0036f));
  ++device.page;
  const uint8_t toggle = device.page / 4 % 2 ? 0x80 : 0;
  // These two have news with each turn or beat, and repeat them until the next.
  auto tell = [&](uint8_t count, Bytes page) {
    if (std::exchange(device.count, int(count)) != count) device.news = std::move(page);
    return device.news;
  };
  const auto turns = uint8_t(device.crank.Count()), beats = uint8_t(device.heart.Count());
  if (device.type == Power) return tell(turns, {16, turns, Unknown, rpm, 0, 0, low, high});
  if (device.type == Strap) return tell(beats, {toggle, Unknown, Unknown, Unknown, 0, 0, beats, bpm});
  const Bytes head{toggle, Unknown, Unknown, Unknown};
  if (device.type == Cadence) return CountPage(head, device.crank);
  if (device.type == Speed) return CountPage(head, device.wheel);
  if (device.type == SpeedCadence) return CountPage(CountPage({}, device.crank), device.wheel);
  if (device.page % 2) return {25, uint8_t(device.page), rpm, 0, 0, low, high, 0x20};
  device.time += 2 * Period;
  device.distance += 2 * Period * m_rider->Speed() / 3.6;
  return {16,
          25,
          uint8_t(int(device.time * 4)),
          uint8_t(int(device.distance)),
          uint8_t(speed & 0xff),
          uint8_t(speed >> 8),
          Unknown,
          0x24};
}

static const Registered<SimAntStick> registered;

}  // namespace vorlix
