#include "app/avatar/wardrobe/KeptOutfit.h"

#include "app/core/MemberInfo.h"
#include "app/service/KeptNews.h"
#include "app/service/VorlixDomain.h"
#include "app/service/VorlixGaming.h"
#include "engine/reflect/Json.h"

namespace vorlix {

static Step Put(std::string outfit, Action<> onHeard, Action<int> onFailed) {
  co_await VorlixDomain::UpdateMemberAppearance(FromJson<MemberAppearance>(outfit), onHeard, onFailed);
}
static KeptNews& News() {
  static KeptNews news("outfit", &Put);
  return news;
}

void KeptOutfit::Send() {
  MemberAppearance outfit = MemberInfo::Appearance();
  outfit.UpdateTime = VorlixGaming::ServerUTCNow();  // which is what it's compared with
  News().Tell(ToJson(outfit));
}

bool KeptOutfit::IsWaiting() { return !News().Get().empty(); }

void KeptOutfit::Resume() {
  if (!IsWaiting()) return;
  const bool isRead = Guard("kept outfit", [&] {
    const auto outfit = FromJson<MemberAppearance>(News().Get());
    // Another computer may have had the last word.
    if (outfit.UpdateTime < MemberInfo::Appearance().UpdateTime) return News().Forget();
    MemberInfo::UpdateAppearance(outfit);
    News().GoOn();
  });
  if (!isRead) News().Forget();
}

}  // namespace vorlix
