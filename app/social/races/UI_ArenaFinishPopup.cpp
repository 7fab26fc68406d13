#include "app/social/races/UI_ArenaFinishPopup.h"

#include "app/core/helpers/Utility.h"

namespace vorlix {

void UI_ArenaFinishPopup::Open() {
  SetActive(true);
  RunShowOpen();
}

void UI_ArenaFinishPopup::SetRow(const Child<>& row, bool isActive, const std::string& text) {
  FindChild<Text>(*row, "Value")->SetText(text);
  row->SetActive(isActive);
}

void UI_ArenaFinishPopup::SetBtnLeftEvent(Action<> action, const std::string& text) {
  btn_Left->Clicked.Set(std::move(action));
  text_btn_Left.Set(text);
}

void UI_ArenaFinishPopup::SetBtnRightEvent(Action<> action, const std::string& text) {
  btn_Right->Clicked.Set(std::move(action));
  text_btn_Right.Set(text);
}

std::string UI_ArenaFinishPopup::TimeText(float seconds) { return Utility::VorlixResultFormat(seconds, 34); }

void UI_ArenaFinishPopup::Describe(Description<UI_ArenaFinishPopup>& type) { type.Base<DialogWindow>(); }
static const Registered<UI_ArenaFinishPopup> registered;

}  // namespace vorlix
