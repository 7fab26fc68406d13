#include <gmock/gmock.h>

#include "app/core/GraphicsQuality.h"
#include "app/world/crowd/CrowdControl.h"
#include "app/world/crowd/PersonFigure.h"
#include "app/world/crowd/PopulationList.h"
#include "app/world/crowd/Sheep.h"
#include "app/world/ground/MovePathEvents.h"
#include "app/world/ground/OriginShifterManager.h"
#include "app/world/sky/DynamicPostProcessTool.h"
#include "engine/base/Clock.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "engine/stage/Camera.h"

namespace vorlix {

class PassingRider : public ShiftedRider {
 public:
  Vec3 GetNowPos() const override { return GetObject().GetWorldPosition(); }
  void Reposition(Vec3) override {}
  static void Describe(Description<PassingRider>&) {}
};
static const Registered<PassingRider> registered;

namespace {

struct CrowdTest : testing::Test {
  CrowdTest() { NewApp(); }
  ~CrowdTest() override { NewApp(); }
};

TEST_F(CrowdTest, FewerWatchAtALowerQuality) {
  const std::tuple<QualityLevel, size_t> cases[] = {
      {QualityLevel::Low, 2}, {QualityLevel::Medium, 3}, {QualityLevel::High, 4}};
  for (auto [quality, count] : cases) {
    VorlixQualitySetProcess::SetQuality(int(quality));
    auto& tile = Object::Make("Tile");
    auto& list = tile.Add<C_PopulationListPrecess>();
    for (auto* tag : {"Class0", "Untagged", "Class1", "Class2"}) {
      AudiencePopulationStruct one;
      one.animNames = {"Wave"}, one.TagName = tag, one.PrefabName = "Girl_warm";
      one.Pos = {float(list.Populations.size()), 0, 0};
      list.Populations.push_back(one);
    }
    World::RunFrame(0.02);
    EXPECT_EQ(tile.GetChildren().size(), count);
    EXPECT_EQ(tile.GetChild(0)->Get<Animator>()->GetState(), "Wave");
    tile.Destroy();
  }
}

TEST_F(CrowdTest, EverybodyLooksAtWhoeverRidesBy) {
  Object::Make("Main").Add<OriginShifterManager>();
  auto& rider = Object::Make("Rider").Add<PassingRider>();
  OriginShifterManager::SetMainRider(&rider);
  auto& person = PersonFigure::Make("Man_summer", Object::Make("Tile"), {5, 0, 0});
  auto& watcher = person.Add<C_Audience_PeopleController>();
  rider.GetObject().SetPosition({0, 3, 100});
  World::RunFrame(0.1);
  EXPECT_FALSE(watcher.target) << "too far away";
  for (float ahead : {20.f, 0.f, -20.f}) {
    rider.GetObject().SetPosition({0, 3, ahead});
    for (int i = 0; i < 12; ++i) World::RunFrame(0.1);
    EXPECT_GT(glm::dot(person.GetForward(), Normalized({-5, 0, ahead})), 0.999f) << ahead;
  }
}

TEST_F(CrowdTest, PeopleRestWhileNobodyLooks) {
  auto& camera = Object::Make("Camera").Add<Camera>();
  auto& person = PersonFigure::Make("Girl_summer", Object::Make("Tile"), {0, 0, 30});
  auto& watcher = person.Add<C_Audience_PeopleController>();
  watcher.AddM_CheckCameraProcess();
  const auto isShown = [&] {
    World::RunFrame(0.02);
    return person.Get<PersonFigure>()->IsEnabled();
  };
  EXPECT_TRUE(isShown());
  camera.GetObject().SetAngles({0, 180, 0});
  EXPECT_FALSE(isShown());
  person.SetPosition({0, 0, 7});
  EXPECT_TRUE(isShown()) << "behind the camera, but the shadow may be seen";
  person.Get<M_CheckCameraProcess>()->SetAlwaysClose();
  EXPECT_FALSE(isShown());
}

TEST_F(CrowdTest, WalkersTurnAtEachEnd) {
  auto& tile = Object::Make("Tile");
  tile.SetPosition({-300, 0, 50});  // the way is the tile's
  auto& person = PersonFigure::Make("Girl_everyday", tile, {5, 0, 0});
  auto& walker = person.Add<C_WalkPeopleControl>();
  walker.moveSpeed = 7.2f;
  walker.Waypoints = {{5, 0, 0}, {5, 0, 10}, {6, 0, 20}};
  std::vector<int> turns;
  bool wasReversed = false;
  float farthest = 0, nearest = 99;
  for (int i = 0; i < 900; ++i) {
    World::RunFrame(0.05);
    if (std::exchange(wasReversed, walker.IsReversedPath) != wasReversed) turns.push_back(i / 20);
    farthest = std::max(farthest, person.GetPosition().z), nearest = std::min(nearest, person.GetPosition().z);
    ASSERT_NEAR(person.GetPosition().x, 5.5f, 0.7f);
  }
  EXPECT_THAT(turns, testing::ElementsAre(10, 20, 30, 40)) << "20 m at 2 m/s";
  EXPECT_NEAR(farthest, 20, 0.2f);
  EXPECT_NEAR(nearest, 0, 0.2f);
}

TEST_F(CrowdTest, AVillageWalksOffWhenTheRiderComes) {
  auto& tile = Object::Make("Tile");
  auto& event = tile.Add<C_MovePathEvenProcess>();
  event.EvenIndex = 5;
  auto& list = tile.Add<C_PopulationListPrecess>();
  for (float x : {0.f, 2.f}) {
    const std::vector<Vec3> way{{x, 0, 0}, {x, 0, 10}, {x, 0, 20}, {x, 0, 30}};
    list.WalkPopulations.push_back({.animNames = {"Wave"}, .PrefabName = "Man_warm", .MoveSpeed = 5, .Waypoints = way});
    list.WalkPopulations.back().IsAutoMove = false;
  }
  int now = 0;
  const auto run = [&] {
    for (int i = 0; i < 50; ++i) World::RunFrame(0.1);
  };
  run();
  tile.Add<C_MovePathEvenManager>().Init(100, [&] { return now; });
  for (auto* person : tile.GetChildren()) EXPECT_EQ(person->Get<Animator>()->GetState(), "Wave");
  now = 5;
  run();
  for (auto* person : tile.GetChildren()) {
    EXPECT_EQ(person->Get<Animator>()->GetState(), "Walk");
    EXPECT_GT(person->GetPosition().z, 5);
  }
}

TEST_F(CrowdTest, ASlowComputerShowsTheFirstOnes) {
  auto& tile = Object::Make("Tile");
  for (int i = 0; i < 7; ++i)
    PersonFigure::Make("Man_summer", tile, {float(i), 0, 0}).Add<C_Audience_PeopleController>().animNames = {"Clap"};
  auto& control = tile.Add<C_CountControler>();
  auto& habits = tile.Add<ChangeANITool>();
  World::RunFrame(0.02);
  const auto count = [&] { return std::ranges::count_if(tile.GetChildren(), &Object::IsActive); };
  for (auto [share, shown] : {std::pair(0.5f, 4), {0.3f, 2}, {0.f, 0}, {1.f, 7}}) {
    control.OpenByPercent(share);
    EXPECT_EQ(count(), shown) << share << ": a half goes to the even neighbour";
  }
  habits.UsedAniName = {"Jump"};
  habits.Set();
  for (int i = 0; i < 60; ++i) World::RunFrame(0.05);
  for (auto* person : tile.GetChildren()) EXPECT_EQ(person->Get<Animator>()->GetState(), "Jump");

  auto& sampler = Object::Make("Main").Add<C_VorlixMapFPSManager>();
  sampler.NowFPS = 0.5f;
  Clock::Drive({});
  for (int i = 0; i < 60; ++i) World::RunFrame(0.2);
  EXPECT_LT(count(), 7);
  EXPECT_GT(count(), 0);
}

TEST_F(CrowdTest, SheepStayWhereTheyGraze) {
  auto& sheep = SheepFigure::Make(Object::Make("Tile"), {10, 0, 10});
  sheep.Get<Animator>()->Play("Domestic_sheep_walk");
  float farthest = 0;
  for (int i = 0; i < 3000; ++i) {
    World::RunFrame(0.05);
    farthest = std::max(farthest, glm::distance(sheep.GetPosition(), {10, 0, 10}));
  }
  EXPECT_GT(farthest, 2);
  EXPECT_LT(farthest, 6);
  EXPECT_EQ(SheepFigure::GetSheepAniIndex("Domestic_sheep_eat"), 1);
  EXPECT_EQ(SheepFigure::GetSheepAniIndex("Domestic_sheep_sings"), 4);
}

TEST(PostureTest, NobodyStretchesOrSinks) {
  for (auto* state : {"Stand", "Clap", "Wave", "Cheer", "Jump"})
    for (float time = 0; time < 3; time += 0.02f) {
      const Posture now = PostureIn(state, time);
      EXPECT_GE(now.hop, 0) << state;
      EXPECT_GE(now.bend, 0) << state;
      for (Vec3 hand : now.hands) EXPECT_LT(glm::length(hand), 0.56f) << state << " " << time;
    }
}

}  // namespace
}  // namespace vorlix
