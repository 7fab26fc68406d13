#include <gmock/gmock.h>

#include "app/devices/BleManager.h"
#include "app/devices/DeviceConnections.h"
#include "app/devices/Readings.h"
#include "app/devices/ant/AntDevices.h"
#include "app/devices/ant/AntSensor.h"
#include "app/devices/simulated/SimAntStick.h"
#include "app/devices/simulated/SimPlugin.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"
#include "engine/script/Interpreter.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using Role = UIDeviceType;

TEST(AntTest, GarbageIsSkippedAndDamageCounted) {
  Bytes stream = FromHex(
      "00 a4 a4 01 6f 20 ea ff a4 03 40 00 46 00 a1 a4 03 40 01 51 00 b7 a4 ff 03"
      "a4 03 40 01 4b 00 00 a4 0e 4e 02 84 ff a5 e2 a5 e6 ca 3c 80 52 62 78 71 d6 a4 0e 4e");
  std::vector<int> ids;
  int damaged = 0;
  while (auto message = AntFrames::Take(stream, &damaged)) ids.push_back(message->responseID);
  EXPECT_THAT(ids, ElementsAre(0x6f, 0x40, 0x40, 0x4e)) << "one with a wrong checksum is none";
  EXPECT_GT(damaged, 0);
  EXPECT_EQ(ToHex(stream), "a40e4e") << "the rest is still to come";
}

TEST(AntTest, PagesAreRead) {
  const struct {
    const char *kind, *page;
    int watts, rpm, bpm;
  } cases[] = {{"AntFEC", "99 03 5a 00 00 2c 41 20", 300, 90, -1},
               {"AntFEC", "19 03 ff 00 00 ff ff 20", -1, -1, -1},
               {"AntFEC", "10 19 00 00 00 00 60 24", -1, -1, 96},
               {"AntHeartRate", "84 ff a5 e2 a5 e6 ca ff", -1, -1, -1}};
  for (auto& one : cases) {
    ChannelDataBase readings;
    readings.Watt = readings.RPM = readings.BPM = -1;
    AntPages::Read(one.kind, FromHex(one.page), readings, 0);
    EXPECT_THAT((std::vector{readings.Watt, readings.RPM, readings.BPM}), ElementsAre(one.watts, one.rpm, one.bpm))
        << one.kind << " " << one.page;
  }
  ChannelDataBase readings;
  for (const char* page : {"00 00 00 00 00 04 64 00", "00 00 00 00 00 08 65 00"})
    AntPages::Read("AntCadence", FromHex(page), readings, 1);
  EXPECT_EQ(readings.RPM, 60);
}

/// The app with a stick plugged in.
struct AntStickTest : testing::Test {
  AntStickTest() {
    Settings::Open("");
    Config::Set("devices", "simulated");
    Config::Set("ant.key", SimAntStick::NetworkKey);
    Start();
  }
  ~AntStickTest() override {
    World::Reset();
    Config::Reset();
  }
  void Start() {
    World::Reset();
    Clock::Drive(DateTime::Of(2024, 3, 1, 8));
    stick = &Object::Make("Stick").Add<SimAntStick>();
    Object::Make("Devices").Add<BleManager>();
    rider = &Registry().BleAction->GetSimulation()->rider;
    rider->power = 200, rider->cadence = 90, rider->heartRate = 72;
    Config::Set("ant.port", stick->PlugIn(*rider));
    RunFor(2);
  }
  static BleManager& Registry() { return *BleManager::Instance; }
  void RunFor(double seconds) {
    for (double end = Clock::RealTime() + seconds; Clock::RealTime() < end - 0.001;) World::RunFrame(0.02);
  }
  void Pair(const std::string& id, Role role) {
    Registry().Connections->Scan(role);
    RunFor(2);
    auto found = Registry().Connections->GetFound(role);
    auto device = std::ranges::find(found, id, &BleBase::Peripheral_ID);
    ASSERT_NE(device, found.end()) << id;
    Registry().PressUIToConnectAction(id, role, (*device)->Source);
    RunFor(3);
  }
  SimAntStick* stick = nullptr;
  SimRider* rider = nullptr;
};

const std::string Trainer = "12345_8192", Other = "12346_8192", Strap = "25170_8070";

TEST_F(AntStickTest, ATrainerAndAStrapAreLikeAnyOtherAndOutliveTheStick) {
  Registry().GetRiderWeight = [] { return 61.5f; };
  Pair(Trainer, Role::SmartTrainer);
  Pair(Strap, Role::HeartRate);
  auto expect = [&](const char* when) {
    EXPECT_EQ(Registry().GetBleData().Watt, 200) << when;
    EXPECT_EQ(Registry().GetBleData().RPM, 90) << when;
    EXPECT_EQ(Registry().GetBleData().BPM, 72) << when;
    EXPECT_EQ(Registry().BleInfoData.GetData(Trainer)->Peripheral_name, "Development FE-C 12345") << when;
  };
  expect("paired");

  stick->Fail(SimAntStick::Fault::Lost, 2);
  Registry().SetTargetPower(250);
  RunFor(3);
  EXPECT_EQ(ToHex(stick->Find(12345)->told.back()), "31ffffffffffe803") << "though two messages got lost";
  EXPECT_TRUE(stick->Find(12346)->told.empty()) << "the other trainer is another's";
  Registry().SetIndoorBikeSimulationParameterset(3, 40);
  RunFor(3);
  EXPECT_FLOAT_EQ(Registry().Connections->GetDevice(Trainer)->nowGrade, 3);

  auto& trainer = dynamic_cast<AntSensor&>(*Registry().Connections->GetDevice(Trainer));
  EXPECT_TRUE(trainer.trainerCapabilities.simulationModeSupport);
  EXPECT_EQ(ToHex(stick->Find(12345)->user), "370618ff4f0bff00");
  EXPECT_FLOAT_EQ(trainer.userConfiguration.userWeight, 61.5f) << "it knows whom it carries";
  EXPECT_NEAR(trainer.elapsedTime, 9, 2) << "whatever its counters held before";
  EXPECT_GT(trainer.distanceTraveled, 30);
  trainer.SetWindSpeed(-200);
  RunFor(1);
  EXPECT_THAT(stick->Find(12345)->told, testing::Contains(FromHex("32 ff ff ff ff ff 00 ff")));

  for (int page : {0, 1}) {
    stick->PullOut();
    RunFor(4);
    stick->Find(12345)->page = page;
    Config::Set("ant.port", stick->PlugIn(*rider));
    for (int i = 0; i < 300; ++i) {
      RunFor(0.02);
      const Readings now = ReadDevices();
      ASSERT_TRUE(now.IsPowerLost || now.PowerWatts > 0) << "a trainer may tell something else first";
    }
  }
  expect("after the stick was out for a moment");
  stick->PullOut();
  RunFor(15);
  EXPECT_THAT(Registry().deviceId, testing::IsEmpty());
  Config::Set("ant.port", stick->PlugIn(*rider));
  RunFor(15);
  expect("after it was out for long");
  Start();
  RunFor(15);
  expect("after a restart");
  stick->Find(25170)->isThere = false;
  RunFor(12);
  EXPECT_THAT(Registry().deviceId, ElementsAre(Trainer)) << "a strap that's taken off is gone";
}

TEST_F(AntStickTest, WhatStandsStillSaysNothingNew) {
  const struct {
    const char* id;
    Role role;
  } sensors[] = {{"9963_8182", Role::Power},
                 {"3002_8102", Role::Cadence},
                 {"3003_8118", Role::Speed},
                 {"25170_8070", Role::HeartRate}};
  for (auto& one : sensors) Pair(one.id, one.role);
  RunFor(2);
  auto said = [] {
    const auto data = Registry().GetBleData();
    return std::vector{data.Watt, data.RPM, int(data.Speed), data.BPM};
  };
  EXPECT_THAT(said(), ElementsAre(200, 90, std::lround(rider->Speed()), 72));
  rider->power = rider->cadence = rider->heartRate = 0;
  RunFor(5);
  EXPECT_THAT(said(), testing::Each(0));
}

TEST_F(AntStickTest, ATargetOutlivesAStickThatForgotTheOneBefore) {
  Pair(Trainer, Role::SmartTrainer);
  stick->Fail(SimAntStick::Fault::Refused, 1);
  Registry().SetTargetPower(240);
  RunFor(1);
  EXPECT_EQ(ToHex(stick->Find(12345)->told.back()), "31ffffffffffc003") << "the stick was busy for a moment";
  stick->Fail(SimAntStick::Fault::Unanswered, 1);
  Registry().SetTargetPower(250);
  RunFor(0.5);
  ASSERT_EQ(stick->faults, 0);
  stick->PullOut();
  RunFor(2);
  Config::Set("ant.port", stick->PlugIn(*rider));
  Registry().SetTargetPower(260);
  RunFor(5);
  EXPECT_EQ(ToHex(stick->Find(12345)->told.back()), "31ffffffffff1004");
}

TEST_F(AntStickTest, ATrainerDoesNotKeepItsLoad) {
  Pair(Trainer, Role::SmartTrainer);
  Registry().SetTargetPower(250);
  RunFor(3);
  const TrainerTarget none{TrainerTarget::Kind::Grade, 0};
  Registry().PressUIToDisConnect(Trainer);
  Registry().SetTargetPower(251);  // the ride goes on
  RunFor(3);
  EXPECT_EQ(stick->Find(12345)->load, none) << "when it's disconnected";

  Pair(Trainer, Role::SmartTrainer);
  Registry().SetTargetPower(250);
  RunFor(3);
  Clock::Advance(0.3);
  stick->OnFrame();  // the message after which the trainer listens
  World::QuitApp();
  stick->OnFrame();
  EXPECT_EQ(stick->Find(12345)->load, none) << "when the app ends";
}

TEST_F(AntStickTest, ALibraryMayReadAndSteerByItself) {
  auto& devices = *D_AntManager::Self;
  auto& sticks = *World::FindFirst<AntManager>();
  devices.antType = Role::SmartTrainer;
  devices.StartScan([&](const AntDevice& device) { devices.GetManufacturerID(device); });
  RunFor(4);
  EXPECT_EQ(sticks.GetFreeChannelID(0), 3) << "both trainers, and nothing else";
  EXPECT_EQ(devices.GetDeviceManufacturer(Trainer) + devices.GetDeviceModel(Trainer), "Development7");
  devices.CloseReceivedBackgroundScanData();
  devices.CloseScanChannel();
  EXPECT_EQ(sticks.GetFreeChannelID(0), 1) << "nobody wanted them";

  RunFor(1);
  devices.ConnectDefaultDEV(0);
  devices.CloseScanChannel();
  devices.SetTrainerSlope(Trainer, 3.5f, 0.004f);
  RunFor(2);
  EXPECT_EQ(ToHex(stick->Find(12345)->told.back()), "33ffffffff7e4f50");
  devices.ChoiseTargetData(1, 25);
  RunFor(2);
  EXPECT_EQ(devices.Slope, 3) << "it's asked whether it follows";

  FitnessData said;
  devices.ConnectFitnessData.Add([&](std::string, FitnessData now) { said = now; });
  Interpreter().Evaluate(R"(D_AntManager.Handle_Page25(1, '\x19\0\x5a\0\0\x2c\x01\0'))");
  EXPECT_EQ(said.Power, 300);
  EXPECT_EQ(said.Cadence, 90);
}

TEST_F(AntStickTest, AChannelSpeaksUnlessItPauses) {
  auto& sticks = *World::FindFirst<AntManager>();
  auto& channel = sticks.OpenChannel(0, {.channelType = 0x10, .userChannel = 3});
  channel.txBuffer = FromHex("01 02 03 04 05 06 07 08");
  RunFor(2);
  EXPECT_THAT(stick->broadcasts, testing::Contains(channel.txBuffer));
  channel.PauseChannel();
  stick->broadcasts.clear();
  RunFor(2);
  EXPECT_TRUE(stick->broadcasts.empty());
  channel.ReOpen();
  RunFor(2);
  EXPECT_FALSE(stick->broadcasts.empty());
}

TEST_F(AntStickTest, AContinuousScanHearsEveryMessageUntilTheStickIsGone) {
  auto& sticks = *World::FindFirst<AntManager>();
  int heard = 0;
  std::vector<SerialError::Kind> errors;
  sticks.onSerialError.Add([&](SerialError error) { errors.push_back(error.error); });
  sticks.OpenContinuousScanChannel(57, 0).onReceiveData.Add([&](const Bytes& data) { heard += data.size() == 14; });
  RunFor(1);
  heard = 0;
  RunFor(3);
  EXPECT_NEAR(heard, 3 * 4 * int(stick->devices.size()), 7) << "four a second of each device";
  stick->PullOut();
  RunFor(3);
  EXPECT_THAT(errors, ElementsAre(SerialError::DeviceConnectionLost));
}

TEST_F(AntStickTest, WithoutItsNetworksKeyAStickHearsNobody) {
  EXPECT_FALSE(Registry().BleAction->LacksAntKey());
  for (const char* key : {"3C91E4075AD268BF", "none"}) {
    Config::Set("ant.key", key);
    Start();
    EXPECT_TRUE(Registry().BleAction->LacksAntKey());
    Registry().Connections->Scan(Role::HeartRate);
    RunFor(3);
    EXPECT_EQ(Registry().Connections->GetFound(Role::HeartRate).size(), 1u) << "the strap with Bluetooth";
  }
}

TEST_F(AntStickTest, ASearchFindsWhatTheRoleNeeds) {
  Registry().Connections->Scan(Role::Cadence);
  RunFor(3);
  std::vector<std::string> found;
  for (auto& device : Registry().Connections->GetFound(Role::Cadence)) found.push_back(device->Peripheral_name);
  EXPECT_THAT(found, ElementsAre("Sim Speed", "S&C 3001", "Cadence 3002"));
}

TEST_F(AntStickTest, ASearchEndsThoughTheStickIsOut) {
  Registry().Connections->Scan(Role::SmartTrainer);
  RunFor(1);
  EXPECT_TRUE(stick->IsSearching());
  stick->PullOut();
  RunFor(6);
  Config::Set("ant.port", stick->PlugIn(*rider));
  RunFor(3);
  EXPECT_FALSE(stick->IsSearching());
}

TEST_F(AntStickTest, ChannelsAreGivenBack) {
  for (int i = 0; i < 10; ++i) {
    Pair(i % 2 ? Trainer : Other, Role::SmartTrainer);
    EXPECT_THAT(Registry().deviceId, ElementsAre(i % 2 ? Trainer : Other)) << i;
    Registry().PressUIToDisConnect(i % 2 ? Trainer : Other);
    RunFor(2);
  }
}

}  // namespace
}  // namespace vorlix
