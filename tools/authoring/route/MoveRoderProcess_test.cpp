#include "tools/authoring/route/MoveRoderProcess.h"

#include <gmock/gmock.h>

#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "tools/routes/plan/RoadMaker.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {
namespace {

struct RouteRider : testing::Test {
  MoveRoderProcess* rider = nullptr;

  ~RouteRider() override { NewApp(); }
  void Begin(bool isLoop, int overPoints = 0) {
    const std::string end = isLoop ? "segment 0.4 C | C" : "segment 0.8 C | C";
    const auto plan =
        RoutePlan::Parse("route_test", "title A | A\ncountry tw\nloop " + std::string(isLoop ? "yes" : "no") +
                                           "\nshape 0,0 0,2 2,2 2,0\nprofile 0:40 0.4:50 0.8:40\n"
                                           "segment 0 A | A\nsegment 0.2 B | B\n" +
                                           end);
    rider = &Object::Make("Player").Add<MoveRoderProcess>();
    rider->_DuZData = {"DUZ_route_test", ToJson(*MakeRoad(plan, {}))};
    rider->IsVideoMode = true;
    rider->OverPointThenStop = overPoints;
    rider->Speed = 150;
  }
  void RideOn() {
    for (int i = 0; i < 3000 && (i < 2 || rider->Speed > 0); ++i) World::RunFrame(0.02);
  }
  Vec3 Place() const { return rider->_RiderMove->GetNowPos(); }
};

TEST_F(RouteRider, StopsAtTheEndAndCanBeMovedOn) {
  struct {
    bool isLoop;
    int over;
  } cases[] = {{true, 0}, {true, 3}, {false, 0}};
  for (auto& one : cases) {
    Begin(one.isLoop, one.over);
    RideOn();
    const int points = rider->_ErSmoothRoad.AllPointCount();
    const int end = one.isLoop ? points + one.over : points - 1;
    EXPECT_EQ(rider->GetNowCurrentIndex(), end);
    EXPECT_EQ(rider->Speed, 0);
    EXPECT_EQ(Place(), rider->GetNowPosition());
    EXPECT_GT(Place().y, 39) << "on the road, not below the land";
    EXPECT_EQ(rider->OverTimeDatas.size(), size_t(end - 1)) << "without the last one";

    rider->SetPlayerPos(50);
    EXPECT_EQ(Place(), rider->GetNowPosition());
    rider->Speed = 30;
    for (int i = 0; i < 100; ++i) World::RunFrame(0.02);
    EXPECT_GT(rider->GetNowCurrentIndex(), 51);
    EXPECT_GT(rider->GetObject().GetForward().y, 0.01f) << "the front wheel is the higher one";
    EXPECT_NEAR(rider->NowDistance, rider->_ErSmoothRoad.GetDistance(rider->GetNowCurrentIndex()), 0.01f);
    rider->GetObject().Destroy();
    World::RunFrame(0.02);
  }
}

TEST_F(RouteRider, KeepsHisTimes) {
  const fs::path folder = M_RouteBase::Folder = fs::temp_directory_path() / "vorlix_rider_test";
  Begin(true);
  rider->OverTimeDatas = {4, 0.5f};
  rider->SaveDuzToVideo("test");
  const auto text = ReadFile(folder / "VideoEditorAssets/DuzVideo/Video_Time_test.json");
  EXPECT_EQ(ToJson(FromJson(text.value_or("null"))), R"({"Data":[[0,4.0,4.0],[1,4.5,0.5]]})");
  EXPECT_ANY_THROW(rider->SaveDuzToVideo(""));
  EXPECT_ANY_THROW(rider->SaveDuzToVideo("../test"));
  EXPECT_EQ(rider->GetRouteID(), "route_test");
  Delete(folder);
}

}  // namespace
}  // namespace vorlix
