#include <gmock/gmock.h>

#include <thread>

#include "app/core/GraphicsQuality.h"
#include "app/world/ground/MovePathEvents.h"
#include "app/world/ground/PopulationMove.h"
#include "app/world/ground/SceneObjectMove.h"
#include "app/world/routes/RouteData.h"
#include "app/world/scenery/AdditiveScenceResource.h"
#include "app/world/scenery/CapturePictures.h"
#include "app/world/scenery/GradeLine.h"
#include "app/world/scenery/GroundPictures.h"
#include "app/world/scenery/MapTerrainLoadManager.h"
#include "app/world/scenery/Scatter.h"
#include "app/world/scenery/Signs.h"
#include "app/world/scenery/TerrainPrefabList.h"
#include "app/world/scenery/TileScenery.h"
#include "engine/base/Clock.h"
#include "engine/base/Config.h"
#include "engine/base/Log.h"
#include "engine/base/values/Digest.h"
#include "engine/journey/NewApp.h"
#include "engine/reflect/Json.h"
#include "engine/scene/World.h"
#include "engine/stage/Particles.h"

namespace vorlix {

/// Stands wherever a test puts it.
class TestRider : public ShiftedRider {
 public:
  Vec3 place{0};
  Vec3 GetNowPos() const override { return place; }
  void Reposition(Vec3 offset) override { GetObject().SetWorldPosition(place - offset); }
  void Move(Vec3 to) {
    place = to;
    Reposition(OriginShifterManager::WorldOffset());
    OriginShifterManager::instance()->ShiftPlayerOrigin();
  }
  static void Describe(Description<TestRider>&) {}
};

class TestGate : public Component {
 public:
  int told = 0;
  void CanMoveByEven() { ++told; }
  static void Describe(Description<TestGate>& type) { type.Offers<&TestGate::CanMoveByEven>(); }
};
static const Registered<TestRider, TestGate> registered;

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

struct SceneryTest : testing::Test {
  SceneryTest() {
    NewApp();
    Clock::Drive({});
  }
  ~SceneryTest() override { NewApp(); }
};

TEST_F(SceneryTest, TheOriginFollowsTheRider) {
  auto& manager = Object::Make("Main").Add<OriginShifterManager>();
  auto& rider = Object::Make("Rider").Add<TestRider>();
  auto& house = Object::Make("House");
  house.SetPosition({1000, 0, 0});
  house.Add<OriginShifter>();
  OriginShifterManager::SetMainRider(&rider);
  auto& dust = Object::Make("Dust", &rider.GetObject()).Add<Particles>();
  dust.Rate = 0;
  dust.GetObject().Add<OriginShifter_Particle>();
  std::vector<std::string> heard;
  manager.AddListener_AfterShiftOrigin_OnlyMainRider([&](Vec3 o) { heard.push_back(fmt::format("after {}", o.x)); });
  manager.AddListener_BeforeShiftOrigin_OnlyMainRider([&](Vec3 o) { heard.push_back(fmt::format("before {}", o.x)); });
  World::RunFrame(0.02);

  rider.Move({600, 0, 670});
  EXPECT_THAT(heard, IsEmpty()) << "just under 900 m";
  dust.SetParticles({{.Position = {595, 0, 670}, .Life = 100}});
  rider.Move({1200, 0, 50});
  EXPECT_THAT(heard, ElementsAre("before 0", "after 1200"));
  EXPECT_EQ(rider.GetObject().GetWorldPosition(), Vec3(0));
  EXPECT_EQ(house.GetWorldPosition(), Vec3(-200, 0, -50));
  EXPECT_EQ(dust.GetParticles()[0].Position, Vec3(-605, 0, 620)) << "where it was in the world";
  EXPECT_TRUE(dust.IsPlaying());

  auto& late = Object::Make("Late");
  late.SetPosition({1300, 0, 50});
  late.Add<OriginShifter>();
  World::RunFrame(0.02);
  EXPECT_EQ(late.GetWorldPosition(), Vec3(100, 0, 0)) << "what comes later stands right, too";
}

/// A straight route of nine tiles from west to east, each with the same things on it.
struct TilesTest : SceneryTest {
  fs::path folder = fs::temp_directory_path() / ("vorlix-scenery-" + ToHex(RandomBytes(6)));
  std::shared_ptr<TerrainSceneStorage> list = std::make_shared<TerrainSceneStorage>();
  Object* main = nullptr;
  TestRider* rider = nullptr;
  C_VorlixMapTerrainLoadManager* tiles = nullptr;
  TerrainPrefabListManager* things = nullptr;

  TilesTest() {
    Config::Set("data.folder", folder.string());
    Clock::Drive({});  // however busy the computer is
  }
  ~TilesTest() override {
    World::Reset();
    Config::Reset();
    Delete(folder);
  }

  void Write(const std::string& file, const std::vector<std::array<std::string, 3>>& objects) {
    BundleWriter bundle;
    for (auto& [object, type, content] : objects) bundle.Add(object, type, content);
    WriteFile(folder / "RouteV3/row" / file, bundle.Write(16));
  }

  void Start(const std::vector<TerrainPrefabData>& standing, bool isJoined = false) {
    SceneMesh mesh;
    mesh.Begin("ground");
    mesh.AddTriangle(mesh.Add({{0, 0, 0}}), mesh.Add({{0, 0, 9}}), mesh.Add({{9, 0, 0}}));
    HeightGrid heights{2, 2, 0, 0, 250, {0, 0, 0, 0}};
    auto text = [](const Bytes& bytes) { return std::string(AsText(bytes)); };
    Write("RouteAssetBundle", {{"AssetBundleManifest", "text", "{}"}});
    Write("prefab_prefab_tree.vorlixbundle", {{"prefab_tree", "mesh", text(mesh.Write())}});
    for (int i = 0; i < 9; ++i) {
      const std::string name = fmt::format("Terrain_{}_0", i);
      const double west = 250 * i;
      list->Scenes.push_back({"routes/" + name + ".scene", {west + 125, 0, 0}, {125, 10, 125}});
      heights.west = float(west);
      if (i != 5)  // one is missing
        Write("terrain scenes_" + fmt::format("terrain_{}_0", i) + ".vorlixbundle",
              {{name, "mesh", text(mesh.Write())},
               {name, "heights", text(heights.Write())},
               {name, "scenery", fmt::format(R"({{"Position":[{},0,0],"Datas":{}}})", west, ToJson(standing))}});
    }
    main = &Object::Make("Main");
    main->Add<OriginShifterManager>();
    main->Add<AdditiveScenceResource>().SetRoute("row", 16);
    things = &main->Add<TerrainPrefabListManager>();
    tiles = &main->Add<C_VorlixMapTerrainLoadManager>();
    rider = &Object::Make("Rider").Add<TestRider>();
    OriginShifterManager::SetMainRider(rider);
    isJoined ? tiles->InitMerged(list, Vec3(0)) : tiles->Init(list, Vec3(0));
    tiles->SetPlayer(rider->GetObject());
    Run(0.5);
  }

  void Run(double seconds) {
    for (; seconds > 0; seconds -= 0.05) {
      World::RunFrame(0.05);
      while (tiles->ISSomeTerrainLoading()) {
        World::RunFrame(0);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
      }
    }
  }
  std::vector<std::string> Loaded() const {
    std::vector<std::string> names;
    for (auto* tile : Terrain::GetLoaded()) names.push_back(tile->GetName().substr(8, 1));
    std::sort(names.begin(), names.end());
    return names;
  }
  static TerrainPrefabData Tree(float triangles, const char* tag = "Class0") {
    TerrainPrefabData tree;
    tree.Name = "tree", tree.TagName = tag, tree.Tris = triangles;
    return tree;
  }
  size_t Standing(const char* tile) const {
    auto* scenery = World::Find(tile)->Get<TileScenery>();
    return scenery ? scenery->Count() : 0;
  }
};

TEST_F(TilesTest, TilesComeAndGoWithTheRider) {
  Start({});
  EXPECT_THAT(Loaded(), ElementsAre("0", "1")) << "500 m around, and what only touches doesn't count";
  rider->Move({850, 0, 0});
  Run(1.2);
  EXPECT_THAT(Loaded(), ElementsAre("1", "2", "3", "4")) << "the missing one holds up nobody";
  rider->Move({950, 0, 0});  // the origin is shifted
  EXPECT_EQ(rider->GetObject().GetWorldPosition(), Vec3(0));
  Run(1.2);
  EXPECT_THAT(Loaded(), ElementsAre("1", "2", "3", "4"));
  EXPECT_EQ(World::Find("Terrain_3_0")->GetWorldPosition(), Vec3(-200, 0, 0));
  EXPECT_EQ(Terrain::At(760, 5), World::Find("Terrain_3_0")->Get<Terrain>())
      << "heights are asked for by absolute place";
}

TEST_F(TilesTest, ThoseOfJoinedRoutesDoToo) {
  Start({}, true);
  EXPECT_THAT(Loaded(), ElementsAre("0", "1"));
  rider->Move({950, 0, 0});
  Run(1.2);
  EXPECT_THAT(Loaded(), ElementsAre("1", "2", "3", "4")) << "also once the origin has been shifted";
}

TEST_F(TilesTest, ThingsArePlacedALittleAtATime) {
  VorlixQualitySetProcess::SetQuality(int(QualityLevel::Low));
  Start({Tree(9000), Tree(9000), Tree(100, "Class1"), Tree(9000), Tree(50000), Tree(9000)});
  EXPECT_EQ(Standing("Terrain_0_0"), 0u) << "not before the ride says what for";
  EXPECT_TRUE(things->IsLoading);
  things->StartSystem(ControllerType::FreeRide, "77");
  std::vector<size_t> steps;
  for (int i = 0; i < 30; ++i) {
    Run(0.05);
    const size_t count = Standing("Terrain_0_0") + Standing("Terrain_1_0");  // whichever was loaded first
    if (steps.empty() || steps.back() != count) steps.push_back(count);
  }
  if (steps.front() == 0) steps.erase(steps.begin());
  EXPECT_THAT(steps, ElementsAre(2u, 3u, 4u, 6u, 8u, 9u, 10u))
      << "at most 20,000 triangles a step, but at least one thing";
  Run(1);
  EXPECT_FALSE(things->IsLoading);
  EXPECT_EQ(Standing("Terrain_1_0"), 5u);

  // A tile that's left while its things are placed is given up.
  rider->Move({850, 0, 0});
  Run(1.1);
  rider->Move({2100, 0, 0});
  Run(4);
  EXPECT_THAT(Loaded(), ElementsAre("6", "7", "8"));
  EXPECT_FALSE(things->IsLoading);
  EXPECT_EQ(Standing("Terrain_8_0"), 5u);
}

TEST(GroundPainterTest, ThingsThrowTheirShadowsAwayFromTheSun) {
  GroundPainter painter{.columns = 2, .rows = 2, .soil = std::vector<Colour>(4, {0.36f, 0.43f, 0.19f, 0})};
  const Bitmap bare = painter.Paint(64);
  painter.casters = {{MeshBuilder().Box({4, 20, 4}).Finish(), PlaceAt({125, 5, 50})}};  // the upper half counts: 10 m
  painter.toSun = Normalized({1, 0.5f, 0});
  const Bitmap picture = painter.Paint(256);
  auto sunAt = [](const Bitmap& from, float x, float z) {
    const float side = float(from.Width), scale = side / (250 + 2 * PictureMargin);
    return AlphaToSun(from.At(int((x + PictureMargin) * scale), int(side - (z + PictureMargin) * scale)).a);
  };
  EXPECT_NEAR(sunAt(bare, 112, 50), 1, 0.02f);
  EXPECT_LT(sunAt(picture, 112, 50), 0.2f) << "to the west, twice as long as it's high";
  EXPECT_GT(sunAt(picture, 100, 50), 0.9f);
  EXPECT_GT(sunAt(picture, 135, 50), 0.9f);
  EXPECT_GT(sunAt(picture, 112, 200), 0.9f) << "north is at the top";
  painter.casters[0].place = PlaceAt({8, 5, 50});
  EXPECT_LT(sunAt(painter.Paint(256), -5, 50), 0.2f) << "on the road too that reaches over the border";
}

TEST_F(SceneryTest, ThingsHearWhenTheRiderComesBy) {
  auto& tile = Object::Make("Tile");
  auto& gate = Object::Make("Gate", &tile).Add<TestGate>();
  auto& marker = Object::Make("Marker", &tile).Add<C_MovePathEvenProcess>();
  marker.EvenIndex = 3, marker.EvenTarget = &gate.GetObject();
  int now = 0;
  tile.Add<C_MovePathEvenManager>().Init(500, [&] { return now; });
  std::vector<int> places;
  for (int place : {1, 2, 4, 503, 503, 1003}) {
    now = place;
    gate.told = 0;
    World::RunFrame(0.02);
    if (gate.told) places.push_back(place);
  }
  EXPECT_THAT(places, ElementsAre(503, 1003)) << "in later laps too, once each; a point that's skipped isn't told";
}

TEST_F(SceneryTest, EventsFindWhomTheyNameAndComplainOfADeafOne) {
  auto& gate = Object::Make("Far").Add<TestGate>();
  auto& tile = Object::Make("Tile");
  const auto mark = [&](int point, const char* target, const char* operation) {
    auto& marker = Object::Make("Event", &tile).Add<C_MovePathEvenProcess>();
    marker.EvenIndex = point, marker.TargetName = target, marker.FunName = operation;
  };
  mark(-2, "Far", "CanMoveByEven"), mark(4, "Far", "Dance"), mark(4, "Nobody", "Dance");
  mark(506, "Far", "CanMoveByEven");
  int now = 0;
  std::vector<std::string> errors;
  Log::SetListener([&](Log::Level level, const std::string& text) {
    if (level == Log::Level::Error) errors.push_back(text);
  });
  tile.Add<C_MovePathEvenManager>().Init(500, [&] { return now; });
  for (int place : {498, 4, 6}) {
    now = place;
    World::RunFrame(0.02);
  }
  Log::SetListener({});
  EXPECT_EQ(gate.told, 2) << "just before the start, and just beyond the end";
  EXPECT_THAT(errors, ElementsAre("Far has no Dance"));
}

TEST_F(SceneryTest, AFerrySetsOffGentlyAndComesBack) {
  auto& ferry = Object::Make("Ferry").Add<C_iTweenMove_Setting>();
  auto& boat = Object::Make("Boat", &ferry.GetObject());
  ferry.MoveTarget = boat;
  C_iTweenMove_SettingClass there{.Waypoints = {{0, 0, 0}, {32, 0, 0}}, .DelayTime = 3, .MoveSpeed = 8};
  ferry.Settings = {there, there};
  ferry.Settings[1].IsReversedPath = true;
  std::vector<int> places;
  ferry.StartMove();
  for (int i = 0; i < 13; ++i) {
    for (int k = 0; k < 50; ++k) World::RunFrame(0.02);
    places.push_back(int(std::lround(boat.GetPosition().x / 4)));
    if (i == 1) ferry.StartMove();  // the next rider comes by
  }
  EXPECT_THAT(places, ElementsAre(1, 4, 7, 8, 8, 8, 8, 7, 4, 1, 0, 0, 0)) << "every second, in steps of 4 m";

  ferry.SetActive(false);  // while it waits
  for (int k = 0; k < 200; ++k) World::RunFrame(0.02);
  ferry.SetActive(true);
  ferry.StartMove();
  for (int k = 0; k < 100; ++k) World::RunFrame(0.02);
  EXPECT_GT(boat.GetPosition().x, 4) << "it sets off again for the next rider";
}

TEST_F(SceneryTest, ThingsStandOnTheRoadOrElseOnTheGround) {
  auto& tile = Object::Make("Tile").Add<Terrain>();
  tile.GetObject().SetPosition({500, 0, 0});
  tile.Heights = std::make_shared<HeightGrid>(HeightGrid{2, 2, 500, 0, 250, {0, 10, 0, 10}});
  tile.Materials = {"ground", "road"};
  tile.Surface = MeshBuilder()
                     .Quad({0, 0, 0}, {0, 0, 250}, {250, 10, 250}, {250, 10, 0})
                     .NextPart()
                     .Quad({100, 7, 0}, {100, 7, 250}, {106, 7, 250}, {106, 7, 0})
                     .Finish();
  EXPECT_EQ(Terrain::Under({603, 90, 40}), Vec3(603, 7, 40));
  EXPECT_EQ(Terrain::Under({625, -5, 40}), Vec3(625, 5, 40));
  EXPECT_FALSE(Terrain::Under({400, 0, 0}));
}

TEST_F(SceneryTest, WalkersFollowTheirWay) {
  auto& walker = Object::Make("Walker").Add<SceneObjectMove>();
  std::vector<Vec3> way{{0, 0, 0}, {0, 0, 4}, {0, 0, 8}, {4, 0, 12}, {8, 0, 12}};
  size_t next = 3;
  walker.SetStart(way[0], way[1], way[2]);
  walker.SetSpeed(2);
  walker.OnOverTarget.Add([&] {
    if (next < way.size()) walker.SetTarget(way[next++]);
  });
  for (int i = 0; i < 100; ++i) World::RunFrame(0.05);
  EXPECT_NEAR(walker.GetMoveDistance(), 10, 0.05f);
  EXPECT_NEAR(glm::distance(walker.GetObject().GetPosition(), Vec3(1.3f, 0, 9.6f)), 0, 0.7f)
      << "round the bend, not past it";
  walker.AddSpeed(-3);
  EXPECT_EQ(walker.GetSpeed(), 0) << "nobody walks backwards";
}

TEST_F(SceneryTest, ASignIsGoneOnceTheRiderHasPassed) {
  int point = 3;
  Object::Make("Main").Add<C_MovePathEvenManager>().RideSystemInit(100, {[&] { return point; }});
  const Ref<Object> sign = Object::Make("Sign");
  sign->Add<C_SignProcess>().DestoryIndex = 5;
  for (auto [now, isThere] : {std::pair(3, true), {5, true}, {6, false}}) {
    point = now;
    World::RunFrame(0.02);
    EXPECT_EQ(bool(sign), isThere) << now;
  }
}

TEST_F(SceneryTest, ACameraSeesAsMuchAsItsWallCovers) {
  auto& wall = Object::Make("Wall");
  auto& camera = Object::Make("Eye").Add<Camera>();
  camera.GetObject().Add<QuadCaptureCamera>().quad = wall;
  for (auto [width, height] : {std::pair(4.f, 2.f), {3.f, 6.f}}) {
    wall.SetScale({width, height, 1});
    World::RunFrame(0.02);
    EXPECT_EQ(std::pair(camera.OrthographicSize, camera.Aspect), std::pair(height / 2, width / height));
  }
}

TEST_F(SceneryTest, CopiesFindAPlaceOfTheirOwn) {
  auto& scatter = Object::Make("Scatter").Add<RandomCreate_GPUInstancing>();
  for (auto [wanted, made] : {std::pair(0, 0u), {500, 500u}, {50000, 40000u}}) {
    scatter.instanceCount = wanted;
    std::set<std::pair<float, float>> places;
    const auto copies = scatter.GetCopies();
    for (auto& copy : copies) places.insert({copy.Place[3].x, copy.Place[3].z});
    EXPECT_EQ(places.size(), made) << "there's no room for more";
    if (made) EXPECT_EQ(Vec3(copies[0].Place[3]), Vec3(0));
  }
}

TEST_F(SceneryTest, TheLineShowsWhatComes) {
  ErRoadInfo road;
  for (int i = 0; i < 300; ++i) {
    const DVec3 at(5.0 * i, 0, 0);
    road.Datas.push_back({at, at, at, at + DVec3(0, 0, 3), 4});
  }
  auto& properties = road.MainProperties.SubProperties;
  properties.IsLoop = true;
  properties.Segments.emplace();
  for (int point : {20, 100, 200}) properties.Segments->push_back({point});
  auto& line = Object::Make("Main").Add<C_GradeLineManager>();
  int now = 10;
  line.MoveIndexEven = [&] { return now; };
  line.SetPlayer([](int i) { return i < 70 ? 3.f : 12.f; }, 300, ToJson(road));
  line.StartLine();
  World::RunFrame(1.1);
  EXPECT_EQ(line.GetPositions().size(), 101u);
  EXPECT_EQ(line.GetPositions()[0], Vec3(100, 0.3f, 3)) << "from the start";
  EXPECT_EQ(line.GetMaterial()->GetInt("_fadeIn"), 1);
  ASSERT_EQ(line.GetSections().size(), 3u);
  EXPECT_EQ(line.GetSections()[1].band, 3);
  EXPECT_FLOAT_EQ(line.GetSections()[1].from, 0.5f);

  now = 40;
  World::RunFrame(1.1);
  EXPECT_EQ(line.GetPositions()[0].x, 100) << "it isn't drawn anew before half of it is ridden";
  now = 290;
  World::RunFrame(1.1);
  EXPECT_EQ(line.GetPositions()[0].x, 287 * 5);
  EXPECT_EQ(line.GetPositions().back().x, 87 * 5) << "on into the next lap";
  EXPECT_EQ(line.GetMaterial()->GetInt("_fadeIn"), 0);
}

}  // namespace
}  // namespace vorlix
