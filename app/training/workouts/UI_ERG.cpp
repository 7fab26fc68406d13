#include "app/training/workouts/UI_ERG.h"

#include "app/core/helpers/Utility.h"
#include "app/core/language/LanguageManager.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

constexpr int LineWatts = 100;  // from one line of the chart to the next

/// "75 min"; only odd ones show seconds.
static std::string TimeOf(const LessonInfo& lesson) {
  return lesson.Duration % 60 == 0 ? fmt::format("{}{}", lesson.Duration / 60, TextOf("TIME_UNIT_MIN"))
                                   : Utility::VorlixTotalTimeFormat(lesson.Duration);
}

// ---- The list

void UI_ERG_List_LessonInfo::Show(const std::string& title, const LessonInfo& lesson, int ftp) {
  text_Title.Set(title);
  text_Duration->SetText(TimeOf(lesson));
  text_Stress->SetText(std::to_string(lesson.GetStress(ftp)));
  m_chart->SetSteps(WorkoutDrawing::StepsOf(lesson, 0));
}

void UI_Page_ERG_LessonList::OnFrame() {
  const Vec2 size = GridLayout->GetRectangle().GetSize() - GridLayout->GetGaps();
  if (size.x > 0 && size.y > 0) GridLayout->SetCell(size * 0.5f);
}

// ---- One workout

void UI_ERG_DetailPage::OnCreated() {
  btn_SeeMore->Clicked.Add({this, [this] { route_detail_DetailPage->SetActive(true); }});
  for (auto* button : {&btn_route_detail_BG_Close, &btn_route_detail_Close})
    (*button)->Clicked.Add({this, [this] { route_detail_DetailPage->SetActive(false); }});
}

void UI_ERG_DetailPage::Show(const std::string& title, const std::string& description, const LessonInfo& lesson,
                             int ftp) {
  m_lesson = lesson;
  text_Title->SetText(title);
  text_MoreDescription->SetText(description);
  text_Description->SetText(description);
  const auto shortened = DrawMore(*text_Description, TextOf("BTN_LABEL_MORE"), true);
  text_Description->SetText(shortened.Text);
  btn_SeeMore->SetInteractable(shortened.IsShortened);
  text_Duration->SetText(TimeOf(lesson));
  text_Stress->SetText(std::to_string(lesson.GetStress(ftp)));
  text_FTP->SetText(std::to_string(ftp));

  constexpr int LeastLines = 6;
  const float highest = IntervalInfo::GetMaxPower(lesson.Intervals) * float(ftp);
  const int lines = std::max(LeastLines, int(std::ceil(highest / LineWatts)));
  SetLineCount(lines);
  m_chart->SetScale(float(lines * LineWatts) / float(ftp), ftp);
}

void UI_ERG_DetailPage::SetLineCount(int count) {
  auto& lines = layout_splitLines->GetObject();
  while (int(lines.GetChildren().size()) > count) lines.GetChildren().back()->Destroy();
  while (int(lines.GetChildren().size()) < count) lines.GetChild(0)->Copy(&lines);
  for (int i = 0; i < count; ++i)
    FindChild<Text>(*lines.GetChild(size_t(i)), "Label")
        ->SetText(fmt::format("{}<size=21>w</size>", (count - i) * LineWatts));
}

void UI_ERG_DetailPage::OnFrame() {
  const size_t count = layout_splitLines->GetObject().GetChildren().size();
  layout_splitLines->SetSpacing(layout_splitLines->GetRectangle().GetHeight() / float(std::max<size_t>(count, 1)));
}

void UI_ERG_DetailPage::SetIntensity(float intensity) {
  const int percent = RoundToInt(intensity * 100);
  text_Intensity->SetText(fmt::format("{}{}<size=22>%</size>", percent < 0 ? "-" : "+", std::abs(percent)));
  m_chart->SetSteps(WorkoutDrawing::StepsOf(m_lesson, percent));
}

// ---- For the library

void UI_ERG_List_LessonInfo::Describe(Description<UI_ERG_List_LessonInfo>& type) {
  type.Offers<&UI_ERG_List_LessonInfo::btn_Lesson, &UI_ERG_List_LessonInfo::Show>();
}
void UI_Page_ERG_LessonList::Describe(Description<UI_Page_ERG_LessonList>& type) { type.Needs<LayoutGroup>(); }
void UI_ERG_LessonList::Describe(Description<UI_ERG_LessonList>& type) {
  using T = UI_ERG_LessonList;
  type.Offers<&T::btn_Filter, &T::btn_icon_Filter, &T::btn_CreateWorkout, &T::btn_First, &T::SetFilter, &T::SetCount,
              &T::GetLessonUI>();
}
void UI_ERG_DetailPage::Describe(Description<UI_ERG_DetailPage>& type) {
  using T = UI_ERG_DetailPage;
  type.Offers<&T::btn_Back, &T::btn_Start, &T::btn_More, &T::btn_AddIntensity, &T::btn_MinusIntensity, &T::Show,
              &T::SetIntensity>();
}
void UI_ERG_SelectWorkout::Describe(Description<UI_ERG_SelectWorkout>& type) {
  using T = UI_ERG_SelectWorkout;
  type.Offers<&T::btn_BlankLesson, &T::btn_BasicLesson, &T::btn_Cancel, &T::btn_BG_Cancel>();
}
void UI_ERG::Describe(Description<UI_ERG>& type) {
  using T = UI_ERG;
  type.Offers<&T::UI_LessonList, &T::UI_DetailPage, &T::UI_IntervalEdit, &T::UI_CreateLesson, &T::UI_SelectWorkout,
              &T::UI_DescriptionEdit, &T::UI_TextEventEdit>();
}
static const Registered<UI_ERG_List_LessonInfo, UI_Page_ERG_LessonList, UI_ERG_LessonList, UI_ERG_DetailPage,
                        UI_ERG_SelectWorkout, UI_ERG>
    registered;

}  // namespace vorlix
