#include "app/training/editor/UI_ERG_IntervalEdit.h"

namespace vorlix {

void UI_ERG_IntervalEdit::OnCreated() {
  TextEventUIList.Init(*rect_content_TextEventList);
  for (auto* field : GetObject().GetAllBelow<InputField>(true)) {
    field->Changed.Add({this, [this, field](const std::string&) {
                          if (field->IsFocused()) Tell(*field);
                        }});
    field->EndEdit.Add({this, [this, field](const std::string&) { PutInOrder(), Tell(*field); }});
  }
}

void UI_ERG_IntervalEdit::Close() {
  Panel::Close();
  obj_Hint_NoTextEvent->SetActive(true);
}

void UI_ERG_IntervalEdit::SetTypeIcon(Sprite icon) {
  img_icon_Type->SetActive(bool(icon));
  if (icon) img_icon_Type->SetSprite(std::move(icon));
}

// ---- The fields

/// While somebody writes they stay as they are.
void UI_ERG_IntervalEdit::PutInOrder() {
  for (auto& fields : {Whole(), On(), Off()}) fields.Write(fields.Read());
  input_Repeat->SetText(std::to_string(GetRepeat()));
}

void UI_ERG_IntervalEdit::Tell(const InputField& field) {
  const Object* group = field.GetObject().GetParent();
  if (group == obj_PowerOn.Get() || group == obj_PowerOff.Get() || group == obj_Repeat.Get()) OnEditIntervalTime();
  OnEditValue();
}

void UI_ERG_IntervalEdit::ShowOnly(std::initializer_list<const Object*> groups) {
  for (Object* group : {obj_NoType.Get(), obj_Freeride.Get(), obj_PowerRange.Get(), &input_TargetPower->GetObject(),
                        obj_Duration.Get(), obj_PowerOn.Get(), obj_PowerOff.Get(), obj_Repeat.Get(),
                        obj_InstructionSetting.Get(), obj_InstructionSettingOn.Get(), obj_InstructionSettingOff.Get()})
    group->SetActive(std::ranges::find(groups, group) != groups.end());
}

static void Show(const Child<InputField>& field, int value) { field->SetText(std::to_string(value)); }

void UI_ERG_IntervalEdit::ShowWhole(int hour, int minute, int second, int rpm, int bpm) {
  Whole().Write(hour * 3600 + minute * 60 + second);
  Show(input_Cadence, rpm), Show(input_HeartRate, bpm);
}

void UI_ERG_IntervalEdit::SetNoType() {
  ShowOnly({obj_NoType.Get(), obj_Duration.Get(), obj_InstructionSetting.Get()});
  ShowWhole(0, 0, 0, 0, 0);
  SetSaveButton(false);
}

void UI_ERG_IntervalEdit::SetRamp(int hour, int minute, int second, int powerOn, int powerOff, int rpm, int bpm) {
  ShowOnly({obj_PowerRange.Get(), obj_Duration.Get(), obj_InstructionSetting.Get()});
  ShowWhole(hour, minute, second, rpm, bpm);
  Show(input_PowerRangeOn, powerOn), Show(input_PowerRangeOff, powerOff);
  OnEditValue();
}

void UI_ERG_IntervalEdit::SetSteady(int hour, int minute, int second, int power, int rpm, int bpm) {
  ShowOnly({&input_TargetPower->GetObject(), obj_Duration.Get(), obj_InstructionSetting.Get()});
  ShowWhole(hour, minute, second, rpm, bpm);
  Show(input_TargetPower, power);
  OnEditValue();
}

void UI_ERG_IntervalEdit::SetIntervals(int repeat, int hourOn, int minuteOn, int secondOn, int hourOff, int minuteOff,
                                       int secondOff, int powerOn, int powerOff, int rpmOn, int bpmOn, int rpmOff,
                                       int bpmOff) {
  ShowOnly({obj_PowerOn.Get(), obj_PowerOff.Get(), obj_Repeat.Get(), obj_InstructionSettingOn.Get(),
            obj_InstructionSettingOff.Get()});
  On().Write(hourOn * 3600 + minuteOn * 60 + secondOn);
  Off().Write(hourOff * 3600 + minuteOff * 60 + secondOff);
  Show(input_Repeat, repeat);
  Show(input_PowerOn, powerOn), Show(input_CadenceOn, rpmOn), Show(input_HeartRateOn, bpmOn);
  Show(input_PowerOff, powerOff), Show(input_CadenceOff, rpmOff), Show(input_HeartRateOff, bpmOff);
  OnEditValue();
  OnEditIntervalTime();
}

void UI_ERG_IntervalEdit::SetFreeride(int hour, int minute, int second, int rpm, int bpm) {
  ShowOnly({obj_Freeride.Get(), obj_Duration.Get(), obj_InstructionSetting.Get()});
  ShowWhole(hour, minute, second, rpm, bpm);
  OnEditValue();
}

// ---- The texts

UI_obj_Textevent& UI_ERG_IntervalEdit::AddText() {
  obj_Hint_NoTextEvent->SetActive(false);
  return TextEventUIList.Add();
}

void UI_ERG_IntervalEdit::RemoveTextEvent(UI_obj_Textevent& row) {
  TextEventUIList.Remove(row);
  obj_Hint_NoTextEvent->SetActive(TextEventUIList.size() == 0);
}

bool UI_ERG_IntervalEdit::IsTextTimeCorrect(int seconds) const {
  bool isCorrect = true;
  for (auto& row : TextEventUIList)
    if (!row->CheckTime(seconds)) isCorrect = false;
  return isCorrect;
}

void UI_obj_Textevent::Describe(Description<UI_obj_Textevent>& type) {
  using T = UI_obj_Textevent;
  type.Base<Panel>()
      .Needs<Button>()
      .Offers<&T::btn_Edit, &T::btn_Remove, &T::setTime, &T::CheckTime, &T::SetTime, &T::GetTime, &T::SetMessage,
              &T::GetMessage, &T::SetTimeColor>();
}
void UI_ERG_IntervalEdit::Describe(Description<UI_ERG_IntervalEdit>& type) {
  using T = UI_ERG_IntervalEdit;
  type.Base<Panel>()
      .Offers<&T::btn_Delete, &T::btn_OK, &T::btn_Cancel, &T::btn_AddText, &T::btn_Type, &T::OnEditValue,
              &T::OnEditIntervalTime, &T::Close, &T::SetTitle, &T::SetType, &T::SetTypeIcon, &T::SetErrorMessage,
              &T::SetSaveButton, &T::SetNoType, &T::SetWarmup, &T::SetRamp, &T::SetCooldown, &T::SetSteady,
              &T::SetIntervals, &T::SetFreeride, &T::SetIntervalTotalTime>()
      .Offers<&T::GetTargetPower, &T::GetPowerRangeOn, &T::GetPowerRangeOff, &T::GetHour, &T::GetMinute, &T::GetSecond,
              &T::GetPowerOn, &T::GetPowerOn_Hour, &T::GetPowerOn_Minute, &T::GetPowerOn_Second, &T::GetPowerOff,
              &T::GetPowerOff_Hour, &T::GetPowerOff_Minute, &T::GetPowerOff_Second, &T::GetRepeat, &T::GetCadence,
              &T::GetHeartRate, &T::GetCadenceOn, &T::GetHeartRateOn, &T::GetCadenceOff, &T::GetHeartRateOff>()
      .Offers<&T::AddText, &T::RemoveTextEvent, &T::ClearTextEvent, &T::IsTextTimeCorrect>();
}
static const Registered<UI_obj_Textevent, UI_ERG_IntervalEdit> registered;

}  // namespace vorlix
