#include "app/training/plans/PlanCarousel.h"

#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/training/Ftp.h"
#include "app/training/WorkoutRide.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/texts/TextFit.h"
#include "sport/workouts/LessonPayloads.h"

namespace vorlix {

PlanLessons::PlanLessons() {
  if (VorlixSystem::Resource) m_lessons = WorkoutRide::GetBuiltIn();
}

std::optional<LessonInfo> PlanLessons::Find(const std::string& address) const {
  const std::string name = address.substr(address.rfind('/') + 1);
  for (auto& lesson : m_lessons)
    if (lesson.DataName == name) return lesson;
  return {};
}

std::optional<LessonInfo> PlanLessons::Find(const TrainingWorkoutData& workout) const {
  auto known = Find(workout.WorkoutURL);
  return known || !workout.Lesson ? known : LessonOf(*workout.Lesson);
}

void ExplainRate() { VorlixSystem::System->ShowMessage("PLAN_RATE_MEANS", "BTN_LABEL_OK"); }

void UI_Slider_PlanInfo_WorkoutInfoObj::OnCreated() {
  Btn_text_Rate->Clicked.Add(&ExplainRate);
  Btn_Duration->Clicked.Add(
      {this, [this] { VorlixSystem::System->PopupUI->ShowTable_SeeMore(text_Title->GetText(), originDescription); }});
}

void UI_Slider_PlanInfo_WorkoutInfoObj::Show(const PlanWorkoutDetail& workout, const std::optional<LessonInfo>& lesson,
                                             const std::string& rate) {
  text_Title->SetText(WorkoutRide::TextOfLesson(workout.Title));
  originDescription = WorkoutRide::TextOfLesson(workout.Description);
  text_Description->SetText(originDescription);
  const auto shortened = DrawMore(*text_Description, TextOf("BTN_LABEL_MORE"), true);
  text_Description->SetText(shortened.Text);
  Btn_Duration->SetInteractable(shortened.IsShortened);
  text_Stress->SetText(std::to_string(workout.Stress));
  text_Duration->SetText(Utility::VorlixTotalTimeFormat(workout.Duration));
  Btn_text_Rate->SetActive(!rate.empty());
  text_Rate_value->SetText(rate + "%");
  m_chart->SetSteps(lesson ? WorkoutDrawing::StepsOf(*lesson, 0) : "");
  if (lesson) m_chart->SetScale(std::max(IntervalInfo::GetMaxPower(lesson->Intervals), 1.f), TrainingFtp());
}

void UI_Slider_PlanInfo_WorkoutInfo::Fill(Page& page, int index) {
  page.SetActive(IsThere(index));
  if (!IsThere(index)) return;
  const auto& workout = m_workouts[size_t(index)];
  page.Show(workout, m_lessons.Find(workout.WorkoutURL), size_t(index) < m_rates.size() ? m_rates[size_t(index)] : "");
}

void UI_Slider_PlanInfo_WorkoutInfo::OnNextMiddleObj(int mode, Page& page) {
  m_index += mode;
  Fill(page, m_index);
  if (mode != 0) OnPageChange(m_index);
}

void UI_Slider_PlanInfo_WorkoutInfo::CreateSlider(int startIndex, std::vector<PlanWorkoutDetail> workouts,
                                                  std::vector<std::string> rates) {
  m_workouts = std::move(workouts);
  m_rates = std::move(rates);
  if (!std::exchange(m_isReady, true)) Init(GetRectangle().GetWidth(), GetRectangle().GetHeight());
  SetSlider(startIndex);
}

void UI_Slider_PlanInfo_WorkoutInfo::SetSlider(int index) {
  m_index = std::clamp(index, 0, std::max(int(m_workouts.size()) - 1, 0));
  InitMiddle();
}

void UI_Slider_PlanInfo_WorkoutInfoObj::Describe(Description<UI_Slider_PlanInfo_WorkoutInfoObj>& type) {
  type.Base<UI_Slider_ObjBase>();
}
void UI_Slider_PlanInfo_WorkoutInfo::Describe(Description<UI_Slider_PlanInfo_WorkoutInfo>& type) {
  type.Base<UI_SliderStrip>();
}
static const Registered<UI_Slider_PlanInfo_WorkoutInfoObj, UI_Slider_PlanInfo_WorkoutInfo> registered;

}  // namespace vorlix
