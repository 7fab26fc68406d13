// The workouts of a plan, one at a time.
#pragma once
#include "app/training/WorkoutDrawing.h"
#include "app/ui/lists/UI_Slider.h"
#include "app/ui/texts/ScaledText.h"

namespace vorlix {

class UI_Slider_PlanInfo_WorkoutInfoObj : public UI_Slider_ObjBase {
 public:
  Child<WorkoutDrawing> m_chartTool{this, "obj_Chart"};

  void SetTitle(const std::string& title) { text_Title.Set(title); }
  /// What doesn't fit ends in "More", which opens all of it.
  void SetDescription(const std::string& description);
  void SetStress(const std::string& stress) { text_Stress->SetText(stress); }
  void SetDuration(const std::string& duration) { text_Duration->SetText(duration); }
  void InitBtn_Info(Action<> action) { Btn_Info->SetListener(std::move(action)); }
  void SetBtntext_Rate(Action<> action) { Btn_text_Rate->Clicked.Add(std::move(action)); }
  // How much of it was reached, in percent.
  void ShowText_Rate(bool isShown) { text_Rate->SetActive(isShown); }
  void ShowText_RateValue(bool isShown) { Btn_text_Rate->SetActive(isShown); }
  void SetText_RateValue(const std::string& value) { text_Rate_value->SetText(value + "%"); }
  void OnCreated() override;
  static void Describe(Description<UI_Slider_PlanInfo_WorkoutInfoObj>& type);

 private:
  std::string originDescription;
  ScaledText text_Title{this, "text_Title"}, text_Description{this, "text_Description"};
  Child<Button> Btn_Duration{this, "text_Description"};  // all of the description
  Child<Text> text_Stress{this, "DATA_HEAD_STRESS/value"}, text_Duration{this, "DATA_HEAD_DURATION/value"};
  Child<Button> Btn_text_Rate{this, "Button"}, Btn_Info{this, "Button_info"};
  Child<Text> text_Rate{this, "Button/DATA_HEAD_ACHVRATE"}, text_Rate_value{this, "Button/DATA_HEAD_ACHVRATE/value"};
};

class UI_Slider_PlanInfo_WorkoutInfo : public UI_Slider<UI_Slider_PlanInfo_WorkoutInfoObj> {
 public:
  Action<int> OnPageChange;  // which workout comes into the middle

  /// Its arrows stand outside, where they aren't cut off.
  void SetPageButtons(Button& left, Button& right);
  void SetBtntext_Rate(const Action<>& action);
  /// Hears which workout is in the middle once the strip has come to rest.
  void SetChoiseLessionEven(Action<int> action) { ChoiseLessionEven = std::move(action); }
  /// Each workout with its file. Of those that the rider has done, `rates` tells how much was reached.
  void CreateSlider(int startIndex, std::vector<PlanWorkoutDetail> workouts, std::vector<LessonInfo> lessons,
                    const Action<>& onComplete, std::vector<bool> hasRate, std::vector<std::string> rates);
  /// At once, without gliding there.
  void SetSlider(int index);
  static void Describe(Description<UI_Slider_PlanInfo_WorkoutInfo>& type);

 protected:
  using Page = UI_Slider_PlanInfo_WorkoutInfoObj;
  bool CheckBeforeChangePage(int mode) override { return IsThere(_infoIndex + mode); }
  void OnNextMiddleObj(int mode, Page& page) override;
  void OnNextLeftObj(Page& page) override { SetWorkoutInfoUI(page, _infoIndex - 1); }
  void OnNextRightObj(Page& page) override { SetWorkoutInfoUI(page, _infoIndex + 1); }
  void OnMiddleInPlace(Page&) override { ChoiseLessionEven(_infoIndex); }

 private:
  bool IsThere(int index) const { return index >= 0 && index < int(ALLWorkOuts.size()); }
  void SetWorkoutInfoUI(Page& page, int index);
  void PaintArrows();

  std::vector<PlanWorkoutDetail> ALLWorkOuts;
  std::vector<LessonInfo> m_infoList;
  std::vector<bool> Datas_IsInEncrollPlan;
  std::vector<std::string> Datas_ComRate;
  Action<int> ChoiseLessionEven;
  Ref<Button> m_left, m_right;
  int _infoIndex = -1;
};

}  // namespace vorlix
