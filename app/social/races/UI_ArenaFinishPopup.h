// The end of a race: first the time, then the place, then what it earned.
#pragma once
#include "app/ui/dialogs/DialogWindow.h"
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

class UI_ArenaFinishPopup : public DialogWindow {
 public:
  void Open();
  void Close() { GetObject().Destroy(); }
  void SetCover(TexturePtr picture) { img_cover->SetTexture(std::move(picture)); }
  void SetTitle_1(const std::string& text) { text_Title_1->SetText(text); }
  void SetTitle_2(const std::string& text) { text_Title_2->SetText(text); }
  void SetMessage(const std::string& text, float scale) { text_Msg.Set(text, scale); }
  void SetResult(bool isActive, const std::string& text) { SetRow(m_result, isActive, text); }
  void SetBestRecord(bool isActive, const std::string& text) { SetRow(m_bestRecord, isActive, text); }
  void SetBestRanking(bool isActive, const std::string& text) { SetRow(m_bestRanking, isActive, text); }
  void SetCaculatingActive(bool isActive) { obj_Caculating->SetActive(isActive); }
  void SetCoins(const std::string& text) { text_Coins->SetText(text); }
  void SetBonus(const std::string& text) { text_Bonus->SetText(text); }
  void CloseBonus() { m_bonus->SetActive(false); }
  void SetBtnLeftEvent(Action<> action, const std::string& text, float scale);
  void SetBtnRightEvent(Action<> action, const std::string& text, float scale);
  void SetBtnLeftEnable(bool isActive) { btn_Left->SetInteractable(isActive); }
  void SetBtnRightEnable(bool isActive) { btn_Right->SetInteractable(isActive); }
  /// "00:25:03.45", the hundredths smaller.
  static std::string TimeText(float seconds);
  static void Describe(Description<UI_ArenaFinishPopup>& type);

 private:
  Object& GetWindow() const override { return *m_winRoot; }
  static void SetRow(const Child<>& row, bool isActive, const std::string& text);

  Child<> m_winRoot{this, "WindowPopup"};
  Child<RawImage> img_cover{this, "WindowPopup/img_cover"};
  Child<Text> text_Title_1{this, "WindowPopup/img_cover/text_Title_1"},
      text_Title_2{this, "WindowPopup/img_cover/text_Title_2"};
  ScaledText text_Msg{this, "WindowPopup/obj_content/text_Msg"};
  Child<> m_result{this, "WindowPopup/obj_content/obj_ResultInfo/info_Result"},
      m_bestRecord{this, "WindowPopup/obj_content/obj_ResultInfo/info_BestRecord"},
      m_bestRanking{this, "WindowPopup/obj_content/obj_ResultInfo/info_BestRanking"},
      obj_Caculating{this, "WindowPopup/obj_content/obj_ResultInfo/info_Caculating"};
  Child<> m_bonus{this, "WindowPopup/obj_content/obj_Coin/Bonus"};
  Child<Text> text_Coins{this, "WindowPopup/obj_content/obj_Coin/Coins/Value"},
      text_Bonus{this, "WindowPopup/obj_content/obj_Coin/Bonus/Value"};
  Child<Button> btn_Left{this, "WindowPopup/btn_Left"}, btn_Right{this, "WindowPopup/btn_Right"};
  ScaledText text_btn_Left{this, "WindowPopup/btn_Left/text"}, text_btn_Right{this, "WindowPopup/btn_Right/text"};
};

}  // namespace vorlix
