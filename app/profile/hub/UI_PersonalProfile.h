// All about a member: five pages under tabs, and what opens from them. The library "PersonalProfile" fills it and binds
// its buttons.
#pragma once
#include "app/profile/badges/BadgePages.h"
#include "app/profile/badges/BadgeWall.h"
#include "app/profile/friends/FriendPages.h"
#include "app/profile/person/EditDialogs.h"
#include "app/profile/person/PersonPages.h"
#include "app/profile/person/UI_FtpRecord.h"
#include "app/profile/rides/RidePages.h"

namespace vorlix {

class UI_PersonalProfile : public Panel {
 public:
  // The pages under the tabs, and what opens in front of them. Each is called as its kind is.
  Child<vorlix::UI_Profile> UI_Profile{this, "UI_ProfilePage/UI_Profile"};
  Child<vorlix::UI_Activity> UI_Activity{this, "UI_ProfilePage/UI_Activity"};
  Child<vorlix::UI_Friends> UI_Friends{this, "UI_ProfilePage/UI_Friends"};
  Child<vorlix::UI_Achievement> UI_Achievement{this, "UI_ProfilePage/UI_Achievement"};
  Child<vorlix::UI_GroupRide> UI_GroupRide{this, "UI_ProfilePage/UI_GroupRide"};
  Child<vorlix::UI_PersonalInfo> UI_PersonalInfo{this, "UI_PersonalInfo"};
  Child<vorlix::UI_AccountEdit> UI_AccountEdit{this, "UI_AccountEdit"};
  Child<vorlix::UI_DisplayNameEdit> UI_DisplayNameEdit{this, "UI_DisplayNameEdit"};
  Child<vorlix::UI_FlagEdit> UI_FlagEdit{this, "UI_FlagEdit"};
  Child<vorlix::UI_FTPEdit> UI_FTPEdit{this, "UI_FTPEdit"};
  Child<vorlix::UI_RunFTPEdit> UI_RunFTPEdit{this, "UI_RunFTPEdit"};
  Child<vorlix::UI_EmailEdit_Check> UI_EmailEdit_Check{this, "UI_EmailEdit_Check"};
  Child<vorlix::UI_EmailEdit_Change> UI_EmailEdit_Change{this, "UI_EmailEdit_Change"};
  Child<vorlix::UI_Birthday> UI_Birthday{this, "UI_Birthday"};
  Child<vorlix::UI_HeightEdit> UI_HeightEdit{this, "UI_HeightEdit"};
  Child<vorlix::UI_WeightEdit> UI_WeightEdit{this, "UI_WeightEdit"};
  Child<vorlix::UI_GenderEdit> UI_GenderEdit{this, "UI_GenderEdit"};
  Child<vorlix::UI_LinkedAccount> UI_LinkedAccount{this, "UI_LinkedAccount"};
  Child<vorlix::UI_PasswordEdit> UI_PasswordEdit{this, "UI_PasswordEdit"};
  Child<vorlix::UI_FriendRequests> UI_FriendRequests{this, "UI_FriendRequests"};
  Child<vorlix::UI_FriendInfo> UI_FriendInfo{this, "UI_FriendInfo"};
  Child<vorlix::UI_FriendsSearch> UI_FriendsSearch{this, "UI_FriendsSearch"};
  Child<vorlix::UI_BadgeDetail> UI_BadgeDetail{this, "UI_BadgeDetail"};
  Child<vorlix::UI_Badge> UI_Badge{this, "UI_Badge"};
  Child<vorlix::UI_FtpRecord> UI_FtpRecord{this, "UI_FtpRecord"};
  Child<vorlix::UI_FtpRecord_CertifiedStores> UI_FtpRecord_CertifiedStores{this, "UI_FtpRecord_CertifiedStores"};

  Child<Button> btn_Home{this, "UI_ProfilePage/BTN_LABEL_HOME"}, btn_Profile{this, "UI_ProfilePage/btn_Profile"},
      btn_Activity{this, "UI_ProfilePage/btn_Activity"}, btn_Friends{this, "UI_ProfilePage/btn_Friends"},
      btn_GroupRide{this, "UI_ProfilePage/btn_Groupride"}, btn_Achievement{this, "UI_ProfilePage/btn_Achievement"};

  // Raised when a tab's page is about to open or to close; that of the badges, which need its size, once it's open.
  Event<> OnOpenProfile, OnCloseProfile, OnOpenActivity, OnCloseActivity, OnOpenFriends, OnCloseFriends,
      OnOpenAchievement, OnCloseAchievement, OnOpenGroupRide, OnCloseGroupRide;

  using Panel::Open;
  void Hide() { SetActive(false); }
  /// For good: the next visit begins anew.
  void Close();
  /// What opened in front of the tabs stays.
  void CloseProfilePage();
  void ProfilePage_OpenProfile() { OpenTab(*btn_Profile); }
  void ProfilePage_OpenActivity() { OpenTab(*btn_Activity); }
  void ProfilePage_OpenFriends() { OpenTab(*btn_Friends); }
  static void SetButtonSelected(Button& button);
  static void SetButtonUnselected(Button& button);
  void OnCreated() override;
  static void Describe(Description<UI_PersonalProfile>& type);

 private:
  struct Tab {
    Button& button;
    Panel& page;
    Event<>&onOpen, &onClose;
  };
  void Choose(const Tab& chosen);
  void Open(const Tab& tab);
  static void Leave(const Tab& tab);
  void OpenTab(Button& tab) { UI_ProfilePage->SetActive(true), tab.Press(); }

  Child<> UI_ProfilePage{this, "UI_ProfilePage"};
  std::vector<Tab> m_tabs;
};

}  // namespace vorlix
