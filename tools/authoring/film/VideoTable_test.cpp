#include "tools/authoring/film/VideoTable.h"

#include <gmock/gmock.h>

namespace vorlix {
namespace {

using testing::ElementsAre, testing::HasSubstr;

constexpr VideoPointCameraData Usual{0, 3.6f, 1.8f, 1.2f, 0, 62};

/// A road with a point every 10 m, and a film of it.
FilmedRoad Road(int points, int lastFrame) {
  FilmedRoad road{{}, lastFrame};
  for (int i = 0; i < points; ++i) road.distances.push_back(float(i) * 10);
  return road;
}

VideoPoints Given(std::initializer_list<std::pair<int, int>> points) {
  VideoPoints given;
  for (auto& [point, frame] : points) given.points.push_back({int(given.points.size()), point, frame});
  given.cameras.assign(points.size(), Usual);
  return given;
}

std::vector<int> Frames(const VideoPoints& given, const FilmedRoad& road) {
  std::vector<int> frames;
  for (auto& row : BuildVideoTable(given, road)) frames.push_back(row.frame);
  return frames;
}

TEST(VideoTableTest, BetweenPointsTheFilmGoesEvenly) {
  const FilmedRoad road = Road(6, 500);
  EXPECT_THAT(Frames(Given({{0, 0}, {5, 500}}), road), ElementsAre(0, 100, 200, 300, 400, 500));
  EXPECT_THAT(Frames(Given({{0, 120}}), road), ElementsAre(120, 196, 272, 348, 424, 500)) << "no last point";
  EXPECT_THAT(Frames(Given({{3, 90}, {5, 500}}), road), ElementsAre(0, 30, 60, 90, 295, 500)) << "no first one";
  EXPECT_THAT(Frames(Given({{0, 0}, {2, 0}, {0, 0}, {4, 80}, {5, 500}}), road), ElementsAre(0, 20, 40, 60, 80, 500))
      << "rows that nobody has filled in";
  FilmedRoad doubled = road;
  doubled.distances = {0, 10, 10, 10, 20, 30};
  EXPECT_THAT(Frames(Given({{0, 0}, {1, 50}, {3, 60}, {5, 500}}), doubled), ElementsAre(0, 50, 50, 60, 280, 500))
      << "points at one place";
  const auto rows = BuildVideoTable(Given({{0, 0}, {3, 90}}), road);
  std::vector<int> keys;
  for (auto& row : rows) keys.push_back(row.isKey);
  EXPECT_THAT(keys, ElementsAre(1, 0, 0, 1, 0, 0));
}

TEST(VideoTableTest, CamerasMoveFromPointToPoint) {
  VideoPoints given = Given({{0, 0}, {2, 100}, {5, 500}});
  given.cameras[0].CamDistance = 4, given.cameras[0].CamFOV = 60;
  given.cameras[1].CamDistance = 6, given.cameras[1].CamFOV = 75;
  const auto rows = BuildVideoTable(given, Road(6, 500));
  EXPECT_FLOAT_EQ(rows[1].camera.CamDistance, 5);
  EXPECT_EQ(rows[1].camera.CamFOV, 67);
}

TEST(VideoTableTest, WhatCannotBeNamesItsRows) {
  const std::pair<VideoPoints, const char*> faults[] = {{Given({{0, 0}, {4, 300}, {2, 400}}), "Rows 1 and 2"},
                                                        {Given({{0, 0}, {2, 100}, {2, 200}}), "Rows 1 and 2"},
                                                        {Given({{0, 0}, {2, 300}, {0, 0}, {4, 200}}), "Rows 1 and 3"},
                                                        {Given({{0, 0}, {6, 300}}), "Row 1"},
                                                        {Given({{0, 0}, {5, 501}}), "Row 1"},
                                                        {Given({{-1, 0}}), "Row 0"}};
  for (auto& [given, rows] : faults) try {
      BuildVideoTable(given, Road(6, 500));
      ADD_FAILURE() << rows;
    } catch (const std::runtime_error& fault) {
      EXPECT_THAT(fault.what(), HasSubstr(rows));
    }
}

TEST(VideoTableTest, ComesBackFromItsFiles) {
  VideoPoints given = Given({{0, 0}, {2, 100}, {5, 500}});
  given.cameras[1].CamOffsetAngle = -2.5f;
  const auto rows = BuildVideoTable(given, Road(6, 500));
  auto expectSame = [&](const VideoPoints& read) {
    EXPECT_EQ(read.points, given.points);
    EXPECT_TRUE(read.haveCameraSetting);
    for (size_t i = 0; i < 3; ++i) EXPECT_EQ(read.cameras.at(i).CamOffsetAngle, given.cameras[i].CamOffsetAngle) << i;
  };
  expectSame(ReadVideoPoints(ToJson(WriteVideoTable(rows, true, {}, {}, 24)), {}));
  const std::string plain = ToJson(WriteVideoTable(rows, false, {}, {}, 24));
  expectSame(ReadVideoPoints(plain, ToJson(WriteVideoCameras(given)), {}));
  expectSame(ReadVideoPoints(ToJson(WriteVideoPoints(given))));
  EXPECT_EQ(ReadVideoPoints(plain, Usual).cameras[2].CamFOV, 62);
  EXPECT_FALSE(ReadVideoPoints(plain, Usual).haveCameraSetting);

  // Films say where the camera is only where that changes.
  const VideoPoints sparse = ReadVideoPoints(
      R"({"Data":[[0,0,0,1],[5,1,50,1,[4,2,1,0,50]],[9,2,90,0,[5,2,1,0,51]],[14,3,140,1]],"FrameRate":24})", Usual);
  ASSERT_EQ(sparse.cameras.size(), 3u);
  EXPECT_EQ(sparse.cameras[0].CamFOV, 62);
  EXPECT_EQ(sparse.cameras[2].CamFOV, 51);

  for (auto* broken : {"", "{", "{}", R"({"Data":[]})", R"({"Data":[[0,0]]})", R"({"Data":[[0,0,"x",1]]})",
                       R"({"Data":[[0,0,0,1,[1,2]]]})", R"({"Data":[[0,0,0,0]]})"})
    EXPECT_THROW(ReadVideoPoints(broken, Usual), std::runtime_error) << broken;
}

}  // namespace
}  // namespace vorlix
