#include "app/lobby/account/Page_CreateAcc.h"

namespace vorlix {

void Page_CreateAcc::Init() {
  m_inputEmail->Changed.Add({this, &Page_CreateAcc::CheckEmailInput});
  m_inputPw->Changed.Add({this, &Page_CreateAcc::CheckPwInput});
  m_inputRePw->Changed.Add({this, &Page_CreateAcc::CheckPwInput});
  m_inputEmail->Submitted.Add({this, [this](const std::string&) { m_inputPw->Focus(); }});
  m_inputPw->Submitted.Add({this, [this](const std::string&) { m_inputRePw->Focus(); }});
  m_inputRePw->Submitted.Add({this, [this](const std::string&) { m_btnNext.Press(); }});
}

void Page_CreateAcc::ResetUI() {
  for (auto* input : {&m_inputEmail, &m_inputPw, &m_inputRePw}) (*input)->SetText("");
  SetBtnNext(false);
  CloseEmailError();
  ClosePwError();
  m_inputEmail->Focus();
}

void Page_CreateAcc::CheckEmailInput() {
  CloseEmailError();
  CheckBtnNext();
}

void Page_CreateAcc::CheckPwInput() {
  ClosePwError();
  CheckBtnNext();
}

void Page_CreateAcc::Describe(Description<Page_CreateAcc>& type) {
  type.Offers<&Page_CreateAcc::Init, &Page_CreateAcc::ResetUI, &Page_CreateAcc::CheckBtnNext,
              &Page_CreateAcc::SetBtnNext, &Page_CreateAcc::GetEmailStr, &Page_CreateAcc::GetPwStr,
              &Page_CreateAcc::GetRePwStr, &Page_CreateAcc::ShowEmailError, &Page_CreateAcc::ShowPwError,
              &Page_CreateAcc::ShowRePwError, &Page_CreateAcc::CloseEmailError, &Page_CreateAcc::ClosePwError,
              &Page_CreateAcc::InitBtnBack, &Page_CreateAcc::InitBtnNext>();
}
static const Registered<Page_CreateAcc> registered;

}  // namespace vorlix
