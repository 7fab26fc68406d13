// The workouts of a plan, one at a time.
#pragma once
#include "app/training/WorkoutDrawing.h"
#include "app/ui/lists/UI_Slider.h"

namespace vorlix {

/// The workouts that are here, by the service's address of their file.
class PlanLessons {
 public:
  PlanLessons();
  /// Brings those of a plan that aren't here yet. The action hears when there's a new one.
  static Step Fetch(std::vector<PlanWorkoutDetail> workouts, Action<> onNew);
  std::optional<LessonInfo> Find(const std::string& address) const;
  /// What members made comes with what the service tells.
  std::optional<LessonInfo> Find(const TrainingWorkoutData& workout) const;

 private:
  std::vector<LessonInfo> m_lessons;
};

class UI_Slider_PlanInfo_WorkoutInfoObj : public UI_Slider_ObjBase {
 public:
  /// `rate` is how much of it was reached, in percent; without one there's no such figure.
  void Show(const PlanWorkoutDetail& workout, const std::optional<LessonInfo>& lesson, const std::string& rate);
  void OnCreated() override;
  static void Describe(Description<UI_Slider_PlanInfo_WorkoutInfoObj>& type);

 private:
  std::string originDescription;
  Child<Text> text_Title{this, "text_Title"}, text_Description{this, "text_Description"};
  Child<Button> Btn_Duration{this, "text_Description"};  // all of the description
  Child<Text> text_Stress{this, "DATA_HEAD_STRESS/value"}, text_Duration{this, "DATA_HEAD_DURATION/value"};
  Child<Button> Btn_text_Rate{this, "Button"};
  Child<Text> text_Rate_value{this, "Button/DATA_HEAD_ACHVRATE/value"};
  Child<WorkoutDrawing> m_chart{this, "obj_Chart"};
};

/// What "On target" means.
void ExplainRate();

class UI_Slider_PlanInfo_WorkoutInfo : public UI_Slider<UI_Slider_PlanInfo_WorkoutInfoObj> {
 public:
  Action<int> OnPageChange;  // which workout is in the middle now

  void CreateSlider(int startIndex, std::vector<PlanWorkoutDetail> workouts, std::vector<std::string> rates);
  /// At once, without gliding there.
  void SetSlider(int index);
  static void Describe(Description<UI_Slider_PlanInfo_WorkoutInfo>& type);

 protected:
  using Page = UI_Slider_PlanInfo_WorkoutInfoObj;
  bool CheckBeforeChangePage(int mode) override { return IsThere(m_index + mode); }
  void OnNextMiddleObj(int mode, Page& page) override;
  void OnNextLeftObj(Page& page) override { Fill(page, m_index - 1); }
  void OnNextRightObj(Page& page) override { Fill(page, m_index + 1); }

 private:
  bool IsThere(int index) const { return index >= 0 && index < int(m_workouts.size()); }
  void Fill(Page& page, int index);

  std::vector<PlanWorkoutDetail> m_workouts;
  std::vector<std::string> m_rates;
  PlanLessons m_lessons;
  int m_index = 0;
  bool m_isReady = false;
};

}  // namespace vorlix
