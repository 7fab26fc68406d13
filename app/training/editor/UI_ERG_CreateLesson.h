// The page on which a workout is put together.
#pragma once
#include "app/training/editor/IntervalStrip.h"
#include "app/ui/Panel.h"

namespace vorlix {

class UI_ERG_CreateLesson : public Panel {
 public:
  Child<Button> btn_Close{this, "BTN_LABEL_CANCEL"}, btn_CreateLesson{this, "BTN_LABEL_CREATE"};
  Child<Button> btn_DescriptionEdit{this, "btn_DescriptionEdit"};
  Child<Button> btn_icon_DescriptionEdit{this, "btn_DescriptionEdit/btn_icon_Edit"};
  Child<Button> btn_Middle_AddInterval{this, "obj_IntervalArea/btn_AddInterval"};
  Child<Button> btn_AddInterval{this, "btn_NewInterval"}, btn_Preview{this, "btn_Preview"};

  void Close();
  void SetTitle(const std::string& title, float scale) { text_Title.Set(title, scale); }
  void SetAuthor(const std::string& author, float scale) { text_Author.Set(author, scale); }
  void SetDuration(const std::string& duration, float scale) { text_Duration.Set(duration, scale); }
  void SetStress(const std::string& stress, float scale) { text_Stress.Set(stress, scale); }

  /// Before the one with that index; -1 is the end.
  UI_obj_Interval& AddInterval(int index);
  /// Null where there's none.
  UI_obj_Interval* GetIntervalUI(int index) const { return content_LayoutController->GetBlock(index); }
  int GetIndexByPosition(float x) const { return content_LayoutController->GetIndexByPositionX(x); }
  /// With the times of all between.
  void ChangeUIIndex(int uiIndex, int targetIndex);
  void SetIntervalUIIndex(const Rectangle& block, int index) {
    content_LayoutController->SetChildSiblingIndex(block, index);
  }
  void ResetPosition() { content_LayoutController->PlaceBlocks(); }
  void SetFirstContentPosition() { ScrollTo(0); }
  void ScrollTo(int index) { content_LayoutController->SetContentPositionByChildIndex(index); }
  void UpdateScrollField() { content_LayoutController->FitWidth(); }
  void ClearContent() { content_LayoutController->Clear(); }

  void OnCreated() override;
  static void Describe(Description<UI_ERG_CreateLesson>& type);

 private:
  ScaledText text_Title{this, "btn_DescriptionEdit/text_DescriptionEdit"};
  ScaledText text_Author{this, "DATA_HEAD_AUTHOR/value"}, text_Duration{this, "DATA_HEAD_DURATION/value"},
      text_Stress{this, "DATA_HEAD_STRESS/value"};
  Child<ScrollView> scroll_IntervalList{this, "obj_IntervalArea/IntervalEditScrollList"};
  Child<A_HorizontalLayout> content_LayoutController{this, "obj_IntervalArea/IntervalEditScrollList/Viewport/Content"};
  Child<> obj_Interval{this, "obj_IntervalArea/IntervalEditScrollList/Viewport/Content/obj_Interval"};
};

}  // namespace vorlix
