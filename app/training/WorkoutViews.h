// The pages of the workouts: all of them, four at a time, and one with all about it. They show and report; `WorkoutPage`
// decides.
#pragma once
#include "app/hud/UI_IntensityButton.h"
#include "app/training/WorkoutDrawing.h"
#include "app/ui/UIScroll_PageByPage.h"

namespace vorlix {

/// One workout in the list.
class UI_ERG_List_LessonInfo : public Component {
 public:
  Child<Button> btn_Lesson{this, ""};
  void Show(const std::string& title, const std::string& duration, const std::string& stress, const std::string& steps);
  static void Describe(Description<UI_ERG_List_LessonInfo>& type);

 private:
  Child<Text> text_Title{this, "Mask/text_Title"};
  Child<Text> text_Stress{this, "DATA_HEAD_STRESS/value"};
  Child<Text> text_Duration{this, "DATA_HEAD_DURATION/value"};
  Child<WorkoutDrawing> m_chart{this, "img_Chart"};
};

class UI_ERG_LessonList : public Component {
 public:
  static constexpr int PerPage = 4;
  Child<Button> btn_Filter{this, "ERG_FILTER_HEAD"}, btn_icon_Filter{this, "ERG_FILTER_HEAD/img_icon_Filter"};
  Child<Button> btn_CreateWorkout{this, "BTN_LABEL_CREATE_WORKOUT"};

  void SetFilter(const std::string& name) { text_Filter->SetText(name); }
  /// Makes room for so many workouts; those of before are gone.
  void SetCount(int count);
  UI_ERG_List_LessonInfo& GetLessonUI(int index) const { return *m_entries.at(size_t(index)); }
  static void Describe(Description<UI_ERG_LessonList>& type);

 private:
  Child<Text> text_Filter{this, "ERG_FILTER_HEAD"};
  Child<UIScroll_PageByPage> ScrollPage{this, "pbp_LessonList"};
  Child<> obj_UI_Page_LessonInfo{this, "pbp_LessonList/ViewPort/Content/UI_Page_ERG_LessonList"};
  Ref<Object> m_pattern;
  std::vector<Ref<UI_ERG_List_LessonInfo>> m_entries;
};

class UI_ERG_DetailPage : public Component {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_Start{this, "BTN_LABEL_START"}, btn_More{this, "btn_more"};
  Child<Button> btn_AddIntensity{this, "obj_DetailInfo/obj_LessonInfo/TEXT_INTENSITY/btn_AddFTP"};
  Child<Button> btn_MinusIntensity{this, "obj_DetailInfo/obj_LessonInfo/TEXT_INTENSITY/btn_MinusFTP"};

  void SetTitle(const std::string& title) { text_Title->SetText(title); }
  void SetDescription(const std::string& words) { text_Description->SetText(words); }
  void SetInfo(const std::string& duration, const std::string& stress, int ftp);
  /// In percent of the FTP.
  void SetIntensity(int percent);
  void SetChart(const std::string& steps, int ftp);
  static void Describe(Description<UI_ERG_DetailPage>& type);

 private:
  Child<Text> text_Title{this, "text_Title"}, text_Description{this, "text_Description"};
  Child<Text> text_Duration{this, "obj_DetailInfo/obj_LessonInfo/DATA_HEAD_DURATION/value"};
  Child<Text> text_Stress{this, "obj_DetailInfo/obj_LessonInfo/DATA_HEAD_STRESS/value"};
  Child<Text> text_FTP{this, "obj_DetailInfo/obj_LessonInfo/DATA_HEAD_FTP/value"};
  Child<Text> text_Intensity{this, "obj_DetailInfo/obj_LessonInfo/TEXT_INTENSITY/value"};
  Child<WorkoutDrawing> m_chart{this, "obj_DetailInfo/obj_ChartArea/obj_Chart"};
};

}  // namespace vorlix
