#include "app/social/grouprides/Removal.h"

#include "app/core/MemberInfo.h"
#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/service/VorlixDomain.h"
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

void Removal::Suffer(RideModeBase& mode, const std::string& textKey) {
  if (!mode.IsStartMove()) mode.StopSteps();  // the others go off without him
  mode.StopRecord(mode.IsSaveRecord(), false, {});
  mode.InstanceStop();
  VorlixSystem::System->PopupUI->ShowPopup(TextOf(textKey), TextOf("BTN_LABEL_OK"), TextScale(),
                                           {&mode, [&mode](int) { mode.LeaveScene(false); }});
}

Step Removal::WatchPlan(RideModeBase& mode, GroupRideInfo ride) {
  do {
    const RequestPointer plan = ride.Mode == GroupRideMode::Challenge ? VorlixDomain::GetChallengeGroupRide(ride.ID)
                                                                      : VorlixDomain::GetWorkoutGroupRide(ride.ID);
    co_await plan;
    if (plan->Code == 404) co_return Suffer(mode, "GROUPRIDE_GONE");
    co_await Seconds(5);
  } while (!mode.IsStartMove());
}

}  // namespace vorlix
