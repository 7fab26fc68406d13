#include "app/social/grouprides/GroupRideItems.h"

#include "app/profile/Pictures.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

// ---- A ride

void Item_GroupRide::SetCreaterFlag(TexturePtr flag) { ShowFlag(*m_flag, std::move(flag)); }

void Item_GroupRide::SetSport(SportMode sport) {
  if (sport != SportMode::Cycling && sport != SportMode::Running) return;
  m_cycling->SetActive(sport == SportMode::Cycling), m_running->SetActive(sport == SportMode::Running);
}

void Item_GroupRide::SetClose() {
  m_cover->SetEnabled(false), m_mask->SetEnabled(false);
  m_title.SetText(""), SetRoute(""), SetDate("");
  for (auto* block : {&m_daysBlock, &m_joined, &m_creater, &m_intensityBlock, &m_riderCount, &m_private, &m_cycling,
                      &m_running, &m_line})
    (*block)->SetActive(false);
  m_button->SetEnabled(false), m_image->SetEnabled(false);
}

// ---- Somebody

void Item_GroupFriend::SetPlayerName(int member, const std::string& name) {
  m_memberId = member;
  m_name.SetText(name);
}
void Item_GroupFriend::SetPlayerFlag(TexturePtr flag) { ShowFlag(*m_flag, std::move(flag)); }

void Item_GroupFriend::SetWay(float metres) {
  m_way->SetActive(true);
  m_way->SetText(Format(metres / 1000, "0.0") + "<size=24> km</size>");
}

void Item_GroupFriend::SetToggleOn(bool isOn, bool isAble) {
  m_toggle->SetOnQuietly(isOn);
  m_toggle->SetInteractable(isAble);
  Tint(isAble ? 1 : 113 / 255.f);
}
void Item_GroupFriend::Tint(float grey) {
  for (auto* image : m_toggle->GetObject().GetAllBelow<Image>(true)) image->SetColour({grey, grey, grey, 1});
}

void Item_GroupFriend::ShowInfo(const std::string& info) {
  constexpr float Lower = -18;
  m_info->SetActive(!info.empty());
  m_mask->SetY(info.empty() ? 0 : Lower);
  m_infoText.Set(info);
}

void Item_GroupFriend::Show(bool isMarked, bool hasToggle) {
  m_back->SetActive(isMarked), m_mark->SetActive(isMarked);
  m_name->SetColour(isMarked ? Colour{0, 0, 0, 1} : Colour{1, 1, 1, 1});
  OpenToggle(hasToggle);
}
void Item_GroupFriend::SetJoined() {
  Show(true, false);
  IsJoined = true;
}
void Item_GroupFriend::SetWaiting() {
  Show(false, true);
  SetToggleOn(true, false);
  Tint(0.5f);
}
void Item_GroupFriend::SetCheckable(bool isOn) {
  Show(false, true);
  SetToggleOn(isOn, true);
  IsJoined = false;
}
void Item_GroupFriend::SetNormal() { Show(false, false); }

// ---- For the library

void Item_GroupRide::Describe(Description<Item_GroupRide>& type) {
  using T = Item_GroupRide;
  type.Offers<&T::SetCover, &T::SetTitle, &T::SetTitleMarquee, &T::SetRoute, &T::SetDate, &T::SetDays, &T::SetPrivate,
              &T::SetJoineTag, &T::SetCreaterName, &T::SetCreaterFlag, &T::SetIntensity, &T::SetIntensityTitle,
              &T::SetRiderCount, &T::SetBtnItem, &T::SetSport, &T::SetTextFontSize, &T::SetClose>();
}
void Item_GroupFriend::Describe(Description<Item_GroupFriend>& type) {
  using T = Item_GroupFriend;
  type.Offers<&T::SetFriendProfile, &T::GetFriendProfile, &T::SetPlayerName, &T::MemberId, &T::SetPlayerFlag,
              &T::InitToggleChangeEven, &T::OpenToggle, &T::SetToggleOn, &T::IsSelected, &T::IsJoin, &T::SetJoined,
              &T::SetWaiting, &T::SetCheckable, &T::SetNormal, &T::ShowInfo, &T::SetMarquee, &T::SetWay>();
}
static const Registered<Item_GroupRide, Item_GroupFriend> registered;

}  // namespace vorlix
