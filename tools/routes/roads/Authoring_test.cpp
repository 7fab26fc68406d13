#include <gmock/gmock.h>

#include "app/core/GameData.h"
#include "engine/base/Log.h"
#include "engine/journey/NewApp.h"
#include "tools/routes/roads/GPSEncoder.h"
#include "tools/routes/roads/M_RouteBase.h"

namespace vorlix {
namespace {

struct RouteAuthoring : testing::Test {
  std::vector<std::string> log;
  RouteAuthoring() {
    Log::SetListener([this](Log::Level, const std::string& text) { log.push_back(text); });
  }
  ~RouteAuthoring() override {
    Log::SetListener({});
    NewApp();
  }
};

TEST_F(RouteAuthoring, PlacesPointsAndFindsThemAgain) {
  EXPECT_NEAR(GPSEncoder::GPSToUCS(0, 1).x, 111319.46f, 0.02f);
  const GeoPoint point{25.04, 121.56}, origin{25, 121.5};
  const DVec3 byItsOwn = GPSEncoder::GPSToUCS(point, origin);
  EXPECT_THAT(log, testing::ElementsAre("165,Origin=25_121.5"));
  EXPECT_NEAR(byItsOwn.x, 0.06 * 100950.09, 0.1);  // metres a degree on WGS84, by GeodSolve
  EXPECT_NEAR(byItsOwn.z, 0.04 * 110772.89, 0.1);

  GPSEncoder::SetLocalOrigin({25, 121.5}, 1);
  EXPECT_EQ(GPSEncoder::GPSToUCS(point), byItsOwn);
  GPSEncoder::SetLocalOrigin({25, 121.5}, 0.5f);
  const Vec3 scaled = GPSEncoder::GPSToUCS(point);
  EXPECT_NEAR(scaled.x, byItsOwn.x / 2, 0.01);
  EXPECT_NEAR(GPSEncoder::USCToGPS_Double(scaled).Latitude, point.Latitude, 1e-7);
  EXPECT_NEAR(GPSEncoder::USCToGPS_Double(scaled).Longitude, point.Longitude, 1e-7);
  EXPECT_NEAR(GPSEncoder::USCToGPS(GPSEncoder::GPSToUCS(25.04f, 121.56f)).y, 121.56f, 1e-4f);
}

TEST_F(RouteAuthoring, ReadsPositionsAndVectors) {
  EXPECT_NEAR(M_RouteBase::LatLngToVectr3("0,1").x, 111319.46f, 0.02f);
  EXPECT_EQ(M_RouteBase::LatLngToVectr3ByOtheOrigin("25,121.5", "25,121.5"), Vec3(0));
  log.clear();
  EXPECT_EQ(M_RouteBase::LatLngToVectr3(""), Vec3(0));
  EXPECT_THAT(log, testing::ElementsAre("666"));
  for (auto* broken : {"", "25", "25;121", "north,east"})
    EXPECT_THROW(M_RouteBase::GPST0UCS(broken), std::invalid_argument) << broken;

  for (auto* text : {"(1.00, 2.00, 3.00)", "1,2,3"}) EXPECT_EQ(M_RouteBase::StringToVector3(text), Vec3(1, 2, 3));
  EXPECT_EQ(M_RouteBase::StringToVector2("(1.5, -2)"), Vec3(1.5f, -2, 0));
  EXPECT_EQ(M_RouteBase::StringToVector3(""), Vec3(0));
  for (auto* broken : {"(1, 2", "(1, 2, 3", "1,2"})
    EXPECT_THROW(M_RouteBase::StringToVector3(broken), std::invalid_argument) << broken;
}

TEST_F(RouteAuthoring, FindsTheTilesOfWebMaps) {
  EXPECT_EQ(M_RouteBase::WorldToTilePos(0, 0, 1), (MapTile{1, 1}));
  EXPECT_EQ(M_RouteBase::WorldToTilePos(-0.1, 0, 1).Column, 0);
  EXPECT_EQ(M_RouteBase::WorldToTilePos(13.37771496361961, 52.51628011262304, 17), (MapTile{70406, 42987}));
  EXPECT_EQ(M_RouteBase::tileCoordinates(13.37771496361961, 52.51628011262304, 17), (MapTile{70406, 42987}));
  const auto place = M_RouteBase::tileCoordinates_Double(13.37771496361961, 52.51628011262304, 17);
  const auto back = M_RouteBase::TileToWorldPos(place.Column, place.Row, 17);
  EXPECT_NEAR(back.Latitude, 52.51628011262304, 1e-9);
  EXPECT_NEAR(back.Longitude, 13.37771496361961, 1e-9);
  const auto corner = M_RouteBase::TileToWorldPos(0, 0, 0);
  EXPECT_NEAR(corner.Latitude, 85.05113, 1e-5);
  EXPECT_EQ(corner.Longitude, -180);

  EXPECT_EQ(M_RouteBase::tileCenter(), Vec3(0));
  GameData::CenterLat = 52.51628, GameData::CenterLng = 13.37771, GameData::ZoomLevel = 17;
  const Vec3 centre = M_RouteBase::tileCenter();
  EXPECT_NEAR(centre.x, 52.51628, 0.001);
  EXPECT_NEAR(centre.y, 13.37771, 0.0014);
}

TEST_F(RouteAuthoring, MeasuresDistancesAndGrades) {
  EXPECT_NEAR(M_RouteBase::GetLatLonDis(45, 7, 45.003f, 7.004f), std::hypot(333.395f, 315.387f), 0.5f);
  EXPECT_FLOAT_EQ(M_CalculationGrade::CalculationGrade(200, -9), -4.5f);
  EXPECT_EQ(M_CalculationGrade::CalculationGrade(0, 3), 0);
}

}  // namespace
}  // namespace vorlix
