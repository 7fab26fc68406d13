// Sensors and trainers that speak ANT+: finds them around the stick, gives each a channel of its own, and passes their
// pages on.
#pragma once
#include <map>

#include "app/devices/DeviceData.h"
#include "app/devices/QuietBridge.h"
#include "app/devices/ant/AntManager.h"
#include "app/devices/ant/TrainerReplies.h"

namespace vorlix {

/// What the radio says of a device before anybody has connected it.
struct AntDevice {
  std::string name, deviceID;  // "FE-C 12345", "12345_8192": its number, and the period of its messages
  uint8_t deviceType = 0, transType = 0;
  uint16_t period = 0, deviceNumber = 0;
  std::string manufacturer, model;  // once it has told them

  /// Who sent what a search has heard; none when its kind is unknown.
  static std::optional<AntDevice> From(const Bytes& heard);
  /// Takes over what a page says of its maker.
  void TakeIdentity(ByteView page);
  static void Describe(Description<AntDevice>& type);
};

/// One kind of device, by the published profiles.
struct AntKind {
  uint8_t deviceType;
  uint16_t period;
  std::string_view prefix, service, page;  // the Bluetooth service that measures the same; what its pages are called
  uint8_t identity;                        // the page that says who made it; 0 for one that has no page numbers
  UIDeviceType role, otherRole = role;     // what it's for
};
std::span<const AntKind> GetAntKinds();

/// On the same object as the sticks' manager. It's made of three files: who is there, the pages that go to and fro, and
/// the makers' names.
class D_AntManager : public Component {
 public:
  using Text = std::string;
  using Id = const std::string&;
  using Connected = Action<Text, Text>;
  using Notify = Action<Text, Text, Text, Bytes>;
  using Page = const Bytes&;
  static constexpr std::string_view ManufacturerPage = "AntManufacturer";
  static inline Ref<D_AntManager> Self;

  /// Looks for the stick now; it's found within a second anyway.
  void Init() { m_sticks->Init(0); }
  bool HasStick() const { return m_sticks->IsOpen(0); }

  // ---- Finding
  std::optional<UIDeviceType> antType;  // what's looked for; none is everything
  bool AntTypeFilter(uint8_t Type) const;
  /// Tells each device once a search.
  void StartScan(Action<const AntDevice&> onFound);
  /// False when nobody was looking.
  bool CloseReceivedBackgroundScanData();
  void ReceivedBackgroundScanData(const Bytes& data);
  /// One that was here on another day, by its number and the period of its messages.
  void SetAntData(int s_DeviceNumber, int s_period);
  // Of a device that was found or remembered.
  Text GetDeviceName(Id id) { return Known(id).name; }
  Text GetDeviceManufacturer(Id id) { return Known(id).manufacturer; }
  Text GetDeviceModel(Id id) { return Known(id).model; }
  int GetDeviceType(Id id) { return Known(id).deviceType; }

  // ---- Connecting. Each device has a channel of its own: 1 to 7.
  /// The device is connected when it's first heard. One that was remembered needn't have been found.
  void ConnectBEVByID(Id id, Connected iConnect, Connected iDisConnect);
  /// Only listens. Null when it's connected already, or no channel is free.
  AntChannel* ConnectToDevice(const AntDevice& device);
  /// The one that was identified as the first, the second and so on.
  void ConnectDefaultDEV(int iIndex);
  /// Listens until the search ends, to learn who made it.
  void GetManufacturerID(const AntDevice& iFoundDevice);
  // Whether somebody uses the device: the end of a search closes all other channels.
  void RecordConnectedChannel(Id id) { Confirm(id, true); }
  void RecordDisConnectChannel(Id id) { Confirm(id, false); }
  /// Tells whoever connected it, unless there's an action.
  void CloseSingleDeviceChannel(Text id, Connected action = {});
  void CloseDeviceChannel(int iIndex);
  void CloseALLDeviceChannel();
  void CloseScanChannel();
  /// Its pages go nowhere any more.
  void CloseReceiveDataChannel(int iIndex);

  // ---- Pages
  void SetAntNotify(Id id, Notify action);
  void ReceivedAntData(int iChannel, Page iData);
  void Channel_1_ReceivedAntData(Page iData) { ReceivedAntData(1, iData); }
  void Channel_2_ReceivedAntData(Page iData) { ReceivedAntData(2, iData); }
  void Channel_3_ReceivedAntData(Page iData) { ReceivedAntData(3, iData); }
  void Channel_4_ReceivedAntData(Page iData) { ReceivedAntData(4, iData); }
  void Channel_5_ReceivedAntData(Page iData) { ReceivedAntData(5, iData); }
  void Channel_6_ReceivedAntData(Page iData) { ReceivedAntData(6, iData); }
  void Channel_7_ReceivedAntData(Page iData) { ReceivedAntData(7, iData); }
  void Channel_8_ReceivedAntData(Page iData) { ReceivedAntData(8, iData); }
  void OnChannelResponse(const ANT_Response& response);
  /// To a trainer, right after its next message; a later page of that kind takes its place until then.
  void SendPage(Id id, Bytes page, Action<> onArrived);
  /// Its message has come: now it listens to what waits for it.
  void SendMessageToDeviceLoop(int iChannel, uint8_t page);
  void RequestSetTrainerData(int iIndex);
  /// Whether a device has yet to hear something; questions don't count.
  bool HasWaitingPages() const;
  /// Asks for a page that a device doesn't tell by itself.
  void RequestPage(Id id, uint8_t page);

  // ---- What a page says goes to whoever listens to its device. The channel knows the device's kind.
  void FitnessEquipmentEventHandle(int iChannel, Page iData) { HandlePage(iChannel, iData); }
  void PowerEventHandle(int iChannel, Page iData) { HandlePage(iChannel, iData); }
  void CadenceEventHandle(int iChannel, Page iData) { HandlePage(iChannel, iData); }
  void HeartRateEventHandle(int iChannel, Page iData) { HandlePage(iChannel, iData); }
  // What it measures.
  void Handle_GetSpeed(int iChannel, Page iData) { TakeValues(iChannel, iData); }
  void Handle_GetTrainerData(int iChannel, Page iData) { TakeValues(iChannel, iData); }
  void Handle_GetPower(int iChannel, Page iData) { TakeValues(iChannel, iData); }
  void Handle_GetCadence(int iChannel, Page iData) { TakeValues(iChannel, iData); }
  void Handle_GetHeartRate(int iChannel, Page iData) { TakeValues(iChannel, iData); }
  void Handle_Page05(int iChannel, Page iData) { TakeValues(iChannel, iData); }
  void Handle_Page16(int iChannel, Page iData) { TakeValues(iChannel, iData); }
  void Handle_Page16_Power(int iChannel, Page iData) { TakeValues(iChannel, iData); }
  // And a reading for those who want no pages.
  void Handle_Page4(int iChannel, Page iData) { TellReading(iChannel, iData); }
  void Handle_Page25(int iChannel, Page iData) { TellReading(iChannel, iData); }
  Event<Text, FitnessData> ConnectFitnessData;
  // How its last command went.
  void Handle_GetCommandStatus(int iChannel, Page iData);
  void Handle_Page71(int iChannel, Page iData) { Handle_GetCommandStatus(iChannel, iData); }
  // Who made it. The first two put that before its name.
  void Handle_Page80(int iChannel, Page iData);
  void Handle_Page2(int iChannel, Page iData) { Handle_Page80(iChannel, iData); }
  void Handle_GetManufacturer(int iChannel, Page iData);
  void Handle_Page80New(int iChannel, Page iData) { Handle_GetManufacturer(iChannel, iData); }
  void Handle_Page2New(int iChannel, Page iData) { Handle_GetManufacturer(iChannel, iData); }

  // ---- For whoever reads the pages himself. Channels have a page that's wanted next.
  void RequestFEStatus(int iIndex);
  void RequestSpecificTrainerData(int iIndex);
  void RequestHeartRateDev(int iIndex);
  void RequestHeartRateDevManufacturerID(int iIndex);
  void RequestCommandStatus(int iIndex);  // despite its name: who made it
  void GetPage71();                       // of all trainers: how the last command went
  void GetSlopeResponse() { GetPage71(); }
  void GetPower() { RequestSpecificTrainerData(1); }
  /// That page has come: asks for the one that's wanted, or goes on to the next.
  void ChoiseTargetData(int iChannel, uint8_t iTarget);
  void NextTargetByte(int iChannel);
  void Set51TargetBytes(Id Peripheral_ID);
  // Seconds, for each channel from the first: since its wanted page was asked for, and since it was heard. They go on
  // when they're told how much time has passed.
  std::vector<float> Timer1 = std::vector<float>(AntManager::Channels), Timer2 = Timer1;
  void Update(float iDeltaTime);

  // ---- And steers trainers himself. Those without an id hold for all that are connected.
  void SetTrainerTargetPower(Id Peripheral_ID, int targetpower);
  void SetTrainerSlope(Id Peripheral_ID, float slope, float iCoefficient);
  void SetTrainerResistance(int Resistance);  // percent
  void SetWindSpeed(int iWindSpeed);          // km/h
  CommandStatus Status;                       // a trainer's last answer
  int Slope = 0, WantSlope = 0;               // percent: what it follows, and what it should
  void ReadCommandStatus(int iChannel, const CommandStatus& status);

  /// Makers have numbers; an empty text for others.
  static Text GetManufacturer(int id);
  /// Models have numbers only: the maker's name says more.
  static Text GetModel(int Manufacturer, int /*id*/) { return GetManufacturer(Manufacturer); }

  void OnCreated() override;
  /// Those that have been silent for long are gone.
  void OnFrame() override;
  static void Describe(Description<D_AntManager>& type);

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
    ChannelDataBase said;
    uint8_t wanted = 0;
    bool isUsed = false, isUp = false, isSent = false;
    double heardAt = 0, sentAt = 0;

    bool IsTrainer() const { return kind->role == UIDeviceType::SmartTrainer; }
  };
  Link* Find(Id id);
  Link* At(int channel);
  std::vector<Text> Those(FunctionRef<bool(const Link&)> areMeant) const;
  std::vector<Text> GetTrainers() const {
    return Those([](auto& link) { return link.IsTrainer(); });
  }
  AntDevice Known(Id id);
  void Confirm(Id id, bool isUsed);
  void Want(int channel, uint8_t page);
  void HandlePage(int iChannel, Page iData);
  void TakeValues(int iChannel, Page iData);
  void TellReading(int iChannel, Page iData);
  void OnSerialError(SerialError error);

  Ref<AntManager> m_sticks;
  std::map<Text, AntDevice> AntDeviceResult;
  std::vector<Text> AntDeviceResults;  // those that have told who made them
  std::map<Text, Link> ConnectedAntDevice;
  Ref<AntChannel> BackgroundScanChannel;
  Action<const AntDevice&> ScaneAntDeviceOKed;
  std::set<Text> m_told;
  bool m_hadStick = false;
};

/// In a scene that's about ANT+: the stick is looked for at once.
class C_AntManager : public Component {
 public:
  static inline Ref<C_AntManager> Self;
  void OnCreated() override { Self = this; }
  void OnStarted() override {
    if (D_AntManager::Self) D_AntManager::Self->Init();
  }
  static void Describe(Description<C_AntManager>& type) {
    type.Operation(
        "Instance", +[] { return Self; });
  }
};

/// ANT+ devices as the app knows Bluetooth ones. Their pages come as values of characteristics with the pages' names.
class AntBridge : public QuietBridge {
 public:
  static constexpr std::string_view Service = "AntPlus";

  explicit AntBridge(Object& place);
  ~AntBridge() override;

  void ScanForPeripheralsWithServiceUUIDs(const UuidList& services, Action<Text, Text> action) override;
  void StopScanning() override;
  void ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) override;
  void DisconnectFromPeripheralWithIdentifier(Id id, Action<Text, Text> action) override {
    m_devices->CloseSingleDeviceChannel(id, std::move(action));
  }
  void SubscribeToCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, Action<Text, Text, Text>,
                                                Action<Text, Text, Text, Bytes> action, bool) override;
  void ReadCharacteristicWithIdentifiers(Id id, Id service, Id page, Action<Text, Text, Text, Bytes>) override;
  void WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data, bool withResponse,
                                          Action<Text, Text, Text> action) override;
  void ScaneAntDeviceOK(const AntDevice& device) override;
  void ReadAntDATA() override;
  void Finish(double seconds, FunctionRef<bool()> isDone) override;

 private:
  Ref<D_AntManager> m_devices;
  Action<Text, Text> m_onFound;
  int PreSlop = 0;  // percent
};

}  // namespace vorlix
