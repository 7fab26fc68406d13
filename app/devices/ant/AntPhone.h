// ANT+ on a phone: its own service keeps the radio and reckons the values; the app names devices and gets texts.
#pragma once
#include "app/devices/BleDeviceBase.h"
#include "app/devices/QuietBridge.h"
#include "app/devices/ant/TrainerReplies.h"

namespace vorlix {

/// The phone's service. It answers with messages: the receiver's name, what happened, and a text.
class AntPhoneService {
 public:
  using Text = const std::string&;
  using Receiver = std::function<void(Text object, Text message, Text text)>;
  virtual ~AntPhoneService() = default;
  virtual void SetReceiver(Receiver receiver) = 0;

  virtual void start_multiple_device_search(Text object, bool speedCadence, bool heartRate, bool cadence, bool speed,
                                            bool power, bool fitness) = 0;
  virtual void connect_cadence(Text object, float wheel, bool ownUi, bool skipsSearch, int device, bool isCombined) = 0;
  virtual void connect_speed(Text object, float wheel, bool ownUi, bool skipsSearch, int device) = 0;
  virtual void connect_power(Text object, bool ownUi, bool skipsSearch, int device) = 0;
  virtual void connect_heartrate(Text object, bool ownUi, bool skipsSearch, int device) = 0;
  virtual void connect_fitness(Text object, bool ownUi, bool skipsSearch, int device) = 0;
  virtual void Set_fitness_TargetPower(int watts) = 0;
  virtual void Set_fitness_SimulationMode(int percent) = 0;
  virtual void Set_fitness_Resistance(int resistance) = 0;
  virtual void Set_fitness_UserConfiguration(float bikeWeight, float userWeight) = 0;
  virtual void Request_trainer_capabilities() = 0;
  virtual void Request_CommandStatus() = 0;
  virtual void Request_UserConfig() = 0;
};

/// The service holds one device of each kind. An id is the device's number and its kind: "12345_Fec".
class AntAndroidBridge : public QuietBridge {
 public:
  static constexpr const char* Service = "AndroidAnt";
  explicit AntAndroidBridge(std::shared_ptr<AntPhoneService> service);
  ~AntAndroidBridge() override {
    m_service->SetReceiver([](Text, Text, Text) {});  // it may have more to say
  }

  void ScanForPeripheralsWithServiceUUIDs(const UuidList& roles, Action<Text, Text> action) override;
  void ConnectToPeripheralWithIdentifier(Id id, ConnectionActions actions) override;
  void DisconnectFromPeripheralWithIdentifier(Id id, Action<Text, Text> action) override;
  void SubscribeToCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, Action<Text, Text, Text>,
                                                Action<Text, Text, Text, Bytes> action, bool) override;
  void WriteCharacteristicWithIdentifiers(Id id, Id service, Id characteristic, ByteView data, bool withResponse,
                                          Action<Text, Text, Text> action) override;

  // For the connected trainer; without one they do nothing. An answer that nobody asked for changes nothing.
  void SetTrainerUserConfiguration(float bikeWeight, float userWeight);
  void RequestTrainerCapabilities() { Request(TrainerCapabilities::Page); }
  void RequestCommandStatus() { Request(CommandStatus::Page); }
  void RequestUserConfig() { Request(UserConfiguration::Page); }
  const TrainerCapabilities& GetCapabilities() const { return m_capabilities; }
  const UserConfiguration& GetUserConfiguration() const { return m_userConfiguration; }

 private:
  struct Profile;
  struct Display {  // what holds a device of one kind
    int deviceID = 0;
    bool connected = false;
    ConnectionActions actions;
    std::map<Text, Action<Text, Text, Text, Bytes>> notify;
  };
  static std::span<const Profile> GetProfiles();
  Display* Find(Id id);
  void Ask(size_t profile, int device);
  void Hear(Id object, Id message, Id text);
  void HearReply(uint8_t page, Id text);
  void Free(size_t profile);
  void Request(uint8_t page);
  bool HasTrainer() const { return m_displays[0].connected; }  // its profile is the first

  std::shared_ptr<AntPhoneService> m_service;
  Action<Text, Text> m_onFound;
  std::array<Display, 5> m_displays;
  std::set<size_t> m_released;  // profiles whose release hasn't been answered
  std::set<uint8_t> m_asked;    // pages that carry the answers
  TrainerCapabilities m_capabilities;
  UserConfiguration m_userConfiguration;
};

class PhoneSensor : public BleDeviceBase {
 public:
  static void Describe(Description<PhoneSensor>& type) { type.Base<BleDeviceBase>(); }

 private:
  void OnCharacteristic(Id value) override;
  std::optional<BleDataType> Read(Id value, ByteView text, ChannelDataBase& readings) override;
  void SendFrame(const Bytes& frame) override;
};

}  // namespace vorlix
