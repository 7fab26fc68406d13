#include "app/training/plans/UI_Plans.h"

#include "app/core/VorlixSystem.h"
#include "app/core/resources/VorlixResource.h"
#include "app/ui/VorlixColors.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// ---- The list

void UI_Plans_List_PlanInfo::SetDescription(const std::string& description) {
  m_description.Set(description);
  m_description->SetText(DrawMore(*m_description, "", false).Text);
}

void UI_Plans_List_PlanInfo::SetPlanColors(bool isEnrolled) {
  Paint(isEnrolled, VorlixSystem::Colors->DarkBlue, VorlixSystem::Colors->DefaultBlue);
}

void UI_Page_Plans_PlanList::OnCreated() {
  for (auto& plan : list_PlanInfo) plan->Close();
}
void UI_Page_Plans_PlanList::OpenAllUI() {
  for (auto& plan : list_PlanInfo) plan->Open();
}
UI_Plans_List_PlanInfo* UI_Page_Plans_PlanList::GetPlanUI(int index) const {
  return index >= 0 && index < GetCount() ? &list_PlanInfo[size_t(index)] : nullptr;
}

UI_Plans_List_PlanInfo* UI_Plans_PlanList::GetPlanInfoUI(int index) const {
  for (auto& page : Pages) {
    if (index < page->GetCount()) return page->GetPlanUI(index);
    index -= page->GetCount();
  }
  return nullptr;
}

// ---- One plan

UI_Plans_DetailPage::UI_Plans_DetailPage()
    : PlanCard({"table_plan", "table_plan/text_Title", "table_plan/text_Desc",
                "table_plan/Btn_HEAD_PERF/DATA_HEAD_EFFECTIVE", "table_plan/img_enroll", "table_plan/img_recommend"}) {}

void UI_Plans_DetailPage::OnCreated() {
  PlanCard::OnCreated();
  table_seemMore->Init();
  btn_group_pageNumber->SetActive(false);
}

void UI_Plans_DetailPage::Close() {
  m_content->GetObject().DestroyChildren();
  Panel::Close();
}

void UI_Plans_DetailPage::SetTitle(const std::string& title) {
  PlanCard::SetTitle(title);
  table_seemMore->SetTitle(title);
  table_seemMore->SetSubtitle("");
}

void UI_Plans_DetailPage::SetDescription(const std::string& description) {
  table_seemMore->SetDescription(description);
  m_description.Set(description);
  const auto shortened = DrawMore(*m_description, TextOf("BTN_LABEL_MORE"), true);
  m_description->SetText(shortened.Text);
  btn_SeeMore->SetInteractable(shortened.IsShortened);
  btn_SeeMore->SetListener({table_seemMore.Get(), &UI_SeeMorePage::Open});
}

void UI_Plans_DetailPage::SetPlanColors(bool isEnrolled) {
  constexpr const char *OnDark = "#05ebfa", *OnLight = "#0b8fa1";  // "More"
  Paint(isEnrolled, VorlixSystem::Colors->TransparentBlack, VorlixSystem::Colors->DarkBlue);
  m_description->SetText(
      Replace(m_description->GetText(), isEnrolled ? OnDark : OnLight, isEnrolled ? OnLight : OnDark));
}

// ---- Its workouts

void UI_Plans_DetailPage::CreateWorkoutSlider(int startIndex, const std::vector<PlanWorkoutDetail>& workouts,
                                              const std::vector<LessonInfo>& lessons,
                                              const std::vector<TrainingResult>& results, const Action<>& onComplete,
                                              const std::vector<bool>& hasRate, const std::vector<std::string>& rates,
                                              const Action<>& onRate) {
  m_content->GetObject().DestroyChildren();
  Object& strip = VorlixSystem::Resource->MakeUI("UI_Slider_WorkoutInfo", m_content->GetObject());
  m_slider_workoutInfo = strip.Get<UI_Slider_PlanInfo_WorkoutInfo>();
  m_slider_workoutInfo->SetPageButtons(*btn_LeftPage_workout, *btn_RightPage_workout);
  m_slider_workoutInfo->Init(m_content->GetWidth(), m_content->GetHeight());
  m_slider_workoutInfo->SetBtntext_Rate(onRate);
  m_slider_workoutInfo->CreateSlider(startIndex, workouts, lessons, onComplete, hasRate, rates);
  m_slider_workoutInfo->SetChoiseLessionEven({this, &UI_Plans_DetailPage::SetLessonsDragEven});
  AddPageButtons(workouts.size(), results);
  SelectLessonUIShow(startIndex);
}

void UI_Plans_DetailPage::AddPageButtons(size_t count, const std::vector<TrainingResult>& results) {
  auto& pages = *ScrollPage_pageNumber;
  pages.ClearAll();
  pages.Init();
  m_pageButtons.clear();
  Object* group = nullptr;
  for (size_t i = 0; i < count; ++i) {
    if (i % DaysPerPage == 0) {
      group = &btn_group_pageNumber->Copy(&pages.GetObject());
      group->DestroyChildren();
      group->SetActive(true);
      pages.AddPage(Rectangle::AddTo(*group));
    }
    const bool isDate = i < results.size();
    Object& button = btn_group_pageNumber->Find(isDate ? "btn_workout_encroll" : "btn_workout")->Copy(group);
    button.SetName(std::to_string(i + 1));
    m_pageButtons.emplace_back(*button.Get<Button>());
    if (isDate) {
      const auto day = results[i].StartTime.Split();
      FindChild<Text>(button, "Date/text_Mon")->SetText(fmt::format("{}/", day.month));
      FindChild<Text>(button, "Date/text_Day")->SetText(std::to_string(day.day));
    } else {
      FindChild<Text>(button, "text_number")->SetText(std::to_string(i + 1));
    }
  }
}

void UI_Plans_DetailPage::SetOnPageChange() {
  m_slider_workoutInfo->OnPageChange = {this, [this](int index) {
                                          m_selectedNumber = index;
                                          SetWorkoutPage_Title(index);
                                          SetWorkout_PageNumber(index, *GetDetailPageButton(index));
                                        }};
}

void UI_Plans_DetailPage::SetLessonsBtnEven(const Action<int>& action) {
  for (size_t i = 0; i < m_pageButtons.size(); ++i) m_pageButtons[i]->SetListener([action, i] { action(int(i)); });
}

void UI_Plans_DetailPage::SelectLessonUIShow(int index) {
  m_selectedNumber = std::clamp(index, 0, std::max(int(m_pageButtons.size()) - 1, 0));
  m_slider_workoutInfo->SetSlider(m_selectedNumber);
  SetWorkoutPage_Title(m_selectedNumber);
  if (Button* button = GetDetailPageButton(m_selectedNumber)) SetWorkout_PageNumber(m_selectedNumber, *button);
}

void UI_Plans_DetailPage::SetWorkout_PageNumber(int index, Button& button) {
  auto mark = [](const Button& one, Colour colour) { one.Get<Image>()->SetEdge(4, colour); };
  ScrollPage_pageNumber->ChangeToPageDirectly(index / DaysPerPage);
  if (_selected_button_pageNumber) mark(*_selected_button_pageNumber, VorlixSystem::Colors->DefaultBlue);
  _selected_button_pageNumber = button;
  mark(button, VorlixSystem::Colors->HighlightBlue);
}

void UI_Plans_DetailPage::SetWorkoutPage_Title(int index) {
  text_Title_workout->SetText(fmt::format("{} {}", TextOf("DATA_HEAD_WORKOUT"), index + 1));
}

Button* UI_Plans_DetailPage::GetDetailPageButton(int index) const {
  return index >= 0 && index < int(m_pageButtons.size()) ? m_pageButtons[size_t(index)].Get() : nullptr;
}

static void PaintDay(const Button& button, Colour colour, Colour ofText) {
  button.Get<Image>()->SetColour(colour);
  for (auto* text : button.GetObject().GetAllBelow<Text>(true)) text->SetColour(ofText);
}
static void Mark(const Button& button, const char* mark, bool isShown) {
  if (Object* icon = button.Find(mark)) icon->SetActive(isShown);
}

void UI_Plans_DetailPage::SetOnePageButtonShow(Button& button, StyleColour colour, StyleColour ofText, bool isWell,
                                               bool isFail) {
  PaintDay(button, colour, ofText);
  Mark(button, "icon_Well", isWell), Mark(button, "icon_fail", isFail);
}

void UI_Plans_DetailPage::SetOnePageButtonState(Button& button, Text*, int state) {
  constexpr Colour ToCome{55 / 255.f, 58 / 255.f, 88 / 255.f, 1}, White{1, 1, 1, 1}, Black{0, 0, 0, 1};
  if (state < 0 || state > 2) return;
  PaintDay(button, state == 0 ? ToCome : White, state == 0 ? White : Black);
  if (state != 2) Mark(button, "icon_Well", false);
  if (state != 1) Mark(button, "icon_fail", false);
}

// ---- For the library

void UI_Plans_List_PlanInfo::Describe(Description<UI_Plans_List_PlanInfo>& type) {
  using T = UI_Plans_List_PlanInfo;
  type.Base<PlanCard>()
      .Offers<&T::btn_PlanInfo, &T::SettingImageCoroutine, &T::SetDescription, &T::SetWeeklyStress,
              &T::SetWeeklyStressActive, &T::SetWeeksActive, &T::SetProgresses, &T::SetPlanColors>();
}
void UI_Page_Plans_PlanList::Describe(Description<UI_Page_Plans_PlanList>& type) {
  type.Base<Panel>().Offers<&UI_Page_Plans_PlanList::OpenAllUI, &UI_Page_Plans_PlanList::GetPlanUI>();
}
void UI_Plans_PlanList::Describe(Description<UI_Plans_PlanList>& type) {
  using T = UI_Plans_PlanList;
  type.Base<Panel>()
      .Field("PlanInfoList", &T::Pages)
      .Offers<&T::btn_Again, &T::ScrollPage, &T::AddPlanInfo, &T::GetPlanInfoUI, &T::NextPage, &T::ActiveCurrentPage,
              &T::SetFirstPosition, &T::Clear>();
}
void UI_Plans_DetailPage::Describe(Description<UI_Plans_DetailPage>& type) {
  using T = UI_Plans_DetailPage;
  type.Base<PlanCard>()
      .Offers<&T::btn_Back, &T::BTN_Other_Menu, &T::btn_Enroll, &T::btn_Start, &T::BTN_LABEL_REST_DAY, &T::btn_SeeMore,
              &T::btn_StartDate, &T::Close, &T::SetTitle, &T::SetDescription, &T::SetTotalStress, &T::SetTotalDuration,
              &T::SetYourFtp, &T::SetYourFtpActive, &T::ShowPerformance, &T::SetBtntext_Rate, &T::SetBTN_Other_MenuEven,
              &T::GetRecommendTagActive, &T::SetProgress, &T::SetPlanColors, &T::SetStartDate,
              &T::SetStartDateButtonActive>()
      .Offers<&T::CreateWorkoutSlider, &T::SetOnPageChange, &T::GetLogicLessonsDragEven, &T::SetLessonsDragEven,
              &T::SetLessonsBtnEven, &T::SelectLessonUIShow, &T::GetSelectedWorkoutIndex, &T::SetWorkout_PageNumber,
              &T::SetWorkoutPage_Title, &T::GetDetailPageButton, &T::GetDetailPageText, &T::SetOnePageButtonShow,
              &T::SetOnePageButtonState>();
}
void UI_Plans::Describe(Description<UI_Plans>& type) {
  using T = UI_Plans;
  type.Base<Panel>().Offers<&T::UI_PlanList, &T::UI_DetailPage, &T::UI_Enrollment, &T::UI_Calendar, &T::Close>();
}
static const Registered<UI_Plans_List_PlanInfo, UI_Page_Plans_PlanList, UI_Plans_PlanList, UI_Plans_DetailPage,
                        UI_Plans>
    registered;

}  // namespace vorlix
