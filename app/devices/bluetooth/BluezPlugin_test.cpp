#include "app/devices/bluetooth/BluezPlugin.h"

#include <gmock/gmock.h>
#include <signal.h>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "app/devices/DeviceConnections.h"
#include "app/devices/bluetooth/BleUUID.h"
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/values/Digest.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using Role = UIDeviceType;

/// A program that ends with the test, however that ends.
class Program {
 public:
  explicit Program(std::vector<const char*> arguments) : m_pid(fork()) {
    if (m_pid != 0) return;
    prctl(PR_SET_PDEATHSIG, SIGKILL);
    if (!freopen("/dev/null", "w", stdout) || !freopen("/dev/null", "w", stderr)) _exit(1);
    arguments.push_back(nullptr);
    execvp(arguments[0], const_cast<char**>(arguments.data()));
    _exit(1);
  }
  Program(const Program&) = delete;
  ~Program() {
    kill(m_pid, SIGKILL);
    waitpid(m_pid, nullptr, 0);
  }

 private:
  pid_t m_pid;
};

/// The app on a computer whose Bluetooth service is played by BluezMock.py, on a bus of its own.
struct BluezTest : testing::Test {
  const std::string Bike = "C0:FF:EE:00:00:01";
  fs::path folder = fs::temp_directory_path() / ("vorlix-bus-" + ToHex(RandomBytes(6)));
  std::optional<Program> bus, service;
  std::vector<std::string> heard;

  BluezTest() {
    fs::create_directories(folder);
    setenv("DBUS_SYSTEM_BUS_ADDRESS", ("unix:path=" + (folder / "bus").string()).c_str(), 1);
    World::Reset();
    Settings::Open("");
  }
  ~BluezTest() override {
    World::Reset();
    unsetenv("DBUS_SYSTEM_BUS_ADDRESS");
    Delete(folder);
  }
  void StartBus() {
    std::string address = "--address=" + std::string(getenv("DBUS_SYSTEM_BUS_ADDRESS"));
    bus.emplace(std::vector{"dbus-daemon", "--session", "--nofork", address.c_str()});
    ASSERT_TRUE(WaitFor([&] { return fs::exists(folder / "bus"); }));
  }
  void StartService() {
    std::string mock = std::string(SOURCE_FOLDER) + "/app/devices/bluetooth/BluezMock.py";
    service.emplace(std::vector{"/usr/bin/python3", "-m", "dbusmock", "--system", "--template", mock.c_str()});
  }
  void StartApp() {
    Object::Make("Devices").Add<BleManager>();
    Registry().BleAction->ValueChanged.Add([this](std::string, std::string characteristic, Bytes value) {
      if (ShortUUID(characteristic) == BleUUID::Characteristic_FitnessMachineControlPoint)
        heard.push_back(ToHex(value));
    });
  }
  static BleManager& Registry() { return *BleManager::Instance; }
  static bool WaitFor(const std::function<bool()>& condition, double seconds = 30) {
    for (Stopwatch watch; watch.Seconds() < seconds; usleep(5000)) {
      World::RunFrame(0.005);
      if (condition()) return true;
    }
    return false;
  }
  /// Looks until it's there: the service may take its time to start.
  static bool FindBike() {
    return WaitFor([] {
      if (!Registry().BleAction->isScan) Registry().Connections->Scan(Role::SmartTrainer);
      return !Registry().Connections->GetFound(Role::SmartTrainer).empty();
    });
  }
  void Write(std::string_view digits, bool withResponse) {
    Registry().BleAction->WriteUUID("2ad9", "1826", Bike, withResponse, std::string(digits));
  }
};

TEST_F(BluezTest, FromTheScanToTheReadings) {
  StartBus();
  StartService();
  StartApp();
  ASSERT_TRUE(FindBike());
  EXPECT_EQ(Registry().Connections->GetFound(Role::SmartTrainer).at(0)->Peripheral_name, "Smart Bike");
  EXPECT_TRUE(Registry().Connections->GetFound(Role::SmartTreadmill).empty()) << "it says that it's a bike";
  ASSERT_EQ(Registry().Connections->GetFound(Role::HeartRate).size(), 1u) << "the computer holds it, so it's silent";
  EXPECT_EQ(Registry().Connections->GetFound(Role::HeartRate)[0]->Peripheral_name, "Held strap");
  auto forget = [] {  // as the service does
    Registry().BleAction->StopScanning();
    WaitFor([] { return false; }, 0.3);
  };
  forget();
  Registry().Connections->Scan(Role::SmartTrainer);
  EXPECT_TRUE(WaitFor([] { return !Registry().Connections->GetFound(Role::SmartTrainer).empty(); }, 4));
  forget();

  Registry().PressUIToConnectAction(Bike, Role::SmartTrainer, DeviceSource::Ble);
  EXPECT_TRUE(WaitFor([&] { return Registry().GetBleData().Watt == 200; }));
  EXPECT_EQ(Registry().GetBleData().RPM, 90);
  EXPECT_TRUE(Registry().IsSmartTrainerConnected());
  Registry().SetTargetPower(250);
  EXPECT_TRUE(WaitFor([&] { return heard.size() == 2; }));
  EXPECT_THAT(heard, ElementsAre("80000101", "80050101fa00")) << "written with response";

  // In the order of asking, whether they're answered or not.
  heard.clear();
  for (int i = 1; i <= 6; ++i) Write(fmt::format("08 0{}", i), i % 2);
  EXPECT_TRUE(WaitFor([&] { return heard.size() == 6; }));
  EXPECT_THAT(heard, ElementsAre("8008010101", "8008010002", "8008010103", "8008010004", "8008010105", "8008010006"));

  int disconnections = 0;
  Registry().BleAction->DisConnectAction.Add([&](std::string, std::string) { ++disconnections; });
  Write("99", true);  // out of reach for a moment
  EXPECT_TRUE(WaitFor([&] { return !Registry().IsSmartTrainerConnected(); }));
  EXPECT_TRUE(WaitFor([&] { return Registry().GetBleData().Watt == 200; })) << "and back";
  Registry().PressUIToDisConnect(Bike);
  EXPECT_TRUE(WaitFor([&] { return disconnections == 2; }));
  EXPECT_FALSE(WaitFor([&] { return Registry().IsConnectedDevice(Bike) || disconnections > 2; }, 1));
}

TEST_F(BluezTest, ABusOrAServiceThatComesLater) {
  StartApp();
  Registry().Connections->Scan(Role::SmartTrainer);
  WaitFor([] { return false; }, 0.1);
  EXPECT_TRUE(Registry().BleAction->isScan) << "nothing is found, that's all";

  World::Reset();
  StartBus();
  StartApp();
  Registry().Connections->Scan(Role::SmartTrainer);
  WaitFor([] { return false; }, 0.1);
  StartService();
  EXPECT_TRUE(FindBike());
}

}  // namespace
}  // namespace vorlix
