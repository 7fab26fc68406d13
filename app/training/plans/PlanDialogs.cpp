#include "app/training/plans/PlanDialogs.h"

#include "engine/base/values/Text.h"

namespace vorlix {

// ---- The start

void UI_Plans_Enrollment::Open() {
  SetBtnScheduleInteractable(true);
  HideStartDateError();
  Panel::Open();
}

void UI_Plans_Enrollment::SetFtpInputFieldListener(const Action<>& action) {
  m_Input_Ftp->Changed.Clear();
  m_Input_Ftp->EndEdit.Set([action](const std::string&) { action(); });
}

bool UI_Plans_Enrollment::IsFtpLessZero() const {
  constexpr int Least = 75;
  return GetFtpValue() < Least;
}

bool UI_Plans_Enrollment::IsStartDateNull() const {
  return m_Input_Year->GetText().empty() || m_Input_Month->GetText().empty() || m_Input_Day->GetText().empty();
}

std::string UI_Plans_Enrollment::GetStartDateStr() const {
  auto twoDigits = [](const InputField& field) {
    const std::string text(Trim(field.GetText()));
    return text.size() < 2 ? "0" + text : text;
  };
  return fmt::format("{}-{}-{}", Trim(m_Input_Year->GetText()), twoDigits(*m_Input_Month), twoDigits(*m_Input_Day));
}

void UI_Plans_Enrollment::ShowStartDateError(const std::string& text) {
  m_text_message_startDate.Set(text);
  m_text_message_startDate->SetActive(true);
}

// ---- The month

void CalendarController::OnCreated() {
  m_item->SetActive(false);
  const auto names = Split(TextOf("CALENDAR_WEEKDAYS"), " ");
  for (size_t i = 0; i < names.size(); ++i)
    if (Object* day = m_days->GetChild(i)) day->Get<Text>()->SetText(names[i]);
}

void CalendarController::CreateItems(int count) {
  for (int i = 1; i <= count; ++i) {
    Object& cell = m_item->Copy(m_item->GetParent());
    cell.SetName("Item" + std::to_string(i));
    cell.SetActive(true);
    m_dateItems.emplace_back(*cell.Get<CalendarDateItem>());
  }
}

void CalendarController::Close() {
  for (auto& item : m_dateItems) item->GetObject().Destroy();
  m_dateItems.clear();
  Panel::Close();
}

void UI_Plans_Enrollment::Describe(Description<UI_Plans_Enrollment>& type) {
  using T = UI_Plans_Enrollment;
  type.Base<Panel>()
      .Offers<&T::btn_Cancel, &T::btn_Schedule, &T::btn_Close, &T::Open, &T::SetTitle, &T::SetDescription,
              &T::SetFtpText, &T::SetYearText, &T::SetMonthText, &T::SetDayText, &T::SetFtpInputFieldListener,
              &T::SetYearInputFieldListener, &T::SetMonthInputFieldListener, &T::SetDayInputFieldListener,
              &T::IsFtpNull, &T::IsFtpLessZero, &T::GetFtpValue, &T::IsStartDateNull, &T::GetStartDateStr,
              &T::ShowStartDateError, &T::HideStartDateError, &T::SetBtnScheduleInteractable>();
}
void CalendarDateItem::Describe(Description<CalendarDateItem>& type) {
  using T = CalendarDateItem;
  type.Needs<Button>()
      .Offers<&T::SetText, &T::SetTextColor, &T::SetTextVisibility, &T::SetButtonInnerColor, &T::SetButtonOutterColor,
              &T::SetImgButtonDisplay, &T::SetWellDisplay, &T::SetFailDisplay, &T::OnBtnClick>();
}
void CalendarController::Describe(Description<CalendarController>& type) {
  using T = CalendarController;
  type.Base<Panel>()
      .Offers<&T::btn_Close, &T::btn_month_prev, &T::btn_month_next, &T::m_dateItems, &T::Close, &T::CreateItems,
              &T::SetYearText, &T::SetMonthText, &T::SetInformation>();
}
static const Registered<UI_Plans_Enrollment, CalendarDateItem, CalendarController> registered;

}  // namespace vorlix
