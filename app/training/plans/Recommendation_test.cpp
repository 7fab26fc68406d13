#include "app/training/plans/Recommendation.h"

#include <gtest/gtest.h>

namespace vorlix {
namespace {

TEST(RecommendationTest, FollowsFromTestsAndWhereThereAreNoneFromTheFtp) {
  using Kind = CyclingAbilityType;
  MemberProfile man, woman;
  man.Weight = woman.Weight = 70;
  man.Gender = GenderType::Male, woman.Gender = GenderType::Female;
  auto of = [](const MemberProfile& rider, int ftp, std::vector<std::pair<Kind, float>> shown = {}) {
    std::vector<CyclingAbilityData> abilities;
    for (auto [kind, watts] : shown) abilities.push_back({.Type = kind, .AbilityValue = watts});
    const auto wish = CategoriesOf(abilities, rider, ftp);
    return std::array{wish.Cate6s, wish.Cate30s, wish.Cate4m};
  };
  EXPECT_EQ(of(man, 130), (std::array{1, 1, 1}));
  EXPECT_EQ(of(man, 420), (std::array{5, 5, 5}));
  EXPECT_EQ(of(man, 200), (std::array{2, 2, 2}));
  EXPECT_EQ(of(woman, 200), (std::array{3, 3, 3}));
  EXPECT_EQ(of(man, 130, {{Kind::AvgPower6s, 1100}, {Kind::AvgPower6s, 300}, {Kind::AvgPower4m, 270}}),
            (std::array{4, 1, 3}));
  EXPECT_EQ(of(man, 300, {{Kind::AvgPower4m, 90}}), (std::array{4, 4, 4})) << "an easy ride is no test";
  man.Weight = 0;
  EXPECT_EQ(of(man, 300), (std::array{1, 1, 1}));
}

}  // namespace
}  // namespace vorlix
