#include "app/training/plans/Recommendation.h"

#include <algorithm>

#include "app/core/MemberInfo.h"
#include "app/service/VorlixDomain.h"
#include "app/training/Ftp.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {
namespace {

/// The least that a man holds in the categories 2 to 5, in W/kg.
struct Measure {
  CyclingAbilityType kind;
  float least[4];
};
constexpr Measure Sprint{CyclingAbilityType::AvgPower6s, {9, 12, 15, 18}},
    HalfMinute{CyclingAbilityType::AvgPower30s, {6, 8, 10, 12}},
    FourMinutes{CyclingAbilityType::AvgPower4m, {2.8f, 3.7f, 4.6f, 5.5f}},
    Hour{CyclingAbilityType::FTP, {2.2f, 2.9f, 3.7f, 4.5f}};
constexpr float ShareOfOthers = 0.87f;

int CategoryOf(const Measure& measure, float watts, const MemberProfile& rider) {
  const float share = rider.Gender == GenderType::Male ? 1 : ShareOfOthers;
  const float perKilogram = Ratio(watts, rider.Weight) / share;
  return 1 + int(std::ranges::count_if(measure.least, [=](float least) { return perKilogram >= least; }));
}

}  // namespace

RiderCategoryRequest CategoriesOf(const std::vector<CyclingAbilityData>& abilities, const MemberProfile& rider,
                                  int ftp) {
  const int usual = CategoryOf(Hour, float(ftp), rider);
  auto category = [&](const Measure& measure) {
    float best = 0;
    for (const CyclingAbilityData& one : abilities)
      if (one.Type == measure.kind) best = std::max(best, one.AbilityValue);
    // An easy hour shows a sprint too: it says only what the rider can do at least.
    return std::max(usual, CategoryOf(measure, best, rider));
  };
  RiderCategoryRequest wish;
  wish.Cate6s = category(Sprint), wish.Cate30s = category(HalfMinute), wish.Cate4m = category(FourMinutes);
  return wish;
}

void AskWhatFits(const Endpoint<std::vector<int>, RiderCategoryRequest>& kind, Action<const std::vector<int>&> use) {
  auto ask = [&kind, use](const std::vector<CyclingAbilityData>& abilities) {
    kind(CategoriesOf(abilities, MemberInfo::Profile(), TrainingFtp()), use, [](int) {});
  };
  auto askByFtp = [ask] { ask({}); };
  VorlixDomain::Instance()->GetCyclingAbility(true, ask, Action<>(askByFtp), [askByFtp](int) { askByFtp(); });
}

}  // namespace vorlix
