#pragma once
#include "app/lobby/account/InputLine.h"

namespace vorlix {

/// Where members come in: account and password, accounts of other services, and the ways to a new account or password.
class Page_SignIn : public Component {
 public:
  void Init();

  void CheckBtnSingin() { SetBtnSingin(m_inputAcc.IsFilled() && m_inputPw.IsFilled()); }
  void SetBtnSingin(bool isOn) { m_btnSingin.SetOn(isOn); }

  void ClearInputs() { m_inputAcc->SetText(""), m_inputPw->SetText(""); }
  std::string GetAccStr() const { return m_inputAcc->GetText(); }
  std::string GetPwStr() const { return m_inputPw->GetText(); }
  /// Those of before, beside the account's field. Without any there's no button.
  void InitBtnAccounts(Action<> action) { m_btnAccounts->Clicked.Add(std::move(action)); }
  void SetAccountsOpen(bool isOpen) { m_btnAccounts->SetActive(isOpen); }
  void SetAccount(const std::string& account, const std::string& password) {
    m_inputAcc->SetText(account);
    m_inputPw->SetText(password);
  }
  void ShowAccError(const std::string& text, float scale) { m_inputAcc.ShowError(text, scale); }
  void ShowPwError(const std::string& text, float scale) { m_inputPw.ShowError(text, scale); }
  void CloseAccError() { m_inputAcc.CloseError(); }
  void ClosePwError() { m_inputPw.CloseError(); }

  void SetLangBtn(const std::string& text, float scale) { m_textLang.Set(text, scale); }
  void SetVersionText(const std::string& version) { m_textVersion->SetText(version); }
  void SetLogo(int index) { m_imgLogo->SetSprite(m_logos.at(size_t(index))); }

  /// The action gets the name of the provider.
  void InitBtnsSns(Action<const std::string&> action);
  void SetBtnsSnsOpen(const std::string& provider, bool isOpen);
  /// Without other services: what's left moves to the middle.
  void CloseSnsSignIn();

  void InitBtnLang(Action<> action) { m_btnLang->Clicked.Add(std::move(action)); }
  void InitBtnSingin(Action<> action) { m_btnSingin->Clicked.Add(std::move(action)); }
  void InitBtnForgetPw(Action<> action) { m_btnForgetPw->Clicked.Add(std::move(action)); }
  void InitBtnRegister(Action<> action) { m_btnRegister->Clicked.Add(std::move(action)); }
  void InitBtnTerms(Action<> action) { m_btnTerms->Clicked.Add(std::move(action)); }
  void InitBtnPolicy(Action<> action) { m_btnPolicy->Clicked.Add(std::move(action)); }
  static void Describe(Description<Page_SignIn>& type);

 private:
  void OnEdit();
  void ShowLanguage();

  std::vector<Sprite> m_logos;
  Child<Image> m_imgLogo{this, "Logo"};
  Child<Button> m_btnLang{this, "Btn_Lang"}, m_btnAccounts{this, "Btn_Accounts"};
  ScaledText m_textLang{this, "Btn_Lang/Text"};
  Child<Text> m_textVersion{this, "Version"};
  InputLine m_inputAcc{this, "Input_Acc"}, m_inputPw{this, "Input_Pw"};
  MainButton m_btnSingin{this, "Btn_SignIn"};
  Child<Button> m_btnForgetPw{this, "Btn_ForgotPw"}, m_btnRegister{this, "Btn_Register"};
  Child<Button> m_btnTerms{this, "Agree/APP_POLICY_STR02"}, m_btnPolicy{this, "Agree/APP_POLICY_STR04"};
  Child<> m_providers{this, "Btns_SNS"}, m_providersHead{this, "LOGIN_HEAD_SNS"}, m_separator{this, "SEP"};
};

}  // namespace vorlix
