#include "sport/ride/Slipstream.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(SlipstreamTest, RidersAheadBreakTheWind) {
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

TEST(SlipstreamTest, TwoInOnePlaceMakeRoomForEachOther) {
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

}  // namespace
}  // namespace vorlix
