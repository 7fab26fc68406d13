#include "app/world/cameras/ChaseCameras.h"

#include <gtest/gtest.h>

#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "engine/stage/Model.h"

namespace vorlix {
namespace {

/// Somebody rides east at 8 m/s, away from a camera that looks north.
class ChaseTest : public testing::Test {
 protected:
  void SetUp() override {
    NewApp();
    rider = Object::Make("Rider");
    rider->SetAngles({0, 90, 0});
  }
  void TearDown() override { World::Reset(); }
  template <class T>
  T& Follow() {
    auto& object = Object::Make("Eye");
    object.Add<Camera>();
    auto& eye = object.Add<T>();
    eye.SetTarget(*rider);
    return eye;
  }
  void Ride(float seconds) {
    for (int i = 0; i < int(seconds * 50); ++i) {
      rider->SetPosition(rider->GetPosition() + Vec3(8 * 0.02f, 0, 0));
      World::RunFrame(0.02);
    }
  }
  Vec3 From(const Component& eye) const { return eye.GetObject().GetWorldPosition() - rider->GetWorldPosition(); }
  Ref<Object> rider;
};

TEST_F(ChaseTest, AllGetBehindHimAndKeepHimInThePicture) {
  auto& spring = Follow<SpringFollowCamera>();
  auto& drifting = Follow<SmoothCameraFollow>();
  auto& car = Follow<CarCam>();
  auto& motor = Follow<MotorCamera>();
  auto& bike = Follow<BikeCamera>();
  auto& soft = Follow<M_BikeCamera>();
  motor.Speed = 100;
  Ride(6);
  EXPECT_NEAR(From(spring).x, -4, 2.5f);
  EXPECT_LT(From(drifting).x, -3);
  EXPECT_LT(glm::length(From(car)), 2) << "it carries its camera along";
  EXPECT_NEAR(car.GetObject().GetAngles().y, 90, 1);
  EXPECT_NEAR(From(motor).x, -5 * std::cos(glm::radians(20.f)), 0.2f);
  EXPECT_EQ(motor.Get<Camera>()->FieldOfView, 75);
  EXPECT_NEAR(From(soft).x, -11, 1.2f);
  EXPECT_NEAR(From(bike).x, -1, 0.2f) << "as near as its settings say";
  for (const ChaseCamera* eye : std::initializer_list<const ChaseCamera*>{&spring, &drifting, &motor, &soft}) {
    const Vec3 seen = eye->Get<Camera>()->ToView(rider->GetShownPosition());
    EXPECT_TRUE(seen.z > 0 && seen.x > 0.3f && seen.x < 0.7f && seen.y > 0 && seen.y < 1) << eye->GetClass().name;
  }
}

TEST_F(ChaseTest, NothingStandsInBetweenWhenItMatters) {
  auto& wall = Object::Make("Wall").Add<Model>();
  wall.Body = MeshBuilder().Box({0.2f, 20, 20}).Finish();
  wall.GetObject().SetPosition({-2, 0, 0});
  auto& eye = Follow<MotorCamera>();
  eye.haight = 1;
  const Vec3 pivot(0, 1, 0), back(-1, 0, 0);
  EXPECT_EQ(eye.AdjustLineOfSight(pivot, back), 5) << "by default everything is looked through";
  eye.lineOfSightMask = 1;
  EXPECT_NEAR(eye.AdjustLineOfSight(pivot, back), 1.9f, 0.01f);
}

}  // namespace
}  // namespace vorlix
