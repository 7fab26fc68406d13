// Tools that work on what stands in a scene.
#include <gmock/gmock.h>

#include "app/world/ground/Terrain.h"
#include "engine/journey/NewApp.h"
#include "engine/scene/World.h"
#include "engine/stage/Camera.h"
#include "tools/routes/land/Tiles.h"
#include "tools/routes/roads/M_RouteBase.h"
#include "tools/routes/scene/DebugDraw.h"
#include "tools/routes/scene/DetailGroups.h"
#include "tools/routes/scene/EditingRecords.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

struct SceneTools : testing::Test {
  ~SceneTools() override { NewApp(); }
  static Object& MakeTile(const char* name, float west) {
    Object& tile = Object::Make(name);
    tile.SetPosition({west, 5, 0});
    tile.layer = GroundLayer;
    auto& ground = tile.Add<Terrain>();
    ground.Heights = std::make_shared<HeightGrid>(HeightGrid{2, 2, west, 0, 250, {0, 0, 0, 0}});
    return tile;
  }
};

TEST_F(SceneTools, AMarkHasOneCube) {
  Object& place = Object::Make("Mark");
  place.SetPosition({3, 0, 4});
  auto& mark = place.Add<M_DrawCube>();
  mark.SetIsShowInGame(false);
  mark.SetIsShowInGame(true);
  mark.SetIsShowInGame(true);
  ASSERT_EQ(place.GetChildren().size(), 1u);
  EXPECT_EQ(place.GetChild(0)->GetWorldPosition(), Vec3(3, 0, 4));
  EXPECT_EQ(M_RouteBase::GetObjectTrisStats(place), 12);
  mark.SetIsShowInGame(false);
  EXPECT_TRUE(place.GetChildren().empty());
}

TEST_F(SceneTools, ThingsGoToTheTileBelowThem) {
  Object &tile = MakeTile("T", 0), &standIn = MakeTile("Stand-in", 250), &real = Object::Make("Real");
  standIn.Add<ChoiseTerrainToMove>().ChoiseTerrain = real;
  Object& group = Object::Make("A1_road");
  Object& lamp = MakeCube("lamp", {100, 300, 20}, {}, &group);
  M_RouteBase::SetMeshRenderToTerrain(*lamp.Get<Model>(), true, 7);
  EXPECT_EQ(lamp.GetPath(), "T/A1_lamp");
  EXPECT_EQ(lamp.GetWorldPosition(), Vec3(100, 300, 20));
  EXPECT_EQ(lamp.Get<C_GOValueClass>()->NearBlackPoint, 7);
  EXPECT_TRUE(lamp.Get<LODGroup>());

  struct {
    const char* name;
    Vec3 place;
    const char* path;
  } cases[] = {{"post", {400, 0, 9}, "Real/post"}, {"kite", {-900, 0, 0}, "A1_road/kite"}};
  for (auto& one : cases) {
    Object& thing = MakeCube(one.name, one.place, {}, &group);
    thing.layer = GroundLayer;
    M_RouteBase::SetPrefabToTerrain(thing, false, false);
    EXPECT_EQ(thing.GetPath(), one.path);
    EXPECT_EQ(thing.layer, 0);
  }
  Object& centre = M_RouteBase::BuildTimeLineCenter(tile);
  EXPECT_EQ(&centre, &M_RouteBase::BuildTimeLineCenter(tile));
  EXPECT_EQ(centre.GetWorldPosition(), Vec3(0, 5, 0));
}

TEST_F(SceneTools, AThingIsLeftOutFromAfar) {
  auto& eye = Object::Make("Eye").Add<Camera>();
  eye.IsMain = true, eye.NearPlane = 0, eye.FarPlane = 1000;
  EXPECT_FLOAT_EQ(M_LODGroupProcess::GetLODPercentage(100), 0.1f);
  Object& thing = MakeCube("Thing", {0, 0, 90}, {});
  M_LODGroupProcess process;
  process.SetPrefab(&thing, 100);
  process.SetPrefab(&thing, 10);  // it has one
  const auto isSeenAt = [&](float far) {
    thing.SetPosition({0, 0, far});
    World::RunFrame(0.02);
    return thing.Get<Model>()->IsEnabled();
  };
  EXPECT_TRUE(isSeenAt(90));
  EXPECT_FALSE(isSeenAt(110));
  process.Group->Forced = 0;
  EXPECT_TRUE(isSeenAt(110));
  process.Group->Forced = 3;
  EXPECT_FALSE(isSeenAt(90));
  process.Group->SetOn(false);
  EXPECT_TRUE(isSeenAt(110));
}

TEST_F(SceneTools, TreesOfATile) {
  std::vector<Tile> tiles(1);
  tiles[0].column = 2, tiles[0].corner = {500, 0, 250};
  for (auto* name : {"oak", "birch", "oak"}) {
    tiles[0].scenery.emplace_back().Name = name;
    tiles[0].scenery.back().Pos = {float(tiles[0].scenery.size()), 3, 0};
  }
  M_RouteBase::Tiles = &tiles;
  const std::string name = "Terrain_2_0";
  EXPECT_EQ(M_RouteBase::GetTerrainTreePosAyDatas(name).size(), 3u);
  const int birch = M_RouteBase::GetTerrainTreeIndexByTreeName(name, "birch");
  EXPECT_THAT(M_RouteBase::GetTerrainTreePosAyDatas(name, birch), ElementsAre(Vec3(502, 3, 250)));
  EXPECT_EQ(M_RouteBase::GetTerrainTreeIndexByTreeName(name, "nothing"), -1);
  M_RouteBase::RemoveTerrainTreeByTreeName(name, "nothing");
  M_RouteBase::RemoveTerrainTreeByTreeName(name, "oak");
  EXPECT_EQ(M_RouteBase::GetTerrainTreePosAys(name).size(), 1u);
  EXPECT_TRUE(World::Find("TreePos_Group/Tree_0"));
  EXPECT_ANY_THROW(M_RouteBase::GetTerrainTreePosAyDatas("Terrain_9_9"));
}

}  // namespace
}  // namespace vorlix
