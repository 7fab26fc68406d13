#pragma once
#include "app/lobby/account/InputLine.h"

namespace vorlix {

/// The second step of a new account: who the rider is. The birthday may be left out.
class Page_FillProfile : public Component {
 public:
  void Init();
  /// All but the address.
  void Clear();
  void CheckBtnNext();
  void SetBtnDone(bool isOn) { m_btnDone.SetOn(isOn); }

  /// -1 for none.
  int GetGender() const { return m_genderValue; }
  void SetGender(int value, const std::string& text) { m_genderValue = value, m_genderText->SetText(text); }
  std::string GetIdStr() const { return m_inputId->GetText(); }
  std::string GetEmailStr() const { return m_inputEmail->GetText(); }
  std::string GetDisplayStr() const { return m_inputDisplay->GetText(); }
  std::string GetYearStr() const { return m_inputYear->GetText(); }
  std::string GetMonthStr() const { return m_inputMonth->GetText(); }
  std::string GetDayStr() const { return m_inputDay->GetText(); }
  std::string GetHeightCmStr() const { return m_heightCm->GetText(); }
  std::string GetWeightKgStr() const { return m_weightKg->GetText(); }
  /// "1990-05-17", once all three parts are there.
  std::string GetBirthStr() const;
  bool IsBirthNull() const;
  /// "1990/05/17" from a date that was typed in one go; "1990/05" while the day is missing.
  static std::string AddSlashStr(const std::string& digits);
  /// An address that the account already has can't be changed here.
  void SetEmailStr(const std::string& email, bool isEditable);
  void SetDisplayStr(const std::string& name) { m_inputDisplay->SetText(name); }

  void ShowIDError(const std::string& text, float scale) { m_inputId.ShowError(text, scale); }
  void ShowEmailError(const std::string& text, float scale) { m_inputEmail.ShowError(text, scale); }
  void ShowDisplayError(const std::string& text, float scale) { m_inputDisplay.ShowError(text, scale); }
  void ShowBirthError(const std::string& text, float scale) { m_birth.ShowError(text, scale); }
  void ShowHeightError(const std::string& text, float scale) { m_heightCm.ShowError(text, scale); }
  void ShowWeightError(const std::string& text, float scale) { m_weightKg.ShowError(text, scale); }

  void InitBtnBack(Action<> action) { m_btnBack->Clicked.Add(std::move(action)); }
  void InitBtnDone(Action<> action) { m_btnDone->Clicked.Add(std::move(action)); }
  void InitBtnGender(Action<> action) { m_btnGender->Clicked.Add(std::move(action)); }
  void InitBtnInfo(Action<> action) { m_btnInfo->Clicked.Add(std::move(action)); }
  static void Describe(Description<Page_FillProfile>& type);

 private:
  void Watch(InputField& input, ErrorLine& line);
  void SpreadBirth();

  InputLine m_inputId{this, "Input_Id"}, m_inputEmail{this, "Input_Email"}, m_inputDisplay{this, "Input_Display"};
  ErrorLine m_birth{this, "Input_Birth"};
  Child<InputField> m_inputYear{this, "Input_Birth/Input_Year"}, m_inputMonth{this, "Input_Birth/Input_Month"},
      m_inputDay{this, "Input_Birth/Input_Day"};
  InputLine m_heightCm{this, "Input_HeightCm"}, m_weightKg{this, "Input_WeightKg"};
  Child<Text> m_genderText{this, "Btn_Gender/Text"};
  MainButton m_btnDone{this, "Btn_Done"};
  Child<Button> m_btnBack{this, "Btn_Back"}, m_btnGender{this, "Btn_Gender"}, m_btnInfo{this, "Btn_Info"};
  int m_genderValue = -1;
};

}  // namespace vorlix
