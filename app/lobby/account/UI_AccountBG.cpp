#include "app/lobby/account/UI_AccountBG.h"

namespace vorlix {

void UI_AccountBG::SetMessage(const std::string& message, float scale) {
  m_notice->SetActive(!message.empty());
  if (!message.empty()) m_textMessage.Set(message, scale);
}

void UI_AccountBG::Describe(Description<UI_AccountBG>& type) {
  type.Offers<&UI_AccountBG::SetMessage, &UI_AccountBG::GetPage, &UI_AccountBG::GetBG>();
}
static const Registered<UI_AccountBG> registered;

}  // namespace vorlix
