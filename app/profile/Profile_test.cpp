#include <gtest/gtest.h>

#include "app/profile/Units.h"
#include "app/profile/badges/MemberBadges.h"
#include "app/profile/person/PersonPages.h"
#include "engine/journey/NewApp.h"

namespace vorlix {
namespace {

std::string Badge(const std::string& id, std::initializer_list<int> thresholds) {
  std::string levels;
  for (int threshold : thresholds)
    levels += fmt::format("{}{{\"condition_param\":{}}}", levels.empty() ? "" : ",", threshold);
  return fmt::format("\"{}\":[{}]", id, levels);
}

TEST(Profile, BadgeLevelIsTheOneBeingWorkedOn) {
  NewApp();
  BadgeInfo::Data().LoadDataFromText("{" + Badge("SIX", {10, 50, 100, 500, 1000, 5000}) + "," +
                                     Badge("THREE", {10, 50, 100}) + "," +
                                     Badge("SEVEN", {1, 7, 30, 100, 200, 365, 1000}) + "}");
  for (auto [param, level] : {std::pair(0, 1), {9, 1}, {10, 2}, {499, 4}, {5000, 6}, {9999, 6}})
    EXPECT_EQ(UI_Badge::GetBadgeLevel("SIX", param), level) << param;
  EXPECT_EQ(UI_Badge::GetBadgeLevel("THREE", 140), 4);
  for (auto [param, level] : {std::pair(364, 6), {400, 7}, {1000, 7}})
    EXPECT_EQ(UI_Badge::GetBadgeLevel("SEVEN", param), level) << param;
  EXPECT_FLOAT_EQ((BadgeProgress{140, 4}).GetShare(MemberBadges::LevelsOf("THREE")), 1.4f) << "of the last level";
  EXPECT_EQ(BadgeProgress().GetShare({}), 0) << "a badge without levels";
  for (auto [param, reached] : {std::pair(9, 0), {10, 1}, {5000, 6}})
    EXPECT_EQ((BadgeProgress{param, 1}).CountReached(MemberBadges::LevelsOf("SIX")), reached) << param;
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
