// The card of a group ride, and the row of somebody who rides along or could. Both are told everything: the library
// "LogicGroupRide" decides what they say.
#pragma once
#include "app/core/helpers/Utility.h"
#include "app/ui/texts/ScaledText.h"
#include "app/ui/texts/SlidingName.h"
#include "engine/ui/Controls.h"
#include "sport/service/Friends.h"
#include "sport/service/GroupRides.h"

namespace vorlix {

/// One ride: where and when it goes, how hard, and who comes.
class Item_GroupRide : public Component {
 public:
  void SetCover(TexturePtr picture) { m_cover->SetTexture(std::move(picture)); }
  /// A long one begins to slide after a second.
  void SetTitle(const std::string& title) {
    m_title.SetText(title);
    Utility::Invoke(*this, {this, &Item_GroupRide::SetTitleMarquee}, 1);
  }
  void SetTitleMarquee() { m_title.Slide(); }
  void SetRoute(const std::string& route) { m_route->SetText(route); }
  void SetDate(const std::string& date) { m_date->SetText(date); }
  /// How long until then.
  void SetDays(const std::string& days) { m_days.Set(days); }
  void SetPrivate(bool isPrivate) { m_private->SetActive(isPrivate); }
  void SetJoineTag(bool hasJoined) { m_joined->SetActive(hasJoined); }
  void SetCreaterName(const std::string& name) { m_founder.Set(name); }
  void SetCreaterFlag(TexturePtr flag);
  void SetIntensity(const std::string& intensity) { m_intensity.Set(intensity); }
  void SetIntensityTitle(const std::string& title) { m_intensityTitle.Set(title); }
  void SetRiderCount(const std::string& count) { m_riders->SetText(count); }
  void SetBtnItem(Action<> action) { m_button->Clicked.Add(std::move(action)); }
  void SetSport(SportMode sport);
  void SetTextFontSize(const std::string& path) { ScaleFont(*this, path); }
  /// A place on the page that no ride takes.
  void SetClose();
  static void Describe(Description<Item_GroupRide>& type);

 private:
  Child<Button> m_button{this, ""};
  Child<Image> m_image{this, ""};
  Child<Mask2D> m_mask{this, "Mask"};
  Child<RawImage> m_cover{this, "Cover"}, m_flag{this, "Creater/Flag"};
  SlidingName m_title{this, "Mask/Title", "Mask"};
  Child<Text> m_route{this, "Route"}, m_date{this, "Date"}, m_riders{this, "RiderCount/Text"};
  ScaledText m_days{this, "Days/Text"}, m_founder{this, "Creater/Text"}, m_intensity{this, "Intensity/Text"},
      m_intensityTitle{this, "Intensity/DATA_HEAD_WKG_INTENSITY"};
  Child<> m_daysBlock{this, "Days"}, m_private{this, "Days/Private"}, m_joined{this, "JoineTag"},
      m_creater{this, "Creater"}, m_intensityBlock{this, "Intensity"}, m_riderCount{this, "RiderCount"},
      m_cycling{this, "Icon/cycling"}, m_running{this, "Icon/running"}, m_line{this, "Line"};
};

/// Somebody who can be asked, was asked, or comes.
class Item_GroupFriend : public Component {
 public:
  void SetFriendProfile(const FriendProfile& profile) { m_FriendProfile = profile; }
  const FriendProfile& GetFriendProfile() const { return m_FriendProfile; }
  void SetPlayerName(int member, const std::string& name);
  int MemberId() const { return m_memberId; }
  void SetPlayerFlag(TexturePtr flag);

  /// Hears whether he's to be asked.
  void InitToggleChangeEven(Action<bool> action) { m_toggle->Changed.Add(std::move(action)); }
  void OpenToggle(bool isOpen) { m_toggle->SetActive(isOpen); }
  void SetToggleOn(bool isOn, bool isAble);
  bool IsSelected() const { return m_toggle->IsOn(); }
  bool IsJoin() const { return IsJoined; }

  // The four looks.
  void SetJoined();
  void SetWaiting();
  void SetCheckable(bool isOn);
  void SetNormal();

  /// Above it the name makes room.
  void ShowInfo(const std::string& info);
  /// A long name slides by.
  void SetMarquee() { m_name.Slide(); }
  void OnFrame() override {
    if (!SetMarqueeOK && m_row->GetWidth() != 0) SetMarqueeOK = true, SetMarquee();
  }
  /// How far he has come, while he rides.
  void SetWay(float metres);
  static void Describe(Description<Item_GroupFriend>& type);

 private:
  void Show(bool isMarked, bool hasToggle);
  void Tint(float grey);

  bool IsJoined = false, SetMarqueeOK = false;
  int m_memberId = -1;
  FriendProfile m_FriendProfile;
  Child<RawImage> m_flag{this, "PlayerFlag"};
  SlidingName m_name{this, "Mask/PlayerName", "Mask"};
  Child<Rectangle> m_row{this, ""}, m_mask{this, "Mask"};
  Child<> m_info{this, "info"}, m_back{this, "BG"}, m_mark{this, "Select"};
  ScaledText m_infoText{this, "info/Text"};
  Child<Text> m_way{this, "Way"};
  Child<Toggle> m_toggle{this, "Toggle"};
};

}  // namespace vorlix
