// The device pages with the library that drives them and simulated devices around.
#include <gmock/gmock.h>

#include "app/core/VorlixResource.h"
#include "app/core/VorlixSystem.h"
#include "app/devices/DeviceLogic.h"
#include "app/devices/SimPlugin.h"
#include "app/devices/UI_BleToast.h"
#include "app/devices/pages/UI_DevicePage.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Digest.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "engine/script/Interpreter.h"
#include "engine/ui/Widgets.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {
namespace {

using testing::HasSubstr;
using testing::StartsWith;

struct PagesTest : testing::Test {
  fs::path data = fs::temp_directory_path() / ("device-pages" + ToHex(RandomBytes(6)));
  std::unique_ptr<Interpreter> library;
  SimPlugin* sim = nullptr;
  Object* canvas = nullptr;
  Object* page = nullptr;
  std::string errors;

  PagesTest() {
    NewApp();
    Config::Set("data.folder", data.string());
    Config::Set("devices", "simulated");
    for (auto* name : {"UI_DevicePage", "Btn_DeviceItem", "Btn_ManufacturerScan"}) PackPage(name);
    Log::SetListener([this](Log::Level level, const std::string& text) {
      if (level == Log::Level::Error) errors += text + "\n";
    });
    Start();
  }
  ~PagesTest() override {
    EXPECT_EQ(errors, "");
    World::Reset();
    library.reset();
    VorlixSystem::Resource = nullptr;
    Log::SetListener({});
    NewApp();
    Delete(data);
  }

  static std::string Read(const std::string& file) { return ReadFile(fs::path(SOURCE_FOLDER) / file).value(); }
  void PackPage(const std::string& name) {
    BundleWriter bundle;
    bundle.Add(name, "template", Read("content/templates/ui/" + name + ".xml"));
    for (auto& part : ListFiles(fs::path(SOURCE_FOLDER) / "content/templates/parts/devices", ".xml"))
      bundle.Add(part.filename(), "part", ReadFile(part).value());
    WriteFile(data / "System/Resource" / Bundle::FileName("UI", name), bundle.Write(0));
  }

  /// As the app does; what was remembered stays.
  void Start() {
    World::Reset();
    Clock::Drive(DateTime::Of(2025, 6, 11, 8));
    Canvas::SetScreenSize({1920, 1080});
    auto& resource = Object::Make("VorlixSystem").Add<VorlixResource>();
    resource.SetEnvironment(false, "");
    resource.Initialize(false, 0, {});
    VorlixSystem::Resource = resource;
    canvas = &Object::Make("MainUI");
    canvas->Add<Canvas>();
    Object::Make("Toast", canvas).Add<Button>();
    canvas->Find("Toast")->Add<UI_BleToast>();
    Object::Make("Devices").Add<BleManager>();
    sim = Registry().BleAction->GetSimulation();
    sim->rider.heartRate = 72;

    library = std::make_unique<Interpreter>();
    std::string text;
    for (auto& file : ListFiles(fs::path(SOURCE_FOLDER) / "logic/BleDevice", ".lua"))
      text += "do " + ReadFile(file).value() + "\nend\n";
    library->Load("BleDevice", text);
    library->Find("BleDevice", "BleManagerAction")->CallStatic("BleManagerActionInit");
    library->Find("BleDevice", "DeviceConnection")->CallStatic("DeviceConnectionActionInit");
    RunFor(0.1);
  }
  void OpenPage() {
    auto made = VorlixSystem::Resource->GetUI("UI_DevicePage");
    ASSERT_EQ(Join(made->MissingChildren(), "\n"), "");
    page = &made->Make(canvas);
    page->Get<UI_DevicePage>()->Init();
    library->Find("BleDevice", "DeviceConnection")->CallStatic("DeviceConnectionInit");
    page->Get<UI_DevicePage>()->Open();
    RunFor(0.3);
  }

  static BleManager& Registry() { return *BleManager::Instance; }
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
  std::string TextAt(const std::string& path) { return At(path).Get<Text>()->GetText(); }
  bool IsShown(const std::string& path) { return At(path).IsActiveInHierarchy(); }
  /// By taps alone, as a rider does.
  void Pair(const std::string& row, const std::string& device) {
    Click("UI_DeviceConnection/" + row + "/Btn_Scan");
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
  EXPECT_EQ(TextAt(cycling + "Device_Power/Device_Data"), "200<size=42>w</size>");
  EXPECT_EQ(TextAt(cycling + "Device_Cadence/Device_Data"), "90<size=42>rpm</size>");
  EXPECT_FALSE(IsShown(cycling + "Device_Power/Btn_Scan"));
  EXPECT_TRUE(IsShown(cycling + "Device_Power/Vorlix Speed"));
  EXPECT_FALSE(IsShown(cycling + "Device_Speed/Vorlix Speed"));
  EXPECT_TRUE(IsShown("UI_DeviceConnection/SportType/BtnCycling/On"));

  Click("UI_DeviceConnection/SportType/BtnHealth");
  Pair("Type_Health/Device_HeartRate", "Sim HR");
  EXPECT_EQ(TextAt("UI_DeviceConnection/Type_Health/Device_HeartRate/Device_Data"), "72<size=42>bpm</size>");
}

}  // namespace
}  // namespace vorlix
