#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "tools/authoring/junctions/NavigationPanels.h"

extern const char SOURCE_FOLDER[];

namespace vorlix {
namespace {

/// Rides through the crossroads step by step, and notes every jump in place or heading.
struct JunctionTest : testing::Test, Referable {
  std::unique_ptr<RouteConnectProcess> process;
  RiderMove* rider = nullptr;
  int picked = -1;
  std::vector<int> offeredAt;
  std::vector<std::string> roads;
  std::vector<DVec3> streets;
  float longestStep = 0, sharpestTurn = 0, farthestOff = 0;
  static constexpr float Speed = 7;

  void Begin(int startRoad, int index) {
    const fs::path folder = fs::path(SOURCE_FOLDER) / "content/settings/RouteConnectAsset";
    auto asset =
        std::make_shared<RouteConnectAsset>(FromJson<RouteConnectAsset>(ReadFile(folder / "Crossroads.json").value()));
    asset->Roads = RoadNetwork::Read(folder / "Crossroads.roads");
    for (auto& road : asset->Roads.roads) std::ranges::copy(road.GetCentre(), std::back_inserter(streets));
    asset->StartRoadIndex = startRoad;
    process = std::make_unique<RouteConnectProcess>(asset, index);
    rider = &Object::Make("Player").Add<RiderMove>();
    rider->Init();
    process->SetRideMove(*rider);
    process->RemindChoiseEven.Add({this, [this](auto&) { offeredAt.push_back(process->GetRoadPointIndex()); }});
    process->GetChoiseValue = {this, [this] { return picked; }};
  }

  void Ride(float seconds) {
    rider->SetSpeed(Speed);
    for (float t = 0; t < seconds; t += Clock::FixedStep) {
      const Vec3 place = rider->GetNowPos(), ahead = rider->GetForward();
      process->Update();
      rider->OnFixedStep();
      longestStep = std::max(longestStep, glm::distance(place, rider->GetNowPos()));
      sharpestTurn = std::max(sharpestTurn, std::abs(SignedAngle(ahead, rider->GetForward(), Up)));
      double nearest = 1e9;
      for (auto& point : streets) nearest = std::min(nearest, glm::distance(point, DVec3(rider->GetNowPos())));
      farthestOff = std::max(farthestOff, float(nearest));
      if (roads.empty() || roads.back() != process->GetDUZName()) roads.push_back(process->GetDUZName());
    }
  }

  /// How far he is from the line that he ought to follow.
  float GetOffLine() const {
    float nearest = 1e9f;
    for (int i = -1; i <= 3; ++i)
      for (float step = 0; step < 1000; step += 100)
        nearest = std::min(nearest, glm::distance(rider->GetNowPos(), process->GetRoad()->GetPoint(
                                                                          process->GetRoadPointIndex() + i, step)));
    return nearest;
  }
  void TearDown() override { NewApp(); }
};

TEST_F(JunctionTest, APickADefaultAndATurnAroundLeadOverThreeRoads) {
  Begin(0, 40);
  picked = 1;  // while nothing is offered yet it's the next junction's all the same
  Ride(1);
  picked = -1;
  Ride(20);
  EXPECT_EQ(process->GetDUZName(), "Station Road");
  EXPECT_TRUE(offeredAt.empty()) << "he has chosen";
  Ride(30);  // nobody picks a way
  EXPECT_EQ(process->GetDUZName(), "Hill Street");
  EXPECT_EQ(offeredAt, (std::vector{28, 29, 30, 31, 32, 33, 34})) << "until it's too late";
  const int before = process->GetRoadPointIndex();
  process->StartTurnAround();
  process->StartTurnAround();  // two quick taps
  Ride(3);
  EXPECT_NEAR(process->GetRoadPointIndex(), 147 - 1 - before, 4);
  EXPECT_LT(GetOffLine(), 0.5f);
  Ride(50);  // back to where he came from, and round the corner
  EXPECT_EQ(roads, (std::vector<std::string>{"Mill Lane", "Station Road", "Hill Street", "Station Road", "Mill Lane"}));
  EXPECT_LT(GetOffLine(), 0.5f);
  EXPECT_LT(longestStep, Speed * Clock::FixedStep * 1.01f);
  EXPECT_LT(farthestOff, 4.5f) << "on the streets, not over the meadow";
  EXPECT_LT(sharpestTurn, 12) << "degrees in a fiftieth of a second, where he turns round";
}

TEST_F(JunctionTest, StrangeChoicesAndRoadsAreNothing) {
  Begin(7, 100000);
  EXPECT_EQ(process->GetDUZName(), "Mill Lane");
  picked = 17;
  Ride(10);
  EXPECT_LT(GetOffLine(), 0.5f);
  EXPECT_EQ(V_TestProcess::GetChoiseDirName({.TargetDir = 1, .IsDefault = true}), "前方(預設)");
  EXPECT_EQ(V_TestProcess::GetChoiseDirName({.TargetDir = 5}), "右");
}

TEST(RouteConnectProcessTest, ARoadThatNobodyDrewIsSaidAtTheStart) {
  auto asset = std::make_shared<RouteConnectAsset>();
  asset->Roads.Add({"Mill Lane", "", {{0, 0, 0}, {0, 0, 100}}});
  asset->Datas = {{.DUZ = "Mill Lane"}, {.DUZ = "Station Road"}};
  EXPECT_THROW(RouteConnectProcess(asset, 0), std::runtime_error);
}

TEST(HeadingBlendTest, TurnsOnTheWay) {
  HeadingBlend heading;
  heading.Begin(Forward);
  heading.TurnTo(Right, {0, 0, 0}, {0, 0, 10});
  float angle = 0;
  EXPECT_NEAR(glm::distance(heading.GetRot({0, 0, 5}, angle) * Forward, Normalized(Right + Forward)), 0, 1e-4);
  EXPECT_NEAR(angle, 90, 1e-3);
  heading.TurnTo({0, 0, 0}, {0, 0, 10}, {0, 0, 10});  // two points at one place
  EXPECT_NEAR(glm::distance(heading.GetRot({0, 0, 10}, angle) * Forward, Right), 0, 1e-4);
}

}  // namespace
}  // namespace vorlix
