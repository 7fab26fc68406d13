#include "app/profile/hub/UI_PersonalProfile.h"

#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/hotupdate/Modules.h"
#include "app/profile/badges/MemberBadges.h"
#include "app/profile/person/FtpLetter.h"
#include "app/ui/Entrance.h"
#include "engine/base/Clock.h"
#include "sport/service/Appearance.h"

namespace vorlix {

static void Tint(Button& button, Colour colour) {
  button.Get<Image>()->SetColour(colour);
  for (auto* text : button.GetObject().GetAllBelow<Text>(true)) text->SetColour(colour);
}

void UI_PersonalProfile::OnCreated() {
  m_tabs = std::vector<Tab>{{*btn_Profile, *UI_Profile, OnOpenProfile, OnCloseProfile},
                            {*btn_Activity, *UI_Activity, OnOpenActivity, OnCloseActivity},
                            {*btn_Friends, *UI_Friends, OnOpenFriends, OnCloseFriends},
                            {*btn_Achievement, *UI_Achievement, OnOpenAchievement, OnCloseAchievement},
                            {*btn_GroupRide, *UI_GroupRide, OnOpenGroupRide, OnCloseGroupRide}};
  for (auto& tab : m_tabs) {
    tab.page.Close();
    tab.button.Clicked.Add({this, [this, tab] { Choose(tab); }});
  }
  UI_Badge->badgeDetail = *UI_BadgeDetail;
  UI_Achievement->btn_closest->Clicked.Add({UI_Badge.Get(), &Panel::Open});
  OnOpenAchievement.Add({this, [this] { MemberBadges::ShowAll(*UI_Achievement, *UI_BadgeDetail); }});
}

void UI_PersonalProfile::SetButtonSelected(Button& button) { Tint(button, Utility::GetHighLightColor()); }
void UI_PersonalProfile::SetButtonUnselected(Button& button) { Tint(button, {1, 1, 1, 1}); }

void UI_PersonalProfile::Leave(const Tab& tab) {
  if (tab.page.IsActiveInHierarchy()) tab.onClose.Raise();
  tab.page.Close();
}

void UI_PersonalProfile::Open(const Tab& tab) {
  &tab.page == UI_Activity.Get() ? UI_Activity->Open(TextScale()) : tab.page.Open();
}

void UI_PersonalProfile::Choose(const Tab& chosen) {
  for (auto& tab : m_tabs)
    if (&tab.page != &chosen.page) SetButtonUnselected(tab.button), Leave(tab);
  SetButtonSelected(chosen.button);
  const bool wasOpen = chosen.page.IsActiveInHierarchy(), opensFirst = &chosen.page == UI_Achievement.Get();
  if (!wasOpen && !opensFirst) chosen.onOpen.Raise();
  Open(chosen);
  if (!wasOpen && opensFirst) chosen.onOpen.Raise();
}

void UI_PersonalProfile::Close() {
  Hide();
  for (auto* closing : {&OnCloseActivity, &OnCloseFriends, &OnCloseProfile, &OnCloseAchievement}) closing->Raise();
  GetObject().Destroy();
}

void UI_PersonalProfile::CloseProfilePage() {
  for (size_t i = 0; i < 3; ++i) Leave(m_tabs[i]);  // badges and group rides stay as they are
  UI_ProfilePage->SetActive(false);
}

/// What the library "PersonalProfile" needs of the app.
struct ProfileTools {
  static void Open() {
    VorlixSystem::System->Show(Place::Page);
    AvatarPlayerSystem::Instance().Init();
    PersonalProfileModule::Instance().ProfileInit();
    GetPage().Open();
    GetPage().ProfilePage_OpenProfile();
  }
  static UI_PersonalProfile& GetPage() {
    return *VorlixSystem::System->DynamicPage("UI_PersonalProfile").Get<UI_PersonalProfile>();
  }
  /// What the member wears.
  static void OpenStyle() {
    GetPage().Close();
    Entrance::Open(LobbyButton::Style);
  }
  /// Who they are: the figure itself.
  static void OpenAppearance() {
    GetPage().Close();
    VorlixSystem::System->OpenProfileAvatarPage();
  }
  /// In whole years, by the rider's own calendar. The day reads "1991-04-02".
  static int GetAge(const std::string& birthday) {
    const std::string today = Format(Clock::Now(), "yyyy-MM-dd");
    const int years =
        int(ParseInteger(today.substr(0, 4)).value_or(0) - ParseInteger(birthday.substr(0, 4)).value_or(0));
    return years - (today.substr(5) < birthday.substr(5));
  }
  static void OpenFtpTest() { Entrance::Open(LobbyButton::FtpTest); }
  /// The ride goes along in the letter.
  static void AskForVerification(const PartnerStoreData& store, int64_t ride, float watts) {
    StartOn(*VorlixSystem::System, AskToVerify(store, ride, watts));
  }
  static void Describe(Description<ProfileTools>& type) {
    type.Offers<&ProfileTools::GetPage, &ProfileTools::OpenStyle, &ProfileTools::OpenAppearance, &ProfileTools::GetAge,
                &ProfileTools::OpenFtpTest, &ProfileTools::AskForVerification, &ShowRider>();
  }
};

void UI_PersonalProfile::Describe(Description<UI_PersonalProfile>& type) {
  using T = UI_PersonalProfile;
  type.Base<Panel>()
      .Offers<&T::UI_Profile, &T::UI_Activity, &T::UI_Friends, &T::UI_Achievement, &T::UI_GroupRide,
              &T::UI_PersonalInfo, &T::UI_AccountEdit, &T::UI_DisplayNameEdit, &T::UI_FlagEdit, &T::UI_FTPEdit,
              &T::UI_RunFTPEdit, &T::UI_EmailEdit_Check, &T::UI_EmailEdit_Change, &T::UI_Birthday, &T::UI_HeightEdit,
              &T::UI_WeightEdit, &T::UI_GenderEdit, &T::UI_LinkedAccount, &T::UI_PasswordEdit, &T::UI_FriendRequests,
              &T::UI_FriendInfo, &T::UI_FriendsSearch, &T::UI_BadgeDetail, &T::UI_Badge, &T::UI_FtpRecord,
              &T::UI_FtpRecord_CertifiedStores>()
      .Offers<&T::btn_Home, &T::btn_Profile, &T::btn_Activity, &T::btn_Friends, &T::btn_GroupRide, &T::btn_Achievement,
              &T::OnOpenProfile, &T::OnCloseProfile, &T::OnOpenActivity, &T::OnCloseActivity, &T::OnOpenFriends,
              &T::OnCloseFriends, &T::OnOpenAchievement, &T::OnCloseAchievement, &T::OnOpenGroupRide,
              &T::OnCloseGroupRide>()
      .Offers<&T::Hide, &T::Close, &T::CloseProfilePage, &T::ProfilePage_OpenProfile, &T::ProfilePage_OpenActivity,
              &T::ProfilePage_OpenFriends, &T::SetButtonSelected, &T::SetButtonUnselected>();
}
static const Registered<UI_PersonalProfile, ProfileTools> registered;
static const Entrance entrance(LobbyButton::Profile, &ProfileTools::Open);

}  // namespace vorlix
