#include "app/lobby/account/Page_SignIn.h"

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
}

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
  type.Field("m_logos", &Page_SignIn::m_logos)
      .Operation("Init", &Page_SignIn::Init)
      .Operation("CheckBtnSingin", &Page_SignIn::CheckBtnSingin)
      .Operation("SetBtnSingin", &Page_SignIn::SetBtnSingin)
      .Operation("IsBtnSinginOn", &Page_SignIn::IsBtnSinginOn)
      .Operation("GetAccStr", &Page_SignIn::GetAccStr)
      .Operation("GetPwStr", &Page_SignIn::GetPwStr)
      .Operation("ClearAccStr", &Page_SignIn::ClearAccStr)
      .Operation("ClearPwStr", &Page_SignIn::ClearPwStr)
      .Operation("ShowAccError", &Page_SignIn::ShowAccError)
      .Operation("ShowPwError", &Page_SignIn::ShowPwError)
      .Operation("CloseAccError", &Page_SignIn::CloseAccError)
      .Operation("ClosePwError", &Page_SignIn::ClosePwError)
      .Operation("SetLangBtn", &Page_SignIn::SetLangBtn)
      .Operation("SetVersionText", &Page_SignIn::SetVersionText)
      .Operation("SetLogo", &Page_SignIn::SetLogo)
      .Operation("InitBtnsSns", &Page_SignIn::InitBtnsSns)
      .Operation("SetBtnsSnsOpen", &Page_SignIn::SetBtnsSnsOpen)
      .Operation("CloseSnsSignIn", &Page_SignIn::CloseSnsSignIn)
      .Operation("InitBtnLang", &Page_SignIn::InitBtnLang)
      .Operation("InitBtnSingin", &Page_SignIn::InitBtnSingin)
      .Operation("InitBtnForgetPw", &Page_SignIn::InitBtnForgetPw)
      .Operation("InitBtnRegister", &Page_SignIn::InitBtnRegister)
      .Operation("InitBtnTerms", &Page_SignIn::InitBtnTerms)
      .Operation("InitBtnPolicy", &Page_SignIn::InitBtnPolicy);
}
static const Registered<Page_SignIn> registered;

}  // namespace vorlix
