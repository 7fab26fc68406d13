#include "app/training/editor/EditDialogs.h"

#include "engine/base/values/Text.h"

namespace vorlix {

void UI_ERG_DescriptionEdit::Show(const std::string& title, const std::string& description) {
  input_Title->SetText(title);
  input_Description->SetText(description);
  SetActive(true);
  input_Title->Focus();
}

void UI_ERG_TextEventEdit::OnCreated() {
  input_Message->Changed.Add({this, &UI_ERG_TextEventEdit::Check});
  for (auto* field : {&input_Hour, &input_Minute, &input_Second}) {
    (*field)->Changed.Add({this, &UI_ERG_TextEventEdit::Check});
    (*field)->EndEdit.Add({this, [this](const std::string&) { Time().Write(Time().Read()); }});
  }
}

void UI_ERG_TextEventEdit::Show(const TextEvent& event, int length) {
  m_length = length;
  Time().Write(event.TimeOffset);
  text_TotalTime->SetText(FormatDuration(length));
  input_Message->SetText(event.Message);
  SetActive(true);
  input_Message->Focus();
  Check();
}

void UI_ERG_TextEventEdit::Check() {
  btn_Save->SetInteractable(Time().Read() < m_length && !Trim(input_Message->GetText()).empty());
}

TextEvent UI_ERG_TextEventEdit::Read() const { return {Time().Read(), input_Message->GetText()}; }

void UI_ERG_DescriptionEdit::Describe(Description<UI_ERG_DescriptionEdit>& type) {
  using T = UI_ERG_DescriptionEdit;
  type.Offers<&T::btn_OK, &T::btn_Cancel, &T::Show, &T::GetTitle, &T::GetDescription>();
}
void UI_ERG_TextEventEdit::Describe(Description<UI_ERG_TextEventEdit>& type) {
  using T = UI_ERG_TextEventEdit;
  type.Offers<&T::btn_Cancel, &T::btn_Save, &T::Show, &T::Read, &T::Check>();
}
static const Registered<UI_ERG_DescriptionEdit, UI_ERG_TextEventEdit> registered;

}  // namespace vorlix
