// The editor's page: its menus and what can be chosen in them, as far as it fits whoever is dressed.
#include <set>

#include "app/avatar/files/DesignFiles.h"
#include "app/avatar/files/ccMath.h"
#include "app/core/language/LanguageManager.h"
#include "app/editor/screen/UI_EditorV5.h"
#include "engine/base/Log.h"

namespace vorlix {

using enum GameEM::EM_RolePart;

static constexpr GridShape MenuShape{11, 1, {10, 10}};

void UI_EditorV5::f_InitScrollDlg() {
  _ScrollDlg->f_Reset();
  const auto menus = SCTools::f_GetMenuListAll();
  if (menus.empty()) return Log::Error("菜單選項數量為空，請檢查EnumType腳本設置");
  for (auto* menu : menus)
    if (menu->szData2.empty() || ccMath::atoi(menu->szData2) == StaticValue::iGender) AddMenu(*menu);
  f_AddData();
  AddDesigns();
  InitMeasures();

  const Action<GridItem&> onClick{this, &UI_EditorV5::CallBack_OnClick};
  _ScrollDlg->f_Create(MenuShape, onClick);
  for (int depth = 1; depth <= _ScrollDlg->f_GetPageCount(); ++depth)
    _ScrollDlg->f_CreatePage(depth, MenuShape, onClick), _ScrollDlg->f_SetPage(depth, false);
  _ScrollDlg->f_SetScroll(false);
  _DeformerPage->SetActive(false);
  ShowWorn();
  if (!m_openMenu) return;
  ShowLists(*m_openMenu);
  ShowGroups(*m_openMenu);
}

/// A title of its own, or an entry of the menu above.
void UI_EditorV5::AddMenu(EnumTypeDT& menu) {
  const bool isTitle = menu.szData3.empty(), hasNone = menu.szData1 == "1";
  menu.iMenuIndex = f_GetPageIndex(menu.iData);
  const GridItemDT none{GridItemDT::None, "EDIT_NONE", "", "icon_close", menu.iData, &menu, false};
  if (isTitle) {
    _ScrollDlg->f_AddTitle({menu.iData, menu.szName, menu.szIcon, menu.iData});
    if (hasNone) _ScrollDlg->f_AddScrollItem(none);
    return;
  }
  const int above = ccMath::atoi(menu.szData3), depth = menu.iMenuIndex - 1;
  const GridItemDT entry{menu.iId, menu.szName, std::to_string(menu.iMenuIndex), menu.szIcon, above, &menu, true};
  f_CreatePage(menu.iMenuIndex);
  depth == 0 ? _ScrollDlg->f_AddScrollItem(entry) : _ScrollDlg->f_AddPagesScrollItem(depth, entry);
  if (hasNone) _ScrollDlg->f_AddPagesScrollItem(menu.iMenuIndex, none);
}

/// How deep a menu lies: a title at 0. Menus that name each other are gone through once.
int UI_EditorV5::f_GetPageIndex(int menu) {
  int depth = 0;
  for (std::set<int> seen; !SCTools::f_CheckMenuIsTitle(menu); ++depth) {
    const auto* row = SCTools::f_GetMenuDTForEnum(menu);
    if (!row || row->szData3.empty()) break;
    if (!seen.insert(menu).second) {
      Log::Info("the menu {} lies within itself", row->szEnumName);
      break;
    }
    menu = ccMath::atoi(row->szData3);
  }
  return depth;
}

void UI_EditorV5::f_CreatePage(int depth) {
  constexpr int First = 2;  // what the first list calls itself
  while (_ScrollDlg->f_GetPageCount() < depth)
    _ScrollDlg->AddPage(fmt::format("Level.{}", First + _ScrollDlg->f_GetPageCount() + 1));
}

// ---- Things

void UI_EditorV5::f_AddData() {
  for (auto* thing : SC_Pool::Ins()->m_AvatarClassSC.f_GetAll())
    if (thing->iShow == 1) AddThing(*thing);
}

void UI_EditorV5::AddThing(AvatarClassDT& thing) {
  const bool isWorn = thing.iRolePart != int(animation) && thing.iRolePart != int(len);
  if (isWorn && !thing.f_ChechGenderAndSizeAndRace(StaticValue::iGender, _RoleControl->GetSize(), StaticValue::iRace))
    return;
  const auto* variant = isWorn ? thing.f_GetCurDT() : nullptr;
  const bool isColour = thing.iType == int(GameEM::EM_DressType::Color);
  if (isWorn && !variant) return Log::Info("素材資料為空 AvatarClass_ID：{}", thing.iId);
  if (isWorn && !isColour && variant->szResHightObj.empty() && variant->szResLowObj.empty())
    return Log::Info("素材資料的模型路徑(高或低模)為空 AvaterPartDT_ID：{}", variant->iId);
  const auto* menu = SCTools::f_GetMenuDTForEnum(thing.iRolePart);
  if (!menu) return Log::Info("菜單列舉資料為空 AvatarClass_ID：{}", thing.iId);

  const std::string title = fmt::format("EQPT_TITLE_{}", thing.iId);
  const std::string name = LanguageManager::Instance().ContainKey(title) ? title : EditorText(thing.szName);
  const std::string icon = isColour ? variant->szHightHue
                           : isWorn ? fmt::format("img_{}", thing.iId)
                                    : (thing.szData5.empty() ? menu->szIcon : thing.szData5);
  const GridItemDT entry{thing.iId, name, "", icon, thing.iRolePart, &thing, false};
  if (menu->iMenuIndex < 1) return void(_ScrollDlg->f_AddScrollItem(entry));
  f_CreatePage(menu->iMenuIndex);
  _ScrollDlg->f_AddPagesScrollItem(menu->iMenuIndex, entry);
}

/// A whole bicycle's parts aren't chosen ones.
int UI_EditorV5::WornIn(GameEM::EM_RolePart slot) const {
  const bool isPart = slot > bike && slot <= lights;
  return isPart && _RoleControl->f_GetAvatarID(int(bike)) > 0 ? 0 : _RoleControl->f_GetAvatarID(int(slot));
}

/// Marks what the figure wears, rides and does, or that there's nothing.
void UI_EditorV5::ShowWorn() {
  const auto mark = [&](GameEM::EM_RolePart slot, int id) {
    _ScrollDlg->f_SetPageSelItem(id > 0 ? id : GridItemDT::None, int(slot));
  };
  for (auto slot : DesignFiles::DressSlots())
    if (slot != skin) mark(slot, WornIn(slot));
  mark(animation, _RoleControl->m_iCurPlayerAnimDT());
  const auto* light = _SelLenDT ? _SelLenDT : m_keptLight;
  mark(len, light ? light->iId : 0);
}

/// That of a menu, and those on the way to it.
void UI_EditorV5::ShowLists(const EnumTypeDT& menu) {
  std::vector<const EnumTypeDT*> way{&menu};
  while (way.back()->iMenuIndex > 0) {
    const auto* above = SCTools::f_GetMenuDTForEnum(ccMath::atoi(way.back()->szData3));
    if (!above || std::ranges::count(way, above) > 0) break;
    way.push_back(above);
  }
  if (way.back()->iMenuIndex == 0) _ScrollDlg->f_Sort(way.back()->iData), way.pop_back();
  if (way.empty()) return;
  _ScrollDlg->f_SortPage(menu.iMenuIndex, menu.iData);
  for (const auto* row : way) {
    _ScrollDlg->f_SetPage(row->iMenuIndex, true);
    _ScrollDlg->f_SetPageSelItem(row->iId, ccMath::atoi(row->szData3));
  }
}

}  // namespace vorlix
