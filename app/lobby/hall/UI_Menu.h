// The ways out of the lobby: to a free ride, and to the other kinds of riding.
#pragma once
#include "app/ui/Panel.h"
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UI_Menu : public Panel {
 public:
  void InitBtnFreeRide(Action<> action) { m_freeRide->Clicked.Add(action); }
  void InitBtnGroupRide(Action<> action) { m_groupRide->Clicked.Add(action); }
  void InitBtnERG(Action<> action) { m_erg->Clicked.Add(action); }
  void InitBtnFTP(Action<> action) { m_ftp->Clicked.Add(action); }
  void InitBtnCompetition(Action<> action) { m_competition->Clicked.Add(action); }
  void CloseBtnFreeRide() { m_freeRide->SetActive(false); }
  /// What the main button says, by its key.
  void ShowFreeRide(const std::string& icon, std::string key);
  void SetMenuPadding(int top, int bottom);
  static void Describe(Description<UI_Menu>& type);

 private:
  Child<LayoutGroup> m_column{this, ""};
  Child<Button> m_freeRide{this, "btn_FreeRide"}, m_groupRide{this, "btn_GroupRide"}, m_erg{this, "btn_ERG"},
      m_ftp{this, "btn_FTP"}, m_competition{this, "btn_Competition"};
  Child<Image> m_freeRideIcon{this, "btn_FreeRide/Icon"};
  ScaledText m_freeRideText{this, "btn_FreeRide/BTN_LABEL_GORIDE"};
};

}  // namespace vorlix
