#include "app/profile/person/UI_PersonalProfile.h"

#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/hotupdate/Modules.h"
#include "app/profile/badges/BadgePages.h"
#include "app/profile/person/FtpLetter.h"
#include "app/ui/Entrance.h"
#include "sport/service/Appearance.h"

namespace vorlix {

void UI_PersonalProfile::OnCreated() {
  for (auto& tab : m_tabs) {
    tab.page->SetActive(false);
    tab.button->Clicked.Add({this, [this, &tab] { Choose(tab); }});
  }
  auto& badges = dynamic_cast<UI_Achievement&>(GetView("UI_Achievement"));
  auto& wall = dynamic_cast<UI_Badge&>(GetView("UI_Badge"));
  badges.OnBadge = wall.OnBadge = {
      this, [this](const std::string& badge) { dynamic_cast<UI_BadgeDetail&>(GetView("UI_BadgeDetail")).Open(badge); }};
  badges.SetOnClosest({&wall, &UI_Badge::Open});
}

UI_PersonalProfile::Tab& UI_PersonalProfile::TabOf(std::string_view name) {
  for (auto& tab : m_tabs)
    if (tab.name == name) return tab;
  throw std::runtime_error(fmt::format("the profile has no tab {}", name));
}

void UI_PersonalProfile::Choose(Tab& chosen) {
  const bool wasOpen = chosen.page->IsActiveInHierarchy();
  for (auto& tab : m_tabs) {
    const Colour colour = &tab == &chosen ? Utility::GetHighLightColor() : Colour();
    tab.button->Get<Image>()->SetColour(colour);
    for (auto* text : tab.button->GetObject().GetAllBelow<Text>(true)) text->SetColour(colour);
    tab.page->SetActive(&tab == &chosen);
  }
  if (!wasOpen) chosen.onOpen();
}

Component& UI_PersonalProfile::GetView(const std::string& name) const {
  auto* object = GetObject().Find(name);
  if (!object) object = GetObject().Find("UI_ProfilePage/" + name);
  if (object)
    for (auto* component : object->GetComponents())
      if (component->GetClass().name == name) return *component;
  throw std::runtime_error("the profile has no view " + name);
}

/// What the library "PersonalProfile" needs of the app.
struct ProfileTools {
  static void Open() {
    VorlixSystem::System->Show(Place::Page);
    AvatarPlayerSystem::Instance().Init();
    PersonalProfileModule::Instance().ProfileInit();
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
  static void OpenFtpTest() { Entrance::Open(LobbyButton::FtpTest); }
  /// The ride goes along in the letter.
  static void AskForVerification(const PartnerStoreData& store, int64_t ride, float watts) {
    StartOn(*VorlixSystem::System, AskToVerify(store, ride, watts));
  }
  static void Describe(Description<ProfileTools>& type) {
    type.Offers<&ProfileTools::GetPage, &ProfileTools::OpenStyle, &ProfileTools::OpenAppearance,
                &ProfileTools::OpenFtpTest, &ProfileTools::AskForVerification>();
  }
};

void UI_PersonalProfile::Describe(Description<UI_PersonalProfile>& type) {
  using T = UI_PersonalProfile;
  type.Offers<&T::btn_Home, &T::SetTabEvent, &T::OpenTab, &T::GetView, &T::Close>();
}
static const Registered<UI_PersonalProfile, ProfileTools> registered;
static const Entrance entrance(LobbyButton::Profile, &ProfileTools::Open);

}  // namespace vorlix
