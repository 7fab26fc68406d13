// When a plan begins, and the month in which it's followed.
#pragma once
#include "app/training/editor/TimeFields.h"
#include "app/ui/lists/RowList.h"
#include "engine/scene/Child.h"

namespace vorlix {

class UI_Plans_Enrollment : public Component {
 public:
  Child<Button> btn_Cancel{this, "Bg/btn_cancel"}, btn_Schedule{this, "Bg/btn_schedule"}, btn_Close{this, "Bg/Close"};
  Action<> OnEdited;

  void Show(int year, int month, int day, int ftp);
  /// "2024-03-15"; nobody has looked whether there's such a day.
  std::string GetStartDateStr() const;
  int GetFtpValue() const { return NumberIn(*m_Input_Ftp); }
  /// Without a text all is well.
  void ShowStartDateError(const std::string& text);
  void SetBtnScheduleInteractable(bool interactable) { btn_Schedule->SetInteractable(interactable); }
  void OnCreated() override;
  static void Describe(Description<UI_Plans_Enrollment>& type);

 private:
  Child<InputField> m_Input_Year{this, "Bg/Input_startDate/Input_Year"};
  Child<InputField> m_Input_Month{this, "Bg/Input_startDate/Input_Month"};
  Child<InputField> m_Input_Day{this, "Bg/Input_startDate/Input_Day"};
  Child<InputField> m_Input_Ftp{this, "Bg/Input_ftp/Input_Value"};
  Child<Text> m_text_message_startDate{this, "Bg/Input_startDate/Message"};
};

/// How a planned workout stands, as the service counts it; below 0 there's none.
enum class PlanDayState { None = -1, ToCome, Done, LeftOut };

/// One day of the month.
class CalendarDateItem : public Component {
 public:
  void Show(const std::string& text, PlanDayState state, bool isToday);
  static void Describe(Description<CalendarDateItem>& type);

 private:
  Child<Text> m_text{this, "Text"};
  Child<> m_Well{this, "well"}, m_Fail{this, "fail"};
};

class CalendarController : public Component {
 public:
  Child<Button> btn_Close{this, "Bg/Close"}, btn_month_prev{this, "Bg/MonthPrev"}, btn_month_next{this, "Bg/MonthNext"};
  Action<int> OnDay;  // which cell was pressed, counted from 1

  /// Empty, with so many cells before the first day.
  void SetMonth(int year, int month, int emptyCells);
  void AddDay(const std::string& text, int state, bool isToday);
  void SetInformation(const std::string& text) { text_information->SetText(text); }
  void OnCreated() override;
  static void Describe(Description<CalendarController>& type);

 private:
  Child<Text> text_yearNum{this, "Bg/Year"}, text_monthNum{this, "Bg/Month"};
  Child<Text> text_information{this, "Bg/img_Information/text_information"};
  Child<> m_days{this, "Bg/Days"}, m_area{this, "Bg/Area"};
  RowList<CalendarDateItem> m_dateItems;
};

}  // namespace vorlix
