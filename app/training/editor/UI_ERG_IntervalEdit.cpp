#include "app/training/editor/UI_ERG_IntervalEdit.h"

#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/training/editor/IntervalKind.h"

namespace vorlix {

static bool IsRamp(IntervalType type) {
  return type == IntervalType::Warmup || type == IntervalType::Ramp || type == IntervalType::Cooldown;
}

void UI_obj_Textevent::Show(const TextEvent& event, bool isInTime) {
  text_Time->SetText(Utility::VorlixTotalTimeFormat(event.TimeOffset));
  text_Time->SetColour(Style::GetColour(isInTime ? "text" : "bad"));
  text_Message->SetText(event.Message);
}

void UI_ERG_IntervalEdit::OnCreated() {
  TextEventUIList.Init(*rect_content_TextEventList);
  for (auto* field : GetObject().GetAllBelow<InputField>(true)) {
    field->Changed.Add({this, [this, field](const std::string&) {
                          if (field->IsFocused()) OnTyped();
                        }});
    field->EndEdit.Add({this, &UI_ERG_IntervalEdit::OnEdited});
  }
}

void UI_ERG_IntervalEdit::ShowPower(InputField& field, float power) const {
  field.SetText(std::to_string(RoundToInt(power * float(m_ftp))));
}

/// Whole watts aren't all that a workout knows: what nobody changed stays as it is.
float UI_ERG_IntervalEdit::ReadPower(const InputField& field, float before) const {
  const int watts = NumberIn(field);
  return watts == RoundToInt(before * float(m_ftp)) ? before : float(watts) / float(m_ftp);
}

void UI_ERG_IntervalEdit::Show(const IntervalInfo& interval, int ftp) {
  m_interval = interval;
  m_ftp = std::max(ftp, 1);
  const IntervalType type = interval.Type;
  const bool isOnOff = type == IntervalType::IntervalsT, isNone = type == IntervalType::Null;
  img_icon_Type->SetActive(!isNone);
  if (!isNone) img_icon_Type->SetSprite(Sprites::Find(IntervalKind::Of(type).Icon));
  text_Type->SetText(TextOf(IntervalKind::Of(type).NameKey));

  obj_NoType->SetActive(isNone);
  obj_Freeride->SetActive(type == IntervalType::FreeRide);
  obj_PowerRange->SetActive(IsRamp(type));
  input_TargetPower->SetActive(type == IntervalType::SteadyState);
  for (Object* part : {obj_Duration.Get(), obj_InstructionSetting.Get()}) part->SetActive(!isOnOff);
  for (Object* part : {obj_PowerOn.Get(), obj_PowerOff.Get(), obj_Repeat.Get(), obj_InstructionSettingOn.Get(),
                       obj_InstructionSettingOff.Get()})
    part->SetActive(isOnOff);

  for (auto* field : {&input_PowerRangeOn, &input_TargetPower, &input_PowerOn}) ShowPower(**field, interval.OnPower);
  for (auto* field : {&input_PowerRangeOff, &input_PowerOff}) ShowPower(**field, interval.OffPower);
  Whole().Write(interval.Length);
  On().Write(interval.OnDuration);
  Off().Write(interval.OffDuration);
  auto show = [](const Child<InputField>& field, int value) { field->SetText(std::to_string(value)); };
  show(input_Repeat, interval.Repeat);
  show(input_Cadence, interval.OnRPM), show(input_CadenceOn, interval.OnRPM), show(input_CadenceOff, interval.OffRPM);
  show(input_HeartRate, interval.OnBPM), show(input_HeartRateOn, interval.OnBPM);
  show(input_HeartRateOff, interval.OffBPM);
  text_RepeatTotalTime->SetText(FormatDuration(interval.TotalDuration()));
}

IntervalInfo UI_ERG_IntervalEdit::Read() const {
  constexpr int MostSeconds = 100 * 3600, MostRepeats = 1000;  // four digits ask for years, which can't be added up
  IntervalInfo interval = m_interval;
  const bool isOnOff = interval.Type == IntervalType::IntervalsT;
  interval.IsContinuous = !isOnOff;
  if (isOnOff) {
    interval.Repeat = std::min(NumberIn(*input_Repeat), MostRepeats);
    interval.OnDuration = std::min(On().Read(), MostSeconds);
    interval.OffDuration = std::min(Off().Read(), MostSeconds);
    interval.OnPower = ReadPower(*input_PowerOn, interval.OnPower);
    interval.OffPower = ReadPower(*input_PowerOff, interval.OffPower);
    interval.OnRPM = NumberIn(*input_CadenceOn), interval.OffRPM = NumberIn(*input_CadenceOff);
    interval.OnBPM = NumberIn(*input_HeartRateOn), interval.OffBPM = NumberIn(*input_HeartRateOff);
    return interval;
  }
  interval.Repeat = 1;
  interval.Length = std::min(Whole().Read(), MostSeconds);
  interval.OnRPM = interval.OffRPM = NumberIn(*input_Cadence);
  interval.OnBPM = interval.OffBPM = NumberIn(*input_HeartRate);
  if (interval.Type == IntervalType::SteadyState) {
    interval.OnPower = interval.OffPower = ReadPower(*input_TargetPower, interval.OnPower);
  } else if (IsRamp(interval.Type)) {
    interval.OnPower = ReadPower(*input_PowerRangeOn, interval.OnPower);
    interval.OffPower = ReadPower(*input_PowerRangeOff, interval.OffPower);
  }
  return interval;
}

void UI_ERG_IntervalEdit::OnEdited() {
  for (auto& fields : {Whole(), On(), Off()}) fields.Write(fields.Read());
  input_Repeat->SetText(std::to_string(NumberIn(*input_Repeat)));
  OnTyped();
}

/// With each key. The fields are put in order once that one is left.
void UI_ERG_IntervalEdit::OnTyped() {
  text_RepeatTotalTime->SetText(FormatDuration(Read().TotalDuration()));
  OnEditValue();
}

void UI_ERG_IntervalEdit::ShowTexts(const std::vector<TextEvent>& events, int length) {
  TextEventUIList.Clear();
  for (size_t i = 0; i < events.size(); ++i) {
    auto& row = TextEventUIList.Add();
    row.Show(events[i], events[i].TimeOffset < length);
    row.btn_Edit->Clicked.Add({this, [this, i] { OnText(int(i)); }});
    row.btn_Remove->Clicked.Add({this, [this, i] { OnRemoveText(int(i)); }});
  }
  obj_Hint_NoTextEvent->SetActive(events.empty());
}

void UI_obj_Textevent::Describe(Description<UI_obj_Textevent>& type) { type.Needs<Button>(); }
void UI_ERG_IntervalEdit::Describe(Description<UI_ERG_IntervalEdit>& type) {
  using T = UI_ERG_IntervalEdit;
  type.Offers<&T::btn_Delete, &T::btn_OK, &T::btn_Cancel, &T::btn_AddText, &T::btn_Type, &T::OnEditValue, &T::OnText,
              &T::OnRemoveText, &T::SetTitle, &T::Show, &T::Read, &T::ShowTexts, &T::SetErrorMessage,
              &T::SetSaveButton>();
}
static const Registered<UI_obj_Textevent, UI_ERG_IntervalEdit> registered;

}  // namespace vorlix
