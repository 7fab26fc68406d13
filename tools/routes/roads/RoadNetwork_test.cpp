#include "tools/routes/roads/RoadNetwork.h"

#include <gtest/gtest.h>

#include "engine/base/Files.h"
#include "sport/roads/ErSmoothRoad.h"
#include "tools/routes/RouteDraft.h"
#include "tools/routes/land/Ground.h"
#include "tools/routes/plan/RoadMaker.h"

namespace vorlix {
namespace {

constexpr const char* Town = R"(road MainRoad_0
type Country lane
markers 0,10,0 0,12.5,300 200,20,500 500,25,500 800,21.25,350
  900,10,0
road Mill Lane
markers 0,12.5,300 -150,14,310
junction Connect_0
at 0,12.5,300
turned 0,90,0
scale 1,1,1
crossing T
source Round Place
slot 0 end MainRoad_0
slot 2 start Mill Lane
)";

TEST(RoadNetworkTest, SurvivesItsText) {
  auto network = RoadNetwork::Parse(std::string("# the mill\n\n") + Town);
  EXPECT_EQ(network.Write(), Town);
  ASSERT_TRUE(network.FindJunction("Connect_0"));
  EXPECT_EQ(network.FindJunction("Connect_0")->slots[2].road, "Mill Lane");
  EXPECT_FALSE(network.FindRoad("MainRoad_1"));
}

TEST(RoadNetworkTest, SaysWhatIsWrongWithAText) {
  for (auto [more, message] :
       {std::pair("road Mill Lane\n", "line 15: there are two roads called Mill Lane"),
        {"slot 2 end Mill Lane\n", "line 15: slot 2 is taken"},
        {"slot 4 end Mill Lane\n", "line 15: a slot is a number from 0 to 3, start or end, and a road"},
        {"slot 1 end Fen Lane\n", "Connect_0 joins Fen Lane, which isn't there"},
        {"road Fen Lane\nmarkers 0,0,0\n", "Fen Lane needs two markers at least"},
        {"road Fen Lane\nmarkers 0,0\n", "line 16: \"0,0\" should be three numbers"},
        {"road Fen Lane\nmarkers 0,0,nan\n", "line 16: \"0,0,nan\" should be three numbers"},
        {"crossing Y\n", "line 15: \"crossing Y\" has no meaning here"}})
    try {
      RoadNetwork::Parse(std::string(Town) + more);
      ADD_FAILURE() << message;
    } catch (const std::runtime_error& error) {
      EXPECT_STREQ(error.what(), message);
    }
}

TEST(RoadNetworkTest, CurvesThroughItsMarkersAndHasItsSidesAlongThem) {
  // A short piece between long ones, and a marker that stands there twice.
  const RoadNetwork::Road road{"a", "", {{0, 0, 0}, {0, 0, 400}, {20, 1, 410}, {20, 1, 410}, {420, 1, 410}}};
  const auto centre = road.GetCentre(), right = road.GetRight(), left = road.GetLeft();
  for (auto& marker : road.markers) EXPECT_NE(std::find(centre.begin(), centre.end(), marker), centre.end());
  for (size_t i = 0; i + 1 < centre.size(); ++i) {
    EXPECT_LT(glm::distance(centre[i], centre[i + 1]), 8) << i;
    EXPECT_GE(centre[i + 1].z, centre[i].z - 12) << "no loop at the short piece";
    EXPECT_NEAR(glm::distance(right[i], left[i]), 7, 1e-9);
  }
  EXPECT_NEAR(right[0].x, 3.5, 0.1) << "it leads north";
  EXPECT_NEAR(left.back().z, 413.5, 0.1);
}

TEST(RoadNetworkTest, MainRoadGoesOnThroughItsPiecesWhicheverWayTheyWereDrawn) {
  RoadNetwork network;
  network.roads.push_back({"MainRoad_0", "", {{0, 0, 0}, {100, 0, 0}}});
  network.roads.push_back({"MainRoad_1", "", {{200, 0, 0}, {110, 0, 0}}});
  network.roads.push_back({"MainRoad_3", "", {{300, 0, 0}, {400, 0, 0}}});
  const std::vector<DVec3> expected{{0, 0, 0}, {100, 0, 0}, {110, 0, 0}, {200, 0, 0}};
  EXPECT_EQ(network.GetMainRoad().markers, expected);
  EXPECT_THROW(network.Add(RoadNetwork::Road{"MainRoad_3", "", {}}), std::runtime_error);
}

TEST(DrawnRouteTest, LiesInOnePlaneWhereItCrossesItself) {
  const std::vector<DVec3> eight{{-900, 20, -600}, {-900, 90, 600}, {900, 30, -600}, {900, 50, 600}};
  RouteDraft draft{.title = "Eight", .country = "it", .isLoop = true, .origin = {46, 7}};
  draft.roads.Add({"MainRoad_0", "", eight});
  const auto info = MakeRoad(draft.MakePlan({}), {});
  ErSmoothRoad road;
  road.Load(info, DisplayMode::Dashboard, SportMode::Cycling);
  const auto& points = info->Datas;
  const int count = int(points.size());
  int crossings = 0;
  for (int i = 0; i < count; ++i) {
    EXPECT_NEAR(road.GetSlop(i), road.GetSlop(i + 1), 0.005) << i;
    for (int k = i + 30; k < std::min(count, i + count - 30); ++k) {
      const DVec3 way = points[size_t(k)].Center - points[size_t(i)].Center;
      if (std::hypot(way.x, way.z) > 3.5) continue;
      // From the middle of one way to that of the other, first along and then across.
      const DVec3 along = Normalized(Vec3(points[size_t(i + 1)].Center - points[size_t(i)].Center));
      const DVec3 right = (points[size_t(i)].Right - points[size_t(i)].Center) / HalfRoadWidth;
      const double ahead = way.x * along.x + way.z * along.z, aside = way.x * right.x + way.z * right.z;
      EXPECT_NEAR(way.y, along.y * ahead + right.y * aside, 0.05);
      ++crossings;
    }
  }
  EXPECT_GT(crossings, 0);

  draft.roads.roads[0].markers = {{0, 0, 0},       {0, 0, 400},     {150, 60, 550},
                                  {300, 120, 400}, {150, 180, 250}, {-300, 240, 250}};
  draft.isLoop = false;
  try {
    draft.MakePlan({});
    ADD_FAILURE() << "a spiral needs a bridge";
  } catch (const std::runtime_error& fault) {
    EXPECT_STREQ(fault.what(), "the road crosses itself at kilometre 0.2 and 1.2: it needs one height there");
  }
}

/// Rough heights, as surveys have them, and corners as clicks on a map leave them.
TEST(DrawnRouteTest, CanBeRidden) {
  const fs::path folder = fs::temp_directory_path() / "vorlix_drawn_test";
  fs::create_directories(folder / "route_mill");
  WriteFile(folder / "route_mill/town.roads", Town);
  auto read = [&](const std::string& more) {
    WriteFile(folder / "route_mill.route",
              "title A | B\ncountry it\norigin 46 7\nroads town.roads\nsegment 0 A | B\nsegment 0.5 C | D\n" + more);
    return RoutePlan::Read(folder / "route_mill.route");
  };
  const auto markers = RoadNetwork::Parse(Town).roads[0].markers;
  for (bool isLoop : {false, true}) {
    auto plan = read(isLoop ? "loop yes\nsegment 1 E | F" : "segment 1.61 E | F");
    auto info = MakeRoad(plan, {});
    ErSmoothRoad road;
    road.Load(info, DisplayMode::Dashboard, SportMode::Cycling);
    const int count = road.AllPointCount(), last = isLoop ? count : count - 2;
    for (int i = 0; i < last; ++i) {
      EXPECT_NEAR(road.GetSlop(i), road.GetSlop(i + 1), 0.005) << i;
      EXPECT_LT(std::abs(ErSmoothRoad::GetSignedAngle(road.GetPoint(i), road.GetPoint(i + 1), road.GetPoint(i + 2))),
                20)
          << i;
    }
    for (auto& marker : markers) {
      double nearest = 1e9;
      for (auto& point : info->Datas) nearest = std::min(nearest, glm::distance(point.Center, marker));
      EXPECT_LT(nearest, 7) << marker.x;
    }
    const int start = road.GetSegmentPoint(0);
    EXPECT_LT(glm::distance(info->Datas[size_t(start)].Center, markers[0]), 6) << "kilometre 0 is the first marker";
    EXPECT_NEAR(road.GetDistance(road.GetFinishPoint()) - road.GetDistance(start), plan.Length(), 3);
    EXPECT_NEAR(plan.Length(), isLoop ? 2540 : 1600, 40);
  }

  for (auto [more, message] :
       {std::pair("profile 0:3 1:3", "route_mill.route: roads take the place of shape and profile"),
        {"roads ../town.roads", "route_mill.route:7: ../town.roads is no file's name"},
        {"segment 1 E | F", "route_mill.route: segment: the last one stands at the end, at kilometre 1.605"}})
    try {
      read(more);
      ADD_FAILURE() << message;
    } catch (const std::runtime_error& error) {
      EXPECT_STREQ(error.what(), message);
    }
  Delete(folder);
}

TEST(DrawnRouteTest, ATangleIsNothingToRide) {
  RoadNetwork tangle;
  tangle.Add(RoadNetwork::Road{RoadNetwork::MainName(0), {}, {}});
  for (int i = 0; i < 30; ++i) tangle.roads[0].markers.emplace_back(i % 2 ? 5 : 0, 0, i % 3);
  EXPECT_THROW(MakeRideable(tangle, true), std::runtime_error);
}

/// A course as map makers give it away, through land from a file.
TEST(DrawnRouteTest, ComesFromAMap) {
  const fs::path folder = fs::temp_directory_path() / "vorlix_map_test";
  fs::create_directories(folder / "route_map");
  std::string points, pairs;
  const std::pair<double, double> places[] = {{11, 46}, {11.002, 46.003}, {11.006, 46.004}, {11.012, 46.002}};
  for (size_t i = 0; i < 4; ++i) {
    points += fmt::format("{}[{},{},{}]", i ? "," : "", places[i].first, places[i].second, 300 + 8 * i);
    if (i)
      pairs +=
          fmt::format("{} {} {} {}\n", places[i - 1].second, places[i - 1].first, places[i].second, places[i].first);
  }
  WriteFile(folder / "route_map/a.geojson",
            R"({"features":[{"geometry":{"type":"LineString","coordinates":[)" + points + "]}}]}");
  WriteFile(folder / "route_map/hills.raw", std::string(2 * 9 * 9, '\x80'));  // half of all it can be
  WriteFile(folder / "route_map.route",
            "title A | B\ncountry it\norigin 46.002 11.006\nroads a.geojson\nheights hills.raw 4000 200 600\n"
            "land orchards\nsegment 0 A | B\nsegment 0.5 C | D\nsegment 1.22 E | F\n");
  const auto plan = RoutePlan::Read(folder / "route_map.route");
  const auto info = MakeRoad(plan, {});

  WriteFile(folder / "pairs", pairs);
  FILE* solver = popen(("GeodSolve -i -p 3 <" + (folder / "pairs").string()).c_str(), "r");
  double azimuth, back, metres, straight = 0;
  while (fscanf(solver, "%lf %lf %lf", &azimuth, &back, &metres) == 3) straight += metres;
  pclose(solver);
  EXPECT_GT(plan.Length(), straight - 3) << "a curve isn't shorter";
  EXPECT_LT(plan.Length(), straight * 1.05);

  const Ground ground(plan, *info);
  const auto heightAt = [&](Vec2 place) { return ground.At(place, ground.Near(place, 0)).height; };
  for (Vec2 place : {Vec2(-200, -300), Vec2(600, 500), Vec2(0, -900)}) EXPECT_NEAR(heightAt(place), 400.8, 0.2);
  for (auto& point : info->Datas) EXPECT_NEAR(heightAt({point.Center.x, point.Center.z}), point.Center.y - 0.35, 0.5);
  Delete(folder);
}

/// Some recorders don't know all heights, and maps know none.
TEST(RouteDraftTest, FollowsARecordingRoundItsHairpins) {
  constexpr GeoPoint Origin{46.5, 11.7};
  const auto course = [&](bool isKnown) {
    std::string points;
    const auto add = [&](double east, double north, int i) {
      const GeoPoint place = ToGeo({east, 0, north}, Origin);
      points += fmt::format("{}[{},{}{}]", points.empty() ? "" : ",", place.Longitude, place.Latitude,
                            isKnown && i % 20 != 7 ? fmt::format(",{}", 900 + 2 * i) : "");
    };
    for (int i = 0; i < 66; ++i) {  // six legs of 300 m, 40 m apart
      const int leg = i / 11, step = leg % 2 ? 10 - i % 11 : i % 11;
      add(30 * step, 40 * leg, i);
      for (int second = 0; i == 27 && second < 40; ++second)  // at a light, where the recorder wanders about
        add(30 * step + 5 * std::sin(2.4 * second), 40 * leg + 5 * std::cos(1.7 * second), i);
    }
    return RouteDraft::FromGeoJson(
        R"({"features":[{"geometry":{"type":"LineString","coordinates":[)" + points + "]}}]}", "A", "it");
  };
  const auto known = course(true);
  const auto centre = known.roads.GetMainRoad().GetCentre();
  const DVec3 start = centre.front();
  double farthest = 0, length = 0;
  for (size_t i = 1; i < centre.size(); ++i) length += glm::distance(centre[i - 1], centre[i]);
  EXPECT_LT(length, 2050) << "it goes on from where somebody waited, without knots";
  for (auto& place : centre) {
    const double north = place.z - start.z, leg = std::round(north / 40), east = place.x - start.x;
    if (east > 25 && east < 275) farthest = std::max(farthest, std::abs(north - 40 * leg));
    EXPECT_GT(place.y, 899) << "a height that isn't known is no hole";
  }
  EXPECT_LT(farthest, 4) << "straight between its bends";
  EXPECT_LT(known.roads.GetMainRoad().markers.size(), 50u);
  for (auto& marker : course(false).roads.GetMainRoad().markers)
    EXPECT_GT(marker.y, 100) << "on the land, not in a lake";
}

TEST(RouteDraftTest, IsCalledAfterItsTitleInAnyLanguage) {
  for (auto [title, id] : {std::pair("Mill Loop, 2", "route_mill_loop_2"),
                           {"磨坊環線 | Mill Loop", "route_mo_fang_huan_xian"},
                           {"Große Höhe", "route_grosse_hohe"}})
    EXPECT_EQ(RouteDraft{.title = title}.GetId(), id);
}

TEST(RouteDraftTest, BecomesAPlanThatKeepsWhatWasWrittenByHand) {
  const fs::path folder = fs::temp_directory_path() / "vorlix_draft_test", file = folder / "route_mill_loop_2.route";
  Delete(folder);
  auto draft = RouteDraft::FromGeoJson(
      R"({"features":[{"geometry":{"type":"LineString","coordinates":
      [[11,46,300],[11,46.005,310],[11.007,46.005,320],[11.007,46,310],[11.0001,46,300]]}}]})",
      "Mill Loop, 2", "it");
  EXPECT_TRUE(draft.isLoop);
  draft.Save(folder);
  EXPECT_EQ(RoutePlan::Read(file).segments.size(), 3u);
  EXPECT_TRUE(RouteDraft::Open(folder, "route_mill_loop_2").streets.empty()) << "nobody has named any";

  WriteFile(file, *ReadFile(file) + "village    0.4\n  0.9\n");
  draft.isLoop = false;
  draft.streets = {{0.1, "Mill Lane"}, {0.8, "High Street"}};
  draft.Save(folder);
  const auto plan = RoutePlan::Read(file);
  EXPECT_EQ(plan.villages, (std::vector{0.4, 0.9}));
  EXPECT_EQ(plan.segments.size(), 3u);
  EXPECT_EQ(plan.segments[1].name[0], "High Street");
  EXPECT_EQ(plan.segments[2].kilometre, plan.Length() / 1000);

  draft.streets = {{0.5, "High Street | 大街"}};
  draft.surfaces = {{0, "asphalt"}, {0.6, "gravel"}};
  draft.things = {{"birch"}, {{"bench", 12, -30, 90}}};
  draft.Save(folder);
  const auto again = RouteDraft::Open(folder, "route_mill_loop_2");
  EXPECT_EQ(again.streets, draft.streets) << "without those that get a name by themselves";
  EXPECT_EQ(again.surfaces, draft.surfaces);
  EXPECT_EQ(again.things.Write(), "without birch\nbench 12 -30 90\n");
  EXPECT_EQ(again.roads.Write(), draft.roads.Write());

  // A shorter road ends before some of what stood beside it.
  const std::string whole = *ReadFile(file);
  const double end = RoutePlan::Read(file).Length() / 1000;
  WriteFile(file, whole + fmt::format("crowd      0.2:3  {}:5\nlandmark   {}:chapel\n", end, end));
  auto shorter = draft;
  shorter.roads.roads[0].markers.back() =
      glm::mix(shorter.roads.roads[0].markers[3], draft.roads.roads[0].markers[4], 0.9);
  shorter.streets.emplace_back(end, "Old Mill");
  const auto cut = shorter.MakePlan(folder);
  ASSERT_LT(cut.Length() / 1000, end);
  EXPECT_EQ(cut.crowds.back().kilometre, cut.Length() / 1000);
  EXPECT_EQ(cut.landmarks.size(), 1u);
  EXPECT_EQ(cut.segments.back().name[0], "Old Mill");
  shorter.roads.roads[0].markers.resize(3);
  EXPECT_EQ(shorter.MakePlan(folder).crowds.size(), 1u);
  WriteFile(file, whole);

  const auto text = ReadFile(file), roads = ReadFile(folder / "route_mill_loop_2/main.roads");
  auto broken = draft;
  broken.country = "nowhere";
  broken.roads.roads[0].markers.pop_back();
  EXPECT_THROW(broken.Save(folder), std::runtime_error);
  broken.roads = {};
  EXPECT_THROW(broken.Save(folder), std::runtime_error);
  EXPECT_EQ(ReadFile(file), text);
  EXPECT_EQ(ReadFile(folder / "route_mill_loop_2/main.roads"), roads);
  for (auto* title : {"", "!", "A | B | C", "A\nroads x"}) {
    broken = draft, broken.title = title;
    EXPECT_THROW(broken.Save(folder), std::runtime_error) << title;
  }
  Delete(folder);
}

}  // namespace
}  // namespace vorlix
