#include "app/editor/screen/ScrollDlg.h"

#include "app/editor/tables/glo_Main.h"
#include "engine/base/Log.h"

namespace vorlix {

// ---- One list

GridItemPtr ScrollDlg::Add(GridItemList& list, GridItemDT item) {
  return list.emplace_back(std::make_shared<GridItemDT>(std::move(item)));
}

void ScrollDlg::Fill(GridPageView& view, const GridPageView::List& list, const GridShape& shape,
                     const Action<GridItem&>& onClick) {
  view.f_Init(1, GridPageView::All, list, shape, onClick);
}

void ScrollDlg::ShowList(GridPageView& view, bool isShown) {
  view.GetObject().GetParent()->SetActive(isShown && view.cellCount() > 0);
}

void ScrollDlg::f_Create(const GridShape& shape, Action<GridItem&> onClick) {
  if (_UseSortID) std::ranges::stable_sort(*_aGridItem, {}, [](auto& record) { return record->_iId; });
  CreateTitle();
  Fill(*gpView, _aGridItem, shape, onClick ? onClick : Action<GridItem&>{this, &ScrollDlg::CallBack_OnClick});
}

void ScrollDlg::CallBack_OnClick(GridItem& item) { Log::Info("Click {}", item.f_GetGridItemDT()->_strName); }

void ScrollDlg::CreateTitle() {
  for (auto& title : _aScrollTitle) {
    Object& made = m_oBtnMenuModel->GetObject().Copy(m_MenuParent.Get());
    made.SetName(title.m_strTitle);
    made.SetActive(true);
    auto& button = *made.Get<ccButton>();
    button.f_Init(CaptionOf(title), true);
    if (_UseMenuSprite) button.f_Init(ItemPicture::Find(title.icon));
    _dirButton[title.m_iClass] = button;
    ccUIEventListener::Get(made).f_RegClick({this, &ScrollDlg::CallBack_OnTitleClick}, title.m_iClass, title.m_Obj);
  }
  m_oBtnMenuModel->SetActive(false);
  if (!_UseMenuScroll || _dirButton.empty()) return;
  const float height = Rectangle::On(m_oBtnMenuModel->GetObject())->GetHeight() + _MenuSpacing;
  Rectangle::AddTo(*m_MenuParent).SetHeight(height * float(_aScrollTitle.size()));
}

void ScrollDlg::f_Sort(int shownClass) {
  if (_CurSelButton) _CurSelButton->f_UnSelect();
  const auto button = _dirButton.find(shownClass);
  _CurSelButton = button == _dirButton.end() ? nullptr : button->second;
  if (_CurSelButton) _CurSelButton->f_Select();
  gpView->f_Sort(shownClass);
}

void ScrollDlg::CallBack_OnTitleClick(Object&, const ccData& title, const ccData&) {
  if (const int* itsClass = title.As<int>()) f_Sort(*itsClass);
}

void ScrollDlg::f_Reset() {
  for (auto& [itsClass, button] : _dirButton)
    if (button) button->GetObject().Destroy();
  _dirButton.clear(), _aScrollTitle.clear(), _aGridItem->clear();
  gpView->f_Reset();
}

// ---- Several

ScrollDlg_Multilayer::MultilayerItem* ScrollDlg_Multilayer::Find(int iPageClass) {
  auto found = std::ranges::find(_aGridPagesList, iPageClass, &MultilayerItem::iClass);
  return found == _aGridPagesList.end() ? nullptr : &*found;
}

GridPageView* ScrollDlg_Multilayer::f_GetPage(int iPageClass) const {
  auto* page = const_cast<ScrollDlg_Multilayer*>(this)->Find(iPageClass);
  return page ? page->gpView.Get() : nullptr;
}

GridPageView* ScrollDlg_Multilayer::f_GetPageForClass(int itemClass) const {
  for (auto& page : _aGridPagesList)
    if (page.gpView->f_CheckClass(itemClass)) return page.gpView.Get();
  return nullptr;
}

void ScrollDlg_Multilayer::AddPage(const std::string& depth) {
  const int number = f_GetPageCount() + 1;
  const Object& first = *gpView->GetObject().GetParent();
  Object& made = first.Copy(first.GetParent());
  made.SetName(fmt::format("Page{}_scroll", number));
  auto* list = made.GetBelow<GridPageView>(true);
  if (auto* text = list->Find("LV")->GetBelow<Text>(true)) text->SetText(depth);
  f_AddPagesItem(number, *list);
}

int ScrollDlg_Multilayer::f_GetClassForIndex(int index) const {
  return index >= 0 && index < f_GetPageCount() ? _aGridPagesList[size_t(index)].iClass : 0;
}

GridItemPtr ScrollDlg_Multilayer::f_AddPagesScrollItem(int iPageClass, GridItemDT item) {
  auto* page = Find(iPageClass);
  return page ? Add(*page->_aGridItem, std::move(item)) : nullptr;
}

void ScrollDlg_Multilayer::f_CreatePage(int iPageClass, const GridShape& shape, const Action<GridItem&>& onClick) {
  if (auto* page = Find(iPageClass)) Fill(*page->gpView, page->_aGridItem, shape, onClick);
}

void ScrollDlg_Multilayer::f_SortPage(int iPageClass, int iClass) {
  auto* page = f_GetPage(iPageClass);
  if (!page) return;
  f_SetPage(false);
  page->f_Sort(iClass);
  _CurItem = page;
  f_SetPage(true);
}

void ScrollDlg_Multilayer::f_SetPage(bool isShown) {
  if (!_CurItem) return;
  if (isShown) return ShowList(*_CurItem, true);
  for (auto& page : _aGridPagesList) ShowList(*page.gpView, false);
}
void ScrollDlg_Multilayer::f_SetPage(int iPageClass, bool isShown) {
  if (auto* page = f_GetPage(iPageClass)) ShowList(*page, isShown);
}

void ScrollDlg_Multilayer::f_SetPageSelItem(int64_t id, int itemClass) {
  auto* page = gpView->f_CheckClass(itemClass) ? gpView.Get() : f_GetPageForClass(itemClass);
  if (page) page->f_IsSelItem(itemClass, id);
}

void ScrollDlg_Multilayer::f_Sort(int shownClass) {
  f_SetPage(false);
  ScrollDlg::f_Sort(shownClass);
  f_SetScroll(true);
}

void ScrollDlg_Multilayer::f_Reset() {
  ScrollDlg::f_Reset();
  for (auto& page : _aGridPagesList) {
    page._aGridItem->clear();
    page.gpView->f_Reset();
  }
}

void ScrollDlg_Multilayer::CallBack_OnTitleClick(Object& object, const ccData& title, const ccData& data) {
  ScrollDlg::CallBack_OnTitleClick(object, title, data);
  if (auto* main = glo_Main::GetInstance()) main->m_UIMessagePool.f_Broadcast(UIMessageDef::UI_MenuBtn, data);
}

ScrollDlg& GameUITools::f_CreateScrollDlg(Object& object) { return object.GetOrAdd<ScrollDlg>(); }
ScrollDlg_Multilayer& GameUITools::f_CreateScrollDlgMultilayer(Object& object) {
  return object.GetOrAdd<ScrollDlg_Multilayer>();
}
GridPageView& GameUITools::f_CreateGridPage(Object& object) { return object.GetOrAdd<GridPageView>(); }

void ScrollDlg::Describe(Description<ScrollDlg>& type) {
  using T = ScrollDlg;
  type.Offers<&T::_UseSortID, &T::_UseMenuLanguage, &T::_UseMenuSprite, &T::_UseMenuScroll, &T::_MenuSpacing>();
}
void ScrollDlg_Multilayer::Describe(Description<ScrollDlg_Multilayer>& type) { type.Base<ScrollDlg>(); }
static const Registered<ScrollDlg, ScrollDlg_Multilayer> registered;

}  // namespace vorlix
