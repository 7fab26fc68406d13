/*
 * Runs the simulated plug-in on a clock of its own, without waiting for real time. RunFor polls in
 * steps of 0.02 s, Hear turns each message into one short line, and the tests compare these lines
 * or look at the rider himself. Connect, Subscribe and Write each let enough time pass for the
 * answer, so a test can go on at once.
 */
#include "app/devices/simulated/SimPlugin.h"

#include <gmock/gmock.h>

#include "app/devices/bluetooth/BleUUID.h"

namespace vorlix {
namespace {

using testing::Contains;
using testing::ElementsAre;
using U = BleUUID;

/// Keeps what the plug-in says, values in hexadecimal digits, and lets the time run.
struct SimPluginTest : testing::Test {
  SimPlugin plugin;
  std::vector<std::string> heard;
  double now = 100;

  // The poll before Startup sets the plug-in's clock to 100. The messages of the start are then
  // let through and forgotten, so each test begins with an empty list.
  SimPluginTest() {
    plugin.Poll(now);
    plugin.Startup([this](std::string_view operation, const std::string& message) { Hear(operation, message); }, true);
    RunFor(0.1);
    heard.clear();
  }
  void Hear(std::string_view operation, const std::string& message) {
    std::string line(operation.substr(2));
    // The count says how many fields of a message are kept. A value message is cut down further to
    // characteristic and digits, as in "2a37 0648", so its line doesn't show which device sent it.
    // Ids and names come out in lower case: "Sim HR" is heard as "sim hr".
    int count = operation == "OnBluetoothData" ? 4 : operation == "OnDiscoveredCharacteristic" ? 3 : 2;
    auto parts = BleMessage::Read(message, count);
    Bytes value;
    bool hasValue = count == 4 && FromBase64(parts[3], value);
    if (hasValue) parts = {parts[2]};
    for (auto& part : parts) line += " " + ShortUUID(part);
    if (hasValue) line += " " + ToHex(value);
    heard.push_back(line);
  }
  void RunFor(double seconds) {
    // May end up to one step late: 0.05 s takes three polls, which is ample for an answer due
    // after 0.02 s.
    for (double end = now + seconds; now < end;) plugin.Poll(now += 0.02);
  }
  std::vector<std::string> Take() { return std::exchange(heard, {}); }
  void Write(std::string_view bytes) {
    plugin.WriteCharacteristicWithIdentifiers("AA:BB:CC:00:00:01", FullUUID(U::Service_FitnessMachine),
                                              FullUUID(U::Characteristic_FitnessMachineControlPoint), FromHex(bytes),
                                              false);
    RunFor(0.05);
  }
  void Subscribe(const std::string& id, std::string_view service, std::string_view characteristic) {
    plugin.SubscribeToCharacteristicWithIdentifiers(id, FullUUID(service), FullUUID(characteristic), false);
    RunFor(0.05);
    heard.clear();
  }
  void Connect(const std::string& id) {
    plugin.ConnectToPeripheralWithIdentifier(id);
    // Covers the 0.3 s of connecting and the discoveries at 0.01 s each, yet ends before a first
    // measurement at the default interval of one second.
    RunFor(0.6);
  }
};

TEST_F(SimPluginTest, IsFoundAndConnectedInTheOrderOfRealDevices) {
  plugin.ScanForPeripheralsWithServiceUUIDs(std::nullopt);
  RunFor(0.3);
  plugin.StopScanning();
  // The scan tells of the other devices as well; only the trainer's five messages, which come
  // first, are compared.
  heard.resize(5);
  EXPECT_THAT(Take(),
              ElementsAre("AdvertisementDataServiceUUID aa:bb:cc:00:00:01 1826",
                          "AdvertisementDataServiceUUID aa:bb:cc:00:00:01 180a",
                          "AdvertisementDataServiceData aa:bb:cc:00:00:01 1826",
                          "DiscoveredPeripheral aa:bb:cc:00:00:01 sim trainer", "RssiUpdate aa:bb:cc:00:00:01 -58"));
  // Longer than the second between two rounds of advertising, so a scan that went on would be
  // heard.
  RunFor(2);
  EXPECT_THAT(heard, ElementsAre());
  Connect("AA:BB:CC:00:00:02");
  EXPECT_THAT(Take(),
              ElementsAre("ConnectedPeripheral aa:bb:cc:00:00:02 sim power", "DiscoveredService aa:bb:cc:00:00:02 1818",
                          "DiscoveredCharacteristic aa:bb:cc:00:00:02 1818 2a65",
                          "DiscoveredCharacteristic aa:bb:cc:00:00:02 1818 2a5d",
                          "DiscoveredCharacteristic aa:bb:cc:00:00:02 1818 2a63"));
}

TEST_F(SimPluginTest, ATrainerAnswersEachCommand) {
  Connect("AA:BB:CC:00:00:01");
  Subscribe("AA:BB:CC:00:00:01", U::Service_FitnessMachine, U::Characteristic_FitnessMachineControlPoint);
  Subscribe("AA:BB:CC:00:00:01", U::Service_FitnessMachine, U::Characteristic_FitnessMachineStatus);
  // The rows share one connection, and their order matters: the same command is refused in the
  // first row and accepted in the third, after "00" has gained control.
  const struct {
    const char* command;
    std::vector<std::string> answers;
  } cases[] = {{"05 FA 00", {"2ad9 800505"}},  // before it gave control
               {"00", {"2ad9 800001"}},
               {"05 FA 00", {"2ad9 800501", "2ada 08fa00"}},
               {"11 00 00 F4 01 00 00", {"2ad9 801101", "2ada 120000f4010000"}},
               {"04 78", {"2ad9 800401", "2ada 0778"}},
               {"05 FA", {"2ad9 800503"}},
               {"77", {"2ad9 807702"}}};
  for (auto& one : cases) {
    Write(one.command);
    std::vector<std::string> answers;
    // Only the two characteristics subscribed above can be heard here, so each line starts with
    // this prefix; measurements are dropped for want of a subscription.
    for (auto& line : Take()) answers.push_back(line.substr(strlen("BluetoothData ")));
    EXPECT_EQ(answers, one.answers) << one.command;
  }
}

TEST_F(SimPluginTest, TheRiderFollowsTheTrainer) {
  Connect("AA:BB:CC:00:00:01");
  Write("00");
  // The power stands low byte first: 2C 01 is 0x012C, or 300 W. The rider starts at 200, so he
  // must really have followed.
  Write("05 2C 01");
  RunFor(2);
  EXPECT_NEAR(plugin.rider.Watts(), 300, 5);
  // The grade is in hundredths of a percent, low byte first: 20 03 is 0x0320, or 800. Below, 18 FC
  // is 0xFC18, which as a signed number is -1000.
  Write("11 00 00 20 03 00 00");  // 8 %
  RunFor(10);
  float uphill = plugin.rider.Speed();
  EXPECT_GT(plugin.rider.Watts(), 220);
  EXPECT_LT(plugin.rider.Rpm(), 85);
  Write("11 00 00 18 FC 00 00");  // -10 %
  RunFor(10);
  EXPECT_LT(plugin.rider.Watts(), 150);
  EXPECT_GT(plugin.rider.Speed(), uphill * 3);
  plugin.rider.cadence = 0;
  RunFor(4);
  EXPECT_NEAR(plugin.rider.Watts(), 0, 1) << "nobody makes power with still legs";
}

TEST_F(SimPluginTest, ADropOutAndItsReturn) {
  std::string strap = "AA:BB:CC:00:00:03";
  Connect(strap);
  Subscribe(strap, U::Service_HeartRate, U::Characteristic_HeartRateMeasurement);
  plugin.rider.heartRate = 72;
  RunFor(1);
  // Connected after 0.3 s, the strap measures at about 1.3 s and 2.3 s; this point is near 1.7 s,
  // hence a single line. Its last byte, 48, is 72 in hexadecimal.
  EXPECT_THAT(Take(), ElementsAre("BluetoothData 2a37 0648"));
  plugin.DropOut("Sim HR", 5);
  RunFor(0.1);
  Connect(strap);  // in vain, for now
  RunFor(3);
  EXPECT_THAT(Take(), ElementsAre("DisconnectedPeripheral aa:bb:cc:00:00:03 sim hr"));
  // About 3.7 s of the 5 have gone by, so the strap returns within these two. Nobody asks again:
  // the attempt made in vain is still Wanted. Discoveries follow the connection, hence Contains.
  RunFor(2);
  EXPECT_THAT(Take(), Contains("ConnectedPeripheral aa:bb:cc:00:00:03 sim hr"));
}

}  // namespace
}  // namespace vorlix
