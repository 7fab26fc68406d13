#include "app/training/workouts/UI_ERG.h"

#include "app/core/VorlixSystem.h"
#include "app/training/Ftp.h"
#include "app/ui/texts/TextFit.h"
#include "engine/base/values/Numbers.h"

namespace vorlix {

// ---- The list

UI_ERG_List_LessonInfo* UI_Page_ERG_LessonList::GetLessonUI(int index) const {
  return index >= 0 && index < int(list_LessonInfo.size()) ? &list_LessonInfo[size_t(index)] : nullptr;
}

void UI_Page_ERG_LessonList::StopAll() {
  for (auto& entry : list_LessonInfo) entry->StopBuild();
}
void UI_Page_ERG_LessonList::OpenAllUI() {
  for (auto& entry : list_LessonInfo) {
    entry->OnSetImage();
    if (entry->isSetInfo) entry->Open();
  }
}
void UI_Page_ERG_LessonList::ReleaseAllUI() {
  for (auto& entry : list_LessonInfo) entry->ClearChart(), entry->Close();
}

void UI_Page_ERG_LessonList::OnCreated() {
  for (auto& entry : list_LessonInfo) entry->Close();
}

void UI_Page_ERG_LessonList::OnFrame() {
  const Vec2 size = GridLayout->GetRectangle().GetSize() - GridLayout->GetGaps();
  if (size.x > 0 && size.y > 0) GridLayout->SetCell(size * 0.5f);
}

void UI_ERG_LessonList::OnCreated() {
  PagedList::OnCreated();
  ScrollPage->OnChangePage.Add({this, [this](int current, Rectangle&) { OnPage(current); }});
}

void UI_ERG_LessonList::OnPage(int current) {
  for (int i = 0; i < int(Pages.size()); ++i)
    if (auto& page = Pages[size_t(i)]) std::abs(i - current) <= 1 ? page->OpenAllUI() : page->ReleaseAllUI();
}

void UI_ERG_LessonList::Clear(bool isForced) {
  for (auto& page : Pages)
    if (page) page->StopAll();
  PagedList::Clear(isForced);
}

// ---- One workout

void DescriptionWindow::OnCreated() {
  for (auto* button : {&m_behind, &m_close}) (*button)->Clicked.Add({this, &DescriptionWindow::Close});
}
void DescriptionWindow::Open() {
  SetActive(true);
  m_scroll->SetVerticalPosition(1);
  RunShowOpen();
}

void UI_ERG_DetailPage::OnCreated() {
  btn_SeeMore->Clicked.Add({m_more.Get(), &DescriptionWindow::Open});
  OnStrengthChanged = {m_ChartTool.Get(), &WorkoutDrawing::ChangeIntensity};
}

void UI_ERG_DetailPage::Close() {
  m_ChartTool->ClearChart();
  text_Description->SetText("");
  btn_SeeMore->SetInteractable(false);
  Panel::Close();
}

void UI_ERG_DetailPage::SetDescription(const std::string& description, float scale) {
  if (description.empty()) return;
  m_more->SetText(description);
  text_Description.Set(description, scale);
  const auto shortened = DrawMore(*text_Description, TextOf("BTN_LABEL_MORE"), true);
  text_Description->SetText(shortened.Text);
  btn_SeeMore->SetInteractable(shortened.IsShortened);
}

void UI_ERG_DetailPage::SetChart(const LessonInfo& lesson) {
  m_ChartTool->SetMaxPower(SetMaxAndGetNewMaxPower(TrainingFtp(), IntervalInfo::GetMaxPower(lesson.Intervals)));
  m_ChartTool->SetChart(lesson.Intervals, lesson.Duration);
}

float UI_ERG_DetailPage::SetMaxAndGetNewMaxPower(int ftp, float maxPower) {
  constexpr int LineWatts = 100, LeastLines = 6;
  const int count = std::max(LeastLines, int(std::ceil(maxPower * float(ftp) / LineWatts)));
  auto& lines = layout_splitLines->GetObject();
  while (int(lines.GetChildren().size()) > count) lines.GetChildren().back()->Destroy();
  while (int(lines.GetChildren().size()) < count) lines.GetChild(0)->Copy(&lines);
  for (int i = 0; i < count; ++i) {
    const int watts = (count - i) * LineWatts;
    Object& line = *lines.GetChild(size_t(i));
    line.SetName(fmt::format("{}w", watts));
    FindChild<Text>(line, "Label")->SetText(fmt::format("{}<size=21>w</size>", watts));
  }
  return float(count * LineWatts) / float(ftp);
}

void UI_ERG_DetailPage::OnFrame() {
  const size_t count = layout_splitLines->GetObject().GetChildren().size();
  layout_splitLines->SetSpacing(layout_splitLines->GetRectangle().GetHeight() / float(std::max<size_t>(count, 1)));
}

void UI_ERG_DetailPage::SetFTP(int ftp, float intensity) {
  text_FTP->SetText(std::to_string(ftp));
  VorlixSystem::CurrentIntensity = intensity;
  OnStrengthChanged(ftp, intensity, false);
}

void UI_ERG_DetailPage::SetIntensity(int percent) {
  text_Intensity->SetText(fmt::format("{}{}<size={}>%</size>", percent < 0 ? "-" : "+", std::abs(percent),
                                      int(text_Intensity->GetFontSize()) / 2));
}

// ---- For the library

void UI_ERG_List_LessonInfo::Describe(Description<UI_ERG_List_LessonInfo>& type) {
  using T = UI_ERG_List_LessonInfo;
  type.Base<Panel>()
      .Offers<&T::btn_Lesson, &T::m_ChartTool, &T::isSetInfo, &T::OnSetImage, &T::SettingImageCoroutine, &T::SetTitle,
              &T::SetStress, &T::SetDuration, &T::Open, &T::ClearChart, &T::StopBuild>();
}
void UI_Page_ERG_LessonList::Describe(Description<UI_Page_ERG_LessonList>& type) {
  using T = UI_Page_ERG_LessonList;
  type.Base<Panel>().Needs<LayoutGroup>().Offers<&T::GetLessonUI, &T::StopAll, &T::OpenAllUI, &T::ReleaseAllUI>();
}
void UI_ERG_LessonList::Describe(Description<UI_ERG_LessonList>& type) {
  using T = UI_ERG_LessonList;
  type.Base<Panel>()
      .Field("LessonInfoList", &T::Pages)
      .Offers<&T::btn_Filter, &T::btn_icon_Filter, &T::btn_CreateWorkout, &T::btn_First, &T::ScrollPage, &T::SetFilter,
              &T::AddLessonInfo, &T::ActiveCurrentPage, &T::SetFirstPosition, &T::Clear>();
}
void DescriptionWindow::Describe(Description<DescriptionWindow>& type) { type.Base<DialogWindow>().Needs<Button>(); }
void UI_ERG_DetailPage::Describe(Description<UI_ERG_DetailPage>& type) {
  using T = UI_ERG_DetailPage;
  type.Base<Panel>()
      .Offers<&T::btn_Back, &T::btn_Start, &T::btn_More, &T::btn_AddIntensity, &T::btn_MinusIntensity,
              &T::OnStrengthChanged, &T::SetTitle, &T::SetDescription, &T::SetDuration, &T::SetStress, &T::SetChart,
              &T::SetFTP, &T::SetIntensity, &T::Close>();
}
void UI_ERG_SelectWorkout::Describe(Description<UI_ERG_SelectWorkout>& type) {
  using T = UI_ERG_SelectWorkout;
  type.Base<Panel>().Offers<&T::btn_BlankLesson, &T::btn_BasicLesson, &T::btn_Cancel, &T::btn_BG_Cancel>();
}
void UI_ERG::Describe(Description<UI_ERG>& type) {
  using T = UI_ERG;
  type.Base<Panel>()
      .Offers<&T::UI_LessonList, &T::UI_DetailPage, &T::UI_IntervalEdit, &T::UI_CreateLesson, &T::UI_SelectWorkout,
              &T::UI_DescriptionEdit, &T::UI_TextEventEdit, &T::img_icons_Type, &T::Close>();
}
static const Registered<UI_ERG_List_LessonInfo, UI_Page_ERG_LessonList, UI_ERG_LessonList, DescriptionWindow,
                        UI_ERG_DetailPage, UI_ERG_SelectWorkout, UI_ERG>
    registered;

}  // namespace vorlix
