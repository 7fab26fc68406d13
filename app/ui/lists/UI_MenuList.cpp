#include "app/ui/lists/UI_MenuList.h"

#include "engine/base/values/Numbers.h"

namespace vorlix {

void UI_MenuList::Init() {
  for (size_t i = 0; i < m_Btns.size(); ++i) m_Btns[i]->Clicked.Add({this, &UI_MenuList::OnItemClick, int(i)});
  if (!m_Btns.empty()) m_sizeTitle = m_Btns[0]->GetObject().GetBelow<Text>(true)->GetFontSize();
}

void UI_MenuList::ShowList(const std::vector<std::string>& titles, const std::vector<float>& scales, int selected,
                           Action<int> action) {
  SetActive(true);
  for (size_t i = 0; i < m_Btns.size(); ++i) {
    auto& row = m_Btns[i]->GetObject();
    row.SetActive(i < titles.size());
    row.Find("BottomLine")->SetActive(i + 1 != titles.size());
    if (i >= titles.size()) continue;
    auto& title = *row.GetBelow<Text>(true);
    title.SetText(titles[i]);
    title.SetFontSize(float(ScaledFontSize(m_sizeTitle, scales.at(i))));
  }
  d_OnItemClick = action;
  SetSelected(selected);
  FitScroll(titles.size());
}

void UI_MenuList::SetSelected(int index) {
  for (size_t i = 0; i < m_Btns.size(); ++i) m_Btns[i]->Find("Selected")->SetActive(int(i) == index);
}

void UI_MenuList::CloseList() {
  SetActive(false);
  d_OnItemClick = nullptr;
}

void UI_MenuList::FitScroll(size_t count) {
  constexpr float Row = 144, Margin = 200;
  const float most = Rectangle::Of(*m_window->GetObject().GetParent())->GetHeight() - Margin;
  m_window->SetHeight(std::min(Row * float(count), most));
}

void UI_MenuList::Describe(Description<UI_MenuList>& type) {
  using Titles = const std::vector<std::string>&;
  type.Offers<&UI_MenuList::m_Btns, &UI_MenuList::m_window>()
      .Operation("ShowList",
                 static_cast<void (UI_MenuList::*)(Titles, float, int, Action<int>)>(&UI_MenuList::ShowList))
      .Offers<&UI_MenuList::SetSelected, &UI_MenuList::SetCallback, &UI_MenuList::CloseList>();
}
static const Registered<UI_MenuList> registered;

}  // namespace vorlix
