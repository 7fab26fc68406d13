// One interval in figures, and what the rider reads during it.
#pragma once
#include "app/training/editor/TimeFields.h"
#include "app/ui/Panel.h"
#include "app/ui/lists/RowList.h"
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

/// One text, with the time at which it's shown.
class UI_obj_Textevent : public Panel {
 public:
  Child<Button> btn_Edit{this, ""}, btn_Remove{this, "btn_RemoveText"};
  int setTime = 0;                // seconds of its interval
  Delegate<bool(int)> CheckTime;  // whether it comes in time for an interval of so many seconds

  void SetTime(const std::string& time) { text_Time->SetText(time); }
  std::string GetTime() const { return text_Time->GetText(); }
  void SetMessage(const std::string& message) { text_Message->SetText(message); }
  std::string GetMessage() const { return text_Message->GetText(); }
  void SetTimeColor(bool isCorrect) { text_Time->SetColour(Style::GetColour(isCorrect ? "text" : "bad")); }
  static void Describe(Description<UI_obj_Textevent>& type);

 private:
  Child<Text> text_Time{this, "text_Time"}, text_Message{this, "text_Message"};
};

#define FIELDS "UI_EditPage/scroll_field_IntervalInfo/Viewport/content_field_IntervalInfo/"

class UI_ERG_IntervalEdit : public Panel {
 public:
  Child<Button> btn_Delete{this, "BTN_LABEL_DEL"}, btn_OK{this, "BTN_LABEL_OK"}, btn_Cancel{this, "BTN_LABEL_CANCEL"};
  Child<Button> btn_AddText{this, "UI_EditPage/field_TextEventEdit/obj_AddText/btn_AddText"};
  Child<Button> btn_Type{this, FIELDS "obj_Type_Power/btn_Type"};
  Action<> OnEditValue;         // a figure has changed: with each key, and once more when its field is left
  Action<> OnEditIntervalTime;  // before that, when it's one of repeated efforts

  void Close();
  void SetTitle(const std::string& title, float scale) { text_Title.Set(title, scale); }
  void SetType(const std::string& type, float scale) { text_Type.Set(type, scale); }
  void SetTypeIcon(Sprite icon);
  void SetErrorMessage(bool isActive) { obj_text_ErrorMessage->SetActive(isActive); }
  void SetSaveButton(bool isOpen) { btn_OK->SetInteractable(isOpen); }

  // The fields of a kind. Powers are watts.
  void SetNoType();
  void SetWarmup(int hour, int minute, int second, int powerOn, int powerOff, int rpm, int bpm) {
    SetRamp(hour, minute, second, powerOn, powerOff, rpm, bpm);
  }
  void SetRamp(int hour, int minute, int second, int powerOn, int powerOff, int rpm, int bpm);
  void SetCooldown(int hour, int minute, int second, int powerOn, int powerOff, int rpm, int bpm) {
    SetRamp(hour, minute, second, powerOn, powerOff, rpm, bpm);
  }
  void SetSteady(int hour, int minute, int second, int power, int rpm, int bpm);
  void SetIntervals(int repeat, int hourOn, int minuteOn, int secondOn, int hourOff, int minuteOff, int secondOff,
                    int powerOn, int powerOff, int rpmOn, int bpmOn, int rpmOff, int bpmOff);
  void SetFreeride(int hour, int minute, int second, int rpm, int bpm);
  /// Of all repeated efforts together.
  void SetIntervalTotalTime(const std::string& time) { text_RepeatTotalTime->SetText(time); }

  // What stands in the fields; 0 for nothing.
  int GetTargetPower() const { return NumberIn(*input_TargetPower); }
  int GetPowerRangeOn() const { return NumberIn(*input_PowerRangeOn); }
  int GetPowerRangeOff() const { return NumberIn(*input_PowerRangeOff); }
  int GetHour() const { return NumberIn(*input_Hour); }
  int GetMinute() const { return NumberIn(*input_Minute); }
  int GetSecond() const { return NumberIn(*input_Second); }
  int GetPowerOn() const { return NumberIn(*input_PowerOn); }
  int GetPowerOn_Hour() const { return NumberIn(*input_PowerOn_Hour); }
  int GetPowerOn_Minute() const { return NumberIn(*input_PowerOn_Minute); }
  int GetPowerOn_Second() const { return NumberIn(*input_PowerOn_Second); }
  int GetPowerOff() const { return NumberIn(*input_PowerOff); }
  int GetPowerOff_Hour() const { return NumberIn(*input_PowerOff_Hour); }
  int GetPowerOff_Minute() const { return NumberIn(*input_PowerOff_Minute); }
  int GetPowerOff_Second() const { return NumberIn(*input_PowerOff_Second); }
  int GetRepeat() const { return NumberIn(*input_Repeat); }
  int GetCadence() const { return NumberIn(*input_Cadence); }
  int GetHeartRate() const { return NumberIn(*input_HeartRate); }
  int GetCadenceOn() const { return NumberIn(*input_CadenceOn); }
  int GetHeartRateOn() const { return NumberIn(*input_HeartRateOn); }
  int GetCadenceOff() const { return NumberIn(*input_CadenceOff); }
  int GetHeartRateOff() const { return NumberIn(*input_HeartRateOff); }

  // What's read on the way.
  UI_obj_Textevent& AddText();
  void RemoveTextEvent(UI_obj_Textevent& row);
  void ClearTextEvent() { TextEventUIList.Clear(); }
  /// For an interval of so many seconds. Each text is asked.
  bool IsTextTimeCorrect(int seconds) const;

  void OnCreated() override;
  static void Describe(Description<UI_ERG_IntervalEdit>& type);

 private:
  /// Of all groups of fields only these.
  void ShowOnly(std::initializer_list<const Object*> groups);
  void ShowWhole(int hour, int minute, int second, int rpm, int bpm);
  void PutInOrder();
  void Tell(const InputField& field);
  TimeFields Whole() const { return {*input_Hour, *input_Minute, *input_Second}; }
  TimeFields On() const { return {*input_PowerOn_Hour, *input_PowerOn_Minute, *input_PowerOn_Second}; }
  TimeFields Off() const { return {*input_PowerOff_Hour, *input_PowerOff_Minute, *input_PowerOff_Second}; }

  ScaledText text_Title{this, "text_Title"};
  ScaledText text_Type{this, FIELDS "obj_Type_Power/btn_Type/obj_TypeDisplay/text_Type"};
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
};

#undef FIELDS

}  // namespace vorlix
