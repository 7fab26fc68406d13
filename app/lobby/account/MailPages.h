// The small pages around the mails that a member gets from the service.
#pragma once
#include "app/lobby/account/InputLine.h"

namespace vorlix {

/// Welcomes a new member and names the address that a mail went to.
class Page_SignUpOk : public Component {
 public:
  void SetEmail(const std::string& email) { m_textEmail->SetText(email); }
  void InitBtnOK(Action<> action) { m_btnOk->Clicked.Add(std::move(action)); }
  static void Describe(Description<Page_SignUpOk>& type);

 private:
  Child<Text> m_textEmail{this, "Text_Email"};
  Child<Button> m_btnOk{this, "Btn_OK"};
};

/// Asks for the address to which a way to a new password is sent.
class Page_ForgotPw : public Component {
 public:
  void Init();
  void CheckBtnSend() { SetBtnSend(m_inputEmail.IsFilled()); }
  void SetBtnSend(bool isOn) { m_btnSend.SetOn(isOn); }
  std::string GetEmailStr() const { return m_inputEmail->GetText(); }
  void ShowEmailError(const std::string& text, float scale) { m_inputEmail.ShowError(text, scale); }
  void CloseEmailError() { m_inputEmail.CloseError(); }
  void InitBtnBack(Action<> action) { m_btnBack->Clicked.Add(std::move(action)); }
  void InitBtnSend(Action<> action) { m_btnSend->Clicked.Add(std::move(action)); }
  static void Describe(Description<Page_ForgotPw>& type);

 private:
  void OnEdit();

  InputLine m_inputEmail{this, "Input_Email"};
  MainButton m_btnSend{this, "Btn_Send"};
  Child<Button> m_btnBack{this, "Btn_Back"};
};

/// Says that a mail with a way to a new password is under way.
class Page_ResetPw : public Component {
 public:
  void SetEmailText(const std::string& email) { m_textEmail->SetText(email); }
  void InitBtnOK(Action<> action) { m_btnOk->Clicked.Add(std::move(action)); }
  static void Describe(Description<Page_ResetPw>& type);

 private:
  Child<Text> m_textEmail{this, "Email"};
  Child<Button> m_btnOk{this, "Btn_OK"};
};

}  // namespace vorlix
