// The pages of the workouts: all of them, four at a time, and one with all about it. They show and report; the library
// "MyPlans" decides.
#pragma once
#include "app/hud/workout/UI_IntensityButton.h"
#include "app/training/EntryPages.h"
#include "app/training/WorkoutDrawing.h"
#include "app/training/editor/EditDialogs.h"
#include "app/training/editor/UI_ERG_CreateLesson.h"
#include "app/training/editor/UI_ERG_IntervalEdit.h"
#include "app/ui/texts/SlidingName.h"

namespace vorlix {

/// One workout in the list.
class UI_ERG_List_LessonInfo : public Component {
 public:
  Child<Button> btn_Lesson{this, ""};
  void Show(const std::string& title, const LessonInfo& lesson, int ftp);
  static void Describe(Description<UI_ERG_List_LessonInfo>& type);

 private:
  SlidingName text_Title{this, "Mask/text_Title", "Mask"};
  Child<Text> text_Stress{this, "DATA_HEAD_STRESS/value"};
  Child<Text> text_Duration{this, "DATA_HEAD_DURATION/value"};
  Child<WorkoutDrawing> m_chart{this, "img_Chart"};
};

/// Four of them fill a page, whatever its size.
class UI_Page_ERG_LessonList : public Component {
 public:
  void OnFrame() override;
  static void Describe(Description<UI_Page_ERG_LessonList>& type);

 private:
  Child<LayoutGroup> GridLayout{this, ""};
};

class UI_ERG_LessonList : public Component {
 public:
  Child<Button> btn_Filter{this, "ERG_FILTER_HEAD"}, btn_icon_Filter{this, "ERG_FILTER_HEAD/img_icon_Filter"};
  Child<Button> btn_CreateWorkout{this, "BTN_LABEL_CREATE_WORKOUT"};
  Child<Button> btn_First{this, "Nothing/Button"};  // where there's none yet

  void SetFilter(const std::string& name) { text_Filter->SetText(name); }
  /// Makes room for so many workouts; those of before are gone.
  void SetCount(int count) {
    m_entries.SetCount(*ScrollPage, *obj_UI_Page_LessonInfo, count);
    m_nothing->SetActive(count == 0);
  }
  UI_ERG_List_LessonInfo& GetLessonUI(int index) const { return m_entries.At(index); }
  static void Describe(Description<UI_ERG_LessonList>& type);

 private:
  Child<Text> text_Filter{this, "ERG_FILTER_HEAD"};
  Child<> m_nothing{this, "Nothing"};
  Child<UIScroll_PageByPage> ScrollPage{this, "pbp_LessonList"};
  Child<> obj_UI_Page_LessonInfo{this, "pbp_LessonList/ViewPort/Content/UI_Page_ERG_LessonList"};
  EntryPages<UI_ERG_List_LessonInfo> m_entries;
};

class UI_ERG_DetailPage : public Component {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_Start{this, "BTN_LABEL_START"}, btn_More{this, "btn_more"};
  Child<UI_IntensityButton> btn_AddIntensity{this, "obj_DetailInfo/obj_LessonInfo/TEXT_INTENSITY/btn_AddFTP"};
  Child<UI_IntensityButton> btn_MinusIntensity{this, "obj_DetailInfo/obj_LessonInfo/TEXT_INTENSITY/btn_MinusFTP"};

  /// What doesn't fit ends in "More", which opens all of it.
  void Show(const std::string& title, const std::string& description, const LessonInfo& lesson, int ftp);
  /// A part of the FTP. The scale stays as it is.
  void SetIntensity(float intensity);
  void OnCreated() override;
  void OnFrame() override;
  static void Describe(Description<UI_ERG_DetailPage>& type);

 private:
  void SetLineCount(int count);

  Child<Text> text_Title{this, "text_Title"}, text_Description{this, "text_Description"};
  Child<Button> btn_SeeMore{this, "text_Description"};
  Child<Text> text_Duration{this, "obj_DetailInfo/obj_LessonInfo/DATA_HEAD_DURATION/value"};
  Child<Text> text_Stress{this, "obj_DetailInfo/obj_LessonInfo/DATA_HEAD_STRESS/value"};
  Child<Text> text_FTP{this, "obj_DetailInfo/obj_LessonInfo/DATA_HEAD_FTP/value"};
  Child<Text> text_Intensity{this, "obj_DetailInfo/obj_LessonInfo/TEXT_INTENSITY/value"};
  Child<LayoutGroup> layout_splitLines{this, "obj_DetailInfo/obj_ChartArea/obj_SplitLine"};
  Child<WorkoutDrawing> m_chart{this, "obj_DetailInfo/obj_ChartArea/obj_Chart"};
  Child<> route_detail_DetailPage{this, "obj_Description"};
  Child<Button> btn_route_detail_BG_Close{this, "obj_Description"},
      btn_route_detail_Close{this, "obj_Description/Bg/btn_Close"};
  Child<Text> text_MoreDescription{this, "obj_Description/Bg/Scroll View/Viewport/Content/text_Description"};
  LessonInfo m_lesson;
};

/// How a new workout begins.
class UI_ERG_SelectWorkout : public Component {
 public:
  Child<Button> btn_BlankLesson{this, "btn_Blank"}, btn_BasicLesson{this, "btn_Basic"};
  Child<Button> btn_Cancel{this, "BTN_LABEL_CANCEL"}, btn_BG_Cancel{this, ""};
  static void Describe(Description<UI_ERG_SelectWorkout>& type);
};

class UI_ERG : public Component {
 public:
  Child<UI_ERG_LessonList> UI_LessonList{this, "UI_ERG_LessonList"};
  Child<UI_ERG_DetailPage> UI_DetailPage{this, "UI_ERG_DetailPage"};
  Child<UI_ERG_IntervalEdit> UI_IntervalEdit{this, "UI_ERG_IntervalEdit"};
  Child<UI_ERG_CreateLesson> UI_CreateLesson{this, "UI_ERG_CreateLesson"};
  Child<UI_ERG_SelectWorkout> UI_SelectWorkout{this, "UI_ERG_SelectWorkout"};
  Child<UI_ERG_DescriptionEdit> UI_DescriptionEdit{this, "UI_ERG_DescriptionEdit"};
  Child<UI_ERG_TextEventEdit> UI_TextEventEdit{this, "UI_ERG_TextEventEdit"};
  static void Describe(Description<UI_ERG>& type);
};

}  // namespace vorlix
