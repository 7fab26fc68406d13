#include "app/lobby/account/MailPages.h"

namespace vorlix {

void Page_SignUpOk::Describe(Description<Page_SignUpOk>& type) {
  type.Operation("SetEmail", &Page_SignUpOk::SetEmail).Operation("InitBtnOK", &Page_SignUpOk::InitBtnOK);
}

void Page_ResetPw::Describe(Description<Page_ResetPw>& type) {
  type.Operation("SetEmailText", &Page_ResetPw::SetEmailText).Operation("InitBtnOK", &Page_ResetPw::InitBtnOK);
}

void Page_ForgotPw::Init() {
  m_inputEmail->Changed.Add({this, &Page_ForgotPw::OnEdit});
  m_inputEmail->Submitted.Add({this, [this](const std::string&) { m_btnSend.Press(); }});
  m_inputEmail->Focus();
}

void Page_ForgotPw::OnEdit() {
  CloseEmailError();
  CheckBtnSend();
}

void Page_ForgotPw::Describe(Description<Page_ForgotPw>& type) {
  type.Operation("Init", &Page_ForgotPw::Init)
      .Operation("CheckBtnSend", &Page_ForgotPw::CheckBtnSend)
      .Operation("SetBtnSend", &Page_ForgotPw::SetBtnSend)
      .Operation("IsBtnSendOn", &Page_ForgotPw::IsBtnSendOn)
      .Operation("GetEmailStr", &Page_ForgotPw::GetEmailStr)
      .Operation("ClearEmailStr", &Page_ForgotPw::ClearEmailStr)
      .Operation("ShowEmailError", &Page_ForgotPw::ShowEmailError)
      .Operation("CloseEmailError", &Page_ForgotPw::CloseEmailError)
      .Operation("InitBtnBack", &Page_ForgotPw::InitBtnBack)
      .Operation("InitBtnSend", &Page_ForgotPw::InitBtnSend);
}
static const Registered<Page_SignUpOk, Page_ForgotPw, Page_ResetPw> registered;

}  // namespace vorlix
