#include <gmock/gmock.h>

#include "app/devices/bluetooth/PluginBleBridge.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using testing::ElementsAre;
using Strings = std::vector<std::string>;

TEST(BleMessage, TokensWithTheirLengths) {
  EXPECT_EQ(BleMessage::Of({"abcd", "2:0", "Zoë 😀", ""}), "4:abcd3:2:06:Zoë 😀0:");
  EXPECT_EQ(BleMessage::Read("4:abcd3:2:06:Zoë 😀0:rest", 4), (Strings{"abcd", "2:0", "Zoë 😀", ""}));
  EXPECT_EQ(BleMessage::ReadPair("4:abcd5:xyz"), (Strings{"abcd", "xyz"})) << "the second one runs to the end";
  EXPECT_EQ(BleMessage::ReadPair("4:abcd2:Rider 7:30"), (Strings{"abcd", "Rider 7:30"}));
  for (auto* broken : {"", "abcd", "x:abcd", ":a", "-1:a1:b", "99999999999999999999:a1:b", "4:abcd5:xyz", "1:a"})
    EXPECT_EQ(BleMessage::Read(broken, 2), Strings{}) << broken;
  EXPECT_EQ(BleMessage::ReadPair("9:abcd1:x"), Strings{});
  EXPECT_EQ(BleMessage::Read("1:😀1:x", 2), Strings{}) << "half a character";
}

struct BridgeTest : testing::Test {
  Strings heard;
  BridgeTest() { World::Reset(); }
  ~BridgeTest() override { World::Reset(); }

  /// Notes what a callback got, with a word in front.
  auto Note(std::string word) {
    return [this, word](auto... values) {
      std::string line = word;
      (line.append(" ").append(Text(values)), ...);
      heard.push_back(line);
    };
  }
  static std::string Text(const std::string& text) { return text; }
  static std::string Text(const Bytes& bytes) { return ToHex(bytes); }
  Strings Take() { return std::exchange(heard, {}); }
};

TEST_F(BridgeTest, TheDummyAnswersAtOnce) {
  DummyBleBridge bridge;
  bridge.Startup(true, {Note("started"), {}, Note("state"), Note("rssi")});
  EXPECT_THAT(Take(), ElementsAre("started", "state Powered On"));
  const std::string id = "fc9cbe80-5c99-11e4-8ed6-0800200c9a66", service = "6be6bc00-5c9a-11e4-8ed6-0800200c9a66";

  bridge.ScanForPeripheralsWithServiceUUIDs({}, Note("found"));
  EXPECT_THAT(Take(), ElementsAre("found " + id + " Dummy sensor", "rssi " + id + " 94"));
  bridge.ConnectToPeripheralWithIdentifier(
      "any", {Note("connected"), Note("service"), Note("characteristic"), Note("descriptor"), Note("gone")});
  EXPECT_THAT(Take(), ElementsAre("connected " + id + " Dummy sensor", "service " + id + " " + service,
                                  "characteristic " + id + " " + service + " 43ECE40F-412E-4F68-9062-3B7C4DED1580",
                                  "characteristic " + id + " " + service + " 45A634DC-B675-4EC2-A1F9-8FDAFF8D17F5",
                                  "characteristic " + id + " " + service + " 3E9883BD-A699-4ECC-88B8-28DE32292DD8"));

  // The callback bound last hears the values of all.
  bridge.SubscribeToCharacteristicWithIdentifiers(id, service, "a", {}, Note("notified"), false);
  bridge.ReadCharacteristicWithIdentifiers(id, service, "b", Note("read"));
  for (auto* value : {"8008ff0000", "8008000000"}) {
    bridge.WriteCharacteristicWithIdentifiers("Me", "Service", "Own", {}, true, Note("written"));
    EXPECT_THAT(Take(), ElementsAre("written Me Service Own",
                                    "read Me " + service + " 3E9883BD-A699-4ECC-88B8-28DE32292DD8 " + value));
  }
}

/// Plays a platform that writes identifiers in lower case.
struct RecordingPlugin : BlePlugin {
  Strings calls;
  void Note(std::string call) { calls.push_back(std::move(call)); }
  void Startup(Receiver receiver, bool) override { m_receiver = receiver; }
  void Shutdown() override {}
  void PauseWithState(bool) override {}
  void ScanForPeripheralsWithServiceUUIDs(const UuidList& list) override { Note("scan " + list.value_or("all")); }
  void StopScanning() override {}
  void ConnectToPeripheralWithIdentifier(Text) override {}
  void DisconnectFromPeripheralWithIdentifier(Text) override {}
  void RetrieveListOfPeripheralsWithServiceUUIDs(const UuidList&) override {}
  void RetrieveListOfPeripheralsWithUUIDs(const UuidList&) override {}
  void SubscribeToCharacteristicWithIdentifiers(Text id, Text service, Text own, bool isIndication) override {
    Note(fmt::format("subscribe {} {} {} {}", id, service, own, isIndication));
  }
  void UnSubscribeFromCharacteristicWithIdentifiers(Text, Text, Text) override {}
  void ReadCharacteristicWithIdentifiers(Text, Text, Text) override {}
  void WriteCharacteristicWithIdentifiers(Text, Text, Text, ByteView, bool) override {}
  void ReadDescriptorWithIdentifiers(Text, Text, Text, Text) override {}
  void WriteDescriptorWithIdentifiers(Text, Text, Text, Text, ByteView) override {}
  void ReadRssiWithIdentifier(Text) override {}
  void Poll(double) override {}
  using BlePlugin::Tell;
};

TEST_F(BridgeTest, IdentifiersGoInSmallAndComeOutLarge) {
  auto plugin = std::make_shared<RecordingPlugin>();
  PluginBleBridge bridge(plugin);
  bridge.Startup(true, {});
  bridge.ScanForPeripheralsWithServiceUUIDs({}, {});
  bridge.ScanForPeripheralsWithServiceUUIDs(Strings{"180A", "1826"}, {});
  bridge.SubscribeToCharacteristicWithIdentifiers("Aa:1", "180D", "2A37", Note("state"), Note("value"), true);
  EXPECT_THAT(plugin->calls, ElementsAre("scan all", "scan 180a|1826", "subscribe Aa:1 180d 2a37 true"));

  bridge.ConnectToPeripheralWithIdentifier("Aa:1", {Note("connected"), Note("service"), {}, {}, {}});
  plugin->Tell("OnConnectedPeripheral", {"aa:1", "My strap"});
  plugin->Tell("OnDiscoveredService", {"aa:1", "180d"});
  plugin->Tell("OnDiscoveredCharacteristic", {"aa:1", "180d", "2a37"});  // nobody listens
  plugin->Tell("OnDidWriteDescriptor", {"aa:1", "180d", "2a37", "00002902-0000-1000-8000-00805f9b34fb"});
  plugin->Tell("OnBluetoothData", {"aa:1", "180d", "2a37", "Bkg="});
  plugin->Tell("OnBluetoothData", {"aa:1", "180d", "2a37", ""});
  plugin->Tell("OnBluetoothData", {"aa:1", "180d", "2a37", "no base"});
  plugin->Tell("OnSomethingElse", {"aa:1"});
  EXPECT_THAT(heard, ElementsAre("connected AA:1 My strap", "service AA:1 180D", "state AA:1 180D 2A37",
                                 "value AA:1 180D 2A37 0648"));
}

}  // namespace
}  // namespace vorlix
