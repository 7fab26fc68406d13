#include "app/training/plans/PlanCarousel.h"

#include "app/core/VorlixSystem.h"
#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/core/resources/VorlixResource.h"
#include "app/training/Ftp.h"
#include "app/training/WorkoutRide.h"
#include "app/ui/dialogs/UI_Popup.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/Files.h"
#include "engine/net/Http.h"
#include "sport/workouts/LessonPayloads.h"

namespace vorlix {

static std::string NameIn(const std::string& address) { return address.substr(address.rfind('/') + 1); }

PlanLessons::PlanLessons() {
  if (!VorlixSystem::Resource) return;
  m_lessons = WorkoutRide::GetBuiltIn();
  for (auto& lesson : WorkoutRide::GetFetched()) m_lessons.push_back(std::move(lesson));
}

Step PlanLessons::Fetch(std::vector<PlanWorkoutDetail> workouts, Action<> onNew) {
  const PlanLessons known;
  const fs::path folder = VorlixSystem::Resource->FetchedLessonPath();
  bool isNew = false;
  for (const PlanWorkoutDetail& workout : workouts) {
    const std::string address = workout.WorkoutURL, name = NameIn(address);
    if (known.Find(address) || !Http::IsWebAddress(address) || !IsPlainName(name)) continue;
    const auto request = Http::Get(address);
    co_await request->Send();
    if (!request->IsSuccess() || !LessonInfo::Read(request->Reply, name)) continue;
    WriteFile(folder / (name + ".xml"), request->Reply);
    isNew = true;
  }
  if (isNew) onNew();
}

std::optional<LessonInfo> PlanLessons::Find(const std::string& address) const {
  const std::string name = NameIn(address);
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

/// The service's own workouts may have texts by their number.
static std::string TextOf(const PlanWorkoutDetail& workout, const char* kind, const std::string& written) {
  const std::string key = fmt::format("ERG_{}_{}", kind, workout.Workout);
  const bool isKnown = workout.Type == "OFFICIAL" && LanguageManager::Instance().ContainKey(key);
  return isKnown ? vorlix::TextOf(key) : WorkoutRide::TextOfLesson(written);
}

void UI_Slider_PlanInfo_WorkoutInfoObj::Show(const PlanWorkoutDetail& workout, const std::optional<LessonInfo>& lesson,
                                             const std::string& rate) {
  text_Title->SetText(TextOf(workout, "TITLE", workout.Title));
  originDescription = TextOf(workout, "DESC", workout.Description);
  text_Description->SetText(originDescription);
  const auto shortened = DrawMore(*text_Description, TextOf("BTN_LABEL_MORE"), true);
  text_Description->SetText(shortened.Text);
  Btn_Duration->SetInteractable(shortened.IsShortened);
  text_Stress->SetText(std::to_string(workout.Stress));
  text_Duration->SetText(Utility::VorlixTotalTimeFormat(workout.Duration));
  Btn_text_Rate->SetActive(!rate.empty());
  text_Rate_value->SetText(rate + "%");
  m_chart->SetLesson(lesson.value_or(LessonInfo()), TrainingFtp());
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
  m_lessons = PlanLessons();  // some may have come since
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
