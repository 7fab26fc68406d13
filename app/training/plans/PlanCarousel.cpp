#include "app/training/plans/PlanCarousel.h"

#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/training/Ftp.h"
#include "app/training/WorkoutRide.h"
#include "app/ui/VorlixColors.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/texts/TextFit.h"

namespace vorlix {

// ---- One workout

void UI_Slider_PlanInfo_WorkoutInfoObj::OnCreated() {
  Btn_Duration->Clicked.Add(
      {this, [this] { VorlixSystem::System->PopupUI->ShowTable_SeeMore(text_Title->GetText(), originDescription); }});
}

void UI_Slider_PlanInfo_WorkoutInfoObj::SetDescription(const std::string& description) {
  originDescription = description;
  text_Description.Set(description);
  const auto shortened = DrawMore(*text_Description, TextOf("BTN_LABEL_MORE"), true);
  text_Description->SetText(shortened.Text);
  Btn_Duration->SetInteractable(shortened.IsShortened);
}

// ---- All of them

/// The service's own workouts may have texts by their number.
static std::string TextOf(const PlanWorkoutDetail& workout, const char* kind, const std::string& written) {
  const std::string key = fmt::format("ERG_{}_{}", kind, workout.Workout);
  const bool isKnown = workout.Type == "OFFICIAL" && LanguageManager::Instance().ContainKey(key);
  return isKnown ? vorlix::TextOf(key) : WorkoutRide::TextOfLesson(written);
}

void UI_Slider_PlanInfo_WorkoutInfo::SetWorkoutInfoUI(Page& page, int index) {
  page.SetActive(IsThere(index));
  if (!IsThere(index)) return;
  const auto at = size_t(index);
  const PlanWorkoutDetail& workout = ALLWorkOuts[at];
  page.SetTitle(TextOf(workout, "TITLE", workout.Title));
  page.SetDescription(TextOf(workout, "DESC", workout.Description));
  page.SetStress(std::to_string(workout.Stress));
  page.SetDuration(Utility::VorlixTotalTimeFormat(workout.Duration));
  page.m_chartTool->SetLesson(at < m_infoList.size() ? m_infoList[at] : LessonInfo(), TrainingFtp());
  const bool hasRate = at < Datas_IsInEncrollPlan.size() && Datas_IsInEncrollPlan[at];
  page.ShowText_Rate(hasRate), page.ShowText_RateValue(hasRate);
  page.SetText_RateValue(at < Datas_ComRate.size() ? Datas_ComRate[at] : "");
}

void UI_Slider_PlanInfo_WorkoutInfo::SetPageButtons(Button& left, Button& right) {
  m_left = left, m_right = right;
  left.Clicked.Set({this, &UI_SliderStrip::SpeedMoveLeftPage});
  right.Clicked.Set({this, &UI_SliderStrip::SpeedMoveRightPage});
}

void UI_Slider_PlanInfo_WorkoutInfo::PaintArrows() {
  for (auto& [arrow, index] : {std::pair{m_left, _infoIndex - 1}, {m_right, _infoIndex + 1}})
    if (arrow)
      FindChild<Image>(arrow->GetObject(), "Icon")
          ->SetColour(IsThere(index) ? Colour() : Colour(VorlixSystem::Colors->DarkGray));
}

void UI_Slider_PlanInfo_WorkoutInfo::SetBtntext_Rate(const Action<>& action) {
  for (Page* page : {&LeftPage(), &MiddlePage(), &RightPage()}) page->SetBtntext_Rate(action);
}

void UI_Slider_PlanInfo_WorkoutInfo::OnNextMiddleObj(int mode, Page& page) {
  _infoIndex += mode;
  SetWorkoutInfoUI(page, _infoIndex);
  PaintArrows();
  if (mode != 0) OnPageChange(_infoIndex);
}

void UI_Slider_PlanInfo_WorkoutInfo::CreateSlider(int startIndex, std::vector<PlanWorkoutDetail> workouts,
                                                  std::vector<LessonInfo> lessons, const Action<>& onComplete,
                                                  std::vector<bool> hasRate, std::vector<std::string> rates) {
  ALLWorkOuts = std::move(workouts), m_infoList = std::move(lessons);
  Datas_IsInEncrollPlan = std::move(hasRate), Datas_ComRate = std::move(rates);
  _infoIndex = startIndex;
  InitMiddle();
  onComplete();
}

void UI_Slider_PlanInfo_WorkoutInfo::SetSlider(int index) {
  _infoIndex = std::clamp(index, 0, std::max(int(ALLWorkOuts.size()) - 1, 0));
  SetWorkoutInfoUI(MiddlePage(), _infoIndex);
  SetWorkoutInfoUI(LeftPage(), _infoIndex - 1);
  SetWorkoutInfoUI(RightPage(), _infoIndex + 1);
  PaintArrows();
}

void UI_Slider_PlanInfo_WorkoutInfoObj::Describe(Description<UI_Slider_PlanInfo_WorkoutInfoObj>& type) {
  using T = UI_Slider_PlanInfo_WorkoutInfoObj;
  type.Base<UI_Slider_ObjBase>()
      .Offers<&T::m_chartTool, &T::SetTitle, &T::SetDescription, &T::SetStress, &T::SetDuration, &T::InitBtn_Info,
              &T::SetBtntext_Rate, &T::ShowText_Rate, &T::ShowText_RateValue, &T::SetText_RateValue>();
}
void UI_Slider_PlanInfo_WorkoutInfo::Describe(Description<UI_Slider_PlanInfo_WorkoutInfo>& type) {
  using T = UI_Slider_PlanInfo_WorkoutInfo;
  type.Base<UI_SliderStrip>()
      .Offers<&T::OnPageChange, &T::SetPageButtons, &T::SetBtntext_Rate, &T::SetChoiseLessionEven, &T::CreateSlider,
              &T::SetSlider>();
}
static const Registered<UI_Slider_PlanInfo_WorkoutInfoObj, UI_Slider_PlanInfo_WorkoutInfo> registered;

}  // namespace vorlix
