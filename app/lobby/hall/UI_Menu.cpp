#include "app/lobby/hall/UI_Menu.h"

namespace vorlix {

void UI_Menu::ShowFreeRide(const std::string& icon, std::string key) {
  m_freeRideIcon->SetSprite(Sprites::Find(icon));
  m_freeRideText.Show(std::move(key));
}

void UI_Menu::SetMenuPadding(int top, int bottom) {
  m_column->SetPaddingTop(float(top));
  m_column->SetPaddingBottom(float(bottom));
}

void UI_Menu::Describe(Description<UI_Menu>& type) {
  using T = UI_Menu;
  type.Base<Panel>()
      .Offers<&T::InitBtnFreeRide, &T::InitBtnGroupRide, &T::InitBtnERG, &T::InitBtnFTP, &T::InitBtnCompetition,
              &T::CloseBtnFreeRide, &T::SetMenuPadding>();
}
static const Registered<UI_Menu> registered;

}  // namespace vorlix
