#include "app/lobby/hall/UI_Menu.h"

namespace vorlix {

void UI_Menu::SetMenuPadding(int top, int bottom) {
  m_column->SetPaddingTop(float(top));
  m_column->SetPaddingBottom(float(bottom));
}

void UI_Menu::Describe(Description<UI_Menu>& type) {
  type.Operation("Open", &UI_Menu::Open)
      .Operation("Close", &UI_Menu::Close)
      .Operation("CloseBtnFreeRide", &UI_Menu::CloseBtnFreeRide)
      .Operation("SetMenuPadding", &UI_Menu::SetMenuPadding);
}
static const Registered<UI_Menu> registered;

}  // namespace vorlix
