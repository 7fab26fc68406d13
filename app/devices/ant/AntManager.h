// The channels of ANT sticks: eight a stick, of which the first one searches.
#pragma once
#include <array>

#include "app/devices/ant/AntStick.h"
#include "engine/base/Action.h"
#include "engine/scene/Component.h"

namespace vorlix {

class AntManager;

/// One open channel: it hears one device, or with all channels' patience whatever is around.
class AntChannel : public Component {
 public:
  struct Setup {
    uint8_t channelType = 0;  // receives, and may answer
    uint8_t userChannel = 0;
    uint16_t deviceNum = 0;  // 0 is any
    uint8_t deviceType = 0, transType = 0;
    uint8_t radioFreq = 57;         // above 2400 MHz
    uint16_t channelPeriod = 0;     // of its messages, in 1/32768 s
    bool isBackgroundScan = false;  // hears all devices, and who they are
    bool isContinuous = false;      // a search that hears every message of all, and leaves the stick no other channel
  };
  Setup setup;
  Bytes txBuffer = Bytes(8);  // what its device hears after each of its messages, while this channel is broadcasting
  std::string ConnectedID, ConnectedName = "Device";
  Action<std::string, std::string> DisconnectAction;  // once, when it's closed

  Event<const Bytes&> onReceiveData;  // 8 bytes; a search's whole message
  Event<const ANT_Response&> onChannelResponse;

  void Configure(AntManager& manager, int stick, const Setup& wanted);
  /// From now on it only listens.
  void PauseChannel() { broadcasting = false; }
  /// Ends a pause, or takes up a channel that its stick has forgotten.
  void ReOpen();
  void Close();
  void sendAcknowledgedData(ByteView data);
  /// What came for it. Without a listener the newest few are kept.
  void ChannelResponse(const ANT_Response& response);
  void Deliver();
  int GetStick() const { return m_stick; }
  /// The stick has closed it, or is gone.
  void Forget() { isOpen = broadcasting = false; }
  static void Describe(Description<AntChannel>&) {}

 private:
  // The commands for each kind of channel.
  void ConfigureAnt(AntStick& stick) const;
  void ConfigureScan(AntStick& stick) const;
  void ConfigureContinuousScan(AntStick& stick) const;
  void Send(uint8_t message, ByteView data);

  Ref<AntManager> m_manager;
  int m_stick = 0;
  bool isOpen = false, broadcasting = false;
  std::deque<Bytes> RXQueue;
  std::deque<ANT_Response> messageQueue;
};

class AntManager : public Component {
 public:
  static constexpr int Sticks = 8, Channels = 8;

  /// Whether the configuration has the key of the sensors' network, and not just the one that it came with.
  static bool HasKey();
  /// Finds the stick of that number; false when there's none.
  bool Init(int stick);
  /// Takes one into use, also one that was here before: its channels go on.
  void Reconnect(std::unique_ptr<AntStick> previousDevice, int stick);
  bool IsOpen(int stick) const { return devices[size_t(stick)] && devices[size_t(stick)]->IsThere(); }
  AntStick* GetStick(int stick) const { return IsOpen(stick) ? devices[size_t(stick)].get() : nullptr; }
  Event<const ANT_Response&> onDeviceResponse;  // what concerns no channel
  Event<SerialError> onSerialError;

  AntChannel& OpenChannel(int stick, const AntChannel::Setup& setup);
  /// One search for all who want one; it ends with the last of them.
  AntChannel& OpenBackgroundScanChannel(int stick);
  void CloseBackgroundScan();
  void CloseBackgroundScanChannel() { CloseBackgroundScan(); }
  /// Only while the stick has no other channel. Its owner closes it.
  AntChannel& OpenContinuousScanChannel(uint8_t radioFreq, int stick);
  /// 1 to 7; 0 when all are in use.
  int GetFreeChannelID(int stick) const;
  void Release(AntChannel& channel);

  void OnFrame() override;
  static void Describe(Description<AntManager>&) {}

 private:
  void Listen(int stick, double now);
  void Take(int stick, const ANT_Response& message);

  std::array<std::unique_ptr<AntStick>, Sticks> devices;
  std::vector<Ref<AntChannel>> channelList;
  bool channelIDUsed[Sticks][Channels]{};
  Ref<AntChannel> backgroundScanChannel;
  int nScanRequest = 0;
  double m_looksAgainAt = 0;
  LineProblem m_problem;
};

}  // namespace vorlix
