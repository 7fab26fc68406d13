#include <gmock/gmock.h>

#include "app/core/resources/FileServer_test.h"
#include "app/devices/BleManager.h"
#include "app/devices/DeviceConnections.h"
#include "app/devices/firmware/DFUManager.h"
#include "app/devices/simulated/SimPlugin.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/values/Digest.h"
#include "engine/base/values/Text.h"
#include "engine/net/Http.h"
#include "engine/net/Settings.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using Role = UIDeviceType;
const std::string Trainer = "AA:BB:CC:00:00:01";

Bytes Image() {
  std::string image = "Sim Trainer firmware 1.1.0\n";
  for (int i = 0; image.size() < 1013; ++i) image += std::to_string(i * i);
  return Bytes(image.begin(), image.end());
}

TEST(FirmwarePackageTest, OnlyASoundPackageIsTaken) {
  const Bytes packed = FirmwarePackage::Write(AsBytes("123456789"));
  const auto package = FirmwarePackage::Read(packed);
  EXPECT_EQ(AsText(package.image), "123456789");
  EXPECT_ANY_THROW(FirmwarePackage::Read(AsBytes("no archive")));
  EXPECT_ANY_THROW(FirmwarePackage::Read(ByteView(packed).first(packed.size() / 2)));
  Bytes changed = packed;  // one byte of the image; the archive has it compressed or as it is
  const auto place = std::search(changed.begin(), changed.end(), packed.begin() + 30, packed.begin() + 34);
  for (size_t i = size_t(place - changed.begin()); i < changed.size() / 2; i += 7) changed[i] ^= 0x55;
  EXPECT_ANY_THROW(FirmwarePackage::Read(changed));

  ByteWriter signedPacket;
  signedPacket.PutBytes(FromHex("ffff ffff ffffffff 0100 feff 0200 09000000"));
  signedPacket.PutBytes(Sha256(package.image));
  signedPacket.PutBytes(Bytes(64, 7));
  EXPECT_TRUE((FirmwarePackage{signedPacket.data, package.image}.IsAnnounced()));
  EXPECT_FALSE((FirmwarePackage{signedPacket.data, Image()}.IsAnnounced()));
}

struct DfuTest : FileServer {
  DfuTest() {
    files["firmware.zip"] = AsText(FirmwarePackage::Write(Image()));
    files["bad.zip"] = "PK";
    Settings::Open("");
    Config::Set("data.folder", folder.string());
    Config::Set("devices", "simulated");
    StartApp();
    sim->Find("Sim Power")->id = "AA:BB:CC:00:00:12";  // the next one is the trainer's
    RunFor(0.1);
    Registry().Connections->Scan(Role::SmartTrainer);
    RunFor(0.5);
    Registry().PressUIToConnectAction(Trainer, Role::SmartTrainer, DeviceSource::Ble);
    RunFor(3);
  }
  ~DfuTest() override {
    World::Reset();
    Http::Reset();
    Config::Reset();
  }
  void StartApp() {
    Clock::Drive(DateTime::Of(2024, 3, 1, 8));
    Object::Make("Devices").Add<BleManager>();
    sim = Registry().BleAction->GetSimulation();
    trainer = sim->Find<SimTrainer>(Trainer);
  }
  static BleManager& Registry() { return *BleManager::Instance; }
  void RunFor(double seconds) {
    for (double end = Clock::RealTime() + seconds; Clock::RealTime() < end - 0.001;) Frame();
  }
  void Frame() {
    Http::Poll(Http::InFlight() ? 0.1 : 0);
    World::RunFrame(0.02);
  }
  /// "done" or what went wrong.
  std::string Update(const std::string& file = "firmware.zip") {
    Registry().BleInfoData.GetData(Trainer)->NewFirmware_url = address + file;
    std::string end;
    progress = 0;
    DFUManager::dfu->DFU_Click(
        Trainer, {}, [&] { end = "done"; }, [&](std::string problem) { end = problem; },
        [&](float now) { progress = now; });
    for (int i = 0; end.empty() && i < 20000; ++i) Frame();
    return end;
  }
  void ExpectBack(const std::string& version) {
    RunFor(15);
    EXPECT_EQ(Registry().GetChosen(Role::SmartTrainer), Trainer) << "it has its role again";
    EXPECT_EQ(Registry().GetBleData().Watt > 0, true);
    EXPECT_EQ(Registry().BleInfoData.GetData(Trainer)->Firmware_revision, version);
  }

  SimPlugin* sim = nullptr;
  SimTrainer* trainer = nullptr;
  float progress = 0;
};

TEST_F(DfuTest, TheImageArrivesToTheLastByte) {
  trainer->loader.isNextAddress = true;  // as many bootloaders call themselves
  EXPECT_EQ(Update(), "done");
  EXPECT_EQ(AsText(trainer->loader.image), AsText(Image()));
  EXPECT_EQ(progress, 1);
  ExpectBack("1.1.0");
}

TEST_F(DfuTest, WhatGetsLostIsMadeGood) {
  for (auto spoil : std::vector<std::function<void()>>{[&] { trainer->loader.losesPacket = 17; },
                                                       [&] { trainer->loader.breaksAt = 25; }}) {
    spoil();
    EXPECT_EQ(Update(), "done");
    EXPECT_EQ(AsText(trainer->loader.image), AsText(Image()));
    ExpectBack("1.1.0");
  }
}

TEST_F(DfuTest, WhatDropsOutMeanwhileComesBackToo) {
  const std::string strap = sim->Find("Sim HR")->id;
  Registry().PressUIToConnectAction(strap, Role::HeartRate, DeviceSource::Ble);
  RunFor(3);
  Registry().BleInfoData.GetData(Trainer)->NewFirmware_url = address + "firmware.zip";
  DFUManager::dfu->DFU_Click(Trainer, {}, {}, {}, [&](float now) { progress = now; });
  while (progress < 0.5f) Frame();
  sim->DropOut("Sim HR", 1);
  RunFor(60);
  EXPECT_EQ(Registry().GetChosen(Role::HeartRate), strap);
  EXPECT_GT(Registry().GetBleData().BPM, 0);
  ExpectBack("1.1.0");
}

TEST_F(DfuTest, ATrainerThatRefusesRidesOnAndCanBeUpdatedLater) {
  EXPECT_NE(Update("bad.zip"), "done");
  EXPECT_NE(Update("none.zip"), "done");
  EXPECT_FALSE(trainer->loader.isOn) << "it hasn't been touched";
  trainer->loader.refuses = true;
  EXPECT_NE(Update(), "done");
  ExpectBack("1.0.0");
  trainer->loader.refuses = false;
  files.clear();
  EXPECT_EQ(Update(), "done") << "it's kept";
  ExpectBack("1.1.0");
  EXPECT_EQ(Update(), "done") << "also once a trainer has it";
  ExpectBack("1.1.0");
  Registry().BleInfoData.GetData(Trainer)->NewFirmware_revision = "1.2.0";
  EXPECT_NE(Update(), "done") << "but it isn't the next version";
}

TEST_F(DfuTest, AnUpdateThatTheAppDidNotSurviveGoesOn) {
  for (bool isNextAddress : {false, true}) {
    Registry().BleInfoData.GetData(Trainer)->NewFirmware_url = address + "firmware.zip";
    DFUManager::dfu->DFU_Click(Trainer, {}, {}, {}, [&](float now) { progress = now; });
    for (progress = 0; progress < 0.5f;) Frame();
    World::Reset();
    const auto offline = std::exchange(files, {});
    StartApp();
    trainer->loader.isOn = true, trainer->loader.isNextAddress = isNextAddress;
    trainer->OnDisconnected(sim->rider);  // it's as the app left it
    RunFor(isNextAddress ? 1 : 15);       // under its own address it's connected like any day
    if (isNextAddress) Registry().Connections->Scan(Role::SmartTrainer);
    RunFor(60);
    EXPECT_EQ(AsText(trainer->loader.image), AsText(Image()));
    EXPECT_FALSE(DFUManager::dfu->IsUpdating());
    ExpectBack("1.1.0");
    files = offline;
  }
}

}  // namespace
}  // namespace vorlix
