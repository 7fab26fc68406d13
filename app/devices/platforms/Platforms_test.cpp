#include <fcntl.h>
#include <gmock/gmock.h>
#include <stdlib.h>
#include <termios.h>
#include <unistd.h>

#include <thread>

#include "app/devices/BleManager.h"
#include "app/devices/DeviceLogic.h"
#include "app/devices/platforms/FitnessService.h"
#include "app/devices/platforms/TabletBike.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/MainThread.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using testing::Contains;
using testing::ElementsAre;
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
  int line = posix_openpt(O_RDWR | O_NOCTTY | O_NONBLOCK);
  std::vector<std::string> heard;
  Bytes buffer;

  CableTest() {
    grantpt(line), unlockpt(line);
    termios settings{};
    tcgetattr(line, &settings), cfmakeraw(&settings), tcsetattr(line, TCSANOW, &settings);
    Config::Set("serial.trainer", ptsname(line));
    Start();
  }
  ~CableTest() override { close(line); }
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
  Registry().Logic->Scan(Role::SmartTrainer);
  RunFor(1);
  auto found = Registry().Logic->GetFound(Role::SmartTrainer);
  auto device = std::ranges::find(found, "COM3", &BleBase::Peripheral_ID);
  ASSERT_NE(device, found.end());
  Registry().PressUIToConnectAction("COM3", Role::SmartTrainer, (*device)->Source);
  RunFor(4);
  EXPECT_EQ(Registry().GetBleData().Watt, 200);
  EXPECT_EQ(Registry().GetBleData().RPM, 90);
  Registry().SetTargetPower(200);
  RunFor(4);
  EXPECT_EQ(std::ranges::count(heard, "4432c80076"), 1) << "told once";
  Registry().SetIndoorBikeSimulationParameterset(2.5, 40);
  RunFor(3);
  EXPECT_THAT(heard, Contains("4431fa00a7"));
  Registry().PressUIToDisConnect("COM3");
  RunFor(4);
  heard.clear();
  RunFor(2);
  EXPECT_THAT(heard, ElementsAre()) << "the line is free";
}

struct SimTablet : TabletBikeService {
  std::function<void(int64_t, int64_t)> onData;
  std::function<void(int64_t)> onResistance;
  std::map<std::string, int64_t> targets;
  void setCallback(std::function<void(int64_t, int64_t)> data, std::function<void(int64_t)> resistance) override {
    onData = std::move(data), onResistance = std::move(resistance);
  }
  void updateMetricsData(const std::string& key, int64_t value) override { targets[key] = value; }
};

TEST_F(PlatformTest, ATabletBikeTellsAndTakesTargets) {
  EXPECT_EQ(ToHex(PelotonBleApi::MakeFrame(false, 250, 90)), "00fa005a00");
  EXPECT_EQ(ToHex(PelotonBleApi::MakeFrame(true, 70000, -1)), "01ffff0000");
  Start();
  auto tablet = std::make_shared<SimTablet>();
  Registry().BleAction->TabletBridge = std::make_shared<PelotonBleApi>(tablet);
  Registry().isUsedPeloton = true;
  Registry().StartPeloton();
  RunFor(1);
  for (int i = 0; i < 3; ++i) {
    std::thread([&] { tablet->onData(250, 90), tablet->onResistance(35); }).join();
    RunFor(0.5);
  }
  EXPECT_EQ(Registry().GetBleData().Watt, 250);
  EXPECT_EQ(Registry().ResistanceLevel, 35);
  Registry().SetTargetPower(180);
  RunFor(2);
  Registry().SetIndoorBikeSimulationParameterset(2.5, 40);
  RunFor(2);
  EXPECT_THAT(tablet->targets, ElementsAre(std::pair("grade", 250), std::pair("targetPower", 180)));
  Registry().BleAction->TabletBridge = nullptr;
  tablet->onData(1, 1);  // nobody is there any more
  RunFor(0.1);
}

}  // namespace
}  // namespace vorlix
