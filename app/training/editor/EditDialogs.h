// What a workout is called, and one text that's read on the way.
#pragma once
#include "app/training/editor/TimeFields.h"
#include "app/ui/Panel.h"
#include "engine/scene/Child.h"

namespace vorlix {

class UI_ERG_DescriptionEdit : public Panel {
 public:
  Child<Button> btn_OK{this, "img_BG/btn_OK"}, btn_Cancel{this, "img_BG/btn_Cancel"};
  void Open() { Panel::Open(), input_Title->Focus(); }
  void SetTitle(const std::string& title) { input_Title->SetText(title); }
  void SetDescription(const std::string& description) { input_Description->SetText(description); }
  const std::string& GetTitle() const { return input_Title->GetText(); }
  const std::string& GetDescription() const { return input_Description->GetText(); }
  static void Describe(Description<UI_ERG_DescriptionEdit>& type);

 private:
  Child<InputField> input_Title{this, "img_BG/input_Title"}, input_Description{this, "img_BG/input_Description"};
};

class UI_ERG_TextEventEdit : public Panel {
 public:
  Child<Button> btn_Cancel{this, "img_BG/btn_Cancel"}, btn_Save{this, "img_BG/btn_Save"};
  Action<> OnTextEventTimeEndEdit;  // something was written

  void Open() { Panel::Open(), input_Message->Focus(); }
  /// Empty again.
  void Close();
  void SetHour(const std::string& hour) { input_Hour->SetText(hour); }
  void SetMinute(const std::string& minute) { input_Minute->SetText(minute); }
  void SetSecond(const std::string& second) { input_Second->SetText(second); }
  void SetMessage(const std::string& message) { input_Message->SetText(message); }
  /// How long its interval is.
  void SetTotalTime(const std::string& time) { text_TotalTime->SetText(time); }
  int GetHour() const { return NumberIn(*input_Hour); }
  int GetMinute() const { return NumberIn(*input_Minute); }
  int GetSecond() const { return NumberIn(*input_Second); }
  const std::string& GetMessage() const { return input_Message->GetText(); }
  void OnCreated() override;
  static void Describe(Description<UI_ERG_TextEventEdit>& type);

 private:
  Child<InputField> input_Hour{this, "img_BG/obj_TimeEdit/obj_area_TimeEdit/input_Hour"};
  Child<InputField> input_Minute{this, "img_BG/obj_TimeEdit/obj_area_TimeEdit/input_Minute"};
  Child<InputField> input_Second{this, "img_BG/obj_TimeEdit/obj_area_TimeEdit/input_Second"};
  Child<InputField> input_Message{this, "img_BG/obj_DescriptionEdit/input_Message"};
  Child<Text> text_TotalTime{this, "img_BG/obj_TimeEdit/obj_area_TotalTime/text_unit/text_TotalTime"};
};

}  // namespace vorlix
