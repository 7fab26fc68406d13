#include "app/social/grouprides/C_CheckTimeAndDate.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"

namespace vorlix {
namespace {

TEST(CheckTimeAndDate, ARideIsStillToComeAndInOrder) {
  Clock::Drive(*ParseDate("2026-05-01 10:00:00"));
  const DateTime now = *ParseDate("2026-05-01 10:00:00");
  auto isReasonable = [&](int join, int start, int end) {
    C_CheckTimeAndDate::InitGroupRide(now.AddSeconds(join), now.AddSeconds(start), now.AddSeconds(end));
    return C_CheckTimeAndDate::IsGroupRideReasonable();
  };
  EXPECT_TRUE(isReasonable(60, 120, 180));
  EXPECT_FALSE(isReasonable(0, 120, 180));
  EXPECT_FALSE(isReasonable(120, 120, 180));
  EXPECT_FALSE(isReasonable(60, 120, 120));
  C_CheckTimeAndDate::InitGroupRide(now.AddSeconds(60), now.AddSeconds(120), {});
  EXPECT_FALSE(C_CheckTimeAndDate::IsGroupRideReasonable());
  Clock::Reset();

  C_CheckTimeAndDate::SetDate("2026", "11", "5");
  EXPECT_EQ(C_CheckTimeAndDate::GetDateStr(), "2026-11-05");
}

}  // namespace
}  // namespace vorlix
