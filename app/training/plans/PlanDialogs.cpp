#include "app/training/plans/PlanDialogs.h"

#include "app/core/language/LanguageManager.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// ---- The start

void UI_Plans_Enrollment::OnCreated() {
  for (auto* field : {&m_Input_Year, &m_Input_Month, &m_Input_Day, &m_Input_Ftp})
    (*field)->Changed.Add({this, [this](const std::string&) { OnEdited(); }});
}

void UI_Plans_Enrollment::Show(int year, int month, int day, int ftp) {
  m_Input_Year->SetText(std::to_string(year));
  m_Input_Month->SetText(std::to_string(month));
  m_Input_Day->SetText(std::to_string(day));
  m_Input_Ftp->SetText(std::to_string(ftp));
  SetActive(true);
}

std::string UI_Plans_Enrollment::GetStartDateStr() const {
  return fmt::format("{:04}-{:02}-{:02}", NumberIn(*m_Input_Year), NumberIn(*m_Input_Month), NumberIn(*m_Input_Day));
}

void UI_Plans_Enrollment::ShowStartDateError(const std::string& text) {
  m_text_message_startDate->SetText(text);
  m_text_message_startDate->SetActive(!text.empty());
}

// ---- The month

void CalendarDateItem::Show(const std::string& text, PlanDayState state, bool isToday) {
  const bool isOver = state == PlanDayState::Done || state == PlanDayState::LeftOut;
  auto& image = *Get<Image>();
  image.SetColour(Style::GetColour(isOver ? "text" : state == PlanDayState::ToCome ? "raised" : "clear"));
  image.SetEdge(isToday ? 4 : 0, Style::GetColour("accent"));
  m_text->SetText(text);
  m_text->SetColour(Style::GetColour(isOver ? "background" : state == PlanDayState::ToCome ? "text" : "muted"));
  m_Well->SetActive(state == PlanDayState::Done);
  m_Fail->SetActive(state == PlanDayState::LeftOut);
}

void CalendarController::OnCreated() {
  m_dateItems.Init(*m_area);
  const auto names = Split(TextOf("CALENDAR_WEEKDAYS"), " ");
  for (size_t i = 0; i < names.size(); ++i)
    if (Object* day = m_days->GetChild(i)) day->Get<Text>()->SetText(names[i]);
}

void CalendarController::SetMonth(int year, int month, int emptyCells) {
  text_yearNum->SetText(std::to_string(year));
  text_monthNum->SetText(Split(TextOf("CALENDAR_MONTHS"), " ").at(size_t(month - 1)));
  m_dateItems.Clear();
  for (int i = 0; i < emptyCells; ++i) AddDay("", int(PlanDayState::None), false);
}

void CalendarController::AddDay(const std::string& text, int state, bool isToday) {
  auto& cell = m_dateItems.Add();
  const int index = int(m_dateItems.size());
  cell.GetObject().SetName("Item" + std::to_string(index));
  cell.Show(text, PlanDayState(state), isToday);
  cell.Get<Button>()->Clicked.Add({this, [this, index] { OnDay(index); }});
}

void UI_Plans_Enrollment::Describe(Description<UI_Plans_Enrollment>& type) {
  using T = UI_Plans_Enrollment;
  type.Offers<&T::btn_Cancel, &T::btn_Schedule, &T::btn_Close, &T::OnEdited, &T::Show, &T::GetStartDateStr,
              &T::GetFtpValue, &T::ShowStartDateError, &T::SetBtnScheduleInteractable>();
}
void CalendarDateItem::Describe(Description<CalendarDateItem>& type) { type.Needs<Button>(); }
void CalendarController::Describe(Description<CalendarController>& type) {
  using T = CalendarController;
  type.Offers<&T::btn_Close, &T::btn_month_prev, &T::btn_month_next, &T::OnDay, &T::SetMonth, &T::AddDay,
              &T::SetInformation>();
}
static const Registered<UI_Plans_Enrollment, CalendarDateItem, CalendarController> registered;

}  // namespace vorlix
