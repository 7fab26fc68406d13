#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/core/VorlixSystem.h"
#include "app/hotupdate/Modules.h"
#include "app/hotupdate/VorlixLogic.h"
#include "engine/base/Config.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/scene/World.h"
#include "engine/script/Library.h"

namespace vorlix {
namespace {

using testing::HasSubstr;

// The key pair of RFC 8032's first test.
const Bytes privateKey = FromHex("9d61b19deffd5a60ba844af492ec2cc44449c5697b326919703bac031cae7f60");
const Bytes publicKey = FromHex("d75a980182b10ab7d54bfed3c964073a0ee172f3daa62325af021a68f707511a");

struct HotupdateTest : testing::Test {
  HotupdateTest() {
    World::Reset();
    Config::Reset();
    Config::Set("scripts.publicKey", ToBase64(publicKey));
    Log::SetListener([this](Log::Level, const std::string& text) { log += text + "\n"; });
  }
  ~HotupdateTest() override {
    World::Reset();
    Log::SetListener({});
    Config::Reset();
  }
  void Pack(const std::string& library, const std::string& text) {
    files[library + ".dll"] = text;
    files[library + ".dll.mdb"] = SealLibrary(library, text, {{1, library + ".lua"}}, privateKey);
  }
  VorlixLogic& Start() {
    auto& logic = Object::Make("VorlixSystem").Add<VorlixLogic>();
    logic.Init(
        [this](const std::string& name) { return files.count(name) ? std::optional(files[name]) : std::nullopt; });
    return logic;
  }
  std::map<std::string, std::string> files;
  std::string log;
};

TEST_F(HotupdateTest, SignedLibrariesAnswerTheirModules) {
  Pack("HotfixPowerSpeed", "local Model = HotfixPowerSpeed HotfixPowerSpeed = {new = function() return Model() end}");
  Pack("LogicGroupRide", "LogicGroupRide = {SpeedBoost = function(own, ahead, distance) return ahead - own end}");
  Pack("MyPlans", "ERG = {} Plans = {} MyPlans = {} function Plans.SetComRate(id, rate, done) done() end");
  Pack("LogicLogin", "LogicLogin = {}\nfunction LogicLogin.OpenSignInPage() error('no page') end");
  Pack("BleDevice", "BleDevice = {new = function() error('no radio') end}");
  Start();
  EXPECT_THAT(log, HasSubstr("no radio")) << "and the libraries after it are there all the same";
  auto& model = PowerSpeedModule::Instance();
  model.SetRiderWeight(70);
  model.SetBikeWeight(9);
  EXPECT_NEAR(model.GetSteadySpeed(200), 33.66, 0.05);
  model.Instantiate();
  EXPECT_EQ(GroupRideModule::Instance().SpeedBoost(30, 32, 4), 2);
  try {
    LoginModule::Instance().OpenSignInPage();
    FAIL();
  } catch (const std::exception& error) {
    EXPECT_THAT(error.what(), HasSubstr("LogicLogin.lua:2: no page"));
  }
  EXPECT_THAT(log, HasSubstr("StoreModule Initialization"));
}

// In the group's own library. He has the legs for 12 km/h, the one ahead rides 23.
TEST_F(HotupdateTest, WhoeverIsPulledAlongStaysBehindTheWheelWithoutAJerk) {
  Pack("LogicGroupRide", ReadFile(fs::path(SOURCE_FOLDER) / "logic/LogicGroupRide/LogicGroupRide.lua").value());
  Start();
  float gap = 80, last = 27;
  for (int frame = 0; frame < 60 * 600; ++frame) {
    const float speed = 12 + GroupRideModule::Instance().SpeedBoost(12, 23, gap);
    ASSERT_NEAR(speed, last, 0.5f) << gap << " m behind";
    gap += (23 - speed) / 3.6f / 60;
    last = speed;
  }
  EXPECT_NEAR(last, 23, 0.1f);
  EXPECT_GT(gap, 5);
  EXPECT_LT(gap, 20);
  EXPECT_EQ(GroupRideModule::Instance().SpeedBoost(0, 23, 80), 0) << "who got off his bike";
}

TEST_F(HotupdateTest, AChangedUnsignedOrMissingLibraryCountsAsMissing) {
  Pack("MailBox", "MailBox = {}");
  Pack("Store", "StoreSystem = {Setup = function() print('open') end}");
  files["MailBox.dll"] += " ";
  files["Store.dll.mdb"] = R"({"signature":"","files":{}})";
  Start();
  for (auto* name : {"MailBox", "Store", "LogicLogin"})
    EXPECT_THAT(log, HasSubstr("Hofix library '" + std::string(name) + ".dll' is missing."));
  StoreModule::Instance().Setup();
  EXPECT_THAT(log, testing::Not(HasSubstr("open")));
}

TEST_F(HotupdateTest, ARideGoesOnWithoutItsSpeedModel) {
  auto& model = PowerSpeedModule::Instance();
  auto speed = [&] {
    World::Reset();
    Start();
    model.SetRiderWeight(70);
    model.SetBikeWeight(9);
    return model.GetSteadySpeed(200);
  };
  const float own = speed();
  EXPECT_NEAR(own, 33.7, 0.1);
  Pack("HotfixPowerSpeed", "HotfixPowerSpeed = {new = function() error('no model') end}");
  EXPECT_EQ(speed(), own);
  Pack("HotfixPowerSpeed", R"(HotfixPowerSpeed = {SetRiderWeight = print, SetBikeWeight = print}
    function HotfixPowerSpeed:GetSteadySpeed() error('no speed') end)");
  EXPECT_EQ(speed(), own);
  EXPECT_THAT(log, AllOf(HasSubstr("no model"), HasSubstr("no speed")));
}

// The library says by which name and with what it was called.
TEST_F(HotupdateTest, HandsOnWhatDevicesAreTold) {
  Pack("BleDevice", R"(
    local function Telling(owner)
      return setmetatable(owner, {__index = function(_, name)
        return function(...)
          local said = name
          for i = 1, select("#", ...) do
            local part = select(i, ...)
            if type(part) ~= "table" then said = said .. " " .. tostring(part) end
          end
          print("<" .. said .. ">")
          return name == "GetModel" and "Model 7" or nil
        end
      end})
    end
    BleManagerAction, DeviceConnection, BleDevice = Telling{}, Telling{}, Telling{}
    BleDevice.new = function() return Telling{} end)");
  Start();
  auto& device = BleDeviceModule::Instance();
  const Bytes reading = {'h', 'r'};
  BleActionModule::Instance().SetIndoorBikeSimulationParametersetAction(2.5f, 4);
  device.ConnectAction(), device.ConnectAction("a", "Bike"), device.GetHeartRateMeasurement("a", reading);
  DeviceConnectionModule::Instance().ScanAction(), DeviceConnectionModule::Instance().ScanAction("a", "Bike", 1);
  for (auto* told : {"<SetIndoorBikeSimulationParametersetAction 2.5 4>", "<vConnectAction>", "<ConnectAction a Bike>",
                     "<GetHeartRateMeasurement a hr>", "<ScanAction>", "<ScanAction a Bike 1>"})
    EXPECT_THAT(log, HasSubstr(told));
  EXPECT_EQ(device.GetModel(1, 7) + device.GetManufacturer(1), "Model 7");
}

TEST_F(HotupdateTest, KeepsStepsByName) {
  auto& logic = Start();
  VorlixSystem::Logic = logic;
  auto& object = logic.GetObject();
  logic.GetDomain()->Evaluate(R"(own = VorlixLogic.Instance():DoCoroutine("own", start(function() wait(9) end)))");
  EXPECT_TRUE(FromValue<Step>(logic.GetDomain()->Evaluate("return own")).IsRunning());
  logic.GetDomain()->Evaluate(R"(VorlixLogic.Instance():StopAllCoroutine("own"))");
  EXPECT_FALSE(FromValue<Step>(logic.GetDomain()->Evaluate("return own")).IsRunning());
  auto search = [&] {
    Value step = logic.GetDomain()->Evaluate("start(function() while true do wait(1) end end)");
    return logic.DoCoroutine("search", FromValue<Step>(step));
  };
  Step first = search(), second = search();
  logic.StopDesignedCoroutine("search", first);
  EXPECT_FALSE(first.IsRunning());
  EXPECT_TRUE(second.IsRunning());
  logic.StopAllCoroutine("search");
  EXPECT_FALSE(second.IsRunning());
  EXPECT_EQ(VorlixLogic::GetDate(DateTime::Of(2024, 3, 5, 17, 42, 10)), DateTime::Of(2024, 3, 5));
  object.Destroy();
  EXPECT_THROW(StoreModule::Instance().Setup(), std::runtime_error);
}

}  // namespace
}  // namespace vorlix
