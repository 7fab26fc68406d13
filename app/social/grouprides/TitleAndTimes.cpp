// What's typed on the page that plans a group ride: its name, when it takes place, and what's wrong with that.
#include "app/social/grouprides/UI_GroupRideSetting.h"
#include "engine/base/Guard.h"
#include "engine/base/values/Text.h"

namespace vorlix {

constexpr Colour White{1, 1, 1, 1}, Red{1, 0, 0, 1};

// ---- Times and days

void UI_GroupRideSetting::SetDateText(const std::string& year, const std::string& month, const std::string& day) {
  m_year->SetText(year), m_month->SetText(month), m_day->SetText(day);
}
void UI_GroupRideSetting::SetEnterTimeText(const std::string& hour, const std::string& minute) {
  m_enterHour->SetText(hour), m_enterMin->SetText(minute);
}
void UI_GroupRideSetting::SetStartTimeText(const std::string& hour, const std::string& minute) {
  m_startHour->SetText(hour), m_startMin->SetText(minute);
}
void UI_GroupRideSetting::SetLimitTimeText(const std::string& year, const std::string& month, const std::string& day,
                                           const std::string& hour, const std::string& minute) {
  m_limitHour->SetText(hour), m_limitMin->SetText(minute);
  m_endYear->SetText(year), m_endMonth->SetText(month), m_endDay->SetText(day);
}

static std::string DateOf(const InputField& year, const InputField& month, const InputField& day) {
  return year.GetText() + "/" + month.GetText() + "/" + day.GetText();
}
std::string UI_GroupRideSetting::GetStartDate() const { return DateOf(*m_year, *m_month, *m_day); }
std::string UI_GroupRideSetting::GetEndDate() const { return DateOf(*m_endYear, *m_endMonth, *m_endDay); }

static int MinutesOf(const InputField& hour, const InputField& minute) {
  const auto h = ParseInteger(hour.GetText()), m = ParseInteger(minute.GetText());
  return h && m && *h >= 0 && *m >= 0 ? int(*h * 60 + *m) : -1;
}
int UI_GroupRideSetting::GetEnterMin() const { return MinutesOf(*m_enterHour, *m_enterMin); }
int UI_GroupRideSetting::GetStartMin() const { return MinutesOf(*m_startHour, *m_startMin); }
int UI_GroupRideSetting::GetLimitMin() const { return MinutesOf(*m_limitHour, *m_limitMin); }

// ---- Hearing of them

std::array<InputField*, 12> UI_GroupRideSetting::GetTimeFields() const {
  return {m_year.Get(),     m_month.Get(),     m_day.Get(),      m_enterHour.Get(), m_enterMin.Get(), m_startHour.Get(),
          m_startMin.Get(), m_limitHour.Get(), m_limitMin.Get(), m_endYear.Get(),   m_endMonth.Get(), m_endDay.Get()};
}

void UI_GroupRideSetting::InitInputField(Action<InputField*> action) {
  InputChangeEven = std::move(action);
  for (auto* field : GetTimeFields()) field->Changed.Add({this, &UI_GroupRideSetting::InputFieldEditorFinished, field});
}
void UI_GroupRideSetting::InputFieldEditorFinished(InputField* field) {
  Guard("field", [&] { InputChangeEven(field); });
}

/// An hour says nothing yet while somebody types its minutes, nor does a day without its month.
static bool GoesOnBeside(const InputField& field) {
  auto* now = EventSystem::GetSelected();
  return now && now != &field.GetObject() && now->Get<InputField>() &&
         now->GetParent() == field.GetObject().GetParent();
}
void UI_GroupRideSetting::InitFieldsLeft(Action<> action) {
  auto listen = [&](InputField& field) {
    field.EndEdit.Add({this, [&field, action](const std::string&) {
                         if (!GoesOnBeside(field)) action();
                       }});
  };
  listen(*m_title);
  for (auto* field : GetTimeFields()) listen(*field);
}

// ---- What's wrong

void UI_GroupRideSetting::Mark(const Fault& fault, const std::string& text) {
  fault.Message->SetText(text);
  fault.Line->SetColour(Red);
}

void UI_GroupRideSetting::ClearAllErrorMsg() {
  m_titleMessage->SetActive(false);  // the others have a place that's always there
  for (auto* fault : {&m_titleError, &m_dateError, &m_enterError, &m_startError, &m_limitError, &m_endDateError}) {
    fault->Message->SetText("");
    fault->Line->SetColour(White);
  }
}

void UI_GroupRideSetting::SetTitleFail(const std::string& text) {
  m_titleMessage->SetActive(true);
  Mark(m_titleError, text);
}

void UI_GroupRideSetting::ShowOnly(const Fault& fault, const std::string& text) {
  ClearAllErrorMsg();
  Mark(fault, text);
}
void UI_GroupRideSetting::SetInputFieldErrorMsg(InputField* field, const std::string& text) {
  ClearAllErrorMsg();
  for (auto* fault : {&m_dateError, &m_enterError, &m_startError, &m_limitError, &m_endDateError})
    if (field && field->GetObject().GetParent() == fault->Line->GetObject().GetParent()) Mark(*fault, text);
}

void UI_GroupRideSetting::BringErrorIntoView() {
  constexpr float Field = 130;  // its height, and some room
  const Rect view = Rectangle::Of(*m_detail->GetObject().GetParent())->GetBounds();
  for (auto* fault :
       {&m_titleError, &m_lapError, &m_dateError, &m_enterError, &m_startError, &m_limitError, &m_endDateError}) {
    if (fault->Message->GetText().empty()) continue;
    const Rect line = fault->Line->GetRectangle().GetBounds();
    const float above = line.Y + Field - (view.Y + view.Height), below = view.Y + Field / 2 - line.Y;
    if (above > 0 || below > 0) m_detail->SetY(m_detail->GetPosition().y + (above > 0 ? -above : below));
  }
}

int UI_GroupRideSetting::StringToByte(const std::string& text) const {
  const auto number = ParseInteger(text);
  if (!number || *number < 0 || *number > 255) throw std::runtime_error("\"" + text + "\" is no number from 0 to 255");
  return int(*number);
}

}  // namespace vorlix
