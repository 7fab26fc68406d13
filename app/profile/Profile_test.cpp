#include <gtest/gtest.h>

#include "app/profile/Units.h"
#include "app/profile/badges/BadgePages.h"
#include "app/profile/person/PersonPages.h"

namespace vorlix {
namespace {

std::vector<BadgeLevelData> Levels(std::initializer_list<int> thresholds) {
  std::vector<BadgeLevelData> levels;
  for (int threshold : thresholds) levels.push_back({.condition_param = threshold});
  return levels;
}

TEST(Profile, BadgeLevelIsTheOneBeingWorkedOn) {
  const auto six = Levels({10, 50, 100, 500, 1000, 5000}), three = Levels({10, 50, 100});
  for (auto [param, level] : {std::pair(0, 1), {9, 1}, {10, 2}, {499, 4}, {5000, 6}, {9999, 6}})
    EXPECT_EQ(BadgeProgress::GetBadgeLevel(six, param), level) << param;
  EXPECT_EQ(BadgeProgress::GetBadgeLevel(three, 140), 4);
  const auto seven = Levels({1, 7, 30, 100, 200, 365, 1000});
  for (auto [param, level] : {std::pair(364, 6), {400, 7}, {1000, 7}})
    EXPECT_EQ(BadgeProgress::GetBadgeLevel(seven, param), level) << param;
  EXPECT_FLOAT_EQ((BadgeProgress{140, 4}).GetShare(three), 1.4f) << "of the last level";
  EXPECT_EQ(BadgeProgress().GetShare({}), 0) << "a badge without levels";
  for (auto [param, reached] : {std::pair(9, 0), {10, 1}, {5000, 6}})
    EXPECT_EQ((BadgeProgress{param, 1}).CountReached(six), reached) << param;
}

TEST(Profile, NoHeightHasTwelveInches) {
  for (float centimetres = 100; centimetres <= 250; centimetres += 0.01f) {
    const auto [feet, inches] = FeetAndInches(centimetres);
    ASSERT_NE(Format(inches, "0.00"), "12.00") << centimetres;
    ASSERT_NEAR((feet * 12 + inches) * 2.54f, centimetres, 0.02f);
  }
}

TEST(Profile, TheMiddleOfAnAccountIsHidden) {
  for (auto [text, shown] : {std::pair("rider", "r●●●r"), {"ab", "ab"}, {"", ""}, {"林小明", "林●明"}})
    EXPECT_EQ(UI_PersonalInfo::GetPartialMaskText(text), shown);
}

}  // namespace
}  // namespace vorlix
