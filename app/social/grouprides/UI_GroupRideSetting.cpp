#include "app/social/grouprides/UI_GroupRideSetting.h"

#include "app/profile/Pictures.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

void Item_GroupFriend::SetPlayer(const std::string& name, const std::string& country) {
  m_name.Set(name);
  ShowFlag(*m_flag, country);
}

void Item_GroupFriend::SetWay(float metres) {
  m_way->SetActive(true);
  m_way->SetText(Format(metres / 1000, "0.0") + "<size=24> km</size>");
}

void Item_GroupFriend::Show(bool isJoined, bool hasToggle, bool isWaiting) {
  constexpr float Lower = -18;  // below "Invited"
  constexpr Colour White{1, 1, 1, 1}, Grey{0.5f, 0.5f, 0.5f, 1};
  m_back->SetActive(isJoined), m_mark->SetActive(isJoined), m_info->SetActive(isWaiting);
  m_mask->SetY(isWaiting ? Lower : 0);
  m_name->SetColour(isJoined ? Colour{0, 0, 0, 1} : White);
  m_toggle->SetActive(hasToggle);
  m_toggle->SetInteractable(!isWaiting);
  for (auto* graphic : m_toggle->GetObject().GetAllBelow<Image>(true)) graphic->SetColour(isWaiting ? Grey : White);
}

void Item_GroupFriend::SetWaiting() {
  Show(false, true, true);
  m_toggle->SetOnQuietly(true);
}
void Item_GroupFriend::SetCheckable(bool isOn) {
  Show(false, true, false);
  m_toggle->SetOnQuietly(isOn);
}

void Item_GroupFriend::Describe(Description<Item_GroupFriend>& type) {
  using T = Item_GroupFriend;
  type.Offers<&T::SetJoined, &T::SetWaiting, &T::SetCheckable, &T::SetNormal, &T::SetPlayer, &T::Member,
              &T::InitToggleChangeEven>();
}
void UI_GroupRideSetting::Describe(Description<UI_GroupRideSetting>& type) {
  using T = UI_GroupRideSetting;
  type.Offers<&T::btn_Back, &T::btn_OK, &T::Form, &T::SetButtonText, &T::ClearFriends, &T::CreateFriendItem,
              &T::SetJoined, &T::Close>();
}
static const Registered<Item_GroupFriend, UI_GroupRideSetting> registered;

}  // namespace vorlix
