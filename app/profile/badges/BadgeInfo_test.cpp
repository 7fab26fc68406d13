#include "app/profile/badges/BadgeInfo.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/journey/NewApp.h"

namespace vorlix {
namespace {

TEST(Badges, ComeFromTheConfigInItsOrder) {
  NewApp();
  auto& badges = BadgeInfo::Data();
  EXPECT_FALSE(badges.GetBadgeData("NIGHT"));
  const char* text = R"({"NIGHT": [{"level": 1, "condition_param": 5, "rewards": [{"id": "energy_coin", "count": 10}]},
                                   {"note": "far", "level": 2, "condition_param": 50}],
                         "DAY": [], "OLD": null})";
  for (int times : {1, 2}) {
    SCOPED_TRACE(times);
    badges.LoadDataFromText(text);
    EXPECT_THAT(badges.BadgeList, testing::ElementsAre("NIGHT", "DAY", "OLD"));
    EXPECT_EQ(badges.BadgeCount, 3);
  }
  auto night = badges.GetBadgeData("NIGHT");
  ASSERT_EQ(night->badge_levelData.size(), 2u);
  EXPECT_EQ(night->badge_levelData[0].badge_rewards.at(0).count, 10);
  EXPECT_EQ(night->badge_levelData[1].condition_param, 50);
  EXPECT_TRUE(badges.GetBadgeData("DAY")->badge_levelData.empty());
  EXPECT_FALSE(badges.GetBadgeData("OLD"));
  EXPECT_FALSE(badges.GetBadgeData("night"));

  for (auto* broken : {"{", "[1]"}) {
    EXPECT_THROW(badges.LoadDataFromText(broken), std::runtime_error) << broken;
    EXPECT_EQ(badges.BadgeCount, 3) << "what was there stays";
  }
  badges.LoadDataFromText("null");
  EXPECT_EQ(badges.BadgeCount, 0);
}

TEST(Badges, HaveTextsInEachLanguage) {
  NewApp();
  auto& badges = BadgeInfo::Data();
  badges.LoadBadgeLangFromText(R"({"NIGHT_en-US": {"title": "Night owl", "condition": "Ride [PARAM] times"}})");
  EXPECT_EQ(badges.GetBadgeLang("NIGHT_en-US").title, "Night owl");
  EXPECT_EQ(badges.GetBadgeLang("NIGHT_en-US").condition, "Ride [PARAM] times");
  EXPECT_EQ(badges.GetBadgeLang("NIGHT").title, "null");
}

}  // namespace
}  // namespace vorlix
