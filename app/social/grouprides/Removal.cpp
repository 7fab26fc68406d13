#include "app/social/grouprides/Removal.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/service/VorlixGaming.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "engine/base/values/Text.h"

namespace vorlix {

bool Removal::IsUpTo(const GroupRideInfo& ride) { return ride.Founder.MemberID == MemberInfo::ID(); }

void Removal::Ask(RideModeBase& mode, const RideData& rider) {
  auto& popup = *VorlixSystem::System->PopupUI;
  popup.SetButtonColor_Dangerious(1);
  auto answer = [member = rider.MemberID](int button) {
    if (button == 1 && VorlixGaming::Instance()) VorlixGaming::Instance()->KickRider(member);
  };
  popup.ShowDialog(Replace(TextOf("GROUPRIDE_ASK_REMOVE"), "[RIDER]", rider.DisplayName), TextOf("BTN_LABEL_BACK"),
                   TextOf("GROUPRIDE_REMOVE"), TextScale(), {&mode, answer});
}

void Removal::Suffer(RideModeBase& mode) {
  mode.StopRecord(mode.IsSaveRecord(), false, {});
  mode.InstanceStop();
  VorlixSystem::System->PopupUI->ShowPopup(TextOf("GROUPRIDE_REMOVED"), TextOf("BTN_LABEL_OK"), TextScale(),
                                           {&mode, [&mode](int) { mode.LeaveScene(false); }});
}

}  // namespace vorlix
