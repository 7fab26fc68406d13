// What authors' tools do with roads, junctions, files and land.
#include <gmock/gmock.h>
#include <httplib.h>

#include <thread>

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/Log.h"
#include "engine/journey/NewApp.h"
#include "engine/net/Http.h"
#include "engine/reflect/Value.h"
#include "engine/scene/World.h"
#include "tools/routes/roads/Doors.h"
#include "tools/routes/roads/GPSEncoder.h"
#include "tools/routes/roads/GeoJsonRoads.h"
#include "tools/routes/roads/HeightMaps.h"
#include "tools/routes/roads/M_RouteBase.h"
#include "tools/routes/roads/MapPoints.h"
#include "tools/routes/roads/MergeRoutes.h"
#include "tools/routes/roads/RoadInfoCreater.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

struct MakerTools : testing::Test {
  std::vector<std::string> log;
  const fs::path folder = fs::temp_directory_path() / "vorlix_maker_tools";
  MakerTools() {
    Delete(folder);
    fs::create_directories(folder);
    M_RouteBase::Folder = folder;
    GPSEncoder::SetLocalOrigin({46, 11}, 1);
    Log::SetListener([this](Log::Level, const std::string& text) { log.push_back(text); });
  }
  ~MakerTools() override {
    Log::SetListener({});
    NewApp();
    Delete(folder);
  }
  bool HasLogged(std::string_view part) const {
    return std::any_of(log.begin(), log.end(), [&](auto& text) { return text.find(part) != text.npos; });
  }
};

TEST_F(MakerTools, FollowMainRoadsFromPieceToPiece) {
  auto& roads = M_RouteBase::Network.roads;
  roads.push_back({"MainRoad_0", "lane", {{0, 0, 0}, {3, 1, 4}, {6, 1, 8}}});
  roads.push_back({"Mill Lane", "", {{0, 0, 0}, {9, 9, 9}}});
  roads.push_back({"MainRoad_1", "", {{6, 1, 8}, {6, 2, 13}}});
  const auto marks = M_RouteBase::FindMainRoad();
  ASSERT_EQ(marks.size(), 5u);
  const std::tuple<const char*, float, float> expected[] = {
      {"", 0, 0}, {"5.00", 5, 20}, {"5.00", 10, 0}, {"0.00", 10, 0}, {"5.00", 15, 20}};
  for (size_t i = 0; i < 5; ++i)
    EXPECT_EQ(std::tuple(marks[i].Distance.c_str(), marks[i].TotalDistance, marks[i].Grade),
              std::tuple(std::string(std::get<0>(expected[i])), std::get<1>(expected[i]), std::get<2>(expected[i])))
        << i;
  EXPECT_EQ(marks[4].ID, "MainRoad_1_1");
  EXPECT_EQ(marks[1].EasyroadType, "lane");
  EXPECT_NEAR(marks[4].Lat, 46 + 13 / 111141.6, 1e-7);
  EXPECT_EQ(M_RouteBase::FindOtherRoad().size(), 2u);

  M_RouteBase::LastRoadPos = {10, 0, 0};
  const std::vector<Vec3> points{{30, 0, 0}, {12, 0, 0}};
  EXPECT_EQ(M_RouteBase::CheckRoadIsNeedReverse("MainRoad_0", points), points) << "nothing lies before it";
  EXPECT_EQ(M_RouteBase::CheckRoadIsNeedReverse("MainRoad_1", points)[0], points[1]);
}

TEST_F(MakerTools, KeepJunctionsInAFile) {
  auto& network = M_RouteBase::Network;
  network.Add(RoadNetwork::Road{"MainRoad_0", "", {{0, 0, 0}, {3, 1, 4}}});
  for (bool isT : {true, false})
    network.Add(
        RoadNetwork::Junction{.name = isT ? "a" : "b", .position = {100, 12.5, 50}, .angles = {0, 90, 0}, .isT = isT});
  network.junctions[0].slots[2] = {"MainRoad_0", true};
  M_RouteBase::SaveConnectingData(network.junctions, "crossings");
  const std::string text = *ReadFile(folder / "DataPool/Path/crossings.json");
  EXPECT_NE(text.find("},\r{\"ID\":\"Connect_1\""), text.npos);
  EXPECT_NE(text.find(R"("Connect":[{},{},{"Index":"2","RoadName":"MainRoad_0","CType":"Start"},{}])"), text.npos)
      << text;

  const auto before = network.junctions;
  network.junctions.clear();
  M_RouteBase::BuildConnecting(text);
  ASSERT_EQ(network.junctions.size(), 2u);
  for (size_t i = 0; i < 2; ++i) {
    EXPECT_LT(glm::distance(network.junctions[i].position, before[i].position), 0.01);
    EXPECT_EQ(network.junctions[i].angles, before[i].angles);
  }
  EXPECT_EQ(network.junctions[0].slots[2].road, "MainRoad_0");
  EXPECT_EQ(network.junctions[1].source, "Default X Crossing");

  const std::string now = network.Write();
  EXPECT_ANY_THROW(M_RouteBase::BuildConnecting(text.substr(0, text.size() - 9)));
  EXPECT_ANY_THROW(M_RouteBase::BuildConnecting(
      R"x([{"ID":"Connect_0","Pos":"46,11_3","Angle":"(0, 0, 0)"},{"ID":"Connect_7","Pos":"46,11"}])x"));
  EXPECT_EQ(network.Write(), now) << "a broken file changes nothing";
  network.roads.clear();
  M_RouteBase::BuildConnecting(text);
  EXPECT_TRUE(HasLogged("MainRoad_0 can't join Connect_0"));

  EXPECT_ANY_THROW(M_RouteBase::SaveConnectingData(network.junctions, "../crossings"));
  EXPECT_EQ(M_RouteBase::Add100ToID("OR_12_5_MR"), "OR_12_105_MR");
  EXPECT_EQ(M_RouteBase::Add100ToID("a_b_1_d_e_7"), "a_b_1_d_e_107");
  for (auto* broken : {"", "OR_12_MR", "a_b_c_d_e_7"}) EXPECT_ANY_THROW(M_RouteBase::Add100ToID(broken)) << broken;
}

TEST_F(MakerTools, KeepTheFilesOfARouteInItsFolder) {
  const fs::path sessions = folder / "Gaia User Data/Sessions";
  EXPECT_EQ(M_RouteBase::CreateMeshPath(" road.json "), sessions / "Mesh/Mesh_road.asset");
  EXPECT_EQ(M_RouteBase::CreateGAIATerrainDataPath("7", "a"), sessions / "7/Terrain Data/a.asset");
  EXPECT_ANY_THROW(M_RouteBase::CreatePrefabPath("../../x"));
  EXPECT_EQ(M_RouteBase::FindPrefabName("Lamp (3)"), "Lamp");

  M_RouteBase::EmptyPrefabDirectory();
  for (auto* name : {"a.prefab", "a.prefab.meta", "b.bytes"}) WriteFile(sessions / "Prefab" / name, "x");
  M_RouteBase::PrefabPathPool.clear();
  M_RouteBase::GetFiles("Assets/X", sessions / "Prefab");
  EXPECT_EQ(M_RouteBase::PrefabPathPool["a"], "Assets\\X\\a.prefab");
  EXPECT_EQ(M_RouteBase::PrefabPathPool.size(), 2u);
  M_RouteBase::EmptyPrefabDirectory();
  EXPECT_THAT(ListFiles(sessions / "Prefab"), ElementsAre(sessions / "Prefab/b.bytes"));

  // A folder's own name decides nothing about what's in it.
  M_RouteBase::Folder = folder / "x_N.y";
  const fs::path textures = M_RouteBase::Folder / "RouteDesign/Texture";
  fs::create_directories(textures);
  for (auto* name : {"wall.png", "wall_N.png"}) WriteFile(textures / name, "x");
  M_RouteBase::DelNormalTexture();
  EXPECT_THAT(ListFiles(textures), ElementsAre(textures / "wall.png"));
  M_RouteBase::CopyFolder(folder / "x_N.y", folder / "b");
  EXPECT_TRUE(fs::exists(folder / "b/RouteDesign/Texture/wall.png"));
}

TEST_F(MakerTools, ReadCoursesWithAndWithoutWhatOthersHaveAdded) {
  BaseGeoJsonData data;
  const auto lines = data.CheckGeoJsonMainRoadData(
      R"({"features":[{"properties":{"segments":[[0,0],[0,1],[1,0]]},"geometry":{"type":"MultiLineString","coordinates":
      [[[121.5,25.0,30,1200,3.5,[10,30,20]],[121.6,25.0,30,1300,0,"[11, 30, 20]"]],[[11,46.001,7]]]}}]})");
  ASSERT_EQ(lines.size(), 2u);
  EXPECT_EQ(lines[0][0].WorldPosition, Vec3(10, 30, 20));
  EXPECT_EQ(lines[0][0].TotalDistance, 1200);
  EXPECT_EQ(lines[0][1].WorldPosition, Vec3(11, 30, 20));
  for (auto [line, point] : data.SegmentDatas) EXPECT_EQ(lines[size_t(line)][size_t(point)].SegmentPointIndex, point);

  constexpr const char* Plain =
      R"({"features":[{"geometry":{"type":"Point","coordinates":[11,46]}},{"geometry":{"type":"LineString",
      "coordinates":[[11,46,10],[11,46.001,21.114],[11,46.001,21.114]]}}]})";
  const auto marks = data.ReadAllStravaRoad(Plain)[0].at("MainRoad_0");
  EXPECT_NEAR(marks[1].TotalDistance, 111.14, 0.02);
  EXPECT_NEAR(marks[1].Grade, 10, 0.01);
  EXPECT_EQ(marks[2].Grade, 0) << "the same place again";
  EXPECT_NEAR(BaseGeoJsonData::ReadNetwork(Plain, {46, 10.999}).roads[0].markers[0].x, 77.4, 0.1);
  for (auto* broken : {"{}", R"({"features":[{"geometry":{"coordinates":[[11,146],[11,46]]}}]})", "{\"features\":["})
    EXPECT_ANY_THROW(data.ReadAllStravaRoad(broken)) << broken;
}

TEST_F(MakerTools, FindPlacesBesideARoadAndOnACurve) {
  EXPECT_EQ(C_RoadSideData::OffsetPos({0, 0, 10}, {0, 0, 0}, 2), Vec3(-2, 0, 0));
  EXPECT_EQ(C_RoadSideData::OffsetPos({1, 2, 3}, {1, 2, 3}, 2), Vec3(1, 2, 3));
  C_RoadSideData sides;
  EXPECT_EQ(sides.GetLeftSidePosByLerp("a", 0.5f), Vec3(0));
  sides.D_Left["a"] = {{0, 0, 0}, {0, 0, 30}, {10, 0, 30}};
  EXPECT_EQ(sides.GetLeftSidePosByLerp("a", 0.5f), Vec3(0, 0, 20)) << "along the line, from its start";
  EXPECT_EQ(sides.GetLeftSidePosByLerp("a", 1), Vec3(10, 0, 30));
  sides.GetLeftSidePosByLerp("b", 1);
  EXPECT_TRUE(HasLogged("沒有路邊資料=b"));

  RoadInfoCreater creater;
  EXPECT_EQ(creater.GetInsertPoint({0, 0, 0}, {6, 0, 0}),
            (std::vector<Vec3>{{1, 0, 0}, {2, 0, 0}, {3, 0, 0}, {4, 0, 0}, {5, 0, 0}}));
  const auto [control, points] = RoadInfoCreater::GetInsertPoint({-1, 0, 0}, {0, 0, 0}, {6, 0, 0}, {7, 0, 0}, 1, 1, 5);
  EXPECT_THAT(control, ElementsAre(Vec3(-6, 0, 0), Vec3(0), Vec3(6, 0, 0), Vec3(12, 0, 0)));
  EXPECT_NEAR(points[2].x, 3, 1e-5);

  M_RouteBase::Network.Add(RoadNetwork::Road{"MainRoad_0", "", {{0, 1, 0}, {0, 1, 5}}});
  creater.m_sceneName = "town", creater.m_roadCount = 3;
  creater.GetAllPoint();
  EXPECT_EQ(ReadFile(folder / "town.json")->substr(0, 46), "[\n  [\n    [\n      [\n        0.0,\n        1.0,\n");
  EXPECT_EQ(FromJson(*ReadFile(folder / "town.json")).At(0).At(1).At(1), Value::Array({3.5, 1.0, 5.0}));
  EXPECT_TRUE(HasLogged("讀完沒有路了 = MainRoad_1"));
}

TEST_F(MakerTools, TakeLandFromFiles) {
  const auto write = [&](std::string_view bytes) {
    WriteFile(folder / "a.raw", bytes);
    return folder / "a.raw";
  };
  using namespace std::literals;
  const auto file = write("\x00\x00\xFF\xFF\x00\x80\xFF\x7F!!"sv);  // and a part of a next row
  EXPECT_THAT(M_TerainHeightMapIO::ImportRaw(file).heights, ElementsAre(0, 1, 0.50000763f, 0.49999237f));
  HeightGrid tile{3, 3, 0, 0, 5, std::vector<float>(9, 7)};
  EXPECT_ANY_THROW(M_TerainHeightMapIO::LoadTerrain(file, tile, {})) << "it's too short";
  EXPECT_EQ(tile.heights, std::vector<float>(9, 7));
  const auto land = M_TerainHeightMapIO::ImportLand(file, 600, {100, 300});
  EXPECT_EQ(land.HeightAt(300, -300), 300);
  EXPECT_NEAR(land.HeightAt(0, -300), 200, 1e-3);
  EXPECT_ANY_THROW(M_TerainHeightMapIO::ImportRaw(write("x")));
  EXPECT_THAT(M_TerainHeightMapIO::ToByteArray(std::vector{1.f, -2.f}), ElementsAre(0, 0, 0x80, 0x3F, 0, 0, 0, 0xC0));

  HeightGrid big{5, 5, 0, 0, 5, std::vector<float>(25, 0)};
  const HeightGrid small{3, 3, 20, 0, 10, {10, 0, 0, 20, 0, 0, 30, 0, 0}};
  M_TerrainStitch::StitchToRightNotSameResolution(big, small);
  EXPECT_THAT(M_TerrainStitch::GetRightHeights(big), ElementsAre(10, 15, 20, 25, 0)) << "its last row stays";
  EXPECT_THAT(M_TerrainPosRotate(10).GetRotResult(), ElementsAre(6, 3, 0, 7, 4, 1, 8, 5, 2));
}

TEST_F(MakerTools, KnowMergedWorldsAndWriteDownGates) {
  const fs::path worlds = folder / "RouteEditorAssets/Script/MergeTool/UserData";
  fs::create_directories(worlds);
  WriteFile(
      worlds / "TWN_harbour.asset",
      R"({"SceneName":"a","TerrainScenes":[{"Path":"Terrain_0_0.x"}],"OffsetX":1,"OffsetY":2,"OffsetZ":3,"Angle":90})");
  for (auto* name : {"duz_harbour", "duz_TWN_harbour"})
    EXPECT_EQ(M_RouteBase::GetRoadOffsetAndAngle(name), (std::array{1.f, 2.f, 3.f, 90.f})) << name;
  EXPECT_FALSE(M_RouteBase::GetRoadOffsetAndAngle("harbour"));
  EXPECT_EQ(C_MergeRouteAsset::LoadAsset("TWN_harbour")->Scenes.size(), 1u);
  EXPECT_EQ(M_GetMergeOB::GetMergeOBName("route_mt_ridge").size(), 11u);

  World::Reset();
  World::OpenScene("gates");
  for (auto* name : {"door_0", "door_1", "door_3"}) Object::Make(name).SetPosition({1, 2, 3});
  M_DoorSettingProcess::WriteDoorSetting();
  const std::string gate =
      R"({"Lane":2,"Position":{"X":1.0,"Y":2.0,"Z":3.0},"Euler":{"X":0.0,"Y":0.0,"Z":0.0},"Scale":{"X":1.0,"Y":1.0,"Z":1.0}})";
  EXPECT_EQ(ReadFile(folder / "DataPool/Path/DoorSetting_.json"), "[" + gate + ",\r" + gate + "]");
  World::Reset();
}

TEST(MapPointsTest, NameTheirStreets) {
  EXPECT_EQ((GOMAPRoadPointClass{.ID = "12_34_5"}.GetOtherRoadName()), "OR_12_34");
  EXPECT_EQ((GOMAPRoadPointClass{.ADDID = "7_8"}.GetOtherRoadName()), "OR_7_8");
  EXPECT_ANY_THROW((GOMAPRoadPointClass{.ID = "12"}.GetOtherRoadName()));
  EXPECT_EQ(M_GetOSMData::ReadOsmRoadName(R"({"address":{"road":"Mill Lane"}})"), "Mill Lane");
  EXPECT_EQ(M_GetOSMData::ReadOsmRoadName("{}"), "");

  httplib::Server server;
  server.set_keep_alive_max_count(1);  // so that it ends at once
  std::vector<std::string> agents;
  server.Get("/reverse", [&](const httplib::Request& request, httplib::Response& response) {
    agents.push_back(request.get_header_value("User-Agent"));
    if (request.get_param_value("lat") == "46.5") response.status = 500;
    response.set_content(R"({"address":{"road":")" + request.get_param_value("lon") + " Street\"}}",
                         "application/json");
  });
  const int port = server.bind_to_any_port("127.0.0.1");
  std::thread thread([&] { server.listen_after_bind(); });
  while (!server.is_running()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  M_GetOSMData names("http://127.0.0.1:" + std::to_string(port));
  names.Pause = 0;
  std::vector<std::string> found;
  int finished = 0;
  names.GetOsmRoadNameEven = [&](auto& id, auto& road) { found.push_back(id + "=" + road); };
  names.FinishedEven = [&] { ++finished; };
  names.CheckRoadName("a", 46, 11.25);
  names.CheckRoadName("b", 46.5, 11);
  names.CheckRoadName("c", 47, 12);
  EXPECT_EQ(names.WorkCount, 3);
  for (int i = 0; i < 1000 && !finished; ++i) {
    Clock::Advance(0.01);
    Http::Poll(0.01);
    Steps::RunFrame();
  }
  EXPECT_THAT(found, ElementsAre("a=11.25 Street", "c=12 Street"));
  EXPECT_EQ(finished, 1);
  EXPECT_THAT(agents, testing::Each("Vorlix route tools"));
  server.stop();
  thread.join();
  Clock::Reset();
}

}  // namespace
}  // namespace vorlix
