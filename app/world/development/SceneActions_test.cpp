#include "app/world/development/SceneActions.h"

#include <gtest/gtest.h>

#include "app/world/development/ModelHandling.h"
#include "app/world/development/SceneView.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

struct SceneActionsTest : testing::Test {
  SceneActionsTest() { NewApp(); }
  ~SceneActionsTest() override { NewApp(); }
  static void Run(float seconds) {
    for (int i = 0; i < int(seconds * 50); ++i) World::RunFrame(0.02);
  }
};

TEST_F(SceneActionsTest, WhatARiderTouchesIsTaken) {
  auto& rider = Object::Make("Rider");
  rider.Add<PlayerAction>().EatEffect = Object::Make("Effect");
  Ref<Object> coins[2];
  for (int i = 0; i < 2; ++i) {
    coins[i] = Object::Make("Coin");
    coins[i]->SetPosition({0, 0, 3.f * float(i + 1)});
    coins[i]->Add<TouchBall>();
  }
  Run(0.1f);
  EXPECT_TRUE(coins[0]);
  rider.SetPosition({0, 0, 2.2f});
  Run(0.1f);
  EXPECT_FALSE(coins[0]);
  EXPECT_TRUE(coins[1]);
  EXPECT_EQ(World::Find("Effect")->GetPosition(), Vec3(0, 0, 3));
}

TEST_F(SceneActionsTest, ADropSplashesInItsColourWhereItFalls) {
  Particles::GroundBelow = [](Vec3) { return 0.f; };
  auto& tap = Object::Make("Tap").Add<Particles>();
  tap.GetObject().SetPosition({4, 1, 0});
  tap.Rate = 0, tap.Speed = 0, tap.Gravity = 10, tap.Life = 9;
  tap.StartColour = Colour{1, 0, 0, 1};
  auto& collider = tap.GetObject().Add<ParticleCollider>();
  collider.WavePos = Object::Make("Place");
  auto& splash = Object::Make("Splash");
  splash.Add<Particles>().StartsPlaying = false;
  splash.SetActive(false);
  collider.WavePrefab = splash;
  Run(0.1f);
  tap.Emit(1);
  Run(0.2f);
  EXPECT_FALSE(collider.ThisWave);
  Run(0.5f);
  ASSERT_TRUE(collider.ThisWave);
  EXPECT_EQ(collider.ThisWave->GetWorldPosition(), Vec3(4, 0, 0));
  EXPECT_EQ(collider.ThisWave->Get<Particles>()->StartColour.g, 0);
}

TEST_F(SceneActionsTest, ALabelStaysBesideWhomItFollowsAndLooksAtTheCamera) {
  Object::Make("PlayCamera").SetPosition({0, 2, -10});
  auto& target = Object::Make("Target");
  target.SetAngles({0, 90, 0});
  auto& label = Object::Make("Label").Add<UI_Follow>();
  label.Target = target, label.TargetPosX = 1, label.TargetPosY = 2;
  Run(0.1f);
  EXPECT_LT(glm::distance(label.GetObject().GetWorldPosition(), Vec3(0, 2, -1)), 0.001f) << "to his right";
  EXPECT_LT(glm::distance(label.GetObject().GetForward(), Forward), 0.001f) << "read from behind its back";
}

TEST(SceneToolsTest, KeepToTheirRanges) {
  for (Vec3 way : {Vec3(0, 0, 0), Vec3(1, 0, 0), Vec3(0, 0, 2), Vec3(3, 0, -4)}) {
    const Vec3 aside = M_NormalizedTool::GetVerticalDir(way);
    EXPECT_NEAR(glm::length(aside), 1, 0.001f);
    EXPECT_NEAR(glm::dot(aside, way), 0, 0.001f);
  }
  M_BycycleVehicle vehicle;
  vehicle.SetSteerAngle(70), vehicle.SetSteerSpeed(0), vehicle.SetDriftIntensity(3), vehicle.SetBoost(99);
  EXPECT_EQ(vehicle.GetSteerAngle(), 50);
  EXPECT_EQ(vehicle.GetSteerSpeed(), 0.001f);
  EXPECT_EQ(vehicle.GetDriftIntensity(), 2);
  EXPECT_EQ(vehicle.GetBoost(), vehicle.MaxBoost);
}

}  // namespace
}  // namespace vorlix
