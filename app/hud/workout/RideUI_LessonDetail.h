// The upper middle in a workout: its blocks, how long this one still lasts, and what comes next.
#pragma once
#include "app/hud/panel/RidePanel.h"
#include "app/hud/workout/ChartShaderTool.h"
#include "app/hud/workout/UI_BloodSugarInfo.h"

namespace vorlix {

class RideUI_LessonDetail : public RidePanel {
 public:
  using String = const std::string&;
  void Init();
  /// Of anything with `Intervals` and a `Duration`. It's drawn by the next `ChangeIntensity`.
  template <class Workout>
  void SetWorkoutChart(const Workout& workout) {
    SetWorkoutChart(workout.Intervals, workout.Duration);
  }
  void SetWorkoutChart(std::vector<IntervalInfo> intervals, int duration);
  /// By how much of the FTP it's harder than written.
  void ChangeIntensity(int ftp, float exPower);
  void SetLessonName(String name, float scale);
  void SetLessonRatio(float ratio) { workoutChart->SetProgress(ratio); }
  /// A mark at the end of an interval that was held.
  void SetIntervalComplete(float intervalProgress);
  void SetLessonRemainingTime(String value) { totalTimeTxt->SetText(value); }
  void SetIntervalRemainingTime(String value) { intervalTimeTxt->SetText(value); }
  /// What comes next, for three seconds, joined to its place in the chart.
  void ShowHint(String value, Colour background, float start, float end);
  void ClearText() { hintTxt->SetText(""); }

  // The glucose below the blocks. Seconds.
  void CreateBloodSugarChart(int totalDuration);
  void DrawBloodSugarTexture() { bloodSugarInfo->DrawBloodSugarTexture(); }
  void UpdateBloodSugarChart(float duration) { bloodSugarInfo->UpdateBloodSugarChart(int(duration)); }
  static void Describe(Description<RideUI_LessonDetail>& type);

 private:
  void Watch() override { CheckLayout(); }
  Step CheckLayout();
  Step CloseHint();

  Child<ChartShaderTool> workoutChart{this, "UI_Chart/Workout"};
  Child<UI_BloodSugarInfo> bloodSugarInfo{this, "UI_Chart/Glucose"};
  Child<Rectangle> m_info{this, "UI_Info"};
  Child<Rectangle> m_workout{this, "UI_Info/DATA_HEAD_WORKOUT"}, m_nameMask{this, "UI_Info/DATA_HEAD_WORKOUT/Mask"};
  Child<Rectangle> m_interval{this, "UI_Info/RIDE_HEAD_REMAINING_TIME_INT"};
  Child<Rectangle> m_total{this, "UI_Info/RIDE_HEAD_REMAINING_TIME_TOTAL"};
  Child<> m_splitLine{this, "UI_Info/SplitLine"};
  Child<Text> lessonNameTxt{this, "UI_Info/DATA_HEAD_WORKOUT/Mask/Value"};
  Child<Text> intervalTimeTxt{this, "UI_Info/RIDE_HEAD_REMAINING_TIME_INT/Value"};
  Child<Text> totalTimeTxt{this, "UI_Info/RIDE_HEAD_REMAINING_TIME_TOTAL/Value"};
  Child<Image> hintBackgroundImg{this, "UI_Info/Hint"};
  Child<Text> hintTxt{this, "UI_Info/Hint/Text"};
  Child<Rectangle> leftHintShadowImg{this, "UI_Info/LeftShadow"}, rightHintShadowImg{this, "UI_Info/RightShadow"};
  int hintCloseTime = 3;
  Sprite completeIcon;

  std::vector<IntervalInfo> m_intervals;
  int m_duration = 0;
  float lessonMaxPower = 0, lessonNameFontSize = 0;
  Step m_hinting, m_naming;
};

}  // namespace vorlix
