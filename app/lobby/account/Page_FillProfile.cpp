#include "app/lobby/account/Page_FillProfile.h"

#include <fmt/format.h>

#include "engine/base/Text.h"

namespace vorlix {

void Page_FillProfile::Watch(InputField& input, ErrorLine& line) {
  input.Changed.Add({this, [this, &line](const std::string&) {
                       line.CloseError();
                       CheckBtnNext();
                     }});
  line.CloseError();
}

void Page_FillProfile::Init() {
  for (auto* line : {&m_inputId, &m_inputEmail, &m_inputDisplay, &m_heightCm, &m_weightKg})
    Watch(*line->operator->(), *line);
  for (auto* part : {&m_inputYear, &m_inputMonth, &m_inputDay}) Watch(**part, m_birth);
  m_inputId->Focus();
}

void Page_FillProfile::Clear() {
  for (auto* line : {&m_inputId, &m_inputDisplay, &m_heightCm, &m_weightKg}) (*line)->SetText("");
  for (auto* part : {&m_inputYear, &m_inputMonth, &m_inputDay}) (*part)->SetText("");
  SetGender(-1, "");
  CloseIDError();
  CloseEmailError();
  CloseDisplayError();
  CloseBirthError();
  SetBtnDone(false);
}

void Page_FillProfile::CheckBtnNext() {
  bool isFilled = true;
  for (auto* line : {&m_inputId, &m_inputEmail, &m_inputDisplay, &m_heightCm, &m_weightKg})
    isFilled &= line->IsFilled();
  const bool isBirthEmpty = GetYearStr().empty() && GetMonthStr().empty() && GetDayStr().empty();
  SetBtnDone(isFilled && (isBirthEmpty || !IsBirthNull()));
}

bool Page_FillProfile::IsBirthNull() const {
  return GetYearStr().empty() || GetMonthStr().empty() || GetDayStr().empty();
}

std::string Page_FillProfile::GetBirthStr() const {
  auto number = [](const std::string& digits) { return ParseInteger(digits).value_or(0); };
  return fmt::format("{:04}-{:02}-{:02}", number(GetYearStr()), number(GetMonthStr()), number(GetDayStr()));
}

void Page_FillProfile::SetEmailStr(const std::string& email, bool isEditable) {
  m_inputEmail->SetText(email);
  m_inputEmail->SetInteractable(isEditable);
  m_inputEmail.ShowLine(isEditable);
}

std::string Page_FillProfile::AddSlashStr(const std::string& digits) {
  constexpr size_t Year = 4, Month = 2;
  if (digits.size() <= Year) return digits;
  const std::string rest = digits.substr(Year);
  const std::string text = digits.substr(0, Year) + "/" + rest.substr(0, Month);
  return rest.size() <= Month ? text : text + "/" + rest.substr(Month);
}

void Page_FillProfile::Describe(Description<Page_FillProfile>& type) {
  type.Operation("Init", &Page_FillProfile::Init)
      .Operation("Clear", &Page_FillProfile::Clear)
      .Operation("CheckBtnNext", &Page_FillProfile::CheckBtnNext)
      .Operation("SetBtnDone", &Page_FillProfile::SetBtnDone)
      .Operation("GetGender", &Page_FillProfile::GetGender)
      .Operation("SetGender", &Page_FillProfile::SetGender)
      .Operation("GetIdStr", &Page_FillProfile::GetIdStr)
      .Operation("GetEmailStr", &Page_FillProfile::GetEmailStr)
      .Operation("GetDisplayStr", &Page_FillProfile::GetDisplayStr)
      .Operation("GetYearStr", &Page_FillProfile::GetYearStr)
      .Operation("GetMonthStr", &Page_FillProfile::GetMonthStr)
      .Operation("GetDayStr", &Page_FillProfile::GetDayStr)
      .Operation("GetHeightCmStr", &Page_FillProfile::GetHeightCmStr)
      .Operation("GetWeightKgStr", &Page_FillProfile::GetWeightKgStr)
      .Operation("GetBirthStr", &Page_FillProfile::GetBirthStr)
      .Operation("IsBirthNull", &Page_FillProfile::IsBirthNull)
      .Operation("SetEmailStr", &Page_FillProfile::SetEmailStr)
      .Operation("SetDisplayStr", &Page_FillProfile::SetDisplayStr)
      .Operation("AddSlashStr", &Page_FillProfile::AddSlashStr)
      .Operation("ShowIDError", &Page_FillProfile::ShowIDError)
      .Operation("ShowEmailError", &Page_FillProfile::ShowEmailError)
      .Operation("ShowDisplayError", &Page_FillProfile::ShowDisplayError)
      .Operation("ShowBirthError", &Page_FillProfile::ShowBirthError)
      .Operation("ShowHeightError", &Page_FillProfile::ShowHeightError)
      .Operation("ShowWeightError", &Page_FillProfile::ShowWeightError)
      .Operation("CloseIDError", &Page_FillProfile::CloseIDError)
      .Operation("CloseEmailError", &Page_FillProfile::CloseEmailError)
      .Operation("CloseDisplayError", &Page_FillProfile::CloseDisplayError)
      .Operation("CloseBirthError", &Page_FillProfile::CloseBirthError)
      .Operation("CloseHeightError", &Page_FillProfile::CloseHeightError)
      .Operation("CloseWeightError", &Page_FillProfile::CloseWeightError)
      .Operation("InitBtnBack", &Page_FillProfile::InitBtnBack)
      .Operation("InitBtnDone", &Page_FillProfile::InitBtnDone)
      .Operation("InitBtnGender", &Page_FillProfile::InitBtnGender)
      .Operation("InitBtnInfo", &Page_FillProfile::InitBtnInfo);
}
static const Registered<Page_FillProfile> registered;

}  // namespace vorlix
