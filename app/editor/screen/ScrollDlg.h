// The editor's menu: titles, the list that belongs to the one that's chosen, and deeper lists beside it.
#pragma once
#include "app/editor/screen/GridPageView.h"

namespace vorlix {

class ScrollDlg : public Component {
 public:
  struct ScrollTitle {
    int m_iClass = 0;  // what the list shows then; each title has its own
    std::string m_strTitle, icon;
    ccData m_Obj;
  };
  bool _UseSortID = false;       // entries by their numbers
  bool _UseMenuLanguage = true;  // titles have no words
  bool _UseMenuSprite = false;   // titles have pictures
  bool _UseMenuScroll = false;   // what holds the titles is as high as all of them, each so far from the next
  float _MenuSpacing = 100;

  GridItemPtr f_AddScrollItem(GridItemDT item) { return Add(*_aGridItem, std::move(item)); }
  void f_AddTitle(ScrollTitle title) { _aScrollTitle.push_back(std::move(title)); }
  /// Shows what was added. The action hears of clicks on entries; without one they're logged.
  virtual void f_Create(const GridShape& shape, Action<GridItem&> onClick);
  /// As if that title had been clicked; with another class none is chosen.
  virtual void f_Sort(int shownClass);
  virtual void f_Reset();
  virtual void CallBack_OnTitleClick(Object&, const ccData& title, const ccData&);
  void CallBack_OnClick(GridItem& item);
  void f_SetMenu(bool isShown) { m_MenuParent->GetParent()->SetActive(isShown); }
  /// A list without entries isn't there.
  void f_SetScroll(bool isShown) { ShowList(*gpView, isShown); }
  const GridItemList& f_GetCurSelItem() const { return gpView->f_GetCurSelItem(); }
  void f_ClearCurSelItem() { gpView->f_ClearCurSelItem(); }
  GridPageView& GetMainList() const { return *gpView; }
  static void Describe(Description<ScrollDlg>& type);

 protected:
  static GridItemPtr Add(GridItemList& list, GridItemDT item);
  static void Fill(GridPageView& view, const GridPageView::List& list, const GridShape& shape,
                   const Action<GridItem&>& onClick);
  static void ShowList(GridPageView& view, bool isShown);
  virtual void CreateTitle();
  virtual std::string CaptionOf(const ScrollTitle& title) const { return _UseMenuLanguage ? "" : title.m_strTitle; }

  Child<GridPageView> gpView{this, "Pages/Page0_scroll/Grid"};
  Child<> m_MenuParent{this, "Titles/MenuParent"};
  Child<ccButton> m_oBtnMenuModel{this, "Titles/MenuParent/BtnMenuModel"};
  GridPageView::List _aGridItem = std::make_shared<GridItemList>();
  std::vector<ScrollTitle> _aScrollTitle;
  std::map<int, Ref<ccButton>> _dirButton;
  Ref<ccButton> _CurSelButton;
};

class ScrollDlg_Multilayer : public ScrollDlg {
 public:
  // Lists are known by their class: how deep they lie, from 1 on. What's asked of one that isn't there does nothing.
  GridItemPtr f_AddPagesScrollItem(int iPageClass, GridItemDT item);
  void f_CreatePage(int iPageClass, const GridShape& shape, const Action<GridItem&>& onClick);
  /// Shows nothing but that list, and in it one class.
  void f_SortPage(int iPageClass, int iClass);
  /// The one that was shown last; hiding it hides all.
  void f_SetPage(bool isShown);
  void f_SetPage(int iPageClass, bool isShown);
  GridPageView* f_GetPage(int iPageClass) const;
  GridPageView* f_GetPageForClass(int itemClass) const;
  /// Marks it as chosen wherever its class is.
  void f_SetPageSelItem(int64_t id, int itemClass);
  int f_GetPageCount() const { return int(_aGridPagesList.size()); }
  /// Of the list at that place; 0 when there's none.
  int f_GetClassForIndex(int index) const;
  void f_AddPagesItem(int iPageClass, GridPageView& view) { _aGridPagesList.push_back({iPageClass, view}); }
  /// Another list beside the others, a copy of the first one.
  void AddPage(const std::string& depth);

  void f_Sort(int shownClass) override;
  void f_Reset() override;
  /// Also tells the editor's screen what the title stands for.
  void CallBack_OnTitleClick(Object& object, const ccData& title, const ccData& data) override;
  static void Describe(Description<ScrollDlg_Multilayer>& type);

 protected:
  /// Deep menus always say it themselves.
  std::string CaptionOf(const ScrollTitle& title) const override { return title.m_strTitle; }

 private:
  struct MultilayerItem {
    int iClass = 0;
    Ref<GridPageView> gpView;
    GridPageView::List _aGridItem = std::make_shared<GridItemList>();
  };
  MultilayerItem* Find(int iPageClass);

  std::vector<MultilayerItem> _aGridPagesList;
  Ref<GridPageView> _CurItem;  // shown last
};

}  // namespace vorlix
