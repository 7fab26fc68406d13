#include "app/social/grouprides/GRChallengeMode.h"

#include <gtest/gtest.h>

#include "app/hud/RidePage_test.h"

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

}  // namespace
}  // namespace vorlix
