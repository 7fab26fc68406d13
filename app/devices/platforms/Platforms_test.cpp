#include <fcntl.h>
#include <gmock/gmock.h>
#include <stdlib.h>
#include <termios.h>
#include <unistd.h>

#include <filesystem>
#include <thread>

#include "app/devices/BleManager.h"
#include "app/devices/DeviceConnections.h"
#include "app/devices/ant/AntPhone.h"
#include "app/devices/bluetooth/BleUUID.h"
#include "app/devices/bluetooth/PluginBleBridge.h"
#include "app/devices/platforms/AppleBle.h"
#include "app/devices/platforms/FitnessService.h"
#include "app/devices/platforms/TabletBike.h"
#include "app/devices/platforms/WindowsBle.h"
#include "app/devices/simulated/SimPlugin.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/MainThread.h"
#include "engine/base/values/Text.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using testing::Contains;
using testing::ElementsAre;
using testing::Field;
using testing::Pointee;
using Role = UIDeviceType;

/// The registry, and devices that come in other ways than by radio.
struct PlatformTest : testing::Test {
  PlatformTest() {
    Settings::Open("");
    Config::Set("devices", "simulated");
    Clock::Drive(DateTime::Of(2024, 3, 1, 8));
  }
  ~PlatformTest() override {
    World::Reset();
    Config::Reset();
  }
  void Start() {
    Object::Make("Devices").Add<BleManager>();
    RunFor(0.1);
  }
  static BleManager& Registry() { return *BleManager::Instance; }
  virtual void Answer() {}
  void ExpectAStrap(std::shared_ptr<IBleBridge> bridge, std::string& said);
  void RunFor(double seconds) {
    for (double end = Clock::RealTime() + seconds; Clock::RealTime() < end - 0.001;) {
      Answer();
      RunPosted();
      World::RunFrame(0.02);
    }
  }
};

/// A trainer at the other end of a cable: 200 W and 90 turns a minute.
struct CableTest : PlatformTest {
  const std::string port = testing::TempDir() + "cable" + std::to_string(getpid());
  int line = -1;
  std::vector<std::string> heard;

  CableTest() {
    PlugIn();
    Config::Set("serial.trainer", port);
    Start();
  }
  ~CableTest() override { PullOut(); }
  void PlugIn() {
    line = posix_openpt(O_RDWR | O_NOCTTY | O_NONBLOCK);
    grantpt(line), unlockpt(line);
    termios settings{};
    tcgetattr(line, &settings), cfmakeraw(&settings), tcsetattr(line, TCSANOW, &settings);
    std::filesystem::create_symlink(ptsname(line), port);
  }
  void PullOut() {
    std::filesystem::remove(port);
    close(std::exchange(line, -1));
  }
  void Pair() {
    Registry().Connections->Scan(Role::SmartTrainer);
    RunFor(1);
    auto found = Registry().Connections->GetFound(Role::SmartTrainer);
    auto device = std::ranges::find(found, "COM3", &BleBase::Peripheral_ID);
    ASSERT_NE(device, found.end());
    Registry().PressUIToConnectAction("COM3", Role::SmartTrainer, (*device)->Source);
    RunFor(4);
  }
  void Answer() override {
    uint8_t bytes[64];
    const ssize_t count = read(line, bytes, sizeof bytes);
    if (count <= 0) return;
    const std::string frame = ToHex(ByteView(bytes, size_t(count)));
    heard.push_back(frame);
    if (frame != "4330ab") return;
    Bytes answer = FromHex("43 30 08 44 00 10 0e b4 00 c8 00");
    answer.push_back(FtinessServiceApi::CRC16(answer));
    EXPECT_EQ(write(line, answer.data(), answer.size()), ssize_t(answer.size()));
  }
};

TEST_F(CableTest, ATrainerAtACableIsLikeAnyOther) {
  Registry().BleAction->isOff = true;  // it needs no radio
  EXPECT_TRUE(Registry().BleAction->CanReachDevices());
  Pair();
  EXPECT_EQ(Registry().GetBleData().Watt, 200);
  EXPECT_EQ(Registry().GetBleData().RPM, 90);
  Registry().SetTargetPower(200);
  RunFor(10);
  EXPECT_EQ(std::ranges::count(heard, "4432c80076"), 1) << "told once";
  Registry().SetIndoorBikeSimulationParameterset(2.5, 40);
  RunFor(3);
  EXPECT_THAT(heard, Contains("4431fa00a7"));
  heard.clear();
  Registry().PressUIToDisConnect("COM3");
  RunFor(4);
  const Bytes release = FtinessServiceApi::GetWriteData(FtinessServiceApi::DataType::Slope, Bytes{0, 0});
  ASSERT_FALSE(heard.empty());
  EXPECT_THAT(heard.back(), testing::EndsWith(ToHex(release))) << "it doesn't keep its load";
  heard.clear();
  RunFor(2);
  EXPECT_THAT(heard, ElementsAre()) << "the line is free";
}

TEST_F(CableTest, APulledCableIsNoticedAndItsTrainerComesBack) {
  int losses = 0;
  Registry().BleAction->DisConnectAction.Add([&](std::string, std::string) { ++losses; });
  Pair();
  PullOut();
  RunFor(3);
  EXPECT_EQ(losses, 1);
  EXPECT_THAT(Registry().deviceId, ElementsAre());
  PlugIn();
  RunFor(15);
  EXPECT_THAT(Registry().deviceId, ElementsAre("COM3"));
  EXPECT_EQ(Registry().GetBleData().Watt, 200);
  Registry().SetTargetPower(200);
  RunFor(2);
  Registry().BleAction->OnAppQuitting();
  Answer();
  EXPECT_THAT(heard.back(), testing::EndsWith("44310000ad")) << "the app's end releases it too";
}

TEST_F(PlatformTest, ATabletBikeTellsAndTakesTargets) {
  EXPECT_EQ(ToHex(PelotonBleApi::MakeFrame(true, 70000, -1)), "01ffff0000");
  Config::Set("tablet.bike", "simulated");
  Start();
  auto& rider = Registry().BleAction->GetSimulation()->rider;
  rider.power = 250, rider.cadence = 90;
  ASSERT_TRUE(Registry().isUsedPeloton);
  for (int entry = 0; entry < 2; ++entry) {
    Registry().StartPeloton();
    RunFor(2);
    EXPECT_EQ(Registry().GetBleData().Watt, 250);
    EXPECT_EQ(Registry().GetBleData().RPM, 90);
  }
  const std::string bike = Registry().GetChosen(Role::SmartTrainer);
  EXPECT_EQ(Registry().BleInfoData.GetData(bike)->Peripheral_name, "Peloton") << "it has a name in its row";
  using Kind = TrainerTarget::Kind;
  Registry().SetTargetPower(180);
  RunFor(2);
  EXPECT_EQ(rider.GetLoad(), (TrainerTarget{Kind::Power, 180}));
  Registry().SetIndoorBikeSimulationParameterset(2.5, 40);
  RunFor(2);
  EXPECT_EQ(rider.GetLoad(), (TrainerTarget{Kind::Grade, 2.5}));
  EXPECT_TRUE(Registry().isUsedResistanceLevel);
  EXPECT_EQ(Registry().ResistanceLevel, 38);
  Registry().PressUIToDisConnect(bike);
  RunFor(3);
  EXPECT_EQ(Registry().GetChosen(Role::SmartTrainer), "");
  Registry().Connections->Scan(Role::SmartTrainer);
  RunFor(1);
  EXPECT_THAT(Registry().Connections->GetFound(Role::SmartTrainer),
              Contains(Pointee(Field(&BleBase::Peripheral_ID, bike))));
  Registry().PressUIToConnectAction(bike, Role::SmartTrainer, DeviceSource::Tablet);
  RunFor(2);
  EXPECT_EQ(Registry().GetChosen(Role::SmartTrainer), bike);
  Registry().BleAction->TabletBridge = nullptr;
  RunFor(1);  // nobody is there any more
}

TEST_F(PlatformTest, ASensorThatOnlyAnswersNeedsNoHardware) {
  Config::Set("devices", "dummy");
  Start();
  std::string found;
  Registry().BleAction->ScanAction.Add([&](std::string id, std::string, DeviceSource) { found = id; });
  Registry().Connections->Scan(Role::Power);
  Registry().PressUIToConnectAction(found, Role::Power, DeviceSource::Ble);
  RunFor(1);
  EXPECT_THAT(Registry().deviceId, ElementsAre(found));
  EXPECT_EQ(Registry().BleAction->CharacteristicList.size(), 3u);
}

// ---- A phone

struct SimPhone : AntPhoneService {
  Receiver tell;
  std::string said;
  void SetReceiver(Receiver receiver) override { tell = std::move(receiver); }
  void Say(std::string what) { said += what + " "; }
  void start_multiple_device_search(Text, bool, bool pulse, bool, bool, bool, bool trainer) override {
    if (trainer) tell("AndroidMultipleDeviceSearch", "ANTPLUG_foundFec", "12345");
    if (pulse) tell("AndroidMultipleDeviceSearch", "ANTPLUG_foundHr", "77");
  }
  void Connect(Text object, int device) {
    Say(object.substr(0, 5) + std::to_string(device));
    if (std::exchange(owesAnswer, device < 0)) tell(object, "ANTPLUG_ConnectEvent", "BAD_PARAMS");
    if (device > 0) tell(object, "ANTPLUG_ConnectEvent", isThere ? "SUCCESS" : "OTHER_FAILUR");
  }
  void connect_cadence(Text object, float, bool, bool, int device, bool) override { Connect(object, device); }
  void connect_speed(Text object, float, bool, bool, int device) override { Connect(object, device); }
  void connect_power(Text object, bool, bool, int device) override { Connect(object, device); }
  void connect_heartrate(Text object, bool, bool, int device) override { Connect(object, device); }
  void connect_fitness(Text object, bool, bool, int device) override { Connect(object, device); }
  void Set_fitness_TargetPower(int watts) override { Say("power" + std::to_string(watts)); }
  void Set_fitness_SimulationMode(int percent) override { Say("grade" + std::to_string(percent)); }
  void Set_fitness_Resistance(int percent) override { Say("brake" + std::to_string(percent)); }
  void Set_fitness_UserConfiguration(float bike, float user) override { bikeWeight = bike, userWeight = user; }
  void Request_trainer_capabilities() override { TellCapabilities(200); }
  void TellCapabilities(int resistance) {
    tell("FitnessEquipmentDisplay", "ANTPLUG_Receive_trainer_capabilities",
         fmt::format(R"({{"maximumResistance":{},"simulationModeSupport":true}})", resistance));
  }
  void Request_CommandStatus() override {}
  void Request_UserConfig() override {
    tell("FitnessEquipmentDisplay", "ANTPLUG_Receive_userConfiguration",
         fmt::format(R"({{"bicycleWeight":{},"userWeight":{}}})", bikeWeight, userWeight));
  }
  float bikeWeight = 0, userWeight = 0;
  bool isThere = true;
  bool owesAnswer = false;  // to a release
};

TEST_F(PlatformTest, APhonesAntDevicesAreConnectedReadSteeredAndFreed) {
  Start();
  auto phone = std::make_shared<SimPhone>();
  Registry().BleAction->AntAndroidBridge = std::make_shared<AntAndroidBridge>(phone);
  Registry().BleAction->isAntDevice = true;
  const std::string trainer = "12345_Fec";
  auto pair = [&](const std::string& id, Role role) {
    Registry().Connections->Scan(role);
    RunFor(1);
    Registry().PressUIToConnectAction(id, role, DeviceSource::AntPhone);
    for (int i = 0; i < 4; ++i) {
      phone->tell("FitnessEquipmentDisplay", "ANTPLUG_Receive_trainer_instantaneousPower", "210");
      phone->tell("FitnessEquipmentDisplay", "ANTPLUG_Receive_trainer_instantaneousCadence", "nonsense");
      phone->tell("HeartRateDisplay", "ANTPLUG_Receive_computedHeartRate", "141");
      RunFor(0.5);
    }
  };
  pair(trainer, Role::SmartTrainer);
  pair("77_Hr", Role::HeartRate);
  EXPECT_EQ(Registry().GetBleData().Watt, 210);
  EXPECT_EQ(Registry().GetBleData().BPM, 141);
  const auto& held = *World::FindFirst<FitnessEquipmentDisplay>();
  EXPECT_TRUE(held.trainerCapabilities.simulationModeSupport);
  phone->TellCapabilities(9);
  EXPECT_EQ(held.trainerCapabilities.maximumResistance, 200) << "nobody asked again";
  EXPECT_EQ(held.userConfiguration.userWeight, 75) << "the trainer knows whom it carries";
  EXPECT_TRUE(Registry().BleInfoData.GetData(trainer)->Ant_source()) << "so the recording says too";
  phone->said.clear();
  Registry().SetTargetPower(180);
  RunFor(1.5);
  EXPECT_THAT(phone->said, testing::HasSubstr("power180 "));
  Registry().Connections->GetDevice(trainer)->SetTargetResistanceLevel(8);
  RunFor(1.5);
  EXPECT_THAT(phone->said, testing::HasSubstr("brake40 "));
  phone->tell("FitnessEquipmentDisplay", "ANTPLUG_StateChange", "CLOSED");
  phone->said.clear();
  RunFor(5);
  EXPECT_THAT(phone->said, testing::StartsWith("Fitne12345 ")) << "a return really reconnects";
  Registry().PressUIToDisConnect(trainer);
  RunFor(3);
  EXPECT_THAT(phone->said, testing::EndsWith("Fitne-1 ")) << "and nothing is sent after its release";
  pair(trainer, Role::SmartTrainer);
  EXPECT_EQ(Registry().GetBleData().Watt, 210) << "the release is answered late";
}

// ---- Libraries of other systems

/// One strap, as Apple's library tells of it.
struct OneStrap {
  static inline AppleBle::MessageCallback callback;
  static inline std::string said;
  static void Tell(const char* handler, std::initializer_list<std::string_view> tokens) {
    callback("BleBridge", handler, BleMessage::Of(tokens).c_str());
  }
};
const std::string Strap = "AA:BB:CC:DD:EE:FF", Pulse = FullUUID("180d"), Beats = FullUUID("2a37");

/// Found, paired, heard, written to and let go, like one of this computer's own.
void PlatformTest::ExpectAStrap(std::shared_ptr<IBleBridge> bridge, std::string& said) {
  Start();
  Registry().BleAction->bleBridge = bridge;
  bridge->Startup(true, {}), bridge->BleStartup(true, {});
  Registry().Connections->Scan(Role::HeartRate);
  RunFor(1);
  EXPECT_FALSE(Registry().Connections->GetFound(Role::HeartRate).empty());
  Registry().PressUIToConnectAction(Strap, Role::HeartRate, DeviceSource::Ble);
  for (int i = 0; i < 80 && Registry().GetBleData().BPM != 72; ++i) RunFor(0.1);
  EXPECT_EQ(Registry().GetBleData().BPM, 72);
  said.clear();
  Registry().BleAction->Write("2a39", "180d", Strap, true, Bytes{5, 180});
  EXPECT_EQ(said, "05b4");
  Registry().PressUIToDisConnect(Strap);
  RunFor(4);
  EXPECT_THAT(Registry().deviceId, ElementsAre());
}

TEST_F(PlatformTest, AStrapOfApplesLibraryIsLikeAnyOther) {
  using S = OneStrap;
  static AppleBle library{};
  library.RegisterMessageCallback = [](AppleBle::MessageCallback callback) { S::callback = callback; };
  library.iOSBleBridgeStartup = [](const char*, int32_t) { S::callback("BleBridge", "OnStartup", ""); };
  library.iOSBleBridgeScanForPeripheralsWithServiceUUIDs = [](const char* list) {
    EXPECT_EQ(list, nullptr);
    S::Tell("OnAdvertisementDataServiceUUID", {Strap, "180D"});
    S::Tell("OnDiscoveredPeripheral", {Strap, "Strap"});
  };
  library.iOSBleBridgeStopScanning = [] {};
  library.iOSBleBridgeConnectToPeripheralWithIdentifier = [](const char* id) {
    S::Tell("OnConnectedPeripheral", {id, "Strap"});
    S::Tell("OnDiscoveredCharacteristic", {id, "180D", "2A37"});
  };
  library.iOSBleBridgeSubscribeToCharacteristicWithIdentifiers = [](const char* id, const char*, const char*) {
    S::Tell("OnBluetoothData", {id, "180D", "2A37", ToBase64(Bytes{0, 72})});
  };
  library.iOSBleBridgeUnSubscribeFromCharacteristicWithIdentifiers = [](const char*, const char*, const char*) {};
  library.iOSBleBridgeWriteCharacteristicWithIdentifiers = [](const char*, const char*, const char*,
                                                              const uint8_t* data, int32_t length, int32_t) {
    S::said = ToHex({data, size_t(length)});
  };
  library.iOSBleBridgeDisconnectPeripheralWithIdentifier = [](const char* id) {
    S::Tell("OnDisconnectedPeripheral", {id, "Strap"});
  };
  ExpectAStrap(std::make_shared<OsxBleBridge>(library), S::said);
}

TEST_F(PlatformTest, ApplesLibraryGetsIdentifiersAsTheyAre) {
  static std::vector<std::string> called;
  called.clear();
  AppleBle library{};
  library.RegisterMessageCallback = [](AppleBle::MessageCallback callback) { OneStrap::callback = callback; };
  library.iOSBleBridgeStartup = [](const char*, int32_t) {};
  library.iOSBleBridgeScanForPeripheralsWithServiceUUIDs = [](const char* list) { called.push_back(list ? list : ""); };
  library.iOSBleBridgeSubscribeToCharacteristicWithIdentifiers = [](const char* id, const char* service,
                                                                    const char* characteristic) {
    called.push_back(fmt::format("{} {} {}", id, service, characteristic));
    OneStrap::Tell("OnBluetoothData", {id, service, characteristic, ToBase64(Bytes{72})});
  };
  OsxBleBridge bridge(library);
  bridge.Startup(true, {});
  bridge.ScanForPeripheralsWithServiceUUIDs({}, {});
  bridge.ScanForPeripheralsWithServiceUUIDs(std::vector<std::string>{"180A", "1826"}, {});
  std::string heard;
  for (bool isIndication : {false, true})
    bridge.SubscribeToCharacteristicWithIdentifiers(
        "Aa-1", "180D", "2a37", {}, [&](auto id, auto service, auto own, Bytes) { heard = id + service + own; },
        isIndication);
  EXPECT_THAT(called, ElementsAre("", "180A|1826", "Aa-1 180D 2a37", "Aa-1 180D 2a37"));
  RunFor(0.1);
  EXPECT_EQ(heard, "Aa-1180D2a37");
  bridge.Cleanup();
}

template <size_t N>
void Fill(char16_t (&field)[N], std::string_view text) {
  const auto wide = ToUtf16(text);
  std::ranges::copy(wide, field);
  field[wide.size()] = 0;
}

/// Two straps, of which only the first is ever heard, and one that was there a moment ago.
struct WindowsStraps {
  static inline const std::string Silent = "00:AA:BB:CC:DD:EE", Gone = "00:00:00:00:00:01";
  static inline size_t found = 0, parts = 0;
  static inline bool isReachable = false, isHeard = false;
  static inline double listedAt = 0;
  static inline std::string said;

  static BleWinrt Library() {
    using Status = BleWinrt::ScanStatus;
    using Text = BleWinrt::Text;
    found = parts = 0, isReachable = isHeard = false, said.clear();
    BleWinrt library{};
    library.StartAdvertisementScan = library.StopAdvertisementScan = library.Quit = [] {};
    library.PollDevice = [](BleWinrt::DeviceUpdate* device, int32_t) {
      constexpr const char* Numbers[] = {"187723572702975", "733295205870", "1"};
      if (found == std::size(Numbers)) return Status::FINISHED;
      Fill(device->id, Numbers[found++]), Fill(device->name, "Strap"), Fill(device->uuid, "{" + Pulse + "}");
      return Status::AVAILABLE;
    };
    library.Connect = library.DisConnect = [](Text) {};
    library.ScanServices = [](Text device) { isReachable = FromUtf16(device) != Gone, parts = 0; };
    library.PollService = [](BleWinrt::Service* service, int32_t) {
      if (!isReachable || parts++ > 0) return Status::FINISHED;
      Fill(service->uuid, Pulse);
      return Status::AVAILABLE;
    };
    library.GetError = [](BleWinrt::ErrorMessage*) {};
    library.ScanCharacteristics = [](Text, Text) { listedAt = Clock::RealTime() + 6; };
    library.PollCharacteristic = [](BleWinrt::Characteristic* one, int32_t) {
      if (Clock::RealTime() < listedAt) return Status::PROCESSING;
      if (listedAt == 0) return Status::FINISHED;
      listedAt = 0;
      Fill(one->uuid, Beats);
      return Status::AVAILABLE;
    };
    library.SubscribeCharacteristic = [](Text, Text, Text, int32_t, int32_t) { return 1; };
    library.PollData = [](BleWinrt::BLEData* data, int32_t) {
      if (!(isHeard = !isHeard)) return 0;
      data->buf[0] = 0, data->buf[1] = 72, data->size = 2;
      Fill(data->deviceId, Strap), Fill(data->serviceUuid, Pulse), Fill(data->characteristicUuid, Beats);
      return 1;
    };
    library.PollReadData = [](BleWinrt::BLEData*, int32_t) { return 0; };
    library.SendData = [](BleWinrt::BLEData* data, int32_t, int32_t) {
      said = ToHex({data->buf, size_t(data->size)});
      return 1;
    };
    return library;
  }
};

TEST_F(PlatformTest, AStrapOfWindowsLibraryIsLikeAnyOther) {
  static BleWinrt library;
  library = WindowsStraps::Library();
  ExpectAStrap(std::make_shared<PcBleBridge>(library), WindowsStraps::said);
}

TEST_F(PlatformTest, WindowsLibraryIsPolled) {
  using S = WindowsStraps;
  using Text = std::string;
  EXPECT_EQ(PcBluetoothLeDevice::ToAddress("?"), "00:00:00:00:00:00");
  const BleWinrt library = S::Library();
  PcBleBridge bridge(library);
  Text state;
  std::vector<Text> found, connected, offering, gone;
  Bytes value;
  bridge.BleStartup(true, {{}, {}, [&](Text now) { state = now; }, {}});
  bridge.ScanForPeripheralsWithServiceUUIDs({}, [&](Text id, Text) { found.push_back(id); });
  RunFor(0.1);
  EXPECT_EQ(state, "Powered On");
  EXPECT_THAT(found, ElementsAre(Strap, S::Silent, S::Gone));

  IBleBridge::ConnectionActions actions;
  actions.connectAction = [&](Text id, Text) {
    connected.push_back(id);
    if (id == Strap) bridge.ConnectToPeripheralWithIdentifier(S::Silent, actions);  // its turn has come
  };
  actions.characteristicAction = [&](Text id, Text service, Text characteristic) {
    offering.push_back(id);
    bridge.SubscribeToCharacteristicWithIdentifiers(
        id, service, characteristic, {}, [&](Text, Text, Text, Bytes now) { value = now; }, false);
  };
  actions.disconnectAction = [&](Text id, Text) { gone.push_back(id); };
  bridge.ConnectToPeripheralWithIdentifier(Strap, actions);
  RunFor(1);
  bridge.ConnectToPeripheralWithIdentifier(S::Gone, actions);
  EXPECT_THAT(connected, ElementsAre(Strap, S::Silent)) << "though it takes them long to list what they have";
  RunFor(14);
  EXPECT_THAT(offering, ElementsAre(Strap, S::Silent));
  EXPECT_EQ(value, (Bytes{0, 72}));
  bridge.WriteCharacteristicWithIdentifiers(Strap, Pulse, Beats, Bytes{5, 180}, true, {});
  EXPECT_EQ(S::said, "05b4");
  EXPECT_THAT(gone, ElementsAre());
  RunFor(31);
  EXPECT_THAT(gone, ElementsAre(S::Silent)) << "the other one is still heard";
  bridge.Cleanup();
  RunFor(0.1);
}

}  // namespace
}  // namespace vorlix
