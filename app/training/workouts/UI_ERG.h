// The pages of the workouts: all of them, four at a time, and one with all about it. They show and report; the library
// "MyPlans" decides.
#pragma once
#include "app/hud/workout/UI_IntensityButton.h"
#include "app/training/PagedList.h"
#include "app/training/WorkoutDrawing.h"
#include "app/training/editor/EditDialogs.h"
#include "app/training/editor/UI_ERG_CreateLesson.h"
#include "app/training/editor/UI_ERG_IntervalEdit.h"
#include "app/ui/dialogs/DialogWindow.h"
#include "app/ui/texts/SlidingName.h"

namespace vorlix {

/// One workout in the list.
class UI_ERG_List_LessonInfo : public Panel {
 public:
  Child<Button> btn_Lesson{this, ""};
  Child<WorkoutDrawing> m_ChartTool{this, "img_Chart"};
  bool isSetInfo = false;       // it has something to show
  Action<> OnSetImage;          // its page comes near: time for the picture
  Value SettingImageCoroutine;  // whatever the library does for that

  void SetTitle(const std::string& title, float scale) { text_Title.SetText(title, scale); }
  void SetStress(const std::string& stress) { text_Stress->SetText(stress); }
  void SetDuration(const std::string& duration) { text_Duration->SetText(duration); }
  /// A long title slides by.
  void Open() { Panel::Open(), text_Title.Slide(); }
  void ClearChart() { m_ChartTool->ClearChart(); }
  void StopBuild() { text_Title.Stop(), StopSteps(); }
  static void Describe(Description<UI_ERG_List_LessonInfo>& type);

 private:
  SlidingName text_Title{this, "Mask/text_Title", "Mask"};
  Child<Text> text_Stress{this, "DATA_HEAD_STRESS/value"}, text_Duration{this, "DATA_HEAD_DURATION/value"};
};

/// Four of them fill a page, whatever its size.
class UI_Page_ERG_LessonList : public Panel {
 public:
  /// Null where there's none.
  UI_ERG_List_LessonInfo* GetLessonUI(int index) const;
  void StopAll();
  /// Those that have something to show.
  void OpenAllUI();
  void ReleaseAllUI();
  void OnCreated() override;
  void OnFrame() override;
  static void Describe(Description<UI_Page_ERG_LessonList>& type);

 private:
  Child<LayoutGroup> GridLayout{this, ""};
  Children<UI_ERG_List_LessonInfo> list_LessonInfo{this, "{0}", 0};
};

class UI_ERG_LessonList : public PagedList<UI_Page_ERG_LessonList> {
 public:
  Child<Button> btn_Filter{this, "ERG_FILTER_HEAD"}, btn_icon_Filter{this, "ERG_FILTER_HEAD/img_icon_Filter"};
  Child<Button> btn_CreateWorkout{this, "BTN_LABEL_CREATE_WORKOUT"};
  Child<Button> btn_First{this, "Nothing/Button"};  // where there's none yet

  UI_ERG_LessonList() : PagedList("pbp_LessonList", "pbp_LessonList/ViewPort/Content/UI_Page_ERG_LessonList") {}
  void SetFilter(const std::string& name, float scale) { text_Filter.Set(name, scale); }
  UI_Page_ERG_LessonList& AddLessonInfo() { return AddPage(); }
  void Clear(bool isForced);
  void OnCreated() override;
  static void Describe(Description<UI_ERG_LessonList>& type);

 private:
  /// Only that page and its neighbours show something.
  void OnPage(int current);
  ScaledText text_Filter{this, "ERG_FILTER_HEAD"};
};

/// All of a description that's too long for its page.
class DescriptionWindow : public DialogWindow {
 public:
  void SetText(const std::string& text) { m_text->SetText(text); }
  void Open();
  void Close() { SetActive(false); }
  void OnCreated() override;
  static void Describe(Description<DescriptionWindow>& type);

 private:
  Object& GetWindow() const override { return *m_window; }
  Child<> m_window{this, "Bg"};
  Child<Button> m_behind{this, ""}, m_close{this, "Bg/btn_Close"};
  Child<ScrollView> m_scroll{this, "Bg/Scroll View"};
  Child<Text> m_text{this, "Bg/Scroll View/Viewport/Content/text_Description"};
};

class UI_ERG_DetailPage : public Panel {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, btn_Start{this, "BTN_LABEL_START"}, btn_More{this, "btn_more"};
  Child<UI_IntensityButton> btn_AddIntensity{this, "obj_DetailInfo/obj_LessonInfo/TEXT_INTENSITY/btn_AddFTP"};
  Child<UI_IntensityButton> btn_MinusIntensity{this, "obj_DetailInfo/obj_LessonInfo/TEXT_INTENSITY/btn_MinusFTP"};
  Action<int, float, bool> OnStrengthChanged;  // as `WorkoutDrawing::ChangeIntensity`

  void SetTitle(const std::string& title, float scale) { text_Title.Set(title, scale); }
  /// What doesn't fit ends in "More", which opens all of it.
  void SetDescription(const std::string& description, float scale);
  void SetDuration(const std::string& duration) { text_Duration->SetText(duration); }
  void SetStress(const std::string& stress) { text_Stress->SetText(stress); }
  void SetChart(const LessonInfo& lesson);
  /// With the part of the FTP by which it's harder than written, now and on the road. The scale stays as it is.
  void SetFTP(int ftp, float intensity);
  void SetIntensity(int percent);
  void Close();
  void OnCreated() override;
  void OnFrame() override;
  static void Describe(Description<UI_ERG_DetailPage>& type);

 private:
  /// A line for each 100 W, six at least. Gives what the uppermost stands for, in parts of the FTP.
  float SetMaxAndGetNewMaxPower(int ftp, float maxPower);

  ScaledText text_Title{this, "text_Title"}, text_Description{this, "text_Description"};
  Child<Button> btn_SeeMore{this, "text_Description"};
  Child<Text> text_Duration{this, "obj_DetailInfo/obj_LessonInfo/DATA_HEAD_DURATION/value"};
  Child<Text> text_Stress{this, "obj_DetailInfo/obj_LessonInfo/DATA_HEAD_STRESS/value"};
  Child<Text> text_FTP{this, "obj_DetailInfo/obj_LessonInfo/DATA_HEAD_FTP/value"};
  Child<Text> text_Intensity{this, "obj_DetailInfo/obj_LessonInfo/TEXT_INTENSITY/value"};
  Child<LayoutGroup> layout_splitLines{this, "obj_DetailInfo/obj_ChartArea/obj_SplitLine"};
  Child<WorkoutDrawing> m_ChartTool{this, "obj_DetailInfo/obj_ChartArea/obj_Chart"};
  Child<DescriptionWindow> m_more{this, "obj_Description"};
};

/// How a new workout begins.
class UI_ERG_SelectWorkout : public Panel {
 public:
  Child<Button> btn_BlankLesson{this, "btn_Blank"}, btn_BasicLesson{this, "btn_Basic"};
  Child<Button> btn_Cancel{this, "BTN_LABEL_CANCEL"}, btn_BG_Cancel{this, ""};
  static void Describe(Description<UI_ERG_SelectWorkout>& type);
};

class UI_ERG : public Panel {
 public:
  Child<UI_ERG_LessonList> UI_LessonList{this, "UI_ERG_LessonList"};
  Child<UI_ERG_DetailPage> UI_DetailPage{this, "UI_ERG_DetailPage"};
  Child<UI_ERG_IntervalEdit> UI_IntervalEdit{this, "UI_ERG_IntervalEdit"};
  Child<UI_ERG_CreateLesson> UI_CreateLesson{this, "UI_ERG_CreateLesson"};
  Child<UI_ERG_SelectWorkout> UI_SelectWorkout{this, "UI_ERG_SelectWorkout"};
  Child<UI_ERG_DescriptionEdit> UI_DescriptionEdit{this, "UI_ERG_DescriptionEdit"};
  Child<UI_ERG_TextEventEdit> UI_TextEventEdit{this, "UI_ERG_TextEventEdit"};
  std::vector<Sprite> img_icons_Type;  // of the kinds of intervals, in their order
  /// For good: the next one who asks for it gets a new one.
  void Close() { GetObject().Destroy(); }
  static void Describe(Description<UI_ERG>& type);
};

}  // namespace vorlix
