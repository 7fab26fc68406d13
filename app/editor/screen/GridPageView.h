// The editor's list: entries in rows and columns, a page at a time. However many there are, it only has cells for the
// pages that are in sight, and fills them anew while somebody scrolls.
#pragma once
#include "app/editor/screen/GridItem.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {

/// How a page is laid out. Cells are as large as their pattern, and each has its gaps to the right and above.
struct GridShape {
  int rows = 1, columns = 1;
  Vec2 gaps{0, 0};
  bool isHorizontal = false, isLocked = false;
};

class GridPageView : public Component, public DragHandler, public WheelHandler {
 public:
  static constexpr int All = -99;  // in place of a class
  using List = std::shared_ptr<GridItemList>;

  int _showPageCount = 2;         // pages that have cells, at most
  bool _SelKeep = false;          // each class remembers what was chosen in it
  std::vector<int> _SubMenuList;  // classes that aren't seen among all

  /// Shows a class of a list that stays its owner's. The action hears of every click on an entry.
  void f_Init(int iMaxSelNum, int iSortClass, List aGridItem, const GridShape& shape, Action<GridItem&> onClick);
  /// Without entries; the list that it had is emptied too.
  void f_Reset();
  void f_Sort(int shownClass);

  // ---- What's chosen
  void f_ClearCurSelItem();
  /// Notes it for a class, without a click.
  void f_IsSelItem(int itsClass, int64_t id);
  void f_ClearIsSelItem(int itsClass) { f_IsSelItem(itsClass, NothingKept); }
  const GridItemList& f_GetCurSelItem() const { return _aCurSelItem; }
  /// Leaves an entry out of the view of all, or takes it in again.
  void f_SetSubItemList(int64_t id, bool isLeftOut);
  /// Whether any entry has that class, shown or not.
  bool f_CheckClass(int wanted) const;

  // ---- Pages
  int pageCount() const { return _pageCount; }
  int pageIndex() const { return curPageIndex; }  // the first one that has cells
  int cellCount() const { return int(_aCurShowGridItem.size()); }
  void rollPosByPage(int page);
  void rollPosByPageByIndex(int index) { rollPosByPage(index / std::max(cellsMaxCountInPage, 1)); }
  /// All cells, page by page.
  std::vector<GridItem*> GetCells() const;

  void OnBeginDrag(PointerEvent&) override;
  void OnEndDrag(PointerEvent&) override;
  void OnScroll(PointerEvent&) override;
  void OnLateFrame() override;
  static void Describe(Description<GridPageView>& type);

 private:
  static constexpr int64_t NothingKept = -99;
  int GetAxis() const { return m_shape.isHorizontal ? 0 : 1; }
  Vec2 GetPagePlace(int page) const;
  float GetScrolled() const;  // in pages
  float GetLength() const;
  float GetPlaceWithin(float scrolled) const;
  void GlideTo(float scrolled);
  void CreateData();
  void createPageItem();
  void updatePage();
  void UpdateItem();
  void ShowPicks();
  bool IsPicked(const GridItemPtr& record) const;
  void GOClickHandle(Object&, const ccData& cell, const ccData&);

  Child<ScrollView> sr{this, ""};
  Child<Rectangle> content{this, "Viewport/Content"};
  Child<GridItem> itemPrefab{this, "Viewport/Content/Cell"};

  GridShape m_shape;
  Vec2 m_cell{0, 0}, pageSize{0, 0};
  int cellsMaxCountInPage = 0, _pageCount = 0, curPageIndex = 0;
  float m_draggedFrom = 0;
  double m_wheelTime = -1;  // when the wheel was turned, until the list has settled
  std::vector<Ref<Object>> pageList;
  std::vector<std::vector<Ref<GridItem>>> pageItemList;

  int _iMaxSelNum = 1, _iCurClass = All;
  List _aAllGridItem = std::make_shared<GridItemList>();
  GridItemList _aCurShowGridItem, _aCurSelItem;
  std::vector<int64_t> _SubItemList;
  std::map<int, int64_t> _SelDictionary;
  Action<GridItem&> _CallBack_OnClick;
};

}  // namespace vorlix
