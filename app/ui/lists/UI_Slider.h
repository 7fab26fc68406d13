// A carousel without end: three pages side by side that are used again and again. Whoever derives from it fills them.
//
//   class UI_Slider_Routes : public UI_Slider<RoutePage> {
//     bool CheckBeforeChangePage(int mode) override { return m_index + mode >= 0 && m_index + mode < m_count; }
//     void OnNextMiddleObj(int mode, RoutePage& page) override { m_index += mode, page.Show(m_routes[m_index]); }
//   };
//
//   <Object component="UI_Slider_Routes">
//     <Object name="obj_Slider"><Object component="RoutePage"/> … three of them … </Object>
//     <Button name="btn_leftPage"/><Button name="btn_rightPage"/>
//   </Object>
#pragma once
#include "engine/reflect/Value.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"

namespace vorlix {

/// One of the three pages. It's a place for a record, not the record.
class UI_Slider_ObjBase : public Component {
 public:
  Value ID;  // of the record that it shows, so that it needn't be filled twice
  int Index = 0;
  Ref<Rectangle> Rect;
  bool IsInitialized = false;

  virtual void Init(int index, float width, float height);
  virtual void Open() { SetActive(true); }
  virtual void Close() { SetActive(false); }
  void SetID(Value id) { ID = std::move(id); }
  static void Describe(Description<UI_Slider_ObjBase>& type);
};

/// How the strip moves, whatever is on its pages.
class UI_SliderStrip : public Widget, public DragHandler {
 public:
  virtual void Init(float width, float height);
  void Open() { SetActive(true); }
  void Close();
  /// Fills all three again, where they are.
  void InitMiddle() { SetSliderObj(0); }
  void ChangeLeftPage() { PressArrow(-1); }
  void ChangeRightPage() { PressArrow(1); }
  // Also while it's still gliding.
  bool SpeedMoveLeftPage() { return Move(-1); }
  bool SpeedMoveRightPage() { return Move(1); }
  /// Hears of each press on an arrow: -1 left, 1 right.
  void SetChangePageEvent(Action<int> action);
  void IsBtnPageActive(bool isActive);
  void SetBtnLeftActive(bool isActive) { btn_LeftPage->SetActive(isActive); }
  void SetBtnRightActive(bool isActive) { btn_RightPage->SetActive(isActive); }
  void SetBtnLeftColor(Colour colour) { btn_LeftPage->Get<Image>()->SetColour(colour); }
  void SetBtnRightColor(Colour colour) { btn_RightPage->Get<Image>()->SetColour(colour); }
  void SetPause(bool isPaused) { m_isPause = isPaused; }
  void SetDragLock(bool isLocked) { m_isDragLock = isLocked; }
  bool IsDragging() const { return m_isDragging; }
  bool IsMove() const { return m_isMove; }
  bool IsBtnPageLock() const { return m_isBtnPageLock; }
  void OnGetDragMovement(float distance);

  void OnFixedStep() override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  Touch TouchAt(Vec2 point, const ::vorlix::Rect& area) const override {
    return area.Contains(point) ? Touch::Caught : Touch::Through;
  }
  static void Describe(Description<UI_SliderStrip>& type);

 protected:
  enum Role { Left, Middle, Right };
  UI_Slider_ObjBase& GetPage(Role role) const { return *m_pages[role]; }
  /// -1 to the left, 1 to the right.
  virtual bool CheckBeforeChangePage(int /*mode*/) { return true; }
  virtual void FillPage(Role role, int mode) = 0;
  virtual void PageInPlace(Role role) = 0;  // the strip has come to rest
  virtual void PageLeaves(Role role) = 0;   // before it gets another role

  int Sensitivity = 1000;  // units a second from which a swipe always turns the page
  float rectWidth = 0, rectHeight = 0;

 private:
  void SetSliderObj(int mode);
  void PressArrow(int mode);
  bool Move(int mode);
  void TellInPlace();
  void FollowWindow();

  Child<Button> btn_LeftPage{this, "btn_leftPage"}, btn_RightPage{this, "btn_rightPage"};
  Child<> obj_Slider{this, "obj_Slider"};
  Ref<Rectangle> rect_SliderContent;
  Ref<UI_Slider_ObjBase> m_pages[3];  // by role
  Vec2 m_target{0, 0}, m_dragStart{0, 0}, m_ownSize{0, 0};
  double m_recordTime = 0;
  bool m_isMove = false, m_isDragging = false, m_isPause = false, m_isDragLock = false, m_isBtnPageLock = false;
};

/// With pages of one kind. The mode is -1 or 1 for a move, 0 when they're filled where they are.
template <class T>
class UI_Slider : public UI_SliderStrip {
 protected:
  T& LeftPage() const { return static_cast<T&>(GetPage(Left)); }
  T& MiddlePage() const { return static_cast<T&>(GetPage(Middle)); }
  T& RightPage() const { return static_cast<T&>(GetPage(Right)); }

  virtual void OnNextLeftObj(T&) {}
  virtual void OnNextRightObj(T&) {}
  virtual void OnNextMiddleObj(int /*mode*/, T&) {}
  virtual void OnLeftInPlace(T&) {}
  virtual void OnRightInPlace(T&) {}
  virtual void OnMiddleInPlace(T&) {}
  virtual void OnLeftObjLeave(T&) {}
  virtual void OnRightObjLeave(T&) {}
  virtual void OnMiddleObjLeave(T&) {}

 private:
  void FillPage(Role role, int mode) final {
    role == Left    ? OnNextLeftObj(LeftPage())
    : role == Right ? OnNextRightObj(RightPage())
                    : OnNextMiddleObj(mode, MiddlePage());
  }
  void PageInPlace(Role role) final {
    role == Left    ? OnLeftInPlace(LeftPage())
    : role == Right ? OnRightInPlace(RightPage())
                    : OnMiddleInPlace(MiddlePage());
  }
  void PageLeaves(Role role) final {
    role == Left    ? OnLeftObjLeave(LeftPage())
    : role == Right ? OnRightObjLeave(RightPage())
                    : OnMiddleObjLeave(MiddlePage());
  }
};

}  // namespace vorlix
