#include "sport/roads/PathFollower.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(PathFollowerTest, TheCurveReproducesAParabola) {
  auto at = [](float x) { return Vec3(x, x * x, 0); };
  Vec3 middle = GetCatmullRomPosition(0.5f, at(-1), at(0), at(1), at(2));
  EXPECT_EQ(middle, Vec3(0.5f, 0.25f, 0));
}

TEST(PathFollowerTest, CoversTheAskedDistanceAndStaysOnTheRoad) {
  auto way = [](int i) {  // a circle of 50 m radius, climbing at 10 %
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
      if (follower.Move(step)) follower.SetTarget(way(++passed + 2));
      ASSERT_NEAR(glm::distance(before, follower.GetPosition()), step, 1e-4f);
      Vec3 now = follower.GetPosition();
      ASSERT_NEAR(std::hypot(now.x, now.z), 50, 0.1f);
    }
    EXPECT_NEAR(passed, 200 / std::hypot(5, 0.5f), 1.1f) << step;
  }
  PathFollower flat;
  flat.Start({0, 0, 0}, {0, 0, 0}, {0, 0, 5});
  EXPECT_TRUE(flat.Move(1));
  EXPECT_EQ(flat.GetSlope(), 0);
}

TEST(DraftTest, RidersAheadBreakTheWind) {
  struct Case {
    std::vector<Neighbour> others;
    float share, offset;
  };
  // 36 km/h for 0.1 s: 0.09 m to the side
  for (auto& c : {Case{{}, 1, 0.41f},
                  {{{2.5f, 0}, {5, 0}}, 0.64f + 0.36f * 0.2f / 2.7f, 0.41f},
                  {{{5, 0}, {2.5f, 0.5f}, {-2, 0}, {7.5f, 0.5f}, {9.9f, 0}}, 0.62f + 0.38f * 0.2f / 2.7f, 0.41f},
                  {{{4.9f, 1.2f}}, 1, 0.41f},
                  {{{1.5f, 0.2f}}, 1, 0.41f},    // close ahead to the right: pass on the left
                  {{{1.5f, -0.2f}}, 1, 0.5f},    // and here the right edge is reached
                  {{{1.5f, 0.7f}}, 1, 0.5f}}) {  // beside: keep the line
    LanePlace place{0.5f, 0.55f, -1};
    EXPECT_NEAR(SteerAndDraft(c.others, 10, 0.1f, place), c.share, 1e-5f);
    EXPECT_NEAR(place.Offset, c.offset, 1e-5f);
  }
}

TEST(LaneTest, TwoInOnePlaceMakeRoomForEachOther) {
  LanePlace front, back;
  float last = 0;
  for (int i = 0; i < 300; ++i) {
    last = front.Offset;
    const float right = front.Offset - back.Offset;
    const Neighbour ahead{0.5f, right}, behind{-0.5f, -right};
    SteerAndDraft({&ahead, 1}, 10, 0.02f, back);
    SteerAndDraft({&behind, 1}, 10, 0.02f, front);
  }
  EXPECT_GE(front.Offset - back.Offset, 0.6f);
  EXPECT_EQ(front.Offset, last) << "and then ride on calmly";
}

TEST(LeanTest, LeansIntoTheBend) {
  EXPECT_FALSE(LeanIn(0.4f, 10));
  EXPECT_NEAR(*LeanIn(1, 100), -45, 1e-4f);
  EXPECT_NEAR(*LeanIn(-1, 10), 45 * std::log(2) / std::log(11), 1e-4f);
}

}  // namespace
}  // namespace vorlix
