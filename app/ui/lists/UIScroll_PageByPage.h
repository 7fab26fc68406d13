// Shows one page of several at a time; a swipe or an arrow leads to its neighbours, and dots say where one is.
//
//   <Object name="List" component="UIScroll_PageByPage">
//     <Mask2D name="ViewPort"><Object name="Content" rect="left 0 0"/></Mask2D>
//     <Object name="PageInfo" rect="bottom centre 0 48">
//       <Button name="btn_leftPage" …/><Button name="btn_rightPage" …/>
//     </Object>
//   </Object>
#pragma once
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

class UIScroll_PageByPage : public Widget, public DragHandler {
 public:
  /// The page that's now in view, and its place in the list.
  Event<int, Rectangle&> OnChangePage;

  /// Begins anew, with the pages that the template gave it.
  void Init();
  void AddPage(Rectangle& page);
  void RemovePage(int index);
  void RemovePage(Rectangle& page) { RemovePage(GetPageIndex(page)); }
  /// All but two.
  void RemovePageToTargetCount(int count);
  void RemoveALLPage();
  /// Destroys all pages but those of the template, and forgets these.
  void ClearAll();

  int GetPageCount() const { return int(m_pages.size()); }
  int GetCurrentPage() const { return m_current; }
  int GetPageIndex(const Rectangle& page) const;  // -1 when it's no page here
  Rectangle* GetIndexPage(int index) const;

  void ChangeToNextPage() { ChangePage(m_current + 1); }
  void ChangeToPreviousPage() { ChangePage(m_current - 1); }
  void ClickRightButton() { ChangeToNextPage(); }
  void ClickLeftButton() { ChangeToPreviousPage(); }
  /// At once, without gliding there.
  void ChangeToPageDirectly(int index);
  void ActiveCurrentPageEvent();
  /// The dots and the arrows, as they belong to the page in view.
  void FitRow();
  void ShowArrows();
  void LockDrag() { m_isLocked = true; }
  void UnlockDrag() { m_isLocked = false; }
  bool IsDragging() const { return m_isDragging; }
  /// Pushes the pages aside, as a drag does.
  void OnGetDragMovement(float distance) { m_content->SetX(m_content->GetPosition().x + distance); }
  /// A page's dot changes to that look, a part of the way each fixed step.
  void Switch(int index, Image& indicator, Vec2 size, Colour colour);

  void OnCreated() override;
  void OnDisabled() override { ClearAll(); }
  void OnFixedStep() override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  Touch TouchAt(Vec2 point, const Rect& area) const override {
    return area.Contains(point) ? Touch::Caught : Touch::Through;
  }
  static void Describe(Description<UIScroll_PageByPage>& type);

 private:
  struct PageObject {
    Ref<Rectangle> page;
    Ref<Image> indicator;
    Vec2 size{0, 0};  // the look that the indicator should have
    Colour colour;
    bool isSettled = true;
  };
  void ChangePage(int next);
  bool IsStaticPage(const Rectangle& page) const;
  Vec2 GetPlace() const { return {-m_viewPort->GetWidth() * float(m_current), 0}; }  // of the content
  void PlacePage(int index);
  void FollowViewPort();
  void PlaceIndicator(int index);
  int CountDots() const;
  void PlaceDots();
  void ShowIndicator(int index);
  static void MoveIndicator(PageObject& page, float share);

  Child<Rectangle> m_viewPort{this, "ViewPort"}, m_content{this, "ViewPort/Content"};
  Child<Rectangle> m_pageInfo{this, "PageInfo", Optional};
  Child<Button> m_left{this, "PageInfo/btn_leftPage", Optional}, m_right{this, "PageInfo/btn_rightPage", Optional};

  // By the template
  bool IsStatic = false;                                // pages added later stay too
  int Sensitivity = 1000;                               // units a second from which a swipe always turns the page
  int FirstDisplayCount = 0, DisplayPageInfoCount = 0;  // the page shown first; pages from which there are dots
  std::vector<Ref<Rectangle>> AdvancedPageList;
  int specialIndex = -1;
  Sprite specialSprite;
  Ref<Image> obj_PageInfo;  // a dot
  bool m_IsShow_Btn_LeftRight = true;

  std::vector<PageObject> m_pages;
  int m_current = 0;
  Vec2 m_pageSize{0, 0};
  bool m_isLocked = false, m_isDragging = false;
  double m_dragStart = 0;
};

}  // namespace vorlix
