#include "app/avatar/stages/OrbitCamera.h"

#include <gtest/gtest.h>

#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

/// Looks at somebody in the middle of a stage from 4 m away.
class OrbitTest : public testing::Test {
 protected:
  void SetUp() override {
    NewApp();
    auto& object = Object::Make("Camera");
    object.SetPosition({0, 1, 4}), object.SetAngles({0, 180, 0});
    object.Add<Camera>();
    eye = object.Add<FigureCamera>();
    Wait();
  }
  void TearDown() override { World::Reset(); }
  void Wait() {
    for (int i = 0; i < 200; ++i) World::RunFrame(0.02);
  }
  /// Where a point of the stage is in the picture.
  Vec2 SpotOf(Vec3 point) const {
    const Vec3 seen = eye->Get<Camera>()->GetLens().ToView(point, 1);
    return Vec2(seen.x, seen.y) * 2.f - 1.f;
  }
  Vec3 Place() const { return eye->GetObject().GetPosition(); }
  Ref<FigureCamera> eye;
};

TEST_F(OrbitTest, WhatThePointerIsOnStaysThere) {
  const Vec3 hand{0.4f, 1.3f, 0};
  const Vec2 before = SpotOf(hand);
  eye->Zoom(0.3f, before);
  Wait();
  EXPECT_FALSE(eye->SeesAll());
  EXPECT_NEAR(Place().z, 4 * std::exp(-0.3f), 0.01f);
  EXPECT_LT(glm::distance(SpotOf(hand), before), 0.01f);
  for (int i = 0; i < 20; ++i) eye->Zoom(0.3f, before);
  Wait();
  EXPECT_NEAR(Place().z, eye->minDistance, 0.01f);
  for (int i = 0; i < 20; ++i) eye->Zoom(-0.3f, {0, 0});
  Wait();
  EXPECT_TRUE(eye->SeesAll());
  EXPECT_LT(glm::distance(Place(), Vec3(0, 1, 4)), 0.01f) << "all of him, as in the beginning";
}

TEST_F(OrbitTest, LooksFromAboveButNotFromBelow) {
  eye->Rise(30);
  Wait();
  EXPECT_NEAR(Place().y, 1 + 4 * std::sin(glm::radians(30.f)), 0.01f);
  EXPECT_LT(glm::length(SpotOf({0, 1, 0})), 0.01f);
  eye->Rise(-90);
  Wait();
  EXPECT_NEAR(Place().y, 1, 0.01f);
}

TEST_F(OrbitTest, LooksCloselyAtASpotOfHim) {
  eye->LookClosely(SpotOf({0, 1.6f, 0}));
  Wait();
  EXPECT_LT(glm::distance(Place(), Vec3(0, 1.6f, eye->closeDistance)), 0.02f);
  eye->ResetTarget();
  eye->LookClosely({-1, -1});
  Wait();
  EXPECT_LE(glm::length(Place() - Vec3(0, 1, eye->closeDistance)), eye->aimLimit + 0.01f) << "not past him";
}

}  // namespace
}  // namespace vorlix
