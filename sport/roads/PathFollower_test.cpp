/*
 * Checks the curve against a parabola, a follower on a climbing circle at three step lengths, and
 * the lean in bends.
 */
#include "sport/roads/PathFollower.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(PathFollowerTest, TheCurveReproducesAParabola) {
  auto at = [](float x) { return Vec3(x, x * x, 0); };
  Vec3 middle = WayCurve::GetCatmullRomPosition(0.5f, at(-1), at(0), at(1), at(2));
  EXPECT_EQ(middle, Vec3(0.5f, 0.25f, 0));
}

TEST(PathFollowerTest, CoversTheAskedDistanceAndStaysOnTheRoad) {
  auto way = [](int i) {  // a circle of 50 m radius, climbing at 10 %
    // A tenth of a radian at 50 m is 5 m of arc, and with 0.5 m of height that makes 10 %.
    float angle = float(i) * 0.1f;
    return Vec3(50 * std::sin(angle), float(i) * 0.5f, 50 * std::cos(angle));
  };
  for (float step : {0.01f, 0.2f, 0.5f}) {
    PathFollower follower;
    follower.Start(way(0), way(1), way(2));
    int passed = 0;
    float moved = 0;
    for (; moved < 200; moved += step) {
      Vec3 before = follower.GetPosition();
      // After the first pass way(2) is the target, so way(3) is the one to hand over.
      if (follower.Move(step)) follower.SetTarget(way(++passed + 2));
      ASSERT_NEAR(glm::distance(before, follower.GetPosition()), step, 1e-4f);
      Vec3 now = follower.GetPosition();
      ASSERT_NEAR(std::hypot(now.x, now.z), 50, 0.1f);
    }
    // Way points are about 5.02 m apart, so 200 m pass about 40 of them.
    EXPECT_NEAR(passed, 200 / std::hypot(5, 0.5f), 1.1f) << step;
  }
  PathFollower flat;
  // Start and target coincide, so no place counts as forward and the first move already reports
  // the target as passed.
  flat.Start({0, 0, 0}, {0, 0, 0}, {0, 0, 5});
  EXPECT_TRUE(flat.Move(1));
  EXPECT_EQ(flat.GetSlope(), 0);
}

TEST(LeanTest, LeansIntoTheBend) {
  EXPECT_FALSE(LeanIn(0.4f, 10));
  EXPECT_NEAR(*LeanIn(1, 100), -45, 1e-4f);
  EXPECT_NEAR(*LeanIn(-1, 10), 45 * std::log(2) / std::log(11), 1e-4f);
}

}  // namespace
}  // namespace vorlix
