#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/assets/Template.h"
#include "engine/base/Files.h"
#include "engine/reflect/Json.h"
#include "sport/roads/ErSmoothRoad.h"
#include "tools/routes/RouteFiles.h"
#include "tools/routes/land/FilmLand.h"
#include "tools/routes/roadside/People.h"
#include "tools/routes/roadside/RoadLights.h"
#include "tools/routes/roadside/Scenery.h"
#include "tools/routes/shapes/Models.h"

namespace vorlix {
namespace {

const fs::path Content = fs::path(SOURCE_FOLDER) / "content/routes";

RoutePlan PlanOf(const std::string& id) { return RoutePlan::Read(Content / (id + ".route")); }
std::shared_ptr<const ErRoadInfo> RoadOf(const RoutePlan& plan) {
  return MakeRoad(plan, ReadSurfaces(Content / "surfaces.json"));
}
ErSmoothRoad Loaded(std::shared_ptr<const ErRoadInfo> info) {
  ErSmoothRoad road;
  road.Load(std::move(info), DisplayMode::Dashboard, SportMode::Cycling);
  return road;
}

std::string Short(std::string_view more = "") {
  return "title A | B\ncountry it\norigin 45 7\nshape 0,0 0,5 5,5\nprofile 0:10 1:30\n"
         "segment 0 A | B\nsegment 0.5 C | D\nsegment 1 E | F\n" +
         std::string(more);
}

TEST(RoutePlanTest, SaysWhichLineIsWrong) {
  EXPECT_EQ(RoutePlan::Parse("route_x", Short("profile 2:40\n  3:50\nsegment 3 G | H")).Length(), 3000);
  for (auto [id, more, message] :
       {std::tuple("route_x", "speed 3", "route_x.route:9: unknown: speed"),
        {"route_x", "# fine\n\nshape 1;2", "route_x.route:11: \"1;2\" should have a \",\""},
        {"route_x", "profile 2:high", "route_x.route:9: \"high\" is no number"},
        {"route_x", "land moon", "route_x.route:9: there's no land called moon"},
        {"route_x", "segment 0.7 Only English", "route_x.route:9: this needs English | Chinese"},
        {"route_x", "profile 0.5:3", "route_x.route: profile: kilometre 0.5 is out of order or beyond the end"},
        {"route_x", "crowd 0.2:9 0.1:9", "route_x.route: crowd: kilometre 0.1 is out of order or beyond the end"},
        {"route_x", "riders 0.2:4/30", "route_x.route: riders: a road with an end has no groups that go round it"},
        {"route_x", "thing 0.2:ferry",
         "route_x.route:9: ferry should have a \"/\" and how far from the road it stands"},
        {"route_x", "thing 1.1:ferry/40", "route_x.route: ferry: kilometre 1.1 is beyond the end"},
        {"route_x", "event 1.2:Bell.Ring", "route_x.route: Bell.Ring: kilometre 1.2 is beyond the end"},
        {"route_x", "loop yes", "route_x.route: profile: a loop ends as high as it starts"},
        {"../route", "", "../route: a route's name is lower case and holds \"route\""}})
    try {
      RoutePlan::Parse(id, Short(more));
      ADD_FAILURE() << message;
    } catch (const std::runtime_error& error) {
      EXPECT_STREQ(error.what(), message);
    }
}

class RouteTest : public testing::TestWithParam<const char*> {};
INSTANTIATE_TEST_SUITE_P(All, RouteTest,
                         testing::Values("route_lagoon", "route_harbour", "route_orchard", "route_heather",
                                         "route_cypress", "route_kestrel", "route_gannet"),
                         [](auto& info) { return std::string(info.param); });

TEST_P(RouteTest, HasARoadThatATrainerCanFollow) {
  auto plan = PlanOf(GetParam());
  auto road = Loaded(RoadOf(plan));
  const int count = road.AllPointCount(), pieces = plan.isLoop ? count : count - 1;
  for (int i = 0; i < pieces; ++i) {
    Vec3 piece = road.GetPoint(i + 1) - road.GetPoint(i);
    ASSERT_NEAR(std::hypot(piece.x, piece.z), 5, 0.1f) << i;
    if (i + 1 == pieces) break;
    ASSERT_NEAR(road.GetSlop(i), road.GetSlop(i + 1), 0.005f) << i;
    ASSERT_LT(std::abs(ErSmoothRoad::GetSignedAngle(road.GetPoint(i), road.GetPoint(i + 1), road.GetPoint(i + 2))), 20)
        << i;
  }
  // Room for the start grid, and to come to a stop behind a finish.
  EXPECT_GE(road.SegmentCount(), 3);
  EXPECT_GE(road.GetSegmentPoint(0), 15);
  EXPECT_GE(count - road.GetSegmentLastPoint(), plan.isLoop ? 1 : 20);
  float length = road.GetDistance(road.GetFinishPoint()) - road.GetDistance(road.GetSegmentPoint(0));
  EXPECT_NEAR(length, plan.Length(), plan.Length() * 0.005);
  EXPECT_NEAR(road.GetELE(road.GetSegmentPoint(1)),
              RoadOf(plan)->MainProperties.SubProperties.Segments->at(1).Elevation, 0.1f);
  // The road never meets itself.
  for (int i = 0; i < count; i += 2)
    for (int k = i + 30; k < std::min(count, i + count - 30); k += 2)
      ASSERT_GT(glm::distance(road.GetPoint(i), road.GetPoint(k)), 20) << i << " " << k;
}

TEST_P(RouteTest, IsAsLongOnEarthAsOnTheRoad) {
  auto road = Loaded(RoadOf(PlanOf(GetParam())));
  fs::path file = fs::temp_directory_path() / (std::string(GetParam()) + ".points");
  std::string lines;
  double flat = 0;
  for (int i = 0; i + 1 < road.AllPointCount(); ++i) {
    lines += fmt::format("{:.12f} {:.12f} {:.12f} {:.12f}\n", road.GetNowLat(i), road.GetNowLng(i),
                         road.GetNowLat(i + 1), road.GetNowLng(i + 1));
    Vec3 piece = road.GetPoint(i + 1) - road.GetPoint(i);
    flat += std::hypot(piece.x, piece.z);
  }
  WriteFile(file, lines);
  FILE* solver = popen(("GeodSolve -i -p 6 <" + file.string()).c_str(), "r");
  double azimuth, back, metres, sum = 0;
  int count = 0;
  while (fscanf(solver, "%lf %lf %lf", &azimuth, &back, &metres) == 3) sum += metres, ++count;
  pclose(solver);
  fs::remove(file);
  EXPECT_EQ(count, road.AllPointCount() - 1);
  EXPECT_NEAR(sum, flat, flat * 0.0005);
}

TEST_P(RouteTest, ComesFromTheTextOfItsRoadsAsFromItsPlan) {
  auto plan = PlanOf(GetParam());
  const std::string road = ToJson(*RoadOf(plan));
  plan.roads = std::make_shared<RoadNetwork>(RoadNetwork::Parse(DrawRoad(plan).Write()));
  plan.shape.clear();
  EXPECT_TRUE(ToJson(*RoadOf(plan)) == road);
}

TEST(GroundTest, IsOpenBesideLongRoadsToo) {
  auto plan = RoutePlan::Parse("route_x", Short());
  plan.profile = {{0, 60}, {8, 90}, {16, 60}}, plan.segments = {{0, {}}, {8, {}}, {16, {}}};
  for (auto& land : EnumNames<RoutePlan::Land>()) {
    plan.land = RoutePlan::Land(land.value);
    const auto info = RoadOf(plan);
    const Ground ground(plan, *info);
    for (size_t i = 0; i < info->Datas.size(); i += 50) {
      const Vec3 road(info->Datas[i].Center), toRight = Vec3(info->Datas[i].Right) - road;
      const auto rise = [&](float metres) {
        const Vec3 place = road + toRight * (metres / float(HalfRoadWidth));
        const Vec2 flat(place.x, place.z);
        return ground.At(flat, ground.Near(flat, 0)).height - road.y;
      };
      ASSERT_LT(std::min(rise(-40), rise(40)), 12) << land.name << " " << i;
      ASSERT_GT(std::max(rise(-40), rise(40)), -12) << land.name << " " << i;
    }
  }
}

TEST(TilesTest, LandLiesUnderTheRoadWithoutGaps) {
  auto plan = PlanOf("route_kestrel");
  plan.profile = {{0, 100}, {0.5, 140}, {1.2, 150}};  // its first bends, for a quick test
  plan.shape = {{0, 0, {}}, {0, 6, 20}, {2, 0, 20}, {6, 1, {}}};
  plan.segments = {{0, {}}, {0.5, {}}, {1.2, {}}};
  plan.villages = {0.5}, plan.landmarks = {};
  auto info = RoadOf(plan);
  Ground ground(plan, *info);
  auto tiles = MakeTiles(ground, *info);
  plan.crowds = {{0, 10}, {0.5, 30}, {1.2, 20}}, plan.walks = {{0, 1100}};
  AddScenery(tiles, ground, plan, *info);
  AddPeople(tiles, ground, plan);

  auto heightAt = [&](Vec3 place) {
    for (auto& tile : tiles)
      if (tile.heights.Holds(place.x, place.z)) return tile.heights.HeightAt(place.x, place.z);
    return 1e9f;
  };
  for (auto& point : info->Datas)
    for (Vec3 edge : {Vec3(point.Center), Vec3(point.Right), Vec3(point.Left)}) {
      EXPECT_LT(heightAt(edge), edge.y - 0.1f);
      EXPECT_GT(heightAt(edge), edge.y - 0.9f);
    }
  size_t houses = 0, boards = 0, watching = 0, walking = 0;
  const auto isBeside = [&](Vec3 place) {
    const float toRoad = ground.At({place.x, place.z}, ground.Near({place.x, place.z}, 0)).toRoad;
    return toRoad > 4.2f && toRoad < 8 && std::abs(place.y - heightAt(place)) < 0.01f;
  };
  for (auto& tile : tiles) {
    auto scene = tile.Scene();
    EXPECT_EQ(scene.Name(), tile.Name());
    for (auto& other : tiles)  // neighbours share their edge
      for (int row = 0; other.column == tile.column + 1 && other.row == tile.row && row < tile.heights.rows; ++row)
        ASSERT_NEAR(tile.heights.At(tile.heights.columns - 1, row), other.heights.At(0, row), 1e-3f);
    for (auto& thing : tile.scenery) {
      Vec3 place = thing.Pos + tile.corner;
      const bool isRaised = thing.IsUsedDataPoolPrefab;  // boards stand on pavements, ferries float
      EXPECT_NEAR(place.y, heightAt(place), isRaised ? 1 : 1e-3f) << thing.Name;
      boards += thing.Name.starts_with("roadside_AD");
      EXPECT_TRUE(glm::all(glm::lessThanEqual(glm::abs(DVec3(place) - scene.Center), scene.Extents + 0.01)));
      EXPECT_GT(ground.At({place.x, place.z}, ground.Near({place.x, place.z}, 0)).toRoad, 4.2f) << thing.Name;
      EXPECT_LT(glm::distance(place, ground.GetRoad()[size_t(thing.NearIndex)]), 250);
      houses += thing.Name.starts_with("house") || thing.Name == "barn";
    }
    for (auto& person : tile.audience) watching += isBeside(person.Pos + tile.corner);
    walking += tile.walkers.size();
    if (tile.audience.empty()) {
      EXPECT_TRUE(tile.events.empty()) << "nobody's there to cheer at " << tile.Name();
    }
    for (auto& person : tile.walkers)
      for (Vec3 place : person.Waypoints) EXPECT_TRUE(isBeside(place + tile.corner)) << tile.Name();
    auto copy = SceneMesh::Read(tile.mesh.Write());
    EXPECT_EQ(copy.indexes, tile.mesh.indexes);
    EXPECT_EQ(copy.parts.back().material, tile.mesh.parts.back().material);
    for (size_t i = 0; i < copy.indexes.size(); i += 3) {  // the land's front is its upper side
      Vec3 a = copy.vertices[copy.indexes[i]].position, b = copy.vertices[copy.indexes[i + 1]].position;
      Vec3 c = copy.vertices[copy.indexes[i + 2]].position;
      ASSERT_GE(glm::cross(b - a, c - a).y, -1e-3f);
    }
  }
  std::map<std::array<float, 3>, std::set<const Tile*>> corners;  // of the road, by their place
  for (auto& tile : tiles)
    for (auto& part : tile.mesh.parts)
      for (uint32_t i = 0; part.material == "road" && i < part.indexCount; ++i) {
        const Vec3 place = tile.mesh.vertices[tile.mesh.indexes[part.firstIndex + i]].position + tile.corner;
        corners[{place.x, place.y, place.z}].insert(&tile);
      }
  EXPECT_GE(std::ranges::count_if(corners, [](auto& one) { return one.second.size() > 1; }), 4 * 4)
      << "roads meet to the digit, or hairlines cross them";
  EXPECT_GT(houses, 4);
  EXPECT_GT(boards, 10u);
  EXPECT_GT(watching, 40u) << "of 60";
  EXPECT_GT(walking, 10u);
}

TEST(RoadLightsTest, StandOnBothSidesWhereThereIsRoom) {
  std::vector<Vec3> edges;
  for (int i = 0; i <= 40; ++i)
    for (float side : {-5.f, 5.f}) edges.push_back({side, 0, float(i) * 5});
  const auto choose = [&](std::function<bool(int)> isFree) {
    std::vector<Vec3> places;
    M_AutoCreatRoadLight lights{.IsPointAboveOutline = std::move(isFree)};
    lights.AddGOEven = [&](Vec3 place, int, Vec3 lookAt) {
      EXPECT_NEAR(lookAt.x, -place.x, 0.01f) << "across the road";
      places.push_back(place);
    };
    lights.Build(edges);
    return places;
  };
  const auto places = choose([](int) { return true; });
  ASSERT_GE(places.size(), 6u);
  for (size_t i = 0; i < places.size(); ++i)
    for (size_t k = 0; k < i; ++k)
      if (places[i].x == places[k].x) EXPECT_GE(std::abs(places[i].z - places[k].z), 45);
  // Between houses there's room for few: then they stand closer together.
  EXPECT_GE(choose([](int corner) { return corner < 50; }).size(), 3u);
  EXPECT_TRUE(choose([](int) { return false; }).empty());
}

TEST(MeshTest, RefusesBrokenFiles) {
  auto file = ModelOf("oak").mesh.Write();
  for (size_t length : {size_t(0), size_t(3), size_t(40), file.size() - 1})
    EXPECT_THROW(SceneMesh::Read(ByteView(file).first(length)), std::runtime_error);
  file.back() = 1;  // the last index is far beyond the vertices
  EXPECT_THROW(SceneMesh::Read(file), std::runtime_error);
  file[8] = file[9] = file[10] = file[11] = 255;  // as if it had four billion vertices
  EXPECT_THROW(SceneMesh::Read(file), std::runtime_error);
  EXPECT_THROW(HeightGrid::Read(file), std::runtime_error);
}

TEST(RouteFilesTest, WritesAllThatOneRouteNeeds) {
  fs::path folder = fs::temp_directory_path() / "vorlix_routes_test", out = folder / "out";
  fs::create_directories(folder);
  WriteFile(folder / "route_a.route", Short("thing 0.3:bell/-6\nevent 0.3:Bell/Rope.Ring"));
  WriteFile(folder / "surfaces.json", *ReadFile(Content / "surfaces.json"));
  RouteFiles{folder, out, 7}.WriteAll();

  auto read = [&](const std::string& file) { return FromJson<Value>(ReadFile(out / file).value_or("null")); };
  Value records = read("routes.json"), route = records.At(0)["route_detail_info"];
  EXPECT_EQ(route["route_id"], Value("route_a"));
  EXPECT_EQ(route["route_distance"], Value(1.0));
  EXPECT_EQ(route["route_elevationGain"], Value(20.0));
  EXPECT_EQ(route["route_sort"], Value("EU"));
  EXPECT_EQ(route["route_segments"].At(1)["route_segment_from_start"], Value(0.5));
  EXPECT_EQ(route["route_resource"]["resource_offset"], Value(7));
  EXPECT_EQ(read("texts.json")["zh-TW"]["ROUTE_SEGMENTS_A"].At(2), Value("F"));

  auto scenes = FromJson<TerrainSceneStorage>(*ReadFile(out / "route_a/TerrainScenes_route_a.json"));
  ASSERT_GT(scenes.Scenes.size(), 4);
  TerrainPrefabData bell;
  std::vector<PathEventData> events;
  for (auto& scene : scenes.Scenes) {
    Value tile = read("route_a/" + scene.Name() + ".json");
    EXPECT_EQ(tile["Position"].Size(), 3);
    for (auto& thing : FromValue<std::vector<TerrainPrefabData>>(tile["Datas"])) {
      if (thing.Name == "roadside_bell") bell = thing;
      EXPECT_TRUE(thing.IsUsedDataPoolPrefab || fs::exists(out / "models" / (thing.Name + ".mesh"))) << thing.Name;
    }
    for (auto& event : FromValue<std::vector<PathEventData>>(tile["Events"])) events.push_back(event);
  }
  ASSERT_EQ(events.size(), 1u);
  EXPECT_EQ(events[0].EvenTarget, "Bell/Rope");
  EXPECT_EQ(events[0].FunName, "Ring");
  EXPECT_EQ(events[0].EvenIndex, bell.NearIndex);
  auto gates = Template::Parse("gates", *ReadFile(out / "route_a/groups/route_a_freeride_group.xml"));
  ASSERT_TRUE(gates->GetRoot().Find("2/DoorPosition_2"));
  EXPECT_EQ(gates->GetRoot().GetChild(1)->GetChild(1)->GetName(), "DoorPosition_2");
  EXPECT_TRUE(fs::exists(out / "textures/RouteTex_route_a.png"));

  // A film of it has its boards and flags in one tile, as high as they stand above the road.
  WriteFilmLand(out / "route_a", out / "film");
  const auto prints = FromValue<std::vector<TerrainPrefabData>>(read("film/land.json")["Datas"]);
  EXPECT_GT(prints.size(), 4);
  for (auto& print : prints) {
    EXPECT_TRUE(print.IsUsedDataPoolPrefab) << print.Name;
    EXPECT_NEAR(print.Pos.y, 0, 3) << print.Name;
  }
  Delete(folder);
}

}  // namespace
}  // namespace vorlix
