#include "app/training/WorkoutViews.h"

namespace vorlix {

constexpr float HighestLine = 600;  // W, of the chart's scale

void UI_ERG_List_LessonInfo::Show(const std::string& title, const std::string& duration, const std::string& stress,
                                  const std::string& steps) {
  text_Title->SetText(title);
  text_Duration->SetText(duration);
  text_Stress->SetText(stress);
  m_chart->SetSteps(steps);
}

void UI_ERG_LessonList::SetCount(int count) {
  if (!m_pattern) {
    m_pattern = *obj_UI_Page_LessonInfo.Get();
    m_pattern->SetActive(false);
    m_pattern->SetParent(&GetObject());
    ScrollPage->Init();
  }
  ScrollPage->ClearAll();
  m_entries.clear();
  for (int first = 0; first < count; first += PerPage) {
    Object& page = m_pattern->Copy(&GetObject());
    page.SetActive(true);
    ScrollPage->AddPage(*Rectangle::On(page));
    int index = first;
    for (Object* entry : page.GetChildren()) {
      entry->SetActive(index++ < count);
      if (entry->IsActive()) m_entries.emplace_back(entry->GetOrAdd<UI_ERG_List_LessonInfo>());
    }
  }
}

void UI_ERG_DetailPage::SetInfo(const std::string& duration, const std::string& stress, int ftp) {
  text_Duration->SetText(duration);
  text_Stress->SetText(stress);
  text_FTP->SetText(std::to_string(ftp));
}

void UI_ERG_DetailPage::SetIntensity(int percent) {
  text_Intensity->SetText(fmt::format("{}{}<size=22>%</size>", percent < 0 ? "-" : "+", std::abs(percent)));
}

void UI_ERG_DetailPage::SetChart(const std::string& steps, int ftp) {
  m_chart->SetSteps(steps);
  m_chart->SetScale(HighestLine / float(ftp), ftp);
}

void UI_ERG_List_LessonInfo::Describe(Description<UI_ERG_List_LessonInfo>& type) {
  type.Offers<&UI_ERG_List_LessonInfo::Show>();
}
void UI_ERG_LessonList::Describe(Description<UI_ERG_LessonList>& type) {
  type.Offers<&UI_ERG_LessonList::SetFilter, &UI_ERG_LessonList::SetCount>();
}
void UI_ERG_DetailPage::Describe(Description<UI_ERG_DetailPage>& type) {
  using T = UI_ERG_DetailPage;
  type.Offers<&T::SetTitle, &T::SetDescription, &T::SetInfo, &T::SetIntensity, &T::SetChart>();
}
static const Registered<UI_ERG_List_LessonInfo, UI_ERG_LessonList, UI_ERG_DetailPage> registered;

}  // namespace vorlix
