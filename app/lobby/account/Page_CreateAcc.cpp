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
  type.Operation("Init", &Page_CreateAcc::Init)
      .Operation("ResetUI", &Page_CreateAcc::ResetUI)
      .Operation("CheckBtnNext", &Page_CreateAcc::CheckBtnNext)
      .Operation("SetBtnNext", &Page_CreateAcc::SetBtnNext)
      .Operation("GetEmailStr", &Page_CreateAcc::GetEmailStr)
      .Operation("GetPwStr", &Page_CreateAcc::GetPwStr)
      .Operation("GetRePwStr", &Page_CreateAcc::GetRePwStr)
      .Operation("ShowEmailError", &Page_CreateAcc::ShowEmailError)
      .Operation("ShowPwError", &Page_CreateAcc::ShowPwError)
      .Operation("CloseEmailError", &Page_CreateAcc::CloseEmailError)
      .Operation("ClosePwError", &Page_CreateAcc::ClosePwError)
      .Operation("InitBtnBack", &Page_CreateAcc::InitBtnBack)
      .Operation("InitBtnNext", &Page_CreateAcc::InitBtnNext);
}
static const Registered<Page_CreateAcc> registered;

}  // namespace vorlix
