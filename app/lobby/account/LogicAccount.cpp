#include "app/lobby/account/LogicAccount.h"

#include "app/core/ThisComputer.h"
#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/lobby/account/Page_Update.h"
#include "app/lobby/account/UI_AccountBG.h"
#include "app/lobby/account/VorlixSocialLogin.h"
#include "app/lobby/hall/UI_NewLobby.h"
#include "app/service/VorlixDomain.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/dialogs/UI_Signal.h"
#include "app/ui/lists/UI_MenuList.h"
#include "engine/assets/Template.h"
#include "engine/base/Clock.h"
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
  SetBGMsg();  // known already when somebody has signed out
  LanguageManager::Instance().SetLanguageFinished.Add({m_BG.Get(), [] { SetBGMsg(); }});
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
  m_BG->SetMessage(notice == domain->AppInfo.Notice.end() ? "" : notice->second, languages.GetNowTextScale());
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

// ---- For the sign-in library

Component& LogicAccount::MakePage(const std::string& name) {
  auto* resource = World::FindFirst<VorlixResource>(true);
  if (!resource || !m_BG) throw std::runtime_error("there's no place for " + name);
  auto& page = resource->MakeUI(name, *m_BG->GetPage());
  for (auto* component : page.GetComponents())
    if (component->GetClass().name == name) return *component;
  throw std::runtime_error(name + " has no view");
}

void LogicAccount::ClearPages() {
  if (m_BG) m_BG->GetPage()->DestroyChildren();
}

bool LogicAccount::HasPage() { return m_BG && !m_BG->GetPage()->GetChildren().empty(); }

void LogicAccount::ExitInLobby() {
  auto* lobby = World::FindFirst<UI_NewLobby>(true);
  if (lobby && m_BG)
    lobby->OnEnterLobby.Add({m_BG.Get(), &Exit});
  else
    Exit();
}

UI_MenuList& LogicAccount::GetMenuList() {
  if (auto* list = World::FindFirst<UI_MenuList>(true)) return *list;
  throw std::runtime_error("there's no list to choose from");
}

void LogicAccount::Ask(const std::string& textKey, const std::string& yesKey, const std::string& noKey,
                       Action<> onYes) {
  auto& languages = LanguageManager::Instance();
  auto* popup = World::FindFirst<UI_Popup>(true);
  if (!popup) throw std::runtime_error("there's nothing to ask with");
  popup->ShowDialog(languages.GetValue(textKey), languages.GetValue(yesKey), languages.GetValue(noKey),
                    languages.GetNowTextScale(), [onYes](int button) { button == 0 ? onYes() : void(); });
}

void LogicAccount::AskOutside(const std::string& provider, Action<const SNSOAuth&, const std::string&> onAccount) {
  Component* owner = m_BG ? static_cast<Component*>(m_BG.Get()) : VorlixSystem::System.Get();
  auto& login = VorlixSocialLogin::Instance();
  login.GetInfo(FromValue<SocialProvider>(Value(provider)),
                {owner, [&login, onAccount](bool isIn, const std::string& text) {
                   isIn ? onAccount(login.GetAccount(), login.GetMail())
                        : VorlixSystem::System->SignalUI->ShowSignal(text, 4);
                 }});
}

bool LogicAccount::IsPastDay(const std::string& date) {
  constexpr int LongestLife = 120;
  const std::string today = Format(Clock::Now(), "yyyy-MM-dd");
  const int firstYear = Clock::Now().Split().year - LongestLife;
  return Utility::IsDateFormat(date) && date <= today && date >= std::to_string(firstYear);
}

void LogicAccount::Describe(Description<LogicAccount>& type) {
  type.Operation("CreateBG", &CreateBG)
      .Operation("SetBGMsg", &SetBGMsg)
      .Operation("ClosePostProcessLayer", &ClosePostProcessLayer)
      .Operation("Exit", &Exit)
      .Operation("OpenUpdatePage", &OpenUpdatePage)
      .Operation("SetUpdateMsg", &SetUpdateMsg)
      .Operation("SetUpdateBar", &SetUpdateBar)
      .Operation("SetUpdateFinish", &SetUpdateFinish)
      .Operation("MakePage", &MakePage)
      .Operation("ClearPages", &ClearPages)
      .Operation("ExitInLobby", &ExitInLobby)
      .Operation("GetMenuList", &GetMenuList)
      .Operation("Ask", &Ask)
      .Operation("AskOutside", &AskOutside)
      .Operation("GetProviders", &VorlixSocialLogin::GetProviders)
      .Operation("IsPastDay", &IsPastDay)
      .Operation("GetVersion", &GetAppVersion);
}
static const Registered<LogicAccount> registered;

}  // namespace vorlix
