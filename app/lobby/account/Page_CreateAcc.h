#pragma once
#include "app/lobby/account/InputLine.h"

namespace vorlix {

/// The first step of a new account: address and password, the latter twice.
class Page_CreateAcc : public Component {
 public:
  void Init();
  void ResetUI();
  void CheckBtnNext() { SetBtnNext(m_inputEmail.IsFilled() && m_inputPw.IsFilled() && m_inputRePw.IsFilled()); }
  void SetBtnNext(bool isOn) { m_btnNext.SetOn(isOn); }

  std::string GetEmailStr() const { return m_inputEmail->GetText(); }
  std::string GetPwStr() const { return m_inputPw->GetText(); }
  std::string GetRePwStr() const { return m_inputRePw->GetText(); }
  void ShowEmailError(const std::string& text, float scale) { m_inputEmail.ShowError(text, scale); }
  void ShowPwError(const std::string& text, float scale) { m_inputPw.ShowError(text, scale); }
  /// When it isn't the same.
  void ShowRePwError(const std::string& text, float scale) { m_inputRePw.ShowError(text, scale); }
  void CloseEmailError() { m_inputEmail.CloseError(); }
  void ClosePwError() { m_inputPw.CloseError(), m_inputRePw.CloseError(); }

  void InitBtnBack(Action<> action) { m_btnBack->Clicked.Add(std::move(action)); }
  void InitBtnNext(Action<> action) { m_btnNext->Clicked.Add(std::move(action)); }
  static void Describe(Description<Page_CreateAcc>& type);

 private:
  void CheckEmailInput();
  void CheckPwInput();

  InputLine m_inputEmail{this, "Input_Email"}, m_inputPw{this, "Input_Pw"};
  InputLine m_inputRePw{this, "Input_RePw"};
  MainButton m_btnNext{this, "Btn_Next"};
  Child<Button> m_btnBack{this, "Btn_Back"};
};

}  // namespace vorlix
