#include "app/devices/ant/AntManager.h"

#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/scene/Object.h"

namespace vorlix {

using Message = ANT_Response;
constexpr size_t MostWaiting = 16;
constexpr uint8_t Network = 0;

static uint8_t Low(uint16_t value) { return uint8_t(value & 0xff); }
static uint8_t High(uint16_t value) { return uint8_t(value >> 8); }

// ---- A channel

void AntChannel::Configure(AntManager& manager, int stick, const Setup& wanted) {
  m_manager = manager;
  m_stick = stick;
  setup = wanted;
  ReOpen();
}

void AntChannel::ReOpen() {
  auto* stick = m_manager->GetStick(m_stick);
  broadcasting = stick != nullptr;
  if (!stick || std::exchange(isOpen, true)) return;
  if (setup.isContinuous)
    ConfigureContinuousScan(*stick);
  else
    setup.isBackgroundScan ? ConfigureScan(*stick) : ConfigureAnt(*stick);
}

constexpr uint8_t Never = 0, Patient = 255;

void AntChannel::ConfigureAnt(AntStick& stick) const {
  const uint8_t channel = setup.userChannel;
  stick.Command(Message::AssignChannel, {channel, setup.channelType, Network});
  stick.Command(Message::ChannelId,
                {channel, Low(setup.deviceNum), High(setup.deviceNum), setup.deviceType, setup.transType});
  stick.Command(Message::RadioFrequency, {channel, setup.radioFreq});
  stick.Command(Message::LowPriorityTimeout, {channel, Never});
  stick.Command(Message::ChannelPeriod, {channel, Low(setup.channelPeriod), High(setup.channelPeriod)});
  stick.Command(Message::OpenChannel, {channel});
}

void AntChannel::ConfigureScan(AntStick& stick) const {
  const uint8_t channel = setup.userChannel;
  constexpr uint8_t ScanType = 0x40, AlwaysSearch = 1, Any = 0;
  stick.Command(Message::ExtendedMessages, {0, 1});
  stick.Command(Message::AssignChannel, {channel, ScanType, Network, AlwaysSearch});
  stick.Command(Message::ChannelId, {channel, Any, Any, Any, Any});
  stick.Command(Message::RadioFrequency, {channel, setup.radioFreq});
  stick.Command(Message::SearchTimeout, {channel, Never});
  stick.Command(Message::LowPriorityTimeout, {channel, Patient});
  stick.Command(Message::OpenChannel, {channel});
}

void AntChannel::ConfigureContinuousScan(AntStick& stick) const {
  ConfigureScan(stick);
  stick.Command(Message::OpenScanMode, {setup.userChannel});
}

void AntChannel::Close() {
  auto* stick = isOpen && m_manager ? m_manager->GetStick(m_stick) : nullptr;
  if (stick) {
    stick->Command(Message::CloseChannel, {setup.userChannel});
    stick->Command(Message::UnassignChannel, {setup.userChannel});
    if (setup.isBackgroundScan) stick->Command(Message::ExtendedMessages, {0, 0});
  }
  if (m_manager) m_manager->Release(*this);
  std::exchange(DisconnectAction, {})(ConnectedID, ConnectedName);
  GetObject().Destroy();
}

void AntChannel::Send(uint8_t message, ByteView data) {
  Bytes content{setup.userChannel};
  content.insert(content.end(), data.begin(), data.end());
  content.resize(9);
  if (auto* stick = m_manager->GetStick(m_stick)) stick->Send(message, content);
}
void AntChannel::sendAcknowledgedData(ByteView data) { Send(Message::AcknowledgedData, data); }

void AntChannel::ChannelResponse(const ANT_Response& response) {
  auto keep = [this](auto& queue, auto message) {
    if (queue.size() >= MostWaiting) {
      queue.pop_front();
      m_manager->onSerialError.Raise({m_stick, SerialError::MessageLost_QueueOverflow});
    }
    queue.push_back(std::move(message));
  };
  auto& content = response.messageContents;
  if (response.GetEvent() == Message::Transmitted && broadcasting) Send(Message::BroadcastData, txBuffer);
  if (response.responseID == Message::ChannelEvent) return keep(messageQueue, response);
  if (!response.IsData() || content.size() < 9) return;
  keep(RXQueue, setup.isBackgroundScan ? content : Bytes(content.begin() + 1, content.begin() + 9));
}

void AntChannel::Deliver() {
  Ref<AntChannel> self = this;  // whoever listens may close it
  while (self && !RXQueue.empty() && !onReceiveData.IsEmpty()) {
    const Bytes data = std::move(RXQueue.front());
    RXQueue.pop_front();
    onReceiveData.Raise(data);
  }
  while (self && !messageQueue.empty() && !onChannelResponse.IsEmpty()) {
    const ANT_Response message = std::move(messageQueue.front());
    messageQueue.pop_front();
    onChannelResponse.Raise(message);
  }
}

// ---- The sticks

static Bytes GetKey() {
  constexpr size_t Length = 8;
  try {
    const Bytes key = FromHex(Config::Get("ant.key"));
    return key.size() == Length ? key : Bytes();
  } catch (const std::invalid_argument&) {
    return {};
  }
}

bool AntManager::HasKey() {
  constexpr std::string_view CameWithIt = "3c91e4075ad268bf";
  const Bytes key = GetKey();
  return !key.empty() && ToHex(key) != CameWithIt;
}

/// "ant.port" names a line that the kernel doesn't tell of.
bool AntManager::Init(int stick) {
  if (IsOpen(stick)) return true;
  auto ports = AntStick::FindPorts();
  if (const std::string own = Config::Get("ant.port"); std::filesystem::exists(own)) ports.insert(ports.begin(), own);
  if (size_t(stick) >= ports.size()) return false;
  auto device = std::make_unique<AntStick>(ports[size_t(stick)]);
  m_problem.Tell(device->GetProblem());
  if (!device->IsThere()) return false;
  Log::Info("An ANT stick is plugged in at {}", device->GetPort());
  if (!HasKey())
    Log::Info("Without the key of the ANT+ network, 16 hexadecimal digits at \"ant.key\", no sensor is heard");
  Reconnect(std::move(device), stick);
  return true;
}

void AntManager::Reconnect(std::unique_ptr<AntStick> previousDevice, int stick) {
  auto& device = devices[size_t(stick)] = std::move(previousDevice);
  device->Command(Message::ResetSystem, {0});
  if (Bytes key = GetKey(); !key.empty()) {
    key.insert(key.begin(), Network);
    device->Command(Message::NetworkKey, key);
  }
  for (int number = 0; number < Channels; ++number) channelIDUsed[stick][number] = false;
  for (auto& channel : channelList)
    if (channel && channel->GetStick() == stick) {
      channelIDUsed[stick][channel->setup.userChannel] = true;
      channel->Forget();
      channel->ReOpen();
    }
}

void AntManager::OnFrame() {
  const double now = Clock::RealTime();
  if (!IsOpen(0) && now >= m_looksAgainAt) {
    m_looksAgainAt = now + 1;
    Init(0);
  }
  for (int stick = 0; stick < Sticks; ++stick)
    if (devices[size_t(stick)]) Listen(stick, now);
  for (auto& channel : std::vector(channelList))
    if (channel) channel->Deliver();
}

void AntManager::Listen(int stick, double now) {
  auto& device = *devices[size_t(stick)];
  for (auto& message : device.Poll(now)) Take(stick, message);
  for (int i = device.TakeDamaged(); i > 0; --i) onSerialError.Raise({stick, SerialError::MessageLost_CrcError});
  if (device.IsThere()) return;
  devices[size_t(stick)].reset();
  onSerialError.Raise({stick, SerialError::DeviceConnectionLost, true});
}

void AntManager::Take(int stick, const ANT_Response& message) {
  const uint8_t number = message.antChannel();
  const bool isForChannel = message.IsData() || message.responseID == Message::ChannelEvent;
  AntChannel* channel = nullptr;
  for (auto& one : channelList)
    if (isForChannel && one && one->GetStick() == stick && one->setup.userChannel == number) channel = one.Get();
  if (message.GetEvent() == Message::ChannelClosed && channel) {
    devices[size_t(stick)]->Command(Message::UnassignChannel, {number});  // it gave up searching
    channel->Forget();
  }
  channel ? channel->ChannelResponse(message) : onDeviceResponse.Raise(message);
}

// ---- Opening and closing

int AntManager::GetFreeChannelID(int stick) const {
  for (int number = 1; number < Channels; ++number)
    if (!channelIDUsed[stick][number]) return number;
  Log::Info("no free ANT + channel available!");
  return 0;
}

AntChannel& AntManager::OpenChannel(int stick, const AntChannel::Setup& setup) {
  auto& channel = Object::Make("Channel " + std::to_string(setup.userChannel), &GetObject()).Add<AntChannel>();
  channelList.push_back(channel);
  channelIDUsed[stick][setup.userChannel] = true;
  channel.Configure(*this, stick, setup);
  return channel;
}

AntChannel& AntManager::OpenBackgroundScanChannel(int stick) {
  ++nScanRequest;
  if (!backgroundScanChannel) backgroundScanChannel = OpenChannel(stick, {.isBackgroundScan = true});
  return *backgroundScanChannel;
}

void AntManager::CloseBackgroundScan() {
  if (nScanRequest == 0 || --nScanRequest > 0) return;
  if (backgroundScanChannel) std::exchange(backgroundScanChannel, {})->Close();
}

AntChannel& AntManager::OpenContinuousScanChannel(uint8_t radioFreq, int stick) {
  return OpenChannel(stick, {.radioFreq = radioFreq, .isBackgroundScan = true, .isContinuous = true});
}

/// What opens its number next waits behind its end.
void AntManager::Release(AntChannel& channel) {
  std::erase_if(channelList, [&](auto& one) { return !one || one.Get() == &channel; });
  channelIDUsed[channel.GetStick()][channel.setup.userChannel] = false;
}

static const Registered<AntChannel, AntManager> registered;

}  // namespace vorlix
