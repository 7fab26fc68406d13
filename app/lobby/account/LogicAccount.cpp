#include "app/lobby/account/LogicAccount.h"

#include "app/core/DeviceInfo.h"
#include "app/core/LanguageManager.h"
#include "app/core/VorlixResource.h"
#include "app/lobby/account/Page_Update.h"
#include "app/lobby/account/UI_AccountBG.h"
#include "app/service/VorlixDomain.h"
#include "engine/assets/Template.h"
#include "engine/scene/World.h"

namespace vorlix {

static void Remove(Component* page) {
  if (page) page->GetObject().Destroy();
}

// ---- The frame

void LogicAccount::CreateBG() {
  Exit();
  auto& frame = VorlixResource::GetPackagedUI("UI_AccountBG")->Make(nullptr);
  World::KeepAcrossScenes(frame);
  m_BG = frame.Get<UI_AccountBG>();
  m_BG->SetMessage("", 1);
}

void LogicAccount::Exit() {
  Remove(m_BG.Get());
  m_BG = nullptr;
}

void LogicAccount::SetBGMsg() {
  auto* domain = VorlixDomain::Instance();
  auto& languages = LanguageManager::Instance();
  if (!domain || !m_BG) return;
  auto notice = domain->AppInfo.Notice.find(languages.GetNowLangKey());
  if (notice != domain->AppInfo.Notice.end()) m_BG->SetMessage(notice->second, languages.GetNowTextScale());
}

// ---- The start

void LogicAccount::OpenUpdatePage(Action<> onRetry) {
  Remove(m_update.Get());
  m_update = VorlixResource::GetPackagedUI("Page_Update")->Make(m_BG->GetPage()).Get<Page_Update>();
  m_update->SetVersionText(GetAppVersion());
  m_update->OpenLoad();
  m_update->InitBtnRetry({m_update.Get(), &Page_Update::OpenLoad});
  m_update->InitBtnRetry(std::move(onRetry));
  auto* domain = VorlixDomain::Instance();
  if (domain && domain->Location == AppLocation::cn) m_update->SetLogo(1);
}

// The update may go on for a moment after its page has left.

void LogicAccount::SetUpdateMsg(const std::string& textKey) {
  auto& languages = LanguageManager::Instance();
  if (m_update) m_update->SetMessage(languages.GetValue(textKey), languages.GetNowTextScale());
}

void LogicAccount::SetUpdateBar(float value) {
  if (m_update) m_update->SetLoadBar(value);
}

void LogicAccount::OpenUpdateFault() {
  if (m_update) m_update->OpenFault();
}

void LogicAccount::SetUpdateFinish() {
  Remove(m_update.Get());
  m_update = nullptr;
}

void LogicAccount::Describe(Description<LogicAccount>& type) {
  type.Operation("CreateBG", &CreateBG).Operation("SetBGMsg", &SetBGMsg).Operation("Exit", &Exit);
}
static const Registered<LogicAccount> registered;

}  // namespace vorlix
