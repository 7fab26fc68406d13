#include "app/lobby/hall/UI_Menu.h"

namespace vorlix {

void UI_Menu::SetMenuPadding(int top, int bottom) {
  m_column->SetPaddingTop(float(top));
  m_column->SetPaddingBottom(float(bottom));
}

void UI_Menu::Describe(Description<UI_Menu>& type) {
  type.Offers<&UI_Menu::Open, &UI_Menu::Close, &UI_Menu::SetMenuPadding>();
}
static const Registered<UI_Menu> registered;

}  // namespace vorlix
