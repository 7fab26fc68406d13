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

void UI_ArenaFinishPopup::SetBtnLeftEvent(Action<> action, const std::string& text, float scale) {
  btn_Left->Clicked.Add(std::move(action));
  text_btn_Left.Set(text, scale);
}

void UI_ArenaFinishPopup::SetBtnRightEvent(Action<> action, const std::string& text, float scale) {
  btn_Right->Clicked.Add(std::move(action));
  text_btn_Right.Set(text, scale);
}

std::string UI_ArenaFinishPopup::TimeText(float seconds) { return Utility::VorlixResultFormat(seconds, 34); }

void UI_ArenaFinishPopup::Describe(Description<UI_ArenaFinishPopup>& type) {
  using T = UI_ArenaFinishPopup;
  type.Base<DialogWindow>()
      .Offers<&T::Open, &T::Close, &T::SetCover, &T::SetTitle_1, &T::SetTitle_2, &T::SetMessage, &T::SetResult,
              &T::SetBestRecord, &T::SetBestRanking, &T::SetCaculatingActive, &T::SetCoins, &T::SetBonus,
              &T::CloseBonus, &T::SetBtnLeftEvent, &T::SetBtnRightEvent, &T::SetBtnLeftEnable, &T::SetBtnRightEnable>();
}
static const Registered<UI_ArenaFinishPopup> registered;

}  // namespace vorlix
