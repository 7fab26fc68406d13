// The page on which a workout is put together.
#pragma once
#include "app/training/editor/IntervalStrip.h"

namespace vorlix {

class UI_ERG_CreateLesson : public Component {
 public:
  Child<Button> btn_Close{this, "BTN_LABEL_CANCEL"}, btn_CreateLesson{this, "BTN_LABEL_CREATE"};
  Child<Button> btn_DescriptionEdit{this, "btn_DescriptionEdit"};
  Child<Button> btn_icon_DescriptionEdit{this, "btn_DescriptionEdit/btn_icon_Edit"};
  Child<Button> btn_Middle_AddInterval{this, "obj_IntervalArea/btn_AddInterval"};
  Child<Button> btn_AddInterval{this, "btn_NewInterval"}, btn_Preview{this, "btn_Preview"};
  // Which interval, counted from 0.
  Action<int> OnEdit, OnCopy;
  Action<int, int> OnMove;  // from which place to which

  void SetTitle(const std::string& title) { text_Title->SetText(title); }
  void SetAuthor(const std::string& author) { text_Author->SetText(author); }
  /// All of them, with length and stress of the whole.
  void ShowIntervals(const std::vector<IntervalInfo>& intervals, int ftp);
  void ScrollTo(int index) { content_LayoutController->SetContentPositionByChildIndex(index); }
  void OnCreated() override;
  static void Describe(Description<UI_ERG_CreateLesson>& type);

 private:
  void AddInterval();
  int IndexOf(const UI_obj_Interval& block) const;

  Child<Text> text_Title{this, "btn_DescriptionEdit/text_DescriptionEdit"};
  Child<Text> text_Author{this, "DATA_HEAD_AUTHOR/value"}, text_Duration{this, "DATA_HEAD_DURATION/value"};
  Child<Text> text_Stress{this, "DATA_HEAD_STRESS/value"};
  Child<ScrollView> scroll_IntervalList{this, "obj_IntervalArea/IntervalEditScrollList"};
  Child<A_HorizontalLayout> content_LayoutController{this, "obj_IntervalArea/IntervalEditScrollList/Viewport/Content"};
  Child<> obj_Interval{this, "obj_IntervalArea/IntervalEditScrollList/Viewport/Content/obj_Interval"};
};

}  // namespace vorlix
