#include "app/lobby/account/MailPages.h"

namespace vorlix {

void Page_SignUpOk::Describe(Description<Page_SignUpOk>& type) {
  type.Offers<&Page_SignUpOk::SetEmail, &Page_SignUpOk::InitBtnOK>();
}

void Page_ResetPw::Describe(Description<Page_ResetPw>& type) {
  type.Offers<&Page_ResetPw::SetEmailText, &Page_ResetPw::InitBtnOK>();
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
  type.Offers<&Page_ForgotPw::Init, &Page_ForgotPw::CheckBtnSend, &Page_ForgotPw::SetBtnSend,
              &Page_ForgotPw::GetEmailStr, &Page_ForgotPw::ShowEmailError, &Page_ForgotPw::CloseEmailError,
              &Page_ForgotPw::InitBtnBack, &Page_ForgotPw::InitBtnSend>();
}
static const Registered<Page_SignUpOk, Page_ForgotPw, Page_ResetPw> registered;

}  // namespace vorlix
