// One interval in figures, and what the rider reads during it.
#pragma once
#include "app/training/editor/TimeFields.h"
#include "app/ui/lists/RowList.h"
#include "engine/scene/Child.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

/// One text, with the time at which it's shown.
class UI_obj_Textevent : public Component {
 public:
  Child<Button> btn_Edit{this, ""}, btn_Remove{this, "btn_RemoveText"};
  /// One that comes too late for its interval is red.
  void Show(const TextEvent& event, bool isInTime);
  static void Describe(Description<UI_obj_Textevent>& type);

 private:
  Child<Text> text_Time{this, "text_Time"}, text_Message{this, "text_Message"};
};

#define FIELDS "UI_EditPage/scroll_field_IntervalInfo/Viewport/content_field_IntervalInfo/"

class UI_ERG_IntervalEdit : public Component {
 public:
  Child<Button> btn_Delete{this, "BTN_LABEL_DEL"}, btn_OK{this, "BTN_LABEL_OK"}, btn_Cancel{this, "BTN_LABEL_CANCEL"};
  Child<Button> btn_AddText{this, "UI_EditPage/field_TextEventEdit/obj_AddText/btn_AddText"};
  Child<Button> btn_Type{this, FIELDS "obj_Type_Power/btn_Type"};
  Action<> OnEditValue;              // once a figure has changed
  Action<int> OnText, OnRemoveText;  // which one, counted from 0

  void SetTitle(const std::string& title) { text_Title->SetText(title); }
  /// The fields of its kind. Powers are in watts for a rider with this FTP.
  void Show(const IntervalInfo& interval, int ftp);
  /// What stands in the fields, everything else as it was shown.
  IntervalInfo Read() const;
  void ShowTexts(const std::vector<TextEvent>& events, int length);
  void SetErrorMessage(bool isActive) { obj_text_ErrorMessage->SetActive(isActive); }
  void SetSaveButton(bool isOpen) { btn_OK->SetInteractable(isOpen); }
  void OnCreated() override;
  static void Describe(Description<UI_ERG_IntervalEdit>& type);

 private:
  void OnTyped();
  void OnEdited();
  TimeFields Whole() const { return {*input_Hour, *input_Minute, *input_Second}; }
  TimeFields On() const { return {*input_PowerOn_Hour, *input_PowerOn_Minute, *input_PowerOn_Second}; }
  TimeFields Off() const { return {*input_PowerOff_Hour, *input_PowerOff_Minute, *input_PowerOff_Second}; }
  void ShowPower(InputField& field, float power) const;
  float ReadPower(const InputField& field, float before) const;

  Child<Text> text_Title{this, "text_Title"};
  Child<Text> text_Type{this, FIELDS "obj_Type_Power/btn_Type/obj_TypeDisplay/text_Type"};
  Child<Image> img_icon_Type{this, FIELDS "obj_Type_Power/btn_Type/obj_TypeDisplay/img_icon"};
  Child<> obj_NoType{this, FIELDS "obj_Type_Power/obj_NoType"},
      obj_Freeride{this, FIELDS "obj_Type_Power/obj_Freeride"};
  Child<> obj_PowerRange{this, FIELDS "obj_Type_Power/obj_PowerRange"};
  Child<InputField> input_PowerRangeOn{this, FIELDS "obj_Type_Power/obj_PowerRange/input_PowerRangeOn"};
  Child<InputField> input_PowerRangeOff{this, FIELDS "obj_Type_Power/obj_PowerRange/input_PowerRangeOff"};
  Child<InputField> input_TargetPower{this, FIELDS "obj_Type_Power/input_TargetPower"};
  Child<> obj_Duration{this, FIELDS "obj_Duration"};
  Child<InputField> input_Hour{this, FIELDS "obj_Duration/input_Hour"},
      input_Minute{this, FIELDS "obj_Duration/input_Minute"}, input_Second{this, FIELDS "obj_Duration/input_Second"};
  Child<> obj_PowerOn{this, FIELDS "obj_PowerOn"}, obj_PowerOff{this, FIELDS "obj_PowerOff"};
  Child<InputField> input_PowerOn{this, FIELDS "obj_PowerOn/input_PowerOn"},
      input_PowerOn_Hour{this, FIELDS "obj_PowerOn/input_Hour"},
      input_PowerOn_Minute{this, FIELDS "obj_PowerOn/input_Minute"},
      input_PowerOn_Second{this, FIELDS "obj_PowerOn/input_Second"};
  Child<InputField> input_PowerOff{this, FIELDS "obj_PowerOff/input_PowerOff"},
      input_PowerOff_Hour{this, FIELDS "obj_PowerOff/input_Hour"},
      input_PowerOff_Minute{this, FIELDS "obj_PowerOff/input_Minute"},
      input_PowerOff_Second{this, FIELDS "obj_PowerOff/input_Second"};
  Child<> obj_Repeat{this, FIELDS "obj_Repeat"};
  Child<InputField> input_Repeat{this, FIELDS "obj_Repeat/input_Repeat"};
  Child<Text> text_RepeatTotalTime{this, FIELDS "obj_Repeat/input_Repeat/text_Equal/value"};
  Child<> obj_InstructionSetting{this, FIELDS "obj_InstructionSetting"},
      obj_InstructionSettingOn{this, FIELDS "obj_InstructionSettingOn"},
      obj_InstructionSettingOff{this, FIELDS "obj_InstructionSettingOff"};
  Child<InputField> input_Cadence{this, FIELDS "obj_InstructionSetting/input_Cadence"},
      input_HeartRate{this, FIELDS "obj_InstructionSetting/input_HeartRate"},
      input_CadenceOn{this, FIELDS "obj_InstructionSettingOn/input_Cadence"},
      input_HeartRateOn{this, FIELDS "obj_InstructionSettingOn/input_HeartRate"},
      input_CadenceOff{this, FIELDS "obj_InstructionSettingOff/input_Cadence"},
      input_HeartRateOff{this, FIELDS "obj_InstructionSettingOff/input_HeartRate"};
  Child<> obj_text_ErrorMessage{this, FIELDS "obj_Interval/ERG_CUSTOM_HEAD_INT/text_ErrorMessage"};
  Child<> obj_Hint_NoTextEvent{this, "UI_EditPage/field_TextEventEdit/obj_NoTextEvent"};
  Child<> rect_content_TextEventList{this, "UI_EditPage/field_TextEventEdit/scroll_TextEventList/Viewport/Content"};
  RowList<UI_obj_Textevent> TextEventUIList;
  IntervalInfo m_interval;
  int m_ftp = 1;
};

#undef FIELDS

}  // namespace vorlix
