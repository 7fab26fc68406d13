#include "sport/roads/ErSmoothRoad.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/reflect/Json.h"
#include "sport/roads/RoadStretch.h"
#include "sport/roads/RoadSurfaceConfig.h"
#include "sport/roads/RouteProgress.h"

namespace vorlix {
namespace {

using testing::ElementsAre;

/// A road 8 m wide through points, as its file has it.
std::string RoadJson(const std::vector<DVec3>& way, std::vector<int> segments, bool isLoop = false) {
  ErRoadInfo road;
  for (size_t i = 0; i < way.size(); ++i) {
    DVec3 forward = i + 1 < way.size() ? way[i + 1] - way[i] : way[i] - way[i - 1];
    DVec3 right = glm::normalize(DVec3(forward.z, 0, -forward.x));
    road.Datas.push_back({way[i], way[i] + right * 4.0, way[i] - right * 4.0, way[i], 4});
  }
  auto& properties = road.MainProperties.SubProperties;
  properties.IsLoop = isLoop;
  properties.Anchor = {{0, 0.5f}, {3, -0.25f}};
  properties.RideAnchor = -0.5f;
  properties.CenterLat = 45, properties.CenterLong = 7;
  properties.Segments.emplace();
  for (int point : segments) properties.Segments->push_back({point});
  properties.RoadTypeSegments = {{0, "flat"}, {4, "climb"}};
  properties.RoadSurface = {{1, 2, 3}, {2, 6, 90}};
  return ToJson(road);
}

/// A square of 4 × 100 m with a point every 10 m, up on its first side and down on its third.
std::vector<DVec3> Square() {
  std::vector<DVec3> way;
  for (int i = 0; i < 40; ++i) {
    double at = i % 10 * 10;
    DVec3 sides[] = {{0, at / 10, at}, {at, 10, 100}, {100, 10 - at / 10, 100 - at}, {100 - at, 0, 0}};
    way.push_back(sides[i / 10]);
  }
  return way;
}

ErSmoothRoad Loaded(const std::string& json, DisplayMode display = DisplayMode::World,
                    SportMode sport = SportMode::Cycling) {
  ErSmoothRoad road;
  road.LoadJson(json, display, sport);
  return road;
}

TEST(SmoothRoadTest, TheLaneLiesBetweenTheEdges) {
  auto json = RoadJson(Square(), {5, 15, 25}, true);
  auto running = Loaded(json, DisplayMode::World, SportMode::Running);
  EXPECT_EQ(running.GetPoint(2), Vec3(2, 2, 20));
  EXPECT_EQ(running.GetRightBound(2), 2);
  EXPECT_EQ(running.GetLeftBound(42), -6);
  EXPECT_EQ(running.ToCameraDis, -2);

  auto film = Loaded(json, DisplayMode::Video);  // an anchor beyond the edge means the edge
  EXPECT_EQ(film.GetPoint(5), Vec3(4, 0, 50));
  EXPECT_EQ(film.GetELE(5), 5);
  EXPECT_EQ(film.GetRightBound(5), 0);

  ErSmoothRoad tool;
  tool.LoadJson(json, 0, 0, 0, 90);  // north turns to east
  EXPECT_NEAR(glm::distance(tool.GetPoint(2), Vec3(20, 2, 2)), 0, 1e-4f);
}

TEST(SmoothRoadTest, DistancesGoOnLapAfterLap) {
  auto road = Loaded(RoadJson(Square(), {5, 15, 25}, true));
  const float side = std::hypot(100.f, 10.f), lap = 2 * side + 200;
  EXPECT_NEAR(road.GetLoopDistance(), lap, 1e-3f);
  EXPECT_NEAR(road.GetDistance(10), side, 1e-3f);
  EXPECT_NEAR(road.GetDistance(42) - lap, road.GetDistance(2), 1e-3f);
  EXPECT_NEAR(road.GetDetailDistance(39, 500), lap - 5, 1e-3f);
  EXPECT_NEAR(road.GetRemainingDistance(45), lap, 1e-3f);
  EXPECT_NEAR(road.GetRemainingDistance(3), road.GetDistance(5) - road.GetDistance(3), 1e-3f);
  EXPECT_NEAR(road.GetGapDistance(81, 1), 0, 1e-3f);

  const auto twoLaps = RoadStretch::Of(road, 5, 85);
  EXPECT_NEAR(twoLaps.Kilometres, 2 * lap / 1000, 1e-3f);
  EXPECT_NEAR(twoLaps.Climb, 20, 1e-3f);
  EXPECT_NEAR(twoLaps.ClimbingGrade, 100 * 10 / side, 1e-2f);
  EXPECT_EQ(std::pair(twoLaps.Lowest, twoLaps.Highest), std::pair(0.f, 10.f));
  const float down = twoLaps.Bands[0], flat = twoLaps.Bands[1], steep = twoLaps.Bands[3];
  EXPECT_NEAR(down, 2 * side / 1000, 1e-4f);
  EXPECT_NEAR(flat, 0.4f, 1e-4f);
  EXPECT_NEAR(steep + twoLaps.Bands[2], 2 * side / 1000, 1e-4f);
  EXPECT_EQ(road.GetElevationGain(0, 80), 20);
  EXPECT_EQ(road.GetElevationGain(5, 12), 5);

  auto oneWay = Loaded(RoadJson(Square(), {5, 15, 25}));
  EXPECT_NEAR(oneWay.GetRemainingDistance(15), oneWay.GetDistance(25) - oneWay.GetDistance(15), 1e-3f);
  EXPECT_EQ(oneWay.GetRemainingDistance(25), 0);
}

TEST(SmoothRoadTest, GradesLookAheadAndStayNumbers) {
  auto way = Square();
  way.push_back(way.front());  // a loop that was drawn back to its first point
  auto road = Loaded(RoadJson(way, {5, 15, 25}, true));
  EXPECT_FLOAT_EQ(road.GetSlop(3), 0.1f);
  EXPECT_FLOAT_EQ(road.GetBackSlop(25), -0.1f);
  EXPECT_EQ(road.GetSlop(40), 0);
  EXPECT_EQ(road.GetSlop(8, 500, 20), 0);          // 25 m on, the climb is over
  EXPECT_FLOAT_EQ(road.GetSlop(38, 0, 25), 0.1f);  // into the next lap
  EXPECT_FLOAT_EQ(road.GetSlop(5, 0, 5000), road.GetSlop(5));
}

TEST(SmoothRoadTest, SegmentsLapsAndTypesAgreeWithALongSearch) {
  auto road = Loaded(RoadJson(Square(), {5, 15, 25}, true));
  std::vector<int> starts;
  for (int lap = 0; lap < 4; ++lap)
    for (int point : {5, 15, 25}) starts.push_back(lap * 40 + point);
  for (int i = 0; i < 120; ++i) {
    int passed = int(std::upper_bound(starts.begin(), starts.end(), i) - starts.begin());
    EXPECT_EQ(road.GetNextSegmentPoint(i), starts[size_t(passed)]);
    EXPECT_EQ(road.GetPassSegmentCount(i), passed - 1);
    EXPECT_EQ(road.CheckSegmentIndex(i), (passed - 1) % 3);
    EXPECT_EQ(road.GetNextLoopPoint(i, 15), i < 15 ? 15 : (i - 15) / 40 * 40 + 55);
    EXPECT_EQ(road.CheckRoadTypeIndex(i), i % 40 < 4 ? 0 : 1);
  }
  EXPECT_EQ(road.GetSegmentPoint(4), 55);
  EXPECT_EQ(road.GetFinishPoint(), 45);
  EXPECT_EQ(road.GetFinishPoint(1, -1, 0), 55);
  EXPECT_EQ(road.GetFinishPoint(1, -1, 2), 95);
  EXPECT_EQ(road.GetFinishPoint(1, 0, 0), 45);
  EXPECT_EQ(road.GetFinishPoint(0, 2, 1), 65);
  EXPECT_EQ(Loaded(RoadJson(Square(), {5, 25})).GetFinishPoint(0, -1, 3), 25);
}

TEST(SmoothRoadTest, BendsTurnTheRiderEvenly) {
  // North, then 70° to the left in steps of 5°, then 20° to the right.
  std::vector<DVec3> way{{0, 0, 0}};
  double heading = 0;
  for (int i = 0; i < 40; ++i) {
    if (i >= 5 && i < 19) heading -= 5;
    if (i >= 30 && i < 34) heading += 5;
    double angle = glm::radians(heading);
    way.push_back(way.back() + DVec3(std::sin(angle), 0, std::cos(angle)) * 5.0);
  }
  auto road = Loaded(RoadJson(way, {1}));
  ASSERT_EQ(road.GetLeftTurns().size(), 2);  // cut before it turns by more than 45°
  EXPECT_EQ(road.GetLeftTurns()[0].Start, 5);
  EXPECT_EQ(road.GetLeftTurns()[0].End, 14);
  EXPECT_EQ(road.GetLeftTurns()[1].End, 19);
  ASSERT_EQ(road.GetRightTurns().size(), 1);

  float angle = 1, last = 0;
  for (int i = 1; i < 40; ++i) {
    Vec3 forward = road.GetRot(i, road.GetPoint(i, 500), angle) * Forward;
    float now = SignedAngle(Forward, forward, Up);
    EXPECT_NEAR(now, i < 19 ? std::min(now, last) : now, 0.1f) << i;  // steadily to the left
    EXPECT_LT(std::abs(now - last), 8) << i;
    EXPECT_EQ(angle < 0, i >= 5 && i < 19) << i;
    EXPECT_EQ(angle > 0, i >= 30 && i < 34) << i;
    last = now;
  }
  EXPECT_NEAR(last, -50, 0.1f);
}

TEST(SmoothRoadTest, KnowsSurfaceAndPlaceOnEarth) {
  RoadSurfaceConfig::SetSource([] { return R"({"0":{"roadWheelsCrr":0.004},"1":{"roadWheelsCrr":0.01}})"; });
  auto road = Loaded(RoadJson(Square(), {5, 15, 25}, true));
  EXPECT_EQ(road.GetCrr(1), 0.004f);
  EXPECT_EQ(road.GetCrr(43), 0.01f);
  EXPECT_EQ(road.GetCrr(6), 0.004f) << "a surface that the config doesn't know is asphalt";
  RoadSurfaceConfig::SetSource({});
  // GeodSolve: 45 7 is 100 m from 45.000899826 7 and from 45 7.001268281
  EXPECT_NEAR(road.GetNowLat(10), 45.0008998, 1e-7);
  EXPECT_NEAR(road.GetGps({100, 0, 0}).Longitude, 7.0012683, 1e-7);
}

TEST(SmoothRoadTest, RefusesWhatCantBeRidden) {
  auto way = Square();
  for (auto& json : {RoadJson(way, {5, 40}), RoadJson(way, {15, 5}), RoadJson(way, {-1}), std::string("{}"),
                     std::string(R"({"Data":[[[0,0,0]],[[0,0,1]]],"properties":{"properties":{"segments":[]}}})"),
                     std::string(R"({"Data":[[[0,0,0],[0,0,0],[0,0,0]],[[0,0,1e99],[0,0,0],[0,0,0]]],)"
                                 R"("properties":{"properties":{"segments":[]}}})"),
                     RoadJson(way, {5}).substr(0, 500)})
    EXPECT_THROW(Loaded(json), std::runtime_error) << json.substr(0, 80);

  auto road = Loaded(RoadJson(way, {5, 15, 25}, true));
  for (auto [i, step, isPlace] : {std::tuple(0, 0.f, true),
                                  {39999, 1000.f, true},
                                  {40000, 0.f, false},
                                  {-1, 0.f, false},
                                  {0, -1.f, false},
                                  {0, 1001.f, false},
                                  {0, NAN, false}})
    EXPECT_EQ(road.IsPlace(i, step), isPlace) << i << " " << step;
  for (int i : {INT32_MIN, INT32_MIN + 1, -1, INT32_MAX - 1, INT32_MAX}) {  // and none of them is read beyond the road
    float angle;
    road.GetRot(i, {}, angle);
    road.GetNextSegmentPoint(i), road.GetSlop(i), road.GetBackSlop(i), road.GetDetailDistance(i, 3);
    road.GetSlop(i, 1, 1), road.GetElevationGain(0, i), road.GetRemainingDistance(i), road.GetLastDistance(i);
  }
}

TEST(RouteProgressTest, TellsWhatIsPassedOnceAndMissesNoStart) {
  for (int first : {0, 5}) {
    auto road = Loaded(RoadJson(Square(), {first, 15, 25}, true));
    RouteProgress progress(road, 0, std::max(first - 3, 0));
    std::vector<int> starts, segments, laps;
    auto note = [&](RouteProgress::Passed passed) {
      if (passed.Start) starts.push_back(progress.GetPathIndex());
      if (passed.Segment) segments.push_back(progress.GetPathIndex());
      if (passed.Lap) laps.push_back(progress.GetPathIndex());
    };
    note(progress.Begin());
    while (progress.GetPathIndex() < 60) note(progress.Advance());
    EXPECT_THAT(starts, ElementsAre(first));
    EXPECT_THAT(segments, ElementsAre(first, 15, 25, first + 40, 55));
    EXPECT_THAT(laps, ElementsAre(first, first + 40));
    EXPECT_EQ(progress.GetLoopCount(), 1);
  }
}

}  // namespace
}  // namespace vorlix
