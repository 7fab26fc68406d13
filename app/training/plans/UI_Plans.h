// The pages of the training plans: all of them, three at a time, and one with its workouts. They show and report; the
// library "MyPlans" decides.
#pragma once
#include "app/training/PagedList.h"
#include "app/training/plans/PlanCard.h"
#include "app/training/plans/PlanCarousel.h"
#include "app/training/plans/PlanDialogs.h"
#include "app/ui/dialogs/UI_SeeMorePage.h"

namespace vorlix {

/// One plan in the list.
class UI_Plans_List_PlanInfo : public PlanCard {
 public:
  Child<Button> btn_PlanInfo{this, ""};
  Value SettingImageCoroutine;  // for the library

  UI_Plans_List_PlanInfo()
      : PlanCard({"", "text_Title", "text_Desc", "DATA_HEAD_EFFECTIVE", "img_enroll", "img_Recommend"}) {}
  void SetDescription(const std::string& description);
  void SetWeeklyStress(int stress) { SetFigure("DATA_HEAD_STRESS", std::to_string(stress)); }
  void SetWeeklyStressActive(bool isShown) { ShowFigure("DATA_HEAD_STRESS", isShown); }
  void SetWeeksActive(bool isShown) { ShowFigure("DATA_HEAD_WEEKS", isShown); }
  void SetProgresses(int index, float progress) { SetZone(index, progress); }
  void SetPlanColors(bool isEnrolled);
  static void Describe(Description<UI_Plans_List_PlanInfo>& type);
};

class UI_Page_Plans_PlanList : public Panel {
 public:
  void OpenAllUI();
  /// Null where there's none.
  UI_Plans_List_PlanInfo* GetPlanUI(int index) const;
  int GetCount() const { return int(list_PlanInfo.size()); }
  void OnCreated() override;
  static void Describe(Description<UI_Page_Plans_PlanList>& type);

 private:
  Children<UI_Plans_List_PlanInfo> list_PlanInfo{this, "{0}", 0};
};

class UI_Plans_PlanList : public PagedList<UI_Page_Plans_PlanList> {
 public:
  Child<Button> btn_Again{this, "Nothing/Button"};  // where there's none

  UI_Plans_PlanList() : PagedList("pbp_PlanList", "pbp_PlanList/ViewPort/Content/UI_Page_Plans_PlanList") {}
  UI_Page_Plans_PlanList& AddPlanInfo() { return AddPage(); }
  /// Counted over all pages; null where there's none.
  UI_Plans_List_PlanInfo* GetPlanInfoUI(int index) const;
  static void Describe(Description<UI_Plans_PlanList>& type);
};

class UI_Plans_DetailPage : public PlanCard {
 public:
  Child<Button> btn_Back{this, "BTN_LABEL_BACK"}, BTN_Other_Menu{this, "BTN_Other_Menu"};
  Child<Button> btn_Enroll{this, "BTN_LABEL_ENROLL"}, btn_Start{this, "BTN_LABEL_START"};
  Child<Button> BTN_LABEL_REST_DAY{this, "BTN_LABEL_REST_TODAY"};
  Child<Button> btn_SeeMore{this, "table_plan/text_Desc"};
  Child<Button> btn_StartDate{this, "table_workout/img_titleBg/btn_startDate"};

  UI_Plans_DetailPage();
  void Close();

  // ---- The plan
  void SetTitle(const std::string& title);
  /// What doesn't fit ends in "More", which opens all of it.
  void SetDescription(const std::string& description);
  void SetTotalStress(int stress) { SetFigure("DATA_HEAD_TSTRESS", std::to_string(stress)); }
  void SetTotalDuration(const std::string& time) { SetFigure("DATA_HEAD_TTIME", time); }
  void SetYourFtp(int ftp) { SetFigure("DATA_HEAD_FTP", std::to_string(ftp)); }
  void SetYourFtpActive(bool isShown) { ShowFigure("DATA_HEAD_FTP", isShown); }
  void ShowPerformance(bool isShown) { Btn_Plan_Performance->SetActive(isShown); }
  void SetBtntext_Rate(Action<> action) { Btn_Plan_Performance->SetListener(std::move(action)); }
  void SetBTN_Other_MenuEven(Action<> action) { BTN_Other_Menu->SetListener(std::move(action)); }
  bool GetRecommendTagActive(bool) const { return m_Recommend->IsActive(); }
  void SetProgress(int index, float progress) { SetZone(index, progress); }
  void SetPlanColors(bool isEnrolled);
  void SetStartDate(const std::string& date) { text_StartDate->SetText(date); }
  void SetStartDateButtonActive(bool isShown) { btn_StartDate->SetActive(isShown); }

  // ---- Its workouts
  /// With a button for each: a date for those that are in the calendar, else a number.
  void CreateWorkoutSlider(int startIndex, const std::vector<PlanWorkoutDetail>& workouts,
                           const std::vector<LessonInfo>& lessons, const std::vector<TrainingResult>& results,
                           const Action<>& onComplete, const std::vector<bool>& hasRate,
                           const std::vector<std::string>& rates, const Action<>& onRate);
  /// Title and buttons follow the carousel.
  void SetOnPageChange();
  /// Hears which workout the carousel has come to.
  void GetLogicLessonsDragEven(Action<int> action) { LogicLessonsDragEven = std::move(action); }
  void SetLessonsDragEven(int index) { LogicLessonsDragEven(index); }
  void SetLessonsBtnEven(const Action<int>& action);
  void SelectLessonUIShow(int index);
  int GetSelectedWorkoutIndex() const { return m_selectedNumber; }
  void SetWorkout_PageNumber(int index, Button& button);
  void SetWorkoutPage_Title(int index);
  Button* GetDetailPageButton(int index) const;
  /// A button's texts are its own matter.
  Text* GetDetailPageText(int) const { return nullptr; }
  void SetOnePageButtonShow(Button& button, StyleColour colour, StyleColour ofText, bool isWell, bool isFail);
  /// 0 is still to come. The marks of 1 and 2 have to be shown by somebody else.
  void SetOnePageButtonState(Button& button, Text* text, int state);
  void OnCreated() override;
  static void Describe(Description<UI_Plans_DetailPage>& type);

 private:
  static constexpr int DaysPerPage = 12;
  void AddPageButtons(size_t count, const std::vector<TrainingResult>& results);

  Child<Button> Btn_Plan_Performance{this, "table_plan/Btn_HEAD_PERF"};
  Child<UI_SeeMorePage> table_seemMore{this, "table_seeMore"};
  Child<Text> text_Title_workout{this, "table_workout/img_titleBg/text_IndexTitle"};
  Child<Text> text_StartDate{this, "table_workout/img_titleBg/btn_startDate/DATA_HEAD_PLAN_STARTS/value"};
  Child<Rectangle> m_content{this, "table_workout/Content"};
  Child<Button> btn_LeftPage_workout{this, "table_workout/btn_leftPage"},
      btn_RightPage_workout{this, "table_workout/btn_rightPage"};
  Child<UIScroll_PageByPage> ScrollPage_pageNumber{this, "table_workout/pageNumbers/pbp_PlanList"};
  Child<> btn_group_pageNumber{this, "table_workout/pageNumbers/btnNumberGroup"};
  Ref<UI_Slider_PlanInfo_WorkoutInfo> m_slider_workoutInfo;
  std::vector<Ref<Button>> m_pageButtons;
  Ref<Button> _selected_button_pageNumber;
  Action<int> LogicLessonsDragEven;
  int m_selectedNumber = 0;
};

class UI_Plans : public Panel {
 public:
  Child<UI_Plans_PlanList> UI_PlanList{this, "UI_Plans_PlanList"};
  Child<UI_Plans_DetailPage> UI_DetailPage{this, "UI_Plans_DetailPage"};
  Child<UI_Plans_Enrollment> UI_Enrollment{this, "UI_Plans_Enrollment"};
  Child<CalendarController> UI_Calendar{this, "UI_Plans_Calendar"};
  /// For good: the next one who asks for it gets a new one.
  void Close() { GetObject().Destroy(); }
  static void Describe(Description<UI_Plans>& type);
};

}  // namespace vorlix
