#include "app/training/plans/UI_Plans.h"

#include "app/core/VorlixSystem.h"
#include "app/core/language/LanguageManager.h"
#include "app/ui/VorlixColors.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/values/Numbers.h"
#include "engine/base/values/Text.h"

namespace vorlix {

// ---- A plan's card, in the list and on its own page

/// The plan that's being followed is the one light card.
static void PaintPlan(Object& card, bool isEnrolled) {
  const auto& colours = *VorlixSystem::Colors;
  const Colour words = Style::GetColour(isEnrolled ? "black" : "white");
  card.Get<Image>()->SetColour(isEnrolled ? colours.VeryLightGray : colours.DarkBlue);
  for (const char* name : {"text_Title", "text_Desc"}) FindChild<Text>(card, name)->SetColour(words);
  for (auto* text : card.GetAllBelow<Text>(true)) {
    if (text->GetName().starts_with("DATA_HEAD")) text->SetColour(colours.LightGray);
    if (text->GetName() == "value") text->SetColour(words);
  }
  FindChild<UI_ProgressBarManager>(card, "Progress")
      ->SetColors(colours.LightGray, isEnrolled ? colours.VeryLightGray : colours.DarkerBlue,
                  isEnrolled ? Style::GetColour("white") : Colour(colours.DefaultBlue));
}

static void FillPlan(Object& card, const PlanFigures& plan) {
  FindChild<Text>(card, "text_Title")->SetText(plan.Title);
  for (auto& [name, value] :
       std::initializer_list<std::pair<const char*, std::string>>{{"DATA_HEAD_WEEKS", plan.Weeks},
                                                                  {"DATA_HEAD_WORKOUTS", plan.Workouts},
                                                                  {"DATA_HEAD_STRESS", plan.Stress},
                                                                  {"DATA_HEAD_TSTRESS", plan.Stress},
                                                                  {"DATA_HEAD_TTIME", plan.Time},
                                                                  {"DATA_HEAD_FTP", plan.FTP},
                                                                  {"DATA_HEAD_EFFECTIVE", plan.Rate},
                                                                  {"Btn_HEAD_PERF/DATA_HEAD_EFFECTIVE", plan.Rate}}) {
    Object* figure = card.Find(name);
    if (!figure) continue;
    figure->SetActive(!value.empty());
    FindChild<Text>(*figure, "value")->SetText(value);
  }
  auto& zones = *FindChild<UI_ProgressBarManager>(card, "Progress");
  zones.Init();
  const auto shares = Split(plan.Zones, ",");
  for (int i = 0; i < 3; ++i)
    zones.SetProgress(i, size_t(i) < shares.size() ? float(ParseNumber(shares[size_t(i)]).value_or(0)) / 100 : 0);
  card.Find("img_enroll")->SetActive(plan.IsEnrolled);
  for (const char* name : {"img_Recommend", "img_recommend"})
    if (Object* tag = card.Find(name)) tag->SetActive(plan.IsRecommended && !plan.IsEnrolled);
  PaintPlan(card, plan.IsEnrolled);
}

void UI_Plans_List_PlanInfo::Show(const PlanFigures& plan) {
  FillPlan(GetObject(), plan);
  text_Desc->SetText(plan.Description);
}

// ---- One plan

void UI_Plans_DetailPage::OnCreated() {
  table_seemMore->Init();
  btn_SeeMore->Clicked.Add({table_seemMore.Get(), &UI_SeeMorePage::Open});
  Btn_Plan_Performance->Clicked.Add(&ExplainRate);
  btn_LeftPage_workout->Clicked.Add({m_slider_workoutInfo.Get(), &UI_SliderStrip::SpeedMoveLeftPage});
  btn_RightPage_workout->Clicked.Add({m_slider_workoutInfo.Get(), &UI_SliderStrip::SpeedMoveRightPage});
  m_slider_workoutInfo->OnPageChange = {this, &UI_Plans_DetailPage::Highlight};
  btn_group_pageNumber->SetActive(false);
}

void UI_Plans_DetailPage::Show(const PlanFigures& plan) {
  FillPlan(*m_card, plan);
  Btn_Plan_Performance->SetActive(!plan.Rate.empty());
  table_seemMore->SetTitle(plan.Title);
  table_seemMore->SetSubtitle("");
  table_seemMore->SetDescription(plan.Description);
  text_Plan_Dest->SetText(plan.Description);
  const auto shortened = DrawMore(*text_Plan_Dest, TextOf("BTN_LABEL_MORE"), true);
  constexpr const char *onDark = "#05ebfa", *onLight = "#0b8fa1";
  text_Plan_Dest->SetText(plan.IsEnrolled ? Replace(shortened.Text, onDark, onLight) : shortened.Text);
  btn_SeeMore->SetInteractable(shortened.IsShortened);
}

void UI_Plans_DetailPage::SetStartDate(const std::string& date) {
  text_StartDate->SetText(date);
  btn_StartDate->SetActive(!date.empty());
  btn_Enroll->SetActive(date.empty());
  for (auto* button : {&btn_Start, &BTN_LABEL_REST_DAY, &BTN_Other_Menu}) (*button)->SetActive(!date.empty());
}

Object& UI_Plans_DetailPage::AddDay(Object& group, const std::string& day) {
  const size_t slash = day.find('/');
  const bool isDate = slash != day.npos;
  Object& button = btn_group_pageNumber->Find(isDate ? "btn_workout_encroll" : "btn_workout")->Copy(&group);
  if (isDate) {
    FindChild<Text>(button, "Date/text_Mon")->SetText(day.substr(0, slash + 1));
    FindChild<Text>(button, "Date/text_Day")->SetText(day.substr(slash + 1));
  } else {
    FindChild<Text>(button, "text_number")->SetText(day);
  }
  return button;
}

void UI_Plans_DetailPage::CreateWorkoutSlider(const std::vector<PlanWorkoutDetail>& workouts,
                                              const std::vector<std::string>& days,
                                              const std::vector<std::string>& rates) {
  auto& pages = *ScrollPage_pageNumber;
  pages.ClearAll();
  pages.Init();
  m_pageButtons.clear();
  Object* group = nullptr;
  for (size_t i = 0; i < days.size(); ++i) {
    if (i % DaysPerPage == 0) {
      group = &btn_group_pageNumber->Copy(&pages.GetObject());
      group->DestroyChildren();
      group->SetActive(true);
      pages.AddPage(Rectangle::AddTo(*group));
    }
    Object& day = AddDay(*group, days[i]);
    day.SetName(std::to_string(i + 1));
    m_pageButtons.emplace_back(*day.Get<Button>());
    m_pageButtons.back()->Clicked.Add({this, &UI_Plans_DetailPage::SelectLessonUIShow, int(i)});
  }
  m_selectedNumber = 0;
  m_slider_workoutInfo->CreateSlider(0, workouts, rates);
}

void UI_Plans_DetailPage::SetOnePageButtonState(int index, int state) {
  auto& button = *m_pageButtons.at(size_t(index));
  const bool isOver = PlanDayState(state) != PlanDayState::ToCome;
  button.Get<Image>()->SetColour(Style::GetColour(isOver ? "text" : "raised"));
  for (auto* text : button.GetObject().GetAllBelow<Text>(true))
    text->SetColour(Style::GetColour(isOver ? "background" : "text"));
  for (auto& [name, mark] : {std::pair{"icon_Well", PlanDayState::Done}, {"icon_fail", PlanDayState::LeftOut}})
    if (Object* icon = button.Find(name)) icon->SetActive(PlanDayState(state) == mark);
}

void UI_Plans_DetailPage::Highlight(int index) {
  m_selectedNumber = index;
  for (int i = 0; i < int(m_pageButtons.size()); ++i)
    m_pageButtons[size_t(i)]->Get<Image>()->SetEdge(4, Style::GetColour(i == index ? "accent" : "raised"));
  ScrollPage_pageNumber->ChangeToPageDirectly(index / DaysPerPage);
  const bool areThere[] = {index > 0, index + 1 < int(m_pageButtons.size())};
  Button* arrows[] = {btn_LeftPage_workout.Get(), btn_RightPage_workout.Get()};
  for (int side = 0; side < 2; ++side)
    FindChild<Image>(arrows[side]->GetObject(), "Icon")
        ->SetColour(areThere[side] ? Colour() : Colour(VorlixSystem::Colors->DarkGray));
  text_Title_workout->SetText(fmt::format("{} {}", TextOf("DATA_HEAD_WORKOUT"), index + 1));
}

void UI_Plans_DetailPage::SelectLessonUIShow(int index) {
  m_slider_workoutInfo->SetSlider(index);
  Highlight(index);
}

// ---- For the library

void PlanFigures::Describe(vorlix::Description<PlanFigures>& type) {
  using T = PlanFigures;
  type.Offers<&T::Title, &T::Description, &T::Weeks, &T::Workouts, &T::Stress, &T::Rate, &T::Time, &T::FTP, &T::Zones,
              &T::IsEnrolled, &T::IsRecommended>();
}
void UI_Plans_List_PlanInfo::Describe(Description<UI_Plans_List_PlanInfo>& type) {
  type.Offers<&UI_Plans_List_PlanInfo::btn_PlanInfo, &UI_Plans_List_PlanInfo::Show>();
}
void UI_Plans_PlanList::Describe(Description<UI_Plans_PlanList>& type) {
  type.Offers<&UI_Plans_PlanList::btn_Again, &UI_Plans_PlanList::SetCount, &UI_Plans_PlanList::GetPlanInfoUI>();
}
void UI_Plans_DetailPage::Describe(Description<UI_Plans_DetailPage>& type) {
  using T = UI_Plans_DetailPage;
  type.Offers<&T::btn_Back, &T::BTN_Other_Menu, &T::btn_Enroll, &T::btn_Start, &T::BTN_LABEL_REST_DAY,
              &T::btn_StartDate, &T::Show, &T::SetStartDate, &T::CreateWorkoutSlider, &T::SetOnePageButtonState,
              &T::SelectLessonUIShow, &T::GetSelectedWorkoutIndex>();
}
void UI_Plans::Describe(Description<UI_Plans>& type) {
  type.Offers<&UI_Plans::UI_PlanList, &UI_Plans::UI_DetailPage, &UI_Plans::UI_Enrollment, &UI_Plans::UI_Calendar>();
}
static const Registered<PlanFigures, UI_Plans_List_PlanInfo, UI_Plans_PlanList, UI_Plans_DetailPage, UI_Plans>
    registered;

}  // namespace vorlix
