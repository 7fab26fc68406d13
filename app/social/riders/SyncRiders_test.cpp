#include "app/social/riders/SyncRiders.h"

#include <gtest/gtest.h>

#include <random>

namespace vorlix {
namespace {

// Five updates a second, each up to 150 ms late, every fifth lost: the figure stays within a metre and never jerks.
TEST(SyncRidersTest, FollowsARiderWhoIsHeardOfBadly) {
  constexpr double Frame = 1 / 60.0;
  std::mt19937 random(7);
  struct Update {
    double arrives, time, place, speed;
  };
  std::vector<Update> updates;
  double place = 0, figure = -8, time = 0, next = 0;
  float speed = 0, most = 0;
  Update heard{0, 0, 0, 11};
  for (; time < 60; time += Frame) {
    const double real = 11 + 2 * std::sin(time / 3);  // about 40 km/h
    place += real * Frame;
    if (time >= next) {
      next += 0.2;
      if (random() % 5) updates.push_back({time + double(random() % 150) / 1000, time, place, real});
    }
    for (auto& update : updates)
      if (update.arrives <= time && update.time > heard.time) heard = update;
    const double expected = heard.place + heard.speed * (time - heard.time);
    const float before = speed;
    speed = SyncRiders::Follow(speed, float(heard.speed), float(expected - figure), float(Frame));
    figure += speed * Frame;
    if (time < 12) continue;  // it began 8 m behind
    EXPECT_LT(std::abs(place - figure), 1) << "at " << time;
    most = std::max(most, std::abs(speed - before));
  }
  EXPECT_LT(most, 0.5f) << "m/s from one frame to the next";
}

}  // namespace
}  // namespace vorlix
