#include <gmock/gmock.h>

#include "app/devices/DeviceConnections.h"
#include "app/devices/UI_BleToast.h"
#include "app/devices/bluetooth/PluginBleBridge.h"
#include "app/devices/simulated/SimPlugin.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Files.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"
#include "engine/script/Interpreter.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Role = UIDeviceType;
using Strings = std::vector<std::string>;

const std::string Trainer = "AA:BB:CC:00:00:01", PowerMeter = "AA:BB:CC:00:00:02", Strap = "AA:BB:CC:00:00:03",
                  SpeedSensor = "AA:BB:CC:00:00:04", FootPod = "AA:BB:CC:00:00:05", Treadmill = "AA:BB:CC:00:00:06";

/// The registry with simulated devices around it, and a rider who taps.
struct DevicesTest : testing::Test {
  DevicesTest() {
    Settings::Open("");
    Config::Set("devices", "simulated");
    Start();
  }
  ~DevicesTest() override {
    World::Reset();
    Config::Reset();
  }

  /// As the app does; what was remembered stays.
  void Start() {
    World::Reset();
    Clock::Drive(DateTime::Of(2024, 3, 1, 8));
    Object::Make("Devices").Add<BleManager>();
    plugIn();
    sim = Registry().BleAction->GetSimulation();
    sim->rider.power = 200;
    sim->rider.cadence = 90;
    sim->rider.heartRate = 72;
    RunFor(0.1);
  }
  static BleManager& Registry() { return *BleManager::Instance; }
  static BleTypeRecord& Roles() { return *Registry().VorlixBleTypeRecord; }
  void RunFor(double seconds) {
    for (double end = Clock::RealTime() + seconds; Clock::RealTime() < end - 0.001;) World::RunFrame(0.02);
  }
  /// Finds the device on the page of a role and taps it.
  void Pair(const std::string& id, Role role) {
    Registry().Connections->Scan(role);
    RunFor(0.5);
    auto found = Registry().Connections->GetFound(role);
    auto device = std::ranges::find(found, id, &BleBase::Peripheral_ID);
    ASSERT_NE(device, found.end()) << id;
    Registry().PressUIToConnectAction(id, role, (*device)->Source);
  }
  Strings TakeCommands() {
    Strings commands;
    auto& all = sim->Find<SimTrainer>(Trainer)->Commands();
    for (; commandsSeen < all.size(); ++commandsSeen) commands.push_back(ToHex(all[commandsSeen]));
    return commands;
  }

  SimPlugin* sim = nullptr;
  std::function<void()> plugIn = [] {};  // what this computer has besides Bluetooth
  size_t commandsSeen = 0;
};

TEST_F(DevicesTest, PairedWithOneTapEachAndReadAtOnce) {
  Strings told;
  Registry().SmartTrainerInfo = [&](std::string maker, bool isThere) { told.push_back((isThere ? "+" : "-") + maker); };
  Pair(Trainer, Role::SmartTrainer);
  RunFor(2);
  auto data = Registry().GetBleData();
  EXPECT_EQ(data.Watt, 200);
  EXPECT_EQ(data.RPM, 90);
  EXPECT_GT(data.Speed, 25);
  EXPECT_EQ(Registry().GetSpeedMode(), SpeedMode::Power);

  // Two within a second, the second one while the first is still on its way.
  Pair(Strap, Role::HeartRate);
  Registry().PressUIToConnectAction(FootPod, Role::RunningSpeed, DeviceSource::Ble);
  RunFor(3);
  EXPECT_EQ(Registry().GetBleData().BPM, 72);
  EXPECT_FLOAT_EQ(Registry().GetRunningBleData().RunningSpeed, 10.8f);
  EXPECT_EQ(Registry().GetRunningBleData().SPM, 160);
  EXPECT_EQ(Registry().GetRunningSpeedMode(), RunningSpeedMode::RunningSpeed);

  auto known = Registry().BleInfoData.GetData(Trainer);
  EXPECT_EQ(known->Manufacturer_name, "Vorlix");
  EXPECT_EQ(known->Firmware_revision, "1.0.0");
  EXPECT_TRUE(Registry().GetConnectedManufacturer("VORLIX"));
  RunFor(10);
  EXPECT_THAT(Registry().deviceId, ElementsAre(Trainer, Strap, FootPod)) << "no watchdog took one for lost";
  Registry().PressUIToDisConnect(Trainer);
  RunFor(2);
  EXPECT_THAT(told, ElementsAre("+Vorlix", "-Vorlix"));
}

TEST_F(DevicesTest, TheTrainerHearsEachCommandOnceAndNotTooOften) {
  Registry().SetTargetPower(180);  // before there is a trainer
  Pair(Trainer, Role::SmartTrainer);
  RunFor(2);
  EXPECT_THAT(TakeCommands(), ElementsAre("00", "05b400"));

  for (int i = 0; i < 150; ++i) {  // three seconds of a ride that says it with every frame
    Registry().SetIndoorBikeSimulationParameterset(5, 120);
    RunFor(0.02);
  }
  Registry().SetTargetPower(250);
  RunFor(3);
  EXPECT_THAT(TakeCommands(), ElementsAre("110000f4017833", "05fa00"));
  EXPECT_NEAR(sim->rider.Watts(), 250, 5);
  EXPECT_EQ(Registry().Connections->GetDevice(Trainer)->nowGrade, 5);
  EXPECT_LT(Registry().SlopePreset, 0.2f) << "so early the next grade must be said: it follows at once";

  for (int watts = 200; watts < 230; ++watts) {
    Registry().SetTargetPower(watts);
    RunFor(0.1);
  }
  EXPECT_THAT(TakeCommands(), testing::SizeIs(testing::AllOf(testing::Ge(3), testing::Le(4))))
      << "thirty targets in three seconds";

  Registry().isOpenDetailUI = true;
  Registry().StopSport();
  RunFor(2);
  EXPECT_THAT(TakeCommands(), IsEmpty());
  Registry().isOpenDetailUI = false;
  RunFor(1);
  EXPECT_THAT(TakeCommands(), ElementsAre("11000000002833"));
}

/// Speaks a maker's own language, and after an update the common one too.
struct OldTrainer : SimPeripheral {
  Strings told;
  explicit OldTrainer(bool isUpdated) : SimPeripheral("C4:DE:E2:00:00:01", "Old trainer", {BleUUID::TacxServiceUUID}) {
    characteristics = {{BleUUID::TacxServiceUUID, BleUUID::TacxNotify},
                       {BleUUID::TacxServiceUUID, BleUUID::TacxControlPoint}};
    if (isUpdated)
      characteristics.push_back({BleUUID::Service_FitnessMachine, BleUUID::Characteristic_FitnessMachineControlPoint});
  }
  std::vector<Report> Measure(const SimRider&) override { return {}; }
  std::vector<Report> OnWrite(std::string_view, ByteView command, SimRider&) override {
    told.push_back(ToHex(command));
    return {};
  }
};

/// Refuses what it's told to refuse, and may lose a command on its way.
struct MoodyTrainer : SimTrainer {
  std::vector<uint8_t> answers;  // to the next commands
  MoodyTrainer() { id = "AA:BB:CC:00:00:11", name = "Moody trainer"; }
  std::vector<Report> OnWrite(std::string_view characteristic, ByteView command, SimRider& rider) override {
    auto reports = SimTrainer::OnWrite(characteristic, command, rider);
    if (answers.empty()) return reports;
    reports = {{characteristic, {0x80, command[0], answers.front()}}};
    answers.erase(answers.begin());
    return reports;
  }
};

TEST_F(DevicesTest, ARefusedCommandIsRepeated) {
  auto made = std::make_unique<MoodyTrainer>();
  auto& trainer = *made;
  sim->Add(std::move(made));
  Pair(trainer.id, Role::SmartTrainer);
  RunFor(2);
  auto told = [&, seen = size_t(0)]() mutable {
    Strings commands;
    for (; seen < trainer.Commands().size(); ++seen) commands.push_back(ToHex(trainer.Commands()[seen]));
    return commands;
  };
  told();
  const struct {
    std::vector<uint8_t> answers;
    Strings told;
  } cases[] = {{{4}, {"05c800", "05c800"}},        // it went wrong
               {{5}, {"05c900", "00", "05c900"}},  // somebody else has its ear
               {{5, 5, 5}, {"05ca00", "00", "05ca00", "00", "05ca00"}},
               {{5, 2}, {"05cb00", "00", "05cb00"}},  // it doesn't know the request for control
               {{2}, {"05cc00"}}};                    // it never could
  int watts = 200;
  for (auto& one : cases) {
    trainer.answers = one.answers;
    Registry().SetTargetPower(watts++);
    RunFor(5);
    EXPECT_EQ(told(), one.told);
  }
}

TEST_F(DevicesTest, WhoKnowsNoGradesGetsALevel) {
  struct SimpleTrainer : MoodyTrainer {
    std::vector<Report> OnWrite(std::string_view characteristic, ByteView command, SimRider& rider) override {
      if (command[0] == 0x11) answers = {2};
      return MoodyTrainer::OnWrite(characteristic, command, rider);
    }
  };
  auto made = std::make_unique<SimpleTrainer>();
  auto& trainer = *made;
  sim->Add(std::move(made));
  Pair(trainer.id, Role::SmartTrainer);
  RunFor(4);
  EXPECT_EQ(ToHex(trainer.Commands().back()), "0450") << "8 of 25 levels at the start's 1 %";
  Registry().SetIndoorBikeSimulationParameterset(10, 40);
  RunFor(3);
  EXPECT_EQ(ToHex(trainer.Commands().back()), "04be") << "19 at 10 %";
  Registry().Connections->GetDevice(trainer.id)->ValueChanged(trainer.id, "2ad6", FromHex("0000 e803 0a00"));
  Registry().SetIndoorBikeSimulationParameterset(5, 40);
  RunFor(3);
  EXPECT_EQ(ToHex(trainer.Commands().back()), "0482") << "13: of 100 levels it can be told 25";
}

TEST_F(DevicesTest, ATreadmillInclinesAsFarAsItCan) {
  Pair(Treadmill, Role::SmartTreadmill);
  RunFor(3);
  const auto& belt = *sim->Find<SimTreadmill>(Treadmill);
  for (auto [road, incline] : {std::pair(4.2f, 4.f), {30, 12}, {-6, 0}, {3, 3}}) {
    Registry().SetTargetInclination(road);
    RunFor(2);
    EXPECT_FLOAT_EQ(belt.GetIncline(), incline) << road;
  }
  sim->DropOut(Treadmill, 5);
  RunFor(1);
  Registry().StopSport();
  EXPECT_EQ(belt.GetIncline(), 3);
  RunFor(10);
  EXPECT_EQ(belt.GetIncline(), 0) << "nobody steps off a hill, though the belt was out of reach when the run ended";
}

TEST_F(DevicesTest, TheRunnerGoesOnWhileHisBeltIsAwayAndWhenItComesBack) {
  Pair(Treadmill, Role::SmartTreadmill);
  RunFor(3);
  Pair(FootPod, Role::RunningCadence);
  RunFor(3);
  sim->DropOut(Treadmill, 2);
  float slowest = 100;
  for (int i = 0; i < 400; ++i, RunFor(0.02)) slowest = std::min(slowest, Registry().GetRunningBleData().RunningSpeed);
  EXPECT_EQ(Registry().GetChosen(Role::RunningSpeed), Treadmill);
  EXPECT_GT(slowest, 5);
}

TEST_F(DevicesTest, ValuesEndWithTheirDevice) {
  struct Silent : SimHeartRateStrap {
    bool isSilent = false;
    Silent() { id = "AA:BB:CC:00:00:12"; }
    std::vector<Report> Measure(const SimRider& rider) override {
      return isSilent ? std::vector<Report>() : SimHeartRateStrap::Measure(rider);
    }
  };
  auto made = std::make_unique<Silent>();
  auto& strap = *made;
  sim->Add(std::move(made));
  Pair(strap.id, Role::HeartRate);
  RunFor(3);
  EXPECT_EQ(Registry().GetBleData().BPM, 72);
  strap.isSilent = true;
  RunFor(5);
  EXPECT_EQ(Registry().GetBleData().BPM, 0) << "a slipped strap has no pulse to tell";
  strap.isSilent = false;
  RunFor(2);
  EXPECT_EQ(Registry().GetBleData().BPM, 72);
}

TEST_F(DevicesTest, ATreadmillMovesTheRunnerWhereverItWasFound) {
  for (Role page : {Role::SmartTreadmill, Role::SmartTrainer}) {
    Settings::Open("");
    Start();
    auto expect = [&](const char* when) {
      EXPECT_EQ(Roles().RunningControlDeviceId, Treadmill) << when << ": its own row shows it";
      EXPECT_FLOAT_EQ(Registry().GetRunningBleData().RunningSpeed, 10.8f) << when;
      EXPECT_EQ(Registry().GetRunningSpeedMode(), RunningSpeedMode::RunningSpeed) << when;
      EXPECT_EQ(Registry().GetSpeedMode(), SpeedMode::NoDevice) << when;
    };
    if (page == Role::SmartTrainer) sim->Find<SimPeripheral>(Treadmill)->machine.clear();  // not all say what they are
    Pair(Treadmill, page);
    RunFor(3);
    EXPECT_TRUE(Registry().Connections->HasTold(Treadmill));
    expect("paired");
    sim->DropOut(Treadmill, 2);
    RunFor(1);
    EXPECT_EQ(Registry().GetRunningSpeedMode(), RunningSpeedMode::NoDevice);
    RunFor(8);
    expect("back after a drop-out");
    Start();
    RunFor(5);
    expect("after a restart");
  }
}

TEST_F(DevicesTest, TrainersWithALanguageOfTheirOwn) {
  for (bool isUpdated : {false, true}) {
    Start();
    auto made = std::make_unique<OldTrainer>(isUpdated);
    auto& trainer = *made;
    sim->Add(std::move(made));
    Pair(trainer.id, Role::SmartTrainer);
    Registry().SetTargetPower(250);
    RunFor(3.5);
    const char* frame = "a4094e0531ffffffffffe803c3";
    if (isUpdated)
      EXPECT_THAT(trainer.told, ElementsAre("00", "05fa00"));
    else
      EXPECT_THAT(trainer.told, ElementsAre(frame, frame, frame)) << "nothing confirms it, so it's said again";
    Registry().PressUIToDisConnect(trainer.id);
    RunFor(2);
  }
}

/// Says its pulse in words, and not over Bluetooth.
struct TalkingStrap : SimPeripheral {
  TalkingStrap() : SimPeripheral("120_8070", "Talking strap", {BleUUID::Service_HeartRate}) {
    characteristics = {{"speech", "pulse"}};
  }
  std::vector<Report> Measure(const SimRider& rider) override {
    auto words = fmt::format("{:.0f} beats a minute", rider.Bpm());
    return {{"pulse", Bytes(words.begin(), words.end())}};
  }
};
struct TalkingDevice : BleDeviceBase {
  void ToUseCharacteristic(Id pulse) override { Transport().NotifyUUID(pulse, "speech", PeripheralID); }
  std::optional<BleDataType> Read(Id, ByteView words, ChannelDataBase& readings) override {
    readings.BPM = std::stoi(std::string(AsText(words)));
    return BleDataType{.HeartRateData = true};
  }
  static void Describe(Description<TalkingDevice>& type) { type.Base<BleDeviceBase>(); }
};

TEST_F(DevicesTest, ASensorWithAnotherRadioAndLanguageIsLikeAnyOther) {
  std::shared_ptr<SimPlugin> radio;
  bool isPluggedIn = true;
  plugIn = [&] {
    radio = std::make_shared<SimPlugin>(std::make_unique<TalkingStrap>());
    radio->rider.heartRate = 72;
    auto& transport = *Registry().BleAction;
    transport.AntPCBridge = std::make_shared<PluginBleBridge>(radio);
    transport.AntPCBridge->Startup(true, {});
    transport.AntPlusPcLibOpen = isPluggedIn;
    Registry().Connections->Languages[DeviceSource::Ant] = [](Object& object) -> BleDeviceBase& {
      return object.Add<TalkingDevice>();
    };
  };
  const std::string strap = "120_8070";
  auto expect = [&](const char* when) {
    EXPECT_EQ(Roles().HeartRateDeviceId, strap) << when;
    EXPECT_EQ(Registry().GetBleData().BPM, 72) << when;
    EXPECT_EQ(Registry().GetBleData().Watt, 200) << when << ": the trainer is heard beside it";
  };
  Start();
  Pair(Trainer, Role::SmartTrainer);
  RunFor(2);
  Pair(strap, Role::HeartRate);
  RunFor(2);
  expect("paired");
  EXPECT_EQ(Registry().GetRecordBleSource(BleRecord::Type::HeartRate), DeviceSource::Ant);

  radio->DropOut(strap, 3);
  RunFor(1);
  EXPECT_EQ(Registry().GetBleData().BPM, 0);
  RunFor(7);
  expect("back after a drop-out");
  isPluggedIn = false;
  Start();
  RunFor(10);
  EXPECT_THAT(Registry().deviceId, ElementsAre(Trainer));
  Registry().BleAction->AntPlusPcLibOpen = true;
  RunFor(2);
  expect("after a restart, as soon as its radio is plugged in");
  Registry().PressUIToDisConnect(strap);
  RunFor(3);
  EXPECT_THAT(Registry().deviceId, ElementsAre(Trainer));
}

TEST_F(DevicesTest, KnownDevicesConnectWithoutATap) {
  Pair(Trainer, Role::SmartTrainer);
  RunFor(1);
  Pair(PowerMeter, Role::Power);
  RunFor(1);
  Pair(Strap, Role::HeartRate);
  RunFor(1);
  EXPECT_EQ(Roles().PowerDeviceId, PowerMeter);

  Start();
  sim->DropOut(Strap, 20);  // he puts it on later
  RunFor(5);
  EXPECT_EQ(Roles().ControlDeviceId, Trainer);
  EXPECT_EQ(Roles().PowerDeviceId, PowerMeter) << "the rider's choice, though the trainer came first";
  EXPECT_EQ(Roles().CadenceDeviceId, Trainer);
  EXPECT_EQ(Registry().GetBleData().BPM, 0);
  RunFor(25);
  EXPECT_EQ(Registry().GetBleData().BPM, 72);

  Registry().SettingsAutoConnect = 0;
  Registry().SaveConfig();
  Start();
  RunFor(5);
  EXPECT_THAT(Registry().deviceId, IsEmpty());
  sim->DropOut(Strap, 20);
  Registry().SettingsAutoConnect = 1;
  RunFor(5);
  EXPECT_THAT(Registry().deviceId, testing::UnorderedElementsAre(Trainer, PowerMeter));
  Registry().SettingsAutoConnect = 0;
  sim->DropOut(Trainer, 2);
  RunFor(30);
  EXPECT_THAT(Registry().deviceId, testing::UnorderedElementsAre(Trainer, PowerMeter))
      << "the strap came too late, the trainer was here before";
}

TEST_F(DevicesTest, ADropOutInMidRide) {
  Pair(Trainer, Role::SmartTrainer);
  RunFor(1);
  Pair(PowerMeter, Role::Power);
  Registry().SetTargetPower(250);
  RunFor(3);
  EXPECT_EQ(Roles().PowerDeviceId, PowerMeter);

  sim->DropOut(PowerMeter, 10);
  RunFor(2);
  EXPECT_EQ(Roles().PowerDeviceId, Trainer) << "the ride goes on";
  RunFor(15);
  EXPECT_EQ(Roles().PowerDeviceId, PowerMeter);

  TakeCommands();
  Registry().PressUIToDisConnect(PowerMeter);
  Registry().StartSport();
  RunFor(1);
  sim->DropOut(Trainer, 4);
  RunFor(2);
  EXPECT_EQ(Roles().ControlDeviceId, "");
  EXPECT_EQ(Registry().GetSpeedMode(), SpeedMode::Power) << "he rolls on and doesn't stop dead";
  EXPECT_EQ(Registry().GetBleData().Speed, 0);
  RunFor(10);
  EXPECT_EQ(Roles().ControlDeviceId, Trainer);
  EXPECT_THAT(TakeCommands(), ElementsAre("00", "05fa00")) << "it's told its load again";
}

TEST_F(DevicesTest, WhoStandsInOnlyLends) {
  Pair(Trainer, Role::SmartTrainer);
  RunFor(1);
  Pair(PowerMeter, Role::Power);
  RunFor(1);
  sim->DropOut(PowerMeter, 3);
  RunFor(0.5);
  sim->DropOut(Trainer, 20);
  RunFor(10);
  EXPECT_EQ(Roles().PowerDeviceId, PowerMeter);
  RunFor(20);
  EXPECT_EQ(Roles().ControlDeviceId, Trainer);
  EXPECT_EQ(Roles().PowerDeviceId, PowerMeter) << "though the trainer had it last";

  sim->DropOut(PowerMeter, 1e6);  // its battery is flat
  RunFor(0.5);
  sim->DropOut(Trainer, 1);
  RunFor(5);
  EXPECT_EQ(Roles().PowerDeviceId, Trainer);
  Start();
  RunFor(5);
  EXPECT_EQ(Roles().PowerDeviceId, PowerMeter) << "it's still known the next day";
}

TEST_F(DevicesTest, WhoComesBackTakesNothing) {
  Pair(Trainer, Role::SmartTrainer);
  RunFor(1);
  Pair(PowerMeter, Role::Power);
  RunFor(1);
  Registry().PressUIToConnectAction(Trainer, Role::Power, DeviceSource::Ble);
  sim->DropOut(PowerMeter, 2);
  RunFor(6);
  EXPECT_TRUE(Registry().IsConnectedDevice(PowerMeter));
  EXPECT_EQ(Roles().PowerDeviceId, Trainer) << "the rider's choice";
  Start();
  RunFor(5);
  EXPECT_EQ(Roles().PowerDeviceId, Trainer);
}

TEST_F(DevicesTest, EachMemberOfAComputerFindsHisOwnDevices) {
  constexpr int Cyclist = 7, Runner = 8;
  using testing::UnorderedElementsAre;
  Registry().SetMember(Cyclist);
  Pair(Trainer, Role::SmartTrainer);
  RunFor(3);
  Pair(Strap, Role::HeartRate);
  RunFor(3);
  Registry().SetMember(Runner);
  RunFor(5);
  EXPECT_THAT(Registry().deviceId, IsEmpty()) << "though both are awake beside him";
  EXPECT_FALSE(Registry().CheckBleRecord());
  Pair(Treadmill, Role::SmartTreadmill);
  RunFor(3);

  Registry().SettingsAutoConnect = 0;
  Registry().SaveConfig();
  Registry().SetMember(Cyclist);
  RunFor(10);
  EXPECT_THAT(Registry().deviceId, UnorderedElementsAre(Trainer, Strap)) << "his connect by themselves";
  EXPECT_EQ(Registry().GetBleData().BPM, 72);
  Start();
  RunFor(10);
  EXPECT_THAT(Registry().deviceId, UnorderedElementsAre(Trainer, Strap)) << "of who was here last";
  Registry().SetMember(Runner);
  RunFor(10);
  EXPECT_THAT(Registry().deviceId, IsEmpty()) << "as he wished";
  Registry().SettingsAutoConnect = 1;
  Registry().SaveConfig();
  RunFor(10);
  EXPECT_THAT(Registry().deviceId, ElementsAre(Treadmill));

  for (int member : {Cyclist, Runner}) Registry().SetMember(member);  // one signed in by mistake
  RunFor(10);
  EXPECT_THAT(Registry().deviceId, ElementsAre(Treadmill));
  Registry().PressUIToDisConnect(Treadmill);
  RunFor(10);
  EXPECT_THAT(Registry().deviceId, IsEmpty()) << "what he lets go stays away";
}

TEST_F(DevicesTest, ADisconnectionHidesNothingFromTheList) {
  Pair(Strap, Role::HeartRate);
  RunFor(1);
  Registry().Connections->Scan(Role::Cadence);
  RunFor(0.5);
  Registry().BleAction->StopScanning();
  Registry().SetPairingDataType(PowerMeter, "1816");  // told after its name
  sim->DropOut(Strap, 1);
  RunFor(0.5);
  EXPECT_EQ(Registry().Connections->GetFound(Role::Cadence).size(), 2u);
}

TEST_F(DevicesTest, AShortDropOutStaysShort) {
  Pair(Strap, Role::HeartRate);
  RunFor(1);
  Start();
  sim->DropOut(Strap, 1e6);  // it's at home, and looked for all the time
  Pair(Trainer, Role::SmartTrainer);
  RunFor(2);
  Registry().SetSpeedMode(SpeedMode::Speed);  // against the app's own choice
  RunFor(11);
  int before = int(Clock::RealTime());
  for (int i = 0; i < 4; ++i) {  // in any phase of the search for the strap
    sim->DropOut(Trainer, 1);
    RunFor(1.9);
    EXPECT_TRUE(Registry().IsConnectedDevice(Trainer)) << i << " after " << Clock::RealTime() - before;
    EXPECT_EQ(Registry().GetSpeedMode(), SpeedMode::Speed) << "the rider's wish outlives it";
    RunFor(2.3);
  }
}

TEST_F(DevicesTest, AFirstConnectionThatBreaksIsRememberedAllTheSame) {
  Pair(Trainer, Role::SmartTrainer);
  RunFor(0.31);
  sim->DropOut(Trainer, 1);
  RunFor(6);
  EXPECT_EQ(Roles().ControlDeviceId, Trainer);
  EXPECT_EQ(Registry().bleRecord.GetBleID(BleRecord::Type::SmartTrainer), Trainer);
}

TEST_F(DevicesTest, WhatDrivesTheSpeed) {
  auto& registry = Registry();
  auto modeWith = [&](Role role, const char* id) {
    registry.NowConnectType = role;
    registry.ChangeBleTypeList(role, *id, *id ? id : "sensor");
    RunFor(0.02);
    return registry.GetSpeedMode();
  };
  EXPECT_EQ(modeWith(Role::Speed, "sensor"), SpeedMode::Speed);
  EXPECT_EQ(modeWith(Role::Cadence, "sensor"), SpeedMode::Cadence);
  EXPECT_EQ(modeWith(Role::Power, "sensor"), SpeedMode::Power);
  registry.SetSpeedMode(SpeedMode::Speed);  // the rider's own choice
  EXPECT_EQ(modeWith(Role::Cadence, "another"), SpeedMode::Speed);
  EXPECT_EQ(modeWith(Role::Speed, ""), SpeedMode::Power) << "its sensor is gone";

  registry.IsNotChangeDevice = true;
  EXPECT_EQ(modeWith(Role::Power, ""), SpeedMode::Power) << "in a race his cadence doesn't stand in";
  registry.IsNotChangeDevice = false;
  EXPECT_EQ(modeWith(Role::Power, ""), SpeedMode::Cadence);
}

TEST_F(DevicesTest, LetGoByTheRider) {
  int disconnections = 0;
  Registry().BleAction->DisConnectAction.Add([&](std::string, std::string) { ++disconnections; });
  Pair(Strap, Role::HeartRate);
  RunFor(2);
  Registry().PressUIToDisConnect(Strap);
  RunFor(10);
  EXPECT_EQ(disconnections, 1);
  EXPECT_THAT(Registry().deviceId, IsEmpty()) << "and it isn't connected again by itself";
  EXPECT_FALSE(Registry().GetHealthData());
  EXPECT_EQ(Registry().BleRowData.GetData(Strap), nullptr);

  Pair(Strap, Role::HeartRate);
  RunFor(2);
  EXPECT_EQ(Registry().GetBleData().BPM, 72);
}

TEST_F(DevicesTest, NoAnswer) {
  Strings unanswered;
  Registry().BleAction->ConnectNoRequestAction.Add([&](std::string id) { unanswered.push_back(id); });
  Pair(PowerMeter, Role::Power);
  sim->DropOut(PowerMeter, 60);  // between the tap and the connection
  RunFor(3);
  Registry().PressUIToConnectAction(Strap, Role::HeartRate, DeviceSource::Ble);  // waits for its turn
  RunFor(1.9);
  EXPECT_THAT(unanswered, IsEmpty());
  RunFor(5.5);
  EXPECT_THAT(unanswered, ElementsAre(PowerMeter));
  EXPECT_THAT(Registry().deviceId, ElementsAre(Strap));
  RunFor(60);
  EXPECT_THAT(Registry().deviceId, ElementsAre(Strap)) << "nobody waits for the meter any more";
}

TEST_F(DevicesTest, WhatTheRiderTapsComesBeforeWhatDropsOut) {
  Pair(Strap, Role::HeartRate);
  RunFor(1);
  Pair(PowerMeter, Role::Power);
  sim->DropOut(PowerMeter, 60);
  Registry().PressUIToConnectAction(FootPod, Role::RunningSpeed, DeviceSource::Ble);  // waits for its turn
  RunFor(1);
  sim->DropOut(Strap, 60);
  RunFor(6);
  EXPECT_THAT(Registry().deviceId, ElementsAre(FootPod));
}

TEST_F(DevicesTest, WhenTheAppEndsTheTrainerIsSetFree) {
  Pair(Trainer, Role::SmartTrainer);
  Registry().SetIndoorBikeSimulationParameterset(8, 40);
  RunFor(3);
  TakeCommands();
  World::QuitApp();
  EXPECT_THAT(TakeCommands(), ElementsAre("11000000002833"));
  EXPECT_THAT(Registry().BleAction->ConnectDeviceID, IsEmpty());
}

TEST_F(DevicesTest, RolesOfNewcomers) {
  auto& registry = Registry();
  const BleDataType all{.ControlData = true, .PowerData = true, .CadenceData = true, .SpeedData = true};
  registry.NowConnectType = Role::SmartTrainer;
  registry.GetDataTypeAction(all, "bike");
  registry.GetDataTypeAction({.HeartRateData = true}, "strap");
  EXPECT_THAT((Strings{Roles().ControlDeviceId, Roles().PowerDeviceId, Roles().CadenceDeviceId, Roles().SpeedDeviceId,
                       Roles().HeartRateDeviceId}),
              ElementsAre("bike", "bike", "bike", "bike", ""));
  EXPECT_THAT(registry.GetConnectedListForType(Role::HeartRate), ElementsAre("strap"));

  std::vector<bool> switches;
  registry.SetDeviceRecord = [&](std::shared_ptr<BleTypeRecord>, bool isOnly) { switches.push_back(isOnly); };
  registry.NowConnectType = Role::Power;
  registry.GetDataTypeAction({.PowerData = true}, "meter");
  EXPECT_EQ(switches, std::vector<bool>(7, true)) << "a report for each kind";
  EXPECT_EQ(Roles().PowerDeviceId, "meter");
  EXPECT_THAT(registry.PowerList, ElementsAre("meter", "bike"));

  switches.clear();
  registry.AddBleDevice("bike");
  registry.PressUIToConnectAction("bike", Role::Power,
                                  DeviceSource::Ble);  // connected already: only the source changes
  EXPECT_THAT(registry.PowerList, ElementsAre("bike", "meter"));
  EXPECT_EQ(switches, std::vector<bool>{true});
  EXPECT_FALSE(registry.isOnlyChangeData);

  registry.BleTypeChange("0110", "pod");
  EXPECT_EQ(registry.GetConnectedListCount(Role::Power) + registry.GetConnectedListCount(Role::Speed), 4);
  registry.ChangeBleTypeList(Role::SmartTreadmill, true, "bike");
  registry.BleTypeChange("00000000", "bike");
  for (int role = 0; role < 8; ++role) EXPECT_NE(registry.GetChosen(Role(role)), "bike") << role;
  EXPECT_EQ(registry.GetConnectedListCount(Role::SmartTreadmill), 0);
}

TEST_F(DevicesTest, AToastForWhoeverHasNoTrainer) {
  auto& toast = Object::Make("Toast").Add<UI_BleToast>();
  toast.SwitchAction(true);
  Pair(Trainer, Role::SmartTrainer);
  RunFor(2);
  EXPECT_FALSE(toast.IsActive());
  EXPECT_TRUE(toast.HavePowerDevice);
  Registry().SetControlPointDeviceID("another", false);
  EXPECT_TRUE(toast.HavePowerDevice);
  Registry().SetControlPointDeviceID(Trainer, false);
  EXPECT_FALSE(toast.HavePowerDevice);
  EXPECT_FALSE(toast.IsActive());
}

TEST_F(DevicesTest, AScriptFindsPairsAndSteers) {
  Interpreter lua;
  lua.Evaluate(R"(
    registry, names, trainer, wanted = BleManager.GetInstance(), '', '', 0
    registry.SetDeviceRecord = function(roles, isOnlyChange) trainer = roles.ControlDeviceId end
    registry.BleAction.ScanAction = function(id, name) names = names .. name .. ',' end
    registry.Connections:Scan(0))");
  RunFor(0.5);
  EXPECT_EQ(lua.Evaluate("names").ToText(), "Sim Trainer,Sim Power,Sim HR,Sim Speed,Sim Foot Pod,Sim Treadmill,");
  lua.Evaluate("registry:PressUIToConnectAction(registry.Connections:GetFound(0)[1].Peripheral_ID, 0, 0)");
  RunFor(2);
  EXPECT_EQ(lua.Evaluate("trainer").ToText(), Trainer);
  EXPECT_EQ(lua.Evaluate("registry:GetBleData().Watt").ToInteger(), 200);
  EXPECT_EQ(lua.Evaluate("registry.BleInfoData:GetData(trainer).Model_number").ToText(), "Sim Trainer");

  TakeCommands();
  lua.Evaluate("registry:SetTargetPower(220)");
  RunFor(2);
  EXPECT_THAT(TakeCommands(), ElementsAre("05dc00"));

  for (auto* part : {"BleDevice.lua", "BleManagerAction.lua"})
    lua.Evaluate(ReadFile(fs::path(SOURCE_FOLDER) / "logic/BleDevice" / part).value());
  lua.Evaluate(R"(
    told, own = '', BleDevice.new()
    own:Init(trainer, nil, nil, function(id, uuid, text) told = told .. uuid .. ' ' .. text end,
             function(kinds) told = told .. tostring(kinds.HeartRateData) .. ', ' end)
    own:GetHeartRateMeasurement(trainer, '\0\88')
    own:GetHeartRateMeasurement('another', '\0\99')
    own:ValueChanged(trainer, own:FullUUID('2A29'), 'Maker')
    BleManagerAction.SetTargetPowerAction(230))");
  EXPECT_EQ(lua.Evaluate("GattDevice.FTMSTargetPower(250)").ToText(), "05fa00") << "as `WriteUUID` takes it";
  EXPECT_EQ(lua.Evaluate("GattDevice.CycleOpsWithSlope(-2)").ToText(), "0010024c1decff000000");
  RunFor(2);
  EXPECT_EQ(lua.Evaluate("told").ToText(), "true, 2a29 Maker");
  EXPECT_EQ(lua.Evaluate("registry.BleInfoData:GetData(trainer).Manufacturer_name").ToText(), "Maker");
  EXPECT_THAT(TakeCommands(), ElementsAre("05e600"));
  lua.Evaluate("registry.SetTargetPowerAction = function(watts) wanted = watts end registry:SetTargetPower(300)");
  RunFor(2);
  EXPECT_EQ(lua.Evaluate("wanted").ToInteger(), 300);
  EXPECT_THAT(TakeCommands(), IsEmpty()) << "whoever binds the action decides";
}

TEST_F(DevicesTest, WhatPeripheralsAdvertise) {
  auto& registry = Registry();
  registry.SetPairingDataType("x", "00001816-0000-1000-8000-00805F9B34FB");
  registry.SetPairingDataType("x", "180D");
  registry.SetPairingDataType("x", "6E40FEC1-B5A3-F393-E0A9-E50E24DCCA9E");
  registry.SetPairingDataType("x", "1234");
  EXPECT_THAT(registry.GetPairingDataType("x"), ElementsAre(1, 0, 1, 1, 0, 0, 0, 1));
  EXPECT_THAT(registry.GetPairingDataType("y"), testing::Each(0));
  EXPECT_EQ(registry.GetPlatformUUID("180d"), "0000180d-0000-1000-8000-00805f9b34fb");
  EXPECT_EQ(registry.GetPlatformUUID("180D"), "");
}

TEST(BleRecord, OneDeviceARole) {
  using Type = BleRecord::Type;
  Settings::Open("");
  BleRecord record;
  record.SetBleRecord(Type::Power);
  EXPECT_THAT(record.GetRecordBleList(), testing::Each("None"));
  EXPECT_FALSE(record.CheckBleRecord());
  EXPECT_EQ(record.GetBleType("a"), Type::NULL_);

  record.SetBleRecordInfo("a", "Sensor", DeviceSource::Ant, "S-1");
  for (Type type : {Type::Speed, Type::Cadence, Type::NULL_}) record.SetBleRecord(type);
  EXPECT_EQ(record.GetBleType("a"), Type::Cadence);
  EXPECT_EQ(record.GetBleSource(Type::Speed), DeviceSource::Ant);
  EXPECT_EQ(record.GetBleModelNumber(Type::Speed), "S-1");
  EXPECT_TRUE(BleRecord::IsSpeedID());
  EXPECT_FALSE(BleRecord::IsPowerID());

  // In one run the same device is written once for some roles, anew for others.
  record.SetBleRecordInfo("a", "Renamed", DeviceSource::Ant, "S-1");
  record.SetBleRecord(Type::Cadence);
  record.SetBleRecord(Type::Speed);
  EXPECT_EQ(record.GetBleName(Type::Cadence), "Sensor");
  EXPECT_EQ(record.GetBleName(Type::Speed), "Renamed");
  EXPECT_EQ(Settings::GetText("BleID3"), "a");
}

}  // namespace
}  // namespace vorlix
