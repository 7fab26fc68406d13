#include "app/profile/mail/MailTools.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/hotupdate/Modules.h"
#include "app/profile/hub/UI_PersonalProfile.h"
#include "app/ui/Entrance.h"
#include "engine/net/Http.h"
#include "engine/net/OpenAddress.h"

namespace vorlix {

void MailTools::Open() {
  VorlixSystem::System->Show(Place::Page);  // back in the lobby it's asked at once whether all is read
  auto& page = GetPage();
  MailBoxModule::Instance().MailBoxInit();
  page.Open();
}

UI_MailBox& MailTools::GetPage() { return *VorlixSystem::System->DynamicPage("UI_MailBox").Get<UI_MailBox>(); }

bool MailTools::IsRead(int mailId) {
  auto& read = VorlixSystem::System->isReaded;
  return std::find(read.begin(), read.end(), mailId) != read.end();
}

void MailTools::MarkRead(int mailId) {
  if (IsRead(mailId)) return;
  VorlixSystem::System->isReaded.push_back(mailId);
  VorlixSystem::System->SaveReaded();
}

void MailTools::OpenLink(const std::string& address) {
  if (Http::IsWebAddress(address)) OpenAddress(address);
}

void MailTools::OpenGroupRide(int id, const std::string& mode) {
  GetPage().Close();
  Entrance::Open(LobbyButton::GroupRide);
  GroupRideModule::Instance().OpenGroupRide(id, mode == "Workout");
}

void MailTools::OpenBadges() {
  GetPage().Close();
  Entrance::Open(LobbyButton::Profile);
  VorlixSystem::System->DynamicPage("UI_PersonalProfile").Get<UI_PersonalProfile>()->btn_Achievement->Press();
}

void MailTools::OpenWardrobe() {
  GetPage().Close();
  Entrance::Open(LobbyButton::Style);
}

void MailTools::GetPicture(const std::string& address, Action<TexturePtr> onPicture) {
  VorlixSystem::Resource->GetNetTexture(address, std::move(onPicture));
}

void MailTools::Describe(Description<MailTools>& type) {
  type.Offers<&MailTools::GetPage, &MailTools::IsRead, &MailTools::MarkRead, &MailTools::OpenLink,
              &MailTools::OpenGroupRide, &MailTools::OpenBadges, &MailTools::OpenWardrobe, &MailTools::GetPicture>();
}
static const Registered<MailTools> registered;
static const Entrance entrance(LobbyButton::Mail, &MailTools::Open);

}  // namespace vorlix
