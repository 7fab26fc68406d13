#include "app/training/editor/EditDialogs.h"

namespace vorlix {

void UI_ERG_TextEventEdit::OnCreated() {
  const TimeFields time{*input_Hour, *input_Minute, *input_Second};
  for (InputField* field : {&time.hour, &time.minute, &time.second, input_Message.Get()})
    field->Changed.Add({this, [this, field](const std::string&) {
                          if (field->IsFocused()) OnTextEventTimeEndEdit();
                        }});
  for (InputField* field : {&time.hour, &time.minute, &time.second})
    field->EndEdit.Add({this, [time](const std::string&) { time.Write(time.Read()); }});
}

void UI_ERG_TextEventEdit::Close() {
  Panel::Close();
  for (auto* field : {&input_Hour, &input_Minute, &input_Second}) (*field)->SetText("00");
  SetMessage("");
}

void UI_ERG_DescriptionEdit::Describe(Description<UI_ERG_DescriptionEdit>& type) {
  using T = UI_ERG_DescriptionEdit;
  type.Base<Panel>()
      .Offers<&T::btn_OK, &T::btn_Cancel, &T::Open, &T::SetTitle, &T::SetDescription, &T::GetTitle,
              &T::GetDescription>();
}
void UI_ERG_TextEventEdit::Describe(Description<UI_ERG_TextEventEdit>& type) {
  using T = UI_ERG_TextEventEdit;
  type.Base<Panel>()
      .Offers<&T::btn_Cancel, &T::btn_Save, &T::OnTextEventTimeEndEdit, &T::Open, &T::Close, &T::SetHour, &T::SetMinute,
              &T::SetSecond, &T::SetMessage, &T::SetTotalTime, &T::GetHour, &T::GetMinute, &T::GetSecond,
              &T::GetMessage>();
}
static const Registered<UI_ERG_DescriptionEdit, UI_ERG_TextEventEdit> registered;

}  // namespace vorlix
