#include "app/lobby/hall/UI_Lobby.h"

#include "app/avatar/stages/AvatarPlayerSystem.h"
#include "app/lobby/hall/UI_NewLobby.h"

namespace vorlix {

void UI_Lobby::Init(bool isHideSort) {
  Indoor = GetObject().GetBelow<Page_Indoor>(true);
  Indoor->Init(isHideSort);
}

void UI_Lobby::Exit() {
  SetActive(false);
  if (m_stage) m_stage->Exit();
  ClosePageIndoor();
  AvatarPlayerSystem::Instance().Init();
}

void UI_Lobby::OpenPageIndoor() {
  SetActive(true);
  Indoor->SetActive(true);
}

void UI_Lobby::ClosePageIndoor() {
  Indoor->SetActive(false);
  m_routes->Close();
}

void UI_Lobby::Describe(Description<UI_Lobby>& type) {
  type.Offers<&UI_Lobby::m_stage, &UI_Lobby::Enter, &UI_Lobby::Exit, &UI_Lobby::OpenPageIndoor,
              &UI_Lobby::ClosePageIndoor, &UI_Lobby::OpenBtnAvatar>();
}
static const Registered<UI_Lobby> registered;

}  // namespace vorlix
