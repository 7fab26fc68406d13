#include "app/training/plans/KeptPlans.h"

#include "app/core/MemberInfo.h"
#include "app/core/resources/Folders.h"
#include "engine/base/Files.h"
#include "engine/reflect/Json.h"

namespace vorlix {

static fs::path File() { return DataFolder() / "System/Plan" / (std::to_string(MemberInfo::ID()) + ".json"); }

KeptPlans KeptPlans::Load() {
  KeptPlans plans;
  if (auto text = ReadFile(File())) Guard("kept plans", [&] { plans = FromJson<KeptPlans>(*text); });
  return plans;
}

void KeptPlans::Save(const KeptPlans& plans) {
  Guard("kept plans", [&] { WriteFile(File(), ToJson(plans)); });  // the service hears of it all the same
}

void KeptPlans::Describe(Description<KeptPlans>& type) {
  type.Offers<&KeptPlans::Plans, &KeptPlans::Workouts, &KeptPlans::Results, &KeptPlans::Unsent>();
}
static const Registered<KeptPlans> registered;

}  // namespace vorlix
