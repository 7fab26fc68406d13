#include "app/lobby/hall/UI_NetState.h"

namespace vorlix {

void UI_NetState::ShowOnline(bool isOnline) {
  SetOffline(!isOnline);
  m_netAlert->SetActive(!isOnline);
  m_netUnit->SetActive(isOnline);
  m_textPing->SetActive(isOnline);
}

void UI_NetState::Init() {
  ShowOnline(false);
  m_netMsg->SetText("");
}

void UI_NetState::SetNetLevel(const std::string& message, int ping, const std::string& server) {
  const bool isOnline = !IsOffline(ping);
  ShowOnline(isOnline);
  m_textPing->SetText(std::to_string(ping));
  m_netMsg->SetText(isOnline ? message + ":" : message);
  m_netIcon->SetColour(getPingColor(ping));
  if (!isOnline) return;
  ShowIcon(GetIcon(ping));
  m_textServerName->SetText(server);
}

void UI_NetState::Describe(Description<UI_NetState>& type) {
  type.Base<PingView>().Offers<&UI_NetState::Open, &UI_NetState::Close, &UI_NetState::SetNetLevel>();
}
static const Registered<UI_NetState> registered;

}  // namespace vorlix
