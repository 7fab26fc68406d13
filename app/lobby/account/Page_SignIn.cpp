#include "app/lobby/account/Page_SignIn.h"

#include "app/core/language/LanguageManager.h"

namespace vorlix {

void Page_SignIn::Init() {
  for (auto* input : {&m_inputAcc, &m_inputPw}) {
    (*input)->Changed.Add({this, &Page_SignIn::OnEdit});
    (*input)->SetText("");
  }
  m_inputAcc->Submitted.Add({this, [this](const std::string&) { m_inputPw->Focus(); }});
  m_inputPw->Submitted.Add({this, [this](const std::string&) { m_btnSingin.Press(); }});
  OnEdit();
  m_inputAcc->Focus();
  LanguageManager::Instance().SetLanguageFinished.Add({this, &Page_SignIn::ShowLanguage});
  ShowLanguage();
}

void Page_SignIn::ShowLanguage() { SetLangBtn(LanguageManager::Instance().GetNowTitle(), TextScale()); }

void Page_SignIn::OnEdit() {
  CloseAccError();
  ClosePwError();
  CheckBtnSingin();
}

void Page_SignIn::InitBtnsSns(Action<const std::string&> action) {
  for (auto* child : m_providers->GetChildren())
    if (auto* button = child->Get<Button>())
      button->Clicked.Add({button, [action, name = child->GetName()] { action(name); }});
}

void Page_SignIn::SetBtnsSnsOpen(const std::string& provider, bool isOpen) {
  for (auto* child : m_providers->GetChildren())
    if (child->GetName() == provider) child->SetActive(isOpen);
}

void Page_SignIn::CloseSnsSignIn() {
  for (auto* part : {&m_providers, &m_providersHead, &m_separator}) (*part)->SetActive(false);
  auto move = [](Component& part, float x) {
    auto& rectangle = *part.Get<Rectangle>();
    rectangle.SetPosition({x, rectangle.GetPosition().y});
  };
  constexpr float Aside = 150;
  move(*m_inputAcc.operator->(), 0);
  move(*m_inputPw.operator->(), 0);
  move(*m_btnSingin.operator->(), 0);
  move(*m_btnForgetPw, -Aside);
  move(*m_btnRegister, Aside);
}

void Page_SignIn::Describe(Description<Page_SignIn>& type) {
  type.Offers<&Page_SignIn::m_logos, &Page_SignIn::Init, &Page_SignIn::CheckBtnSingin, &Page_SignIn::SetBtnSingin,
              &Page_SignIn::ClearInputs, &Page_SignIn::GetAccStr, &Page_SignIn::InitBtnAccounts,
              &Page_SignIn::SetAccountsOpen, &Page_SignIn::SetAccount, &Page_SignIn::GetPwStr,
              &Page_SignIn::ShowAccError, &Page_SignIn::ShowPwError, &Page_SignIn::CloseAccError,
              &Page_SignIn::ClosePwError, &Page_SignIn::SetLangBtn, &Page_SignIn::SetVersionText, &Page_SignIn::SetLogo,
              &Page_SignIn::InitBtnsSns, &Page_SignIn::SetBtnsSnsOpen, &Page_SignIn::CloseSnsSignIn,
              &Page_SignIn::InitBtnLang, &Page_SignIn::InitBtnSingin, &Page_SignIn::InitBtnForgetPw,
              &Page_SignIn::InitBtnRegister, &Page_SignIn::InitBtnTerms, &Page_SignIn::InitBtnPolicy>();
}
static const Registered<Page_SignIn> registered;

}  // namespace vorlix
