#include "app/lobby/account/Page_SelectServer.h"

#include "app/avatar/stages/VorlixUILightSystem.h"
#include "app/core/VorlixSystem.h"
#include "app/service/VorlixDomain.h"

namespace vorlix {

void Page_SelectServer::Init() {
  if (VorlixSystem::Light) VorlixSystem::Light->CreateSingleLight("light_login");
}

void Page_SelectServer::SetServerBtn(const std::string& name, int ping) {
  SetServerBtn(name);
  m_stateImg->SetColour(GetServerColor(ping));
}

Colour Page_SelectServer::GetServerColor(int ping) { return VorlixDomain::GetPingColor(ping); }

void Page_SelectServer::SetCharPosition(int avatarGender) {
  constexpr int Male = 1;
  m_char->SetParent(nullptr);
  m_char->SetPosition({-0.41f, avatarGender == Male ? -1.38f : -1.23f, 1.37f});
  m_char->SetAngles({0, 180.408f, 0});
  m_char->SetScale({1, 1, 1});
}

void Page_SelectServer::OnDestroyed() {
  if (m_char) m_char->Destroy();
}

void Page_SelectServer::Describe(Description<Page_SelectServer>& type) {
  using Page = Page_SelectServer;
  type.Operation("Init", &Page::Init)
      .Operation("SetServerBtn", static_cast<void (Page::*)(const std::string&, int)>(&Page::SetServerBtn))
      .Operation("SetServerBtn", static_cast<void (Page::*)(const std::string&)>(&Page::SetServerBtn))
      .Operation("SetServerBtn", static_cast<void (Page::*)(float, float, float, float)>(&Page::SetServerBtn))
      .Offers<&Page::GetServerColor, &Page::SetHelloText, &Page::SetVersionText, &Page::SetAvatarTexture,
              &Page::GetCharTran, &Page::SetCharPosition, &Page::InitBtnBack, &Page::InitBtnServer,
              &Page::InitBtnReady>();
}
static const Registered<Page_SelectServer> registered;

}  // namespace vorlix
