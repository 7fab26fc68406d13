#include "app/social/grouprides/UI_GroupRideSetting.h"

namespace vorlix {

void UI_GroupRideSetting::Describe(Description<UI_GroupRideSetting>& type) {
  using T = UI_GroupRideSetting;
  type.Offers<&T::btn_Back, &T::btn_OK, &T::Form, &T::SetButtonText, &T::ClearFriends, &T::CreateFriendItem,
              &T::SetJoined, &T::Close>();
}
static const Registered<UI_GroupRideSetting> registered;

}  // namespace vorlix
