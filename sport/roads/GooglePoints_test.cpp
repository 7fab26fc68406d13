/*
 * Checks the point encoding in both directions, with cut, broken and empty texts, and then the
 * metres per degree at four latitudes.
 */
#include "sport/roads/GooglePoints.h"

#include <gtest/gtest.h>

namespace vorlix {

TEST(GooglePointsTest, MatchesThePublishedExample) {
  const std::vector<GeoPoint> points{{38.5, -120.2}, {40.7, -120.95}, {43.252, -126.453}};
  const std::string text = "_p~iF~ps|U_ulLnnqC_mqNvxq`@";
  EXPECT_EQ(GooglePoints::Encode(points), text);
  EXPECT_EQ(GooglePoints::Decode(text), points);
  EXPECT_EQ(GooglePoints::Decode(text.substr(0, text.size() - 1)).size(), 2);  // cut within the last longitude
  // Five characters hold just the first latitude, so no point is complete.
  EXPECT_EQ(GooglePoints::Decode(text.substr(0, 5)).size(), 0);
  // The 14 tildes each ask for more, and the byte below 63 ends that latitude. The first question
  // mark is a longitude of 0; the second starts a point that never ends.
  EXPECT_EQ(GooglePoints::Decode("~~~~~~~~~~~~~~\x01??").size(), 1);  // garbage stays harmless
  EXPECT_THROW(GooglePoints::Decode(""), std::invalid_argument);
  // 0.5 and 1.5 become 0 and 2; the 2 is doubled to 4 and written as 63 + 4, a C.
  EXPECT_EQ(GooglePoints::Encode(std::vector<GeoPoint>{{0.000005, 0.000015}}), "?C");  // halves to the even neighbour
}

TEST(MetresPerDegreeTest, AgreesWithTheEllipsoid) {
  // By GeodSolve on WGS84.
  for (auto [latitude, north, east] : {std::tuple(0.f, 110574.28f, 111319.49f),
                                       {23.5f, 110751.06f, 102141.04f},
                                       {45.f, 111131.78f, 78846.84f},
                                       {60.f, 111412.29f, 55800.f}}) {
    MetresPerDegree metres(latitude);
    EXPECT_NEAR(metres.Latitude, north, 0.1f);
    EXPECT_NEAR(metres.Longitude, east, 0.1f);
  }
}

}  // namespace vorlix
