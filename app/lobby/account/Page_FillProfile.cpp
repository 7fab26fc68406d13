#include "app/lobby/account/Page_FillProfile.h"

#include <fmt/format.h>

#include "engine/base/values/Text.h"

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
  m_inputYear->Changed.Add({this, [this](const std::string& typed) {
                              if (typed.size() == 8) SpreadBirth(), m_inputDay->Focus();
                            }});
  m_inputYear->EndEdit.Add({this, &Page_FillProfile::SpreadBirth});
  m_inputId->Focus();
}

/// Month and day may have been typed after the year without leaving its field.
void Page_FillProfile::SpreadBirth() {
  const auto parts = Split(AddSlashStr(GetYearStr()), "/");
  const Child<InputField>* fields[] = {&m_inputYear, &m_inputMonth, &m_inputDay};
  for (size_t i = 0; parts.size() > 1 && i < parts.size(); ++i) (*fields[i])->SetText(parts[i]);
}

std::string Page_FillProfile::AddSlashStr(const std::string& digits) {
  std::string date = digits;
  if (date.size() > 6) date.insert(6, "/");
  if (date.size() > 4) date.insert(4, "/");
  return date;
}

void Page_FillProfile::Clear() {
  for (auto* line : {&m_inputId, &m_inputDisplay, &m_heightCm, &m_weightKg}) (*line)->SetText("");
  for (auto* part : {&m_inputYear, &m_inputMonth, &m_inputDay}) (*part)->SetText("");
  SetGender(-1, "");
  for (ErrorLine* line : {&m_inputId, &m_inputEmail, &m_inputDisplay, &m_heightCm, &m_weightKg}) line->CloseError();
  m_birth.CloseError();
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

void Page_FillProfile::Describe(Description<Page_FillProfile>& type) {
  type.Offers<&Page_FillProfile::Init, &Page_FillProfile::Clear, &Page_FillProfile::CheckBtnNext,
              &Page_FillProfile::SetBtnDone, &Page_FillProfile::GetGender, &Page_FillProfile::SetGender,
              &Page_FillProfile::GetIdStr, &Page_FillProfile::GetEmailStr, &Page_FillProfile::GetDisplayStr,
              &Page_FillProfile::GetYearStr, &Page_FillProfile::GetMonthStr, &Page_FillProfile::GetDayStr,
              &Page_FillProfile::GetHeightCmStr, &Page_FillProfile::GetWeightKgStr, &Page_FillProfile::GetBirthStr,
              &Page_FillProfile::IsBirthNull, &Page_FillProfile::SetEmailStr, &Page_FillProfile::SetDisplayStr,
              &Page_FillProfile::ShowIDError, &Page_FillProfile::ShowEmailError, &Page_FillProfile::ShowDisplayError,
              &Page_FillProfile::ShowBirthError, &Page_FillProfile::ShowHeightError, &Page_FillProfile::ShowWeightError,
              &Page_FillProfile::InitBtnBack, &Page_FillProfile::InitBtnDone, &Page_FillProfile::InitBtnGender,
              &Page_FillProfile::InitBtnInfo>()
      .Operation("AddSlashStr", &Page_FillProfile::AddSlashStr);
}
static const Registered<Page_FillProfile> registered;

}  // namespace vorlix
