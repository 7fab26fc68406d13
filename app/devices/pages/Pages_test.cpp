// The device pages with the library that drives them and simulated devices around.
#include <gmock/gmock.h>

#include "app/core/VorlixSystem.h"
#include "app/core/resources/Catalogues.h"
#include "app/core/resources/VorlixResource.h"
#include "app/devices/DeviceConnections.h"
#include "app/devices/Readings.h"
#include "app/devices/pages/UI_DevicePage.h"
#include "app/devices/simulated/SimPlugin.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/TestPage_test.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/script/Interpreter.h"

namespace vorlix {
namespace {

struct PagesTest : TestPage {
  fs::path data = fs::temp_directory_path() / ("device-pages" + ToHex(RandomBytes(6)));
  Interpreter library;
  SimPlugin* sim = nullptr;
  std::string errors;

  PagesTest() {
    Config::Set("data.folder", data.string());
    Config::Set("devices", "simulated");
    Clock::Drive(DateTime::Of(2025, 6, 11, 8));
    Log::SetListener([this](Log::Level level, const std::string& text) {
      if (level == Log::Level::Error) errors += text + "\n";
    });
    for (auto* row : {"Btn_DeviceItem", "Btn_ManufacturerScan"}) Pack(row);
    auto& resource = Object::Make("VorlixSystem").Add<VorlixResource>();
    resource.SetEnvironment(false, "");
    resource.Initialize(false, 0, {});
    VorlixSystem::Resource = resource;
    Object::Make("Service").Add<VorlixDomain>();  // out of reach
    Object::Make("Devices").Add<BleManager>();
    sim = Registry().BleAction->GetSimulation();
    sim->rider.heartRate = 72;

    std::string text;
    for (auto& file : ListFiles(fs::path(SOURCE_FOLDER) / "logic/BleDevice", ".lua"))
      text += "do " + ReadFile(file).value() + "\nend\n";
    library.Load("BleDevice", text);
    library.Find("BleDevice", "BleManagerAction")->CallStatic("BleManagerActionInit");
    library.Find("BleDevice", "DeviceConnection")->CallStatic("DeviceConnectionActionInit");
    RunFor(0.1);
  }
  ~PagesTest() override {
    EXPECT_EQ(errors, "");
    Log::SetListener({});
    World::Reset();  // before the library
    VorlixSystem::Resource = nullptr;
    SlopeInfo::Data().TrainerList.clear();
    Delete(data);
  }

  void Pack(const std::string& name) {
    BundleWriter bundle;
    bundle.Add(name, "template", ReadFile(fs::path(SOURCE_FOLDER) / "content/templates/ui" / (name + ".xml")).value());
    WriteFile(data / "System/Resource" / Bundle::FileName("UI", name), bundle.Write(0));
  }
  /// As the app does.
  void OpenPage() {
    auto& view = MakeView<UI_DevicePage>("ui/UI_DevicePage.xml");
    view.Init();
    library.Find("BleDevice", "DeviceConnection")->CallStatic("DeviceConnectionInit");
    view.Open();
    RunFor(0.3);
  }

  static BleManager& Registry() { return *BleManager::Instance; }
  static constexpr const char* Nearby = "UI_SelectYourSmartTrianer/Scroll View/Viewport/Content/Btn_Scan";
  void RunFor(double seconds) {
    for (double end = Clock::RealTime() + seconds; Clock::RealTime() < end - 0.001;) World::RunFrame(0.02);
  }
  Object& At(const std::string& path) {
    auto* found = page->Find(path);
    if (!found) throw std::runtime_error("there's no " + path);
    return *found;
  }
  void Click(const std::string& path) {
    ASSERT_TRUE(At(path).IsActiveInHierarchy()) << path;
    EventSystem::Click(At(path));
    RunFor(0.1);
  }
  static std::string Said(const char* key) { return LanguageManager::Instance().GetValue(key); }
  /// By taps alone, as a rider does.
  void Pair(const std::string& row, const std::string& device) {
    Click("UI_DeviceConnection/" + row + "/Btn_Scan");
    if (row.ends_with("SmartTrainer")) Click(Nearby);
    RunFor(1);
    Click("UI_DeviceList/Scroll View/Viewport/Content/" + device + "/btn");
    RunFor(3);
    EXPECT_TRUE(IsShown("UI_DeviceConnection")) << "back by itself after " << device;
  }
};

TEST_F(PagesTest, ATapPairsAndTheValueIsThere) {
  OpenPage();
  const std::string cycling = "UI_DeviceConnection/Type_Cycling/";
  EXPECT_FALSE(IsShown(cycling + "Device_Power/Device_Data"));
  Pair("Type_Cycling/Device_SmartTrainer", "Sim Trainer");
  EXPECT_EQ(TextOf(cycling + "Device_Power/Device_Data"), "200<size=42>w</size>");
  EXPECT_EQ(TextOf(cycling + "Device_Cadence/Device_Data"), "90<size=42>rpm</size>");
  EXPECT_FALSE(IsShown(cycling + "Device_Power/Btn_Scan"));
  EXPECT_TRUE(IsShown(cycling + "Device_Power/Vorlix Speed"));
  EXPECT_FALSE(IsShown(cycling + "Device_Speed/Vorlix Speed"));
  EXPECT_TRUE(IsShown("UI_DeviceConnection/SportType/BtnCycling/On"));

  Click("UI_DeviceConnection/SportType/BtnHealth");
  Pair("Type_Health/Device_HeartRate", "Sim HR");
  EXPECT_EQ(TextOf("UI_DeviceConnection/Type_Health/Device_HeartRate/Device_Data"), "72<size=42>bpm</size>");
}

TEST_F(PagesTest, WithoutBluetoothTheOtherWaysAreSearched) {
  OpenPage();
  Registry().BleAction->isOff = true;
  Click("UI_DeviceConnection/Type_Cycling/Device_Power/Btn_Scan");
  EXPECT_EQ(TextOf("UI_DeviceList/Title"), Said("DEVICE_LIST_NO_BLUETOOTH"));
  Registry().BleAction->BuildIntoBike();
  Click("UI_DeviceList/Btn_Rescan");
  EXPECT_EQ(TextOf("UI_DeviceList/Title"), Said("DATA_HEAD_POWER"));
}

TEST_F(PagesTest, AListSaysWhatHappens) {
  OpenPage();
  const std::string items = "UI_DeviceList/Scroll View/Viewport/Content/";
  sim->DropOut("Sim HR", 7);
  Click("UI_DeviceConnection/SportType/BtnHealth");
  Click("UI_DeviceConnection/Type_Health/Device_HeartRate/Btn_Scan");
  EXPECT_FALSE(IsShown("UI_DeviceConnection"));
  EXPECT_EQ(TextOf("UI_DeviceList/Btn_Rescan/Text"), Said("BTN_LABEL_SCANNING"));
  RunFor(6);
  EXPECT_EQ(TextOf("UI_DeviceList/Title"), Said("DEVICE_LIST_NOTHING"));

  RunFor(2);
  Click("UI_DeviceList/Btn_Rescan");
  RunFor(1);
  EXPECT_EQ(TextOf("UI_DeviceList/Title"), Said("DATA_HEAD_HR"));
  sim->DropOut("Sim HR", 8);
  Click(items + "Sim HR/btn");
  EXPECT_TRUE(IsShown(items + "Sim HR/DEVICE_CONN_STATE_PAIRING"));
  RunFor(6);
  EXPECT_EQ(TextOf("UI_DeviceList/Title"), Said("DEVICE_LIST_NO_ANSWER"));
  RunFor(3);
  Click(items + "Sim HR/btn");  // and again
  RunFor(3);
  EXPECT_EQ(Registry().GetBleData().BPM, 72);
}

TEST_F(PagesTest, TheWayBack) {
  Registry().SetBleRecordInfo("AA:BB:CC:00:00:99", "At home", DeviceSource::Ble, "");
  Registry().SetBleRecord(BleRecord::Type::HeartRate);
  OpenPage();
  auto& view = *page->Get<UI_DevicePage>();
  EXPECT_TRUE(IsShown("Button Group/AutoPair_button"));
  Click("UI_DeviceConnection/Type_Cycling/Device_Power/Btn_Scan");
  RunFor(0.3);
  EXPECT_FALSE(IsShown("Button Group/AutoPair_button"));
  auto& autoPair = *At("UI_DeviceConnection/CHECKBOX_LABEL_AUTO_PAIR/Toggle").Get<Toggle>();
  EXPECT_TRUE(autoPair.Changed.IsEmpty()) << "each return binds it anew";
  Click("Btn_Back");
  RunFor(0.3);
  EXPECT_FALSE(autoPair.Changed.IsEmpty());
  EXPECT_TRUE(IsShown("Button Group/AutoPair_button"));
  EXPECT_EQ(view.GetDevicePage(), UI_DevicePage::DevicePage::Connection);
  EXPECT_TRUE(IsShown("UI_DeviceConnection"));
  EXPECT_FALSE(Registry().BleAction->isScan) << "nobody looks at it any more";
  EXPECT_EQ(TextOf("UI_DeviceList/Btn_Rescan/Text"), Said("BTN_LABEL_SCAN"));

  Ref<Object> old = page;
  Click("Btn_Back");
  EXPECT_FALSE(old);
}

TEST_F(PagesTest, TabsOfTheRidesSportAndOthers) {
  struct {
    std::optional<SportMode> ride;
    const char* first;
    int cycling, running, health;  // calls after a tap on each
  } cases[] = {{std::nullopt, "Type_Cycling", 0, 1, 2},
               {SportMode::Cycling, "Type_Cycling", 0, 1, 2},
               {SportMode::Running, "Type_Running", 1, 1, 2}};
  for (auto& one : cases) {
    Registry().GetRideSport = [&] { return one.ride; };
    OpenPage();
    EXPECT_TRUE(IsShown("UI_DeviceConnection/" + std::string(one.first)));
    int calls = 0;
    page->Get<UI_DevicePage>()->OnClickSportType = [&] { ++calls; };
    Click("UI_DeviceConnection/SportType/BtnCycling");
    EXPECT_EQ(calls, one.cycling);
    Click("UI_DeviceConnection/SportType/BtnRunning");
    EXPECT_EQ(calls, one.running);
    Click("UI_DeviceConnection/SportType/BtnHealth");
    EXPECT_EQ(calls, one.health);
    Click("Btn_Back");
  }
}

TEST_F(PagesTest, ARunnerFindsHisTreadmillAndItsPage) {
  OpenPage();
  Click("UI_DeviceConnection/SportType/BtnRunning");
  Click("UI_DeviceConnection/Type_Running/Device_SmartTreadmill/Btn_Scan");
  RunFor(1);
  auto& found = At("UI_DeviceList/Scroll View/Viewport/Content").GetChildren();
  ASSERT_EQ(found.size(), 1u) << "no bike among them";
  EXPECT_EQ(found[0]->GetName(), "Sim Treadmill");
  Click("UI_DeviceList/Scroll View/Viewport/Content/Sim Treadmill/btn");
  RunFor(3);
  EXPECT_EQ(GetOwnSport(), SportMode::Running);
  Click("Btn_Back");

  // Among the trainers there's none.
  Registry().PressUIToDisConnect("AA:BB:CC:00:00:06");
  RunFor(5);
  OpenPage();
  Click("UI_DeviceConnection/SportType/BtnCycling");
  Click("UI_DeviceConnection/Type_Cycling/Device_SmartTrainer/Btn_Scan");
  Click(Nearby);
  RunFor(1);
  auto& trainers = At("UI_DeviceList/Scroll View/Viewport/Content").GetChildren();
  ASSERT_EQ(trainers.size(), 1u);
  EXPECT_EQ(trainers[0]->GetName(), "Sim Trainer");
  Click("Btn_Back");
  Click("UI_DeviceConnection/SportType/BtnRunning");
  Pair("Type_Running/Device_SmartTreadmill", "Sim Treadmill");
  EXPECT_TRUE(IsShown("UI_DeviceConnection/Type_Running/Device_Speed/Device_Data"));
  Click("Btn_Back");

  sim->DropOut("Sim Treadmill", 1e6);
  RunFor(1);
  EXPECT_EQ(GetOwnSport(), SportMode::Running) << "it's his all the same";
  OpenPage();
  Pair("Type_Cycling/Device_Power", "Sim Power");
  EXPECT_EQ(GetOwnSport(), SportMode::Cycling) << "that's what is here";
}

TEST_F(PagesTest, RowsShowTheirOwnDevice) {
  OpenPage();
  auto row = [&](const std::string& path) -> UI_Device& { return *At("UI_DeviceConnection/" + path).Get<UI_Device>(); };
  auto info = std::make_shared<BleBase>();
  info->Peripheral_ID = "X";
  info->Peripheral_name = "<color=#000000>X";
  ChannelDataBase data;
  data.Grade = 150;
  data.Speed = 25.456f;
  data.SPM = 171;
  const std::pair<const char*, const char*> values[] = {
      {"Type_Cycling/Device_SmartTrainer", "150<size=42>w Target</size>"},
      {"Type_Cycling/Device_Speed", "25.46<size=42>kph</size>"},
      {"Type_Running/Device_FootPod", "171<size=42>spm</size>"}};
  for (auto& [path, value] : values) {
    row(path).ConnectedInit(info);
    row(path).DataUpdate("X", data);
    row(path).DataUpdate("Y", {});
    EXPECT_EQ(TextOf("UI_DeviceConnection/" + std::string(path) + "/Device_Data"), value);
  }
  auto& name = *At("UI_DeviceConnection/Type_Cycling/Device_Speed/Device_Name").Get<Text>();
  EXPECT_EQ(name.LayOut(name.GetText()).Glyphs().size(), 16u) << "what looks like a tag is read as it is";

  const std::string icons = "UI_DeviceConnection/Type_Cycling/Device_Speed/Select/Connect/Connect Group/Icon_";
  for (auto source : {DeviceSource::AntPhone, DeviceSource::Serial}) {
    info->Source = source;
    row("Type_Cycling/Device_Speed").ConnectedInit(info);
    EXPECT_EQ(At(icons + "antPlus").IsActive(), IsAnt(source));
    EXPECT_EQ(At(icons + "ble").IsActive(), !IsAnt(source)) << "and not what the last device had";
  }

  auto& trainer = row("Type_Cycling/Device_SmartTrainer");
  auto updatable = std::make_shared<BleBase>();
  updatable->Partner_level = 1;
  for (auto& [device, isShown] : {std::pair(updatable, true), {info, false}}) {
    trainer.ConnectedInit(device);
    EXPECT_EQ(IsShown("UI_DeviceConnection/Type_Cycling/Device_SmartTrainer/Firmware Group"), isShown);
  }

  // The first value of any waiting row ends the wait of all.
  auto &power = row("Type_Cycling/Device_Power"), &speed = row("Type_Cycling/Device_Speed");
  speed.ConnectedInit(info);
  power.OpenAutoPairing(true);
  speed.OpenAutoPairing(true);
  RunFor(1);
  EXPECT_TRUE(IsShown("UI_DeviceConnection/Type_Cycling/Device_Power/DEVICE_CONN_STATE_SYNCING"));
  speed.DataUpdate("X", data);
  RunFor(1.2);
  EXPECT_TRUE(IsShown("UI_DeviceConnection/Type_Cycling/Device_Power/Btn_Scan"));
  EXPECT_FALSE(IsShown("UI_DeviceConnection/Type_Cycling/Device_Speed/Btn_Scan")) << "it has a device";
}

TEST_F(PagesTest, TheDetailOfATrainer) {
  Registry().GetTrainerGrades = [](auto&) {  // it feels steeper than others
    std::vector<float> grades;
    for (int grade = 25; grade >= -25; --grade) grades.push_back(float(grade) * 0.8f);
    return grades;
  };
  OpenPage();
  Pair("Type_Cycling/Device_SmartTrainer", "Sim Trainer");
  Click("UI_DeviceConnection/Type_Cycling/Device_Cadence/Select");
  EXPECT_TRUE(Registry().isOpenDetailUI);
  Click("UI_DeviceDetail/Device Info/Vorlix Speed/Speed Use/Btn_Use");
  Click("UI_DeviceDetail/Btn_Back");
  EXPECT_FALSE(Registry().isOpenDetailUI);
  EXPECT_EQ(Registry().GetSpeedMode(), SpeedMode::Cadence);
  RunFor(0.2);  // until the page looks again
  EXPECT_TRUE(IsShown("UI_DeviceConnection/Type_Cycling/Device_Cadence/Vorlix Speed"));

  auto& trainer = *Registry().Connections->GetDevice(Registry().GetChosen(UIDeviceType::SmartTrainer));
  const std::string grades = "UI_DeviceDetail/Device Info/Grade Group/";
  Click("UI_DeviceConnection/Type_Cycling/Device_SmartTrainer/Select");
  EXPECT_EQ(trainer.SlopeConversion(5), 4);
  Click(grades + "Change Smart Grade/Btn_Reset");
  EXPECT_EQ(trainer.SlopeConversion(5), 5);
  Click(grades + "Btn_Activate");
  Click("UI_ActivateSmartGrade/Btn_Ok");
  EXPECT_EQ(trainer.SlopeConversion(5), 4);
  Registry().GetTrainerGrades = [](auto&) {  // like any other
    std::vector<float> grades;
    for (int grade = 25; grade >= -25; --grade) grades.push_back(float(grade));
    return grades;
  };
  EXPECT_FALSE(trainer.HasSmartGrade()) << "there's nothing to choose";
  Click(grades + "Change Smart Grade/Btn_Change");
  EXPECT_FALSE(IsShown("UI_DeviceDetail")) << "he looks for another trainer";
  Click("Btn_Back");
  Click("UI_DeviceConnection/Type_Cycling/Device_SmartTrainer/Select");

  Click("UI_DeviceDetail/Btn_Disconnect");
  EXPECT_TRUE(IsShown("UI_DeviceConnection/Type_Cycling/Device_Power/Btn_Scan")) << "at once, though it takes a while";
  RunFor(5);
  EXPECT_THAT(Registry().deviceId, testing::IsEmpty()) << "and it doesn't come back by itself";
  EXPECT_FALSE(IsShown("UI_DeviceConnection/SportType/BtnCycling/On"));
  EXPECT_TRUE(IsShown("Button Group/AutoPair_button"));
  Click("Button Group/AutoPair_button");
  RunFor(3);
  EXPECT_FALSE(IsShown("UI_DeviceConnection/Type_Cycling/Device_Power/Btn_Scan")) << "unless it's called";

  Click("UI_DeviceConnection/Type_Cycling/Device_SmartTrainer/Select");
  EXPECT_TRUE(Registry().isOpenDetailUI);
  page->Destroy();  // signed out from elsewhere
  RunFor(0.1);
  EXPECT_FALSE(Registry().isOpenDetailUI);
}

TEST_F(PagesTest, AMakerNarrowsTheSearch) {
  SlopeInfo::Data().TrainerList = {"SIM_DEFAULT", "KESTREL_ONE", "KESTREL_TWO", "VORLIX_SIM TRAINER"};
  OpenPage();
  const std::string content = "UI_SelectYourSmartTrianer/Scroll View/Viewport/Content/";
  struct OldTrainer : SimPeripheral {
    OldTrainer() : SimPeripheral("C4:DE:E2:00:00:01", "Garage", {BleUUID::TacxServiceUUID}) {}
    std::vector<Report> Measure(const SimRider&) override { return {}; }
  };
  sim->Add(std::make_unique<OldTrainer>());
  for (auto [maker, found] : {std::pair("KESTREL", 0), {"SIM", 1}, {"VORLIX", 1}, {"TACX", 1}}) {
    Click("UI_DeviceConnection/Type_Cycling/Device_SmartTrainer/Btn_Scan");
    Click(content + maker);
    RunFor(1);
    EXPECT_EQ(At("UI_DeviceList/Scroll View/Viewport/Content").GetChildren().size(),
              found)
        << maker;  // by its name or its model's, or by its language whatever it's called
    Click("Btn_Back");
  }

  auto& selection = *page->Get<UI_DevicePage>()->UI_SelectSmartTrianer;
  selection.SetManufacturerScan({"A", "B", "C", "D", "E", "F", "G"}, std::vector<Sprite>(7), {});
  EXPECT_EQ(Rectangle::On(At(content + "G"))->GetPosition(), Vec2(-434, 23));
  EXPECT_EQ(Rectangle::On(At(content + "Btn_Scan"))->GetPosition().y, -162);
}

}  // namespace
}  // namespace vorlix
