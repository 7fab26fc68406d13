// The row of icon buttons that stays on screen in lobby and ride.
#pragma once
#include "app/ui/PingView.h"
#include "app/ui/UITweens.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_FunBtn : public PingView, public HoverHandler {
 public:
  /// Gives each button its icon.
  void Init();
  void Open() { SetActive(true); }
  void Close() { SetActive(false); }

  void InitBtnSetting(Action<> action) { m_btnSetting->Clicked.Add(action); }
  void InitBtnDashboard(Action<> action) { m_btnDashboard->Clicked.Add(action); }
  void InitBtnMsg(Action<> action) { m_btnMsg->Clicked.Add(action); }
  void InitBtnPair(Action<> action) { m_btnPair->Clicked.Add(action); }
  void PressPair() { m_btnPair->Press(); }
  void InitBtnNetwork(Action<> action) { m_btnNetwork->Clicked.Add(action); }
  void InitBtnStore(Action<> action) { m_btnStore->Clicked.Add(action); }
  void InitBtnMail(Action<> action) { m_btnMail->Clicked.Add(action); }
  void InitBtnMige(Action<> action) { m_btnMige->Clicked.Add(action); }
  /// Each ride binds its own way out, in place of the last one's.
  void InitBtnExit(Action<> action) { m_btnExit->Clicked.Set(action); }
  void ClearBtnExit() { m_btnExit->Clicked.Clear(); }

  void OpenLobbyGroup();
  /// Over a ride they fade when nobody touches them: the view is the rider's.
  void OpenRideGroup();
  void CloseAllBtn();

  /// In a group ride: whether the rider is close enough behind another one to be faster.
  void OpenGather(bool isOpen) { m_isGather->SetActive(isOpen); }
  void IsAddSpeed(bool isOpen);

  void SetMailHint(bool isUnread);
  void SetBleStatus(bool isConnected);
  void SetNetLevel(int ping);
  TexturePtr GetPingTexture(int ping) const { return GetIcon(ping).Picture; }
  Colour GetPingColor(int ping) const { return GetColour(ping); }
  void OnPointerEnter(PointerEvent&) override { Brighten(); }
  void OnPointerExit(PointerEvent&) override { Brighten(); }
  static void Describe(Description<UI_FunBtn>& type);

 private:
  void Brighten();
  Step FadeLater();
  static void SetMaterial(const Button& button, const Sprite& icon);
  static Material& MaterialOf(const Button& button) { return *button.Get<Image>()->GetMaterial(); }
  void ShowIcon(const Sprite& icon) override { MaterialOf(*m_btnNetwork).SetTexture("_Icon", icon.Picture); }
  void OpenOnly(std::initializer_list<Object*> buttons);

  Child<Button> m_btnSetting{this, "BtnSetting"}, m_btnExit{this, "BtnExit"}, m_btnDashboard{this, "BtnDashboard"},
      m_btnMsg{this, "BtnMsg"}, m_btnPair{this, "BtnPair"}, m_btnNetwork{this, "BtnNetwork"},
      m_btnStore{this, "BtnStore"}, m_btnMail{this, "BtnMail"}, m_btnMige{this, "BtnMige"};
  Child<> m_isGather{this, "IsGather"};
  Child<Image> m_gatherIcon{this, "IsGather/bg/icon"};
  Child<UICanvasFadeTween> m_fade{this, ""};
  Sprite Sprite_Setting, Sprite_Exit, Sprite_Dashboard, Sprite_Msg, Sprite_Pair, Sprite_Store, Sprite_Mail, Sprite_Mige;
  Sprite Sprite_MailHint, Sprite_Alert;  // drawn over an icon
  bool m_isOverRide = false, m_hasDevices = true, m_isOnline = true;
  Step m_fading;
};

}  // namespace vorlix
