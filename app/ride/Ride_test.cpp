#include <gmock/gmock.h>

#include "app/core/MemberInfo.h"
#include "app/ride/RideSystem.h"
#include "engine/base/Clock.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

struct RideTest : testing::Test {
  RideTest() {
    NewApp();
    Clock::Drive({});
  }
  ~RideTest() override { NewApp(); }
  static void Run(float seconds, int frames = 0) {
    for (int i = 0, count = frames ? frames : int(seconds * 50); i < count; ++i)
      World::RunFrame(frames ? seconds / float(frames) : 0.02);
  }
};

/// Along a straight road to the north with a point every 5 m.
RiderMove& MakeRider(float kmh, int& points) {
  auto& rider = Object::Make("Rider").Add<RiderMove>();
  Object::Make("Model", &rider.GetObject());
  rider.Init();
  rider.SetStart({0, 0, 0}, {0, 0, 5}, {0, 0, 10}, 0);
  rider.OnOverTarget.Add({&rider, [&rider, &points] { rider.SetTarget({0, 0, float(++points + 2) * 5}, 3, -3); }});
  rider.SetSpeed(kmh / 3.6f);
  return rider;
}

TEST_F(RideTest, ARiderCoversExactlySpeedTimesTime) {
  int points = 0;
  auto& rider = MakeRider(36, points);
  Run(20);
  EXPECT_NEAR(rider.GetMoveDistance(), 200, 0.25);
  EXPECT_NEAR(rider.GetNowPos().z, 200, 0.3);
  EXPECT_NEAR(points, 40, 1);

  constexpr float Far = 300'000;  // and as exactly at the end of a long day
  rider.ResetDistance(Far);
  Run(20);
  EXPECT_NEAR(rider.GetMoveDistance() - Far, 200, 0.25);

  // He steers past somebody who stands in his way, and back to his line.
  const Vec3 other = rider.GetModelPos() + Vec3(0.1f, 0, 1.8f);
  rider.CheckCollide(std::span(&other, 1), 0.5f);
  Run(0.04f);
  EXPECT_LT(rider.GetModelPos().x, -0.2f);
  for (int i = 0; i < 20; ++i) rider.CheckCollide({}, 0.1f);
  Run(0.04f);
  EXPECT_FLOAT_EQ(rider.GetModelPos().x, 0);
}

TEST_F(RideTest, TheCameraStaysBehindAlsoWhenTheOriginMoves) {
  auto& origin = Object::Make("Main").Add<OriginShifterManager>();
  int points = 0;
  auto& rider = MakeRider(36, points);
  OriginShifterManager::SetMainRider(&rider);
  auto& camera = Object::Make("Camera").Add<BikeSmoothFollow>();
  auto setting = std::make_shared<BikeSmoothFollowProperty>();
  setting->NowDistance = 3.6f, setting->height = 1.8f, setting->lookAtHeight = 1.2f, setting->heightDamping = 0.12f;
  setting->targetOffset = {-0.7f, 0, 0}, setting->targetActive = true;
  camera.SetVideoSetting(setting);
  camera.StartVideoEditor();
  camera.SetTarget(&rider.GetObject());

  float most = 0;
  for (int i = 0; i < 100 * 60; ++i) {  // 100 s, past the place where the origin moves
    World::RunFrame(1 / 60.0);
    origin.ShiftPlayerOrigin();
    if (i < 5) continue;
    const Vec3 from = camera.GetObject().GetWorldPosition() - rider.GetObject().GetShownPosition();
    most = std::max(most, glm::distance(from, Vec3(-0.7f, 1.8f, -3.6f)));
  }
  EXPECT_GT(origin.GetWorldOffset().z, 800);
  EXPECT_LT(most, 0.25f) << "metres off its place";
}

TEST_F(RideTest, WhatTheListOfRidersShows) {
  MemberProfile me;
  me.Weight = 80;
  MemberInfo::UpdateProfile(me);
  RideModeBase mode(ControllerType::FreeRide);
  auto now = std::make_shared<RideFrame>();
  now->PowerWatts = 200, now->DistanceMetres = 12345, now->RecordSeconds = 3599.9f, now->SpeedKmh = 12;
  mode.Now = now;
  mode.Setting = std::make_shared<RideSetting>();
  RideData other;
  other.Power = 300, other.Weight = 60, other.Distance = 960, other.Duration = 25 * 3600, other.Speed = 0;
  std::vector<std::string> own, others;
  for (auto filter :
       {RideFilter::WKG, RideFilter::Power, RideFilter::Distance, RideFilter::Duration, RideFilter::Pace}) {
    mode.SetDefaultFilter(filter);
    auto add = [](auto& to, auto output) { to.push_back(output.value + output.unit); };
    add(own, mode.GetRiderOutputInfo());
    add(others, mode.GetRiderOutputInfo(&other));
  }
  EXPECT_THAT(own, ElementsAre("2.5w/kg", "200w", "12.3km", "59:59", "5:00/km"));
  EXPECT_THAT(others, ElementsAre("5.0w/kg", "300w", "1.0km", "01:00:00", "0:00/km"));

  RideSetting run;
  run.Sport = SportMode::Running;
  mode.Setting = std::make_shared<RideSetting>(run);
  mode.SetDefaultFilter(RideFilter::Friend);
  EXPECT_EQ(mode.GetRiderOutputInfo().value, "5:00") << "runners among friends compare their pace";
}

TEST_F(RideTest, PicturesASecond) {
  FpsCounter counter;
  Clock::Advance(1);
  counter.UpdateFPS(3);
  EXPECT_EQ(counter.GetFPSRatio(), 0);
  auto run = [&](int pictures, int point) {
    for (int i = 0; i < pictures; ++i) {
      Clock::Advance(1.0001 / pictures);
      for (int held = 0; held < 3; ++held) counter.UpdateFPS(point);  // an answer is due, and time stands still
    }
  };
  run(60, 10);
  run(45, 20);
  EXPECT_NEAR(counter.GetFPS(), 45, 0.1);
  EXPECT_NEAR(counter.GetFPSRatio(), 0.75, 0.01);
}

TEST(Gps, ReadsAsANavigatorWritesIt) {
  EXPECT_EQ(LatLngToGPS(23.5, -121.2583), "23°30'00\"N, 121°15'30\"W");
  EXPECT_EQ(LatLngToGPS(-0.99999, 7), "1°00'00\"S, 7°00'00\"E");
}

}  // namespace
}  // namespace vorlix
