// Sensors and trainers that speak ANT+: finds them around the stick, gives each a channel of its own, and passes their
// pages on.
#pragma once
#include <map>

#include "app/devices/DeviceData.h"
#include "app/devices/QuietBridge.h"
#include "app/devices/ant/AntManager.h"

namespace vorlix {

/// What the radio says of a device before anybody has connected it.
struct AntDevice {
  std::string name, deviceID;  // "FE-C 12345", "12345_8192": its number, and the period of its messages
  uint8_t deviceType = 0, transType = 0;
  uint16_t period = 0, deviceNumber = 0;

  /// Who sent what a search has heard; none when its kind is unknown.
  static std::optional<AntDevice> From(const Bytes& heard);
};

/// One kind of device, by the published profiles.
struct AntKind {
  uint8_t deviceType;
  uint16_t period;
  std::string_view prefix, service, page;  // the Bluetooth service that measures the same; what its pages are called
  UIDeviceType role, otherRole = role;     // what it's for
};
std::span<const AntKind> GetAntKinds();

/// On the same object as the sticks' manager.
class D_AntManager : public Component {
 public:
  using Text = std::string;
  using Id = const std::string&;
  using Connected = Action<Text, Text>;
  using Notify = Action<Text, Text, Text, Bytes>;
  static constexpr std::string_view ManufacturerPage = "AntManufacturer";

  bool HasStick() const { return m_sticks->IsOpen(0); }

  /// Tells each device once a search.
  void StartScan(Action<const AntDevice&> onFound);
  void CloseReceivedBackgroundScanData();
  void ReceivedBackgroundScanData(const Bytes& data);

  /// The device is connected when it's first heard. One that was remembered needn't have been found.
  void ConnectBEVByID(Id id, Connected iConnect, Connected iDisConnect);
  /// Tells whoever connected it, unless there's an action.
  void CloseSingleDeviceChannel(Text id, Connected action = {});
  void SetAntNotify(Id id, Notify action);
  /// To a trainer, right after its next message; a later page of that kind takes its place until then.
  void SendPage(Id id, Bytes page, Action<> onArrived);
  /// Whether a device has yet to hear something; questions don't count.
  bool HasWaitingPages() const;
  /// Asks for a page that a device doesn't tell by itself.
  void RequestPage(Id id, uint8_t page);
  Text GetDeviceName(Id id) const;
  void OnCreated() override;
  /// Those that have been silent for long are gone.
  void OnFrame() override;
  static void Describe(Description<D_AntManager>& type) { type.Needs<AntManager>(); }

 private:
  struct Link {
    AntDevice device;
    const AntKind* kind = nullptr;
    Ref<AntChannel> channel;
    Connected onConnected;
    Notify notify;
    struct Page {
      Bytes data;
      Action<> onArrived;
    };
    std::vector<Page> pages;  // the first one is on its way when it has been sent
    bool isUp = false, isSent = false;
    double heardAt = 0, sentAt = 0;
  };
  Link* Find(Id id);
  std::optional<AntDevice> Known(Id id) const;
  void ReceivedAntData(Text id, const Bytes& page);
  void OnChannelResponse(Text id, const ANT_Response& response);
  void OnSerialError(SerialError error);

  Ref<AntManager> m_sticks;
  std::map<Text, AntDevice> AntDeviceResult;
  std::map<Text, Link> ConnectedAntDevice;
  Ref<AntChannel> BackgroundScanChannel;
  Action<const AntDevice&> ScaneAntDeviceOKed;
  std::set<Text> m_told;
  bool m_hadStick = false;
};

/// ANT+ devices as the app knows Bluetooth ones. Their pages come as values of characteristics with the pages' names.
class AntBridge : public QuietBridge {
 public:
  static constexpr std::string_view Service = "AntPlus";

  explicit AntBridge(Object& place);

  void ScanForPeripheralsWithServiceUUIDs(const UuidList& services, Action<Text, Text> action) override;
  void StopScanning() override { m_devices->CloseReceivedBackgroundScanData(); }
  void ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) override;
  void DisconnectFromPeripheralWithIdentifier(Id id, Action<Text, Text> action) override {
    m_devices->CloseSingleDeviceChannel(id, std::move(action));
  }
  void SubscribeToCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, Action<Text, Text, Text>,
                                                Action<Text, Text, Text, Bytes> action, bool) override;
  void ReadCharacteristicWithIdentifiers(Id id, Id service, Id page, Action<Text, Text, Text, Bytes>) override;
  void WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data, bool withResponse,
                                          Action<Text, Text, Text> action) override;
  void Finish(double seconds, FunctionRef<bool()> isDone) override;

 private:
  Ref<D_AntManager> m_devices;
};

}  // namespace vorlix
