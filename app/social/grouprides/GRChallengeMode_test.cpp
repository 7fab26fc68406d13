#include "app/social/grouprides/GRChallengeMode.h"

#include <gmock/gmock.h>

#include "app/hotupdate/VorlixLogic.h"
#include "app/hud/RidePage_test.h"
#include "app/hud/road/RideUI_RouteInfo.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/scene/World.h"
#include "engine/script/Library.h"

namespace vorlix {
namespace {

struct GroupRideRulesTest : RidePage {
  ~GroupRideRulesTest() override { GRChallengeRRModeModule::Instance().Init(nullptr); }
};

TEST_F(GroupRideRulesTest, ALibraryMayDrawTheRouteAndGoOnForAWhile) {
  Interpreter scripts;
  scripts.Load("GRChallengeRRMode", R"(
GRChallengeRRMode = {}
function GRChallengeRRMode:InitMode(info, mode) self.mode = mode end
function GRChallengeRRMode:OnDrawGradeLine(road, setting, scale)
  local route = self.mode:GetMainUI().RouteInfo
  route:SetGradeInfo(road, 0, road:GetFinishPoint(0, -1, 1), scale, false)
  route:SetRemaining(setting.Route, "km")
  self.mode:DoRoutine(start(function()
    wait(1)
    route:SetRemaining(self.mode:IsVorlixTest() and "test" or "ride", "km")
  end))
end
)");
  GRChallengeRRModeModule::Instance().Init(&scripts);
  ChallengeGroupRideInfo info;
  info.Target.Type = "RR";
  auto& overlay = MakeOverlay({.RouteInfo = true});
  auto mode = std::make_shared<GRChallengeMode>(info);
  mode->MainUI = overlay;
  mode->OnSceneStatusChange(RideStatus::Build);
  RideSetting setting;
  setting.Route = "route_x";
  const ErSmoothRoad road = MakeRoad();
  mode->OnDrawGradeLine(road, setting, 1);
  auto shown = [&] {
    return overlay.RouteInfo->Find("gradeInfo/RIDE_HEAD_REMAINING_DISTANCE/group_remaining/value")
        ->Get<Text>()
        ->GetText();
  };
  EXPECT_EQ(shown(), "route_x");
  Run(1.1f);
  EXPECT_EQ(shown(), "ride");
  mode->OnDrawGradeLine(road, setting, 1);
  mode.reset();
  Run(1.1f);
  EXPECT_EQ(shown(), "route_x") << "the ride is over";
}

// A library that asks the ride at once, and one that fails at every turn: the group rides on.
TEST(GroupRideLibraries, CanDoNoHarm) {
  World::Reset();
  const Bytes key = FromHex("9d61b19deffd5a60ba844af492ec2cc44449c5697b326919703bac031cae7f60");
  Config::Set("scripts.publicKey",
              ToBase64(FromHex("d75a980182b10ab7d54bfed3c964073a0ee172f3daa62325af021a68f707511a")));
  std::string log;
  Log::SetListener([&](Log::Level, const std::string& text) { log += text + "\n"; });
  std::map<std::string, std::string> files;
  auto pack = [&](const std::string& name, const std::string& text) {
    files[name + ".dll"] = text;
    files[name + ".dll.mdb"] = SealLibrary(name, text, {{1, name + ".lua"}}, key);
  };
  pack("GRChallengeRRMode", R"(GRChallengeRRMode = {new = function() return {InitMode = function(_, info, mode)
    print("at " .. mode:GetCurrentSpeed() .. " km/h") end} end, InitMode = true})");
  pack("GRChallengeTTMode", R"(GRChallengeTTMode = setmetatable({new = function() return setmetatable({}, {__index =
    function() return function() error("no rules") end end}) end}, {__index = function() return function() error("no rules") end end}))");
  auto& logic = Object::Make("VorlixSystem").Add<VorlixLogic>();
  logic.Init([&](const std::string& name) { return files.count(name) ? std::optional(files[name]) : std::nullopt; });

  auto begin = [](const char* type) {
    ChallengeGroupRideInfo info;
    info.Target.Type = type, info.Target.Gather = true;
    auto mode = std::make_shared<GRChallengeMode>(info);
    mode->Setting = std::make_shared<RideSetting>();
    auto frame = std::make_shared<RideFrame>();
    frame->SpeedKmh = 31;
    mode->Now = frame;
    mode->OnSceneStatusChange(RideStatus::Build);
    return mode;
  };
  begin("RR");
  EXPECT_THAT(log, testing::HasSubstr("at 31"));
  const auto ride = begin("ITT");
  EXPECT_THAT(log, testing::HasSubstr("no rules"));
  log.clear();
  EXPECT_TRUE(ride->IsAddGatherSpeed()) << "as the ride was planned";
  EXPECT_TRUE(ride->IsAddGatherSpeed());
  EXPECT_EQ(log.find("no rules"), log.rfind("no rules")) << "each frame asks: once in the log is enough";
  World::Reset();
  Log::SetListener({});
  Config::Reset();
}

}  // namespace
}  // namespace vorlix
