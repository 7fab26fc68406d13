// The pages of the training plans: all of them, three at a time, and one with its workouts. They show and report; the
// library "MyPlans" decides.
#pragma once
#include "app/training/EntryPages.h"
#include "app/training/plans/PlanCarousel.h"
#include "app/training/plans/PlanDialogs.h"
#include "app/ui/controls/UI_ProgressBar.h"
#include "app/ui/dialogs/UI_SeeMorePage.h"

namespace vorlix {

/// What's known of a plan, in the list and on its own page. Figures without a text aren't there.
struct PlanFigures {
  std::string Title, Description;
  std::string Weeks, Workouts, Stress, Rate, Time, FTP;
  std::string Zones;  // shares of easy, firm and hard riding: "72,18,10"
  bool IsEnrolled = false, IsRecommended = false;
  static void Describe(vorlix::Description<PlanFigures>& type);
};

/// One plan in the list.
class UI_Plans_List_PlanInfo : public Component {
 public:
  Child<Button> btn_PlanInfo{this, ""};
  void Show(const PlanFigures& plan);
  static void Describe(Description<UI_Plans_List_PlanInfo>& type);

 private:
  Child<Text> text_Desc{this, "text_Desc"};
};

class UI_Plans_PlanList : public Component {
 public:
  Child<Button> btn_Again{this, "Nothing/Button"};  // where there's none
  void SetCount(int count) {
    m_entries.SetCount(*ScrollPage, *m_obj_UI_Page_PlanList, count);
    m_nothing->SetActive(count == 0);
  }
  UI_Plans_List_PlanInfo& GetPlanInfoUI(int index) const { return m_entries.At(index); }
  static void Describe(Description<UI_Plans_PlanList>& type);

 private:
  Child<UIScroll_PageByPage> ScrollPage{this, "pbp_PlanList"};
  Child<> m_nothing{this, "Nothing"};
  Child<> m_obj_UI_Page_PlanList{this, "pbp_PlanList/ViewPort/Content/UI_Page_Plans_PlanList"};
  EntryPages<UI_Plans_List_PlanInfo> m_entries;
};

class UI_Plans_DetailPage : public Component {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, BTN_Other_Menu{this, "BTN_Other_Menu"};
  Child<Button> btn_Enroll{this, "BTN_LABEL_ENROLL"}, btn_Start{this, "BTN_LABEL_START"};
  Child<Button> BTN_LABEL_REST_DAY{this, "BTN_LABEL_REST_TODAY"};
  Child<Button> btn_StartDate{this, "table_workout/img_titleBg/btn_startDate"};

  void Show(const PlanFigures& plan);
  /// Without one the plan isn't in the calendar yet.
  void SetStartDate(const std::string& date);
  /// A button for each workout: "6/11" is a day, "3" just the third one.
  void CreateWorkoutSlider(const std::vector<PlanWorkoutDetail>& workouts, const std::vector<std::string>& days,
                           const std::vector<std::string>& rates);
  void SetOnePageButtonState(int index, int state);
  void SelectLessonUIShow(int index);
  int GetSelectedWorkoutIndex() const { return m_selectedNumber; }
  void OnCreated() override;
  static void Describe(Description<UI_Plans_DetailPage>& type);

 private:
  static constexpr int DaysPerPage = 12;
  void Highlight(int index);
  Object& AddDay(Object& group, const std::string& day);

  Child<> m_card{this, "table_plan"};
  Child<Text> text_Plan_Dest{this, "table_plan/text_Desc"};
  Child<Button> btn_SeeMore{this, "table_plan/text_Desc"}, Btn_Plan_Performance{this, "table_plan/Btn_HEAD_PERF"};
  Child<UI_SeeMorePage> table_seemMore{this, "table_seeMore"};
  Child<Text> text_Title_workout{this, "table_workout/img_titleBg/text_IndexTitle"};
  Child<Text> text_StartDate{this, "table_workout/img_titleBg/btn_startDate/DATA_HEAD_PLAN_STARTS/value"};
  Child<Button> btn_LeftPage_workout{this, "table_workout/btn_leftPage"},
      btn_RightPage_workout{this, "table_workout/btn_rightPage"};
  Child<UIScroll_PageByPage> ScrollPage_pageNumber{this, "table_workout/pageNumbers/pbp_PlanList"};
  Child<> btn_group_pageNumber{this, "table_workout/pageNumbers/btnNumberGroup"};
  Child<UI_Slider_PlanInfo_WorkoutInfo> m_slider_workoutInfo{this, "table_workout/Content/UI_Slider_WorkoutInfo"};
  std::vector<Ref<Button>> m_pageButtons;
  int m_selectedNumber = 0;
};

class UI_Plans : public Component {
 public:
  Child<UI_Plans_PlanList> UI_PlanList{this, "UI_Plans_PlanList"};
  Child<UI_Plans_DetailPage> UI_DetailPage{this, "UI_Plans_DetailPage"};
  Child<UI_Plans_Enrollment> UI_Enrollment{this, "UI_Plans_Enrollment"};
  Child<CalendarController> UI_Calendar{this, "UI_Plans_Calendar"};
  static void Describe(Description<UI_Plans>& type);
};

}  // namespace vorlix
