// The intervals of a workout side by side, to be taken by hand and put elsewhere.
#pragma once
#include "app/training/WorkoutDrawing.h"
#include "engine/scene/Child.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"

namespace vorlix {

class A_HorizontalLayout;

/// One interval. A mouse takes it at once, a finger by holding it: a quick one scrolls the strip.
class UI_obj_Interval : public Component, public PressHandler, public DragHandler {
 public:
  Child<Button> btn_Edit{this, ""}, btn_Copy{this, "btn_Copy"};

  void Init(A_HorizontalLayout& strip) { m_strip = strip; }
  /// It begins after so many seconds of the workout.
  void Show(const IntervalInfo& interval, int start, int ftp);
  /// In somebody's hand it shows no times of the workout.
  void ShowLifted(bool isLifted);
  bool WasHeld() const { return m_wasHeld; }

  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent&) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  static void Describe(Description<UI_obj_Interval>& type);

 private:
  Step Hold(Vec2 place);

  Child<Image> img_TypeIcon{this, "img_Icon"};
  Child<Text> text_Type{this, "img_Icon/text_Type"}, text_Duration{this, "text_Duration"};
  Child<> obj_ExIntervals{this, "obj_Ex_Intervals"}, obj_Intervals{this, "obj_Intervals"};
  Child<Text> text_TargetPower{this, "obj_Ex_Intervals/text_TargetPower"};
  Child<Text> text_StartPower{this, "obj_Intervals/text_StartTargetPower"};
  Child<Text> text_StartDuration{this, "obj_Intervals/text_StartTargetPower/text_Duration"};
  Child<Text> text_EndPower{this, "obj_Intervals/text_EndTargetPower"};
  Child<Text> text_EndDuration{this, "obj_Intervals/text_EndTargetPower/text_Duration"};
  Child<WorkoutDrawing> m_chart{this, "obj_TimeLine/chartInfo"};
  Child<Text> text_frontTime{this, "obj_TimeLine/img_frontSplit/text_Time"};
  Child<Text> text_behindTime{this, "obj_TimeLine/img_behindSplit/text_Time"};

  Ref<A_HorizontalLayout> m_strip;
  bool m_isDragged = false, m_wasHeld = false;
  Step m_holding;
};

/// Blocks glide to their places when the order changes. The one in somebody's hand follows it in the same frame.
class A_HorizontalLayout : public Component {
 public:
  Action<int, int> OnMoved;  // from which place to which

  void Init(ScrollView& scroll) { m_scroll = scroll; }
  ScrollView& GetScroll() const { return *m_scroll; }
  size_t GetCount() const { return m_blocks.size(); }
  UI_obj_Interval& GetBlock(size_t index) const { return *m_blocks.at(index); }
  /// At the end, at once where it belongs.
  void AddChild(UI_obj_Interval& block);
  void RemoveLast();
  /// The place that a point of the strip belongs to.
  int GetIndexByPositionX(float x) const;
  /// Scrolls it into view.
  void SetContentPositionByChildIndex(int index);

  void Lift(UI_obj_Interval& block, Vec2 pointer);
  bool IsLifted() const { return bool(m_lifted); }
  void Carry(Vec2 pointer) { m_pointer = pointer; }  // on the canvas
  void Drop();
  void OnFrame() override;
  static void Describe(Description<A_HorizontalLayout>& type);

 private:
  float GetRoom() const;  // that the strip has beyond the view; below 0 it's shorter
  float GetPlace(int index) const;
  void ScrollAtEdges();

  Ref<ScrollView> m_scroll;
  std::vector<Ref<UI_obj_Interval>> m_blocks;
  Ref<UI_obj_Interval> m_lifted;
  int m_from = 0;
  Vec2 m_pointer{0, 0};
};

}  // namespace vorlix
