// When a plan begins, and the month in which it's followed.
#pragma once
#include "app/training/editor/TimeFields.h"
#include "app/ui/Panel.h"
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

class UI_Plans_Enrollment : public Panel {
 public:
  Child<Button> btn_Cancel{this, "Bg/btn_cancel"}, btn_Schedule{this, "Bg/btn_schedule"}, btn_Close{this, "Bg/Close"};

  void Open();
  void SetTitle(const std::string& title) { text_Title.Set(title); }
  void SetDescription(const std::string& text) { text_Desc.Set(text); }
  void SetFtpText(const std::string& text) { m_Input_Ftp->SetText(text); }
  void SetYearText(const std::string& text) { m_Input_Year->SetText(text); }
  void SetMonthText(const std::string& text) { m_Input_Month->SetText(text); }
  void SetDayText(const std::string& text) { m_Input_Day->SetText(text); }

  // Each has one listener. That of the FTP hears when its field is left, the others at each key.
  void SetFtpInputFieldListener(const Action<>& action);
  void SetYearInputFieldListener(const Action<>& action) { ListenTo(*m_Input_Year, action); }
  void SetMonthInputFieldListener(const Action<>& action) { ListenTo(*m_Input_Month, action); }
  void SetDayInputFieldListener(const Action<>& action) { ListenTo(*m_Input_Day, action); }

  bool IsFtpNull() const { return m_Input_Ftp->GetText().empty(); }
  /// Too low for a plan.
  bool IsFtpLessZero() const;
  int GetFtpValue() const { return NumberIn(*m_Input_Ftp); }
  bool IsStartDateNull() const;
  /// "2024-03-15"; nobody has looked whether there's such a day.
  std::string GetStartDateStr() const;
  void ShowStartDateError(const std::string& text);
  void HideStartDateError() { m_text_message_startDate->SetActive(false); }
  void SetBtnScheduleInteractable(bool interactable) { btn_Schedule->SetInteractable(interactable); }
  static void Describe(Description<UI_Plans_Enrollment>& type);

 private:
  static void ListenTo(InputField& field, const Action<>& action) {
    field.Changed.Set([action](const std::string&) { action(); });
  }

  ScaledText text_Title{this, "Bg/ALERT_HEAD_ENROLL"}, text_Desc{this, "Bg/ALERT_MSG_ENROLL"};
  Child<InputField> m_Input_Year{this, "Bg/Input_startDate/Input_Year"};
  Child<InputField> m_Input_Month{this, "Bg/Input_startDate/Input_Month"};
  Child<InputField> m_Input_Day{this, "Bg/Input_startDate/Input_Day"};
  Child<InputField> m_Input_Ftp{this, "Bg/Input_ftp/Input_Value"};
  ScaledText m_text_message_startDate{this, "Bg/Input_startDate/Message"};
};

/// One day of the month.
class CalendarDateItem : public Component {
 public:
  void SetText(const std::string& text) { m_text->SetText(text); }
  void SetTextColor(StyleColour colour) { m_text->SetColour(colour); }
  void SetTextVisibility(bool isVisible) { m_text->SetEnabled(isVisible); }
  void SetButtonInnerColor(StyleColour colour) { m_image->SetColour(colour); }
  /// A clear one is none.
  void SetButtonOutterColor(StyleColour colour) { m_image->SetEdge(colour.a > 0 ? 4 : 0, colour); }
  void SetImgButtonDisplay(bool isShown) { m_btn->SetEnabled(isShown), m_image->SetEnabled(isShown); }
  void SetWellDisplay(bool isShown) { m_Well->SetActive(isShown); }
  void SetFailDisplay(bool isShown) { m_Fail->SetActive(isShown); }
  void OnBtnClick(Action<> action) { m_btn->SetListener(std::move(action)); }
  static void Describe(Description<CalendarDateItem>& type);

 private:
  Child<Button> m_btn{this, ""};
  Child<Image> m_image{this, ""};
  Child<Text> m_text{this, "Text"};
  Child<> m_Well{this, "well"}, m_Fail{this, "fail"};
};

class CalendarController : public Panel {
 public:
  Child<Button> btn_Close{this, "Bg/Close"}, btn_month_prev{this, "Bg/MonthPrev"}, btn_month_next{this, "Bg/MonthNext"};
  std::vector<Ref<CalendarDateItem>> m_dateItems;

  /// Without its cells.
  void Close();
  /// More cells, behind those that are there.
  void CreateItems(int count);
  void SetYearText(const std::string& text) { text_yearNum->SetText(text); }
  void SetMonthText(const std::string& text) { text_monthNum->SetText(text); }
  void SetInformation(const std::string& text) { text_information->SetText(text); }
  void OnCreated() override;
  static void Describe(Description<CalendarController>& type);

 private:
  Child<Text> text_yearNum{this, "Bg/Year"}, text_monthNum{this, "Bg/Month"};
  Child<Text> text_information{this, "Bg/img_Information/text_information"};
  Child<> m_days{this, "Bg/Days"}, m_item{this, "Bg/Area/Item"};
};

}  // namespace vorlix
