// The intervals of a workout side by side, to be taken by hand and put elsewhere.
#pragma once
#include "app/ui/lists/RowList.h"
#include "app/ui/texts/ScaledText.h"
#include "engine/ui/Controls.h"
#include "engine/ui/ScrollView.h"
#include "sport/workouts/LessonInfo.h"

namespace vorlix {

class A_HorizontalLayout;

/// One interval. A mouse takes it at once, a finger by holding it: a quick one scrolls the strip.
class UI_obj_Interval : public Component, public PressHandler, public DragHandler {
 public:
  Child<Button> btn_Edit{this, ""}, btn_Copy{this, "btn_Copy"};
  Child<Rectangle> Rect{this, ""};
  Action<> OnBeforeDragBegin, OnAfterDragBegin, OnDragging, OnDragEnd;  // while it's in somebody's hand
  int i_startTime = 0, i_endTime = 0;                                   // seconds of the workout

  void Init(A_HorizontalLayout& strip) { m_strip = strip; }
  void SetType(const std::string& type, float scale) { text_Type.Set(type, scale); }
  /// Behind the type.
  void SetRepeat(int count) { text_Type->SetText(fmt::format("{}(x{})", text_Type->GetText(), count)); }
  void SetTypeIcon(Sprite icon) { img_TypeIcon->SetSprite(std::move(icon)); }
  void SetDuration(const std::string& duration) { text_Duration->SetText(duration); }

  // One power for all of it, or two.
  void SetExIntervals() { obj_ExIntervals->SetActive(true), obj_Intervals->SetActive(false); }
  void SetTargetPower(const std::string& power, float scale) { text_TargetPower.Set(power, scale); }
  void SetIntervals() { obj_ExIntervals->SetActive(false), obj_Intervals->SetActive(true); }
  void SetStartPower(const std::string& power) { text_StartPower->SetText(power); }
  void SetStartDuration(const std::string& duration) { text_StartDuration->SetText(duration); }
  void SetEndPower(const std::string& power) { text_EndPower->SetText(power); }
  void SetEndDuration(const std::string& duration) { text_EndDuration->SetText(duration); }

  /// Seconds of the workout. Only the first interval tells where it begins.
  void SetBarTime(int front, int behind);
  static std::string GetTimeText(int seconds);
  void ControlTextTimeDisplay(bool isShown);
  void SetChart(const std::vector<ChartInfo>& pieces);
  /// It stays where it is, whatever its place in the strip.
  void SetLayoutIgnore(bool isIgnored) { m_isIgnored = isIgnored; }
  bool IsLayoutIgnored() const { return m_isIgnored; }
  void ShowLifted(bool isLifted);

  void OnCreated() override { m_pieces.Init(*rect_TimeLine); }
  void OnPointerDown(PointerEvent& event) override;
  void OnPointerUp(PointerEvent&) override;
  void OnBeginDrag(PointerEvent& event) override;
  void OnDrag(PointerEvent& event) override;
  void OnEndDrag(PointerEvent& event) override;
  static void Describe(Description<UI_obj_Interval>& type);

 private:
  Step Hold(Vec2 place);

  Child<Image> img_TypeIcon{this, "img_Icon"};
  Child<Text> text_Duration{this, "text_Duration"};
  Child<> obj_ExIntervals{this, "obj_Ex_Intervals"}, obj_Intervals{this, "obj_Intervals"};
  ScaledText text_Type{this, "img_Icon/text_Type"}, text_TargetPower{this, "obj_Ex_Intervals/text_TargetPower"};
  Child<Text> text_StartPower{this, "obj_Intervals/text_StartTargetPower"};
  Child<Text> text_StartDuration{this, "obj_Intervals/text_StartTargetPower/text_Duration"};
  Child<Text> text_EndPower{this, "obj_Intervals/text_EndTargetPower"};
  Child<Text> text_EndDuration{this, "obj_Intervals/text_EndTargetPower/text_Duration"};
  Child<> rect_TimeLine{this, "obj_TimeLine/obj_Chart"};
  Child<Text> text_frontTime{this, "obj_TimeLine/img_frontSplit/text_Time"};
  Child<Text> text_behindTime{this, "obj_TimeLine/img_behindSplit/text_Time"};
  RowList<Image> m_pieces;

  Ref<A_HorizontalLayout> m_strip;
  bool m_isDragged = false, m_isIgnored = false;
  Step m_holding;
};

/// Blocks glide to their places when the order changes. The one in somebody's hand follows it in the same frame.
class A_HorizontalLayout : public Component {
 public:
  float spacing = 24, height = 45;  // between the blocks; above the middle, for the times stand below
  Action<int, int> OnCarried;       // the block in somebody's hand is over another place: from which one to which

  void Init(ScrollView& scroll) { m_scroll = scroll; }
  ScrollView& GetScroll() const { return *m_scroll; }
  int GetCount() const { return int(m_blocks.size()); }
  /// Null where there's none.
  UI_obj_Interval* GetBlock(int index) const;
  /// At once where it belongs; -1 is the end.
  void AddChild(UI_obj_Interval& block, int siblingIndex);
  void Clear();
  void SetChildSiblingIndex(const Rectangle& block, int siblingIndex);
  void SetChildSiblingIndex(int childIndex, int targetIndex);
  /// The block at a point of the strip; -1 where there's none.
  int GetIndexByPositionX(float x) const;
  /// Scrolls it into view.
  void SetContentPositionByChildIndex(int index);
  /// As wide as it has to be now.
  void FitWidth();
  /// All blocks at once where they belong.
  void PlaceBlocks();

  void Lift(UI_obj_Interval& block, Vec2 pointer);
  bool IsLifted() const { return bool(m_lifted); }
  void Carry(Vec2 pointer) { m_pointer = pointer; }  // on the canvas
  void Drop();
  void OnFrame() override;
  static void Describe(Description<A_HorizontalLayout>& type);

 private:
  float GetRoom() const;  // that the strip has beyond the view; below 0 it's shorter
  Vec2 GetTargetPosition(bool isFirst, Vec2 frontPosition, Vec2 frontSize) const;
  /// Where each block belongs.
  std::vector<Vec2> GetPlaces() const;
  void ScrollAtEdges();
  void FollowHand();

  Ref<ScrollView> m_scroll;
  std::vector<Ref<UI_obj_Interval>> m_blocks;
  Ref<UI_obj_Interval> m_lifted;
  Vec2 m_pointer{0, 0};
};

}  // namespace vorlix
